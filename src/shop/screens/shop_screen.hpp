#pragma once
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/views.hpp"

class HardCurrencyService;
class PopupQueue;

// The frame of the shop. It connects the tab buttons with the pages. Popups that are open when the shop opens are
// hidden until it closes.
class ShopScreen : public engine::Component {
public:
    void Construct(PopupQueue& popups);

private:
    void OnStart() override;
    void onTabChange(ViewType tab);

    engine::Ref<View> _view;
    engine::Ref<ViewStack> _tabStack;
    std::map<ViewType, engine::Ref<engine::Toggle>> _tabs;
    ViewType _defaultTab = ViewType::ShopInventoryTab;
    PopupQueue* _popups = nullptr;
    DESCRIBE(ShopScreen, (_view, _tabStack, _tabs, _defaultTab))
};

// Shows a line that names what is missing, on the tab that opened for it and while the player lacks it.
class ShopNeedView : public engine::Component {
public:
    void Construct(const ShopNeed& need, const ViewService& views) {
        _need = &need;
        _views = &views;
    }

private:
    void OnStart() override { draw(); }
    void OnFrame(float) override { draw(); }
    void draw();
    double missing() const;

    engine::Ref<engine::Node> _line;
    engine::Ref<Localize> _text;
    const ShopNeed* _need = nullptr;
    const ViewService* _views = nullptr;
    double _shown = 0;  // the missing amount that the line names; 0 while it is hidden
    DESCRIBE(ShopNeedView, (_line, _text))
};

// Enlarges the flexible rows of a page, up to a limit, so that they fill a tall screen.
class PageFiller : public engine::Component {
    void OnLateFrame(float) override;

    engine::Ref<engine::VerticalGroup> _rows;
    engine::Ref<engine::LayoutElement> _element;
    float _maxGrowth = 1.35f;  // factor on the height that the rows need
    DESCRIBE(PageFiller, (_rows, _element, _maxGrowth))
};

// Shows the player's diamonds in a label.
class DiamondStockLabel : public engine::Component {
public:
    void Construct(const HardCurrencyService& diamonds) { _diamonds = &diamonds; }

private:
    void OnStart() override { OnFrame(0); }  // a screen that a tap opens is drawn before its first OnFrame
    void OnFrame(float) override;

    engine::Ref<engine::Label> _label;
    const HardCurrencyService* _diamonds = nullptr;
    DESCRIBE(DiamondStockLabel, (_label))
};
