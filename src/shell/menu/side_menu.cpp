#include "side_menu.hpp"

#include "engine/ui/scroll_view.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/scenes/navigation.hpp"

MainMenuHandler::MainMenuHandler(LoadedScenesDataRepository& scenes, IKingdomNavigation& map, ITownNavigation& towns)
    : _scenes(scenes.Data()),
      _map(map),
      _towns(towns),
      _town(_scenes.CurrentTown.Watch({this, &MainMenuHandler::checkNavigation})),
      _region(_scenes.CurrentRegion.Subscribe({this, &MainMenuHandler::checkNavigation})) {}

void MainMenuHandler::NavigateToKingdom() const { _map.NavigateToKingdom(); }
void MainMenuHandler::NavigateToLastTown() const { _towns.NavigateToLastTown(); }

void MainMenuHandler::checkNavigation() {
    const bool isInTown = *_scenes.CurrentTown;
    NavigateToLastTownAllowed = !isInTown && _scenes.LastTownData;
    NavigateToRegionAllowed = isInTown && _scenes.LastRegion;
}

void SideMenu::Construct(MainMenuHandler& menu, MessagingService& messages, BlockableService& blockables,
                         BackActionService& backActions) {
    _menu = &menu;
    _messages = &messages;
    _blockables = &blockables;
    _backActions = &backActions;
    Keep(messages.Subscribe(GeneralEvents::CloseMenu, {this, &SideMenu::close}));
    Keep(messages.Subscribe(GeneralEvents::ClashLoaded, {this, &SideMenu::close}));
}

void SideMenu::Toggle() {
    if (_menu->SideMenuOpen) close();
    else if (!_blockables->IsBlockableIDBlocked(GlobalBlockableID::ToggleSideMenuButton)) open();
}

void SideMenu::Swipe(SwipeDetector::SwipeDirection direction) {
    using enum SwipeDetector::SwipeDirection;
    if (direction == LEFT) close();
    if (direction == RIGHT && !_menu->SideMenuOpen &&
        !_blockables->IsBlockableIDBlocked(GlobalBlockableID::SideMenuSwipe))
        Toggle();
}

void SideMenu::ShowWorldMap() {
    close();
    _menu->NavigateToKingdom();
}

void SideMenu::ShowLastTown() {
    close();
    _menu->NavigateToLastTown();
}

void SideMenu::toggleTo(bool isOpen) {
    if (_menu->SideMenuOpen == isOpen) return;
    if (isOpen) scrollRect->ScrollToTop();
    _drawer->SetVisible(isOpen);
    _back = isOpen ? _backActions->Hold({this, &SideMenu::close}) : engine::Subscription();
    _menu->SideMenuOpen = isOpen;
    _messages->Broadcast(GeneralEvents::MenuDisplay, isOpen);
}

void MenuButton::Construct(MessagingService& messages) {
    _messages = &messages;
    _button->OnClick.Add({this, &MenuButton::onClick});
}

void MenuButton::checkActiveState() {
    BlockAndUnlockableButton::checkActiveState();
    if (_lock) (*_lock)->SetActive(!_button->IsInteractable());
}

void MenuButton::onClick() {
    _messages->Broadcast(GeneralEvents::CloseMenu);
    go();
}

void ScreenMenuButton::Construct(const ViewService& views, const NavigationService& navigation) {
    _views = &views;
    _navigation = &navigation;
}

void ScreenMenuButton::go() {
    if (_militaryTab) _navigation->OpenMilitaryWith(*_militaryTab);
    else _navigation->Open(_screen);
}

void TravelMenuButton::OnStart() {
    MenuButton::OnStart();
    Keep(_menu->NavigateToRegionAllowed.Subscribe({this, &TravelMenuButton::showWay}));
    Keep(_menu->NavigateToLastTownAllowed.Subscribe({this, &TravelMenuButton::showWay}));
    Keep(_menu->SideMenuOpen.Watch({this, &TravelMenuButton::showWay}));
}

// The journey begins while the menu still slides away, which goes on showing the way that was chosen.
void TravelMenuButton::showWay() {
    if (!_menu->SideMenuOpen) return;
    Owner().SetActive(leadsSomewhere());
    const Face& face = _menu->NavigateToLastTownAllowed ? _toTown : _toMap;
    _icon->Sprite = face.Icon;
    _text->Show(face.Text);
    checkActiveState();
}

void TravelMenuButton::go() {
    if (_menu->NavigateToLastTownAllowed) _menu->NavigateToLastTown();
    else _menu->NavigateToKingdom();
}
