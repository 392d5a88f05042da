#include "repository.hpp"

#include "engine/core/describe.hpp"

std::string SerializationKey(SaveKey key) { return engine::NameOf(key); }

engine::Subscription Repositories::Enlist(SaveKey key, engine::Callback<> saveData) {
    return _writers[key].Subscribe(std::move(saveData));
}

std::string Repositories::FirstUnreadable() const {
    return Unreadable.empty() ? "" : SerializationKey(*Unreadable.begin());
}

void Repositories::GiveUpUnreadable() const {
    for (const SaveKey key : Unreadable) {
        const std::string name = SerializationKey(key);
        SaveGame.SetText(name + ".damaged", SaveGame.GetText(name));
        SaveGame.SetText(name, "");
    }
}

void Repositories::SaveData() const {
    for (const auto& [key, write] : _writers)
        if (!dependsOnUnreadable(key)) write.Strict();  // an error ends the save, so that old and new records never mix
}

// An unreadable record is replaced by an empty one, and the rules then change the records that refer to it: a deck
// loses the cards that the collection lacks, and a town pays for its buildings once more. Every record depends on the
// kingdom, as its wallet pays for the others.
bool Repositories::dependsOnUnreadable(SaveKey key) const {
    using enum SaveKey;
    static const std::set<SaveKey> savedTogether[] = {
        {MilitaryData, MilitaryCollectionData, MilitaryDeckData, ClashInventoryData},
        {UnlockedData, PlayerAlias},
        {TownDatas, OfflineTimeDatas, TownBuildDatas, ProducerDatas, TownLevelUpBonusDatas, WorkerManagerDatas}};
    const auto isUnreadable = [this](SaveKey each) { return Unreadable.contains(each); };
    return isUnreadable(KingdomData) || std::ranges::any_of(savedTogether, [&](const std::set<SaveKey>& group) {
               return group.contains(key) && std::ranges::any_of(group, isUnreadable);
           });
}

void LogFailedLoad(const std::exception& error) {
    engine::LogError(std::string("Exception when loading data into repository: ") + error.what());
}
