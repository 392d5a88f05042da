#pragma once
#include "engine/motion/animator.hpp"
#include "engine/ui/button.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"
#include "wonder.hpp"

class CommonPopups;
class KingdomData;
class NavigationService;
class PlayerAliasViewModel;
class WonderRepository;
class WonderService;

// Donates the player's building material to the wonder. Each button has a tier with a smallest and a largest amount.
class WonderDonateButton : public engine::Component {
public:
    struct AmountBorders {
        double MinBoder = 1, MaxBorder = 1;
        int Tier = 0;  // starts at 0 for the smallest amounts
    };
    static std::vector<AmountBorders> TiersOf(const std::vector<double>& donationAmounts);

    void Construct(const KingdomData& kingdom, WonderService& service, WonderRepository& repository,
                   const AmountBorders& borders);

    Observable<double> Amount;
    engine::Event<> OnDonated;  // raised when the season was loaded anew after a donation, even a failed one

private:
    void OnStart() override;
    void refresh();
    bool canDonate() const;
    void donate();
    void notifyDonated() { OnDonated(); }
    void onDonatingFinished(bool hasArrived);

    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Label> _amountText;
    engine::Ref<Localize> _missingText;  // shown while the player has too little for this tier
    engine::Ref<engine::Node> _overlay;  // shown while a donation is being sent
    engine::Ref<engine::Animator> _animator;
    std::vector<engine::Ref<engine::Node>> _heaps;  // index is the tier; higher tiers use the last one
    const Observable<double>* _material = nullptr;
    WonderService* _service = nullptr;
    WonderRepository* _repository = nullptr;
    AmountBorders _amountBorders;
    bool _isSending = false;
    DESCRIBE(WonderDonateButton, (_button, _amountText, _missingText, _overlay, _animator, _heaps, OnDonated))
};

// Shows a button for each tier. It closes when the season ends.
class WonderDonatePopup : public PopupViewModel {
public:
    void Construct(WonderRepository& repository, const WonderService& service);

private:
    void OnStart() override;
    void OnFrame(float) override;
    BackActionService::Action getBackAction() override { return {this, &PopupViewModel::StartOutAnimation}; }
    void showUses();

    engine::Template<WonderDonateButton> _donateButton;
    engine::Ref<engine::Node> _donateButtonsHook;
    engine::Ref<Localize> _usesText;
    const Wonder* _wonder = nullptr;
    const WonderService* _service = nullptr;
    WonderSeasonPtr _season;
    DESCRIBE(WonderDonatePopup, (_donateButton, _donateButtonsHook, _usesText), PopupViewModel)
};

// Opens the WonderDonatePopup if the selected season is running. A player without a public name is asked to choose one
// first.
class WonderDonatePopupCreatorButton : public engine::Component {
public:
    void Construct(PopupHandler& popups, CommonPopups& commonPopups, const PlayerAliasViewModel& alias,
                   const NavigationService& navigation, const WonderViewModel& viewModel);

private:
    void OnFrame(float) override;
    void onClick();

    engine::Ref<engine::Button> _button;
    engine::Template<WonderDonatePopup> _popupPrefab;
    PopupHandler* _popups = nullptr;
    CommonPopups* _commonPopups = nullptr;
    const PlayerAliasViewModel* _alias = nullptr;
    const NavigationService* _navigation = nullptr;
    const WonderViewModel* _viewModel = nullptr;
    engine::Ref<WonderDonatePopup> _popup;
    DESCRIBE(WonderDonatePopupCreatorButton, (_button, _popupPrefab))
};
