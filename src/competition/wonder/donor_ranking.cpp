/*
 * Gets the wonder's donors and the player's own rank from the season backend and shows them.
 * WonderRanking holds the own rank for the selected season, and AsyncRankingLoader asks for it
 * ahead of each page, since entriesOf compares the rows with it. RankingView reloads the list and
 * redraws the player's own row on each OnRankChange. Displayed places start at 1, while start
 * positions and table indices start at 0.
 */
#include "donor_ranking.hpp"

#include "backend/endpoints/season_backend.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/core/log.hpp"
#include "engine/ui/label.hpp"
#include "foundation/text_tools.hpp"
#include "wonder_service.hpp"

void WonderRanking::Initialize() { _selection = _selected.Watch({this, &WonderRanking::onSelection}); }

void WonderRanking::onSelection() {
    // The stored rank belongs to the season selected before. Clearing it raises OnRankChange,
    // which hides the player's own row until the new rank arrives.
    setRank(nullptr);
    if (*_selected) LoadMyInfo();
}

// If another season is selected before the server answers, the answer is ignored.
void WonderRanking::LoadMyInfo(engine::Callback<> loadingSucceeded, engine::Callback<> loadingFailed) {
    const WonderSeasonPtr season = *_selected;
    // Without a season the failure is reported before this method returns, and no request is sent.
    if (!season) {
        loadingFailed();
        return;
    }
    // The request may outlive this object, so the Ref is tested before the rank is stored. The
    // caller's callbacks run even if the answer is ignored here.
    const auto finish = [self = engine::Ref(this), season](const ::Rank* rank) {
        if (self && *self->_selected == season) self->setRank(rank);
    };
    const auto onAnswer = [finish, loadingSucceeded](const GetRankResponse& answer) {
        loadingSucceeded();
        // An answer without a rank still counts as a success, but it clears the stored rank just
        // as an error does.
        finish(answer.rank ? &*answer.rank : nullptr);
    };
    const auto onError = [finish, loadingFailed](const RequestError& error) {
        engine::LogError(Format("Get my rank : {0} {1}", error.responsCode, error.body));
        loadingFailed();
        finish(nullptr);
    };
    _backend.GetRank(season->SeasionID).Then(onAnswer, onError);
}

// Stores a copy with the kingdom's current level and a rank that starts at 1, so a 0 from the
// server becomes 1. Null clears the rank. OnRankChange is raised in each case, even if nothing
// differs.
void WonderRanking::setRank(const ::Rank* rank) {
    _rank.reset();
    if (rank) _rank = *rank;
    if (_rank) _rank->level = *_kingdom.Level;
    // The largest int stays as it is, because adding 1 would overflow.
    if (_rank && _rank->rank < std::numeric_limits<int>::max()) ++_rank->rank;
    OnRankChange();
}

void WonderRanking::LoadRanking(int startIndex, int number,
                                engine::Callback<std::vector<RankingEntry>> loadingSucceeded,
                                engine::Callback<> loadingFailed) {
    const WonderSeasonPtr season = *_selected;
    if (!season) {
        loadingFailed();
        return;
    }
    engine::LogInfo(Format("Trying to load ranks for season {0}", season->SeasionID));
    const auto onAnswer = [=, self = engine::Ref(this)](const GetRanksResponse& answer) {
        engine::LogInfo(Format("Get Ranks : {0} {1} ranks", answer.success ? "True" : "False", answer.ranks.size()));
        // An answer can arrive and still report a failure. If it reports success but this object
        // is gone, neither callback is called.
        if (!answer.success) loadingFailed();
        else if (self) loadingSucceeded(self->entriesOf(answer.ranks, startIndex));
    };
    const auto onError = [loadingFailed](const RequestError& error) {
        engine::LogError(Format("Get Ranks : {0} {1}", error.responsCode, error.body));
        loadingFailed();
    };
    _backend.GetRanks(season->SeasionID, startIndex, number).Then(onAnswer, onError);
}

std::vector<RankingEntry> WonderRanking::entriesOf(const std::vector<::Rank>& ranks, int startIndex) const {
    std::vector<RankingEntry> entries;
    for (const ::Rank& rank : ranks) {
        // The place comes from the position in the page, not from the record. With a startIndex of
        // 20 the first row gets 21 and the second 22, as entries holds the rows before this one.
        RankingEntry entry = RankingEntry::From(rank, startIndex + int(entries.size()) + 1);
        // The own row is found by its place, which works because setRank made both numbers start
        // at 1. HasDonated also guards the access to _rank, which can be empty.
        entry.IsMyRanking = HasDonated() && entry.Rank == _rank->rank;
        if (entry.IsMyRanking) entry.KingdomLevel = _rank->level;
        entries.push_back(entry);
    }
    return entries;
}

const WonderRankingViewSettings::ViewSettings& WonderRankingViewSettings::OfPlace(int place) const {
    if (place == 1) return FirstPlaceViewSettings;
    if (place == 2) return SecondPlaceViewSettings;
    if (place == 3) return ThirdPlaceViewSettings;
    // Place 4 gets Variant1 and place 5 gets Variant2.
    return place % 2 == 0 ? Variant1ViewSettings : Variant2ViewSettings;
}

// The index starts at 0. After the first three entries, even and odd indices have different looks.
const WonderRankingViewSettings::ViewSettings& WonderRankingViewSettings::OfTableEntry(int index) const {
    if (index < 3) return OfPlace(index + 1);
    // This goes by the index, not the place: index 3, the fourth entry, gets Variant2, whereas
    // OfPlace(4) gives Variant1.
    return index % 2 == 0 ? Variant1ViewSettings : Variant2ViewSettings;
}

void WonderRankingItem::paint(const RankingEntry& entry) {
    const auto& look = _settings->OfPlace(entry.Rank);
    _background->Sprite = look.Frame;
    _nameText->Fill = look.Dark;
    _scoreText->Fill = look.Dark;
    _rankText->Fill = look.Medium;
}

void AsyncRankingLoader::LoadItems(int startIndex, int number,
                                   engine::Callback<std::vector<RankingEntry>> loadingSucceeded,
                                   engine::Callback<> loadingFailed) {
    const auto loadPage = [=, ranking = engine::Ref(_ranking)] {
        if (ranking) ranking->LoadRanking(startIndex, number, loadingSucceeded, loadingFailed);
    };
    // The same callback serves success and failure, so the page is requested even if the own rank
    // could not be loaded. Without a rank, entriesOf marks no row.
    _ranking->LoadMyInfo(loadPage, loadPage);
}

void RankingView::Construct(WonderRanking& ranking, const WonderViewModel& viewModel, WonderService& service) {
    _ranking = &ranking;
    _viewModel = &viewModel;
    _service = &service;
}

// This does not load the list at once, because the list does so itself when it is enabled.
void RankingView::OnEnabled() {
    // Takes any arguments, so that it fits both events. It ignores the result of a donation, so
    // the list is also reloaded after a failed one.
    const auto reload = [this](const auto&...) { _asyncScrollerRanking->Reload(); };
    _changes.push_back(_viewModel->CurrentSelectedSeason.Subscribe(reload));
    _changes.push_back(_service->OnDonatingFinished.Subscribe(reload));
    _changes.push_back(_ranking->OnRankChange.Subscribe({this, &RankingView::showMyRanking}));
    // The rank may have changed while the view was disabled and had no subscriptions.
    showMyRanking();
}

void RankingView::showMyRanking() {
    // A rank with a score of 0 counts as not donated, so the row is hidden then too.
    for (const auto& view : _myRankingDisplayableViews) view->SetActive(_ranking->HasDonated());
    if (!_ranking->HasDonated()) return;
    // Unlike in entriesOf nothing is added, because setRank has already made this rank start at 1.
    RankingEntry entry = RankingEntry::From(*_ranking->Rank(), _ranking->Rank()->rank);
    entry.IsMyRanking = true;
    _myRankingItem->Init(entry);
}
