/*
 * Holds simple colour and framing effects, nearly all as a formula that works out one pixel in a
 * single pass. The shadow needs more: it draws the picture's shape in a colour, blurs that, then
 * lays the picture over it.
 */
import type { EffectLook } from "../look-work.ts";
import { overFragment, shadowFragment } from "./passes.ts";
import { colourOf, directionOf } from "./values.ts";

/**
 * Letterbox bars come only above and below: an aspect of 1.78 with a ratio of 2.35 gives bars of
 * about 0.12 each, while a smaller ratio gives 0. In `bw` the floor of 0.1 avoids dividing by zero
 * when the weights are all 0.
 */
export const basics: { readonly [effect: string]: EffectLook } = {
  vignette: {
    formula: `
  vec2 p = 2.0 * (uv - 0.5) * vec2(mix(1.0, aspect, set.round), 1.0);
  float lit = 1.0 - smoothstep(1.0 - set.soft, 1.0 + 0.5 * set.soft, length(p) / set.size);
  return vec4(s.rgb * mix(1.0, lit, set.amount), s.a);`,
  },

  bw: {
    formula: `
  vec3 weights = vec3(set.red, set.green, set.blue);
  float l = clamp(dot(weights, s.rgb) / max(weights.r + weights.g + weights.b, 0.1), 0.0, 1.0);
  return vec4(mix(s.rgb, vec3(l), set.amount), s.a);`,
  },

  letterbox: {
    formula: `
  float bar = max(0.0, (1.0 - aspect / set.ratio) / 2.0);
  return uv.y < bar || uv.y > 1.0 - bar ? vec4(set.color, 1.0) : s;`,
  },

  mirror: {
    formula: `
  int mode = int(set.mode + 0.5);
  vec2 t = uv;
  if (mode == 0) t.x = min(t.x, 1.0 - t.x);
  if (mode == 1) t.x = max(t.x, 1.0 - t.x);
  if (mode == 2) t.y = max(t.y, 1.0 - t.y);
  if (mode == 3) t.y = min(t.y, 1.0 - t.y);
  return at(t);`,
  },

  invert: { formula: "return vec4(mix(s.rgb, 1.0 - s.rgb, set.amount), s.a);" },

  overlay: {
    formula: `
  vec3 k = set.color;
  int mode = int(set.mode + 0.5);
  vec3 laid = mode == 0 ? k : mode == 1 ? s.rgb * k : 1.0 - (1.0 - s.rgb) * (1.0 - k);
  return vec4(mix(s.rgb, laid, set.amount), s.a);`,
  },

  shadow: {
    run(work, picture, value) {
      const { pixelScale } = work.subject;
      // The y is negative for 90 degrees, which moves the shadow down.
      const [x, y] = directionOf(value("angle"));
      const distance = value("distance") * pixelScale;
      const shadow = work.pass(shadowFragment, picture, {
        offset: [x * distance, y * distance],
        color: colourOf(value("color")),
        opacity: value("opacity"),
      });
      const soft = work.blur(shadow, value("blur") * pixelScale);
      // The picture must be the source and the shadow `other`, or the shadow would cover it.
      return work.pass(overFragment, picture, {}, { other: soft.tex });
    },
  },
};
