#include "service_tests.hpp"

#include "backend/modules/plain_json_serializer.hpp"
#include "backend/time_sync_service.hpp"
#include "community/achievements/achievements.hpp"
#include "devtools/admin/fields.hpp"
#include "engine/core/world.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/text_tools.hpp"
#include "shell/scenes/scene_data.hpp"

void DictTest::Run() {
    const std::string text = PlainjsonSerializer::SerializeObject(DictBla());
    engine::LogInfo("Json " + text);
    tell("DictBla " + PlainjsonSerializer::Deserialize<DictBla>(text)["hello"]);
}

void EncryptionTest::Construct(const engine::Files& files, const ConfigLoadService& versions) {
    _files = &files;
    _versions = &versions;
}

void EncryptionTest::Run() {
    FileRepository<Config> repository(*_files, "encryption_test.json");
    Config config;
    config.configVersion = _versions->GameVersion;
    repository.Save(config);
    const std::optional<Version> loaded = repository.Load().configVersion;
    tell("Config Version " + (loaded ? loaded->ToString() : "is missing"));
}

void AchievementTest::OnStart() {
    std::vector<std::string> ids;
    for (const Achievement* tier : _achievements->LoadedAchievements()) ids.push_back(tier->id());
    _id->SetOptions(ids);
}

void AchievementTest::Load() {
    for (const Achievement* tier : _achievements->LoadedAchievements()) engine::LogInfo(tier->ToString());
    tell(_achievements->LoadLast(chosen())->ToString());
}

std::optional<int> AchievementTest::amount() const {
    const std::optional<int> number = NumberIn(_amount);
    if (number > 0) return number;
    tell("The amount must be a positive whole number.");
    return {};
}

void AchievementTest::Report() {
    const std::optional<int> progress = amount();
    if (!progress) return;
    _achievements->Report(chosen(), *progress, {this, &AchievementTest::onResult});
    Load();
}

void AchievementTest::Increase() {
    const std::optional<int> step = amount();
    if (!step) return;
    _achievements->Increment(chosen(), *step, {this, &AchievementTest::onResult});
    Load();
}

void AchievementTest::onResult(bool isCompleted) {
    engine::LogInfo(chosen() + " completed : " + (isCompleted ? "True" : "False"));
}

void ProductionBonusTest::Construct(ProductionBonusService& bonus) {
    _service = &bonus;
    Keep(bonus.OnBonusTimeExtended.Subscribe(
        [this](ITimedBonus&) { tell("ProductionBonusService Time " + ToText(_service->BonusDuration())); }));
}

void ProductionBonusTest::Grant() {
    if (!_service->GrantBonus()) tell("No use is left today");
}

void ProductionBonusTest::OnFrame(float) { textDuration->SetText(ToText(std::floor(_service->BonusDuration()))); }

void TimeTest::Run() {
    StopRoutines();
    Start(test());
}

engine::Routine TimeTest::test() {
    const engine::Time& time = Owner().GetWorld().Clock();
    const engine::DateTime lastServerTime = _clock->UtcNow();
    const auto sinceServerTime = [=] { return (engine::DateTime::UtcNow() - lastServerTime).TotalSeconds(); };
    const double startDelta = time.Real - sinceServerTime();
    while (true) {
        tell(Format("Time since startup {0}\nTime subtraction {1}", time.Real - startDelta, sinceServerTime()));
        co_await engine::Seconds(1);
    }
}

void LoadingScreenTest::Construct(LoadingSceneDataRepository& loading) { _loading = &loading.Data(); }

void LoadingScreenTest::Show() {
    StopRoutines();
    Start(run());
}

engine::Routine LoadingScreenTest::run() {
    _loading->LoadingProgress = 0;
    _loading->ChangingScene = true;
    for (int step = 0; step < 10; ++step) {
        _loading->LoadingProgress = float(step) / 10;
        co_await engine::Seconds(1);
    }
    _loading->LoadingProgress = 1;
    _loading->ChangingScene = false;
    tell("Shown for 10 s");
}
