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

// Donates the player's building material, as far as it fits the range of one tier.
class WonderDonateButton : public engine::Component {
public:
    struct AmountBorders {
        double MinBoder = 1, MaxBorder = 1;
        int Tier = 0;  // the smallest is 0
    };
    static std::vector<AmountBorders> TiersOf(const std::vector<double>& donationAmounts);

    void Construct(const KingdomData& kingdom, WonderService& service, WonderRepository& repository,
                   const AmountBorders& borders);

    Observable<double> Amount;
    engine::Event<> OnDonated;  // and the season's total is fetched again

private:
    void OnStart() override;
    void refresh();
    bool canDonate() const;
    void donate();
    void updateSeason();
    void notifyDonated() { OnDonated(); }
    void onDonatingFinished(bool hasArrived);

    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Label> _amountText;
    engine::Ref<engine::Node> _overlay;  // while any donation is on its way
    engine::Ref<engine::Animator> _animator;
    std::vector<engine::Ref<engine::Node>> _heaps;  // the picture for each tier; the last one serves all further tiers
    const Observable<double>* _material = nullptr;
    WonderService* _service = nullptr;
    WonderRepository* _repository = nullptr;
    AmountBorders _amountBorders;
    DESCRIBE(WonderDonateButton, (_button, _amountText, _overlay, _animator, _heaps, OnDonated))
};

// Offers a button for each tier, and closes when the season ends.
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

// Opens that popup while the selected season runs. A player without a name is sent to choose one.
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
