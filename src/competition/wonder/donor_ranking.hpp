#pragma once
#include "backend/request.hpp"
#include "backend/wire_records.hpp"
#include "competition/ranking/ranking.hpp"
#include "engine/core/asset.hpp"
#include "engine/core/container.hpp"
#include "wonder.hpp"

class KingdomData;
class SeasonBackend;
class WonderService;

// Loads the donors of the selected season, and the player's own rank.
class WonderRanking : public engine::Object, public engine::Hooks {
public:
    WonderRanking(SeasonBackend& backend, const WonderViewModel& viewModel, const KingdomData& kingdom)
        : _backend(backend), _selected(viewModel.CurrentSelectedSeason), _kingdom(kingdom) {}

    const std::optional<::Rank>& Rank() const { return _rank; }  // its rank starts at 1; empty until it is loaded
    bool HasDonated() const { return _rank && _rank->score != 0; }
    engine::Event<> OnRankChange;

    void LoadMyInfo(engine::Callback<> loadingSucceeded = {}, engine::Callback<> loadingFailed = {});
    void LoadRanking(int startIndex, int number, engine::Callback<std::vector<RankingEntry>> loadingSucceeded,
                     engine::Callback<> loadingFailed);

private:
    void Initialize() override;
    void onSelection();
    void setRank(const ::Rank* rank);
    std::vector<RankingEntry> entriesOf(const std::vector<::Rank>& ranks, int startIndex) const;

    SeasonBackend& _backend;
    const Observable<WonderSeasonPtr>& _selected;
    const KingdomData& _kingdom;  // the server knows the player's level only as of the last donation
    std::optional<::Rank> _rank;
    engine::Subscription _selection;
};

// The colours and frames of the first three ranks, and of the even and odd ranks after them.
class WonderRankingViewSettings : public engine::Asset {
public:
    struct ViewSettings {
        engine::SpriteName Frame;
        engine::Colour Dark{0, 0, 0, 1}, Medium{0, 0, 0, 1};  // colours of important and of less important texts
        DESCRIBE(ViewSettings, (Frame, Dark, Medium))
    };
    const ViewSettings& OfPlace(int place) const;       // starts at 1
    const ViewSettings& OfTableEntry(int index) const;  // starts at 0

private:
    ViewSettings FirstPlaceViewSettings, SecondPlaceViewSettings, ThirdPlaceViewSettings;
    ViewSettings Variant1ViewSettings, Variant2ViewSettings;
    DESCRIBE(WonderRankingViewSettings, (FirstPlaceViewSettings, SecondPlaceViewSettings, ThirdPlaceViewSettings,
                                         Variant1ViewSettings, Variant2ViewSettings))
};

// The row of a donor. Its look depends on the rank.
class WonderRankingItem : public RankingItem {
    void paint(const RankingEntry& entry) override;

    engine::Ref<const WonderRankingViewSettings> _settings;
    DESCRIBE(WonderRankingItem, (_settings), RankingItem)
};

// Loads the pages of the donor ranking. Before each page it asks for the player's own rank, so that the player's row
// can be marked.
class AsyncRankingLoader : public AsyncLoader<RankingEntry> {
public:
    void Construct(WonderRanking& ranking) { _ranking = &ranking; }
    void LoadItems(int startIndex, int number, engine::Callback<std::vector<RankingEntry>> loadingSucceeded,
                   engine::Callback<> loadingFailed) override;

private:
    WonderRanking* _ranking = nullptr;
    DESCRIBE(AsyncRankingLoader, ())
};

// The tab with the donor ranking. It reloads the list when another season is selected or the player has donated. The
// player's own row is always visible.
class RankingView : public engine::Component {
public:
    void Construct(WonderRanking& ranking, const WonderViewModel& viewModel, WonderService& service);

private:
    void OnEnabled() override;
    void OnDisabled() override { _changes.clear(); }
    void showMyRanking();

    engine::Ref<RankingItem> _myRankingItem;
    engine::Ref<PagedList> _asyncScrollerRanking;
    std::vector<engine::Ref<engine::Node>> _myRankingDisplayableViews;
    WonderRanking* _ranking = nullptr;
    const WonderViewModel* _viewModel = nullptr;
    WonderService* _service = nullptr;
    std::vector<engine::Subscription> _changes;
    DESCRIBE(RankingView, (_myRankingItem, _asyncScrollerRanking, _myRankingDisplayableViews))
};
