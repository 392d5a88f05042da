#pragma once
#include "foundation/config/kinds.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"
#include "shop/diamond_costs_button.hpp"

class MessagingService;
class PowerUpService;
class VIPService;

// Asks the player before a power-up is used. The button is green if the use is free; otherwise it shows the price in
// diamonds.
class UseManagerPopup : public PopupViewModel {
public:
    void Construct(PowerUpService& powerUps, const VIPService& vip, MessagingService& messages);

protected:
    PowerUpService* _powerUps = nullptr;
    UsageType _usageType{};

private:
    virtual bool use() = 0;  // takes the price and uses the power-up; if it returns false, it has done neither

    void OnFrame(float) final;
    bool onSubmit();

    engine::Ref<Localize> _usesText;
    engine::Ref<engine::Button> _useButton;
    engine::Ref<DiamondCostsButton> _diamondCostsButton;
    engine::Event<> OnUsed;
    const VIPService* _vip = nullptr;
    std::optional<int> _shownUses;
    DESCRIBE(UseManagerPopup, (_usageType, _usesText, _useButton, _diamondCostsButton, OnUsed), PopupViewModel)
};
