#include "unsent_save.hpp"

#include "backend/accounts/backend_user.hpp"
#include "engine/core/log.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/files.hpp"
#include "engine/records/hashes.hpp"
#include "engine/records/records.hpp"
#include "engine/records/secrets.hpp"

using namespace engine;

// The id comes from the server, and may contain characters that no file name has.
std::string UnsentSave::fileName() const { return "unsent-" + ToHex(HashOf(_user.UserId(), Hash::Sha1)) + ".cry"; }

// On a full disk the save must still be sent.
void UnsentSave::Keep(const LocalData& save) {
    Guard(typeid(*this), [&] { _files.Write(fileName(), _secrets.Protect(StringSerializationAPI::Serialize(save))); });
}

void UnsentSave::Forget() {
    Guard(typeid(*this), [&] { _files.Delete(fileName()); });
}

std::optional<LocalData> UnsentSave::Find() const {
    const std::string file = fileName();
    if (!_files.Has(file)) return std::nullopt;
    try {
        LocalData save;
        StringSerializationAPI::ReadWhole(Json::Parse(_secrets.Reveal(_files.Read(file))), save);
        return save;
    } catch (const std::exception& error) {
        LogError("The save that was not sent cannot be read: " + std::string(error.what()));
        Guard(typeid(*this), [&] { _files.Move(file, _files.FreeName(file + ".old")); });
        return std::nullopt;
    }
}
