#pragma once
#include <set>

#include "engine/core/container.hpp"
#include "engine/core/random.hpp"
#include "foundation/config/town_sections.hpp"
#include "kingdom_data.hpp"

class ConfigService;
class TimeSyncService;

BOOST_DEFINE_ENUM_CLASS(BluePrintState, Collecting, Completed, Assembling, Assembled, Claimed)

// A plan that is found part by part, put together, and then boosts the Glory of one kind of producer in all towns.
struct BluePrint {
    static constexpr auto Version = "BluePrintData_v1";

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

    std::deque<BluePrint> BluePrints;  // also those that the configuration names no longer

    DESCRIBE(BluePrintsData, (BluePrints))
};

struct BluePrintPart {
    static constexpr auto TypeName = "BluePrintPartData";
    static constexpr auto Version = "BluePrintPartsData_v1";

    std::string Id;  // of its blueprint
    int Number = 0;
    DESCRIBE(BluePrintPart, (Id, Number))
};

// Takes the player's blueprints from their first part to their claim. A step that is not the next one is refused.
class BluePrintService : public engine::Hooks {
public:
    BluePrintService(BluePrintsData& data, const ConfigService& config, const TimeSyncService& clock);

    const std::vector<BluePrint*>& BluePrints() const { return _bluePrints; }  // in the order of the configuration
    int CountWaitingForPlayer() const;                                         // to be assembled, or to be claimed
    double RemainingSeconds(const BluePrint& bluePrint) const;

    bool Grant(const BluePrintPart& part);
    bool Assemble(BluePrint& bluePrint);
    bool FinishAssembly(BluePrint& bluePrint);  // before its time, for diamonds
    bool Claim(BluePrint& bluePrint);

    engine::Event<BluePrint&> OnChanged;  // a part or a step

private:
    void Tick(float) override;
    bool advance(BluePrint& bluePrint, BluePrintState from, BluePrintState to);

    const TimeSyncService& _clock;
    std::vector<BluePrint*> _bluePrints;
};

// Chooses the part that the player finds.
class BluePrintDropService {
public:
    explicit BluePrintDropService(const BluePrintService& bluePrints);

    std::optional<BluePrintPart> RandomNewWeighted();  // none if no missing part can drop

private:
    const BluePrintService& _bluePrints;
    engine::RandomGenerator _random;
};

// What blueprints mean to producers.
class ProducerBluePrintService {
public:
    ProducerBluePrintService(const BluePrintService& bluePrints, const ConfigService& config)
        : _bluePrints(bluePrints), _config(config) {}

    BluePrint* FindByProducerType(ProducerType type) const;
    bool HasActiveBluePrint(ProducerType type) const;
    std::optional<int> BoostLevel(ProducerType type) const;  // that of the building's third look
    double ProducerBoost(const ProducerData& producer) const;

private:
    const BluePrintService& _bluePrints;
    const ConfigService& _config;
};
