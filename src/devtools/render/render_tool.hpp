#pragma once
#include "engine/core/world.hpp"
#include "engine/scenery/scenery.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/rect.hpp"

namespace engine {
class Files;
class Photographer;
}

enum class TextureFormat { RGB24, RGBA32 };  // RGB24 has no opacity, so transparent pixels become black
BOOST_DESCRIBE_ENUM(TextureFormat, RGB24, RGBA32)

// Renders a picture of a model. Camera and light do not depend on the size of the model, so that all pictures of a
// series have the same scale.
class ObjectToTextureRenderer : public engine::Component {
public:
    void Construct(engine::Photographer& photographer, const engine::ModelLibrary& models);
    engine::Pixels Render(const engine::ModelName& model) const;

private:
    // In metres, relative to the lowest point of the model.
    glm::vec3 cameraPosition{-1, 1, 1}, lightPosition{0, 1, 0}, renderScale{1};
    int textureSize = 128;
    TextureFormat textureFormat = TextureFormat::RGB24;

    engine::Photographer* _photographer = nullptr;
    const engine::ModelLibrary* _models = nullptr;
    DESCRIBE(ObjectToTextureRenderer, (cameraPosition, lightPosition, renderScale, textureSize, textureFormat))
};

// Saves the pictures of a series as numbered files in the game's folder, and all of them, smaller, as one sheet. It
// also shows them.
class RenderAndSave : public engine::Component {
public:
    void Construct(const engine::Files& files) { _files = &files; }
    void Convert(const std::vector<engine::ModelName>& models);

private:
    void OnStart() override { Convert(objects); }
    void save(const engine::Pixels& picture, const std::string& name);
    engine::Pixels sheetOf(const std::vector<engine::Pixels>& pictures) const;

    engine::Ref<ObjectToTextureRenderer> textureRenderer;
    std::string directory, filePrefix;
    std::vector<engine::ModelName> objects;
    int _sheetColumns = 3, _sheetCell = 96;  // the pixels of a picture's side
    bool _isSheetSmooth = true;              // false keeps the hard edges of pixel art
    engine::Ref<engine::Label> _report;
    engine::Ref<engine::Rect> _shelf;
    engine::Template<engine::Node> _pictures;

    const engine::Files* _files = nullptr;
    DESCRIBE(RenderAndSave, (textureRenderer, directory, filePrefix, objects, _sheetColumns, _sheetCell, _isSheetSmooth,
                             _report, _shelf, _pictures))
};
