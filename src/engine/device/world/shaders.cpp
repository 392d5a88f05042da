#include "shaders.hpp"

namespace engine::shaders {

// LIGHT is defined at light quality. Colours are linear until tone() has made them fit for the screen.
const char* const Common = R"(
precision highp float;
precision highp sampler2DShadow;

layout(std140) uniform View {  // same layout as RenderView in pipeline.hpp
    mat4 toPicture;
    vec3 eye;       float seconds;
    vec3 toSun;     float windSeconds;
    vec3 fogColour; float cloudShadow;
    vec2 fogRange;  vec2 pixelSize;
    vec2 shadowScale, shadowShift;
    float sharpShadows;
    vec3 sunColour, skyTint, shallowWater, deepWater;
    vec3 roadTint;  float mottling;
};
uniform sampler2DShadow shadowMap;
uniform sampler2D groundPicture, noise, survey, source, bloom;

const vec3 Up = vec3(0., 1., 0.);
const vec3 Sky = vec3(.50, .60, 1.) * .56, Horizon = vec3(1., .80, .84) * .46, Earth = vec3(.70, .58, .36) * .34;
const vec3 Crevice = vec3(.30, .17, .20);  // reddish: grey would look dirty
const float OffSurface = .06;              // so that nothing lies in its own shadow
// The alpha of all that is solid says how much of its light the shadow of a figure would take.
const float FigureShade = .42;

float saturate(float value) { return clamp(value, 0., 1.); }

vec3 ambient(vec3 normal) {
    return mix(mix(Horizon, Earth, saturate(-normal.y)), Sky, saturate(normal.y * .75 + .25)) * skyTint;
}
vec3 skyIn(float openness) { return mix(Crevice, vec3(1.), openness); }
float sunIn(float openness) { return mix(.55, 1., openness); }
vec3 mistLight(vec3 normal) { return sunColour * (.45 + .35 * dot(normal, toSun)) + ambient(normal) * .75; }

float sunThroughClouds(vec3 place) {
    float clearness = textureLod(noise, place.xz * .0125 + vec2(.31, .12) + windSeconds * .002, 0.).b;
    return mix(1., smoothstep(.30, .52, clearness), cloudShadow);
}

vec4 fogAt(vec3 place) {  // rgb: the light that fog adds; a: the share of the place's own light that gets through
    const vec3 NearSun = vec3(1., .84, .60);
    vec3 way = place - eye;
    float far = length(way), fog = .6 * (1. - exp(-max(far - fogRange.x, 0.) / fogRange.y));
    return vec4(mix(fogColour, NearSun, saturate(dot(way / far, toSun) * .8 + .6)) * fog, 1. - fog);
}

vec3 onShadowMap(vec3 place) {  // same calculation as in shadow_map.cpp
    const float Top = 40., Bottom = -8.;
    vec2 fallen = place.xz - toSun.xz / toSun.y * place.y;
    vec2 squeezed = fallen * inversesqrt(fallen * fallen + sharpShadows * sharpShadows);
    return vec3(squeezed * shadowScale + shadowShift, (Top - place.y) / (Top - Bottom));
}
float sunlight(vec3 onMap) {
#ifdef LIGHT
    return texture(shadowMap, onMap);
#else
    vec2 texel = 1. / vec2(textureSize(shadowMap, 0));
    vec3 one = vec3(vec2(1., .4) * texel, 0.), other = vec3(vec2(-.4, 1.) * texel, 0.);
    return (texture(shadowMap, onMap + one) + texture(shadowMap, onMap - one) +
            texture(shadowMap, onMap + other) + texture(shadowMap, onMap - other)) * .25;
#endif
}
float softSunlight(vec3 onMap) {  // slower and smoother, for the ground, which is painted once
    vec2 apart = 1.25 / vec2(textureSize(shadowMap, 0));
    float sum = 0.;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            sum += texture(shadowMap, onMap + vec3(vec2(x, y) * apart, 0.)) * float((2 - abs(x)) * (2 - abs(y)));
    return sum / 16.;
}

vec3 tone(vec3 light) {  // a soft shoulder, then the power 1 / 2.2 made of roots
    light *= inversesqrt(sqrt(1. + light * light * light * light));
    vec3 root = sqrt(light);
    return root * 1.005 + sqrt(root) * .071 - light * .078;
}
vec3 grade(vec3 colour, vec2 onScreen) {
    const vec3 WarmLights = vec3(.05, .015, -.05), CornerGlow = vec3(.09, .055, 0.), Vignette = vec3(.34, .40, .30);
    const float Saturation = 1.08, Contrast = .22;
    float luma = dot(colour, vec3(.3, .59, .11));
    colour = mix(vec3(luma), colour, Saturation) + (luma - .45) * WarmLights;
    colour = mix(colour, colour * colour * (3. - 2. * colour), Contrast);
    colour += (1. - colour) * CornerGlow * (1. - smoothstep(0., 1., length((onScreen - vec2(0., 1.)) * vec2(1., .9))));
    return colour * (1. - dot(onScreen - .5, onScreen - .5) * Vignette);
}
vec3 finished(vec3 colour, vec2 onScreen) {
#ifdef LIGHT
    // Without the last pass there is no bloom. Slightly warmer colours replace it.
    return grade(colour * vec3(1.045, 1.015, 1.), onScreen);
#else
    return colour;
#endif
}
vec3 shown(vec3 light, vec4 fog, vec2 onScreen) { return finished(tone(light * fog.a + fog.rgb), onScreen); }

#ifdef VERTEX
layout(location = 0) in vec4 vertexPlace;   // as in MeshVertex
layout(location = 1) in vec4 vertexNormal;
layout(location = 2) in vec4 vertexColour;
layout(location = 3) in vec4 toX;           // the rows of the matrix that places the mesh
layout(location = 4) in vec4 toY;
layout(location = 5) in vec4 toZ;
layout(location = 6) in vec4 tint;
const int Metal = 1, Gloss = 2, Glow = 3, Leaf = 4, Tinted = 5;  // as in Surface
vec3 placed(vec4 own) { return vec3(dot(toX, own), dot(toY, own), dot(toZ, own)); }
#else
out vec4 pixel;
#endif
)";

const char* const ModelVertex = R"(
out vec3 inShade, inSun, onMap;

vec3 mirrored(vec3 way) {  // the surroundings that a surface mirrors: dark land, bright horizon, zenith half as bright
    return mix(vec3(.20, .12, .14), vec3(1.05, .96, .86), smoothstep(-.25, .35, way.y)) * mix(1., .5, smoothstep(.40, .95, way.y));
}
void main() {
    vec3 place = placed(vec4(vertexPlace.xyz, 1.)), normal = normalize(placed(vec4(vertexNormal.xyz, 0.)));
    place.xz += vertexPlace.w / 2048. * .02 * sin(windSeconds * 1.7 + place.x + place.z * .7 + vec2(0., 1.5));
#ifdef LYING
    // Things in the flat picture lean back, so that they seem to stand upright when the camera sees it.
    gl_Position = toPicture * vec4(place - eye / eye.y * (place.y - toY.w), 1.);
#else
    gl_Position = toPicture * vec4(place, 1.);
#endif
    onMap = onShadowMap(place + normal * OffSurface);

    int surface = int(vertexNormal.w);
    float metal = float(surface == Metal), gloss = metal * .8 + float(surface == Gloss) * .7;
    float wrap = float(surface == Leaf) * .35, openness = vertexColour.a;
    vec3 colour = vertexColour.rgb * vertexColour.rgb * (surface == Tinted ? tint.rgb : vec3(1.));
    vec3 dull = colour * (1. - metal * .62), mirror = mix(vec3(1.), colour, metal);

    vec3 toEye = normalize(eye - place), reflected = reflect(-toEye, normal);
    float sunny = dot(normal, toSun), edge = 1. - saturate(dot(normal, toEye)), shine = saturate(dot(reflected, toSun));
    edge *= edge;
    for (int i = 0; i < 5; i++) shine *= shine;
    float sheen = mix(.04 + edge * edge * .25, .95, metal) * (.70 + .5 * saturate(sunny)) * openness;
    vec3 shade = dull * ambient(normal) * skyIn(openness) + mirror * mirrored(reflected) * sheen;
    vec3 sun = sunColour * (dull * saturate((sunny + wrap) / (1. + wrap)) * sunIn(openness) +
                      mirror * shine * gloss * .6 * step(0., sunny));
    if (surface == Glow) {
        shade = colour * 1.5;
        sun = vec3(0.);
    }

    vec4 fog = fogAt(place);
    vec2 onScreen = gl_Position.xy / gl_Position.w * .5 + .5;
    inShade = shown(shade, fog, onScreen);
    inSun = shown(shade + sun * sunThroughClouds(place), fog, onScreen);
})";

const char* const ShadowVertex = R"(
void main() { gl_Position = vec4(onShadowMap(placed(vec4(vertexPlace.xyz, 1.))) * 2. - 1., 1.); })";

const char* const NoPixel = "void main() {}";

const char* const SolidPixel = R"(
in vec3 inShade, inSun, onMap;
void main() {
    float sun = sunlight(onMap);
    pixel = vec4(mix(inShade, inSun, sun), sun * FigureShade);
})";

// Clouds and dust are thin at their edges.
const char* const MistVertex = R"(
out vec3 inShade;
out vec2 mist;  // how straight the surface faces the camera, and its opacity
void main() {
    vec3 place = placed(vec4(vertexPlace.xyz, 1.)), normal = normalize(placed(vec4(vertexNormal.xyz, 0.)));
    gl_Position = toPicture * vec4(place, 1.);
    vec3 colour = vertexColour.rgb * vertexColour.rgb * (int(vertexNormal.w) == Tinted ? tint.rgb : vec3(1.));
    inShade = shown(colour * mistLight(normal), fogAt(place), gl_Position.xy / gl_Position.w * .5 + .5);
    mist = vec2(dot(normal, normalize(eye - place)), tint.a);
})";

const char* const MistPixel = R"(
in vec3 inShade;
in vec2 mist;
void main() { pixel = vec4(inShade, mist.y * smoothstep(.05, .85, mist.x)); })";

const char* const FigureShadowVertex =
    "void main() { gl_Position = toPicture * vec4(placed(vec4(vertexPlace.xyz, 1.)), 1.); }";

const char* const FigureShadowPixel = "void main() { pixel = vec4(.05, .08, .28, .70); }";

// Stones and tufts in the picture of the ground: their colour, lighter or darker by how they are turned.
const char* const LyingPixel = R"(
in vec3 inShade, inSun, onMap;
void main() {
    float sun = softSunlight(onMap);
    vec3 light = pow(mix(inShade, inSun, sun), vec3(2.2));
    pixel = vec4(sqrt(light / (sunColour * toSun.y * sun + ambient(Up))), sun);
})";

const char* const GroundVertex = R"(
uniform vec4 area;  // xy: the corner of the patch with the least coordinates; zw: its size
out vec3 place, normal, grass, fromSun, fromSky, onMap;
out vec4 fog;
out vec2 onPatch, onSurvey;
void main() {
    place = placed(vec4(vertexPlace.xyz, 1.));
    normal = normalize(vertexNormal.xyz);
    gl_Position = toPicture * vec4(place, 1.);
    onMap = onShadowMap(place + normal * OffSurface);
    onPatch = (place.xz - area.xy) / area.zw;
    onSurvey = (onPatch * (SURVEY_SIDE - 1.) + .5) / SURVEY_SIDE;
    grass = vertexColour.rgb * vertexColour.rgb;
    fromSun = sunColour * max(dot(normal, toSun), 0.) * sunThroughClouds(place);
    fromSky = ambient(normal);
    fog = fogAt(place);
})";

// Paints the picture of the ground once: the root of its colour without light, and how much sun gets there.
const char* const PaintPixel = R"(
in vec3 place, normal, grass, fromSun, fromSky;
in vec2 onSurvey;
const vec3 CoolGrass = vec3(.70, .86, .84), DryGrass = vec3(1.30, 1.14, .90);  // factors for the colour of the grass
const vec3 Lawn = vec3(1.42, 1.22, .86), Verge = vec3(.62, .62, .55);
const vec3 DarkSand = vec3(.72, .50, .25), LightSand = vec3(.84, .63, .35);
const vec3 Beach = vec3(.80, .62, .40), Mud = vec3(.34, .30, .22);
void main() {
    vec4 here = texture(survey, onSurvey);
    vec4 broad = texture(noise, place.xz * .031), middling = texture(noise, place.xz * .17), fine = texture(noise, place.xz * .63);
    // Moves the edges a little, so that they look cut by hand.
    float ragged = (middling.r - .5) * .16 + (fine.g - .5) * .10;
    float intoRoad = here.r + ragged, intoPlot = here.g + ragged * .5, openness = here.b, intoBank = here.a + ragged + .45;

    float dryness = broad.r * .55 + middling.g * .45;
    vec3 colour = grass * mix(CoolGrass, vec3(1.), smoothstep(.38, .48, dryness));
    colour = mix(colour, grass * DryGrass, smoothstep(.53, .62, dryness) * .8) * (.94 + .12 * fine.r);
    colour = mix(colour, grass * Lawn * (.95 + .1 * fine.r), smoothstep(-.03, .03, intoPlot));
    colour = mix(grass, colour, mottling);
    colour *= mix(vec3(1.), Verge, smoothstep(-.26, -.02, intoRoad));
    vec3 sand = mix(DarkSand, LightSand, smoothstep(.30, .70, middling.g * .6 + fine.b * .4)) * roadTint;
    colour = mix(colour, sand * mix(.80, 1., smoothstep(0., .22, intoRoad)), smoothstep(-.02, .03, intoRoad));
    colour = mix(colour, mix(Beach, Mud, smoothstep(.35, .9, intoBank)) * roadTint, smoothstep(-.02, .08, intoBank));

    float sun = softSunlight(onShadowMap(place + normal * OffSurface));
    colour *= (fromSun * sun * sunIn(openness) + fromSky * skyIn(openness)) / (fromSun * sun + fromSky);
    pixel = vec4(sqrt(colour), sun);
})";

const char* const GroundPixel = R"(
in vec3 fromSun, fromSky;
in vec4 fog;
in vec2 onPatch;
void main() {
    const float Sharper = -1.;
    vec4 paint = texture(groundPicture, onPatch, Sharper);
    vec3 light = paint.rgb * paint.rgb * (fromSun * paint.a + fromSky);
    pixel = vec4(shown(light, fog, gl_FragCoord.xy * pixelSize), paint.a * FigureShade);
})";

const char* const WaterPixel = R"(
in vec3 place, onMap;
in vec4 fog;
in vec2 onSurvey;
const vec3 Deepest = vec3(1., .815, .955);  // factor for the colour of deep water
const vec3 MirroredSky = vec3(.75, .88, 1.), Foam = vec3(1.1, 1.12, 1.05);
float line(float away, float inner, float outer) { return 1. - smoothstep(inner, outer, abs(away)); }
void main() {
    float fromShore = texture(survey, onSurvey).a, sun = sunlight(onMap);
    vec4 ripple = texture(noise, place.xz * .23 - seconds * vec2(.013, .007));
#ifdef LIGHT
    vec4 swell = ripple.gbra;
#else
    vec4 swell = texture(noise, place.xz * .09 + seconds * vec2(.008, .011));
    sun *= sunThroughClouds(place);
#endif
    vec2 slope = (swell.rg + ripple.rg - 1.) * .35;
    vec3 normal = normalize(vec3(slope.x, 1., slope.y)), toEye = normalize(eye - place);

    vec3 light = mix(shallowWater, deepWater, smoothstep(-.1, 1.8, fromShore + swell.g - .5));
    light = mix(light, deepWater * Deepest, smoothstep(1.6, 3., fromShore) * .75) * (.55 + .75 * sun);
    float glint = smoothstep(.56, .70, (swell.r + ripple.g) * .5) * .20 * (1. - smoothstep(.8, 2.6, fromShore));
    float slant = 1. - saturate(dot(normal, toEye));
    light = mix(light, MirroredSky, slant * slant * slant * .6 + glint);

    float wavy = fromShore + (ripple.r - .5) * .35;
    float foam = line(wavy + .18, .02, .10) + .6 * line(wavy - .25 - .08 * sin(seconds), 0., .05) * step(.45, ripple.g);
    light = mix(light, Foam * (.5 + .6 * sun), saturate(foam) * .85);
#ifndef LIGHT
    light += sunColour * sun * pow(saturate(dot(reflect(-toEye, normal), toSun)), 90.) * .7;
#endif
    pixel = vec4(shown(light, fog, gl_FragCoord.xy * pixelSize), sun * .25);
})";

// Nine flat puffs for each chimney: they rise, grow, drift to the right and fade.
const char* const PuffVertex = R"(
out vec2 corner;
flat out float opacity;
void main() {
    float age = fract((float(gl_InstanceID % PUFFS) + .3) / float(PUFFS) + seconds * .22), size = vertexPlace.w;
    vec3 middle = vertexPlace.xyz + vec3(age * age * 2. + sin(age * 9.) * .1, .05 + age * 2.5, -age * .4) * size;
    mat4 rows = transpose(toPicture);
    corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2. - 1.;
    vec3 aside = normalize(rows[0].xyz) * corner.x + normalize(rows[1].xyz) * corner.y;
    gl_Position = toPicture * vec4(middle + aside * (.55 + 1.7 * age) * size * .42, 1.);
    opacity = .85 * (1. - age * age);
})";

const char* const PuffPixel = R"(
in vec2 corner;
flat in float opacity;
void addBall(vec2 middle, float radius, inout vec3 colour, inout float clear) {
    vec2 at = (corner - middle) / radius;
    float near = sqrt(max(1. - dot(at, at), 0.)), thickness = opacity * smoothstep(.05, .85, near);
    colour = mix(colour, tone(mistLight(vec3(at.x, at.y * .75 + near * .66, near * .75 - at.y * .66))), thickness);
    clear *= 1. - thickness;
}
void main() {
    vec3 colour = vec3(0.);
    float clear = 1.;
    addBall(vec2(0., 0.), .71, colour, clear);
    addBall(vec2(.52, .12), .48, colour, clear);
    addBall(vec2(-.43, .24), .52, colour, clear);
    pixel = vec4(finished(colour / max(1. - clear, .001), gl_FragCoord.xy * pixelSize), 1. - clear);
})";

const char* const RingVertex = R"(
out vec2 fromMiddle;
flat out float radius;
void main() {
    const float Glow = 1.8;  // metres that the glow reaches beyond the ring
    radius = vertexPlace.w;
    fromMiddle = (vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2. - 1.) * (radius + Glow);
    gl_Position = toPicture * vec4(vertexPlace.xyz + vec3(fromMiddle.x, OffSurface, -fromMiddle.y), 1.);
})";

// A bright line with a warm glow, and thin dashes that turn inside it.
const char* const RingPixel = R"(
in vec2 fromMiddle;
flat in float radius;
void main() {
    const float DashesInRadian = 12. / 6.28319;
    float outside = length(fromMiddle) - radius, angle = atan(fromMiddle.y, fromMiddle.x) + seconds * .3;
    float dash = smoothstep(.06, .12, abs(fract(angle * DashesInRadian) - .5));
    float line = max(1. - smoothstep(.06, .10, abs(outside)), (1. - smoothstep(.02, .05, abs(outside + .32))) * dash);
    vec3 colour = mix(vec3(1., .82, .30), vec3(1., .98, .88), line * .75);
    pixel = vec4(finished(colour, gl_FragCoord.xy * pixelSize), saturate(line + exp(-abs(outside) * 3.2) * .45));
})";

// The inputs of this shader are a place, the side of the line on which it is, and the colour.
const char* const RibbonVertexShader = R"(
out vec4 colour;
out float across;
void main() {
    gl_Position = toPicture * vec4(vertexPlace.xyz, 1.);
    across = vertexPlace.w;
    colour = vec4(finished(vertexNormal.rgb, gl_Position.xy / gl_Position.w * .5 + .5), vertexNormal.a);
})";

const char* const RibbonPixel = R"(
in vec4 colour;
in float across;
void main() { pixel = vec4(colour.rgb, colour.a * (1. - smoothstep(.35, 1., abs(across)))); })";

// One triangle that covers the screen.
const char* const ScreenVertex = R"(
out vec2 onScreen;
void main() {
    onScreen = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.;
    gl_Position = vec4(onScreen * 2. - 1., 0., 1.);
})";

const char* const BlurPixel = R"(
uniform vec4 blur;  // xy: the step between two samples; z: the brightness that is subtracted
in vec2 onScreen;
void main() {
    const float AllWeights = 3.8667;
    vec3 sum = vec3(0.);
    for (int i = -3; i <= 3; i++)
        sum += max(texture(source, onScreen + blur.xy * float(i)).rgb - blur.z, 0.) * exp(-float(i * i) / 5.);
    pixel = vec4(sum / AllWeights, 1.);
})";

// At light quality the colours were graded while drawing.
const char* const GradePixel = R"(
in vec2 onScreen;
void main() {
    vec3 colour = texture(source, onScreen).rgb;
#ifndef LIGHT
    const vec3 WarmBloom = vec3(1.25, 1.05, .75);
    colour = grade(colour + texture(bloom, onScreen).rgb * WarmBloom, onScreen);
#endif
    pixel = vec4(colour, 1.);
})";

}
