#include "fight_end_popup.hpp"

#include "economy/wallets.hpp"
#include "foundation/config/reward_config.hpp"
#include "foundation/currency_formatting.hpp"
#include "military/chests/chest_data.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/chests/fight_reward_database.hpp"
#include "military/services/upgrade_manager.hpp"
#include "shell/sound_service.hpp"
#include "shell/texts/wording.hpp"
#include "shell/views/views.hpp"
#include "shop/diamond_costs_button.hpp"
#include "shop/rewards.hpp"

namespace SFL::Clashes::Matchmaking {

static std::string wholePart(double amount) { return std::to_string(std::llround(std::trunc(amount))); }

void FightEndText::SetText(double score) {
    if (score > 0) SetText(wholePart(score));
    else if (score < 0) show(_negativeTemplate, wholePart(score), _negativeColor);
    else show("{0}", "0", _positiveColor);
}

void FightEndText::show(const std::string& format, const std::string& amount, const engine::Colour& colour) {
    _text->Fill = colour;
    _text->SetText(Format(format, amount));
}

void FightEndRewardImage::SetRewardImage(const std::string& id) {
    const FightRewardData* chest = _fightRewardDatabase->Find(id);
    _image->Sprite = _fightRewardDatabase->GetSprite(id);
    _image->SetEnabled(chest);
    _chestName = chest ? chest->NameId : TextId{"="};
    _nameText->Show(_chestName);
}

void FightEndAnimation::OnEnabled() {
    for (const auto& animator : {_animatorSprites, _animatorShadows}) {
        animator->Set("won", _won);
        animator->Trigger("start");
    }
}

void FightEndPopup::Construct(Inventory::IClashInventoryService& chests, ISoundService& sounds,
                              const SoundDatabase& clips, const HardCurrencyService& diamonds,
                              const NavigationService& navigation, const RewardService& rewards,
                              const UpgradeManager& upgrades) {
    _clashInventoryService = &chests;
    _soundService = &sounds;
    _soundDatabase = &clips;
    _hardCurrencyService = &diamonds;
    _navigationService = &navigation;
    _rewardService = &rewards;
    _upgrades = &upgrades;
}

void FightEndPopup::DisplayLogo(bool won) {
    _mainAnimator->Set("won", won);
    _mainAnimator->Trigger("logo");
}

void FightEndPopup::DisplayResult(const FightReward& reward, bool canDiscardChest) {
    _reward = reward;
    _canDiscardChest = canDiscardChest;
    const double goldSeconds = reward.BonusReward ? reward.BonusReward->rewards.ValueOr(RewardType::Gold, 0) : 0;
    _hasGoldReward = goldSeconds > 0;
    if (_hasGoldReward) _goldText->SetText(AmountText(_rewardService->CalculateGold(goldSeconds), _digitAmount));
    _experienceText->SetText(reward.Experience);
    _experienceBonusText->SetText(Format("(+{0})", wholePart(reward.BonusExperience)));
    _scoreText->SetText(reward.Score.value_or(0));
    _scoreText->Owner().SetActive(reward.Score.has_value());
    if (!reward.Score) _scoreNameText->Show(_scoreFollowsTextId);
    _chestImage->SetRewardImage(reward.RewardId);
    _goldLine.Place->SetActive(_hasGoldReward);
    _scoreLine.Place->SetActive(reward.HasScore);
    if (!_upgrades->IsAnyCardRaisable()) _comfortText->Show(_topCardsComfortTextId);

    _state = reward.Won ? State::WIN : State::LOOSE;
    _mainAnimator->Trigger("start");
    Start(reveal());
}

engine::Routine FightEndPopup::reveal() {
    engine::Routine waiting = pause(1.5);
    co_await waiting;
    if (_hasGoldReward) {
        _goldLine.Content->SetActive(true);
        waiting = pause(0.75);
        co_await waiting;
    }
    _experienceLine.Content->SetActive(true);
    waiting = pause(0.75);
    co_await waiting;

    if (_reward.HasBonusExperience) {
        _experienceBonusText->Owner().SetActive(true);
        waiting = pause(0.35);
        co_await waiting;
        waiting = countUpExperience();
        co_await waiting;
    }
    if (_reward.HasScore) {
        _scoreLine.Content->SetActive(true);
        waiting = pause(0.75);
        co_await waiting;
    }

    _chestAnimator->Trigger(_reward.Won ? "Win" : "Loose");
    if (_reward.Won) _soundService->PlayInstancedSound(_soundDatabase->ChestEarned);
    waiting = pause(0.5);
    co_await waiting;
    _continueButton->SetActive(true);
}

engine::Routine FightEndPopup::pause(double seconds) {
    const engine::Time& clock = Owner().GetWorld().Clock();
    const double end = clock.Now + seconds;
    while (clock.Now < end && !_isHurried) co_await engine::NextFrame();
}

void FightEndPopup::Hurry() { _isHurried = _state != State::UNDEF; }

engine::Routine FightEndPopup::countUpExperience() {
    constexpr double maxTime = 0.5;
    constexpr double secondsPerTick = 1.0 / 12;
    const engine::Time& clock = Owner().GetWorld().Clock();
    const double began = clock.Now;
    int ticks = 0;
    for (double elapsed = 0; elapsed < maxTime && !_isHurried; elapsed = clock.Now - began) {
        _experienceText->SetText(_reward.Experience + _reward.BonusExperience * elapsed / maxTime);
        if (elapsed >= ticks * secondsPerTick) {
            _soundService->PlayInstancedSound(_countingSound);
            ++ticks;
        }
        co_await engine::NextFrame();
    }
    _experienceText->SetText(std::trunc(_reward.Experience) + std::trunc(_reward.BonusExperience));
    _soundService->PlayInstancedSound(_countedSound);
}

void FightEndPopup::Continue() {
    if (_state == State::UNDEF) return;
    if (_state == State::WIN && _canDiscardChest) {
        Start(askAboutChest());
        return;
    }
    if (_reward.Won && !hasOpenSlot()) {
        if (_clashInventoryService->CanUnlockSlot()) {
            _clashInventoryService->StopFloatingItem();  // the slot is for this chest, not for one that waited before
            _clashInventoryService->UnlockSlot();
        } else if (_state == State::WIN2NDTIER) {
            _navigationService->OpenShopWithDiamondTab(
                DiamondNeed(*_hardCurrencyService, _clashInventoryService->InventorySlotCosts()));
            return;
        }
    }
    finish(OnContinueButton);
}

void FightEndPopup::Discard() {
    if (_state != State::UNDEF) finish(OnDiscardButton);
}

void FightEndPopup::GoBack() {
    const bool asksNext = _state == State::WIN && _canDiscardChest;
    const bool buysSlot = _reward.Won && !asksNext && !hasOpenSlot();
    if ((_state == State::WIN2NDTIER || _continueButton->IsSwitchedOn()) && !buysSlot) Continue();
}

// The popup stays until the scene is unloaded, behind the loading screen. Otherwise the battlefield would flash up.
void FightEndPopup::finish(const engine::Event<>& choice) {
    _state = State::UNDEF;
    choice();
}

// The buttons have no effect for half a second. Otherwise a double tap could decline the chest.
engine::Routine FightEndPopup::askAboutChest() {
    _state = State::UNDEF;
    _mainAnimator->Trigger("2ndTier");
    showChestQuestion();
    co_await engine::Seconds(0.5);
    _state = State::WIN2NDTIER;
}

// Updated in every frame, because the player may buy diamonds while the question is shown.
void FightEndPopup::OnFrame(float) {
    if (_state == State::WIN2NDTIER) showChestQuestion();
}

void FightEndPopup::showChestQuestion() {
    _takeChestButton->SetActive(hasOpenSlot());
    _buySlotButton->SetActive(!hasOpenSlot());
    if (hasOpenSlot()) {
        const int slots = _clashInventoryService->GetNumberOfOpenSlots();
        _descriptionText->Show(Counted(_hasOpenSlotsTextId.Name, slots), _chestImage->ChestName(), slots);
    } else {
        _slotPrice->Show(_clashInventoryService->InventorySlotCosts());
        _descriptionText->Show(_hasNoOpenSlotsTextId, AmountText(_hardCurrencyService->CurrentHardCurrency()),
                               _chestImage->ChestName());
    }
}

bool FightEndPopup::hasOpenSlot() const { return _clashInventoryService->GetNumberOfOpenSlots() > 0; }

}

namespace SFL::Clashes {

void UnclaimedChestOffer::Construct(Inventory::IClashInventoryService& chests, PopupHandler& popups) {
    _chests = &chests;
    _popups = &popups;
}

void UnclaimedChestOffer::OnStart() {
    std::string& chest = _chests->Data().UnclaimedChestId();
    if (chest.empty()) return;
    if (_chests->CanAddChest()) _chests->AddChest(std::exchange(chest, ""));
    else _popups->Show(_popup);
}

void UnclaimedChestPopup::Construct(Inventory::IClashInventoryService& chests, const HardCurrencyService& diamonds) {
    _chests = &chests;
    _diamonds = &diamonds;
    OnCancel.Add({this, &UnclaimedChestPopup::take});
}

void UnclaimedChestPopup::OnStart() {
    _buySlotButton->SetCosts(_chests->InventorySlotCosts());
    _buySlotButton->Deal = [this] { return buySlot(); };
    _chestImage->SetRewardImage(_chests->Data().UnclaimedChestId());
}

// Updated in every frame, because the player may buy diamonds while the question is shown.
void UnclaimedChestPopup::OnFrame(float) {
    _questionText->Show({"result.noOpenSlot"}, AmountText(_diamonds->CurrentHardCurrency()), _chestImage->ChestName());
}

bool UnclaimedChestPopup::buySlot() {
    if (IsClosed()) return false;
    _chests->StopFloatingItem();
    _chests->UnlockSlot();
    take();
    StartOutAnimation();
    return true;
}

void UnclaimedChestPopup::take() { _chests->AddChest(std::exchange(_chests->Data().UnclaimedChestId(), "")); }

void DummyGameOverView::Logo(bool won) {
    _fightEndPopup = &_popup.Create(Owner());
    Keep(_fightEndPopup->OnContinueButton.Subscribe(this, [this] { finish(false); }));
    Keep(_fightEndPopup->OnDiscardButton.Subscribe(this, [this] { finish(true); }));
    _fightEndPopup->DisplayLogo(won);
}

void DummyGameOverView::Play(const FightReward& reward, bool canDiscardChest) {
    _chestId = reward.RewardId;
    const bool isShown = engine::Guard(typeid(*this), [&] { _fightEndPopup->DisplayResult(reward, canDiscardChest); });
    if (!isShown) finish(false);  // the popup has no buttons in this case, so the player could not leave
}

}
