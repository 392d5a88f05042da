#pragma once
// The small parts of the wonder's screen that show the state of a season.
#include "engine/ui/bars.hpp"
#include "foundation/formatting.hpp"
#include "shell/texts/localize.hpp"
#include "wonder.hpp"

class TimeSyncService;

// Follows the season that is selected: it refreshes when another one is, and when its grade or its total changes.
class WonderSeasonWidget : public engine::Component {
public:
    void Construct(const WonderViewModel& viewModel) { _viewModel = &viewModel; }

protected:
    void OnStart() override;
    virtual void refresh() = 0;
    const WonderSeason* season() const { return _season.get(); }  // none while nothing is selected

private:
    void follow();

    const WonderViewModel* _viewModel = nullptr;
    WonderSeasonPtr _season;
    engine::Subscription _level, _total;
    DESCRIBE(WonderSeasonWidget, ())
};

// Says which grade the widgets of its node stand for.
struct WonderGradeSlot : engine::Component {
    int _index = 0;
    DESCRIBE(WonderGradeSlot, (_index))
};

// Shows the pictures of the reached grade, or those of all others.
class WonderGradeView : public WonderSeasonWidget {
    void refresh() override;

    engine::Ref<WonderGradeSlot> _slot;
    std::vector<engine::Ref<engine::Node>> _whenActive, _whenInactive;
    DESCRIBE(WonderGradeView, (_slot, _whenActive, _whenInactive), WonderSeasonWidget)
};

// The number of a slot's grade.
class WonderGradeText : public engine::Component {
    void OnStart() override { _text->SetText(std::to_string(_slot->_index)); }

    engine::Ref<WonderGradeSlot> _slot;
    engine::Ref<engine::Label> _text;
    DESCRIBE(WonderGradeText, (_slot, _text))
};

// Tints a slot by whether its grade is reached, passed or still ahead.
class WonderGradeColorChecker : public WonderSeasonWidget {
    void refresh() override;

    engine::Ref<WonderGradeSlot> _slot;
    std::vector<engine::Ref<engine::Graphic>> _images;
    engine::Colour _activeColor{0, 1, 1, 1}, _inactiveColor{1, 1, 1, 0.5f}, _neutralColor{1};
    DESCRIBE(WonderGradeColorChecker, (_slot, _images, _activeColor, _inactiveColor, _neutralColor), WonderSeasonWidget)
};

// Shows a slot's info button while its grade is the reached one.
class WonderGradeInfoButtonShower : public WonderSeasonWidget {
    void refresh() override { _infoButton->SetActive(season() && season()->CurrentLevel == _slot->_index); }

    engine::Ref<WonderGradeSlot> _slot;
    engine::Ref<engine::Node> _infoButton;
    DESCRIBE(WonderGradeInfoButtonShower, (_slot, _infoButton), WonderSeasonWidget)
};

// The reached grade is the {0} of its text.
class WonderLevelText : public WonderSeasonWidget {
    void refresh() override { _text->SetParameters(season() ? *season()->CurrentLevel : 0); }

    engine::Ref<Localize> _text;
    DESCRIBE(WonderLevelText, (_text), WonderSeasonWidget)
};

// Fills in {0} the donated total, {1} what the next grade needs, {2} what is missing and {3} the next grade.
class WonderCurrencyText : public WonderSeasonWidget {
    void refresh() override;

    engine::Ref<Localize> _text;
    TextId _key, _lastGradeKey;
    DESCRIBE(WonderCurrencyText, (_text, _key, _lastGradeKey), WonderSeasonWidget)
};

// The donated total as a share of what the next grade needs.
class WonderProgressBar : public WonderSeasonWidget {
    void refresh() override;

    engine::Ref<engine::Bar> _bar;
    DESCRIBE(WonderProgressBar, (_bar), WonderSeasonWidget)
};

// A widget that also follows the clock.
class WonderTimeWidget : public WonderSeasonWidget {
public:
    void Construct(const TimeSyncService& clock) { _clock = &clock; }

protected:
    engine::DateTime now() const;
    engine::DateTime end() const { return season() ? *season()->SeasionEndDate : now(); }

private:
    void OnFrame(float) override { refresh(); }

    const TimeSyncService* _clock = nullptr;
    DESCRIBE(WonderTimeWidget, (), WonderSeasonWidget)
};

// The share of the season that has passed.
class WonderTimeProgressBar : public WonderTimeWidget {
    void refresh() override;

    engine::Ref<engine::Bar> _bar;
    DESCRIBE(WonderTimeProgressBar, (_bar), WonderTimeWidget)
};

// The day on which the season ends.
class WonderSeasionEndDate : public WonderTimeWidget {
    void refresh() override { _text->SetText(FormatDate(end().ToLocal(), _formatter)); }

    engine::Ref<engine::Label> _text;
    std::string _formatter = DatePattern;
    DESCRIBE(WonderSeasionEndDate, (_text, _formatter), WonderTimeWidget)
};

// The time that is left.
class WonderSeasionEndTimer : public WonderTimeWidget {
    void refresh() override { _text->SetText(TimeFormattingService::FormatTime(end() - now())); }

    engine::Ref<engine::Label> _text;
    DESCRIBE(WonderSeasionEndTimer, (_text), WonderTimeWidget)
};

// In a popup about one season: its grade is the {0} of the text.
class CurrentWonderGradeLocalizable : public engine::Component {
public:
    void Construct(const WonderSeasonPtr& season) { _season = season; }

private:
    void OnStart() override;

    engine::Ref<Localize> _text;
    WonderSeasonPtr _season;
    DESCRIBE(CurrentWonderGradeLocalizable, (_text))
};

// In a popup about one season: its last day is the {0} of the text.
class WonderSeasionEndDateLocalizable : public engine::Component {
public:
    void Construct(const WonderSeasonPtr& season, const TimeSyncService& clock);

private:
    void OnStart() override { _text->SetParameters(FormatDate(_end.ToLocal(), _formatter)); }

    engine::Ref<Localize> _text;
    std::string _formatter = DatePattern;
    engine::DateTime _end;
    DESCRIBE(WonderSeasionEndDateLocalizable, (_text, _formatter))
};

// A row for one grade that design data switch between passed, reached and ahead.
class WonderLevelView : public engine::Component {
public:
    void SetPrevious() { show(false, inactiveColor, inactiveColor.a * 0.35f); }
    void SetCurrent() { show(true, activeColor, activeColor.a); }
    void SetNext() { show(false, activeColor, inactiveColor.a); }

private:
    void show(bool isCurrent, engine::Colour colour, float lineAlpha);

    engine::Ref<engine::Node> infoButton;
    engine::Ref<engine::Image> levelDotImage, rewardImage, dotLineImage;
    engine::SpriteName levelDotActiveSprite, levelDotInactiveSprite, rewardActiveSprite, rewardInactiveSprite;
    engine::Colour inactiveColor{1}, activeColor{1};
    DESCRIBE(WonderLevelView,
             (infoButton, levelDotImage, rewardImage, dotLineImage, levelDotActiveSprite, levelDotInactiveSprite,
              rewardActiveSprite, rewardInactiveSprite, inactiveColor, activeColor, SetPrevious, SetCurrent, SetNext))
};
