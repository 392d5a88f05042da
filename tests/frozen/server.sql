-- The data of a server with one player, in the tables of the first versions.
-- The player was away for longer than rivals attack, so the score is the same on each day.
BEGIN TRANSACTION;
CREATE TABLE accounts (id TEXT PRIMARY KEY REFERENCES players ON DELETE CASCADE, sealedPin TEXT,
           isAdministrator INTEGER DEFAULT 0, seen REAL, locale TEXT, email TEXT, socialContext TEXT,
           socialProfileId TEXT, profileLink TEXT);
INSERT INTO "accounts" VALUES('ann','123456789',0,1797500000000.0,'de',NULL,NULL,NULL,NULL);
CREATE TABLE answers (account TEXT REFERENCES accounts ON DELETE CASCADE, request TEXT, json TEXT,
           PRIMARY KEY (account, request));
CREATE TABLE bans (account TEXT, time REAL, socialContext TEXT, socialProfileId TEXT, email TEXT);
CREATE TABLE chatServers (rooms TEXT, url TEXT, port INTEGER, PRIMARY KEY (rooms, url, port));
CREATE TABLE configurations (version TEXT PRIMARY KEY, json TEXT);
CREATE TABLE donations (season INTEGER REFERENCES seasons,
           donor TEXT REFERENCES players ON DELETE CASCADE, amount INTEGER, PRIMARY KEY (season, donor));
INSERT INTO "donations" VALUES(0,'ann',30);
INSERT INTO "donations" VALUES(0,'rival7',12);
CREATE TABLE honoured (kind TEXT, id TEXT, PRIMARY KEY (kind, id));
CREATE TABLE imports (version TEXT PRIMARY KEY, date TEXT);
CREATE TABLE kept (name TEXT PRIMARY KEY, value);
INSERT INTO "kept" VALUES('lived until',1798539300000.0);
INSERT INTO "kept" VALUES('clock lead',1798600000000.0 - 1000.0 * unixepoch()); -- so it is always 30 December 2026
CREATE TABLE links (network TEXT, socialId TEXT, account TEXT REFERENCES accounts ON DELETE CASCADE,
           PRIMARY KEY (network, socialId), UNIQUE (account, network));
CREATE TABLE matches (id TEXT PRIMARY KEY, challenger TEXT REFERENCES players ON DELETE CASCADE,
           opponent TEXT REFERENCES players ON DELETE CASCADE, winner TEXT, began REAL, ended REAL, gain INTEGER,
           loss INTEGER);
CREATE TABLE messages (room TEXT, time REAL, sender TEXT, name TEXT, picture TEXT, text TEXT);
INSERT INTO "messages" VALUES('sfl',1798540000000.0,'ann','Ann',NULL,'chat.message.1');
CREATE TABLE players (id TEXT PRIMARY KEY, name TEXT DEFAULT '', picture TEXT DEFAULT '',
           level INTEGER DEFAULT 0, score INTEGER, defence TEXT DEFAULT '');
INSERT INTO "players" VALUES('ann','Ann','profil-kreis-4',12,1250,'{"Deck":[{"Id":"Tank","Level":2}]}');
INSERT INTO "players" VALUES('rival7','Ada Berg','profil-kreis-2',3,1105,'{"Deck":[{"Id":"Tank","Level":0}]}');
CREATE TABLE saves (account TEXT REFERENCES accounts ON DELETE CASCADE, key TEXT, json TEXT,
           PRIMARY KEY (account, key));
INSERT INTO "saves" VALUES('ann','LocalData','{"Gold":7}');
CREATE TABLE seasons (id INTEGER PRIMARY KEY, begins REAL, ends REAL, reward TEXT);
INSERT INTO "seasons" VALUES(0,1798500000000.0,1798932000000.0,'{}');
CREATE TABLE switchedOff (version TEXT PRIMARY KEY);
CREATE INDEX ranking ON players (score, id);
CREATE INDEX matchesOfChallenger ON matches (challenger, ended);
CREATE INDEX matchesOfOpponent ON matches (opponent, ended);
CREATE INDEX matchesByAge ON matches (began);
CREATE INDEX history ON messages (room, time);
CREATE INDEX messagesOfSender ON messages (sender, time);
COMMIT;
