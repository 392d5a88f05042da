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

// Loads seasons and ranks from the server, and takes the player's donations.
class WonderService : public engine::Object {
public:
    static constexpr double RetrySeconds = 20;
    using SeasonCallback = engine::DeferredCallback<WonderSeasonPtr>;

    WonderService(BuildingMaterialService& material, DailyUseService& uses, SeasonBackend& backend,
                  DataSaveHandler& saves, AsyncProcessor& processor)
        : _material(material), _uses(uses), _backend(backend), _saves(saves), _processor(processor) {}

    // Failures are logged. The current season is asked for until it comes; the other two then answer with none.
    void GetCurrentSeason(SeasonCallback done);
    void GetSeason(int seasonID, SeasonCallback done);
    void GetUserRankOfSeason(int seasonID, engine::DeferredCallback<std::optional<Rank>> done);

    // Takes the material and a use, and gives both back if the server does not count the donation. It throws if the
    // material is not there; the uses are for the caller to check.
    void Donate(double amount, Wonder& wonder, engine::DeferredCallback<> done = {});
    engine::Event<> OnDonatingStarted;
    engine::Event<bool> OnDonatingFinished;  // whether it has arrived

    bool AreUsesLeft() const { return UsesLeft() > 0; }
    int UsesLeft() const;
    ManagerUseData& GetManagerUseData() const;

    static void CalculateGrade(WonderSeason& season);
    // The first entry that covers the rank, which is counted from 0; or none.
    static const WonderRewardConfig* GetWonderRewardConfigOfRank(const WonderRewardDistributionConfig& table, int rank);
    static const WonderRewardConfig* GetWonderRewardConfigOfRank(const WonderSeason& season, int rank);  // at its grade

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
