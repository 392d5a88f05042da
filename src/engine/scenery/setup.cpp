#include "setup.hpp"

#include <filesystem>

#include "camera.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/records/files.hpp"
#include "land_areas.hpp"
#include "planting.hpp"
#include "ribbons.hpp"
#include "terrain.hpp"
#include "views.hpp"

namespace engine {

void Read(Reader& reader, const Value& value, ModelTint& target) {
    ReadText(reader, value, target.Name);
    if (!ColourOf(value.Text)) reader.ExpectKnown(value, typeid(ModelTint));
}

void KnowModels(Design& design, const std::string& folder) {
    const std::string palette = "palette";
    for (const auto& file : std::filesystem::directory_iterator(folder))
        if (file.path().extension() == ".json" && file.path().stem() != palette)
            design.Know<Model>({file.path().stem()});
    design.Know<ModelTint>(KeysOf(ParseValue(ReadFile(folder + "/" + palette + ".json"), palette).Parts));
}

void scenery::Bind(Container& context) {
    context.Single<ModelLibrary>();
    context.Single<Scenery>();
}

void scenery::Register(Design& design) {
    design.Register<ModelView, ModelEffect, SelectionRing, Daylight, Camera, BoxCollider, SphereCollider,
                    GroundCollider>();
    design.Register<Terrain, Road, River, Route, Plot, Deck, Scatter, PlantedRow>();
    design.Register<Sea, Island, GroundTint>();
    design.RegisterForDevelopment<Mound>();
    design.Register<MeshView, LineView>();

    design.Animated.Add<ModelView>("look", &ModelView::Look, &ModelView::SetLook);
    design.Animated.Add<ModelView>("tint", &ModelView::Tint, &ModelView::SetTint);
    design.Animated.Add<ModelView>("opacity", &ModelView::Opacity, &ModelView::SetOpacity);
    design.Animated.Add<ModelView>("clipShare", &ModelView::ClipShare, &ModelView::SetClipShare);
    design.Animated.Add<Daylight>("waterTint", &Daylight::WaterTint);
    design.Animated.Add<Camera>("fieldOfView", &Camera::FieldOfView);
}

}
