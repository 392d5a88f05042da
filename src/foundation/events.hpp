#pragma once
#include <string>
#include <string_view>
#include <vector>

// Types that the events carry. Only senders and listeners need their definitions.
class GameNotification;
class ProducerData;
class ProducerViewModel;
class ProductionBonus;
class SceneLoadingOperation;
class TownData;
class TutorialData;
enum class DeckCardContext;
enum class DeckType;
enum class InventoryItemType;

// An event of the MessagingService: its name, and the types of its arguments.
template <class... Args> struct EventKey {
    std::string_view Name;
};

#define EVENT(Name, ...) \
    inline constexpr EventKey<__VA_ARGS__> Name { #Name }

namespace GeneralEvents {
EVENT(GameStarted);
EVENT(SceneLoaded, std::string);
EVENT(SceneLoadingStarted, const std::vector<SceneLoadingOperation>&);
EVENT(SceneUnloaded, std::string);
EVENT(MenuDisplay, bool);  // whether the side menu is open
EVENT(ZoomStarted);
EVENT(KingdomNavigationMenuButtonUnlocked);
EVENT(GamePaused);
EVENT(GameResumed);
EVENT(GameExit);
EVENT(CloseMenu);
EVENT(NotificationActivated, GameNotification&);
EVENT(PopupCollectButtonTaped);
EVENT(PowerUpRolloutOpen, bool);
EVENT(ItemSelected, InventoryItemType, bool);  // whether the item's popup opens or closes
EVENT(PopupCloseButtonTaped);
EVENT(ActionEventActive);
EVENT(KingdomLoaded);
EVENT(KingdomUnLoaded);
EVENT(AppRestart);
EVENT(DeckCreationLoaded);
EVENT(ClashLoaded);
EVENT(ClashUnloaded);
EVENT(ToManyCardsOfUnitType, DeckCardContext, DeckType);
EVENT(CannotRemoveMandatoryCard);
EVENT(CardNotUnlockedYet, bool);  // whether the card can be unlocked now
EVENT(FightSettingsScreenOpen);
}

namespace TownEvents {
EVENT(TownFinishedBuilding, TownData&);
EVENT(TownLevelChanged, TownData&);
EVENT(TownStartedBuilding, TownData&);
EVENT(TownLoading, TownData&);
EVENT(TownLoaded, TownData&);
EVENT(TownUnloading, TownData&);
EVENT(CurrencySpent, TownData&);
EVENT(CurrencyEarned, TownData&);
EVENT(BuildingSelected, std::string);     // the building's name; empty when the selection ends
EVENT(MaximizeEfficiencySelected, bool);  // whether the popup opens or closes
EVENT(MaximizeEfficiencyUnlocked, bool);
EVENT(UnlockManagerPopupOpen, bool);
}

namespace ProducerEvents {
EVENT(ProducerSelectionChange, ProducerViewModel*, TownData&);
EVENT(ProducerOutputLevelChange, ProducerData&);
EVENT(ProducerTickFinished, ProducerData&);
EVENT(ProducerOutputLevelUpgradePossibleChange, ProducerData&);
EVENT(ProducerLevelUpgradeRequirementsFulfilled, ProducerData&);
}

namespace TutorialEvents {
EVENT(TutorialStepFinished, TutorialData&);
EVENT(TutorialPopupClosed);
}

namespace MilitaryEvents {
EVENT(UNIT_UPGRADED);
}

namespace UserEvents {
EVENT(ProductionBonusExtended, ProductionBonus&);
}

#undef EVENT
