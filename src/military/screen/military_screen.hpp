#pragma once
// The frame around the tabs of the military screen.
#include "engine/ui/adjusters.hpp"
#include "engine/ui/button.hpp"
#include "shell/views/views.hpp"

class ISoundService;
class SoundDatabase;

// Shows the main tab unless whoever opened the screen has chosen another one.
class MilitaryScreen : public engine::Component {
    void OnStart() override;

    engine::Ref<ViewStack> _tabs;
    DESCRIBE(MilitaryScreen, (_tabs))
};

// Lets a button open a tab. It is grey if the screen has no such tab.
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

// Leads back from the tab on which it sits, by its button or the back key: from the ranking to the leagues, from troops
// and chests to the main tab, and from the main tab and the leagues out of the screen.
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

// Moves the slots of the deck's rows closer together on a screen that lies and is narrow.
class MilitaryViewContentAdjuster : public engine::OrientationStateAdjuster {
public:
    void Construct(engine::OrientationStateChecker& screen) { _screen = &screen; }

private:
    void adjust(engine::Orientation orientation) override;
    void adjustForLandscape();
    void setSpacing(int spacing);

    engine::Ref<engine::HorizontalGroup> _mandatorySlotsContent, _additionalSlotsContent;
    int _largeSpacing = 30, _smallSpacing = 15;
    int _width = 2, _height = 3;  // narrower than this is narrow
    engine::OrientationStateChecker* _screen = nullptr;
    engine::Subscription _sizeChanges;
    DESCRIBE(MilitaryViewContentAdjuster,
             (_mandatorySlotsContent, _additionalSlotsContent, _largeSpacing, _smallSpacing, _width, _height),
             engine::OrientationStateAdjuster)
};

// Lets clips and buttons play the military's sounds by their purpose.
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
