#pragma once
// The animation that shows how a chest is opened. The rewards are granted before it starts, so nothing is lost if the
// player leaves it early.
#include "engine/motion/timeline.hpp"
#include "engine/motion/tween.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/ui/image.hpp"
#include "military/chests/chest_rewards.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"

class ISoundService;
class RewardLooks;

namespace SFL::Clashes {
struct FightRewardData;
}

namespace SFL::Inventory {

// The card of one reward. It flies face down from the chest to its place, and turns over at a tap.
class RewardCardViewControl : public engine::Component {
public:
    void Construct(const RewardLooks& looks, engine::Tweens& tweens);

    void Init(const ChestOpeningReward& reward);
    void Show(glm::vec2 from, glm::vec2 to);
    void MoveTo(glm::vec2 place);  // at once; ends its flight
    void Turn();                   // a second call does nothing
    bool IsTurned() const { return _isTurned; }

    engine::Event<> OnIsTurned;

private:
    engine::Ref<engine::Timeline> _motion;
    engine::Ref<const engine::Clip> _scaleIn, _turn, _excitingTurn;
    float _flightSeconds = 0.4f;
    engine::Ref<engine::Image> _glowImage, _frameImage, _iconImage;
    engine::Ref<engine::Label> _amountText;
    engine::Ref<Localize> _nameText;
    engine::Colour _normalColor{1}, _excitingColor{1};
    engine::SpriteName _excitingFrame;

    const RewardLooks* _looks = nullptr;
    engine::Tweens* _tweens = nullptr;
    engine::Tween _flight;
    bool _isExciting = false;
    bool _isTurned = false;
    DESCRIBE(RewardCardViewControl,
             (_motion, _scaleIn, _turn, _excitingTurn, _flightSeconds, _glowImage, _frameImage, _iconImage, _amountText,
              _nameText, _normalColor, _excitingColor, _excitingFrame, Turn, OnIsTurned))
};

// The animation of the chest: it swells to the sound of bells while the screen darkens, and then bursts.
class ChestOpeningAnimation : public engine::Component {
public:
    void Construct(ISoundService& sounds, engine::Tweens& tweens);

    void StartOpening(float timeBeforeOpen, const std::string& chestId);
    void FinishOpening();  // bursts the chest at once
    void StopSwelling();   // ends the timer, the sounds and the particles of the swelling
    void ZoomIn() { zoom(zoomInValue, _darkForegroundDarkColor, zoomInTime, _zoomInCurve, _zoomInFocusingCurve); }
    void ZoomOut() {
        zoom(zoomOutValue, _darkForegroundBrightColor, zoomOutTime, _zoomOutCurve, _zoomOutFocusingCurve);
    }

    engine::Event<> OnOpening, OnOpen;

private:
    // The effects for one kind of chest: the nodes that are shown while it swells, and those that are shown when it is
    // open.
    struct ParticleData {
        std::string ChestId;
        std::vector<engine::Ref<engine::Node>> OnOpening, OnOpen;
        DESCRIBE(ParticleData, (ChestId, OnOpening, OnOpen))
    };
    void OnDisabled() override;
    engine::Routine finishAfter(float seconds);
    void zoom(glm::vec3 scale, engine::Colour shade, float seconds, engine::Ease scaling, engine::Ease shading);

    engine::Ease _zoomInCurve = engine::Ease::SineInOut, _zoomOutCurve = engine::Ease::SineInOut;
    engine::Ease _zoomInFocusingCurve = engine::Ease::SineInOut, _zoomOutFocusingCurve = engine::Ease::Linear;
    glm::vec3 zoomInValue{1.9f}, zoomOutValue{1};
    float zoomInTime = 3, zoomOutTime = 0.15f;
    engine::Ref<engine::Image> _darkForegroundImage;
    engine::Colour _darkForegroundDarkColor{0, 0, 0, 1}, _darkForegroundBrightColor{0, 0, 0, 1};
    engine::Ref<engine::Node> _closedChest, _openChest;
    engine::SoundName _chorusOpeningSound, _bellsOpeningSound, _chestOnOpenSound, _explosionOnOpenSound;
    engine::Ref<engine::SoundSource> _pebblesOpeningSound;
    std::vector<ParticleData> _particles;

    ISoundService* _sounds = nullptr;
    engine::Tweens* _tweens = nullptr;
    ParticleData _currentParticleData;  // empty if this kind of chest has no effects
    bool _isSwelling = false;
    engine::RoutineHandle _finishing;
    engine::Tween _scaling, _shading;
    DESCRIBE(ChestOpeningAnimation,
             (_zoomInCurve, _zoomOutCurve, _zoomInFocusingCurve, _zoomOutFocusingCurve, zoomInValue, zoomOutValue,
              zoomInTime, zoomOutTime, _darkForegroundImage, _darkForegroundDarkColor, _darkForegroundBrightColor,
              _closedChest, _openChest, _chorusOpeningSound, _bellsOpeningSound, _chestOnOpenSound,
              _explosionOnOpenSound, _pebblesOpeningSound, _particles, OnOpening, OnOpen))
};

// The popup in which a chest is opened. Each tap does the next step: the chest swells, it bursts, each card turns over,
// the popup closes.
class ChestOpeningControl : public PopupViewModel {
public:
    enum class Step { Closed, Opening, Dealing, Turning, Done };
    BOOST_DESCRIBE_NESTED_ENUM(Step, Closed, Opening, Dealing, Turning, Done)

    void Init(std::vector<ChestOpeningReward> rewards, const Clashes::FightRewardData& look, float timeBeforeOpen);
    void ChestClicked();
    Step CurrentStep() const;

    engine::Event<> OnArranged;  // before the cards are dealt, and whenever the screen is turned after that

private:
    // The places for a number of cards, relative to their anchor.
    struct CardPosition {
        int Number = 0;
        std::vector<glm::vec2> Positions;
        float Scale = 1;  // scale of the anchor
        DESCRIBE(CardPosition, (Number, Positions, Scale))
    };
    void OnFrame(float seconds) override;
    void onOpen();
    engine::Routine deal();
    const CardPosition& layout() const;
    void follow(const CardPosition& places);  // moves the cards that are dealt already
    glm::vec2 placeOf(std::size_t card) const { return _places->Positions.at(card % _places->Positions.size()); }
    RewardCardViewControl* firstCoveredCard() const;

    engine::Ref<engine::Image> _chestClosedImage, _chestOpenedImage;
    engine::Ref<Localize> _name;
    engine::Ref<ChestOpeningAnimation> _chestOpeningAnimation;
    engine::Template<RewardCardViewControl> _rewardCardViewControlPrefab;
    engine::Ref<engine::Node> _cardsAnchor;
    engine::Ref<engine::Node> _blurOutScreen;      // shown when all cards are dealt
    std::vector<CardPosition> _cardPositions;      // ascending by number
    std::vector<CardPosition> _wideCardPositions;  // the same for a screen that is wider than high
    float _dealDelay = 0.1f;
    float _clickDelay = 0.35f;

    std::vector<ChestOpeningReward> _rewards;
    std::string _chestId;
    float _timeBeforeOpen = 0;
    float _timeSinceLastClick = 0;
    Step _step = Step::Closed;
    std::vector<engine::Ref<RewardCardViewControl>> _cards;
    const CardPosition* _places = nullptr;  // null before the cards are dealt
    DESCRIBE(ChestOpeningControl,
             (_chestClosedImage, _chestOpenedImage, _name, _chestOpeningAnimation, _rewardCardViewControlPrefab,
              _cardsAnchor, _blurOutScreen, _cardPositions, _wideCardPositions, _dealDelay, _clickDelay, ChestClicked,
              OnArranged),
             PopupViewModel)
};

// Tells the player what the next tap does, if they have not tapped for a while.
class TapChestText : public engine::Component {
    void OnFrame(float seconds) override;

    engine::Ref<ChestOpeningControl> _chestOpeningControl;
    engine::Ref<engine::ShowHide> _hint;
    engine::Ref<Localize> _text;
    std::map<ChestOpeningControl::Step, TextId> _texts;
    float _showAfterSeconds = 2;
    ChestOpeningControl::Step _step = ChestOpeningControl::Step::Closed;
    float _timeRunning = 0;
    DESCRIBE(TapChestText, (_chestOpeningControl, _hint, _text, _texts, _showAfterSeconds))
};

}
