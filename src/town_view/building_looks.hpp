#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"
#include "engine/sound/sounds.hpp"

class ISoundService;
namespace engine {
class Animator;
class BoxCollider;
class ModelView;
}

// The building on a lot. Look 0 is an empty site, and each further look a stage of growth. The area that receives taps
// and the markers above adapt to its height.
class BuildingLooks : public engine::Component {
public:
    void Construct(ISoundService& sounds) { _soundService = &sounds; }

    int Look() const { return _look; }
    void Show(int look);    // changes the look at once
    void GrowTo(int look);  // hides the former look in a cloud of dust, and lets the new one rise

private:
    void Swap();  // called by the animation at the right moment

    engine::Ref<engine::ModelView> _building;
    engine::Ref<engine::Node> _site, _roof;
    float _siteHeight = 1;
    bool _isSiteTappable = false;
    engine::Ref<engine::BoxCollider> _collider;
    engine::Ref<engine::Animator> _animator;  // must have the trigger "Rebuild"
    engine::Template<engine::Node> _dust;
    engine::SoundName _buildingAnimationAudio, _newLookAudio;

    ISoundService* _soundService = nullptr;
    int _look = 0;
    DESCRIBE(BuildingLooks, (_building, _site, _roof, _siteHeight, _isSiteTappable, _collider, _animator, _dust,
                             _buildingAnimationAudio, _newLookAudio, Swap))
};
