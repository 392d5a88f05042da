#pragma once
// The popup with the rewards of a season. The player can switch between the season's grades.
#include "engine/ui/button.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"
#include "wonder.hpp"

class WonderRewardEntry;
struct WonderGradeSlot;

// Stores which grade is shown. Its construction needs a season and a StartGrade.
class WonderRewardInfoPopup : public PopupViewModel {
public:
    struct StartGrade {
        int Index = -1;
    };
    void Construct(const WonderSeasonPtr& season, const StartGrade& start);

    Observable<int> WonderGradeIndex = -1;
    const WonderSeason& Season() const { return *_season; }
    const WonderRewardDistributionConfig* CurrentRewardDistributon() const;  // null if the season has no such grade

private:
    WonderSeasonPtr _season;
    DESCRIBE(WonderRewardInfoPopup, (), PopupViewModel)
};

// Opens the WonderRewardInfoPopup for the selected season. It starts with the grade of its WonderGradeSlot, or with the
// grade that the season has reached.
class WonderRewardInfoButton : public engine::Component {
public:
    void Construct(PopupHandler& popups, const WonderViewModel& viewModel);

private:
    void onClick();

    engine::Ref<engine::Button> _button;
    std::optional<engine::Ref<WonderGradeSlot>> _slot;
    engine::Template<WonderRewardInfoPopup> _popupPrefab;
    PopupHandler* _popups = nullptr;
    const WonderViewModel* _viewModel = nullptr;
    DESCRIBE(WonderRewardInfoButton, (_button, _slot, _popupPrefab))
};

// Base of the popup's parts. They are updated when another grade is shown, or when the season reaches a new grade.
class WonderRewardInfoPart : public engine::Component {
protected:
    void OnStart() override;
    virtual void refresh() = 0;
    int grade() const { return _popup->WonderGradeIndex; }

    engine::Ref<WonderRewardInfoPopup> _popup;

private:
    DESCRIBE(WonderRewardInfoPart, (_popup))
};

// An arrow that switches to the next or the previous grade. It is disabled if there is no such grade.
class WonderRewardInfoPopupChangeSelectedIndexButton : public WonderRewardInfoPart {
    void OnCreated() override;
    void refresh() override;

    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Node> _buttonImage;
    int _changeAmount = 1;
    DESCRIBE(WonderRewardInfoPopupChangeSelectedIndexButton, (_button, _buttonImage, _changeAmount),
             WonderRewardInfoPart)
};

// Shows the grade as {0} of a text, and the total of donations that it needs as {1}.
class WonderRewardInfoPopupSelectedGrade : public WonderRewardInfoPart {
    void refresh() override;

    engine::Ref<Localize> _text;
    DESCRIBE(WonderRewardInfoPopupSelectedGrade, (_text), WonderRewardInfoPart)
};

// Shows one node if the season has reached exactly the shown grade, and another one otherwise.
class WonderRewardInfoPopupShowOnSelectedGradeActive : public WonderRewardInfoPart {
    void refresh() override;

    engine::Ref<engine::Node> _objectToControl, _otherwise;
    DESCRIBE(WonderRewardInfoPopupShowOnSelectedGradeActive, (_objectToControl, _otherwise), WonderRewardInfoPart)
};

// Shows the reward table of the grade. The views of the entries are used again for other grades.
class WonderRewardEntryContainer : public WonderRewardInfoPart {
public:
    void updateEntries();

private:
    void refresh() override { updateEntries(); }

    engine::Ref<engine::Node> _hook;
    engine::Template<WonderRewardEntry> _entryPrefab;
    std::vector<engine::Ref<WonderRewardEntry>> _entries;
    DESCRIBE(WonderRewardEntryContainer, (_hook, _entryPrefab), WonderRewardInfoPart)
};
