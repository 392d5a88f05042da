/*
 * Draws the achievements and keeps the view in step with their data. UIAchievements creates one
 * row per achievement and gives it a tier; the row then redraws itself whenever that tier's
 * progress changes. A claim goes from the row to Achievements, after which the row moves on to the
 * next tier. The total and the menu badge listen to the events of Achievements instead of single
 * tiers.
 */
#include "achievements_screen.hpp"

#include "competition/league/standing_displays.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/texts/wording.hpp"

static constexpr int rowsInFirstView = 6;

void AchievementPanel::Construct(Achievements& achievements, const ConfigService& config) {
    _achievements = &achievements;
    _config = &config;
}

void AchievementPanel::Set(Achievement& tier) {
    _tier = &tier;
    _progress = tier.OnProgressUpdate.Subscribe({this, &AchievementPanel::update});
    // The event comes only with the next change, so the first drawing is done here.
    update();
}

void AchievementPanel::Claim() {
    if (!_achievements->Claim(*_tier)) return;
    // Must come before Set: getRewardConfig reads _tier, which is still the claimed tier here.
    playParticleEffects();
    Achievement* next = _achievements->LoadNext(_tier->id());
    // After the last tier, the same one is set again. Claim does not raise OnProgressUpdate, so
    // without this the row would still look claimable.
    Set(next ? *next : *_tier);
    OnClaim();
}

void AchievementPanel::update() {
    const Achievement& tier = *_tier;
    nameText->Show(tier.title());
    showCondition();
    rewardText->Show({"achievements.reward"}, tier.Reward());
    _claimText->SetParameters(tier.Reward());
    iconImage->Sprite = tier.image();

    // An open tier of level 2 shows one full star, and two once it is completed.
    const int fullStars = tier.completed() ? tier.Level() : tier.Level() - 1;
    for (int star = 0; star < std::ssize(starImages); ++star)
        starImages[star]->Sprite = star < fullStars ? fullSprite : emptySprite;

    // The three conditions exclude each other and cover all cases, so exactly one group is active.
    for (const auto& node : _whileOpen) node->SetActive(!tier.completed() && !tier.Claimed());
    for (const auto& node : _whileClaimable) node->SetActive(tier.IsClaimable());
    for (const auto& node : _whenClaimed) node->SetActive(tier.Claimed());

    progressBar->SetValue(float(tier.percentCompleted()));
    levelText->Show({"achievements.level"}, tier.Level());
    progressText->Show({"achievements.progress"}, AmountText(tier.Current()), PriceText(tier.Max()));
}

// For ACHIEVEMENT_BEST_LEAGUE, the target is how many leagues the player must rise from the lowest. The text shows the
// number and the name of that league instead.
void AchievementPanel::showCondition() {
    const TextId text = _tier->unachievedDescription();
    if (_tier->id() == Achievements::ACHIEVEMENT_BEST_LEAGUE) {
        // Leagues count down from 3 and are shown from 1: a target of 2 gives league 1, shown as
        // number 2.
        const int league = Achievements::LowestLeague - int(_tier->Max());
        conditionText->Show(text, league + 1, SFL::League::LeagueName(*_config, league));
    } else {
        conditionText->Show(Counted(text.Name, _tier->Max()), PriceText(_tier->Max()));
    }
}

void UIAchievements::OnStart() {
    std::vector<Achievement*> shown = _achievements->LoadedAchievements();
    int index = 0;
    for (Achievement*& tier : shown) {
        // Replaces the entry in place, so that a position in shown is also the index of the row.
        // LoadLast finds a tier here, because the id comes from one.
        tier = _achievements->LoadLast(tier->id());
        AchievementPanel& row = achievementElementPrefab.Create(*content);
        row.SetIndex(index++);
        row.Set(*tier);
    }
    const auto waiting = std::ranges::find_if(shown, &Achievement::IsClaimable);
    if (waiting == shown.end() || waiting - shown.begin() < rowsInFirstView) return;
    _list->Content->LayOutNow();
    // The first row gives 1 and the last gives 0; row 9 of 16, counted from 0, gives 0.4. The
    // divisor is not zero, as at least seven rows exist at this point.
    _list->SetVerticalPosition(1 - float(waiting - shown.begin()) / float(shown.size() - 1));
}

void LocalizeAchievementsCompleted::OnStart() {
    Keep(_achievements->OnProgressChange.Subscribe({this, &LocalizeAchievementsCompleted::show}));
    show();
}

void LocalizeAchievementsCompleted::show() {
    const int completed = _achievements->AmountCompleted();
    const int all = _achievements->AmountAll();
    _text->SetParameters(completed, all);
    // Without any tiers, this gives an empty bar instead of dividing by zero.
    _bar->SetValue(float(completed) / float(std::max(all, 1)));
}

void AchievementNotification::Construct(Achievements& achievements, BlockableService& blockables) {
    _achievements = &achievements;
    _blockables = &blockables;
    // Claim does not raise OnProgressChange, so the badge needs both events to keep its count
    // right.
    Keep(achievements.OnClaim.Subscribe({this, &MenuNotification::update}));
    Keep(achievements.OnProgressChange.Subscribe({this, &MenuNotification::update}));
    Keep(blockables.Watch(GlobalBlockableID::SideMenuAchievmentsMenuButton, {this, &MenuNotification::update}));
}

bool AchievementNotification::ShouldShowNotification() {
    return !_blockables->IsBlockableIDBlocked(GlobalBlockableID::SideMenuAchievmentsMenuButton) &&
           _achievements->HasClaimableAchievements();
}
