#pragma once

// Shader sources. Solids have no textures and are lit at their vertices. With flat, bevelled faces this looks the same
// as light for each pixel, and costs little.
namespace engine::shaders {

constexpr char flatVertex[] = R"(
layout(location = 0) in vec3 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 colour;
layout(location = 3) in float glow;
uniform mat4 transform;
out vec2 t;
out vec4 c;
void main() {
  t = uv;
  c = vec4(colour.rgb * colour.a, colour.a * (1. - glow));
  gl_Position = transform * vec4(at, 1.);
})";
constexpr char flatFragment[] = R"(
uniform sampler2D picture;
in vec2 t;
in vec4 c;
out vec4 o;
void main() { o = texture(picture, t) * c; })";

constexpr char pass[] = R"(
layout(std140) uniform Pass {
  mat4 toPicture, toStill, toMoving;
  vec4 close, eye, sun, sunColour, sky, soil, horizon, zenith;
  vec4 lamps[4];
};
)";

// Transforms a model's vertices to the world.
constexpr char body[] = R"(
layout(location = 0) in vec3 at;
layout(location = 1) in vec2 wear;
layout(location = 2) in vec4 normal;
layout(location = 3) in vec4 colour;
layout(std140) uniform Rows { vec4 rows[1024]; };
uniform int rowsPerCopy;
int first() { return gl_InstanceID * rowsPerCopy; }
#ifdef LIT
bool isLit() { return true; }
#else
bool isLit() { return rows[first() + 1].a > 1.5; }  // then wear and normal.w contain the light
#endif
vec3 turned(vec4 v) {
  int r = first() + 2 + (isLit() ? 0 : int(wear.x) * 3);
  return vec3(dot(rows[r], v), dot(rows[r + 1], v), dot(rows[r + 2], v));
}
)";

constexpr char solidVertex[] = R"(
out vec3 a;
#ifdef SUN
out vec3 d;
#endif
#ifdef STILL
out vec3 s;
out vec2 near;
#endif
#ifdef MOVING
out vec3 m;
#endif
#ifdef TRANSPARENT
out float alpha;
#endif
void main() {
  vec3 p = turned(vec4(at, 1.)), n = normalize(turned(vec4(normal.xyz, 0.)));
  vec4 paint = rows[first()], team = rows[first() + 1];
  float glows = float(team.a == 1.);
  float side = float(!isLit() && mod(wear.y, 2.) == 1.);
  vec3 k = mix(mix(colour.rgb, team.rgb, side), vec3(1.), glows) * paint.rgb;  // glowing parts have a single colour
  k *= k;
  vec3 v = eye.xyz - p;
  float far = length(v);
  v /= far;
  float l = dot(n, sun.xyz), lit = max(l, 0.);
#ifdef PLAIN
  float shine = 0., rim = 0., mirror = 0.;
  vec3 mirrored = vec3(0.);
#else
  float gloss = colour.a;
  vec3 h = normalize(v + sun.xyz);
  float shine = l > 0. ? pow(max(dot(n, h), 0.), mix(8., 90., gloss)) * gloss * gloss * 2.2 : 0.;
  float rim = 1. - max(dot(n, v), 0.);
  rim *= rim * rim;
  vec3 back = reflect(-v, n);  // polished surfaces reflect the sky
  vec3 mirrored = mix(horizon.rgb, zenith.rgb, sqrt(clamp(back.y * 1.4, 0., 1.))) * clamp(back.y * 6. + .6, 0., 1.);
  float mirror = gloss * gloss * gloss * (.12 + .88 * rim);
#endif
  vec3 around = mix(soil.rgb, sky.rgb, n.y * .5 + .5) * (1. - team.a);
  if (isLit()) {
    around = vec3(wear / 255., normal.w);
    around *= around * 4.;
  }
  vec3 open = isLit() ? around : sky.rgb * (1. - team.a);
  vec3 dark = k * around * (1. - mirror) + rim * open * .29 + mirrored * mirror * min(dot(open, vec3(1.2)), 1.);
  vec3 sunny = k * lit * sunColour.rgb + shine * sunColour.rgb * .5;
  for (int i = 0; i < 4 && lamps[i].w > 0.; i += 2) {
    vec3 w = lamps[i].xyz - p;
    float reached = max(1. - dot(w, w) * lamps[i].w, 0.);
    dark += k * lamps[i + 1].rgb * reached * reached * (max(dot(n, normalize(w)), 0.) + .25);
  }
  dark = max(dark, k * side * .45);  // team colours stay visible in the dark
  dark = mix(dark, k, glows);
  float fog = exp(-max(far - 8., 0.) * horizon.a);
  float toSun = max(-dot(v, sun.xyz), 0.);  // fog is as bright as the sky behind it
  toSun *= toSun;
  toSun *= toSun;
  dark = mix(horizon.rgb + sunColour.rgb * (toSun * toSun * .12 + toSun * .05), dark, fog);
  a = graded(dark);
#ifdef SUN
  d = graded(dark + sunny * (1. - glows) * fog) - a;  // the fragment shader only multiplies it by the shadow
#endif
  vec4 moved = vec4(p + n * .045, 1.);
#ifdef STILL
  s = (toStill * moved).xyz;
  near = (s.xy - close.xy) * close.z + .5;
#endif
#ifdef MOVING
  m = (toMoving * moved).xyz;
#endif
#ifdef TRANSPARENT
  alpha = paint.a;
#endif
  gl_Position = toPicture * vec4(p, 1.);
})";
// Tone mapping as in film: shadows are deep, and bright things keep their colour.
constexpr char grading[] = R"(
vec3 graded(vec3 c) {
  c = sqrt(c * (1.05 * c + .02) / (c * (1.02 * c + .41) + .14));
  return mix(vec3(dot(c, vec3(.3, .55, .15))), c, 1.12);
}
)";

constexpr char solidFragment[] = R"(
uniform sampler2DArrayShadow still, moving;
in vec3 a;
#ifdef SUN
in vec3 d;
#endif
#ifdef STILL
in vec3 s;
in vec2 near;  // position in the finer layer
#endif
#ifdef MOVING
in vec3 m;
#endif
#ifdef TRANSPARENT
in float alpha;
#endif
out vec4 o;
#ifdef SUN
float lit(sampler2DArrayShadow map, vec4 p) {
#ifdef SOFT
  vec2 e = .5 / vec2(textureSize(map, 0));  // soft edges, two pixels of the map wide
  return (texture(map, p - vec4(e, 0., 0.)) + texture(map, p + vec4(e, 0., 0.)) + texture(map, p + vec4(e.x, -e.y, 0., 0.)) +
          texture(map, p + vec4(-e.x, e.y, 0., 0.))) * .25;
#else
  return texture(map, p);
#endif
}
#endif
void main() {
  vec3 c = a;
#ifdef SUN
  float light = 1.;
#ifdef STILL
  vec2 off = abs(near - .5);
  bool isClose = max(off.x, off.y) < .499;
  light = lit(still, vec4(isClose ? near : s.xy, isClose, s.z));
#endif
#ifdef MOVING
  vec2 aside = abs(m.xy - .5);
  if (max(aside.x, aside.y) < .5)  // the map covers only a small part of the scene
    light = min(light, lit(moving, vec4(m.xy, 0., m.z)));
#endif
  c += d * light;
#endif
#ifdef TRANSPARENT
  o = vec4(c, 1.) * alpha;
#else
  o = vec4(c, 1.);
#endif
})";

// Draws back faces, moved outwards and slightly away from the eye. What is visible of them is an outline with the same
// width at any distance.
constexpr char edgeVertex[] = R"(
out vec3 c;
void main() {
  vec3 p = turned(vec4(at, 1.)), n = normalize(turned(vec4(normal.xyz, 0.))), away = p - eye.xyz;
  float high = length(vec3(toPicture[0][1], toPicture[1][1], toPicture[2][1]));  // larger through a scope
  p += n * length(away) / high * .005;
  vec4 behind = toPicture * vec4(p + normalize(away) * .25, 1.);
  gl_Position = toPicture * vec4(p, 1.);
  gl_Position.z = behind.z / behind.w * gl_Position.w;
  c = rows[first()].rgb;
})";
constexpr char edgeFragment[] = R"(
in vec3 c;
out vec4 o;
void main() { o = vec4(c, 1.); })";

constexpr char shadowVertex[] = "void main() { gl_Position = toPicture * vec4(turned(vec4(at, 1.)), 1.); }";
constexpr char shadowFragment[] = "void main() {}";

// The vertices pass on what is constant, because reading a uniform for each pixel is slow in software renderers.
constexpr char skyVertex[] = R"(
out vec3 way;
flat out vec3 low, high, sunWay, sunLight;
void main() {
  low = horizon.rgb;
  high = zenith.rgb;
  sunWay = sun.xyz;
  sunLight = sunColour.rgb;
  vec2 p = vec2(gl_VertexID == 1 ? 3. : -1., gl_VertexID == 2 ? 3. : -1.);
  vec4 w = inverse(toPicture) * vec4(p, 1., 1.);
  way = w.xyz / w.w - eye.xyz;
  gl_Position = vec4(p, 1., 1.);
})";
constexpr char skyFragment[] = R"(
in vec3 way;
flat in vec3 low, high, sunWay, sunLight;
out vec4 o;
void main() {
  vec3 w = normalize(way);
  float glow = max(dot(w, sunWay), 0.);
  glow *= glow;
  glow *= glow;
  vec3 c = mix(low, high, sqrt(clamp(w.y * 1.4, 0., 1.))) + sunLight * (glow * glow * .12 + glow * .05);
  o = vec4(graded(c), 1.);
})";

}  // namespace engine::shaders
