#pragma once
#include "engine/records/secrets.hpp"
#include "game_services.hpp"
#include "stand_in.hpp"

namespace engine {

// Where the desktop's cloud lies. Games that name the same folder are devices of one player.
struct CloudFolder {
    std::filesystem::path Path;
};

// A desktop has no such account. Here every sign-in succeeds, and the cloud is a folder of sealed files.
class LocalGameServices : public GameServices, public StandIn {
public:
    explicit LocalGameServices(const CloudFolder& folder) : _folder(folder.Path), _secrets(folder.Path) {}

    bool IsAuthenticated() const override { return _isAuthenticated; }
    void Authenticate(Callback<bool> whenDone) override;
    void SignOut() override { _isAuthenticated = false; }
    void Read(const std::string& name, Callback<CloudStatus, CloudSave> whenDone) override;
    void Write(const std::string& name, const CloudSave& save, Callback<CloudStatus> whenDone) override;

private:
    CloudStatus inCloud(const std::function<void(const Files&)>& work) const;

    const std::filesystem::path _folder;
    Secrets _secrets;
    bool _isAuthenticated = false;
};

}
