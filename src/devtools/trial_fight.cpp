// A fight between two decks of the design data, which pays nothing and begins anew when it is left.
#include "battle/battle.hpp"
#include "clash/scene/fight_reward.hpp"
#include "clash/scene/navigation.hpp"
#include "engine/design/register.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/scenes/scene_loading_service.hpp"

namespace SFL::Clashes {

struct TrialSide {
    std::string Name;
    std::string Portrait;
    int Level = 0;
    // One card is made for each entry, in this order, so an id listed twice gives two cards.
    std::vector<std::string> Deck;
    DESCRIBE(TrialSide, (Name, Portrait, Level, Deck))
};

// Stands in for all that leads to a fight and follows it.
class TrialFightInstaller : public engine::Installer, public IClashNavigationHandler, public IFightRewardService {
public:
    void NavigateToDeckCreation() override { NavigateToFight(); }
    // The other two navigation calls end here as well, so deck creation is skipped and going back
    // asks for the fight scene again. Install must have set _scenes before.
    void NavigateToFight() override { _scenes->ChangeScenes({{Owner().Name}, {_fightScene}}); }
    void NavigateBack() override { NavigateToFight(); }

    // The co_return makes this body a coroutine. It finishes without touching the FightReward.
    engine::Routine CreateRewards(bool, bool, std::shared_ptr<FightReward>) override { co_return; }

private:
    void Install(engine::Container& context) override {
        _scenes = &context.Get<SceneLoadingService>();
        // One object answers for both interfaces, so whoever asks the context for navigation or
        // for rewards reaches this installer.
        context.Instance<IClashNavigationHandler, IFightRewardService>(*this);
        fill(context.Get<AttackerDataHandler>().Data, _attacker, context);
        fill(context.Get<DefenderDataHandler>().Data, _defender, context);
        auto& parameters = context.Get<Communication::GlobalFightParameters>();
        parameters.PlayerDrawType = DrawType::RIGGED;
        parameters.CanDiscardChest = false;
        // Comes last, so that listeners find both players and the fight parameters already filled
        // in.
        context.Get<MessagingService>().Broadcast(GeneralEvents::ClashLoaded);
    }

    // Replaces the listed fields of the player data and leaves its other fields alone. The deck is
    // cleared first, because the loop only appends.
    static void fill(PlayerData& data, const TrialSide& side, engine::Container& context) {
        data.Name = side.Name;
        data.Portrait = side.Portrait;
        data.Level = side.Level;
        data.AttackingDeck.clear();
        for (const std::string& id : side.Deck)
            data.AttackingDeck.push_back(
                CreateCheckedCard(context.Get<UnitSettings>(), id, 0, context.Get<ConfigService>()));
        // Copied after the loop has completed the attacking deck, so a side holds the same cards
        // in either role.
        data.DefendingDeck = data.AttackingDeck;
    }

    TrialSide _attacker, _defender;
    std::string _fightScene;
    // Null until Install runs. It is not described, unlike the fields that come from the design
    // data.
    SceneLoadingService* _scenes = nullptr;
    DESCRIBE(TrialFightInstaller, (_attacker, _defender, _fightScene))
};

// Sends units of both sides onto the lanes when the battle starts, free of charge.
class TrialUnits : public engine::Component {
public:
    // A group for one lane. Lane must be a valid index into the lanes of the battle state; an id
    // repeated in Units sends that unit again.
    struct Squad {
        int Lane = 0;
        UnitAllegiance Side = UnitAllegiance::ATTACKER;
        std::vector<std::string> Units;
        DESCRIBE(Squad, (Lane, Side, Units))
    };

    void Construct(Battle& battle, const UnitSettings& kinds, const ConfigService& config) {
        // The handler keeps references to the battle, the unit settings and the configuration, so
        // all three must outlive the subscription.
        _starting = battle.ClashStarted.Subscribe([&] {
            for (const Squad& squad : _squads)
                for (const std::string& id : squad.Units)
                    if (const Card card = CreateCheckedCard(kinds, id, 0, config))
                        battle.State.Lanes.at(squad.Lane).SpawnUnit(card, squad.Side);
        });
    }

private:
    std::vector<Squad> _squads;
    engine::Subscription _starting;
    DESCRIBE(TrialUnits, (_squads))
};

}

void RegisterTrialFight(engine::Design& design) {
    design.Register<SFL::Clashes::TrialFightInstaller, SFL::Clashes::TrialUnits>();
}
