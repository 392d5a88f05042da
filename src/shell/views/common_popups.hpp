#pragma once
#include "engine/ui/image.hpp"
#include "foundation/config/kinds.hpp"
#include "popups.hpp"
#include "shell/texts/localize.hpp"

namespace engine {
class Application;
}

// The topics on which the advisor speaks. The text of each has the id "advisor.<name>".
BOOST_DEFINE_ENUM_CLASS(Advice, KingdomLevelDescription, KingdomViewLocked, NotEnoughBuldingMaterial,
                        NotEnoughWorkersForRetraining, IncreaseVIPLevelForMoreUses, NotEnoughProductionForTimeWarp,
                        NotEnoughWorkersForDistribution, NotEnoughMoneyForMultiBuild, UseInTownHall, DragonIslandTeaser,
                        IslandSettingTeaser, NoManagerInDragonBossTown, NoManagerInTropicalSettingBossTown,
                        CredentialsWrong, IncreaseVIPLevelForMoreChestOpenings, WaitForChestOpenings,
                        ChooseAliasPopupFight, ChooseAliasPopup, ChooseAliasPopupChat, UseInClashInventory,
                        IslandSettingClaimable)

// Something that must exist before another thing can be built.
struct Precursor {
    TextId Name;
    std::string Icon = "icons/town";
    int Level = 0;  // the level that it must reach; 0 if it only has to exist
};

// The popups that many screens need. Each Show adds one to the queue.
class CommonPopups {
public:
    explicit CommonPopups(PopupHandler& popups) : _popups(popups) {}

    PopupViewModel& ShowAdvice(Advice advice);
    PopupViewModel& ShowNoManagerInBossTown(BossTownType type);  // throws if the type is not a boss town
    PopupViewModel& ShowInfoText(TextId header, TextId content, engine::SpriteName icon = {"icons/info"});
    PopupViewModel& ShowBuildProducerFirst(std::vector<Precursor> precursors);
    PopupViewModel& ShowBuildTownsFirst(const std::vector<std::string>& towns);

private:
    PopupHandler& _popups;
};

// The advisor with one piece of advice.
class AdvisorPopupViewModel : public PopupViewModel {
public:
    void Construct(const Advice& advice) { _text->Show({"advisor." + engine::NameOf(advice)}); }

private:
    engine::Ref<Localize> _text;
    DESCRIBE(AdvisorPopupViewModel, (_text), PopupViewModel)
};

// Explains something, with its name and its picture.
class InfoTextPopup : public PopupViewModel {
public:
    struct ConstructionData {
        TextId HeaderTextId, ContentTextId;
        engine::SpriteName Icon;
    };
    void Construct(const ConstructionData& data);

private:
    engine::Ref<Localize> _header, _content;
    engine::Ref<engine::Image> _icon;
    DESCRIBE(InfoTextPopup, (_header, _content, _icon), PopupViewModel)
};

// A row of the TranslatedListPopupViewModel.
class ListPopupEntry : public engine::Component {
public:
    void Construct(const Precursor& precursor);

private:
    engine::Ref<Localize> _name, _level;
    engine::Ref<engine::Image> _icon;
    DESCRIBE(ListPopupEntry, (_name, _level, _icon))
};

// Lists what the player must build first.
class TranslatedListPopupViewModel : public PopupViewModel {
public:
    void Construct(const std::vector<Precursor>& precursors) { _precursors = &precursors; }

private:
    void OnStart() override;

    engine::Ref<engine::Node> _entryContainer;
    engine::Template<ListPopupEntry> _entry, _otherEntry;  // the templates for alternating rows
    const std::vector<Precursor>* _precursors = nullptr;
    DESCRIBE(TranslatedListPopupViewModel, (_entryContainer, _entry, _otherEntry), PopupViewModel)
};

// Lets a button open a popup that needs no arguments:
//     { "name": "Info", "use": "IconButton", "InfoDisplayer": { "_popup": "Help" }, "click": { "#Info": "ShowPopup" } }
class InfoDisplayer : public engine::Component {
public:
    void Construct(PopupHandler& popups) { _popups = &popups; }
    // Also works while the popup that contains the button is open.
    void ShowPopup() { _popups->Create(_popup).StartInAnimation(); }

private:
    engine::Template<PopupViewModel> _popup;
    PopupHandler* _popups = nullptr;
    DESCRIBE(InfoDisplayer, (_popup, ShowPopup))
};

// Asks whether to leave the game. The back key confirms it.
class ExitGamePopupViewModel : public PopupViewModel {
public:
    void Construct(engine::Application& application) { _application = &application; }
    void QuitApplication();

private:
    BackActionService::Action getBackAction() override { return {this, &ExitGamePopupViewModel::QuitApplication}; }

    engine::Application* _application = nullptr;
    DESCRIBE(ExitGamePopupViewModel, (QuitApplication), PopupViewModel)
};
