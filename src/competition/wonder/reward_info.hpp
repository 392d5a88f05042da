#pragma once
// The popup in which the player pages through the rewards of a season's grades.
#include "engine/ui/button.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"
#include "wonder.hpp"

class WonderRewardEntry;
struct WonderGradeSlot;

// Holds the grade that is shown. It is made with a season and a StartGrade.
class WonderRewardInfoPopup : public PopupViewModel {
public:
    struct StartGrade {
        int Index = -1;
    };
    void Construct(const WonderSeasonPtr& season, const StartGrade& start);

    Observable<int> WonderGradeIndex = -1;
    const WonderSeason& Season() const { return *_season; }
    const WonderRewardDistributionConfig* CurrentRewardDistributon() const;  // none if the season has no such grade

private:
    WonderSeasonPtr _season;
    DESCRIBE(WonderRewardInfoPopup, (), PopupViewModel)
};

// Opens that popup for the selected season: at the grade of its slot, or else at the reached one.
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

// A part of the popup that follows the grade which is shown, and the grade which the season has reached.
class WonderRewardInfoPart : public engine::Component {
protected:
    void OnStart() override;
    virtual void refresh() = 0;
    int grade() const { return _popup->WonderGradeIndex; }

    engine::Ref<WonderRewardInfoPopup> _popup;

private:
    DESCRIBE(WonderRewardInfoPart, (_popup))
};

// An arrow. It is off while its step would leave the grades.
class WonderRewardInfoPopupChangeSelectedIndexButton : public WonderRewardInfoPart {
    void OnCreated() override;
    void refresh() override;

    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Node> _buttonImage;
    int _changeAmount = 1;
    DESCRIBE(WonderRewardInfoPopupChangeSelectedIndexButton, (_button, _buttonImage, _changeAmount),
             WonderRewardInfoPart)
};

// Fills in {0} the grade that is shown, and {1} the total that it needs.
class WonderRewardInfoPopupSelectedGrade : public WonderRewardInfoPart {
    void refresh() override;

    engine::Ref<Localize> _text;
    DESCRIBE(WonderRewardInfoPopupSelectedGrade, (_text), WonderRewardInfoPart)
};

// Shows one node with the reached grade, and another one with all others.
class WonderRewardInfoPopupShowOnSelectedGradeActive : public WonderRewardInfoPart {
    void refresh() override;

    engine::Ref<engine::Node> _objectToControl, _otherwise;
    DESCRIBE(WonderRewardInfoPopupShowOnSelectedGradeActive, (_objectToControl, _otherwise), WonderRewardInfoPart)
};

// The entries of the shown grade's table. They are reused from grade to grade.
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
