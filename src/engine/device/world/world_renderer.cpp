#include "world_renderer.hpp"

#include <epoxy/gl.h>

#include <chrono>
#include <ctime>
#include <thread>

namespace engine {

using glm::ivec2, glm::vec2;

// The first drawing into the window after a swap may wait until the screen no longer needs that part of memory. That is
// no work, so the window is cleared before the clock starts.
static QualityChooser::Time timeOf(auto drawing) {
    using Clock = std::chrono::steady_clock;
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glFinish();
    const Clock::time_point start = Clock::now();
    const std::clock_t processorsAtStart = std::clock();
    drawing();
    glFinish();
    return {std::chrono::duration<float, std::milli>(Clock::now() - start).count(),
            (std::clock() - processorsAtStart) * 1000.f / CLOCKS_PER_SEC, float(std::thread::hardware_concurrency())};
}

WorldRenderer::WorldRenderer(QualityChooser chooser) : _chooser(std::move(chooser)), _pipeline(Chosen()) {}

void WorldRenderer::DrawNothing() {
    constexpr int PicturesBeforeRelease = 600;
    if (++_picturesWithoutWorld == PicturesBeforeRelease) _world.reset();
    LeaveToInterface();
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void WorldRenderer::prepareFor(const Stage& stage) {
    _picturesWithoutWorld = 0;
    const bool fits = _world && _world->Layout().Fit(stage) && Chosen().Detail == _pipeline.MadeFor().Detail;
    _pipeline.Change(Chosen());
    if (fits) return;
    _world.emplace(stage, _pipeline);
    _last = {.Seconds = stage.Seconds};
    _windSeconds = 0;
}

void WorldRenderer::Draw(const Stage& stage, ivec2 screen, const Area& seen) {
    prepareFor(stage);
    _seen = seen;
    const ivec2 size = glm::max(ivec2(vec2(screen) * Chosen().Scale), 1);
    const Last before = std::exchange(_last, {stage.ToPicture(float(size.x) / size.y), size, stage.Seconds});
    const bool cameraRests = before.ToPicture == _last.ToPicture && before.Size == size;
    const bool hasChanged = _world->Follow(stage, size);
    if (_world->Paint(stage, size, cameraRests) || hasChanged || !cameraRests) _isKept = false;

    if (cameraRests && Chosen().IsWithoutGpu) {
        drawOnKept(stage, screen);
    } else {
        _windSeconds += stage.Seconds - before.Seconds;
        const bool isSmooth = !Chosen().IsLight() || cameraRests || Chosen().IsForShots;
        const auto drawing = [&] { drawAnew(stage, (isSmooth ? _smooth : _plain), screen); };
        if (_chooser.WantsTime()) _chooser.Note(timeOf(drawing));
        else drawing();
    }
    LeaveToInterface();
}

RenderView WorldRenderer::viewOf(const Stage& stage) const {
    RenderView view(stage, _last.ToPicture);
    view.Seconds = stage.Seconds;
    view.WindSeconds = _windSeconds;
    view.CloudShadow = stage.CloudShadow;
    view.DeepWater *= glm::vec4(stage.WaterTint, 1);
    view.FogRange = vec2(stage.FogStart, stage.FogLength) * glm::distance(stage.Eye, stage.LookAt);
    view.PixelSize = 1.f / vec2(_last.Size);
    _world->LendShadows(view);
    return view;
}

void WorldRenderer::drawAnew(const Stage& stage, Target& target, ivec2 screen) {
    drawStanding(stage, target);
    drawMoving(stage, target);
    if (&target != &_plain) target.CopyTo(_plain, Target::With::Colour);
    _finish.Draw(_plain, screen, _seen, _pipeline);
}

void WorldRenderer::drawOnKept(const Stage& stage, ivec2 screen) {
    if (!std::exchange(_isKept, true)) {
        drawStanding(stage, _smooth);
        _smooth.CopyTo(_kept, Target::With::Depth);
    }
    _kept.CopyTo(_plain, Target::With::Depth);
    drawMoving(stage, _plain);
    _finish.Draw(_plain, screen, _seen, _pipeline);
}

// In a very wide window, the land ends before the upper corners of the picture. Tells the colour with which it goes on.
static glm::vec3 colourBeyond(const Land& land, const glm::mat4& toPicture) {
    const glm::vec3 meadow(0.50f, 0.67f, 0.27f), sea(0.53f, 0.74f, 0.82f);
    const glm::mat4 fromPicture = glm::inverse(toPicture);
    const auto inCorner = [&](float depth) {
        const glm::vec4 place = fromPicture * glm::vec4(-1, 1, depth, 1);
        return glm::vec3(place) / place.w;
    };
    const glm::vec3 near = inCorner(-1), far = inCorner(1);
    const glm::vec3 ground = far.y < 0 ? glm::mix(near, far, near.y / (near.y - far.y)) : far;
    return land.ToWater(glm::clamp(FromAbove(ground), land.Min, land.Max)) < 0 ? sea : meadow;
}

void WorldRenderer::drawStanding(const Stage& stage, Target& target) {
    target.Sized(_last.Size).Enter();
    _pipeline.Set(viewOf(stage));
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
    const glm::vec3 beyond = colourBeyond(stage.Ground, _last.ToPicture);
    glClearColor(beyond.r, beyond.g, beyond.b, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    _world->Draw(Sight(_last.ToPicture));
}

void WorldRenderer::drawMoving(const Stage& stage, const Target& target) {
    const Cut cut(_seen, target.Size());
    const RenderView view = viewOf(stage);
    _pipeline.Set(view);
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
    _world->DrawWater();
    const Figures figures(stage, _world->Layout(), Sight(view.ToPicture));
    figures.DrawSolid(view, _pipeline, _world->Models(), &target == &_plain ? &_flatShadows : nullptr);

    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
    glDepthMask(false);
    _ribbons.Draw(stage, _pipeline);
    _smokeAndRings.Draw(stage, _pipeline);
    figures.DrawMist(_world->Models());
    glDepthMask(true);
    for (const GLenum test : {GL_BLEND, GL_DEPTH_TEST, GL_CULL_FACE}) glDisable(test);
}

}
