/*
 * Checks the scene of each town template against the producers that the template lists. Each scene
 * is built as a tree, its lots are counted, and the mistakes come back as sentences that begin
 * with the town's id and scene.
 */
#include "buildings.hpp"
#include "economy/templates.hpp"
#include "engine/design/design.hpp"
#include "setup.hpp"

static engine::Names mistakesOfLots(engine::Node& scene, const std::vector<ProducerType>& producers) {
    engine::Names mistakes;
    const auto expectOne = [&](std::size_t count, const std::string& building) {
        if (count == 0) mistakes.push_back("has no lot for the " + building);
        if (count > 1) mistakes.push_back("has " + std::to_string(count) + " lots for the " + building);
    };
    const std::vector<ProducerViewModel*> lots = scene.GetAll<ProducerViewModel>();
    // With producers A and B and lots A, A and C, this reports two lots for A and none for B. The
    // loop below reports C.
    for (const ProducerType producer : producers)
        expectOne(std::ranges::count(lots, producer, &ProducerViewModel::Type), engine::NameOf(producer));
    for (const ProducerViewModel* lot : lots)
        if (std::ranges::count(producers, lot->Type()) == 0)
            mistakes.push_back("has a lot for the " + engine::NameOf(lot->Type()) + ", which the town lacks");
    expectOne(scene.GetAll<TownHallViewModel>().size(), "town hall");
    expectOne(scene.GetAll<WorkerBuildingViewModel>().size(), "workers");
    return mistakes;
}

engine::Names town_view::Check(const engine::Design& design) {
    engine::Assets copies;
    // A wrong type of asset throws here, outside the try block, and ends the whole check.
    const auto& towns = dynamic_cast<const TownTemplateRepository&>(design.CopyAsset("TownTemplates", copies));
    engine::Names mistakes;
    for (const auto& [id, town] : towns.Templates) {
        const std::string scene = engine::NameOf(town.LayoutTemplate.Type);
        const std::string subject = id + ": its scene " + scene + " ";
        // One try block per town: a scene that cannot be built becomes a mistake, and the other
        // towns are still checked.
        try {
            for (const std::string& mistake :
                 mistakesOfLots(*design.MakeTree(scene), town.LayoutTemplate.producerTypes))
                mistakes.push_back(subject + mistake);
        } catch (const std::exception& error) {
            mistakes.push_back(subject + "cannot be made: " + error.what());
        }
    }
    return mistakes;
}
