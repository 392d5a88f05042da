/*
 * Runs the frame around the military tabs: choice of the first tab, tab buttons, way back, layout
 * and sounds. The tabs live in one ViewStack, which the back button looks up through ViewService
 * and changes directly, while the tab buttons go through NavigationService. The remaining
 * components are independent of that stack and work on the nodes or services given to them.
 */
#include "military_screen.hpp"

#include "shell/sound_service.hpp"

void MilitaryScreen::OnStart() {
    if (_tabs->IsEmpty()) _tabs->This(ViewType::MilitaryMainView);
}

void MilitaryButton::Construct(const NavigationService& navigation, const ViewService& views) {
    _navigation = &navigation;
    _views = &views;
}

void MilitaryButton::OnStart() {
    // The pointer to a virtual method calls the override, so a subclass can change what a click
    // does without subscribing again.
    Keep(_button->OnClick.Subscribe({this, &MilitaryButton::OnButtonClicked}));
    if (!_views->GetStack(ViewStackType::MilitaryViewStack).Has(_viewType)) _button->SetInteractable(false);
}

void MilitaryBackButton::Construct(const ViewService& views, BackActionService& backActions) {
    _views = &views;
    _backActions = &backActions;
}

// On the main tab the back key is not handled here, but by the screen itself.
void MilitaryBackButton::OnStart() {
    if (tabs().GetActiveViewType() == ViewType::MilitaryMainView) return;
    // The key is held until BackAction or OnDisabled ends the subscription.
    _backKey = _backActions->Hold({this, &MilitaryBackButton::BackAction});
}

void MilitaryBackButton::BackAction() {
    using enum ViewType;
    // Released before PerformBackAction below, so that this button no longer holds the key when
    // the back action is passed on.
    _backKey.End();
    ViewStack& stack = tabs();
    // The tab is copied before the stack changes, because the last test needs the old one. From
    // the troops the stack goes to the main tab and the method stops there; if the test read the
    // stack again, it would find the main tab and leave the screen too. From the leagues both
    // steps run.
    const ViewType tab = stack.GetActiveViewType();
    if (tab != MilitaryMainView) stack.This(tab == MilitaryRankingView ? MilitaryLeagueView : MilitaryMainView);
    if (tab == MilitaryMainView || tab == MilitaryLeagueView) _backActions->PerformBackAction();
}

static void switchAll(const std::vector<engine::Ref<engine::Node>>& nodes, bool isOn) {
    for (const engine::Ref<engine::Node>& node : nodes) node->SetActive(isOn);
}

void MilitaryViewManager::ShowDefaultView() {
    // Both methods switch the troop nodes last, so a node that is in both lists follows the troop
    // list.
    switchAll(_defaultViewObjects, true);
    switchAll(_troopsViewObjects, false);
}

void MilitaryViewManager::ShowTroopView() {
    switchAll(_defaultViewObjects, false);
    switchAll(_troopsViewObjects, true);
}

void MilitaryViewContentAdjuster::adjust(engine::Orientation orientation) {
    // Ends the subscription of the former orientation. Otherwise a size change in portrait format
    // would still apply the landscape rule.
    _sizeChanges.End();
    if (orientation == engine::Orientation::Portrait) return setSpacing(_largeSpacing);
    _sizeChanges = _screen->OnDeviceSizeChange.Subscribe({this, &MilitaryViewContentAdjuster::adjustForLandscape});
    adjustForLandscape();
}

void MilitaryViewContentAdjuster::adjustForLandscape() {
    // The casts matter: as integers 2 / 3 would be 0, and the large spacing would always win. With
    // the defaults the limit is about 0.667, so a ratio of 0.75 gives 30 and 0.6 gives 15. A ratio
    // equal to the limit counts as wide.
    setSpacing(_screen->AspectRatio() >= float(_width) / float(_height) ? _largeSpacing : _smallSpacing);
}

void MilitaryViewContentAdjuster::setSpacing(int spacing) {
    for (const auto& row : {_mandatorySlotsContent, _additionalSlotsContent}) {
        row->Spacing = float(spacing);
        engine::Rect::In(row->Owner()).AskForLayout();
    }
}

void PlaySoundFromDatabase::Construct(ISoundService& sounds, const SoundDatabase& clips) {
    _sounds = &sounds;
    _clips = &clips;
}

// These methods take no arguments and are listed in DESCRIBE, since clips and buttons refer to
// them by name. Renaming one cuts off whatever uses the old name.
void PlaySoundFromDatabase::PlayUICardDrop() { _sounds->PlayInstancedSound(_clips->UICardDrop); }
void PlaySoundFromDatabase::PlayLeagueDownHammer() { _sounds->PlayInstancedSound(_clips->LeagueDownHammer); }
void PlaySoundFromDatabase::PlayThudBright() { _sounds->PlayInstancedSound(_clips->ThudBright); }
void PlaySoundFromDatabase::PlayThudMedium() { _sounds->PlayInstancedSound(_clips->ThudMedium); }
void PlaySoundFromDatabase::PlayThudDark() { _sounds->PlayInstancedSound(_clips->ThudDark); }
void PlaySoundFromDatabase::PlayCardMoved() { _sounds->PlayInstancedSound(_clips->CardMoved); }
void PlaySoundFromDatabase::PlayLockBroken() { _sounds->PlayInstancedSound(_clips->LockBroken); }
void PlaySoundFromDatabase::PlayCardUnlockable() { _sounds->PlayInstancedSound(_clips->CardUnlockable); }
// Here the clip's name differs from the method's: it is the music, not a clip called
// LeagueUpSound.
void PlaySoundFromDatabase::PlayLeagueUpSound() { _sounds->PlayInstancedSound(_clips->LeagueUpMusic); }
void PlaySoundFromDatabase::PlayLeagueUpSwoosh() { _sounds->PlayInstancedSound(_clips->LeagueUpSwoosh); }
void PlaySoundFromDatabase::PlayLeagueUpHarp() { _sounds->PlayInstancedSound(_clips->LeagueUpHarp); }
