#include "local_achievements.hpp"

namespace engine {

void LocalAchievementRow::Construct(const LocalAchievement& achievement) {
    _icon->Sprite = achievement.Icon;
    _title->Text = achievement.Title;
    _percent->Text = std::to_string(int(achievement.Percent)) + " %";
    _bar->SetValueAtOnce(float(achievement.Percent / 100));
}

void LocalAchievementsSheet::OnStart() {
    for (const LocalAchievement& achievement : *_achievements) _row.Create(*_rows, LocalAchievement(achievement));
    _sheet->Show();
}

}
