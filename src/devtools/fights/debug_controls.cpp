#include "debug_controls.hpp"

namespace SFL::DebugOnly {

void DebugBehaviour::UnlockMana() {
    for (Clashes::PlayerViewModel* player : players()) player->ManaPool.UnlockMana();
}

void DebugBehaviour::AddMana() {
    for (Clashes::PlayerViewModel* player : players())
        if (auto* crystal = player->ManaPool.GetCurrentlyRegeneratingManaCrystal()) crystal->SetRegenerationProgress(1);
}

void DebugBehaviour::DrawCard() {
    for (Clashes::PlayerViewModel* player : players())
        if (player->CardHand.CanDraw()) player->CardHand.DrawCard();
}

void DebugBehaviour::DealDamage() { _battle->Defender.DepleteHealth(50, nullptr); }

void DebugBehaviour::DestroyAllUnits() {
    for (Clashes::Unit* unit : _battle->State.AllUnits()) unit->DepleteHealth(1e12f, nullptr);
}

void TimerControlView::Construct(Clashes::Battle& battle, Clashes::PauseFightSignal& pause) {
    _battle = &battle;
    Keep(battle.RoundTimer.TimerFinished.Subscribe({this, &TimerControlView::onTurnEnded}));
    Keep(pause.Subscribe([this](bool isPaused) {
        // The player has closed the fight's settings, which ended the pause.
        if (!isPaused && _state == State::PAUSING) _battle->SetPausing(true);
    }));
}

void TimerControlView::PlayButtonClickedCallback() {
    _desiredState = State::RUNNING;
    if (_state == State::PAUSING) SetRunning();
}

void TimerControlView::Skip1ButtonClickedCallback() {
    _desiredState = State::SKIP1;
    if (_state == State::PAUSING) SetSkip1();
}

void TimerControlView::onTurnEnded() {
    if (_state == _desiredState) return;
    if (_desiredState == State::SKIP1) SetSkip1();
    else if (_desiredState == State::PAUSING) SetPausing();
    else SetRunning();
}

void TimerControlView::SetRunning() {
    _battle->SetPausing(false);
    _state = State::RUNNING;
    show();
}

void TimerControlView::SetPausing() {
    _battle->SetPausing(true);
    _state = State::PAUSING;
    show();
}

void TimerControlView::SetSkip1() {
    SetRunning();
    _desiredState = State::PAUSING;
}

void TimerControlView::show() {
    const bool isRunning = _state == State::RUNNING;
    _pauseButton->SetInteractable(isRunning);
    _playButton->SetInteractable(!isRunning);
    _skipButton->SetInteractable(!isRunning);
}

void AICardDisplay::OnStart() {
    for (const Clashes::CardSlotViewModel& slot : _hand->CardSlots()) {
        engine::Label& label = _slotPrefab.Create(Owner());
        label.Owner().Name = "Card" + std::to_string(slot.Index + 1);
        _labels.push_back(&label);
    }
    show();
    Keep(_hand->HandChanged.Subscribe({this, &AICardDisplay::show}));
}

void AICardDisplay::show() {
    for (const Clashes::CardSlotViewModel& slot : _hand->CardSlots()) {
        const Clashes::Card& card = slot.GetCard();
        _labels.at(slot.Index)->SetText(card ? card->UnitData->Id : "-");
    }
}

}
