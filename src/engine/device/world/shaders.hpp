#pragma once

// The texts of the world's shaders. Light is worked out once for each vertex, as it looks in the sun and in the shade;
// a pixel only chooses between the two.
namespace engine::shaders {

extern const char* const Common;  // comes before each of the others
extern const char *const ModelVertex, *const ShadowVertex, *const GroundVertex, *const ScreenVertex;
extern const char *const FigureShadowVertex, *const MistVertex, *const PuffVertex, *const RingVertex;
extern const char *const RibbonVertexShader, *const RibbonPixel;
extern const char *const SolidPixel, *const MistPixel, *const LyingPixel, *const FigureShadowPixel, *const NoPixel;
extern const char *const PaintPixel, *const GroundPixel, *const WaterPixel;
extern const char *const PuffPixel, *const RingPixel, *const BlurPixel, *const GradePixel;

}
