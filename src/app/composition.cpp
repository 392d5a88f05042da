#include "composition.hpp"
#include "engine/platform/local_achievements.hpp"
#include "foundation/portraits.hpp"
#include "shell/texts/setup.hpp"
#include "toolkit/sound/setup.hpp"

#include "backend/modules/setup.hpp"
#include "backend/save/older_save.hpp"
#include "battle/setup.hpp"
#include "battle/units/unit_data.hpp"
#include "clash/setup.hpp"
#include "community/setup.hpp"
#include "competition/setup.hpp"
#include "design_watch.hpp"
#include "devtools/setup.hpp"
#include "economy/setup.hpp"
#include "economy/templates.hpp"
#include "engine/core/application.hpp"
#include "engine/design/spelling.hpp"
#include "engine/device/pictures.hpp"
#include "engine/device/window.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/platform/local_ads.hpp"
#include "engine/platform/local_apps.hpp"
#include "engine/platform/local_attribution.hpp"
#include "engine/platform/local_game_services.hpp"
#include "engine/platform/local_networks.hpp"
#include "engine/platform/local_notifications.hpp"
#include "engine/platform/local_sharing.hpp"
#include "engine/platform/local_store.hpp"
#include "engine/records/preferences.hpp"
#include "engine/records/secrets.hpp"
#include "engine/scenery/scenery.hpp"
#include "engine/setup.hpp"
#include "engine/ui/sprite_check.hpp"
#include "engine/ui/sprites.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_check.hpp"
#include "foundation/module_manager.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/setup.hpp"
#include "kingdom_map/setup.hpp"
#include "military/setup.hpp"
#include "options.hpp"
#include "profile/setup.hpp"
#include "services/setup.hpp"
#include "shell/application_settings.hpp"
#include "shell/setup.hpp"
#include "shell/sound_service.hpp"
#include "shell/texts/localizer.hpp"
#include "shell/tutorials/setup.hpp"
#include "shell/tutorials/tutorial_service.hpp"
#include "shell/views/setup.hpp"
#include "shop/setup.hpp"
#include "toolkit/setup.hpp"
#include "town_view/setup.hpp"

using SFL::Clashes::UnitData;
using SFL::Clashes::UnitSettings;

// Steps of tutorials, towns and cards get their names in the design data themselves. A condition that waits for a
// misspelt one would never hold.
static void knowOwnNames(engine::Design& design) try {
    engine::Assets copies;
    const auto& tutorials = dynamic_cast<TutorialTemplates&>(design.CopyAsset("TutorialTemplates", copies));
    for (const auto& tutorial : tutorials.Tutorials) design.Know<TutorialTemplate>(engine::KeysOf(tutorial->Steps));
    const auto& towns = dynamic_cast<TownTemplateRepository&>(design.CopyAsset("TownTemplates", copies));
    design.Know<TownTemplate>(engine::KeysOf(towns.Templates));
    for (const UnitData& unit : dynamic_cast<UnitSettings&>(design.CopyAsset("UnitSettings", copies)).Units)
        design.Know<UnitData>({unit.Id});
} catch (const std::exception&) {
    // The check of the design data tells this mistake, too. Until it is mended, some names are not compared.
}

void LoadGame(engine::Design& design, const Options& options) {
    engine::Register(design);
    foundation::Register(design);
    backend::modules::Register(design);
    shell::Register(design);
    economy::Register(design);
    toolkit::Register(design);
    shop::Register(design);
    profile::Register(design);
    town_view::Register(design);
    kingdom_map::Register(design);
    battle::Register(design);
    military::Register(design);
    clash::Register(design);
    competition::Register(design);
    community::Register(design);
    services::Register(design);
    RegisterInstallers(design);

    design.Know<engine::Sprite>(engine::Sprites::NamesIn(options.Design / "sprites"));
    design.Know<engine::Sound>(engine::Sounds::NamesIn(options.Design));
    engine::KnowModels(design, options.Design / "models");
    shell::texts::Register(design, options.Design / "texts");
    for (const char* folder : {"scenes", "settings", "templates"}) design.Load(options.Design / folder);
    if (options.ChecksData) knowOwnNames(design);  // whoever plays is better off without a step than without the game
}

void LoadDesign(engine::Design& design, const Options& options) {
    LoadGame(design, options);
#ifdef DEVELOPMENT
    devtools::Register(design);
    design.Load(options.Design / "development");
#endif
}

// Some steps bring a reward, and after some the game is saved.
static engine::Names checkSteps(const Config& config, const std::set<std::string>& steps) {
    engine::Names named = engine::KeysOf(config.tutorialsConfig.tutorialRewards), mistakes;
    std::ranges::copy(config.silentSaveConfig.tutorialIdsAfterWhichToSave, std::back_inserter(named));
    for (const std::string& step : named)
        if (!steps.contains(step))
            mistakes.push_back(engine::DescribeUnknown("tutorial step", step, {steps.begin(), steps.end()}));
    return mistakes;
}

engine::Names CheckDesign(const engine::Design& design, const Options& options) {
#ifdef DEVELOPMENT
    constexpr bool readsSprites = true;
#else
    const bool readsSprites = options.ChecksData;  // no player waits for this
#endif
    engine::NamesByKind known = design.Known();
    // Other documents beside this one are for other versions of the game, which have other design data.
    engine::Names mistakes = CheckConfigFile(options.Design / "config/config.json", [&](const Config& config) {
        engine::Names found = economy::Check(design, config);
        std::ranges::move(battle::Check(design, config, known[typeid(TextId)]), std::back_inserter(found));
        if (const auto& steps = known[typeid(TutorialTemplate)]; !steps.empty())
            std::ranges::move(checkSteps(config, steps), std::back_inserter(found));
        return found;
    });
    std::ranges::move(design.Check(), std::back_inserter(mistakes));
    if (readsSprites) std::ranges::move(engine::CheckSprites(options.Design / "sprites"), std::back_inserter(mistakes));
    // If a scene has a mistake, this check would only report the same mistake again.
    if (mistakes.empty()) mistakes = town_view::Check(design);
    return mistakes;
}

void BindProgram(engine::Container& context, const Options& options) {
    const glm::ivec2 ownSize = options.IsHeadless ? glm::ivec2(540, 960) : engine::Window::ChoosesSize;
    context.Instance(engine::Screen{.Size = options.Size.value_or(ownSize), .Dpi = options.Dpi, .OnResized = {}});
    context.Instance(options.IsHeadless ? engine::QualityChooser::ForShots(options.Quality)
                                        : engine::QualityChooser(options.Quality));
    context.Instance(engine::Files(options.Data));
    context.Instance(engine::Secrets(options.Settings));
    context.Instance(engine::CloudFolder{options.Cloud});
    context.Single<engine::LocalGameServices, engine::GameServices>();
    context.Single<engine::LocalStore, engine::Store>();
    context.Single<engine::LocalAds, engine::RewardedAds>();
    context.Single<engine::LocalFriendsNetwork, engine::FriendsNetwork>();
    context.Single<engine::LocalMailNetwork, engine::MailNetwork>();
    context.Single<engine::LocalNotifications, engine::DeviceNotifications>();
    context.Single<engine::LocalSharing, engine::Sharing>();
    context.Single<engine::LocalApps, engine::InstalledApps>();
    context.Single<engine::LocalAttribution, engine::Attribution>();
    context.Single<engine::DevicePictureDecoder, engine::PictureDecoder>();
    engine::Bind(context);
    auto& device = context.Get<engine::DeviceInfo>();
    device.StoreUrl = context.Get<QuillopConfig>().storeUrl;
    if (options.IsHeadless) device.DisconnectFromDesktop();
    context.Single<ModuleManager>();
    context.Instance(ApplicationSettings{.UseAds = true, .CheatsEnabled = options.CheatsEnabled});
    context.Instance(SaveMirrorOptions{.IsOn = options.MirrorsSaves});
    context.Instance(TutorialOptions{.AreSkipped = options.SkipsTutorials || !options.Scene.empty()});
    context.Get<engine::Sprites>().Load(options.Design / "sprites");
    context.Get<engine::Sounds>().Load(options.Design);
    context.Get<engine::ModelLibrary>().Load(options.Design / "models", options.ModelCache);

    shell::texts::Bind(context, options.Design / "texts");
    toolkit::Bind(context);
    context.Single<SoundSettings>();
    toolkit::sound::Bind(context);
#ifdef DEVELOPMENT
    context.Instance(options);
    context.Single<DesignWatch>();
#endif
}
