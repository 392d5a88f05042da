#pragma once
#include "foundation/observable.hpp"
#include "shell/conditions/blockable_buttons.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/views.hpp"
#include "swipe_detector.hpp"

namespace engine {
class ScrollView;
}
class IKingdomNavigation;
class ITownNavigation;
class MessagingService;
struct LoadedScenesData;
struct LoadedScenesDataRepository;

BOOST_DEFINE_ENUM_CLASS(LegalPage, Imprint, Terms, Privacy)

// The side menu asks a later folder to show a page. If nobody listens to the signal, the entry is locked.
struct ShowLegalPageSignal : engine::Event<LegalPage> {};

// Knows whether the side menu is open, and whether it offers the way to the map or the way back to the town.
class MainMenuHandler {
public:
    MainMenuHandler(LoadedScenesDataRepository& scenes, IKingdomNavigation& map, ITownNavigation& towns);

    void NavigateToKingdom() const;
    void NavigateToLastTown() const;
    Observable<bool> NavigateToRegionAllowed, NavigateToLastTownAllowed;
    Observable<bool> SideMenuOpen;

private:
    void checkNavigation();

    const LoadedScenesData& _scenes;
    IKingdomNavigation& _map;
    ITownNavigation& _towns;
    engine::Subscription _town, _region;
};

// The drawer with the game's main destinations. It closes when a fight begins.
class SideMenu : public engine::Component {
public:
    void Construct(MainMenuHandler& menu, MessagingService& messages, BlockableService& blockables,
                   BackActionService& backActions);

    void open() { toggleTo(true); }
    void close() { toggleTo(false); }
    // A tutorial can block the way into the menu, but not the way out: its block may begin while the menu is open.
    void Toggle();
    void Swipe(SwipeDetector::SwipeDirection direction);
    void ShowWorldMap();
    void ShowLastTown();

private:
    void toggleTo(bool isOpen);

    engine::Ref<engine::ShowHide> _drawer;
    engine::Ref<engine::ScrollView> scrollRect;
    MainMenuHandler* _menu = nullptr;
    MessagingService* _messages = nullptr;
    BlockableService* _blockables = nullptr;
    BackActionService* _backActions = nullptr;
    engine::Subscription _back;
    DESCRIBE(SideMenu, (_drawer, scrollRect, open, close, Toggle, Swipe, ShowWorldMap, ShowLastTown))
};

// An entry of the side menu: it closes the menu and leads somewhere. It shows a lock while its destination is locked.
class MenuButton : public BlockAndUnlockableButton {
public:
    void Construct(MessagingService& messages);
    bool Active() const final { return leadsSomewhere() && BlockAndUnlockableButton::Active(); }

protected:
    void checkActiveState() override;

private:
    virtual bool leadsSomewhere() const = 0;
    virtual void go() = 0;
    void onClick();

    std::optional<engine::Ref<engine::Node>> _lock;
    MessagingService* _messages = nullptr;
    DESCRIBE(MenuButton, (_lock), BlockAndUnlockableButton)
};

class ScreenMenuButton : public MenuButton {
public:
    void Construct(const ViewService& views, const NavigationService& navigation);

private:
    bool leadsSomewhere() const override { return _views->GetStack(ViewStackType::ScreenStack).Has(_screen); }
    void go() override;

    ViewType _screen = ViewType::Undefined;
    std::optional<ViewType> _militaryTab;
    const ViewService* _views = nullptr;
    const NavigationService* _navigation = nullptr;
    DESCRIBE(ScreenMenuButton, (_screen, _militaryTab), MenuButton)
};

// Leads from a town to the map, and from the map back to the last town.
class TravelMenuButton : public MenuButton {
public:
    void Construct(const MainMenuHandler& menu) { _menu = &menu; }

private:
    struct Face {
        engine::SpriteName Icon;
        TextId Text;
        DESCRIBE(Face, (Icon, Text))
    };
    void OnStart() override;
    bool leadsSomewhere() const override { return _menu->NavigateToRegionAllowed || _menu->NavigateToLastTownAllowed; }
    void go() override;
    void showWay();

    Face _toMap, _toTown;
    engine::Ref<engine::Image> _icon;
    engine::Ref<Localize> _text;
    const MainMenuHandler* _menu = nullptr;
    DESCRIBE(TravelMenuButton, (_toMap, _toTown, _icon, _text), MenuButton)
};

class LegalMenuButton : public MenuButton {
public:
    void Construct(const ShowLegalPageSignal& showPage) { _showPage = &showPage; }

private:
    bool leadsSomewhere() const override { return !_showPage->IsEmpty(); }
    void go() override { (*_showPage)(_page); }

    LegalPage _page = LegalPage::Imprint;
    const ShowLegalPageSignal* _showPage = nullptr;
    DESCRIBE(LegalMenuButton, (_page), MenuButton)
};

class SideMenuOpenCondition : public Condition {
public:
    void Construct(const MainMenuHandler& menu) { _isOpen = &menu.SideMenuOpen; }

private:
    void Activate() override { keepWhileActive(_isOpen->Watch({this, &SideMenuOpenCondition::evaluate})); }
    void evaluate() { setFulfilled(*_isOpen); }

    const Observable<bool>* _isOpen = nullptr;
    DESCRIBE(SideMenuOpenCondition, (), Condition)
};
