#pragma once
#include "engine/core/world.hpp"
#include "engine/design/design.hpp"
#include "engine/ui/bars.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/show_hide.hpp"

namespace engine {

struct LocalAchievement {
    std::string Id, Title;
    SpriteName Icon;
    double Percent = 0;
    DESCRIBE(LocalAchievement, (Id, Title, Icon))
};

// What a game's makers would register with a real platform.
class LocalAchievementList : public Asset {
public:
    std::vector<LocalAchievement> Achievements;
    DESCRIBE(LocalAchievementList, (Achievements))
};

// One achievement with its percentage.
class LocalAchievementRow : public Component {
public:
    void Construct(const LocalAchievement& achievement);

private:
    Ref<Image> _icon;
    Ref<Label> _title, _percent;
    Ref<Bar> _bar;
    DESCRIBE(LocalAchievementRow, (_icon, _title, _percent, _bar))
};

// Lists the achievements as the stand-in has them. It goes by itself.
class LocalAchievementsSheet : public Component {
public:
    void Construct(const std::vector<LocalAchievement>& achievements) { _achievements = &achievements; }

private:
    void OnStart() override;
    void Remove() { Owner().Destroy(); }

    Ref<ShowHide> _sheet;
    Ref<Node> _rows;
    Template<LocalAchievementRow> _row;
    const std::vector<LocalAchievement>* _achievements = nullptr;
    DESCRIBE(LocalAchievementsSheet, (_sheet, _rows, _row, Remove))
};

}
