#pragma once
#include "backend/request.hpp"
#include "wonder.hpp"

class AsyncProcessor;
class BuildingMaterialService;
class DailyUseService;
class DataSaveHandler;
class SeasonBackend;
struct ManagerUseData;
struct Rank;

// Loads seasons and ranks from the server, and sends the player's donations.
class WonderService : public engine::Object {
public:
    static constexpr double RetrySeconds = 20;
    using SeasonCallback = engine::DeferredCallback<WonderSeasonPtr>;

    WonderService(BuildingMaterialService& material, DailyUseService& uses, SeasonBackend& backend,
                  DataSaveHandler& saves, AsyncProcessor& processor)
        : _material(material), _uses(uses), _backend(backend), _saves(saves), _processor(processor) {}

    // All failures are logged. GetCurrentSeason repeats its request until it succeeds. The other two call back with an
    // empty value if their request fails.
    void GetCurrentSeason(SeasonCallback done);
    void GetSeason(int seasonID, SeasonCallback done);
    void GetUserRankOfSeason(int seasonID, engine::DeferredCallback<std::optional<Rank>> done);

    // Takes the material and one daily use, and returns both if the server does not count the donation. It throws if
    // the player has too little material. The caller must check whether a use is left.
    void Donate(double amount, Wonder& wonder, engine::DeferredCallback<> done = {});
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
    engine::Routine loadSeason(int seasonID, SeasonCallback done);
    engine::Routine loadRank(int seasonID, engine::DeferredCallback<std::optional<Rank>> done);
    engine::Routine sendDonation(double amount, WonderSeasonPtr season, WonderData* data,
                                 engine::DeferredCallback<> done);

    BuildingMaterialService& _material;
    DailyUseService& _uses;
    SeasonBackend& _backend;
    DataSaveHandler& _saves;
    AsyncProcessor& _processor;
};
