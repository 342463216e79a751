import { shaderPrelude } from "../../gpu/shaders.ts";
import type { PassProgram } from "../look-work.ts";
import { displayedLog } from "./colour-spaces.ts";
import { curveSteps } from "./curves.ts";

// Between the nodes of a grade run plain colours, which may leave 0..1. Their alpha is the node's key: where, and how
// much, it changed the picture.

/** What the alpha of a node's input means; `taken` reads it. */
export const inputKinds = { film: 0, keyed: 1, whole: 2 } as const;

const taken = `
vec4 taken(vec4 c, float kind) {
  if (kind < 0.5) return vec4(plain(c).rgb, 1.0);
  return vec4(c.rgb, kind < 1.5 ? c.a : 1.0);
}`;

const key = `
uniform float qualified;
uniform vec3 hueRange;
uniform vec2 satRange;
uniform vec2 lumRange;
uniform float rangeSoft;
uniform float qualifierInvert;
uniform float windowType;
uniform vec2 windowMiddle;
uniform vec2 windowSize;
uniform float windowTurn;
uniform float windowSoft;
uniform float windowInvert;
uniform float frameAspect;
uniform float keyGain;

float within(float x, vec2 range) {
  return smoothstep(range.x - rangeSoft, range.x, x) * (1.0 - smoothstep(range.y, range.y + rangeSoft, x));
}
float qualify(vec3 c) {
  vec3 hsv = rgb2hsv(c);
  float away = abs(fract(hsv.x - hueRange.x / 360.0 + 0.5) - 0.5) * 360.0;
  float k = 1.0 - smoothstep(hueRange.y / 2.0, hueRange.y / 2.0 + max(hueRange.z, 0.001), away);
  k *= within(hsv.y, satRange) * within(luma(c), lumRange);
  return mix(k, 1.0 - k, qualifierInvert);
}
float windowKey() {
  // People count from the top.
  vec2 p = (vec2(uv.x, 1.0 - uv.y) - windowMiddle) * vec2(frameAspect, 1.0);
  p = clockwise(p, windowTurn);
  float k;
  if (windowType < 2.5) {
    vec2 q = abs(p) / max(windowSize * vec2(frameAspect, 1.0) / 2.0, 0.0001);
    k = 1.0 - smoothstep(1.0 - windowSoft, 1.0 + windowSoft / 2.0, windowType < 1.5 ? length(q) : max(q.x, q.y));
  } else if (windowType < 3.5) k = smoothstep(-windowSoft / 2.0, windowSoft / 2.0, -p.y);
  else k = smoothstep(-0.5 - windowSoft, 0.5 + windowSoft, -p.y / max(windowSize.y, 0.01));
  return mix(k, 1.0 - k, windowInvert);
}
float keyOf(vec3 c) {
  float k = keyGain;
  if (qualified > 0.5) k *= qualify(c);
  if (windowType > 0.5) k *= windowKey();
  return clamp(k, 0.0, 1.0);
}`;

const correct = `
uniform vec4 lift;
uniform vec4 gamma;
uniform vec4 gain;
uniform vec4 offset;
uniform float contrast;
uniform float pivot;
uniform float saturation;
uniform float vibrance;
uniform float hue;
uniform float temperature;
uniform float tint;
uniform float exposure;
uniform float highlights;
uniform float shadows;
uniform float space;
uniform float spaceStrength;
uniform float lutSize;
uniform float lutStrength;
uniform sampler3D lut3d;
uniform float hasCurves;
uniform sampler2D curves;
uniform float hasHueCurves;
uniform sampler2D hueCurves;
${displayedLog}

const float last = ${curveSteps - 1}.0;
vec4 entry(sampler2D table, float x) { return texelFetch(table, ivec2(int(x * last), 0), 0); }
// Beyond its ends a curve goes on as it is.
vec3 curved(vec3 c) {
  vec3 x = clamp(c, 0.0, 1.0) * last;
  vec3 low;
  vec3 high;
  for (int k = 0; k < 3; k++) {
    int i = int(x[k]);
    low[k] = texelFetch(curves, ivec2(i, 0), 0)[k];
    high[k] = texelFetch(curves, ivec2(min(i + 1, int(last)), 0), 0)[k];
  }
  return mix(low, high, fract(x)) + max(c - 1.0, 0.0) + min(c, 0.0);
}

vec3 correct(vec3 c) {
  if (space > 0.5) c = mix(c, displayed(c, int(space)), spaceStrength);
  if (lutSize > 0.5) {
    vec3 t = clamp(c, 0.0, 1.0) * (lutSize - 1.0) / lutSize + 0.5 / lutSize;
    c = mix(c, texture(lut3d, t).rgb, lutStrength);
  }
  c *= exp2(exposure);
  c *= vec3(1.0 + 0.22 * temperature, 1.0 - 0.16 * tint, 1.0 - 0.22 * temperature)
    / (1.0 + 0.04 * abs(temperature));
  c += offset.rgb + offset.a;
  c = max(1.0 + gain.a + gain.rgb, 0.0) * (c + (lift.rgb + lift.a) * 0.5 * (1.0 - c));
  if (gamma != vec4(0.0)) c = sign(c) * pow(abs(c), exp2(-1.6 * (gamma.rgb + gamma.a)));
  c = (c - pivot) * contrast + pivot;
  if (shadows != 0.0 || highlights != 0.0) {
    float l = luma(c);
    c *= 1.0 + shadows * (1.0 - smoothstep(0.0, 0.55, l)) * 0.9 + highlights * smoothstep(0.45, 1.0, l) * 0.55;
  }
  if (hasCurves > 0.5) c = curved(c);
  float colourful = max(c.r, max(c.g, c.b)) - min(c.r, min(c.g, c.b));
  float more = saturation * (1.0 + vibrance * (1.0 - clamp(1.6 * colourful, 0.0, 1.0)));
  c = mix(vec3(luma(c)), c, more);
  if (abs(hue) > 0.0001) {
    vec3 shown = clamp(c, 0.0, 1.0);
    vec3 hsv = rgb2hsv(shown);
    c += hsv2rgb(fract(hsv.x + hue / 6.2831853), hsv.y, hsv.z) - shown;
  }
  if (hasHueCurves > 0.5) {
    vec3 hsv = rgb2hsv(clamp(c, 0.0, 1.0));
    vec4 h = entry(hueCurves, hsv.x);
    float byLight = entry(hueCurves, clamp(luma(c), 0.0, 1.0)).a;
    float s = clamp(hsv.y * 2.0 * h.r * 2.0 * byLight, 0.0, 1.0);
    c = hsv2rgb(fract(hsv.x + (h.g - 0.5) * 0.35), s, hsv.z * (1.0 + (h.b - 0.5) * 1.2 * s));
  }
  return c;
}`;

/** Mixes the correction in by the key. The last node gives the film its own alpha back. */
const keyed = `
uniform float kind;
uniform float show;
uniform float final;
uniform sampler2D film;
vec4 result(vec3 before, vec3 after) {
  float k = keyOf(before);
  vec3 c = show > 0.5 ? mix(vec3(luma(before) * 0.22 + 0.05), after, k) : mix(before, after, k);
  if (final < 0.5) return vec4(c, show > 0.5 ? 1.0 : k);
  return weigh(vec4(clamp(c, 0.0, 1.0), texture(film, uv).a));
}`;

const program = (name: string, ...parts: string[]): PassProgram => ({
  name,
  fragment: [shaderPrelude, taken, ...parts].join("\n"),
});

/** A node without blur or sharpening */
export const gradeProgram = program(
  "grade",
  key,
  correct,
  keyed,
  `
void main() {
  vec3 c = taken(texture(src, uv), kind).rgb;
  colour = result(c, correct(c));
}`,
);

/** The full correction everywhere, multiplied by the film's alpha so that it may be blurred */
export const correctionProgram = program(
  "gradeCorrection",
  correct,
  `
uniform float kind;
uniform sampler2D film;
void main() { colour = weigh(vec4(correct(taken(texture(src, uv), kind).rgb), texture(film, uv).a)); }`,
);

/** Details of a full correction, made stronger or weaker, and then the key */
export const detailProgram = program(
  "gradeDetail",
  key,
  keyed,
  `
uniform sampler2D corrected;
uniform sampler2D fine;
uniform sampler2D coarse;
uniform float sharpen;
uniform float midDetail;
void main() {
  vec3 c = plain(texture(corrected, uv)).rgb;
  vec3 detailed = c;
  if (sharpen != 0.0) detailed += (c - plain(texture(fine, uv)).rgb) * sharpen;
  if (midDetail != 0.0) detailed += (c - plain(texture(coarse, uv)).rgb) * midDetail * 0.8;
  colour = result(taken(texture(src, uv), kind).rgb, detailed);
}`,
);

const inputs = `
uniform sampler2D in1;
uniform sampler2D in2;
uniform sampler2D in3;
uniform vec4 kinds;
uniform float count;
vec4 inputAt(int i) {
  if (i == 0) return taken(texture(src, uv), kinds.x);
  if (i == 1) return taken(texture(in1, uv), kinds.y);
  if (i == 2) return taken(texture(in2, uv), kinds.z);
  return taken(texture(in3, uv), kinds.w);
}`;

/** Adds up what each branch changed in the picture that they have in common. */
export const parallelProgram = program(
  "parallel",
  inputs,
  `
uniform sampler2D base;
uniform float baseKind;
void main() {
  vec3 b = taken(texture(base, uv), baseKind).rgb;
  vec3 c = b;
  for (int i = 0; i < int(count); i++) c += inputAt(i).rgb - b;
  colour = vec4(c, 1.0);
}`,
);

/** Lays each branch over those before it, through its own key. */
export const layerProgram = program(
  "layermix",
  inputs,
  `
void main() {
  vec3 c = inputAt(0).rgb;
  for (int i = 1; i < int(count); i++) {
    vec4 over = inputAt(i);
    c = mix(c, over.rgb, over.a);
  }
  colour = vec4(c, 1.0);
}`,
);

/** Gives the film its own alpha back after a mixer. */
export const finishProgram = program(
  "finish",
  `
uniform sampler2D film;
void main() { colour = weigh(vec4(clamp(texture(src, uv).rgb, 0.0, 1.0), texture(film, uv).a)); }`,
);
