#include "backend/accounts/player_authenticator.hpp"
#include "backend/save/older_save.hpp"
#include "backend/save/setup.hpp"
#include "backend/setup.hpp"
#include "battle/setup.hpp"
#include "clash/setup.hpp"
#include "community/setup.hpp"
#include "competition/setup.hpp"
#include "composition.hpp"
#include "devtools/setup.hpp"
#include "economy/setup.hpp"
#include "engine/core/describe.hpp"
#include "engine/design/register.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/setup.hpp"
#include "kingdom_map/setup.hpp"
#include "military/setup.hpp"
#include "profile/setup.hpp"
#include "server_in_use.hpp"
#include "services/setup.hpp"
#include "shell/conditions/setup.hpp"
#include "shell/menu/setup.hpp"
#include "shell/saving/setup.hpp"
#include "shell/saving/silent_save_handler.hpp"
#include "shell/scenes/setup.hpp"
#include "shell/setup.hpp"
#include "shell/start/setup.hpp"
#include "shell/tutorials/setup.hpp"
#include "shell/views/common_popups.hpp"
#include "shell/views/setup.hpp"
#include "shop/rewards.hpp"
#include "shop/screens/setup.hpp"
#include "shop/setup.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "toolkit/notifications/setup.hpp"
#include "toolkit/setup.hpp"
#include "toolkit/sound/setup.hpp"
#include "town_view/setup.hpp"

// Services that live from the start of the game until it restarts.
class GameInstaller : public engine::Installer {
    void Install(engine::Container& context) override {
        foundation::Bind(context);
        backend::Bind(context);
        if (context.Get<SaveMirrorOptions>().IsOn) context.Single<UniversalSaveLoadService>();
        shell::start::Bind(context);
        auto& server = context.Get<ServerInUse>();
        auto& login = context.Get<PlayerAuthenticator>();
        login.RenewPin = std::bind_front(&ServerInUse::RenewPin, &server);
        login.OnLoginSuccess.Add([&server, &user = context.Get<BackendUser>()] { server.Appoint(user.UserId()); });
        context.Get<ConfigLoader>().FurtherCheck =
            std::bind_front(&economy::Check, std::cref(context.Get<engine::Design>()));
    }
    DESCRIBE(GameInstaller, ())
};

// Services that live while the kingdom is played. The configuration, the clock and the save game are loaded before.
class BaseInstaller : public engine::Installer {
    void Install(engine::Container& context) override {
        backend::save::Bind(context);
        economy::Bind(context);
        shop::Bind(context);
        context.When<RewardClaimedSignal>(&SilentSaveHandler::OnRewardClaimed);
        toolkit::sound::Bind(context);  // the switches for sound and music belong to the player's save game
        shell::conditions::Bind(context);
        shell::views::Bind(context);
        shop::screens::Bind(context);
        shell::tutorials::Bind(context);
        void (RewardService::*claim)(const RewardConfig&) = &RewardService::ClaimReward;
        context.When<TutorialRewardSignal>(claim);
        shell::menu::Bind(context);
        shell::scenes::Bind(context);
        shell::saving::Bind(context);
        toolkit::notifications::Bind(context);
        context.Instance(*_oneTimeAnimations);
        profile::Bind(context);
        town_view::Bind(context);
        kingdom_map::Bind(context);
        battle::Bind(context);
        military::Bind(context);
        clash::Bind(context);
        competition::Bind(context);
        community::Bind(context);
        services::Bind(context);
#ifdef DEVELOPMENT
        devtools::Bind(context);
#endif
    }

    engine::Ref<OneTimeUIAnimations> _oneTimeAnimations;
    DESCRIBE(BaseInstaller, (_oneTimeAnimations))
};

// Services that live while a town is shown. Its TownData is bound before.
class TownViewInstaller : public engine::Installer {
    void Install(engine::Container& context) override { town_view::BindTown(context); }
    DESCRIBE(TownViewInstaller, ())
};

void RegisterInstallers(engine::Design& design) { design.Register<GameInstaller, BaseInstaller, TownViewInstaller>(); }
