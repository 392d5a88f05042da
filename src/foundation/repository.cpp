#include "repository.hpp"

#include "engine/design/describe.hpp"

std::string SerializationKey(SaveKey key) { return engine::NameOf(key); }

engine::Subscription Repositories::Enlist(SaveKey key, engine::Callback<> saveData) {
    return _writers[key].Subscribe(std::move(saveData));
}

void Repositories::SaveData() const {
    for (const auto& [key, write] : _writers) write();
}

void LogFailedLoad(const std::exception& error) {
    engine::LogError(std::string("Exception when loading data into repository: ") + error.what());
}
