/*
 * Holds GLSL sources as strings that are joined into programs; they lack a version line, which
 * MakeProgram puts in front. The shared pieces must precede the code that uses them: solidVertex
 * needs passUniforms, modelInput and atmosphere, while skyFragment needs only atmosphere. Macros
 * such as SUNLIGHT and STILL_SHADOWS choose the variant, and both stages must get the same ones
 * because they decide which variables pass between them. For models, the vertex stage works out
 * the colour in shadow and what the sun would add, and the fragment stage scales that addition by
 * the shadow maps.
 */
#pragma once

// Shader sources. Models have no textures, and are lit at their vertices. With flat, bevelled surfaces this looks the
// same as lighting each pixel, and costs little. Only the shadows are found for each pixel.
//
// Lighting happens in linear colours. Stored colours have a gamma of 2, so they are squared first, and toneMapped()
// takes the root.
namespace engine::shaders {

// ---- flat meshes: screens, pictures in the world, particles

constexpr char flatVertex[] = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 textureCoordinates;
layout(location = 2) in vec4 colour;
layout(location = 3) in float glow;  // 1 = additive blending
uniform mat4 transform;
out vec2 uv;
out vec4 premultiplied;
void main() {
  uv = textureCoordinates;
  premultiplied = vec4(colour.rgb * colour.a, colour.a * (1. - glow));
  gl_Position = transform * vec4(position, 1.);
})";
// The texel is multiplied as a whole, alpha included, so the image should have premultiplied
// colours too. With blending of one and one minus source alpha, glow decides how much of the
// background stays. A white texel with the colour (1, .5, 0, .5) gives (.5, .25, 0, .5) at glow 0,
// which keeps half of the background. At glow 1 it gives (.5, .25, 0, 0), which keeps all of it
// and only adds light. Values between blend the two.
constexpr char flatFragment[] = R"(
uniform sampler2D image;
in vec2 uv;
in vec4 premultiplied;
out vec4 result;
void main() { result = texture(image, uv) * premultiplied; })";

// ---- parts of several shaders

// PassLight in graphics.h.
constexpr char passUniforms[] = R"(
layout(std140) uniform Pass {
  mat4 viewProjection, toStillShadows, toMovingShadows;  // from the world
  vec4 nearShadows, eye, sun, sunColour, sky, soil, horizon, zenith;
  vec4 lamps[4];
};
)";

// The vertices of ModelVertex, and the rows of DrawCall. Each instance has a row for its tint, one for its team's
// colour, and for each bone the three upper rows of its matrix.
constexpr char modelInput[] = R"(
layout(location = 0) in vec3 position;  // relative to the bone
layout(location = 1) in vec2 boneAndFlags;
layout(location = 2) in vec4 normal;
layout(location = 3) in vec4 colour;  // a: gloss
layout(std140) uniform Rows { vec4 rows[1024]; };
uniform int rowsPerInstance;
int firstRow() { return gl_InstanceID * rowsPerInstance; }
vec4 tint() { return rows[firstRow()]; }
// a: shade of the surroundings, 0 to 1, negative for scenery; 1 = unlit, 2 = baked light.
vec4 team() { return rows[firstRow() + 1]; }

// Baked light takes the place of the bone, the flags and normal.w.
#ifdef BAKED_LIGHT
bool hasBakedLight() { return true; }
#else
bool hasBakedLight() { return team().a > 1.5; }
#endif

vec3 toWorld(vec4 v) {
  int row = firstRow() + 2 + (hasBakedLight() ? 0 : int(boneAndFlags.x) * 3);
  return vec3(dot(rows[row], v), dot(rows[row + 1], v), dot(rows[row + 2], v));
}
)";

constexpr char atmosphere[] = R"(
// Filmic tone mapping: shadows are deep, and bright colours stay saturated.
vec3 toneMapped(vec3 linear) {
  vec3 c = sqrt(linear * (1.05 * linear + .02) / (linear * (1.02 * linear + .41) + .14));
  return mix(vec3(dot(c, vec3(.3, .55, .15))), c, 1.12);  // slightly more saturated
}
vec3 skyGradient(vec3 horizonColour, vec3 zenithColour, float height) {
  return mix(horizonColour, zenithColour, sqrt(clamp(height * 1.4, 0., 1.)));
}
// Brightness of the sky around the sun; cosine: of the angle to it.
float sunHalo(float cosine) {
  float halo = max(cosine, 0.);
  halo *= halo;
  halo *= halo;
  return halo * halo * .12 + halo * .05;
}
)";

// ---- solid and transparent models

constexpr char solidVertex[] = R"(
out vec3 shadedColour;
#ifdef SUNLIGHT
out vec3 addedBySun;  // the fragment shader only multiplies it by the shadow
#endif
#ifdef STILL_SHADOWS
out vec3 inStillShadows;
out vec2 inNearShadows;
#endif
#ifdef MOVING_SHADOWS
out vec3 inMovingShadows;
#endif
#ifdef TRANSPARENT
out float alpha;
#endif

// Lambert's law, a little softer because these lamps are flashes of some size.
vec3 reflectedLamp(int i, vec3 albedo, vec3 at, vec3 n) {
  vec3 toLamp = lamps[i].xyz - at;
  float reached = max(1. - dot(toLamp, toLamp) * lamps[i].w, 0.);
  return albedo * lamps[i + 1].rgb * reached * reached * (max(dot(n, normalize(toLamp)), 0.) + .25);
}

void main() {
  vec3 at = toWorld(vec4(position, 1.)), n = normalize(toWorld(vec4(normal.xyz, 0.)));
  vec3 toEye = eye.xyz - at;
  float eyeDistance = length(toEye);
  toEye /= eyeDistance;

  float isUnlit = float(team().a == 1.);
  float hasTeamColour = float(!hasBakedLight() && mod(boneAndFlags.y, 2.) == 1.);
  vec3 albedo = mix(mix(colour.rgb, team().rgb, hasTeamColour), vec3(1.), isUnlit) * tint().rgb;
  albedo *= albedo;

  // Blinn-Phong highlights of the sun, and reflections of the sky, which are strongest at grazing angles (Fresnel).
  float sunCosine = dot(n, sun.xyz);
#ifdef NO_GLOSS
  float highlight = 0., fresnel = 0., reflectivity = 0.;
  vec3 reflectedSky = vec3(0.);
#else
  float gloss = colour.a;
  vec3 halfway = normalize(toEye + sun.xyz);
  float highlight = sunCosine > 0. ? pow(max(dot(n, halfway), 0.), mix(8., 90., gloss)) * gloss * gloss * 2.2 : 0.;
  float fresnel = 1. - max(dot(n, toEye), 0.);
  fresnel *= fresnel * fresnel;
  vec3 reflected = reflect(-toEye, n);
  vec3 reflectedSky = skyGradient(horizon.rgb, zenith.rgb, reflected.y) * clamp(reflected.y * 6. + .6, 0., 1.);
  float reflectivity = gloss * gloss * gloss * (.12 + .88 * fresnel);
#endif

  // Light from all sides: baked into maps, for other models a mix of the sky's and the ground's (hemisphere lighting).
  // In shaded places, most of the light from above was reflected by the ground and has its colour.
  vec3 fromAbove = mix(sky.rgb, soil.rgb * soil.a, max(team().a, 0.) * 3.);
  vec3 ambient = mix(soil.rgb, fromAbove, n.y * .5 + .5) * (1. - abs(team().a));
  if (hasBakedLight()) {
    ambient = vec3(boneAndFlags / 255., normal.w);
    ambient *= ambient * 4.;
  }
  vec3 skylight = hasBakedLight() ? ambient : fromAbove * (1. - abs(team().a));
  vec3 shaded = albedo * ambient * (1. - reflectivity) + fresnel * skylight * .29 +
                reflectedSky * reflectivity * min(dot(skylight, vec3(1.2)), 1.);
  vec3 sunlit = albedo * max(sunCosine, 0.) * sunColour.rgb + highlight * sunColour.rgb * .5;
  for (int i = 0; i < 4 && lamps[i].w > 0.; i += 2) shaded += reflectedLamp(i, albedo, at, n);
  shaded = max(shaded, albedo * hasTeamColour * .45);  // team colours stay visible in the dark
  shaded = mix(shaded, albedo, isUnlit);

  // Exponential fog, as bright as the sky behind it. It begins at 8 metres.
  float clearness = exp(-max(eyeDistance - 8., 0.) * horizon.a);
  vec3 fog = horizon.rgb + sunColour.rgb * sunHalo(-dot(toEye, sun.xyz));
  shaded = mix(fog, shaded, clearness);
  shadedColour = toneMapped(shaded);
#ifdef SUNLIGHT
  addedBySun = toneMapped(shaded + sunlit * (1. - isUnlit) * clearness) - shadedColour;
#endif

  vec4 lifted = vec4(at + n * .045, 1.);  // so that surfaces don't cast shadows on themselves
#ifdef STILL_SHADOWS
  inStillShadows = (toStillShadows * lifted).xyz;
  inNearShadows = (inStillShadows.xy - nearShadows.xy) * nearShadows.z + .5;
#endif
#ifdef MOVING_SHADOWS
  inMovingShadows = (toMovingShadows * lifted).xyz;
#endif
#ifdef TRANSPARENT
  alpha = tint().a;
#endif
  gl_Position = viewProjection * vec4(at, 1.);
})";

// addedBySun is the difference of two tone-mapped colours, so a visibility of 1 gives exactly the
// sunlit colour and 0 the shaded one, without tone mapping for each pixel. In the still map,
// isNear becomes the layer number: 1 is the finer layer, 0 the wide one, and both use the same
// depth. Overlapping still and moving shadows are joined by their minimum, since a product would
// darken their soft edges twice. Outside the moving map the lookup is skipped, because clamped
// coordinates would stretch its border across the scene. Transparent results are premultiplied by
// alpha.
constexpr char solidFragment[] = R"(
uniform sampler2DArrayShadow stillShadowMap, movingShadowMap;
in vec3 shadedColour;
#ifdef SUNLIGHT
in vec3 addedBySun;
#endif
#ifdef STILL_SHADOWS
in vec3 inStillShadows;
in vec2 inNearShadows;  // in the finer layer
#endif
#ifdef MOVING_SHADOWS
in vec3 inMovingShadows;
#endif
#ifdef TRANSPARENT
in float alpha;
#endif
out vec4 result;

#ifdef SUNLIGHT
// Returns how much of the sun is visible. p: x, y, layer, depth.
float sunVisibility(sampler2DArrayShadow map, vec4 p) {
#ifdef SOFT_SHADOWS
  // Percentage-closer filtering: edges are two pixels of the map wide.
  vec2 offset = .5 / vec2(textureSize(map, 0));
  vec4 a = vec4(offset, 0., 0.), b = vec4(offset.x, -offset.y, 0., 0.);
  return (texture(map, p - a) + texture(map, p + a) + texture(map, p + b) + texture(map, p - b)) * .25;
#else
  return texture(map, p);
#endif
}
// Whether a shadow map covers a position, for which its coordinates must be between 0 and 1.
bool isWithin(vec2 p, float halfSize) {
  vec2 fromCentre = abs(p - .5);
  return max(fromCentre.x, fromCentre.y) < halfSize;
}
#endif

void main() {
  vec3 c = shadedColour;
#ifdef SUNLIGHT
  float visibility = 1.;
#ifdef STILL_SHADOWS
  bool isNear = isWithin(inNearShadows, .495);  // the filter must not reach the clear border of an elongated map
  vec2 onMap = isNear ? inNearShadows : inStillShadows.xy;
  visibility = sunVisibility(stillShadowMap, vec4(onMap, isNear, inStillShadows.z));
#endif
#ifdef MOVING_SHADOWS
  if (isWithin(inMovingShadows.xy, .5))  // the map covers only a small part of the scene
    visibility = min(visibility, sunVisibility(movingShadowMap, vec4(inMovingShadows.xy, 0., inMovingShadows.z)));
#endif
  c += addedBySun * visibility;
#endif
#ifdef TRANSPARENT
  result = vec4(c, 1.) * alpha;
#else
  result = vec4(c, 1.);
#endif
})";

// ---- outlines

// Draws back faces, moved outwards and slightly away from the eye (an inverted hull). What is visible of them is an
// outline with the same width at any distance.
constexpr char edgeVertex[] = R"(
out vec3 outline;
void main() {
  vec3 at = toWorld(vec4(position, 1.)), n = normalize(toWorld(vec4(normal.xyz, 0.))), fromEye = at - eye.xyz;
  // Larger through a scope.
  float zoom = length(vec3(viewProjection[0][1], viewProjection[1][1], viewProjection[2][1]));
  at += n * length(fromEye) / zoom * .005;
  vec4 behind = viewProjection * vec4(at + normalize(fromEye) * .25, 1.);
  gl_Position = viewProjection * vec4(at, 1.);
  gl_Position.z = behind.z / behind.w * gl_Position.w;
  outline = tint().rgb;
})";
// The tint is written as stored, neither lit nor tone mapped, so an outline keeps its colour in
// shade and fog. Its width comes from edgeVertex: at distance 10 and zoom 1 the surface moves out
// by .05, at distance 20 by .1, which looks the same on the screen. Only the depth is taken from
// the point .25 farther away. It is multiplied by w there because the GPU divides by w afterwards,
// so x and y don't shift.
constexpr char edgeFragment[] = R"(
in vec3 outline;
out vec4 result;
void main() { result = vec4(outline, 1.); })";

// ---- shadow maps

constexpr char shadowVertex[] = "void main() { gl_Position = viewProjection * vec4(toWorld(vec4(position, 1.)), 1.); }";
constexpr char shadowFragment[] = "void main() {}";

// ---- sky

// The vertices pass on what is constant, because reading a uniform for each pixel is slow in software renderers.
constexpr char skyVertex[] = R"(
out vec3 direction;
flat out vec3 horizonColour, zenithColour, sunDirection, sunLight;
void main() {
  horizonColour = horizon.rgb;
  zenithColour = zenith.rgb;
  sunDirection = sun.xyz;
  sunLight = sunColour.rgb;
  vec2 at = vec2(gl_VertexID == 1 ? 3. : -1., gl_VertexID == 2 ? 3. : -1.);  // one triangle covers the viewport
  vec4 onFarPlane = inverse(viewProjection) * vec4(at, 1., 1.);
  direction = onFarPlane.xyz / onFarPlane.w - eye.xyz;
  gl_Position = vec4(at, 1., 1.);
})";
// The direction arrives unnormalised, since it has to be interpolated linearly across the far
// plane, and gets its length of 1 here for each pixel. The flat inputs are equal at all three
// vertices, so it doesn't matter which one supplies them. skyVertex sets z equal to w, which puts
// the sky at depth 1, behind the models. Over a depth buffer cleared to 1 it therefore needs a
// depth test that accepts equal values.
constexpr char skyFragment[] = R"(
in vec3 direction;
flat in vec3 horizonColour, zenithColour, sunDirection, sunLight;
out vec4 result;
void main() {
  vec3 d = normalize(direction);
  vec3 c = skyGradient(horizonColour, zenithColour, d.y) + sunLight * sunHalo(dot(d, sunDirection));
  result = vec4(toneMapped(c), 1.);
})";

}  // namespace engine::shaders
