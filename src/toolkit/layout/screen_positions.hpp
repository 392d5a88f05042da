#pragma once
#include <glm/vec2.hpp>
#include <map>

#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

namespace engine {
class Interface;
class Screen;
}

// clang-format off
enum class ScreenPositionKey {
    TownMoneyAmountIcon, TownWorkerAmountIcon, TownDiamondsAmountIcon, TownLevelIcon, TownGloryIcon,
    SinglePointerPosition, ProducerDetailsMoneyPerTickIcon, ProducerDetailsGloryPerTickIcon, TutorialPopupAdvisorHead,
    Center, PopupMoneyIcon, PopupWorkerIcon, LevelUpNotification, ActionEventNotification, ShopNotification,
    TutorialNotification, PopupCollectButton, VideoAdProductionBonusNotification, EventfulDaysNotification,
    BuildingMaterialIcon, RegionTown, MaximizeEfficiencyButton, DistributeWorkersButton, BossTownNotification,
    BossTownRewardNotification, ProducerUIUpgradeButton, ProducerUIWorkerButton, PowerupsTownHallButton, SideMenuButton,
    ToKingdomButton, SideMenuMilitaryButton, ExperienceBonusNotification, PopupCloseButton, ProducerBuildButton,
    FightButton = 100, FightLane1 = 110, FightLane2, FightLane3,
    CardHandSlot1 = 120, CardHandSlot2, CardHandSlot3, CardHandSlot4, CardHandSlot5, CardGraveYard = 130,
    ChestSlot = 200, MilitaryTroopsButton = 300, MilitaryExperienceStack = 310,
    TroopsCarouselCard = 400, TroopsMandatoryAttackerCard = 410, TroopsMandatoryDefenderCard = 420,
    ProducerBuildRequirement0 = 500, ProducerBuildRequirement1, ProducerBuildRequirement2,
    ProducerUpgradeRequirement0 = 510, ProducerUpgradeRequirement1, ProducerUpgradeRequirement2
};
// In two parts, for BOOST_DESCRIBE_ENUM takes 52 names at most.
BOOST_DESCRIBE_ENUM_BEGIN(ScreenPositionKey)
BOOST_DESCRIBE_PP_FOR_EACH(BOOST_DESCRIBE_ENUM_ENTRY, ScreenPositionKey, TownMoneyAmountIcon, TownWorkerAmountIcon,
    TownDiamondsAmountIcon, TownLevelIcon, TownGloryIcon, SinglePointerPosition, ProducerDetailsMoneyPerTickIcon,
    ProducerDetailsGloryPerTickIcon, TutorialPopupAdvisorHead, Center, PopupMoneyIcon, PopupWorkerIcon,
    LevelUpNotification, ActionEventNotification, ShopNotification, TutorialNotification, PopupCollectButton,
    VideoAdProductionBonusNotification, EventfulDaysNotification, BuildingMaterialIcon, RegionTown,
    MaximizeEfficiencyButton, DistributeWorkersButton, BossTownNotification, BossTownRewardNotification,
    ProducerUIUpgradeButton, ProducerUIWorkerButton, PowerupsTownHallButton, SideMenuButton, ToKingdomButton,
    SideMenuMilitaryButton, ExperienceBonusNotification, PopupCloseButton, ProducerBuildButton)
BOOST_DESCRIBE_PP_FOR_EACH(BOOST_DESCRIBE_ENUM_ENTRY, ScreenPositionKey, FightButton, FightLane1, FightLane2,
    FightLane3, CardHandSlot1, CardHandSlot2, CardHandSlot3, CardHandSlot4, CardHandSlot5, CardGraveYard, ChestSlot,
    MilitaryTroopsButton, MilitaryExperienceStack, TroopsCarouselCard, TroopsMandatoryAttackerCard,
    TroopsMandatoryDefenderCard, ProducerBuildRequirement0, ProducerBuildRequirement1, ProducerBuildRequirement2,
    ProducerUpgradeRequirement0, ProducerUpgradeRequirement1, ProducerUpgradeRequirement2)
BOOST_DESCRIBE_ENUM_END(ScreenPositionKey)
// clang-format on

std::string KeyOf(ScreenPositionKey key);  // its name; any other text is a key, too
std::string RegionTownKey(const std::string& townLocationID);

struct Positions {
    glm::vec2 ScreenPosition{0};  // pixels from the lower left corner
    glm::vec3 WorldPosition{0};
};

// Where things are on the screen, for the icons, fingers and overlays that go there without knowing them. An entry
// outlasts its writer unless that removes it.
class ScreenPositionsRepository {
public:
    explicit ScreenPositionsRepository(engine::Interface& interface) : _interface(interface) {}

    void AddPosition(const std::string& key, glm::vec2 screenPosition, const glm::vec3& worldPosition = {});
    void AddPosition(const std::string& key, const engine::Node& node);  // of the interface or of the world
    void RemovePosition(const std::string& key) { _positions.erase(key); }
    bool HasKey(const std::string& key) const { return _positions.contains(key); }
    Positions GetPosition(const std::string& key) const;  // throws if there is none

private:
    const engine::Interface& _interface;
    std::map<std::string, Positions> _positions;
};

// Tells in every frame where its node is.
class ScreenPositionSetter : public engine::Component {
public:
    void Construct(ScreenPositionsRepository& positions) { _positions = &positions; }
    virtual std::string Key() const { return KeyOf(_key); }

private:
    void OnFrame(float) override { _positions->AddPosition(Key(), *_transform); }
    void OnDestroyed() override;

    ScreenPositionsRepository* _positions = nullptr;
    ScreenPositionKey _key{};
    engine::Ref<engine::Node> _transform;
    bool _isTransient = false;  // its entry goes with it
    DESCRIBE(ScreenPositionSetter, (_key, _transform, _isTransient))
};

// Tells where the middle of the screen is.
class ScreenCenterPositionSetter : public engine::Component {
public:
    void Construct(ScreenPositionsRepository& positions, engine::Screen& screen);

private:
    void OnStart() override;
    void write();

    ScreenPositionsRepository* _positions = nullptr;
    engine::Screen* _screen = nullptr;
    DESCRIBE(ScreenCenterPositionSetter, ())
};
