/*
 * Redraws a picture in a graphic style with one formula for each effect. Some change only the
 * colour of a pixel, such as the duotone and the thermal scale. Others read its neighbours to find
 * edges, or read one place for a whole cell so that the cell gets a single colour. Many end in a
 * `mix` with the original, which lets a parameter fade the style in. Sizes that should follow the
 * project's scale are named in `inPixels`; a new one left out would be used unscaled.
 */
import type { EffectLook } from "../look-work.ts";

/**
 * In `pixelate` a size below 1 counts as 1, which avoids a division by zero. `stroke` takes the
 * highest alpha of 16 places around the pixel, so a thin part lying between them can be missed.
 * `hexagon` has two grids half a cell apart, and the nearer middle wins, which gives the six
 * sides. `thermal` spreads brightness over four stretches: 0.25 is violet, 0.5 red, 0.75 yellow
 * and 1 white. `emboss` gives 0.5 on even ground, where doubling it returns the original colour if
 * `keep` is 1.
 */
export const stylise: { readonly [effect: string]: EffectLook } = {
  pixelate: {
    inPixels: ["size"],
    formula: `
  vec2 b = max(set.size, 1.0) / res;
  return at((floor(uv / b) + 0.5) * b);`,
  },

  posterize: { formula: "return vec4(floor(s.rgb * set.levels) / (set.levels - 1.0), s.a);" },

  stroke: {
    inPixels: ["width"],
    formula: `
  float a = s.a;
  for (int k = 0; k < 16; k++)
    a = max(a, texture(src, uv + clockwise(vec2(set.width, 0.0), radians(22.5 * float(k))) / res).a);
  return vec4(mix(set.color, s.rgb, s.a), a);`,
  },

  chroma: {
    inPixels: ["amount"],
    formula: `
  vec2 d = (set.radial > 0.5 ? 2.0 * (uv - 0.5) : vec2(1.0, 0.0)) * set.amount / res;
  return vec4(at(uv + d).r, s.g, at(uv - d).b, s.a);`,
  },

  halftone: {
    inPixels: ["size"],
    formula: `
  float turn = radians(set.angle);
  vec2 q = clockwise(uv * res, turn) / set.size;
  vec2 middle = anticlockwise((floor(q) + 0.5) * set.size, turn) / res;
  float r = 0.62 * sqrt(1.0 - luma(at(middle).rgb));
  float k = 1.0 - smoothstep(r - 0.06, r + 0.06, length(fract(q) - 0.5));
  return vec4(mix(set.paper, mix(set.ink, 0.35 * s.rgb, set.colour), k), s.a);`,
  },

  duotone: {
    formula: `
  vec3 c = mix(set.dark, set.light, smoothstep(0.0, 1.0, luma(s.rgb)));
  return vec4(mix(s.rgb, c, set.amount), s.a);`,
  },

  lineart: {
    formula: `
  float l[9];
  for (int i = 0; i < 9; i++) l[i] = light(uv + vec2(i % 3 - 1, i / 3 - 1) * set.width / res);
  float gx = l[8] + 2.0 * l[5] + l[2] - l[6] - 2.0 * l[3] - l[0];
  float gy = l[6] + 2.0 * l[7] + l[8] - l[0] - 2.0 * l[1] - l[2];
  float e = smoothstep(set.threshold, 2.0 * set.threshold + 0.05, length(vec2(gx, gy)));
  return vec4(mix(mix(set.paper, s.rgb, set.colour), set.ink, e), s.a);`,
  },

  emboss: {
    formula: `
  vec2 d = 1.5 / res;
  float g = 0.5 + (light(uv - d) - light(uv + d)) * set.strength;
  return vec4(mix(vec3(g), 2.0 * g * s.rgb, set.keep), s.a);`,
  },

  hexagon: {
    inPixels: ["size"],
    formula: `
  const vec2 r = vec2(1.0, 1.7320508);
  vec2 p = uv * res / set.size;
  vec2 a = mod(p, r) - r / 2.0;
  vec2 b = mod(p - r / 2.0, r) - r / 2.0;
  return at((p - (length(a) < length(b) ? a : b)) * set.size / res);`,
  },

  hologram: {
    formula: `
  vec4 c = at(uv + vec2((hash(vec2(timeStep(12.0), floor(40.0 * uv.y))) - 0.5) * 0.006, 0.0));
  float l = luma(c.rgb);
  vec3 beam = set.color * (1.5 * l + 0.12);
  beam *= 1.0 - 0.35 * set.lines * (0.5 + 0.5 * sin(0.9 * uv.y * res.y - 14.0 * time));
  beam *= 0.9 + 0.1 * hash(vec2(timeStep(18.0), 1.0));
  return vec4(beam, c.a * (0.55 + 0.45 * l) * set.opacity);`,
  },

  thermal: {
    formula: `
  float l = luma(s.rgb) * 4.0;
  vec3 c = mix(vec3(0.0, 0.0, 0.25), vec3(0.5, 0.0, 0.7), clamp(l, 0.0, 1.0));
  c = mix(c, vec3(1.0, 0.1, 0.1), clamp(l - 1.0, 0.0, 1.0));
  c = mix(c, vec3(1.0, 0.85, 0.0), clamp(l - 2.0, 0.0, 1.0));
  c = mix(c, vec3(1.0), clamp(l - 3.0, 0.0, 1.0));
  return vec4(mix(s.rgb, c, set.amount), s.a);`,
  },

  infrared: {
    formula: `
  vec3 c = vec3(1.25 * s.g + 0.1 * s.r, 0.55 * s.r + 0.35 * s.b, 0.7 * s.b + 0.45 * s.g);
  return vec4(mix(s.rgb, clamp(c, 0.0, 1.0), set.amount), s.a);`,
  },

  comic: {
    formula: `
  float e = smoothstep(0.08, 0.25, length(slope(1.5))) * set.ink;
  vec3 c = floor(s.rgb * set.levels + 0.5) / set.levels;
  return vec4(mix(c, 1.15 * c, 0.3) * (1.0 - e), s.a);`,
  },

  sketch: {
    formula: `
  float l = luma(s.rgb);
  float e = clamp(5.0 * length(slope(1.2)) * set.strength, 0.0, 1.0);
  float hatching = 0.0;
  if (l <= 0.55) hatching += step(0.55, fract((uv.x + uv.y) * res.y / 5.0));
  if (l <= 0.3) hatching += step(0.55, fract((uv.x - uv.y) * res.y / 5.0));
  vec3 paper = vec3(0.97, 0.95, 0.91) * (0.96 + 0.04 * noise(uv * res / 3.0));
  return vec4(paper * (1.0 - 0.85 * e) * (1.0 - 0.28 * hatching * set.shading), s.a);`,
  },

  watercolor: {
    inPixels: ["bleed"],
    formula: `
  vec4 sum = vec4(0.0);
  for (int i = 0; i < 12; i++) {
    float reach = set.bleed * (0.4 + noise(30.0 * uv + float(i)));
    sum += texture(src, uv + clockwise(vec2(reach, 0.0), 2.39996 * float(i)) / res);
  }
  vec3 wet = plain(sum / 12.0).rgb;
  vec3 c = 0.5 * floor(6.0 * wet + 0.5) / 6.0 + 0.5 * wet;
  c = mix(c, c * (0.85 + 0.3 * fbm(uv * res / 40.0)), set.paper);
  return vec4(mix(vec3(1.0), c, 0.9), s.a);`,
  },
};
