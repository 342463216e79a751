/*
 * Adds light to a picture in two ways. Glow, halation and streaks go through `shine`, which picks
 * out bright parts, blurs them and lays them back in a colour. The others work out their light in
 * one formula and keep the picture's alpha.
 */
import type { RenderTarget } from "../../gpu/gl-context.ts";
import type { EffectLook, LookWork } from "../look-work.ts";
import { brightFragment, lightFragment } from "./passes.ts";
import { colourOf } from "./values.ts";

/** The bright parts, blurred by so many pixels of the project across and up, shine in a colour. */
function shine(
  work: LookWork,
  picture: RenderTarget,
  value: (parameter: string) => number,
  {
    across,
    up = across,
    strength,
    screen,
  }: { across: number; up?: number; strength: number; screen: boolean },
): RenderTarget {
  const { pixelScale } = work.subject;
  // The cut is soft: a threshold of 0.6 lets nothing through at 0.6 and everything from 0.85.
  const bright = work.pass(brightFragment, picture, { threshold: value("threshold") });
  const soft = work.blur(bright, across * pixelScale, up * pixelScale);
  // A strength above 1 may push the tint past 1, as the shader limits the light only after
  // multiplying: a tint of 2 on 0.3 gives 0.6.
  const tint = colourOf(value("color")).map((channel) => channel * strength);
  return work.pass(lightFragment, picture, { tint, screen }, { other: soft.tex });
}

/**
 * In `lightrays` 48 steps lead towards the centre, reaching it at a length of 1, and the last read
 * weighs about 0.15. The seven hues of `prism` add up to roughly 3.5 in each channel, so dividing
 * by that leaves even areas nearly unchanged. Ghosts 3 to 5 of `flare` lie beyond the middle,
 * opposite the sun.
 */
export const light: { readonly [effect: string]: EffectLook } = {
  glow: {
    run: (work, picture, value) =>
      shine(work, picture, value, { across: value("radius"), strength: value("intensity"), screen: false }),
  },

  halation: {
    // Laying over keeps detail in bright places: light of 0.5 on an opaque 0.8 gives 0.9, where
    // adding would reach the limit of 1.
    run: (work, picture, value) =>
      shine(work, picture, value, { across: value("radius"), strength: value("strength"), screen: true }),
  },

  // As wide as one blur by the length and another by half of it
  streaks: {
    // Blur widths add up as squares, so 1 and 0.5 make the root of 1.25: a length of 40 becomes
    // about 44.7. The 0 for `up` has to be given, or it would default to `across`.
    run: (work, picture, value) =>
      shine(work, picture, value, {
        across: value("length") * Math.sqrt(1.25),
        up: 0,
        strength: value("intensity"),
        screen: false,
      }),
  },

  leak: {
    formula: `
  float t = time * set.speed;
  float n = fbm(vec2(1.6 * uv.x + 0.35 * t, 0.9 * uv.y - 0.12 * t));
  float m = smoothstep(0.35, 0.95, n) * (1.0 - smoothstep(0.2, 1.2, uv.x + 0.2 * sin(t)));
  vec3 warm = hsv2rgb(set.hue + 0.08 * n, 0.75, 1.0) * m * set.intensity;
  return vec4(1.0 - (1.0 - s.rgb) * (1.0 - warm), s.a);`,
  },

  neon: {
    formula: `
  float e = clamp(4.0 * length(slope(1.5)) * set.intensity, 0.0, 1.0);
  vec3 tube = hsv2rgb(fract(0.3 * uv.x + 0.2 * uv.y + time * set.cycle), 0.8, 1.0);
  return vec4(s.rgb * set.keep + tube * e, s.a);`,
  },

  lightrays: {
    formula: `
  vec2 d = (uv - vec2(set.cx, 1.0 - set.cy)) * set.length / 48.0;
  vec2 t = uv;
  vec3 sum = vec3(0.0);
  float weight = 1.0;
  for (int i = 0; i < 48; i++) {
    t -= d;
    vec4 c = texture(src, t);
    sum += c.rgb * smoothstep(set.threshold, set.threshold + 0.2, luma(plain(c).rgb)) * weight;
    weight *= 0.96;
  }
  return vec4(s.rgb + sum / 48.0 * set.intensity * 3.0, s.a);`,
  },

  flare: {
    formula: `
  vec2 wide = vec2(aspect, 1.0);
  vec2 sun = vec2(set.x, 1.0 - set.y);
  vec3 light = set.color * 0.025 / (length((uv - sun) * wide) + 0.02);
  float streak = pow(max(0.0, 1.0 - abs(uv.y - sun.y) * res.y / 5.0), 3.0);
  light += set.color * streak * 0.35 * (1.0 - smoothstep(0.0, 0.9, abs(uv.x - sun.x)));
  for (int i = 1; i <= 5; i++) {
    float n = float(i);
    vec2 ghost = sun + (0.5 - sun) * 0.42 * n;
    float r = 0.025 + 0.02 * n;
    float e = length((uv - ghost) * wide);
    float disc = 0.16 * (1.0 - smoothstep(0.6 * r, r, e));
    float rim = 0.12 * (1.0 - smoothstep(r, 1.15 * r, e)) * smoothstep(0.8 * r, r, e);
    light += hsv2rgb(0.15 * n + 0.05, 0.55, 1.0) * (disc + rim);
  }
  return vec4(s.rgb + light * set.intensity, s.a);`,
  },

  prism: {
    formula: `
  vec2 q = (uv - 0.5) * set.spread * 0.04;
  vec3 c = vec3(0.0);
  for (int i = 0; i < 7; i++) {
    float t = float(i) / 6.0;
    c += at(uv - q * (2.0 * t - 1.0)).rgb * hsv2rgb(0.82 * t, 1.0, 1.0);
  }
  return vec4(mix(s.rgb, c / 3.5, set.amount), s.a);`,
  },

  rainbow: {
    formula: `
  vec3 h = hsv2rgb(fract(uv.x * set.scale + 0.35 * uv.y + time * set.speed), 0.65, 1.0);
  return vec4(mix(s.rgb, 1.0 - (1.0 - s.rgb) * (1.0 - h * luma(s.rgb)), set.amount), s.a);`,
  },
};
