/*
 * Finds finished seasons, shows the player's rank in each and pays the reward. In each frame
 * WonderRewardPopupDisplayer looks for the next finished season, unless it is preparing one or its
 * popup is open. It loads the season and then the rank, and opens a WonderRewardPopup. Collect()
 * there pays through WonderRewardService, saves, and starts the icons, whose end closes the popup
 * and makes way for the next season.
 */
#include "season_reward.hpp"

#include "backend/save/data_save_handler.hpp"
#include "backend/wire_records.hpp"
#include "engine/core/log.hpp"
#include "engine/drawing/model_image.hpp"
#include "reward_entry.hpp"
#include "season_cycle.hpp"
#include "wonder_service.hpp"

void WonderRewardAnimationPlayer::Play(const RewardConfig& reward) {
    // Must be stored before the effects start, because getRewardConfig() hands out this copy.
    _reward = reward;
    playParticleEffects();
}

void WonderRewardPopup::Construct(const WonderSeasonPtr& season, const DonorRank& rank, WonderRewardService& rewards,
                                  DataSaveHandler& saves) {
    _season = season;
    _rank = rank;
    _rewards = &rewards;
    _saves = &saves;
}

void WonderRewardPopup::OnStart() {
    _rankText->SetParameters(_rank.Shown());
    // A season that has not got beyond grade 0 is shown with stage 1 of the building.
    _building->Stage = std::max(*_season->CurrentLevel, 1);
    _player->OnPlayed.Add({this, &PopupViewModel::StartOutAnimation});
}

void WonderRewardPopup::Collect() {
    // The button and the back key both lead here, so a second press must do nothing.
    if (std::exchange(_isCollected, true)) return;
    const std::optional<RewardConfig> reward = _rewards->Collect(*_season, _rank.FromZero);
    // Nothing was paid, because the season is no longer on the list. The popup closes without
    // saving or animating.
    if (!reward) {
        StartOutAnimation();
        return;
    }
    // Saving is requested before the animation, not when the popup closes, so it does not depend
    // on how the popup ends.
    _saves->Save(DataSaveHandler::Shown::No);
    Start(closeAfter(_maxSecondsToClose));
    _player->Play(*reward);
}

engine::Routine WonderRewardPopup::closeAfter(double seconds) {
    co_await engine::Seconds(seconds);
    StartOutAnimation();
}

void WonderRewardOfRankContainer::Construct(const WonderSeasonPtr& season, const DonorRank& rank) {
    _season = season;
    _rank = rank;
}

void WonderRewardOfRankContainer::OnStart() {
    const WonderRewardConfig* config = WonderService::GetWonderRewardConfigOfRank(*_season, _rank.FromZero);
    _noReward->SetActive(!config);
    if (!config) {
        // The missing entry is logged only if the season's level is a grade in its config.
        // Otherwise there is no reward table to search.
        if (_season->HasGrade(_season->CurrentLevel)) engine::LogError("There is no WonderRewardConfig");
        return;
    }
    // The subtraction needs a pointer into this very vector, not to a copy of the entry. The third
    // element gives index 2.
    const int index = int(config - _season->CurrentRewardDistributionConfig()._wonderRewards.data());
    _entryPrefab.Create(*_hook, WonderRewardEntry::Position{index}).Config = config;
}

void WonderRewardPopupDisplayer::Construct(WonderRepository& repository, WonderService& service,
                                           WonderRewardService& rewards, PopupHandler& popups) {
    _wonder = &repository.GetWonder();
    _service = &service;
    _rewards = &rewards;
    _popups = &popups;
}

void WonderRewardPopupDisplayer::OnFrame(float) {
    // _isPreparing covers the time of the requests, and _currentPopup the time after them.
    if (_isPreparing || _currentPopup) return;
    const std::optional<int> seasonID = _rewards->NextFinishedSeason();
    if (!seasonID) return;
    _isPreparing = true;
    Start(showReward(*seasonID));
}

engine::Routine WonderRewardPopupDisplayer::showReward(int seasonID) {
    const auto loaded = _service->GetSeason(seasonID);
    co_await loaded;
    const WonderSeasonPtr season = loaded->Value;
    // Leaving here keeps _isPreparing set, so OnFrame() does not repeat a failed request in each
    // frame. OnEnabled() clears it.
    if (!season || season->SeasionID != seasonID) co_return;
    // WonderGradeCalculator follows only the current and the former season, so a season loaded
    // here needs its grade calculated directly.
    WonderService::CalculateGrade(*season);
    // The seasons that the screen knows get the final sum as well, so that the building behind the popup shows the same
    // grade.
    for (const WonderSeasonPtr& known : {*_wonder->CurrentSeason, *_wonder->FormerSeason})
        if (known && known->SeasionID == seasonID) known->CurrentDonatedCurrency = *season->CurrentDonatedCurrency;

    const auto rank = _service->GetUserRankOfSeason(seasonID);
    co_await rank;
    if (!rank->Value) co_return;
    // From here on an open popup blocks OnFrame() instead. If the season is only forgotten, the
    // next one can follow in the next frame.
    _isPreparing = false;
    // The server has the last word on who has given: after a wrong clock the number may belong to another season, and a
    // first gift may have failed.
    if (rank->Value->score == 0) _rewards->Forget(seasonID);
    else _currentPopup = &_popups->Show(_popupPrefab, WonderSeasonPtr(season), DonorRank{rank->Value->rank});
}

void WonderRewardPopupDisplayer::createDummyPopup() {
    if (!*_wonder->CurrentSeason) return;
    // No season has this id, so the popup's button pays nothing.
    auto sample = std::make_shared<WonderSeason>(**_wonder->CurrentSeason);
    // This changes only the copy; the current season keeps its id.
    sample->SeasionID = -1;
    _currentPopup = &_popups->Show(_popupPrefab, std::move(sample), DonorRank{2});
}
