#pragma once

// The sources of the world's shaders. The vertex shaders calculate each colour in the sun and in the shade; the pixel
// shaders choose between the two.
namespace engine::shaders {

extern const char* const Common;  // comes before each of the others
extern const char *const ModelVertex, *const ShadowVertex, *const GroundVertex, *const ScreenVertex;
extern const char *const FigureShadowVertex, *const MistVertex, *const PuffVertex, *const RingVertex;
extern const char *const RibbonVertexShader, *const RibbonPixel;
extern const char *const SolidPixel, *const MistPixel, *const LyingPixel, *const FigureShadowPixel, *const NoPixel;
extern const char *const PaintPixel, *const GroundPixel, *const WaterPixel;
extern const char *const PuffPixel, *const RingPixel, *const BlurPixel, *const GradePixel;

}
