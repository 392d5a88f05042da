#pragma once
// Parts of a card that lead to its upgrade popup: the green arrow, and the handling of taps.
#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"
#include "engine/ui/pointers.hpp"

class BlockableService;
class MilitaryService;
class PopupHandler;
class UpgradeManager;
struct MilitaryData;

namespace SFL::MilitaryView {

class UpgradePopupViewModel;

// Shows an arrow if the player can pay for the card's next level. It is not updated when the towns earn Money.
class UpgradePreview : public engine::Component {
public:
    void Construct(const MilitaryService& military, UpgradeManager& upgrades, const MilitaryData& profile);
    void Init(const std::string& id);

private:
    void refresh();

    engine::Ref<engine::Node> _upgradePreview;
    const MilitaryService* _military = nullptr;
    const UpgradeManager* _upgrades = nullptr;
    std::string _id;
    DESCRIBE(UpgradePreview, (_upgradePreview))
};

// Opens the upgrade popup of its card at a short tap. A long press or a drag does nothing.
class UpgradeTap : public engine::Component, public engine::PressHandler {
public:
    void Construct(const MilitaryService& military, BlockableService& blockables, PopupHandler& popups);
    virtual void Init(const std::string& id) { _id = id; }

protected:
    bool isKnown() const;
    std::string _id;

private:
    void OnPointerDown(const engine::Pointer&) override;
    void OnPointerClick(const engine::Pointer& pointer) override;

    engine::Template<UpgradePopupViewModel> _popup;
    float _clickReleaseTime = 0.2f;
    float _scrollThreshold = 20;  // in pixels
    const MilitaryService* _military = nullptr;
    BlockableService* _blockables = nullptr;
    PopupHandler* _popups = nullptr;
    double _pressedAt = 0;
    DESCRIBE(UpgradeTap, (_popup, _clickReleaseTime, _scrollThreshold))
};

// Handles taps on a card in the deck or on the wheel. It can have an arrow of its own, which is only updated after
// level-ups.
class UpgradeCard : public UpgradeTap {
public:
    void Construct(UpgradeManager& upgrades) { _upgrades = &upgrades; }
    void Init(const std::string& id) override;

private:
    void refresh();

    std::optional<engine::Ref<engine::Node>> _upgradePreview;
    UpgradeManager* _upgrades = nullptr;
    engine::Subscription _levelUps;
    DESCRIBE(UpgradeCard, (_upgradePreview), UpgradeTap)
};

// Handles taps on a row of the troop list, and shows its arrow.
class TroopScrollViewItemUpgrade : public UpgradeTap {
public:
    void Init(const std::string& id) override;

private:
    engine::Ref<UpgradePreview> _preview;
    DESCRIBE(TroopScrollViewItemUpgrade, (_preview), UpgradeTap)
};

}
