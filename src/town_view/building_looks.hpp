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

// What stands on a lot: a site at look 0, from then on the building at that stage of its growth. What can be tapped,
// and what floats above it, keep to its height.
class BuildingLooks : public engine::Component {
public:
    void Construct(ISoundService& sounds) { _soundService = &sounds; }

    int Look() const { return _look; }
    void Show(int look);    // at once
    void GrowTo(int look);  // the old one sinks into a cloud of dust, and the new one springs up

private:
    void Swap();  // the animator tells when

    engine::Ref<engine::ModelView> _building;
    engine::Ref<engine::Node> _site, _roof;
    float _siteHeight = 1;
    bool _isSiteTappable = false;
    engine::Ref<engine::BoxCollider> _collider;
    engine::Ref<engine::Animator> _animator;  // with the trigger "Rebuild"
    engine::Template<engine::Node> _dust;
    engine::SoundName _buildingAnimationAudio, _newLookAudio;

    ISoundService* _soundService = nullptr;
    int _look = 0;
    DESCRIBE(BuildingLooks, (_building, _site, _roof, _siteHeight, _isSiteTappable, _collider, _animator, _dust,
                             _buildingAnimationAudio, _newLookAudio, Swap))
};
