#include "local_game_services.hpp"

#include "engine/design/describe.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/record_members.hpp"

namespace engine {

BOOST_DESCRIBE_STRUCT(CloudSave, (), (Bytes, Description, PlayedSeconds))

void LocalGameServices::Authenticate(Callback<bool> whenDone) {
    later([this, whenDone] { whenDone(_isAuthenticated = true); });
}

void LocalGameServices::Read(const std::string& name, Callback<CloudStatus, CloudSave> whenDone) {
    CloudSave save;
    const CloudStatus status = inCloud([&](const Files& saves) {
        if (!saves.Has(name)) return;
        save = FromJson<CloudSave>(_secrets.Reveal(saves.Read(name)));
        save.Bytes = FromBase64(save.Bytes);
    });
    later([=] { whenDone(status, save); });
}

void LocalGameServices::Write(const std::string& name, const CloudSave& save, Callback<CloudStatus> whenDone) {
    CloudSave stored = save;
    stored.Bytes = ToBase64(save.Bytes);
    const CloudStatus status =
        inCloud([&](const Files& saves) { saves.Write(name, _secrets.Protect(ToJson(stored))); });
    later([=] { whenDone(status); });
}

CloudStatus LocalGameServices::inCloud(const std::function<void(const Files&)>& work) const {
    if (!_isAuthenticated) return CloudStatus::AuthenticationError;
    const bool isDone = Guard(typeid(*this), [&] { work(Files(_folder / "saves")); });
    return isDone ? CloudStatus::Success : CloudStatus::InternalError;
}

}
