/*
 * Imitates worn tapes, old screens and damaged signals, with one formula for each effect. Most of
 * the disorder comes from `hash` or `noise` fed with a place and a time, so the same pixel at the
 * same time gives the same result and a frame can be drawn again unchanged. Where rows, blocks or
 * cells should act together, `floor` first gives all their pixels the same number. Red and blue
 * are read from either side of green to make colour fringes.
 */
import type { EffectLook } from "../look-work.ts";

/**
 * Dithering adds a different threshold in each of 16 cells before rounding: with 2 levels, 0.4
 * turns to 1 in 6 of them and to 0 in the others, so the average stays near 0.4. The levels must
 * be above 1, as their number less one is the divisor. In `blocks` at full amount, a hash from
 * 0.35 leaves the pixel alone, one below 0.1 also swaps channels, and those between are only
 * shifted. `crt` fills the space outside its bent picture with opaque black.
 */
export const retro: { readonly [effect: string]: EffectLook } = {
  glitch: {
    formula: `
  float t = timeStep(12.0 * set.speed);
  float row = floor(uv.y * set.blocks);
  float hit = step(1.0 - 0.6 * set.amount, hash(vec2(row, t)));
  vec2 q = vec2(uv.x + (hash(vec2(t, 1.7 * row)) - 0.5) * 0.12 * set.amount * hit, uv.y);
  vec2 d = vec2(0.012 * set.amount * (hit + 0.3), 0.0);
  vec4 c = at(q);
  return vec4(at(q + d).r, c.g, at(q - d).b, c.a);`,
  },

  vhs: {
    formula: `
  float jitter = (noise(vec2(40.0 * uv.y, 3.0 * time)) - 0.5) * 0.006;
  jitter += step(0.985, fract(3.0 * uv.y - 0.35 * time)) * 0.02;
  vec2 q = vec2(uv.x + jitter * set.wobble, uv.y);
  float bleed = 0.004 * set.amount;
  vec4 m = at(q);
  vec3 c = vec3(at(q + vec2(bleed, 0.0)).r, m.g, at(q - vec2(1.4 * bleed, 0.0)).b);
  c = mix(c, vec3(luma(c)), 0.25 * set.amount);
  c *= 0.92 + 0.08 * sin(1.6 * uv.y * res.y);
  c += (hash(uv * res + mod(time, 10.0)) - 0.5) * 0.18 * set.noise;
  return vec4(mix(c, c * vec3(1.05, 0.97, 1.08), set.amount), m.a);`,
  },

  grain: {
    formula: `
  vec2 g = uv * res / set.size;
  float f = timeStep(24.0);
  float mono = noise(g + 17.13 * f);
  vec3 tinted = vec3(noise(g + 3.1 * f), noise(1.1 * g + 5.7 * f), noise(0.9 * g + 9.3 * f));
  float weight = 1.0 - 1.2 * abs(luma(s.rgb) - 0.5);
  return vec4(s.rgb + (mix(vec3(mono), tinted, set.colour) - 0.5) * set.amount * 0.5 * weight, s.a);`,
  },

  oldfilm: {
    formula: `
  float f = timeStep(18.0);
  vec3 c = mix(s.rgb, luma(s.rgb) * vec3(1.07, 0.96, 0.78), set.sepia);
  c *= 1.0 + (hash(vec2(f, 1.0)) - 0.5) * 0.25 * set.flicker;
  float near = 1.0 - 30.0 * abs(uv.x - hash(vec2(f, 3.0)));
  if (hash(vec2(f, 7.0)) >= 0.5 && near >= 0.997) c = mix(c, vec3(0.9), 0.6 * set.scratches);
  if (hash(floor(uv * res / 3.0) + f) >= 0.9985 - 0.002 * set.dust) c = mix(c, vec3(0.05), set.dust);
  vec2 p = uv - 0.5;
  return vec4(c * (1.0 - 0.8 * dot(p, p)), s.a);`,
  },

  crt: {
    formula: `
  vec2 p = 2.0 * uv - 1.0;
  vec2 t = p * (1.0 + 0.12 * set.curve * dot(p, p)) / 2.0 + 0.5;
  if (!inside(t)) return vec4(0.0, 0.0, 0.0, 1.0);
  vec4 c = at(t);
  float line = 0.5 + 0.5 * sin(3.14159265 * t.y * res.y);
  int column = int(t.x * res.x) % 3;
  vec3 dots = vec3(column == 0 ? 1.0 : 0.7, column == 1 ? 1.0 : 0.7, column == 2 ? 1.0 : 0.7);
  c.rgb *= mix(1.0, 0.55 + 0.45 * line, set.lines) * mix(vec3(1.0), dots, set.mask);
  return vec4(c.rgb * (1.0 + (hash(vec2(mod(time, 10.0), 1.0)) - 0.5) * 0.04), c.a);`,
  },

  blocks: {
    inPixels: ["size"],
    formula: `
  float t = timeStep(10.0 * set.speed);
  vec2 b = floor(uv * res / set.size);
  float r = hash(b + t);
  if (r >= 0.35 * set.amount) return s;
  vec4 c = at(uv + (vec2(hash(1.3 * b + t), hash(2.1 * b + t)) - 0.5) * 0.08);
  return r < 0.1 * set.amount ? c.gbra : c;`,
  },

  dither: {
    inPixels: ["scale"],
    formula: `
  const float order[16] = float[16](
    0.0, 8.0, 2.0, 10.0, 12.0, 4.0, 14.0, 6.0, 3.0, 11.0, 1.0, 9.0, 15.0, 7.0, 13.0, 5.0);
  vec2 cell = floor(uv * res / set.scale);
  vec4 c = at((cell + 0.5) * set.scale / res);
  float threshold = order[int(cell.y) % 4 * 4 + int(cell.x) % 4] / 16.0 - 0.5;
  return vec4(floor(c.rgb * (set.levels - 1.0) + 0.5 + threshold) / (set.levels - 1.0), c.a);`,
  },

  static: {
    inPixels: ["size"],
    formula: `
  float n = hash(floor(uv * res / set.size) + 13.7 * timeStep(30.0));
  float band = step(0.96, fract(0.6 * uv.y - 0.45 * time));
  return vec4(mix(s.rgb, vec3(n), set.amount) * (1.0 - 0.3 * set.amount * band), s.a);`,
  },
};
