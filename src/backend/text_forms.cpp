/*
 * Builds the log texts for the server's records. Small records are formatted field by field, and
 * answers that hold records reuse the texts of those records, so a change to one text shows up in
 * each answer that contains it. Lists go through one helper that puts each entry on its own line.
 * The numbers in a format string refer to the arguments after it, so both must change together.
 */
#include "text_forms.hpp"

#include "engine/records/date_time.hpp"

// Joins the entries' texts with line breaks, none before the first or after the last: two entries
// give "a\nb". An empty list gives "null", so that the log shows a word instead of a blank.
static std::string linesOf(const auto& entries) {
    std::string lines;
    for (const auto& entry : entries) lines += (lines.empty() ? "" : "\n") + ToText(entry);
    return entries.empty() ? "null" : lines;
}

std::string ToText(RequestError::ErrorType type) {
    // The value of the type is the index, without a range check. The names must keep the order of
    // the enum's values, and a new error type needs a name here.
    constexpr const char* names[] = {"HTTPError", "NetworkError", "InternalError"};
    return names[type];
}

std::string ToText(const RequestError& error) {
    return Format("Error : Type {0} | ResponseCode {1} | Message {2} ", ToText(error.errorType), error.responsCode,
                  error.message);
}

std::string ToText(const TokenData& token) {
    // Leaves out the name and the image address that the token also carries. Both times are Unix
    // seconds, while matches, seasons and bans use milliseconds.
    return Format("userId: {0} iat: {1} exp: {2} locale: {3}", token.userId, token.iat, token.exp, token.locale);
}

std::string ToText(const ResponseUserDocument& user) {
    return Format("{0} socialContext: {1} profilId: {2} name: {3} img: {4} profilLing: {5} lastLogin: {6}", user._id,
                  user.socialContext, user.socialProfileId, user.userName, user.profileImageURL, user.profileLink,
                  user.lastLogin);
}

std::string ToText(const BaseResponse&) { return "BaseResponse"; }
// Writes only the type's name, because the fields of a log-in answer must not reach the log.
std::string ToText(const LoginResponse&) { return "LoginResponse"; }
std::string ToText(const GetPinResponse& answer) {
    // Gives the length of the PIN in place of the PIN itself: a PIN of four characters is logged
    // as "a PIN of 4 digits".
    return Format("GetPinResponse - a PIN of {0} digits", double(answer.pin.size()));
}
std::string ToText(const GetProfileResponse& answer) { return ToText(answer.user); }
std::string ToText(const GetCompleteUserProfileResponse& answer) {
    const PublicProfile& profile = answer.profile;
    // The last two places follow the level without a separator, because each optional part brings
    // its own line break. A player with neither league nor season data gets a single line that
    // ends with the level.
    return Format("PublicProfile - name {0} - imageURL {1} - level {2}{3}{4}", profile.userName,
                  profile.profileImageURL, profile.level, profile.leagueData ? "\n" + ToText(*profile.leagueData) : "",
                  profile.seasonData ? "\n" + ToText(*profile.seasonData) : "");
}
std::string ToText(const GetScoreResponse& answer) {
    return Format("{0} - score {1}", "GetScoreResponse", answer.score);
}

std::string ToText(const MatchUser& user) {
    return Format(
        "{0} - UserID {1} - UserName {2} - ImageURL {3} - Level {4} - League {5} - Rank {6} - Score {7} - GameData {8}",
        "MatchUser", user.userID, user.userName, user.imageURL, user.level, user.league, user.rank, user.score,
        user.gameData);
}

std::string ToText(const Match& match) {
    return Format(
        "{0} - MatchID {1} - Challenger {2} - Opponent {3} - Winner {4} - TimeStart {5} - TimeEnd {6} - ScoreWinner "
        "{7} - ScoreLoser {8}",
        "Match", match.matchID, match.challenger, match.opponent, match.winner ? ToText(*match.winner) : "",
        match.timeStart, match.timeEnd, match.scoreWinner, match.scoreLoser);
}

std::string ToText(const MilitaryRank& rank) {
    return Format("{0} - name {1} - imageURL {2} - score {3} - level {4} - rank {5} - league {6} - chatRoom {7}",
                  "MilitaryRank", rank.userName, rank.imageURL, rank.score, rank.level, rank.rank, rank.league,
                  rank.chatRoom);
}

std::string ToText(const FindMatchResponse& answer) {
    return Format("FindMatchResponse - MatchID {0} - Challenger {1} - Opponent {2}", answer.matchID, answer.challenger,
                  answer.opponent);
}

std::string ToText(const FinishMatchResponse& answer) { return ToText(answer.match); }
// An answer without matches reads "null"; otherwise there is one line for each match.
std::string ToText(const MatchResultResponse& answer) { return linesOf(answer.matches); }
std::string ToText(const GetGameDataResponse& answer) { return "GetGameDataResponse - GameData " + answer.gameData; }
std::string ToText(const GetMilitaryRanksResponse& answer) { return linesOf(answer.ranks); }

std::string ToText(const Season& season) {
    return Format("{0} - {1} - {2} - {3} - {4} - {5}", "Season", season.seasonID, season.seasonStart, season.seasonEnd,
                  season.seasonScore, season.reward);
}

std::string ToText(const Rank& rank) {
    return Format("{0} - name {1} - imageURL {2} - score {3} - level {4} - rank {5} - chatRoom {6}", "Rank",
                  rank.userName, rank.imageURL, rank.score, rank.level, rank.rank, rank.chatRoom);
}

std::string ToText(const SeasonResponse& answer) { return linesOf(answer.seasons); }

std::string ToText(const GetRankResponse& answer) {
    // Without a rank the whole text is "null", without the name of the answer in front.
    return answer.rank ? "GetRankResponse - rank " + ToText(*answer.rank) : "null";
}

std::string ToText(const GetRanksResponse& answer) { return linesOf(answer.ranks); }

std::string ToText(const ChatServer& server) {
    std::string rooms;
    // Separates the rooms with commas and no space, so "a" and "b" become "a,b". A server without
    // rooms leaves the end of the text empty.
    for (const std::string& room : server.rooms) rooms += (rooms.empty() ? "" : ",") + room;
    return Format("ChatServer - Url {0} - Port {1} - Rooms {2}", server.url, server.port, rooms);
}

std::string ToText(const ChatRoom& room) { return Format("[{0} - Name {1}]", room.TypeName, room.name); }

std::string ToText(const ChatMessage& message) {
    // ChatUser has no TypeName, unlike ChatRoom and ChatMessage, so its type is written out here.
    // The image address is left out.
    const std::string user = Format("[Chat+ChatUser - {0} - {1}]", message.user.userID, message.user.userName);
    return Format("[{0} - {1} - {2} - {3} - {4}]", message.TypeName, user, ToText(message.room), message.message,
                  message.timestamp);
}

std::string ToText(const GetChatConfigResponse& answer) { return linesOf(answer.configs); }
std::string ToText(const ChatMessages& answer) { return linesOf(answer.messages); }

std::string ToText(const SaveGameResponse& answer) {
    return Format("SaveGameResponse - key {0} - modifiedCount {1}", answer.key, answer.modifiedCount);
}
std::string ToText(const UpdateSaveGameResponse& answer) {
    return Format("UpdateSaveGameResponse - updatedValues {0}", answer.updatedValues);
}

std::string ToText(const DeleteUserResponse& answer) {
    // A missing "deleted" counts as false, so both cases read "there is no such account". The ban
    // is added independently: an account that was deleted and banned ends in "deleted and banned",
    // and an id without an account can still end in "and banned".
    return Format("DeleteUserResponse - userId {0} - {1}{2}", answer.userId,
                  answer.deleted.value_or(false) ? "deleted" : "there is no such account",
                  answer.banned ? " and banned" : "");
}
std::string ToText(const DeleteBanResponse& answer) {
    return Format("DeleteBanResponse - deletedEntries {0}", answer.deletedEntries);
}
std::string ToText(const BannedUserResponse& user) {
    // The time of the ban comes as Unix milliseconds and is turned into a readable date. Passing
    // seconds here would give a date in January 1970.
    return Format("BannedUser - userId {0} - banTime {1} - socialContext {2} - socialProfileId {3} - email {4}",
                  user.userId, engine::DateTime::FromUnixMilliseconds(double(user.banTime)).ToText(),
                  user.socialContext, user.socialProfileId, user.email);
}
std::string ToText(const GetBannedUsersResponse& answer) {
    // Says in words that the list is empty, where linesOf would only give "null".
    return answer.bannedUsers.empty() ? "GetBannedUsersResponse - nobody is banned" : linesOf(answer.bannedUsers);
}
