#include "pipeline.hpp"

#include <epoxy/gl.h>

#include "engine/core/shape_random.hpp"
#include "engine/drawing/ground.hpp"
#include "shaders.hpp"

namespace engine {

using glm::vec2;

static const glm::vec3 AfternoonSun = glm::vec3(1, 0.82f, 0.54f) * 1.48f;

RenderView::RenderView(const Stage& stage, const glm::mat4& toPicture)
    : ToPicture(toPicture),
      Eye(stage.Eye),
      ToSun(stage.ToSun),
      FogColour(stage.FogColour),
      SunColour(AfternoonSun * stage.SunTint, 0),
      SkyTint(stage.SkyTint, 0),
      ShallowWater(stage.Ground.Colours.ShallowWater, 0),
      DeepWater(stage.Ground.Colours.DeepWater, 0),
      RoadTint(stage.Ground.Colours.RoadTint),
      Mottling(stage.Ground.Colours.Mottling) {}

void Bind(Slot slot, unsigned texture) {
    glActiveTexture(GL_TEXTURE0 + int(slot));
    glBindTexture(GL_TEXTURE_2D, texture);
}

GlTexture MakeTexture(Slot slot, unsigned format, glm::ivec2 size, Mipmaps mipmaps) {
    const bool hasMipmaps = mipmaps == Mipmaps::Some;
    GlTexture texture;
    Bind(slot, texture);
    glTexStorage2D(GL_TEXTURE_2D, hasMipmaps ? 4 : 1, format, size.x, size.y);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasMipmaps ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, wrap, slot == Slot::Noise ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    return texture;
}

// Soft blots of four sizes that repeat without a seam, different in each of the four channels.
static GlTexture makeNoise() {
    constexpr int Side = 256, Grid = 64;
    ShapeRandom random(99);
    std::vector<float> corners(4 * Grid * Grid);
    for (float& corner : corners) corner = random.Next();
    std::vector<std::uint8_t> bytes(Side * Side * 4);
    for (int i = 0; i < Side * Side * 4; ++i) {
        float sum = 0;
        for (int octave = 0; octave < 4; ++octave) {
            const int cells = 8 << octave;
            const vec2 at = vec2(i / 4 % Side, i / 4 / Side) * float(cells) / float(Side);
            const vec2 share = glm::smoothstep(0.f, 1.f, glm::fract(at));
            const auto corner = [&](int right, int up) {
                const int x = (int(at.x) + right) % cells + octave * 13, y = (int(at.y) + up) % cells * 37;
                return corners[(i % 4 * Grid + y % Grid) * Grid + x % Grid];
            };
            sum += 0.55f / (1 << octave) *
                   glm::mix(glm::mix(corner(0, 0), corner(1, 0), share.x),
                            glm::mix(corner(0, 1), corner(1, 1), share.x), share.y);
        }
        bytes[i] = glm::clamp((sum / 1.03f - 0.5f) * 1.35f + 0.5f, 0.f, 1.f) * 255;
    }
    GlTexture noise = MakeTexture(Slot::Noise, GL_RGBA8, {Side, Side}, Mipmaps::Some);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Side, Side, GL_RGBA, GL_UNSIGNED_BYTE, bytes.data());
    glGenerateMipmap(GL_TEXTURE_2D);
    return noise;
}

static GlProgram make(Program program, const Quality& quality) {
    using namespace shaders;
    const struct {
        const char *name, *vertex, *pixel;
    } texts[] = {{"solid", ModelVertex, SolidPixel},
                 {"mist", MistVertex, MistPixel},
                 {"shadow of a figure", FigureShadowVertex, FigureShadowPixel},
                 {"shadow", ShadowVertex, NoPixel},
                 {"lying", ModelVertex, LyingPixel},
                 {"paint", GroundVertex, PaintPixel},
                 {"ground", GroundVertex, GroundPixel},
                 {"water", GroundVertex, WaterPixel},
                 {"puff", PuffVertex, PuffPixel},
                 {"ring", RingVertex, RingPixel},
                 {"ribbon", RibbonVertexShader, RibbonPixel},
                 {"blur", ScreenVertex, BlurPixel},
                 {"grade", ScreenVertex, GradePixel}};
    const auto& [name, vertex, pixel] = texts[int(program)];
    std::string head = "#define SURVEY_SIDE " + std::to_string(Survey::Side) + ".\n#define PUFFS " +
                       std::to_string(Pipeline::PuffsOfChimney) + "\n";
    // LIGHT stays undefined, because the picture of the ground is graded later, when it is drawn.
    if (program == Program::Lying) head += "#define LYING\n";
    else if (quality.IsLight()) head += "#define LIGHT\n";
    GlProgram made = MakeProgram(name, head + "#define VERTEX\n" + Common + vertex, head + Common + pixel);
    glUseProgram(made);
    int slot = 0;
    for (const char* texture : {"groundPicture", "noise", "survey", "source", "bloom", "shadowMap"})
        glUniform1i(glGetUniformLocation(made, texture), slot++);
    return made;
}

Pipeline::Pipeline(const Quality& quality) : _quality(quality), _noise(makeNoise()) {}

void Pipeline::Change(const Quality& quality) {
    if (quality.Detail != _quality.Detail) _programs = {};
    _quality = quality;
}

void Pipeline::Set(const RenderView& view) {
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, _view);
    glBufferData(GL_UNIFORM_BUFFER, sizeof view, &view, GL_STREAM_DRAW);
    Bind(Slot::Noise, _noise);
}

void Pipeline::Use(Program program) {
    std::optional<GlProgram>& made = _programs[int(program)];
    if (!made) made = make(program, _quality);
    glUseProgram(_used = *made);
}

void Pipeline::Set(const char* uniform, const glm::vec4& value) const {
    glUniform4fv(glGetUniformLocation(_used, uniform), 1, &value.x);
}

void Pipeline::Draw(std::uint32_t firstIndex, std::uint32_t indices, int copies) {
    // Triangles after which OpenGL is told to begin, so that other processors draw while this one prepares more.
    constexpr std::size_t EnoughToBegin = 10'000;
    if (indices == 0) return;
    glDrawElementsInstanced(GL_TRIANGLES, indices, GL_UNSIGNED_INT,
                            reinterpret_cast<void*>(firstIndex * sizeof(GLuint)), copies);
    _waitingTriangles += indices / 3 * copies;
    if (!_quality.IsWithoutGpu || _waitingTriangles < EnoughToBegin) return;
    glFlush();
    _waitingTriangles = 0;
}

}
