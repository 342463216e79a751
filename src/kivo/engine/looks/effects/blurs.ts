/*
 * Softens or sharpens a picture, either through `work.blur` and a pass that combines the result
 * with the original, or by averaging many reads in one shader. Lengths given to `run` looks are
 * multiplied by `pixelScale` here, as only formulas have `inPixels`.
 */
import type { EffectLook } from "../look-work.ts";
import { sharpenFragment, streakFragment, tiltFragment } from "./passes.ts";
import { directionOf } from "./values.ts";

/**
 * In `bokeh` the square root spreads the reads evenly over the disc: number 10 of 40 lies at half
 * the radius.
 */
export const blurs: { readonly [effect: string]: EffectLook } = {
  blur: { run: (work, picture, value) => work.blur(picture, value("radius") * work.subject.pixelScale) },

  sharpen: {
    run(work, picture, value) {
      // Sharpening adds the difference from this blur, which fades as the radius nears 0, hence
      // the least radius of half a pixel.
      const soft = work.blur(picture, Math.max(0.5, value("radius") * work.subject.pixelScale));
      return work.pass(sharpenFragment, picture, { amount: value("amount") }, { other: soft.tex });
    },
  },

  dirblur: {
    run(work, picture, value) {
      const [x, y] = directionOf(value("angle"));
      const length = value("length") * work.subject.pixelScale;
      // This is the whole length: 64 pixels reach 32 to either side.
      return work.pass(streakFragment, picture, { line: [x * length, y * length] });
    },
  },

  zoomblur: {
    formula: `
  vec2 c = vec2(set.cx, 1.0 - set.cy);
  vec4 sum = vec4(0.0);
  for (int i = 0; i < 24; i++) sum += texture(src, mix(uv, c, float(i) / 23.0 * set.amount));
  return plain(sum / 24.0);`,
  },

  tilt: {
    run(work, picture, value) {
      const soft = work.blur(picture, value("radius") * work.subject.pixelScale);
      const uniforms = { focus: value("focus"), band: value("band") };
      return work.pass(tiltFragment, picture, uniforms, { other: soft.tex });
    },
  },

  // Places as in the head of a sunflower; bright ones weigh more and become discs.
  bokeh: {
    inPixels: ["radius"],
    formula: `
  vec4 sum = vec4(0.0);
  float weights = 0.0;
  for (int i = 0; i < 40; i++) {
    float turn = 2.39996 * float(i);
    vec4 c = texture(src, uv + vec2(cos(turn), sin(turn)) * sqrt(float(i) / 40.0) * set.radius / res);
    float l = luma(plain(c).rgb);
    float weight = 1.0 + l * l * l * l * set.bloom * 10.0;
    sum += c * weight;
    weights += weight;
  }
  return plain(sum / weights);`,
  },
};
