/*
 * Shows screens and tabs as stacks of views. A stack enters itself in the ViewService under its
 * type, and NavigationService looks it up there to open a view. Showing a view appends it to the
 * stack and going back removes the last one, while the view itself handles its animation and the
 * back key.
 */
#include "views.hpp"

#include "foundation/text_tools.hpp"

using namespace engine;

void View::Construct(BackActionService& backActions) {
    _backActions = &backActions;
    if (!_motion) return;
    _motion->OnHiding.Add({this, &View::Back});
    _motion->OnHidden.Add({this, &View::leave});
}

void View::Back() {
    if (_stack) _stack->Back();
}

void View::show(ViewStack& stack) {
    _stack = &stack;
    if (_takesBackKey) _back = _backActions->Hold({this, &View::Back});
    Owner().SetActive(true);
    if (_motion) _motion->Show();
    OnShow();
}

void View::hide() {
    // Cleared before the motion starts, since hiding raises OnHiding, which calls Back; with the
    // stack still set, that would remove the next view as well.
    _stack = nullptr;
    _back.End();
    OnHide();
    if (_motion) _motion->Hide();
    else leave();
}

void View::leave() {
    if (_isCopy) Owner().Destroy();
    else Owner().SetActive(false);
}

void ViewStack::OnCreated() {
    // A view that was opened before this method ran stays on.
    for (const auto& [type, view] : _placed)
        view->Owner().SetActive(std::ranges::count(_shown, view, &Shown::Page) > 0);
    _views->_stacks[_type] = this;
    _views->OnViewStackRegistered(_type);
}

void ViewStack::OnDestroyed() {
    // If a newer stack has taken over the type, it is still registered and no event is raised.
    if (!_views->IsStackRegistered(_type)) _views->OnViewStackUnregistered(_type);
}

void ViewStack::This(ViewType type) {
    // Checked before hideAll, so that an unknown type leaves the shown views as they are.
    if (!Has(type)) throw std::logic_error(Format("{0} has no view {1}", NameOf(_type), NameOf(type)));
    hideAll();
    Over(type);
}

void ViewStack::Over(ViewType type) {
    if (!Has(type)) throw std::logic_error(Format("{0} has no view {1}", NameOf(_type), NameOf(type)));
    LogInfo(Format("ViewStack.Next | Type {0} | ViewType {1}", NameOf(_type), NameOf(type)));
    const bool isCopy = _templates.contains(type);
    const Ref<View> page = isCopy ? &_templates.at(type).Create(Owner()) : _placed.at(type);
    _shown.push_back({page, type});
    page->_isCopy = isCopy;
    page->show(*this);
    OnChange(type);
}

// With AccountScreen over ShopScreen, this hides AccountScreen and raises OnChange with
// ShopScreen, which Over had left switched on. After the last view it raises Undefined.
void ViewStack::Back() {
    if (IsEmpty()) return;
    hideFrontmost();
    OnChange(GetActiveViewType());
}

void ViewStack::Clear() {
    hideAll();
    OnChange(ViewType::Undefined);
}

void ViewStack::hideFrontmost() {
    const Ref<View> page = _shown.back().Page;
    _shown.pop_back();
    if (page) page->hide();
}

void ViewStack::hideAll() {
    while (!_shown.empty()) hideFrontmost();
}

ViewStack& ViewService::GetStack(ViewStackType type) const {
    if (!IsStackRegistered(type)) throw std::logic_error("There is no stack registed on stack type " + NameOf(type));
    return *_stacks.at(type);
}

bool ViewService::IsStackRegistered(ViewStackType type) const { return _stacks.contains(type) && _stacks.at(type); }

void NavigationService::Open(ViewType screen) const {
    // A need from an earlier visit must not show up in a shop that opens without one.
    _need = {};
    _views.GetStack(ViewStackType::ScreenStack).This(screen);
}

void NavigationService::OpenAccount() const {
    ViewStack& screens = _views.GetStack(ViewStackType::ScreenStack);
    if (screens.GetActiveViewType() != ViewType::AccountScreen) screens.Over(ViewType::AccountScreen);
}

void NavigationService::openShopWith(ViewType tab, const ShopNeed& need) const {
    ViewStack& screens = _views.GetStack(ViewStackType::ScreenStack);
    if (screens.GetActiveViewType() != ViewType::ShopScreen) screens.Over(ViewType::ShopScreen);
    // Set before the tab is shown, so that the tab finds it in OnShow. The shop screen comes
    // first, because GetStack throws while no tab stack is registered.
    _need = need;
    _need.Tab = tab;
    _views.GetStack(ViewStackType::ShopTabStack).This(tab);
}

void NavigationService::OpenMilitaryWith(ViewType tab) const {
    Open(ViewType::MilitaryScreen);
    if (_views.IsStackRegistered(ViewStackType::MilitaryViewStack)) OpenMilitaryTab(tab);
}

void NavigationService::OpenMilitaryTab(ViewType tab) const {
    LogInfo("Opening military screen! " + NameOf(tab));
    ViewStack& tabs = _views.GetStack(ViewStackType::MilitaryViewStack);
    if (tabs.GetActiveViewType() != tab) tabs.This(tab);
}
