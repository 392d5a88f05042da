#pragma once
#include <array>
#include <optional>

#include "engine/device/gl_objects.hpp"
#include "engine/drawing/quality.hpp"
#include "engine/scenery/stage.hpp"

namespace engine {

enum class Program {
    Solid,
    Mist,
    FigureShadow,
    Shadow,
    Lying,
    Paint,
    Ground,
    Water,
    Puff,
    Ring,
    Ribbon,
    Blur,
    Grade,
    Count
};
enum class Slot { GroundPicture, Noise, Survey, Source, Bloom, ShadowMap };  // where the shaders find their textures

// What all shaders need to know of the camera and the weather, in the layout that they read.
struct RenderView {
    RenderView(const Stage& stage, const glm::mat4& toPicture);  // without fog

    glm::mat4 ToPicture;
    glm::vec3 Eye;
    float Seconds = 0;
    glm::vec3 ToSun;
    float WindSeconds = 0;  // moves leaves and the shadows of clouds
    glm::vec3 FogColour;
    float CloudShadow = 0;
    glm::vec2 FogRange{1e9f, 1};  // start and length
    glm::vec2 PixelSize{0};
    glm::vec2 ShadowScale{0}, ShadowShift{0};
    glm::vec4 SharpShadows{0};
    glm::vec4 SunColour, SkyTint, ShallowWater, DeepWater;
    glm::vec3 RoadTint;
    float Mottling;
};

// The shaders of the world at one quality, and the calls that set them to work.
class Pipeline {
public:
    static constexpr int PuffsOfChimney = 9;

    explicit Pipeline(const Quality& quality);
    const Quality& MadeFor() const { return _quality; }
    void Change(const Quality& quality);

    void Set(const RenderView& view);
    void Use(Program program);
    void Set(const char* uniform, const glm::vec4& value) const;
    void Draw(std::uint32_t firstIndex, std::uint32_t indices, int copies = 1);

private:
    Quality _quality;
    std::array<std::optional<GlProgram>, std::size_t(Program::Count)> _programs;  // made when first used
    unsigned _used = 0;
    GlBuffer _view;
    GlTexture _noise;
    std::size_t _waitingTriangles = 0;
};

enum class Mipmaps { None, Some };
// Also binds it to the slot.
GlTexture MakeTexture(Slot slot, unsigned format, glm::ivec2 size, Mipmaps mipmaps = Mipmaps::None);
void Bind(Slot slot, unsigned texture);

}
