#include "test_fight.hpp"

#include "battle/setup.hpp"
#include "dummies.hpp"
#include "engine/core/scenes.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/config/reward_config.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/conditions/interface_conditions.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/start/entry.hpp"
#include "shell/views/popups.hpp"
#include "shell/views/setup.hpp"
#include "shell/views/views.hpp"

void BaseSceneLoader::Construct(ConfigLoader& config, engine::Scenes& scenes) {
    _config = &config;
    _scenes = &scenes;
    Keep(config.OnLoadFinished.Subscribe([this](const Config&) { goOn(); }));
    Keep(config.OnError.Subscribe([this] { Start(retry()); }));
    Keep(config.OnUpgradeNeeded.Subscribe([this] { _updateNeededView->SetActive(true); }));
}

void BaseSceneLoader::OnStart() { _config->Load(); }

engine::Routine BaseSceneLoader::retry() {
    engine::LogWarning("Failed to load config. Retry.");
    co_await engine::RealSeconds(RetrySeconds);
    _config->Load();
}

void BaseSceneLoader::goOn() { ReplaceScene(*_scenes, Owner().Name, _scene); }
void BaseSceneLoader::Upgrade() { _config->Upgrade(); }

void FightBaseInstaller::Install(engine::Container& context) {
    using namespace SFL;
    context.Single<BlockableService>();  // needed by several components; nothing is blocked here
    context.Single<LoadingSceneDataRepository>();
    context.Single<ComponentEnabledSignal>();  // popups report to this service when they open
    shell::views::Bind(context);
    if (!_isInKingdom) battle::Bind(context);
    context.Instance(DummyMilitaryData());
    context.Single<DummySoundService, ISoundService>();
    context.Single<Inventory::DummyClashInventoryService, Inventory::IClashInventoryService>();
    context.Single<ExperienceBonus::DummyExperienceBonusService, ExperienceBonus::IExperienceBonusService>();
    context.Single<Clashes::DummyClashNavigationHandler, Clashes::IClashNavigationHandler>();
    context.Single<Clashes::Matchmaking::DummyMatchHandler, Clashes::Matchmaking::IMatchHandler>();
    context.Single<Clashes::DummyFightRewardService, Clashes::IFightRewardService>();
    context.Single<DummyBattleExperienceService, IBattleExperienceService>();
}

void GlobalParameterSetter::OnStart() {
    _globalFightParameters->AiDrawType = _aiDrawType;
    _globalFightParameters->PlayerDrawType = _playerDrawType;
    _globalFightParameters->CastleDamageModifier = _castleDamageModifier;
    _globalFightParameters->CanDiscardChest = _canDiscardChest;
    _globalFightParameters->RiggedFightType = RiggedFightType::Test;
}

void TestFightStart::Construct(SFL::Clashes::IClashNavigationHandler& navigation, MessagingService& messages,
                               const ViewService& views, PopupQueue& popups) {
    _clashNavigationHandler = &navigation;
    _views = &views;
    _popups = &popups;
    for (const auto event : {GeneralEvents::DeckCreationLoaded, GeneralEvents::ClashLoaded})
        Keep(messages.Subscribe(event, [this] { show(true); }));
    Keep(messages.Subscribe(GeneralEvents::ClashUnloaded, [this] { show(false); }));
}

void TestFightStart::ToggleFight() {
    if (_isFightLoaded) return _clashNavigationHandler->NavigateBack();
    _views->GetStack(ViewStackType::ScreenStack).Clear();  // otherwise the open screens would cover the fight
    _popups->SetAside();
    _clashNavigationHandler->NavigateToDeckCreation();
}

void TestFightStart::show(bool isFightLoaded) {
    if (!isFightLoaded) _popups->BringBack();
    _isFightLoaded = isFightLoaded;
    _buttonText->SetText(isFightLoaded ? "Return" : "Test Fight");
}
