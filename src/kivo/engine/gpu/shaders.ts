import type { EffectParam } from "../../model/catalogs/parameters.ts";
import type { ClipBlendMode } from "../../model/records/clip.ts";

// `uv` is 0..1 from the bottom left. Pictures hold colours multiplied by their alpha, because only such colours may be
// averaged: read between pixels, blurred or scaled. Formulas think in plain colours; `at` and `weigh` lead there and back.

export const fullFrameVertex = `#version 300 es
in vec2 p;
out vec2 uv;
void main() {
  uv = p * 0.5 + 0.5;
  gl_Position = vec4(p, 0.0, 1.0);
}`;

/**
 * The quad reaches `margin` beyond the layer, for edges that end within a pixel. y points down in a layer. `source` is
 * where its picture, mirrored, is read.
 */
export const layerVertex = `#version 300 es
in vec2 p;
uniform mat4 mvp;
uniform vec2 halfSize;
uniform vec2 margin;
uniform vec2 flip;
out vec2 uv;
out vec2 source;
void main() {
  vec2 place = p * (halfSize + margin);
  uv = place / halfSize * 0.5 + 0.5;
  source = mix(uv, 1.0 - uv, flip);
  gl_Position = mvp * vec4(place.x, -place.y, 0.0, 1.0);
}`;

/** What every fragment program starts with */
export const shaderPrelude = `#version 300 es
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp sampler3D;
in vec2 uv;
out vec4 colour;
uniform sampler2D src;
uniform vec2 res;
uniform float time;
uniform float P[8];

vec4 plain(vec4 c) { return c.a > 0.0001 ? vec4(c.rgb / c.a, c.a) : vec4(0.0); }
vec4 weigh(vec4 c) { return vec4(c.rgb * c.a, c.a); }
vec4 at(vec2 t) { return plain(texture(src, t)); }

float luma(vec3 c) { return dot(c, vec3(0.2126, 0.7152, 0.0722)); }
// Whole numbers, since the usual sines and fractions repeat within a frame, fade for large numbers, and differ by card.
float hash(vec2 p) {
  uvec2 v = uvec2(ivec2(round(p * 64.0))) * 1664525u + 1013904223u;
  for (int i = 0; i < 3; i++) {
    v.x += v.y * 1664525u;
    v.y += v.x * 1664525u;
    v ^= v >> 16u;
  }
  return float(v.x >> 8u) / 16777216.0;
}
float noise(vec2 p) {
  vec2 i = floor(p);
  vec2 f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  return mix(
    mix(hash(i), hash(i + vec2(1.0, 0.0)), f.x),
    mix(hash(i + vec2(0.0, 1.0)), hash(i + vec2(1.0, 1.0)), f.x),
    f.y);
}
float fbm(vec2 p) {
  float v = 0.0;
  float a = 0.5;
  for (int i = 0; i < 4; i++) {
    v += a * noise(p);
    p *= 2.03;
    a *= 0.5;
  }
  return v;
}
vec3 hsv2rgb(float h, float s, float v) {
  vec3 k = clamp(abs(fract(h + vec3(1.0, 2.0 / 3.0, 1.0 / 3.0)) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
  return v * mix(vec3(1.0), k, s);
}
vec3 rgb2hsv(vec3 c) {
  vec4 p = mix(vec4(c.bg, -1.0, 2.0 / 3.0), vec4(c.gb, 0.0, -1.0 / 3.0), step(c.b, c.g));
  vec4 q = mix(vec4(p.xyw, c.r), vec4(c.r, p.yzx), step(p.x, c.r));
  float chroma = q.x - min(q.w, q.y);
  return vec3(abs(q.z + (q.w - q.y) / (6.0 * chroma + 1e-10)), chroma / (q.x + 1e-10), q.x);
}
vec3 hexc(float v) {
  // White is the largest whole number that a float tells from the next: adding to it makes another colour.
  int n = int(v);
  return vec3(n >> 16, (n >> 8) & 255, n & 255) / 255.0;
}

// The step that runs now, of so many in a second. A seed may not grow with the time, or it loses its fraction.
float timeStep(float rate) { return mod(floor(time * rate + 0.01), 100.0); }

// Radians. Read at places turned one way, a picture turns the other way.
vec2 clockwise(vec2 v, float turn) {
  return vec2(v.x * cos(turn) + v.y * sin(turn), v.y * cos(turn) - v.x * sin(turn));
}
vec2 anticlockwise(vec2 v, float turn) { return clockwise(v, -turn); }

bool inside(vec2 t) { return t.x >= 0.0 && t.x <= 1.0 && t.y >= 0.0 && t.y <= 1.0; }
`;

const body = (main: string): string => `${shaderPrelude}${main}`;

/** `turned` is 1 for an uploaded picture whose first row is the top one. */
export const copyFragment = body(`
uniform float turned;
void main() { colour = texture(src, vec2(uv.x, mix(uv.y, 1.0 - uv.y, turned))); }`);

/** Every colour once, 1024 to a row and a row: sixteen pictures, told by their first blue */
export const allColoursFragment = body(`
uniform float blue;
void main() {
  int place = int(gl_FragCoord.y) * 1024 + int(gl_FragCoord.x);
  colour = vec4(place & 255, (place >> 8) & 255, int(blue) + (place >> 16), 255) / 255.0;
}`);

/** A layer in its place: cropped as it is seen, then mirrored, its edges covering pixels by their share */
const layerColour = `
uniform float opacity;
uniform vec4 crop;
in vec2 source;
vec4 layerColour() {
  vec2 across = dFdx(uv);
  vec2 down = dFdy(uv);
  vec2 pixels = inversesqrt(across * across + down * down);
  vec2 low = clamp((uv - crop.xw) * pixels + 0.5, 0.0, 1.0);
  vec2 high = clamp((1.0 - crop.zy - uv) * pixels + 0.5, 0.0, 1.0);
  vec2 cover = max(low + high - 1.0, 0.0);
  return texture(src, source) * (opacity * cover.x * cover.y);
}`;

export const layerFragment = body(`${layerColour}
void main() { colour = layerColour(); }`);

/** How a mode mixes the backdrop b with the layer's colour s */
const blendFormulas: { readonly [mode in Exclude<ClipBlendMode, "normal">]: string } = {
  multiply: "b * s",
  screen: "b + s - b * s",
  overlay: "mix(2.0 * b * s, 1.0 - 2.0 * (1.0 - b) * (1.0 - s), step(0.5, b))",
  softlight: "vec3(soft(b.r, s.r), soft(b.g, s.g), soft(b.b, s.b))",
  hardlight: "mix(2.0 * b * s, 1.0 - 2.0 * (1.0 - b) * (1.0 - s), step(0.5, s))",
  add: "min(b + s, 1.0)",
  lighten: "max(b, s)",
  darken: "min(b, s)",
  difference: "abs(b - s)",
  color: "withLight(s, light(b))",
  luminosity: "withLight(b, light(s))",
};

/** The layer mixed with what lies `below` it, a copy of the frame so far */
export const blendFragment = (mode: Exclude<ClipBlendMode, "normal">): string =>
  body(`${layerColour}
uniform sampler2D below;
float soft(float b, float s) {
  if (s < 0.5) return b - (1.0 - 2.0 * s) * b * (1.0 - b);
  float d = b < 0.25 ? ((16.0 * b - 12.0) * b + 4.0) * b : sqrt(b);
  return b + (2.0 * s - 1.0) * (d - b);
}
float light(vec3 c) { return dot(c, vec3(0.3, 0.59, 0.11)); }
vec3 withLight(vec3 c, float wanted) {
  c += wanted - light(c);
  float l = light(c);
  float low = min(c.r, min(c.g, c.b));
  float high = max(c.r, max(c.g, c.b));
  if (low < 0.0) c = l + (c - l) * l / (l - low + 0.00001);
  if (high > 1.0) c = l + (c - l) * (1.0 - l) / (high - l + 0.00001);
  return c;
}
void main() {
  vec4 layer = layerColour();
  vec4 backdrop = texelFetch(below, ivec2(gl_FragCoord.xy), 0);
  vec3 b = plain(backdrop).rgb;
  vec3 s = plain(layer).rgb;
  vec3 mixed = mix(s, clamp(${blendFormulas[mode]}, 0.0, 1.0), backdrop.a);
  colour = vec4(layer.a * mixed, layer.a) + (1.0 - layer.a) * backdrop;
}`);

export const hasBlendFormula = (mode: string): mode is Exclude<ClipBlendMode, "normal"> =>
  mode in blendFormulas;

/** Places on each side of a pixel that `blurFragment` reads, itself included */
export const blurReads = 20;

/** One direction of a blur: the mean of places `reach` pixels away on both sides, by their weights */
export const blurFragment = body(`
uniform vec2 dir;
uniform float reach[${blurReads}];
uniform float weights[${blurReads}];
uniform float count;
void main() {
  vec4 sum = texture(src, uv) * weights[0];
  for (int i = 1; i < int(count); i++) {
    vec2 d = dir * reach[i] / res;
    sum += weights[i] * (texture(src, uv + d) + texture(src, uv - d));
  }
  colour = sum;
}`);

/** Lets a picture through where a mask is white. */
export const maskFragment = body(`
uniform sampler2D maskTex;
void main() { colour = texture(src, uv) * texture(maskTex, uv).r; }`);

/** From `other` to the picture by `amount`, and where a mask lets it */
export const mixFragment = body(`
uniform sampler2D other;
uniform sampler2D maskTex;
uniform float amount;
uniform float useMask;
void main() {
  float k = amount * (useMask > 0.5 ? texture(maskTex, uv).r : 1.0);
  colour = mix(texture(other, uv), texture(src, uv), k);
}`);

/** `other` left of `at`, the picture right of it, a white line between */
export const wipeFragment = body(`
uniform sampler2D other;
uniform float split;
void main() {
  colour = uv.x < split ? texture(other, uv) : texture(src, uv);
  if (abs(uv.x - split) < 1.5 / res.x) colour = vec4(1.0);
}`);

/** `set` holds the parameters by their keys, colours as vec3. */
function settings(params: readonly EffectParam[]): string {
  if (!params.length) return "";
  const fields = params.map(({ k, color }) => `${color ? "vec3" : "float"} ${k};`);
  const values = params.map(({ color }, i) => (color ? `hexc(P[${i}])` : `P[${i}]`));
  return `struct Settings { ${fields.join(" ")} } set = Settings(${values.join(", ")});`;
}

/**
 * The formula is the body of a function that gives the plain colour at `uv`. It knows the pixel `s` that is there, the
 * picture's `aspect`, and what the user `set`; it reads other places by `at`.
 */
export const effectShaderSource = (formula: string, params: readonly EffectParam[]): string =>
  body(`
// For edges: empty places are dark, so letters have an outline.
float light(vec2 t) { return luma(texture(src, t).rgb); }
// How the light changes across a place and up, between points so many pixels to either side
vec2 slope(float reach) {
  vec2 d = reach / res;
  return vec2(
    light(uv + vec2(d.x, 0.0)) - light(uv - vec2(d.x, 0.0)),
    light(uv + vec2(0.0, d.y)) - light(uv - vec2(0.0, d.y)));
}
vec4 effect() {
  ${settings(params)}
  vec4 s = at(uv);
  float aspect = res.x / res.y;
  ${formula}
}
void main() { colour = weigh(clamp(effect(), 0.0, 1.0)); }`);

/**
 * The formula is the body of a function of `uv` and the progress `p`. It reads the outgoing picture by A and the
 * incoming one by B; these colours and its result are multiplied by alpha. It may use the frame's `aspect`, the same
 * progress `eased`, the `swell` that rises to 1 in the middle, and what the user `set`.
 */
export const transitionShaderSource = (formula: string, params: readonly EffectParam[]): string =>
  body(`
uniform sampler2D Atex;
uniform sampler2D Btex;
uniform float prog;
vec4 A(vec2 t) { return texture(Atex, t); }
vec4 B(vec2 t) { return texture(Btex, t); }
const vec4 black = vec4(0.0, 0.0, 0.0, 1.0);
vec4 darker(vec4 c, float left) { return vec4(c.rgb * left, c.a); }
// Light lies over a picture: where nothing is below, it is as opaque as it is strong.
vec4 screened(vec4 c, vec3 light) {
  light = clamp(light, 0.0, 1.0);
  return c + vec4(light, max(light.r, max(light.g, light.b))) * (1.0 - c);
}
vec4 transition(vec2 uv, float p) {
  ${settings(params)}
  float aspect = res.x / res.y;
  float eased = p * p * (3.0 - 2.0 * p);
  float swell = sin(3.14159265 * p);
  ${formula}
}
void main() { colour = transition(uv, prog); }`);
