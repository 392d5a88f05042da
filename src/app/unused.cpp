// A class is used if it stands in a scene, template or asset. Any other name is used if it stands
// 1. in a field of the design data,
// 2. in quotes in the sources, the configuration or the server's data, or
// 3. in the list of names that code puts together.
// For models, colours and values only the first counts.
#include "unused.hpp"

#include <boost/mp11/algorithm.hpp>
#include <sstream>

#include "battle/units/unit_data.hpp"
#include "composition.hpp"
#include "economy/templates.hpp"
#include "engine/records/files.hpp"
#include "engine/scenery/scenery.hpp"
#include "foundation/config/kinds.hpp"
#include "options.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/tutorials/tutorial_service.hpp"
#include "shell/views/common_popups.hpp"

using engine::Names;
using engine::NamesByKind;
using NameSet = std::set<std::string>;

template <class Enumeration> static Names namesOf() {
    Names names;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<Enumeration>>(
        [&](auto each) { names.push_back(each.name); });
    return names;
}

// Each name has a beginning, an id and an ending. The ids of achievements, promotions and towns stand in `idsInData`.
static void addBuiltNames(const Names& idsInData, NameSet& names) {
    const Names numbers{"1", "2", "3", "4", "5", "6", "7", "8", "9"};
    const Names traits{"move_air", "move_ground", "target_air", "target_ground", "attack_melee", "attack_ranged"};
    const Names developersScenes{"Gallery",     "PopupGallery", "PublisherGallery", "UnitTest",
                                 "BackendTest", "CrowdedFight", "DefenceDeck",      "RenderTool"};
    struct Family {
        Names Beginnings, Ids, Endings = {""};
    };
    const Family families[] = {
        {{"achievements.unachieved.", "Promo/en/", "Promo/de/"}, idsInData},
        {{""}, idsInData, {".trade"}},
        {{"account.wheel.names.", "account.wheel.surnames.", "clashinventory.chests."}, numbers},
        {{"advisor."}, namesOf<Advice>()},
        {{"reward.kind.", "reward.named."}, namesOf<RewardType>()},
        {{"chest.time"}, {"", ".sooner"}, {"", ".minutes"}},
        {{"deed."}, {"Coupon", "WonderGift"}, {"", ".arrived", ".refused", ".cameBack"}},
        {{"icons/", "troops.trait."}, traits},
        {{"shop.item."}, namesOf<InventoryItemType>(), {".effect"}},
        {{""}, namesOf<GeneralSceneName>()},
        {{""}, namesOf<TownContentSceneName>()},
        {{""}, developersScenes},
    };
    for (const Family& family : families)
        for (const std::string& beginning : family.Beginnings)
            for (const std::string& id : family.Ids)
                for (const std::string& ending : family.Endings) names.insert(beginning + id + ending);
}

static void addQuoted(const std::filesystem::path& folder, NameSet& texts) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (!file.is_regular_file()) continue;
        std::istringstream lines(engine::ReadFile(file.path()));
        for (std::string line; std::getline(lines, line);) {
            std::istringstream pieces(line.substr(0, line.find("// ")));
            for (std::string piece; std::getline(pieces, piece, '"');) texts.insert(piece);
        }
    }
}

// The texts of models name other models after "use", and colours everywhere else.
static void addNamesInModel(const engine::Value& text, NamesByKind& names) {
    for (const auto& [key, part] : text.Parts) {
        if (part.IsQuoted) names[key == "use" ? typeid(engine::Model) : typeid(engine::ModelTint)].insert(part.Text);
        addNamesInModel(part, names);
    }
}

static Names findUnusedNames(const engine::Design& design, const Options& options) {
    NamesByKind used = design.NamesInUse();
    for (const auto& file : std::filesystem::directory_iterator(options.Design / "models"))
        if (file.path().extension() == ".json" && file.path().stem() != "palette")
            addNamesInModel(engine::ParseValue(engine::ReadFile(file.path()), ""), used);

    NameSet& others = used[typeid(std::string)];
    addBuiltNames({others.begin(), others.end()}, others);
    // The sources stand beside the program's own design data, even if --design names others.
    for (const auto& folder :
         {Options({}).Design.parent_path() / "src", options.Design / "config", options.Design / "server"})
        addQuoted(folder, others);

    const auto isUsed = [&](std::type_index kind, const std::string& name) {
        // Models, colours and sizes are named nowhere else.
        const bool isInFieldsOnly =
            kind == typeid(engine::Model) || kind == typeid(engine::ModelTint) || kind == typeid(engine::Value);
        return used[kind].contains(name) || (!isInFieldsOnly && others.contains(name));
    };
    // The number of a sound's variant, a pressed button and a text for exactly one are chosen by their ending.
    const auto isVariant = [&](std::type_index kind, const std::string& name) {
        const std::size_t ending = std::min(name.find_last_of("._"), name.size());
        const bool isNumbered = name.find_first_not_of("0123456789", ending + 1) == name.npos;
        return (isNumbered || name.ends_with("_down") || name.ends_with(".one")) &&
               isUsed(kind, name.substr(0, ending));
    };

    // The game shows all of these, though few are named elsewhere.
    const std::set<std::type_index> ownNames{typeid(TutorialTemplate), typeid(TownTemplate),
                                             typeid(SFL::Clashes::UnitData)};
    Names unused;
    for (const auto& [kind, names] : design.Known()) {
        if (ownNames.contains(kind)) continue;
        for (const std::string& name : names)
            if (!isUsed(kind, name) && !isVariant(kind, name))
                unused.push_back((kind == typeid(engine::Node) ? "Template" : engine::ShortNameOf(kind)) + ' ' + name);
    }
    return unused;
}

engine::Names FindUnused(const engine::Design& design, const Options& options) {
    engine::Design game;
    LoadGame(game, options);
    Names told = game.Check();
    const Names unused = design.Unused(), unusedInGame = game.Unused();
    for (const std::string& name : unused) told.push_back(name + " is registered, but stands nowhere");
    for (const std::string& name : unusedInGame)
        if (!std::ranges::count(unused, name) && !game.DevelopersTypes().contains(name))
            told.push_back(name + " stands only in developer's scenes: use RegisterForDevelopment");
    for (const std::string& name : game.DevelopersTypes())
        if (!std::ranges::count(unusedInGame, name))
            told.push_back(name + " stands in the game, so the release build needs it: use Register");
    for (const std::string& name : findUnusedNames(design, options)) told.push_back(name + " stands nowhere");
    return told;
}
