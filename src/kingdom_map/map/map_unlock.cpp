/*
 * Runs the padlock on the menu's map entry and a tutorial step that tops up building material.
 * showState() derives the padlock's look from two conditions, until Tap() takes over and starts
 * openMap(), which shows the world map after a delay. Tap() also broadcasts the message that
 * fulfils KingdomNavigationMenuButtonUnlockedCondition. The tutorial effect looks up its towns in
 * Construct and leaves the work to the callback that action() returns.
 */
#include "map_unlock.hpp"

#include "economy/town_building.hpp"
#include "economy/wallets.hpp"
#include "foundation/async_processor.hpp"
#include "shell/menu/side_menu.hpp"
#include "shell/tutorials/tutorial_data.hpp"
#include "shell/views/common_popups.hpp"
#include "toolkit/effects/scene_effects.hpp"

void UnlockKingdomMenuButton::Construct(UnlockConditionsTemplateRepository& unlocks, ConditionsData& conditions,
                                        MessagingService& messages, AsyncProcessor& processor, CommonPopups& popups,
                                        BlockableService& blockables) {
    _unlockRepository = &unlocks;
    _conditionsData = &conditions;
    _messager = &messages;
    _processor = &processor;
    _popups = &popups;
    _blockableService = &blockables;
}

void UnlockKingdomMenuButton::OnStart() {
    const engine::Callback<> show{this, &UnlockKingdomMenuButton::showState};
    Keep(_unlockRepository->Watch(UnlockConditionType::KingdomMenuButton, show));
    Keep(_conditionsData->At(_unlockOnStartCondition).OnConditionFulfilledChange(show));
}

void UnlockKingdomMenuButton::showState() {
    // After the opening tap the padlock belongs to Tap() and openMap(). A condition that changes
    // during the delay would otherwise show the open padlock again or hide the overlay too early.
    if (_wasOpened) return;
    // Both conditions are needed. If the map is unlocked but was not opened before, the overlay
    // stays with the open padlock and waits for the tap.
    const bool isGone = isReached() && _conditionsData->At(_unlockOnStartCondition).ConditionFulfilled();
    _overlayButton->Owner().SetActive(!isGone);
    _closedPadlock->SetActive(!isReached());
    _openPadlock->SetActive(isReached());
}

void UnlockKingdomMenuButton::Tap() {
    if (!isReached()) {
        _popups->ShowAdvice(Advice::KingdomViewLocked);
        _messager->Broadcast(GeneralEvents::CloseMenu);
        return;
    }
    // A second tap during the delay ends here, so the message, the effect and the routine happen
    // once. The flag is set before the broadcast, so showState() already does nothing if a
    // listener triggers it.
    if (std::exchange(_wasOpened, true)) return;
    _blockableService->SetBlockable(GlobalBlockableID::ToggleSideMenuButton, false);
    _messager->Broadcast(GeneralEvents::KingdomNavigationMenuButtonUnlocked);
    _openPadlock->SetActive(false);
    _unlockEffect.Create(*_openPadlock->Parent()).StartParticleSystemAndDeleteAfterwards();
    _processor->Start(openMap(this));
}

// Static and given a Ref instead of using this, because the routine runs on the AsyncProcessor and
// the padlock may be destroyed while it waits.
engine::Routine UnlockKingdomMenuButton::openMap(engine::Ref<UnlockKingdomMenuButton> padlock) {
    const float seconds = padlock->_activationOffset;
    co_await engine::Seconds(seconds);
    // The Ref is empty if the padlock is gone by now; the map then stays closed.
    if (!padlock) co_return;
    padlock->_overlayButton->Owner().SetActive(false);
    SideMenu* const menu = padlock->Owner().GetAbove<SideMenu>();
    if (!menu) throw std::logic_error("UnlockKingdomMenuButton - No SideMenu found");
    menu->ShowWorldMap();
}

void KingdomNavigationMenuButtonUnlockedCondition::Activate() {
    keepWhileActive(
        _messages->Subscribe(GeneralEvents::KingdomNavigationMenuButtonUnlocked, [this] { setFulfilled(true); }));
}

void TutorialAddTownCurrencyDependingOnTownLevel::Construct(KingdomData& kingdom, const RegionTownsService& towns,
                                                            BuildingMaterialService& material, UIParticleService& icons,
                                                            const TutorialViewModel::ConstructionData& step) {
    _town = kingdom.GetTownDataOfLocation(_townID);
    _townToBuild = kingdom.GetTownDataOfLocation(_townToBuildID);
    // Checked here because action() and its callback use both towns without a null check.
    if (!_town || !_townToBuild) throw std::out_of_range(Owner().Name + " names a town that the kingdom lacks");
    _towns = &towns;
    _material = &material;
    _icons = &icons;
    _isFirstDisplay = !step.Data.InvokedBefore;
}

engine::Callback<> TutorialAddTownCurrencyDependingOnTownLevel::action() const {
    const UIParticleRequest request{
        .Template = _particles, .Amount = double(*_town->Level), .StartPosition = RegionTownKey(_townID)};
    // The callback captures copies and pointers but not this. The level for the icons is read when
    // action() runs, the missing material when the callback runs.
    return [request, next = _townToBuild, towns = _towns, material = _material, icons = _icons,
            isFirstDisplay = _isFirstDisplay] {
        const bool isMissing = towns->CheckBuild(*next) == BuildObstacle::Material;
        if (isMissing) material->AddMaterial(towns->MissingMaterial(*next));
        // At level 3, a first display with enough material sends 3 icons and adds nothing; a
        // repeated one does neither. At level 0 no icons fly, even if material was added.
        if ((isFirstDisplay || isMissing) && request.Amount >= 1) icons->Request(request);
    };
}
