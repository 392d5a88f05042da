#include "local_achievements.hpp"

#include "engine/core/input.hpp"

namespace engine {

void LocalAchievementRow::Construct(const LocalAchievement& achievement) {
    _icon->Sprite = achievement.Icon;
    _percent->Text = std::to_string(int(achievement.Percent)) + " %";
    _bar->SetValueAtOnce(float(achievement.Percent / 100));
}

void LocalAchievementsSheet::OnStart() {
    for (const LocalAchievement& achievement : *_achievements) _row.Create(*_rows, LocalAchievement(achievement));
    _sheet->Show();
}

void LocalAchievementsSheet::OnFrame(float) {
    if (_input->WasReleased(Key::Escape)) _sheet->Hide();
}

void LocalAchievementsSheet::Remove() {
    OnClosed();
    Owner().Destroy();
}

}
