#pragma once
// The player's hand: its slots, its cards, and the back of the next card.
#include "dragging.hpp"
#include "engine/motion/tween.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/canvas.hpp"
#include "shell/texts/localize.hpp"

class ScreenPositionsRepository;

namespace SFL::Clashes {

// The view of a card in the hand. It is grey while the player has too little mana for it. While it is dragged, it is
// not in its slot.
class CardView : public engine::Component {
public:
    void Construct(const CardSlotViewModel& slot, Battle& battle, CardDragService& drags, const UIInformation& ui,
                   const ConfigService& config, engine::Tweens& tweens);

    int ManaCosts() const { return _card->UnitCreationData.Manacost; }
    void GlideFrom(const glm::vec3& position);  // starts at `position`, and moves into its slot
    void Deal() { OnDealt(); }
    void DestroyWithDrainAnimation();  // the animation clip calls DestroyCard or DestroyWithSmoke at its end
    void DestroyCard() { Owner().Destroy(); }
    void DestroyWithSmoke();

    engine::Event<> OnDealt;

private:
    void OnCreated() override;
    void OnFrame(float) override;
    void lift();
    void putBack();

    engine::Ref<CardDrag> _cardDrag;
    engine::Ref<engine::Image> _portraitImage, _frame;
    std::map<UnitQualities, engine::SpriteName> _frames;
    engine::Ref<engine::Label> _manacostText;
    engine::Ref<Localize> _levelText;
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<engine::Animator> _animator;
    engine::Template<engine::Node> _smoke;

    Card _card;
    const ManaPoolViewModel* _pool = nullptr;
    const CardDragService* _drags = nullptr;
    const UIInformation* _ui = nullptr;
    const ConfigService* _config = nullptr;
    engine::Tweens* _tweens = nullptr;
    engine::Ref<engine::Node> _slotNode;
    engine::Tween _glide;
    DESCRIBE(CardView, (_cardDrag, _portraitImage, _frame, _frames, _manacostText, _levelText, _canvasGroup, _animator,
                        _smoke, OnDealt, DestroyCard, DestroyWithSmoke))
};

// The values that decide how long the player must wait until a card can be paid.
struct ManaWait {
    int Available = 0;
    int Unlocked = 0;
    float SecondsTillRegenerated = 0;
    float SecondsTillUnlocked = 0;
    float SecondsPerRegeneration = 0;
    float SecondsPerUnlock = 0;

    // Share of the wait that is left, 1 to 0; the longer of the waits for the refill and for new crystals counts.
    float ShareLeft(int cost) const;
};

// Covers a card by the share of the wait for its mana that is left.
class CardManaTimerDisplay : public engine::Component {
public:
    void Construct(const Battle& battle, const ConfigService& config,
                   const Communication::GlobalFightParameters& parameters);

private:
    void OnFrame(float) override;

    engine::Ref<CardView> _cardView;
    engine::Ref<engine::Image> _timerView;
    const ManaPoolViewModel* _pool = nullptr;
    ManaWait _wait;
    DESCRIBE(CardManaTimerDisplay, (_cardView, _timerView))
};

// The view of one slot of the hand. Whenever the slot gets another card, a new CardView is created.
class CardSlotView : public engine::Component {
public:
    void Construct(CardSlotViewModel& slot, ScreenPositionsRepository& positions);

    engine::Event<CardView*> OnCardCreated;

private:
    void OnCreated() override;
    void OnFrame(float) override;
    void adjustToModelCard();

    engine::Template<CardView> _cardTemplate;
    engine::Ref<CardView> _boundCard;
    CardSlotViewModel* _slot = nullptr;
    ScreenPositionsRepository* _positions = nullptr;
    DESCRIBE(CardSlotView, (_cardTemplate))
};

// The row of slots. If a card has moved to another slot, its view glides there. A new card is dealt with an animation.
class AttackerCardHandView : public engine::Component {
public:
    void Construct(Battle& battle) { _hand = &battle.Attacker.CardHand; }
    const std::vector<engine::Ref<CardSlotView>>& CardSlots() const { return _cardSlots; }

private:
    void OnStart() override;
    void OnLateFrame(float) override { _shown = _hand->GetCollection(); }
    void welcome(CardView& view, const Card& card) const;

    engine::Template<CardSlotView> _slotTemplate;
    CardHandViewModel* _hand = nullptr;
    std::vector<engine::Ref<CardSlotView>> _cardSlots;
    Cards _shown;  // the cards at the last update, by slot
    DESCRIBE(AttackerCardHandView, (_slotTemplate))
};

// Shows the back of a card in the first empty slot, with the price of buying the next card.
class CardbackTimerManager : public engine::Component {
public:
    void Construct(const Battle& battle) { _player = &battle.Attacker; }

private:
    void OnStart() override;
    void OnLateFrame(float) override;

    engine::Ref<AttackerCardHandView> _attackerCardHandView;
    engine::Ref<engine::Node> _cardbackTimer;
    engine::Ref<engine::Label> _manaCostText;
    const PlayerViewModel* _player = nullptr;
    DESCRIBE(CardbackTimerManager, (_attackerCardHandView, _cardbackTimer, _manaCostText))
};

// Sells the next card for mana. Its content is hidden while the deck is empty.
class FastCardDrawView : public engine::Component {
public:
    void Construct(Battle& battle, IBlockableService& blockables);
    void DrawCard();

    engine::Event<> OnTooDear;

private:
    void OnFrame(float) override { _content->SetActive(_battle->Attacker.CardHand.Deck().CanDraw()); }

    engine::Ref<engine::Node> _content;
    Battle* _battle = nullptr;
    IBlockableService* _blockables = nullptr;
    DESCRIBE(FastCardDrawView, (_content, OnTooDear, DrawCard))
};

// Shows how many cards are in the player's deck.
class DeckCardCountText : public engine::Component {
public:
    void Construct(const Battle& battle) { _deck = &battle.Attacker.CardHand.Deck(); }

private:
    void OnFrame(float) override { _text->SetText(std::to_string(_deck->CardsInDeckAmount())); }

    engine::Ref<engine::Label> _text;
    const CardDeckModel* _deck = nullptr;
    DESCRIBE(DeckCardCountText, (_text))
};

// Shows how many cards the opponent has in the hand, and how many it can have, such as "3/5".
class DefenderCardHandView : public engine::Component {
public:
    void Construct(Battle& battle) { _hand = &battle.Defender.CardHand; }

private:
    void OnStart() override;
    void updateText();

    engine::Ref<engine::Label> _cardHandText;
    CardHandViewModel* _hand = nullptr;
    DESCRIBE(DefenderCardHandView, (_cardHandText))
};

}
