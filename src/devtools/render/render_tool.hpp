#pragma once
#include "engine/core/world.hpp"
#include "engine/scenery/scenery.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/rect.hpp"

namespace engine {
class Files;
class Photographer;
}

enum class TextureFormat { RGB24, RGBA32 };  // the first has no opacity: what is clear is black
BOOST_DESCRIBE_ENUM(TextureFormat, RGB24, RGBA32)

// Takes a model's picture with a camera and a sun that do not depend on its size, so that a series shares one scale.
class ObjectToTextureRenderer : public engine::Component {
public:
    void Construct(engine::Photographer& photographer, const engine::ModelLibrary& models);
    engine::Pixels Render(const engine::ModelName& model) const;

private:
    glm::vec3 cameraPosition{-1, 1, 1}, lightPosition{0, 1, 0}, renderScale{1};  // metres from the model's foot
    int textureSize = 128;
    TextureFormat textureFormat = TextureFormat::RGB24;

    engine::Photographer* _photographer = nullptr;
    const engine::ModelLibrary* _models = nullptr;
    DESCRIBE(ObjectToTextureRenderer, (cameraPosition, lightPosition, renderScale, textureSize, textureFormat))
};

// Writes the pictures of a series into numbered files of the game's folder, and shows them.
class RenderAndSave : public engine::Component {
public:
    void Construct(const engine::Files& files) { _files = &files; }
    void Convert(const std::vector<engine::ModelName>& models);

private:
    void OnStart() override { Convert(objects); }

    engine::Ref<ObjectToTextureRenderer> textureRenderer;
    std::string directory, filePrefix;
    std::vector<engine::ModelName> objects;
    engine::Ref<engine::Label> _report;
    engine::Ref<engine::Rect> _shelf;
    engine::Template<engine::Node> _pictures;

    const engine::Files* _files = nullptr;
    DESCRIBE(RenderAndSave, (textureRenderer, directory, filePrefix, objects, _report, _shelf, _pictures))
};
