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
// Written in two parts, because BOOST_DESCRIBE_ENUM accepts at most 52 names.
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

std::string KeyOf(ScreenPositionKey key);  // the name of the enumerator; any other text can be a key, too
std::string RegionTownKey(const std::string& townLocationID);

struct Positions {
    glm::vec2 ScreenPosition{0};  // pixels from the lower left corner
    glm::vec3 WorldPosition{0};
};

// The positions of things on the screen, by keys. Icons, pointing fingers and overlays use them to find things that
// they do not know. An entry stays after its writer is destroyed, unless the writer removes it.
class ScreenPositionsRepository {
public:
    explicit ScreenPositionsRepository(engine::Interface& interface) : _interface(interface) {}

    void AddPosition(const std::string& key, glm::vec2 screenPosition, const glm::vec3& worldPosition = {});
    // The node may belong to the interface or to the world.
    void AddPosition(const std::string& key, const engine::Node& node);
    void RemovePosition(const std::string& key) { _positions.erase(key); }
    bool HasKey(const std::string& key) const { return _positions.contains(key); }
    Positions GetPosition(const std::string& key) const;  // throws if the key is missing

private:
    const engine::Interface& _interface;
    std::map<std::string, Positions> _positions;
};

// Stores the position of its node in every frame.
class ScreenPositionSetter : public engine::Component {
public:
    void Construct(ScreenPositionsRepository& positions) { _positions = &positions; }
    virtual std::string Key() const { return KeyOf(_key); }

private:
    void OnStart() override { OnFrame(0); }  // a hand may follow it in the frame in which both appear
    void OnFrame(float) override { _positions->AddPosition(Key(), *_transform); }
    void OnDestroyed() override;

    ScreenPositionsRepository* _positions = nullptr;
    ScreenPositionKey _key{};
    engine::Ref<engine::Node> _transform;
    bool _isTransient = false;  // removes the entry when this component is destroyed
    DESCRIBE(ScreenPositionSetter, (_key, _transform, _isTransient))
};

// Stores the position of the middle of the screen.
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
