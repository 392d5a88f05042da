#include "engine/register.hpp"

#include "camera.hpp"
#include "engine/application.hpp"
#include "engine/drawing/model_image.hpp"
#include "planting.hpp"
#include "terrain.hpp"
#include "views.hpp"

namespace engine {

void Read(Reader& reader, const Value& value, ModelTint& target) {
    Read(reader, value, target.Name);
    if (!ColourOf(value.Text)) reader.ExpectKnown(value, typeid(ModelTint));
}

void KnowModels(Design& design, const ModelLibrary& models) {
    design.Know<Model>(KeysOf(models.All()));
    design.Know<ModelTint>(KeysOf(models.Palette()));
}

void BindScenery(Container& context) {
    context.Single<ModelLibrary>();
    context.Single<Scenery>();
    context.Single<Portraits>();
}

void RegisterScenery(Design& design) {
    design.Register<ModelView, ModelEffect, SelectionRing, Daylight, Camera, BoxCollider, SphereCollider,
                    GroundCollider>();
    design.Register<Terrain, Road, River, Route, Plot, Deck, Scatter, PlantedRow>();
    design.Register<ModelImage>();

    design.Animated.Add<ModelView>("look", &ModelView::Look, &ModelView::SetLook);
    design.Animated.Add<ModelView>("tint", &ModelView::Tint, &ModelView::SetTint);
    design.Animated.Add<ModelView>("opacity", &ModelView::Opacity, &ModelView::SetOpacity);
    design.Animated.Add<ModelView>("clipShare", &ModelView::ClipShare, &ModelView::SetClipShare);
    design.Animated.Add<Camera>("fieldOfView", &Camera::FieldOfView);
}

}
