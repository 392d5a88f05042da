#include "shop_screen.hpp"

#include "economy/wallets.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/views/popups.hpp"

void ShopScreen::Construct(PopupQueue& popups) {
    _popups = &popups;
    _view->OnHide.Add({_popups, &PopupQueue::BringBack});
    _tabStack->OnChange.Add({this, &ShopScreen::onTabChange});
    for (const auto& [type, tab] : _tabs)
        tab->OnClick.Add([this, type] {
            if (_tabStack->GetActiveViewType() != type) _tabStack->This(type);
        });
}

// Opens the default tab, unless the caller has chosen another one meanwhile.
void ShopScreen::OnStart() {
    if (_tabStack->IsEmpty()) _tabStack->This(_defaultTab);
}

// Hides the open popups at every change of tabs, as a popup of the shop itself can lead to the tab with diamonds.
void ShopScreen::onTabChange(ViewType tab) {
    _popups->SetAside();
    if (_tabs.contains(tab)) _tabs.at(tab)->SetChecked(true);
}

void ShopNeedView::draw() {
    const double amount = missing();
    if (std::exchange(_shown, amount) == amount) return;
    _line->SetActive(amount > 0);
    if (amount > 0) _text->Show({_need->Text + (amount == 1 ? ".one" : "")}, PriceText(amount));
}

double ShopNeedView::missing() const {
    const bool isNeeded =
        _need->Missing && _views->GetStack(ViewStackType::ShopTabStack).GetActiveViewType() == _need->Tab;
    return isNeeded ? std::max(0.0, std::ceil(_need->Missing())) : 0;
}

void PageFiller::OnLateFrame(float) {
    engine::Rect& content = engine::Rect::In(Owner());
    engine::LayoutGroup& rows = *_rows;
    const float height = std::min(content.Above()->Size().y, rows.Measure(1).Preferred * _maxGrowth);
    if (std::exchange(_element->MinHeight, height) != height) content.AskForLayout();
}

void DiamondStockLabel::OnFrame(float) { _label->SetText(AmountText(_diamonds->CurrentHardCurrency())); }
