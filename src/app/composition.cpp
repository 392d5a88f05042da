#include "composition.hpp"

#include "backend/modules/register.hpp"
#include "backend/save/older_save.hpp"
#include "battle/setup.hpp"
#include "clash/setup.hpp"
#include "community/setup.hpp"
#include "competition/setup.hpp"
#include "devtools/setup.hpp"
#include "economy/setup.hpp"
#include "engine/core/application.hpp"
#include "engine/core/device_info.hpp"
#include "engine/device/pictures.hpp"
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
#include "engine/ui/sprites.hpp"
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
#include "shell/tutorials/setup.hpp"
#include "shell/views/setup.hpp"
#include "shop/setup.hpp"
#include "toolkit/setup.hpp"
#include "town_view/setup.hpp"

void LoadDesign(engine::Design& design, const Options& options) {
    engine::RegisterComponents(design);
    RegisterFoundation(design);
    RegisterBackendModules(design);
    RegisterShell(design);
    RegisterEconomy(design);
    RegisterToolkit(design);
    RegisterShop(design);
    RegisterShopViews(design);
    RegisterProfile(design);
    RegisterTownView(design);
    RegisterKingdomMap(design);
    RegisterBattle(design);
    RegisterMilitary(design);
    RegisterClash(design);
    RegisterCompetition(design);
    RegisterCommunity(design);
    RegisterPublisherServices(design);
    RegisterInstallers(design);

    design.Know<engine::Sprite>(engine::Sprites::NamesIn(options.Design / "sprites"));
    design.Know<engine::Sound>(engine::Sounds::NamesIn(options.Design));
    engine::KnowModels(design, options.Design / "models");
    KnowTexts(design, options.Design / "texts");
    for (const char* folder : {"scenes", "settings", "templates"}) design.Load(options.Design / folder);
#ifdef DEVELOPMENT
    RegisterDevtools(design);
    design.Load(options.Design / "development");
#endif
}

engine::Names CheckDesign(const engine::Design& design, const Options& options) {
    engine::Names mistakes =
        CheckConfigsIn(options.Design / "config", [&](const Config& config) { return CheckEconomy(design, config); });
    std::ranges::move(design.Check(), std::back_inserter(mistakes));
    if (mistakes.empty()) mistakes = CheckTownScenes(design);  // it would only repeat what is wrong within a scene
    return mistakes;
}

void BindProgram(engine::Container& context, const Options& options) {
    context.Instance(engine::Screen{.Size = options.Size, .OnResized = {}});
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
    engine::BindServices(context);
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

    BindTexts(context, options.Design / "texts");
    BindToolkit(context);
    context.Single<SoundSettings>();
    BindSoundService(context);
}
