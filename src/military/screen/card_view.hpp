#pragma once
#include "engine/motion/timeline.hpp"
#include "engine/ui/image.hpp"
#include "foundation/config/kinds.hpp"
#include "shell/texts/localize.hpp"

class ConfigService;
class KingdomData;
class MilitaryService;
struct MilitaryCardData;

// The face of one of the player's cards: its unit, mana and level, and whether it is locked, unlockable or unlocked.
// Every part except the picture is optional. For an unknown id the card is blank.
class MilitaryCardView : public engine::Component {
public:
    void Construct(MilitaryService& military, const ConfigService& config, const KingdomData& kingdom);

    void InitCard(const std::string& id);  // can be called again to show another card
    const std::string& Id() const { return _id; }
    MilitaryCardData* Card() const { return _card; }  // null for an unknown id

private:
    template <class T> using Optional = std::optional<engine::Ref<T>>;
    void showLevelAndMana();
    void showLockStatus();

    engine::Ref<engine::Image> _image;
    Optional<engine::Timeline> _unitAnimator;  // plays the unit's motion
    Optional<engine::Image> _frame;
    std::map<UnitQualities, engine::SpriteName> _frames;
    Optional<engine::Label> _manaText;
    Optional<Localize> _levelText, _unlockLevelText;  // both texts have the number as {0}
    Optional<engine::Node> _cardLockedPanel, _cardUnlockablePanel;
    std::vector<engine::Ref<engine::Node>> _cardUnlockedObjects;

    MilitaryService* _military = nullptr;
    const ConfigService* _config = nullptr;
    const KingdomData* _kingdom = nullptr;
    std::string _id;
    MilitaryCardData* _card = nullptr;
    std::vector<engine::Subscription> _changes;
    DESCRIBE(MilitaryCardView, (_image, _unitAnimator, _frame, _frames, _manaText, _levelText, _unlockLevelText,
                                _cardLockedPanel, _cardUnlockablePanel, _cardUnlockedObjects))
};
