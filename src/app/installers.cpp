#include "backend/accounts/player_authenticator.hpp"
#include "backend/save/older_save.hpp"
#include "backend/setup.hpp"
#include "battle/setup.hpp"
#include "clash/setup.hpp"
#include "community/setup.hpp"
#include "competition/setup.hpp"
#include "composition.hpp"
#include "devtools/setup.hpp"
#include "economy/setup.hpp"
#include "engine/design/describe.hpp"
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
#include "shell/saving/silent_save_handler.hpp"
#include "shell/setup.hpp"
#include "shell/tutorials/setup.hpp"
#include "shell/views/common_popups.hpp"
#include "shell/views/setup.hpp"
#include "shop/rewards.hpp"
#include "shop/setup.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "toolkit/setup.hpp"
#include "town_view/setup.hpp"

// From the start-up to the next restart.
class GameInstaller : public engine::Installer {
    void Install(engine::Container& context) override {
        BindFoundation(context);
        BindTextDownload(context);
        BindBackend(context);
        if (context.Get<SaveMirrorOptions>().IsOn) context.Single<UniversalSaveLoadService>();
        BindRestart(context);
        auto& server = context.Get<ServerInUse>();
        auto& login = context.Get<PlayerAuthenticator>();
        login.RenewPin = std::bind_front(&ServerInUse::RenewPin, &server);
        login.OnLoginSuccess.Add([&server, &user = context.Get<BackendUser>()] { server.Appoint(user.UserId()); });
        context.Get<ConfigLoader>().FurtherCheck =
            std::bind_front(&CheckEconomy, std::cref(context.Get<engine::Design>()));
    }
    DESCRIBE(GameInstaller, ())
};

// While the kingdom is played: the configuration, the clock and the save game are there.
class BaseInstaller : public engine::Installer {
    void Install(engine::Container& context) override {
        BindSaving(context);
        BindEconomy(context);
        BindShop(context);
        context.When<RewardClaimedSignal>(&SilentSaveHandler::OnRewardClaimed);
        BindSoundService(context);  // with the player's own switches
        BindConditions(context);
        BindViews(context);
        BindShopViews(context);
        BindTutorials(context);
        void (RewardService::*claim)(const RewardConfig&) = &RewardService::ClaimReward;
        context.When<TutorialRewardSignal>(claim);
        BindMenu(context);
        BindBaseScene(context);
        BindSaveProcess(context);
        BindSelection(context);
        BindNotifications(context);
        context.Instance(*_oneTimeAnimations);
        BindProfile(context);
        BindTownServices(context);
        BindKingdomMap(context);
        BindBattle(context);
        BindMilitary(context);
        BindClash(context);
        BindCompetition(context);
        BindCommunity(context);
        BindPublisherServices(context);
#ifdef DEVELOPMENT
        BindDevtools(context);
#endif
    }

    engine::Ref<OneTimeUIAnimations> _oneTimeAnimations;
    DESCRIBE(BaseInstaller, (_oneTimeAnimations))
};

// While a town is shown. Its TownData is bound already.
class TownViewInstaller : public engine::Installer {
    void Install(engine::Container& context) override { BindTownView(context); }
    DESCRIBE(TownViewInstaller, ())
};

void RegisterInstallers(engine::Design& design) { design.Register<GameInstaller, BaseInstaller, TownViewInstaller>(); }
