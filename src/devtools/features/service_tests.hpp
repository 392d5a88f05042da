#pragma once
#include "economy/timed_bonus.hpp"
#include "engine/ui/drop_down.hpp"
#include "engine/ui/text_input.hpp"
#include "feature_test.hpp"

namespace engine {
class Files;
}
class Achievements;
class ConfigLoadService;
struct LoadingSceneData;
struct LoadingSceneDataRepository;

// An example of a record that contains a map.
struct DictBla {
    const std::string& operator[](const std::string& key) const { return dict.at(key); }

    std::map<std::string, std::string> dict{{"hello", "world"}};
    DESCRIBE(DictBla, (dict))
};

// Writes a DictBla as JSON, and reads it again.
class DictTest : public FeatureTest {
public:
    void Run();

private:
    DESCRIBE(DictTest, (Run), FeatureTest)
};

// Saves a configuration in an encrypted file, and loads it again. It does not change the game's own configuration.
class EncryptionTest : public FeatureTest {
public:
    void Construct(const engine::Files& files, const ConfigLoadService& versions);
    void Run();

private:
    const engine::Files* _files = nullptr;
    const ConfigLoadService* _versions = nullptr;
    DESCRIBE(EncryptionTest, (Run), FeatureTest)
};

// Changes the progress of an achievement.
class AchievementTest : public FeatureTest {
public:
    void Construct(Achievements& achievements) { _achievements = &achievements; }
    void Load();
    void Report();
    void Increase();

private:
    void OnStart() override;
    const std::string& chosen() const { return _id->Options().at(_id->Index()); }
    std::optional<int> amount() const;  // empty if the field has no positive whole number
    void onResult(bool isCompleted);

    engine::Ref<engine::DropDown> _id;
    engine::Ref<engine::TextInput> _amount;
    Achievements* _achievements = nullptr;
    DESCRIBE(AchievementTest, (_id, _amount, Load, Report, Increase), FeatureTest)
};

// Grants the bonus for watching an advertisement, and shows how long it lasts.
class ProductionBonusTest : public FeatureTest {
public:
    void Construct(ProductionBonusService& bonus);
    void Grant();

private:
    void OnFrame(float) override;

    engine::Ref<engine::Label> textDuration;
    ProductionBonusService* _service = nullptr;
    DESCRIBE(ProductionBonusTest, (textDuration, Grant), FeatureTest)
};

// Shows the times of the engine's clock and of the device's clock. Both must advance at the same speed.
class TimeTest : public FeatureTest {
public:
    void Construct(const TimeSyncService& clock) { _clock = &clock; }
    void Run();

private:
    engine::Routine test();

    const TimeSyncService* _clock = nullptr;
    DESCRIBE(TimeTest, (Run), FeatureTest)
};

// Shows the loading screen for ten seconds.
class LoadingScreenTest : public FeatureTest {
public:
    void Construct(LoadingSceneDataRepository& loading);
    void Show();

private:
    engine::Routine run();

    LoadingSceneData* _loading = nullptr;
    DESCRIBE(LoadingScreenTest, (Show), FeatureTest)
};
