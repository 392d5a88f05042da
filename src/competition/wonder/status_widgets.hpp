#pragma once
// The small parts of the wonder's screen that show the state of a season.
#include "engine/ui/bars.hpp"
#include "foundation/formatting.hpp"
#include "shell/texts/localize.hpp"
#include "wonder.hpp"

class TimeSyncService;

// Base of the widgets. They are updated when another season is selected, or when the season's grade or sum of donations
// changes.
class WonderSeasonWidget : public engine::Component {
public:
    void Construct(const WonderViewModel& viewModel) { _viewModel = &viewModel; }

protected:
    void OnStart() override;
    virtual void refresh() = 0;
    const WonderSeason* season() const { return _season.get(); }  // null while no season is selected

private:
    void follow();

    const WonderViewModel* _viewModel = nullptr;
    WonderSeasonPtr _season;
    engine::Subscription _level, _total;
    DESCRIBE(WonderSeasonWidget, ())
};

// Sets the grade that the widgets on its node show.
struct WonderGradeSlot : engine::Component {
    int _index = 0;
    DESCRIBE(WonderGradeSlot, (_index))
};

// Shows its pictures only if the season has reached exactly its grade, or in reverse, only if not.
class WonderGradeView : public WonderSeasonWidget {
    void refresh() override;

    engine::Ref<WonderGradeSlot> _slot;
    std::vector<engine::Ref<engine::Node>> _whenActive, _whenInactive;
    DESCRIBE(WonderGradeView, (_slot, _whenActive, _whenInactive), WonderSeasonWidget)
};

// Shows the number of the grade of its WonderGradeSlot.
class WonderGradeText : public engine::Component {
    void OnStart() override { _text->SetText(std::to_string(_slot->_index)); }

    engine::Ref<WonderGradeSlot> _slot;
    engine::Ref<engine::Label> _text;
    DESCRIBE(WonderGradeText, (_slot, _text))
};

// Sets a colour, which depends on whether the grade of its WonderGradeSlot is the current one, a lower or a higher one.
class WonderGradeColorChecker : public WonderSeasonWidget {
    void refresh() override;

    engine::Ref<WonderGradeSlot> _slot;
    std::vector<engine::Ref<engine::Graphic>> _images;
    engine::Colour _activeColor{0, 1, 1, 1}, _inactiveColor{1, 1, 1, 0.5f}, _neutralColor{1};
    DESCRIBE(WonderGradeColorChecker, (_slot, _images, _activeColor, _inactiveColor, _neutralColor), WonderSeasonWidget)
};

// Shows an info button only if the season has reached exactly the grade of its WonderGradeSlot.
class WonderGradeInfoButtonShower : public WonderSeasonWidget {
    void refresh() override { _infoButton->SetActive(season() && season()->CurrentLevel == _slot->_index); }

    engine::Ref<WonderGradeSlot> _slot;
    engine::Ref<engine::Node> _infoButton;
    DESCRIBE(WonderGradeInfoButtonShower, (_slot, _infoButton), WonderSeasonWidget)
};

// Shows the grade that the season has reached, as {0} of its text.
class WonderLevelText : public WonderSeasonWidget {
    void refresh() override { _text->SetParameters(season() ? *season()->CurrentLevel : 0); }

    engine::Ref<Localize> _text;
    DESCRIBE(WonderLevelText, (_text), WonderSeasonWidget)
};

// In its text, {0} is the sum of donations, {1} the sum for the next grade, {2} what is missing, and {3} the next
// grade.
class WonderCurrencyText : public WonderSeasonWidget {
    void refresh() override;

    engine::Ref<Localize> _text;
    TextId _key, _lastGradeKey;
    DESCRIBE(WonderCurrencyText, (_text, _key, _lastGradeKey), WonderSeasonWidget)
};

// Shows the sum of donations as a share of what the next grade needs.
class WonderProgressBar : public WonderSeasonWidget {
    void refresh() override;

    engine::Ref<engine::Bar> _bar;
    DESCRIBE(WonderProgressBar, (_bar), WonderSeasonWidget)
};

// Base of widgets that are also updated as time passes.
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

// Shows the share of the season's time that has passed.
class WonderTimeProgressBar : public WonderTimeWidget {
    void refresh() override;

    engine::Ref<engine::Bar> _bar;
    DESCRIBE(WonderTimeProgressBar, (_bar), WonderTimeWidget)
};

// Shows the date on which the season ends.
class WonderSeasionEndDate : public WonderTimeWidget {
    void refresh() override { _text->SetText(FormatDate(end().ToLocal(), _formatter)); }

    engine::Ref<engine::Label> _text;
    std::string _formatter = DatePattern;
    DESCRIBE(WonderSeasionEndDate, (_text, _formatter), WonderTimeWidget)
};

// Shows the time until the season ends.
class WonderSeasionEndTimer : public WonderTimeWidget {
    void refresh() override { _text->SetText(TimeFormattingService::FormatTime(end() - now())); }

    engine::Ref<engine::Label> _text;
    DESCRIBE(WonderSeasionEndTimer, (_text), WonderTimeWidget)
};

// Shows the grade of a popup's season, as {0} of its text.
class CurrentWonderGradeLocalizable : public engine::Component {
public:
    void Construct(const WonderSeasonPtr& season) { _season = season; }

private:
    void OnStart() override;

    engine::Ref<Localize> _text;
    WonderSeasonPtr _season;
    DESCRIBE(CurrentWonderGradeLocalizable, (_text))
};

// Shows the last day of a popup's season, as {0} of its text.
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

// The row of one grade. The design data sets whether it is shown as a former, the current, or a future grade.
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
