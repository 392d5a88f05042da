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
    for (const auto& [type, view] : _placed) view->Owner().SetActive(view == _shown);
    _views->_stacks[_type] = this;
    _views->OnViewStackRegistered(_type);
}

void ViewStack::OnDestroyed() {
    if (!_views->IsStackRegistered(_type)) _views->OnViewStackUnregistered(_type);
}

void ViewStack::This(ViewType type) {
    if (!Has(type)) throw std::logic_error(Format("{0} has no view {1}", NameOf(_type), NameOf(type)));
    LogInfo(Format("ViewStack.Next | Type {0} | ViewType {1}", NameOf(_type), NameOf(type)));
    hideShown();
    const bool isCopy = _templates.contains(type);
    _shown = isCopy ? &_templates.at(type).Create(Owner()) : _placed.at(type);
    _shownType = type;
    _shown->_isCopy = isCopy;
    _shown->show(*this);
    OnChange(type);
}

void ViewStack::Back() {
    if (!IsEmpty()) Clear();
}

void ViewStack::Clear() {
    hideShown();
    OnChange(ViewType::Undefined);
}

void ViewStack::hideShown() {
    if (const Ref<View> shown = std::exchange(_shown, nullptr)) shown->hide();
}

ViewStack& ViewService::GetStack(ViewStackType type) const {
    if (!IsStackRegistered(type)) throw std::logic_error("There is no stack registed on stack type " + NameOf(type));
    return *_stacks.at(type);
}

bool ViewService::IsStackRegistered(ViewStackType type) const { return _stacks.contains(type) && _stacks.at(type); }

void NavigationService::openShopWith(ViewType tab) const {
    if (_views.GetStack(ViewStackType::ScreenStack).GetActiveViewType() != ViewType::ShopScreen) OpenShop();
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
