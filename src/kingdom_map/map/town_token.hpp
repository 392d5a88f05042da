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

// What stands on a spot of the map in one state of its town. A tap on its collider or on its flag selects it.
class TownTokenViewModel : public engine::Component, public ISelectableObject {
public:
    void Construct(ISoundService& sounds, BlockableService& blockables);

    virtual void SetTownData(TownData& town) { _townData = &town; }
    virtual void Show(bool immediately);
    virtual void Hide(bool immediately);

    std::string GetSelectableID() const override { return engine::NameOf(SelectableID::RegionTown); }
    bool IsSelectable() const override;
    void OnSelection() override;
    void PlayOnClickSound();

protected:
    virtual void onTap() {}  // unless a tutorial blocks the town, or the popup of an earlier tap is still there

    TownData* _townData = nullptr;
    engine::Ref<PopupViewModel> _currentPopup;
    engine::Ref<engine::Animator> _tokenAnimator;  // with the switches "Immediately" and "Show", and the trigger "Tap"

private:
    void setShown(bool isShown, bool immediately);

    engine::Ref<engine::Collider> _collider;
    engine::SoundName onClickSound;
    float _appearSeconds = 0.6f;  // it takes no tap meanwhile: that one was meant for the token before it

    ISoundService* _soundService = nullptr;
    BlockableService* _blockables = nullptr;
    std::optional<double> _tappableFrom;  // none while it is hidden
    DESCRIBE(TownTokenViewModel, (_tokenAnimator, _collider, onClickSound, _appearSeconds))
};
