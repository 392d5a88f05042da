#pragma once
// The parts of the military screen that surround its tabs.
#include "engine/ui/adjusters.hpp"
#include "engine/ui/button.hpp"
#include "shell/views/views.hpp"

class ISoundService;
class SoundDatabase;

// Shows the main tab, unless another one was chosen when the screen was opened.
class MilitaryScreen : public engine::Component {
    void OnStart() override;

    engine::Ref<ViewStack> _tabs;
    DESCRIBE(MilitaryScreen, (_tabs))
};

// A button that opens a tab. It is disabled if the screen lacks that tab.
class MilitaryButton : public engine::Component {
public:
    void Construct(const NavigationService& navigation, const ViewService& views);

protected:
    virtual void OnButtonClicked() { _navigation->OpenMilitaryTab(_viewType); }
    void OnStart() override;

private:
    ViewType _viewType = ViewType::MilitaryMainView;
    engine::Ref<engine::Button> _button;
    const NavigationService* _navigation = nullptr;
    const ViewService* _views = nullptr;
    DESCRIBE(MilitaryButton, (_viewType, _button))
};

// Goes back when its button or the back key is pressed: from the ranking to the leagues, from the troops and chests to
// the main tab. From the main tab and the leagues it leaves the screen.
class MilitaryBackButton : public engine::Component {
public:
    void Construct(const ViewService& views, BackActionService& backActions);
    void BackAction();

private:
    void OnStart() override;
    void OnDisabled() override { _backKey.End(); }
    ViewStack& tabs() const { return _views->GetStack(ViewStackType::MilitaryViewStack); }

    const ViewService* _views = nullptr;
    BackActionService* _backActions = nullptr;
    engine::Subscription _backKey;
    DESCRIBE(MilitaryBackButton, (BackAction))
};

// Switches between two sets of nodes within one tab.
class MilitaryViewManager : public engine::Component {
public:
    void ShowDefaultView();
    void ShowTroopView();

private:
    std::vector<engine::Ref<engine::Node>> _defaultViewObjects, _troopsViewObjects;
    DESCRIBE(MilitaryViewManager, (_defaultViewObjects, _troopsViewObjects, ShowDefaultView, ShowTroopView))
};

// Reduces the space between the slots of the deck on narrow screens in landscape format.
class MilitaryViewContentAdjuster : public engine::OrientationStateAdjuster {
public:
    void Construct(engine::OrientationStateChecker& screen) { _screen = &screen; }

private:
    void adjust(engine::Orientation orientation) override;
    void adjustForLandscape();
    void setSpacing(int spacing);

    engine::Ref<engine::HorizontalGroup> _mandatorySlotsContent, _additionalSlotsContent;
    int _largeSpacing = 30, _smallSpacing = 15;
    int _width = 2, _height = 3;  // the screen is narrow if its aspect ratio is below this one
    engine::OrientationStateChecker* _screen = nullptr;
    engine::Subscription _sizeChanges;
    DESCRIBE(MilitaryViewContentAdjuster,
             (_mandatorySlotsContent, _additionalSlotsContent, _largeSpacing, _smallSpacing, _width, _height),
             engine::OrientationStateAdjuster)
};

// Lets animation clips and buttons play the military's sounds by name.
class PlaySoundFromDatabase : public engine::Component {
public:
    void Construct(ISoundService& sounds, const SoundDatabase& clips);

    void PlayUICardDrop();
    void PlayLeagueDownHammer();
    void PlayThudBright();
    void PlayThudMedium();
    void PlayThudDark();
    void PlayCardMoved();
    void PlayLockBroken();
    void PlayCardUnlockable();
    void PlayLeagueUpSound();
    void PlayLeagueUpSwoosh();
    void PlayLeagueUpHarp();

private:
    ISoundService* _sounds = nullptr;
    const SoundDatabase* _clips = nullptr;
    DESCRIBE(PlaySoundFromDatabase,
             (PlayUICardDrop, PlayLeagueDownHammer, PlayThudBright, PlayThudMedium, PlayThudDark, PlayCardMoved,
              PlayLockBroken, PlayCardUnlockable, PlayLeagueUpSound, PlayLeagueUpSwoosh, PlayLeagueUpHarp))
};
