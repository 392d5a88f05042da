#pragma once
#include <set>

#include "engine/core/container.hpp"
#include "engine/core/random.hpp"
#include "foundation/config/blueprint_config.hpp"
#include "kingdom_data.hpp"

class ConfigService;
class TimeSyncService;

BOOST_DEFINE_ENUM_CLASS(BluePrintState, Collecting, Completed, Assembling, Assembled, Claimed)

// A plan whose parts the player finds one by one and has assembled. It then increases the Glory of one kind of producer
// in all towns.
struct BluePrint {
    static constexpr auto Version = "BluePrintData_v1";
    static constexpr auto Identity = "Id";

    std::string Id;
    Observable<std::set<int>> UnlockedParts;
    Observable<BluePrintState> State = BluePrintState::Collecting;
    engine::DateTime AssemblyEnds;  // in UTC

    BluePrintConfig Config;
    ::ProducerType ProducerType = ::ProducerType::Undefined;
    engine::Event<BluePrint&> OnClaim;

    DESCRIBE(BluePrint, (Id, UnlockedParts, State, AssemblyEnds))
};

struct BluePrintsData {
    static constexpr auto Version = "BluePrintsData_v1";

    std::deque<BluePrint> BluePrints;  // including those that the configuration no longer contains

    DESCRIBE(BluePrintsData, (BluePrints))
};

struct BluePrintPart {
    static constexpr auto TypeName = "BluePrintPartData";
    static constexpr auto Version = "BluePrintPartsData_v1";

    std::string Id;  // the id of its blueprint
    int Number = 0;
    DESCRIBE(BluePrintPart, (Id, Number))
};

// Leads the player's blueprints through their states, from the first part to the claim. A call fails if it is not the
// next step.
class BluePrintService : public engine::Hooks {
public:
    BluePrintService(BluePrintsData& data, const ConfigService& config, const TimeSyncService& clock);

    const std::vector<BluePrint*>& BluePrints() const { return _bluePrints; }  // in the order of the configuration
    // Those that can be assembled or claimed now.
    int CountWaitingForPlayer() const;
    double RemainingSeconds(const BluePrint& bluePrint) const;

    bool Grant(const BluePrintPart& part);
    bool Assemble(BluePrint& bluePrint);
    bool FinishAssembly(BluePrint& bluePrint);  // before its time; the caller takes the diamonds
    bool Claim(BluePrint& bluePrint);

    engine::Event<BluePrint&> OnChanged;  // a part was found, or the state has changed

private:
    void Tick(float) override;
    bool advance(BluePrint& bluePrint, BluePrintState from, BluePrintState to);

    const TimeSyncService& _clock;
    std::vector<BluePrint*> _bluePrints;
};

// Draws the blueprint part that the player finds.
class BluePrintDropService {
public:
    explicit BluePrintDropService(const BluePrintService& bluePrints);

    std::optional<BluePrintPart> RandomNewWeighted();  // empty if no missing part can be found
    int CountMissing() const;                          // how many parts the player can still find

private:
    void visitMissing(const auto& visit) const;

    const BluePrintService& _bluePrints;
    engine::RandomGenerator _random;
};

// Tells how blueprints affect producers.
class ProducerBluePrintService {
public:
    ProducerBluePrintService(const BluePrintService& bluePrints, const ConfigService& config)
        : _bluePrints(bluePrints), _config(config) {}

    BluePrint* FindByProducerType(ProducerType type) const;
    bool HasActiveBluePrint(ProducerType type) const;
    // The level from which a producer is boosted, where its building gets its third look; empty if it has none.
    std::optional<int> BoostLevel(ProducerType type) const;
    double ProducerBoost(const ProducerData& producer) const { return ProducerBoost(producer, producer.OutputLevel); }
    double ProducerBoost(const ProducerData& producer, int level) const;

private:
    const BluePrintService& _bluePrints;
    const ConfigService& _config;
};
