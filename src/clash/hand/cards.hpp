#pragma once
// The player's hand: its slots and cards, and the back of the next card.
#include "dragging.hpp"
#include "engine/motion/tween.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/canvas.hpp"
#include "shell/texts/localize.hpp"

class ScreenPositionsRepository;

namespace SFL::Clashes {

// One card in the hand. It is grey while it is too dear, and leaves its slot while it is dragged.
class CardView : public engine::Component {
public:
    void Construct(const CardSlotViewModel& slot, Battle& battle, CardDragService& drags, const UIInformation& ui,
                   const ConfigService& config, engine::Tweens& tweens);

    int ManaCosts() const { return _card->UnitCreationData.Manacost; }
    void GlideFrom(const glm::vec3& position);  // into its slot
    void Deal() { OnDealt(); }
    void DestroyWithDrainAnimation();  // its clip ends with one of the next two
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

// What decides how long a card must wait for its mana.
struct ManaWait {
    int Available = 0;
    int Unlocked = 0;
    float SecondsTillRegenerated = 0;
    float SecondsTillUnlocked = 0;
    float SecondsPerRegeneration = 0;
    float SecondsPerUnlock = 0;

    float ShareLeft(int cost) const;  // of the longer of the two waits: for the refill, and for the crystals
};

// Covers the share of a card's wait that is still to come.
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

// One place in the hand. Every change of its card replaces the card's view.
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

// The row of slots. A card that moves up glides from its former slot, and a new one is dealt.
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
    Cards _shown;  // in the last picture
    DESCRIBE(AttackerCardHandView, (_slotTemplate))
};

// Keeps the card back in the first empty slot, with the price of a fast draw.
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

// Buys the next card for mana. Its content is shown while the deck holds cards.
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

// How many cards the player's deck holds.
class DeckCardCountText : public engine::Component {
public:
    void Construct(const Battle& battle) { _deck = &battle.Attacker.CardHand.Deck(); }

private:
    void OnFrame(float) override { _text->SetText(std::to_string(_deck->CardsInDeckAmount())); }

    engine::Ref<engine::Label> _text;
    const CardDeckModel* _deck = nullptr;
    DESCRIBE(DeckCardCountText, (_text))
};

// How many cards the opponent holds, and how many it could.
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
