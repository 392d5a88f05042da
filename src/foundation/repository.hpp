#pragma once
#include <boost/describe/enum.hpp>
#include <map>
#include <set>

#include "engine/core/describe.hpp"
#include "engine/core/event.hpp"
#include "engine/records/unread_parts.hpp"

// The player's save game: records by their keys.
class IDataRepository {
public:
    virtual ~IDataRepository() = default;
    virtual std::string GetText(const std::string& key) = 0;  // empty if nothing is stored
    virtual void SetText(const std::string& key, std::string text) = 0;

    // The result is empty if nothing is stored. Parts that cannot be read are left out, and Set stores them again.
    // Throws if the text is no JSON, so that no other record replaces it.
    template <class T> std::optional<T> Get(const std::string& key) {
        const std::string text = GetText(key);
        _unread.erase(key);
        if (text.empty() || text == "null") return {};
        std::optional<T> record;
        record.emplace();
        try {
            _unread[key].Read(engine::Json::Parse(text), *record);
        } catch (const engine::JsonError& error) {
            throw engine::JsonError("the record " + key + " is damaged: " + error.what());
        }
        return record;
    }
    template <class T> void Set(const T& record, const std::string& key) {
        SetText(key, _unread[key].AddTo(engine::StringSerializationAPI::Serialize(record)));
    }

private:
    std::map<std::string, engine::UnreadParts> _unread;  // by the keys of the records
};

// The keys of all records in a save game, as they are stored and in the order in which they are written.
BOOST_DEFINE_ENUM_CLASS(SaveKey, KingdomData, LoadedScenes, TutorialsData, InventoryData, RegionDatas,
                        ObjectSelectionDatas, CameraSaveDatas, TownDatas, OfflineTimeDatas, TownBuildDatas,
                        ProducerDatas, TownLevelUpBonusDatas, ManagerUseDatas, BossTownData, RatingData, DailyBonusData,
                        WonderData, UnlockedData, PlayerAlias, MilitaryData, MilitaryCollectionData, MilitaryDeckData,
                        WorkerManagerDatas, ClashInventoryData, XPDat, DailyLeagueBonusData, DeedsData)
std::string SerializationKey(SaveKey key);

// Lets every repository write its record before a save, without knowing the repositories.
class Repositories {
public:
    explicit Repositories(IDataRepository& saveGame) : SaveGame(saveGame) {}
    IDataRepository& SaveGame;

    // Records that are no JSON. They stay as they are stored, and no save counts as a success while there is one.
    std::set<SaveKey> Unreadable;
    std::string FirstUnreadable() const;  // the name of the first one; empty if there is none
    // Lets those records begin anew at the next start. Their texts are kept in the save game.
    void GiveUpUnreadable() const;

    engine::Subscription Enlist(SaveKey key, engine::Callback<> saveData);
    void SaveData() const;  // leaves out the records that depend on an unreadable one

private:
    bool dependsOnUnreadable(SaveKey key) const;

    std::map<SaveKey, engine::Event<>> _writers;
};

void LogFailedLoad(const std::exception& error);

// Owns one record of the save game and loads it when it is first asked for. A plain one is
//     struct WonderDataRepository : GenericDataRepository<WonderData, SaveKey::WonderData> {
//         using GenericDataRepository::GenericDataRepository;
//     };
// and one source file has  template struct engine::RecordText<WonderData>;
template <class T, SaveKey Key> class GenericDataRepository {
public:
    explicit GenericDataRepository(Repositories& all)
        : _saveGame(all.SaveGame), _all(all), _enlisted(all.Enlist(Key, {this, &GenericDataRepository::SaveData})) {}
    GenericDataRepository(const GenericDataRepository&) = delete;
    virtual ~GenericDataRepository() = default;

    // If the record cannot be loaded, this is an empty one, which is never saved.
    T& Data() {
        if (!_data) load();
        return _data ? *_data : _standIn ? *_standIn : _standIn.emplace();
    }

    // A record that was never loaded, or could not be read, stays as it is stored.
    void SaveData() {
        if (_isInitialized) SaveDataSpecific();
    }

protected:
    virtual void LoadDataSpecific() {
        if (!loadStored()) _data.emplace();
    }
    virtual void SaveDataSpecific() { _saveGame.Set(*_data, SerializationKey(Key)); }

    bool loadStored() { return (_data = _saveGame.Get<T>(SerializationKey(Key))).has_value(); }

    IDataRepository& _saveGame;
    Repositories& _all;
    std::optional<T> _data;

private:
    void load() try {
        LoadDataSpecific();
        _isInitialized = true;
        _all.Unreadable.erase(Key);
    } catch (const std::exception& error) {
        LogFailedLoad(error);
        _all.Unreadable.insert(Key);
    }

    bool _isInitialized = false;
    std::optional<T> _standIn;
    engine::Subscription _enlisted;
};

// Gives the same access to a record that is never saved.
template <class T> class RuntimeDataRepository {
public:
    T& Data() { return _data; }

private:
    T _data{};
};
