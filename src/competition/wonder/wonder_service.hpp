#pragma once
#include "backend/save/deeds.hpp"
#include "wonder.hpp"

class AsyncProcessor;
class BuildingMaterialService;
class DailyUseService;
class SeasonBackend;
struct ManagerUseData;

// A gift of building material to the wonder, from the moment when it is taken until it is known whether it has counted.
struct WonderGift {
    static constexpr auto Kind = "WonderGift";

    int SeasonID = 0;
    double Amount = 0;
    // The player's earlier gifts to the season. As long as this is empty, the gift was never sent.
    std::optional<double> FormerTotal = {};
    DESCRIBE(WonderGift, (SeasonID, Amount, FormerTotal))
};

// The value of a request, once it is done; empty if the request has failed.
template <class T> struct Loading : engine::Operation {
    T Value = {};
};
template <class T> using PendingValue = std::shared_ptr<const Loading<T>>;

// Loads seasons and ranks from the server, and sends the player's donations.
class WonderService : public engine::Object {
public:
    static constexpr double RetrySeconds = 20;
    using SeasonCallback = engine::DeferredCallback<WonderSeasonPtr>;

    WonderService(BuildingMaterialService& material, DailyUseService& uses, WonderDataRepository& data,
                  SeasonBackend& backend, DeedService& deeds, AsyncProcessor& processor);

    // All failures are logged. GetCurrentSeason repeats its request until it succeeds.
    void GetCurrentSeason(SeasonCallback done);
    PendingValue<WonderSeasonPtr> GetSeason(int seasonID);
    PendingValue<std::optional<Rank>> GetUserRankOfSeason(int seasonID);

    // Asks the server whether the player has donated to the current season and to the one before. The save game may not
    // know it, if another device has replaced the save that did.
    void FindParticipation(int currentSeason);

    // Takes the material and one daily use, and returns both if the server does not count the donation. It throws if
    // the player has too little material. The caller must check whether a use is left.
    void Donate(double amount, const Wonder& wonder);
    bool IsDonating() const { return _deeds.IsUnderway<WonderGift>(); }
    engine::Event<> OnDonatingStarted;
    engine::Event<bool> OnDonatingFinished;  // true if the server has counted the donation

    bool AreUsesLeft() const { return UsesLeft() > 0; }
    int UsesLeft() const;
    ManagerUseData& GetManagerUseData() const;

    static void CalculateGrade(WonderSeason& season);
    // Returns the first entry for the rank, which starts at 0, or null if there is none.
    static const WonderRewardConfig* GetWonderRewardConfigOfRank(const WonderRewardDistributionConfig& table, int rank);
    // Uses the table of the grade that the season has reached.
    static const WonderRewardConfig* GetWonderRewardConfigOfRank(const WonderSeason& season, int rank);

private:
    engine::Routine loadCurrentSeason(SeasonCallback done);
    engine::Routine loadSeason(int seasonID, std::shared_ptr<Loading<WonderSeasonPtr>> season);
    engine::Routine loadRank(int seasonID, std::shared_ptr<Loading<std::optional<Rank>>> rank);
    engine::Routine checkLastSettled(int currentSeason);
    engine::Routine findParticipation(int seasonID);
    void addParticipation(int seasonID);
    void listParticipation(int seasonID);
    engine::Routine sendGift(Deed<WonderGift> gift);
    void finish(const Deed<WonderGift>& gift, bool hasCounted);

    BuildingMaterialService& _material;
    DailyUseService& _uses;
    WonderData& _data;
    SeasonBackend& _backend;
    DeedService& _deeds;
    AsyncProcessor& _processor;
    WonderSeasonPtr _givenTo;  // the season of the latest gift
};
