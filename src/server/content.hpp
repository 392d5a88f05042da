#pragma once
#include <filesystem>
#include <map>
#include <set>

#include "routes.hpp"

namespace server {

class Database;

// Sends the configuration, the translations and the rivals' pictures. It reads the design data for each request, so
// that a change needs no restart. A configuration that no game could play is neither taken nor sent, as it would keep
// every game from starting.
class Content {
public:
    static constexpr auto PicturesPath = "/pictures/";
    struct Configuration {
        std::string Document, ChangeDate;
        bool IsActive = true;
    };

    Content(Routes& routes, Database& database, std::filesystem::path designFolder, std::string projectKey);

    // The highest level of every card that any configuration knows.
    std::map<std::string, int> TopLevelsOfCards() const;

private:
    Answer listVersions(const Call& call) const;
    Answer getMeta(const Call& call) const;
    Answer getConfiguration(const Call& call) const;
    Answer import(const Call& call);
    Answer setConfig(const Call& call);
    Answer setActive(const Call& call);
    Answer getTranslations(const Call& call) const;
    Answer getPicture(const Call& call) const;

    std::map<std::string, Configuration> configurations() const;                    // by their versions
    bool isPlayable(const std::string& source, const std::string& document) const;  // logs the reason if it is not
    void checkMayChange(const Call& call) const;
    Answer store(const std::string& version, const std::string& document);

    Database& _database;
    const std::filesystem::path _designFolder;
    const std::string _projectKey;

    struct Verdict {
        std::string Document;
        bool IsPlayable = false;
    };
    mutable std::map<std::string, Verdict> _verdicts;  // by the file or the version, as a check takes long
    mutable std::set<std::string> _covered;            // versions whose files are not sent, as the log has told
};

}
