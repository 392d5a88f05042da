#pragma once
#include "engine/core/node.hpp"
#include "engine/sound/sounds.hpp"
#include "toolkit/selection.hpp"

class BlockableService;
class ISoundService;
class PopupViewModel;
class TownData;
namespace engine {
class Animator;
class Collider;
}

// Base of the objects that show a town on the map, one for each state of the town. A tap on the collider or the flag
// selects it.
class TownTokenViewModel : public engine::Component, public ISelectableObject {
public:
    void Construct(ISoundService& sounds, BlockableService& blockables);

    virtual void SetTownData(TownData& town);
    virtual void Show(bool immediately);
    virtual void Hide(bool immediately);

    std::string GetSelectableID() const override { return engine::NameOf(SelectableID::RegionTown); }
    bool IsSelectable() const override;
    void OnSelection() override;
    void PlayOnClickSound();

protected:
    // Not called while a tutorial blocks the town, or while the popup of an earlier tap is open.
    virtual void onTap() {}

    TownData* _townData = nullptr;
    engine::Ref<engine::Node> _flag;  // is grey while a tutorial blocks the town
    engine::Ref<PopupViewModel> _currentPopup;
    engine::Ref<engine::Animator> _tokenAnimator;  // has the switches "Immediately" and "Show", and the trigger "Tap"

private:
    bool isBlocked() const;
    void setShown(bool isShown, bool immediately);

    engine::Ref<engine::Collider> _collider;
    engine::SoundName onClickSound;
    // No taps count for so long after it appears, because they were meant for the token before it.
    float _appearSeconds = 0.6f;

    ISoundService* _soundService = nullptr;
    BlockableService* _blockables = nullptr;
    std::optional<double> _tappableFrom;  // time of the world's clock; empty while the token is hidden
    DESCRIBE(TownTokenViewModel, (_flag, _tokenAnimator, _collider, onClickSound, _appearSeconds))
};
