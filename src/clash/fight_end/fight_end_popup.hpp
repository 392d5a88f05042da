#pragma once
#include "clash/scene/phase_views.hpp"
#include "engine/core/world.hpp"
#include "engine/sound/sounds.hpp"
#include "engine/ui/image.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"

class DiamondCostsButton;
class DiamondPrice;
class HardCurrencyService;
class ISoundService;
class NavigationService;
class RewardService;
class SoundDatabase;
class UpgradeManager;
namespace SFL::Inventory {
class IClashInventoryService;
}
namespace SFL::Clashes {
struct FightRewardDatabase;
}

namespace SFL::Clashes::Matchmaking {

// Shows an amount with its sign. Gains and losses have different colours.
class FightEndText : public engine::Component {
public:
    void SetText(const std::string& amount) { show(_positiveTemplate, amount, _positiveColor); }
    void SetText(double score);  // rounds towards 0

private:
    void show(const std::string& format, const std::string& amount, const engine::Colour& colour);

    std::string _positiveTemplate = "+{0}", _negativeTemplate = "{0}";
    engine::Ref<engine::Label> _text;
    engine::Colour _positiveColor{1}, _negativeColor{1};
    DESCRIBE(FightEndText, (_positiveTemplate, _negativeTemplate, _text, _positiveColor, _negativeColor))
};

// Shows the picture and the name of a chest.
class FightEndRewardImage : public engine::Component {
public:
    void Construct(const FightRewardDatabase& chests) { _fightRewardDatabase = &chests; }
    void SetRewardImage(const std::string& id);
    const TextId& ChestName() const { return _chestName; }

private:
    engine::Ref<engine::Image> _image;
    engine::Ref<Localize> _nameText;
    TextId _chestName;
    const FightRewardDatabase* _fightRewardDatabase = nullptr;
    DESCRIBE(FightEndRewardImage, (_image, _nameText))
};

// Starts the animations of a logo and its shadow whenever it is enabled.
class FightEndAnimation : public engine::Component {
    void OnEnabled() override;

    engine::Ref<engine::Animator> _animatorSprites, _animatorShadows;
    bool _won = false;
    DESCRIBE(FightEndAnimation, (_animatorSprites, _animatorShadows, _won))
};

// The popup at the end of a fight. It shows the logo, then the rewards one by one. After a win it asks whether to take
// the chest.
class FightEndPopup : public engine::Component {
public:
    void Construct(Inventory::IClashInventoryService& chests, ISoundService& sounds, const SoundDatabase& clips,
                   const HardCurrencyService& diamonds, const NavigationService& navigation,
                   const RewardService& rewards, const UpgradeManager& upgrades);

    void DisplayLogo(bool won);
    void DisplayResult(const FightReward& reward, bool canDiscardChest);
    void Continue();
    void Discard();
    void Hurry();   // shows the rest of the result at once
    void GoBack();  // for the back key; it does what Continue does, unless that would cost diamonds

    engine::Event<> OnContinueButton, OnDiscardButton;  // one of them is raised, once

private:
    enum class State { UNDEF, WIN, LOOSE, WIN2NDTIER };

    // A line of the result. `Place` is there from the start, so that the size of the frame does not change.
    struct Line {
        engine::Ref<engine::Node> Place, Content;
        DESCRIBE(Line, (Place, Content))
    };

    void OnFrame(float) override;
    engine::Routine reveal();
    engine::Routine pause(double seconds);
    engine::Routine countUpExperience();
    engine::Routine askAboutChest();
    void showChestQuestion();
    bool hasOpenSlot() const;
    void finish(const engine::Event<>& choice);

    engine::Ref<engine::Animator> _mainAnimator, _chestAnimator;
    Line _goldLine, _experienceLine, _scoreLine;
    engine::Ref<FightEndText> _goldText, _experienceText, _scoreText;
    engine::Ref<engine::Label> _experienceBonusText;
    engine::Ref<DiamondPrice> _slotPrice;
    int _digitAmount = 3;
    engine::Ref<FightEndRewardImage> _chestImage;
    engine::Ref<engine::Node> _continueButton, _takeChestButton, _buySlotButton;
    engine::Ref<Localize> _descriptionText, _scoreNameText, _comfortText;
    TextId _hasOpenSlotsTextId, _hasNoOpenSlotsTextId;
    TextId _topCardsComfortTextId;  // is shown after a defeat if no card can be raised
    TextId _scoreFollowsTextId;     // is shown instead of the score if the server has not answered
    engine::SoundName _countingSound, _countedSound;

    State _state = State::UNDEF;
    FightReward _reward;
    bool _canDiscardChest = false;
    bool _hasGoldReward = false;
    bool _isHurried = false;
    Inventory::IClashInventoryService* _clashInventoryService = nullptr;
    ISoundService* _soundService = nullptr;
    const SoundDatabase* _soundDatabase = nullptr;
    const HardCurrencyService* _hardCurrencyService = nullptr;
    const NavigationService* _navigationService = nullptr;
    const RewardService* _rewardService = nullptr;
    const UpgradeManager* _upgrades = nullptr;
    DESCRIBE(FightEndPopup, (_mainAnimator, _chestAnimator, _goldLine, _experienceLine, _scoreLine, _goldText,
                             _experienceText, _scoreText, _experienceBonusText, _slotPrice, _digitAmount, _chestImage,
                             _continueButton, _takeChestButton, _buySlotButton, _descriptionText, _scoreNameText,
                             _comfortText, _topCardsComfortTextId, _hasOpenSlotsTextId, _hasNoOpenSlotsTextId,
                             _scoreFollowsTextId, _countingSound, _countedSound, Continue, Discard, Hurry, GoBack))
};

}

namespace SFL::Clashes {

// At the start of the game it gives the player the chest of a won fight, if the game was closed on the result page.
// Without an open slot it asks again whether to buy one.
class UnclaimedChestOffer : public engine::Component {
public:
    void Construct(Inventory::IClashInventoryService& chests, PopupHandler& popups);

private:
    void OnStart() override;

    engine::Template<PopupViewModel> _popup;
    Inventory::IClashInventoryService* _chests = nullptr;
    PopupHandler* _popups = nullptr;
    DESCRIBE(UnclaimedChestOffer, (_popup))
};

// Sells a slot for the unclaimed chest. If the player declines, the chest waits some minutes for a slot.
class UnclaimedChestPopup : public PopupViewModel {
public:
    void Construct(Inventory::IClashInventoryService& chests, const HardCurrencyService& diamonds);

private:
    void OnStart() override;
    void OnFrame(float) override;
    bool buySlot();
    void take();

    engine::Ref<Matchmaking::FightEndRewardImage> _chestImage;
    engine::Ref<Localize> _questionText;
    engine::Ref<DiamondCostsButton> _buySlotButton;
    Inventory::IClashInventoryService* _chests = nullptr;
    const HardCurrencyService* _diamonds = nullptr;
    DESCRIBE(UnclaimedChestPopup, (_chestImage, _questionText, _buySlotButton), PopupViewModel)
};

// Opens the FightEndPopup in the fight's scene, and reports the player's choice.
class DummyGameOverView : public GameOverView {
public:
    void Logo(bool won) override;
    void Play(const FightReward& reward, bool canDiscardChest) override;

private:
    void finish(bool discardChest) { AnimationFinished({_chestId, discardChest}); }

    engine::Template<Matchmaking::FightEndPopup> _popup;
    engine::Ref<Matchmaking::FightEndPopup> _fightEndPopup;
    std::string _chestId;
    DESCRIBE(DummyGameOverView, (_popup))
};

}
