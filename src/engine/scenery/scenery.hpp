#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"
#include "engine/design/asset_name.hpp"
#include "stage.hpp"

namespace engine {

class Camera;
class Collider;
class Deck;
class ModelView;
class Passing;
class Planting;
class Reader;
class Terrain;
struct Value;

using ModelName = AssetName<Model>;

// A colour of the models' palette, or "#RRGGBB".
struct ModelTint {
    std::string Name;
};
void Read(Reader& reader, const Value& value, ModelTint& target);

// Tells the design data which models and tints exist, so that misspelt ones are found.
void KnowModels(Design& design, const std::string& folder);

// The world as its components describe it. They report their changes, so that things that only stand take no time in a
// frame.
class Scenery {
public:
    Scenery(World& world, const ModelLibrary& models) : _world(world), _models(models) {}

    const Stage* Current();           // everything in this frame; null without a camera
    Camera* MainCamera() const;       // the last one that was switched on; null if none is on
    float HeightAt(glm::vec2 place);  // height of what one stands or floats on there: land, water or a bridge
    const ModelLibrary& Models() const { return _models; }
    float Seconds() const;

private:
    friend class Camera;
    friend class Collider;
    friend class Deck;
    friend class ModelView;
    friend class Passing;
    friend class Planting;
    class Reader;
    friend class Terrain;
    struct Value;

    void shapeLand();
    void enter(ModelView& view);
    void leave(ModelView& view);
    void showPlantings();
    void showChanges();
    void lightChimneys();
    Prop& propOf(const ModelView& view);

    World& _world;
    const ModelLibrary& _models;
    Stage _stage;  // its props are all plants first, then one for each view

    // The components that are switched on.
    std::vector<Camera*> _cameras;
    std::vector<Collider*> _colliders;
    std::vector<Deck*> _decks;
    std::vector<Passing*> _passing;
    std::vector<Planting*> _plantings;
    std::vector<Terrain*> _terrains;
    std::vector<ModelView*> _views;

    std::vector<ModelView*> _restless;  // changed less than SettlingSeconds ago
    bool _hasLandChanged = false, _havePlantingsChanged = false, _haveChimneysChanged = false;
};

// A component that is part of the world.
class Scenic : public Component {
public:
    void Construct(Scenery& scenery) { _scenery = &scenery; }

protected:
    Scenery& scenery() const { return *_scenery; }

private:
    Scenery* _scenery = nullptr;
    DESCRIBE(Scenic, ())
};

// A component that is added to the stage in every frame while it is switched on.
class Passing : public Scenic {
public:
    virtual void AddTo(engine::Stage& stage) const = 0;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}
