#pragma once
#include "engine/records/secrets.hpp"
#include "game_services.hpp"
#include "stand_in.hpp"

namespace engine {

class LocalAchievementList;
class World;
struct LocalAchievement;

// The folder that serves as the desktop's cloud. Games that name the same folder are devices of one player.
struct CloudFolder {
    std::filesystem::path Path;
};

// A desktop has no such account. This stand-in accepts every sign-in, and its cloud is a folder with sealed saves. The
// achievements are those of the asset "LocalAchievementList", shown through the template "LocalAchievements".
class LocalGameServices : public GameServices, public StandIn {
public:
    LocalGameServices(const CloudFolder& folder, const LocalAchievementList& list, World& world)
        : _folder(folder.Path), _secrets(folder.Path), _list(list), _world(world) {}

    bool IsAuthenticated() const override { return _isAuthenticated; }
    void Authenticate(Callback<bool> whenDone) override;
    void SignOut() override { _isAuthenticated = false; }
    void Read(const std::string& name, Callback<CloudStatus, CloudSave> whenDone) override;
    void Write(const std::string& name, const CloudSave& save, Callback<CloudStatus> whenDone) override;

    void LoadAchievements(Callback<std::optional<std::vector<PlatformAchievement>>> whenDone) override;
    void IncrementAchievement(const std::string& id, int steps) override;
    void ReportAchievement(const std::string& id, double percent) override;
    void ShowAchievements(Callback<> whenClosed) override;

private:
    std::optional<std::vector<LocalAchievement>> readAchievements() const;
    void raiseAchievement(const std::string& id, const std::function<double(double)>& newPercent) const;
    CloudStatus inCloud(const std::function<void(const Files&)>& work) const;

    const std::filesystem::path _folder;
    Secrets _secrets;
    const LocalAchievementList& _list;
    World& _world;
    bool _isAuthenticated = false;
};

}
