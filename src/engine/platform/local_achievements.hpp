#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/world.hpp"
#include "engine/ui/bars.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/show_hide.hpp"

namespace engine {

class Input;

struct LocalAchievement {
    std::string Id, Title, Tier;
    SpriteName Icon;
    double Percent = 0;
    DESCRIBE(LocalAchievement, (Id, Title, Tier, Icon))
};

// The achievements that the makers of a game would register with a real platform.
class LocalAchievementList : public Asset {
public:
    std::vector<LocalAchievement> Achievements;
    DESCRIBE(LocalAchievementList, (Achievements))
};

// One achievement with its percentage. Another component of the template shows its name.
class LocalAchievementRow : public Component {
public:
    void Construct(const LocalAchievement& achievement);

private:
    Ref<Image> _icon;
    Ref<Label> _percent;
    Ref<Bar> _bar;
    DESCRIBE(LocalAchievementRow, (_icon, _percent, _bar))
};

// Lists the stand-in's achievements. It removes itself after it was closed.
class LocalAchievementsSheet : public Component {
public:
    void Construct(const std::vector<LocalAchievement>& achievements, const Input& input) {
        _achievements = &achievements;
        _input = &input;
    }
    Event<> OnClosed;

private:
    void OnStart() override;
    void OnFrame(float) override;
    void Remove();

    Ref<ShowHide> _sheet;
    Ref<Node> _rows;
    Template<LocalAchievementRow> _row;
    const std::vector<LocalAchievement>* _achievements = nullptr;
    const Input* _input = nullptr;
    DESCRIBE(LocalAchievementsSheet, (_sheet, _rows, _row, Remove))
};

}
