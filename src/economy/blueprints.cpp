/*
 * Leads blueprints from Collecting through Completed, Assembling and Assembled to Claimed, and
 * derives part drops and producer boosts from that progress. The constructor of BluePrintService
 * pairs the saved records with the configuration; the other two services read the resulting list.
 * State changes go through advance, which checks the expected state and raises OnChanged, so
 * player actions, the timer in Tick and the repair at loading obey the same rule.
 */
#include "blueprints.hpp"

#include "backend/time_sync_service.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/town_sections.hpp"

using enum BluePrintState;

// Compares the name with the enumerators of ProducerType. A name that matches none gives
// Undefined, which FindByProducerType treats as no producer.
static ProducerType producerNamed(const std::string& name) {
    ProducerType type = ProducerType::Undefined;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<ProducerType>>([&](auto each) {
        if (name == each.name) type = each.value;
    });
    return type;
}

// Checks against the current configuration, so unlocked numbers that it no longer lists do not
// matter. With parts 1, 2 and 3 configured, the unlocked set 1, 3, 7 is incomplete because 2 is
// missing. A blueprint without parts counts as complete.
static bool hasAllParts(const BluePrint& bluePrint) {
    return std::ranges::all_of(bluePrint.Config.parts,
                               [&](const auto& part) { return bluePrint.UnlockedParts->contains(part.first); });
}

BluePrintService::BluePrintService(BluePrintsData& data, const ConfigService& config, const TimeSyncService& clock)
    : _clock(clock) {
    for (const BluePrintConfig& design : Section<BluePrintsConfig>(config).bluePrintConfigs) {
        // Skips records that an earlier entry has already taken. If the configuration lists an id
        // twice, the second entry gets the second saved record or a new one, not the same record
        // again.
        const auto stored = std::ranges::find_if(data.BluePrints, [&](const BluePrint& each) {
            return each.Id == design.id && std::ranges::count(_bluePrints, &each) == 0;
        });
        // Appending to a deque leaves its existing elements in place, so the pointers collected in
        // _bluePrints stay valid.
        BluePrint& bluePrint = stored != data.BluePrints.end() ? *stored : data.BluePrints.emplace_back();
        bluePrint.Id = design.id;
        // Config and ProducerType are not saved, so they are set again on each start.
        bluePrint.Config = design;
        bluePrint.ProducerType = producerNamed(design.id);
        clock.Limit(bluePrint.AssemblyEnds, engine::TimeSpan::FromSeconds(design.timeToAssemble));
        // A newer configuration may ask for fewer parts.
        if (hasAllParts(bluePrint)) advance(bluePrint, Collecting, Completed);
        _bluePrints.push_back(&bluePrint);
    }
}

int BluePrintService::CountWaitingForPlayer() const {
    return std::ranges::count_if(
        _bluePrints, [](const BluePrint* each) { return each->State == Completed || each->State == Assembled; });
}

double BluePrintService::RemainingSeconds(const BluePrint& bluePrint) const {
    // The state decides first, because an assembly finished early leaves an end time in the
    // future.
    return bluePrint.State == Assembling ? _clock.SecondsUntil(bluePrint.AssemblyEnds) : 0;
}

// Returns false for a part that is unknown, already unlocked or belongs to a blueprint past
// Collecting. If blueprints share an id, the first that still lacks the part receives it.
bool BluePrintService::Grant(const BluePrintPart& part) {
    const auto found = std::ranges::find_if(_bluePrints, [&](const BluePrint* each) {
        return each->Id == part.Id && each->State == Collecting && each->Config.parts.contains(part.Number) &&
               !each->UnlockedParts->contains(part.Number);
    });
    if (found == _bluePrints.end()) return false;
    BluePrint& bluePrint = **found;
    bluePrint.UnlockedParts.Change([&](auto& parts) { parts.insert(part.Number); });
    // Going from Collecting to Collecting is intended: advance then still raises OnChanged, so
    // listeners learn of a part that does not complete the blueprint.
    return advance(bluePrint, Collecting, hasAllParts(bluePrint) ? Completed : Collecting);
}

bool BluePrintService::Assemble(BluePrint& bluePrint) {
    // The end time is set before the state, so that whoever reacts to Assembling reads the right
    // remaining time. The check keeps a refused call from moving the end of a running assembly.
    if (bluePrint.State == Completed)
        bluePrint.AssemblyEnds = _clock.UtcNow() + engine::TimeSpan::FromSeconds(bluePrint.Config.timeToAssemble);
    return advance(bluePrint, Completed, Assembling);
}

bool BluePrintService::FinishAssembly(BluePrint& bluePrint) { return advance(bluePrint, Assembling, Assembled); }

bool BluePrintService::Claim(BluePrint& bluePrint) {
    // The state is already Claimed when OnClaim is raised, so a repeated call fails here and does
    // not raise it again.
    if (!advance(bluePrint, Assembled, Claimed)) return false;
    bluePrint.OnClaim(bluePrint);
    return true;
}

// The state must be tested too, since RemainingSeconds also gives 0 for blueprints that are not
// being assembled.
void BluePrintService::Tick(float) {
    for (BluePrint* each : _bluePrints)
        if (each->State == Assembling && RemainingSeconds(*each) == 0) FinishAssembly(*each);
}

// Changes nothing and raises no event if the blueprint is not in the state `from`. Otherwise
// listeners of OnChanged already see the new state.
bool BluePrintService::advance(BluePrint& bluePrint, BluePrintState from, BluePrintState to) {
    if (bluePrint.State != from) return false;
    bluePrint.State = to;
    OnChanged(bluePrint);
    return true;
}

BluePrintDropService::BluePrintDropService(const BluePrintService& bluePrints) : _bluePrints(bluePrints) {}

// Calls `visit` for each part that the player misses and that can be found, with its weight.
void BluePrintDropService::visitMissing(const auto& visit) const {
    for (const BluePrint* bluePrint : _bluePrints.BluePrints()) {
        if (bluePrint->State != Collecting) continue;
        // The rarity serves as the weight, so a higher number makes a part more likely. Parts with
        // 0 or less are left out, which keeps the sum of weights positive in the draw.
        for (const auto& [number, part] : bluePrint->Config.parts)
            if (part.canDrop && part.rarity > 0 && !bluePrint->UnlockedParts->contains(number))
                visit(*bluePrint, number, part.rarity);
    }
}

int BluePrintDropService::CountMissing() const {
    int count = 0;
    visitMissing([&](const BluePrint&, int, int) { ++count; });
    return count;
}

// Draws by weight in a single pass: each part replaces the chosen one with the probability weight / sum of weights so
// far.
std::optional<BluePrintPart> BluePrintDropService::RandomNewWeighted() {
    std::optional<BluePrintPart> chosen;
    double sum = 0;
    visitMissing([&](const BluePrint& bluePrint, int number, int weight) {
        // The sum must include the new weight before the comparison. With weights 1 and 3 and
        // Next() uniform between 0 and 1, the second part wins if Next() * 4 < 3, a chance of 3/4,
        // and the first keeps 1/4.
        sum += weight;
        if (_random.Next() * sum < weight) chosen = {bluePrint.Id, number};
    });
    return chosen;
}

BluePrint* ProducerBluePrintService::FindByProducerType(ProducerType type) const {
    const auto& all = _bluePrints.BluePrints();
    const auto found = std::ranges::find(all, type, &BluePrint::ProducerType);
    // Blueprints whose id names no producer all carry Undefined, so a search for that type could
    // find an unrelated one.
    return found != all.end() && type != ProducerType::Undefined ? *found : nullptr;
}

bool ProducerBluePrintService::HasActiveBluePrint(ProducerType type) const {
    const BluePrint* const bluePrint = FindByProducerType(type);
    return bluePrint && bluePrint->State == Claimed;
}

// Takes the third entry of the configured look levels; a list with fewer than three gives no
// level.
std::optional<int> ProducerBluePrintService::BoostLevel(ProducerType type) const {
    const std::vector<int>& looks = _config.ProducerVisualUpgradeLevel(type);
    return looks.size() > 2 ? std::optional(looks[2]) : std::nullopt;
}

// Gives a factor, where 1 means no boost. The blueprint is found by the template's bluePrintType,
// but the threshold by the producer's own type. With look levels 1, 10 and 25, level 24 yields 1
// and level 25 yields producerBoost, provided the blueprint is claimed.
double ProducerBluePrintService::ProducerBoost(const ProducerData& producer, int level) const {
    const ProducerType kind = producer.Template->bluePrintType;
    if (!HasActiveBluePrint(kind)) return 1;
    const std::optional<int> first = BoostLevel(producer.ProducerType);
    return first && level >= *first ? FindByProducerType(kind)->Config.producerBoost : 1;
}
