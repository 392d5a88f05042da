/*
 * Fills one row of a ranking from a RankingEntry and opens the player's profile on a click. The
 * shared contents are set in show, which then calls the virtual paint, where derived rows can put
 * their own colours in place of the two frames.
 */
#include "ranking.hpp"

#include "engine/ui/label.hpp"
#include "profile/profile_data.hpp"
#include "profile/public_profile.hpp"
#include "shell/texts/localizer.hpp"
#include "toolkit/pictures/player_picture.hpp"

void RankingItem::Construct(const Localizer& localizer, const OpenPlayerProfileSignal& openProfile) {
    _localizer = &localizer;
    _openProfile = &openProfile;
}

void RankingItem::show(const RankingEntry& entry) {
    _rankText->SetText(std::to_string(entry.Rank));
    _nameText->SetText(SocialConnectsService::GetNameFromBackendName(entry.UserName, *_localizer));
    _kingdomLevelText->SetText(std::to_string(entry.KingdomLevel));
    _scoreText->SetText(std::to_string(entry.Score));
    _accountImage->ShowKey(entry.ImageKey);
    _myRankingIndicator->SetActive(entry.IsMyRanking);

    // The first medal belongs to rank 1, so with three medals rank 3 takes index 2, and rank 4
    // hides the medal.
    const bool hasMedal = entry.Rank >= 1 && entry.Rank <= std::ssize(_medals);
    _medal->Owner().SetActive(hasMedal);
    if (hasMedal) _medal->Sprite = _medals[entry.Rank - 1];
    paint(entry);
}

void RankingItem::paint(const RankingEntry& entry) { _background->Sprite = entry.Rank % 2 ? _oddFrame : _evenFrame; }

void RankingItem::OnClick() {
    // An entry without a chat room has no key to open a profile with, so the click does nothing.
    if (!Value().ChatRoom.empty()) (*_openProfile)(Value().ChatRoom);
}
