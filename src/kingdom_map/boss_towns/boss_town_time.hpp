#pragma once
// The popup that sells more time for a boss town, and the button that opens it.
#include "boss_town_views.hpp"
#include "engine/ui/button.hpp"
#include "shell/views/popups.hpp"

class DiamondCostsButton;

class AddBossTownTimePopup : public PopupViewModel, public IBossTownHolder {
public:
    void Construct(::BossTownData& boss, BossTownService& service, const ConfigService& config,
                   const BossTownTemplates& templates);
    ::BossTownData& BossTownData() const override { return *_bossTownData; }

private:
    void OnStart() override;
    void onBuy();

    engine::Ref<DiamondCostsButton> _costsButton;
    engine::Ref<engine::Image> _advisorImage;
    engine::Ref<Localize> _description;
    ::BossTownData* _bossTownData = nullptr;
    BossTownService* _bossTownService = nullptr;
    const ConfigService* _configService = nullptr;
    const BossTownTemplates* _templates = nullptr;
    DESCRIBE(AddBossTownTimePopup, (_costsButton, _advisorImage, _description), PopupViewModel)
};

// Opens the popup that sells more time, unless this button's last one is still open.
class AddBossTownTimeButton : public BossTownView {
public:
    void Construct(PopupHandler& popups) { _popupHandler = &popups; }

private:
    const char* missingTypeError() const override { return "No boss island type set to timer!"; }
    void OnEnabled() override;

    engine::Ref<engine::Button> _button;
    engine::Template<AddBossTownTimePopup> _popupPrefab;
    PopupHandler* _popupHandler = nullptr;
    engine::Ref<AddBossTownTimePopup> _currentPopup;
    DESCRIBE(AddBossTownTimeButton, (_button, _popupPrefab), BossTownView)
};
