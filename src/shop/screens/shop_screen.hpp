#pragma once
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout.hpp"
#include "shell/views/views.hpp"

class HardCurrencyService;
class PopupHandler;
class TownService;
struct LoadedScenesData;
struct LoadedScenesDataRepository;

// The frame of the shop: it keeps its tab buttons and its stack of pages in step. Popups that are open when it is
// called wait out of sight until it closes.
class ShopScreen : public engine::Component {
public:
    void Construct(PopupHandler& popups);

private:
    void OnStart() override;
    void onTabChange(ViewType tab);

    engine::Ref<View> _view;
    engine::Ref<ViewStack> _tabStack;
    std::map<ViewType, engine::Ref<engine::Toggle>> _tabs;
    ViewType _defaultTab = ViewType::ShopInventoryTab;
    PopupHandler* _popups = nullptr;
    DESCRIBE(ShopScreen, (_view, _tabStack, _tabs, _defaultTab))
};

// Lets the flexible rows of a page grow, up to a limit, until they fill a tall screen.
class PageFiller : public engine::Component {
    void OnLateFrame(float) override;

    engine::Ref<engine::VerticalGroup> _rows;
    engine::Ref<engine::LayoutElement> _element;
    float _maxGrowth = 1.35f;  // a factor of the height that the rows need
    DESCRIBE(PageFiller, (_rows, _element, _maxGrowth))
};

// Keeps the player's diamonds in a label.
class DiamondStockLabel : public engine::Component {
public:
    void Construct(const HardCurrencyService& diamonds) { _diamonds = &diamonds; }

private:
    void OnFrame(float) override;

    engine::Ref<engine::Label> _label;
    const HardCurrencyService* _diamonds = nullptr;
    DESCRIBE(DiamondStockLabel, (_label))
};

// Keeps the Money of the open town in a label; outside a town that of all towns.
class MoneyStockLabel : public engine::Component {
public:
    void Construct(const TownService& towns, LoadedScenesDataRepository& scenes);

private:
    void OnFrame(float) override;

    engine::Ref<engine::Label> _label;
    const TownService* _towns = nullptr;
    const LoadedScenesData* _scenes = nullptr;
    DESCRIBE(MoneyStockLabel, (_label))
};
