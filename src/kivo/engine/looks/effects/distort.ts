/*
 * Bends the picture by working out, for each pixel, where to read from instead of where to move
 * it. A shift of the reading place to the right therefore moves the picture to the left.
 * Parameters measured in pixels are listed in `inPixels` and divided by `res` before they are
 * added to `uv`.
 */
import type { EffectLook } from "../look-work.ts";

/**
 * Multiplying x by `aspect` makes circles round, and dividing by it afterwards leads back to `uv`.
 * The tests for `d > 0.0` avoid a division by zero in the very middle. A twirl falls off with the
 * square: at half the radius, 180 degrees become 45. The kaleidoscope folds its angle: with 6
 * segments a wedge is 60 degrees, and both 10 and 50 become 20.
 */
export const distort: { readonly [effect: string]: EffectLook } = {
  lens: {
    formula: `
  vec2 p = 2.0 * (uv - 0.5) / set.zoom;
  vec2 t = p * (1.0 + 0.5 * set.amount * dot(p, p)) / 2.0 + 0.5;
  return inside(t) ? at(t) : vec4(0.0);`,
  },

  kaleido: {
    formula: `
  vec2 p = (uv - 0.5) * vec2(aspect, 1.0);
  float wedge = 6.2831853 / max(set.segments, 2.0);
  float angle = abs(mod(atan(p.y, p.x) + time * set.spin, wedge) - wedge / 2.0);
  vec2 t = length(p) / set.zoom * vec2(cos(angle) / aspect, sin(angle));
  return at(fract(t + 0.5));`,
  },

  wave: {
    inPixels: ["amp"],
    formula: `
  bool level = set.dir < 0.5;
  float along = level ? uv.y : uv.x;
  float shift = sin(6.283 * (along * set.freq + time * set.speed)) * set.amp;
  return at(uv + (level ? vec2(shift, 0.0) : vec2(0.0, shift)) / res);`,
  },

  ripple: {
    inPixels: ["amp", "wavelength"],
    formula: `
  vec2 q = (uv - 0.5) * res;
  float d = length(q);
  float shift = sin(6.283 * (d / set.wavelength - time * set.speed)) * set.amp;
  return at(uv + (d > 0.0 ? q / d : vec2(0.0)) * shift / res);`,
  },

  twirl: {
    formula: `
  vec2 p = (uv - 0.5) * vec2(aspect, 1.0);
  float k = max(0.0, 1.0 - length(p) / set.radius);
  return at(clockwise(p, radians(set.angle) * k * k) / vec2(aspect, 1.0) + 0.5);`,
  },

  bulge: {
    formula: `
  vec2 c = vec2(set.cx, 1.0 - set.cy);
  vec2 p = (uv - c) * vec2(aspect, 1.0);
  float d = length(p) / set.radius;
  if (d < 1.0) p *= mix(1.0, smoothstep(0.0, 1.0, d), set.amount);
  return at(p / vec2(aspect, 1.0) + c);`,
  },

  liquid: {
    formula: `
  float t = time * set.speed;
  vec2 o = vec2(fbm(uv * set.scale + t), fbm(uv * set.scale + 7.3 - t)) - 0.5;
  return at(uv + o * set.amount * 0.12);`,
  },

  shockwave: {
    formula: `
  vec2 wide = vec2(aspect, 1.0);
  vec2 q = (uv - vec2(set.cx, 1.0 - set.cy)) * wide;
  float d = length(q);
  float ring = d - 1.3 * set.progress;
  float k = 1.0 - smoothstep(0.0, set.width, abs(ring));
  vec2 n = d > 0.0 ? q / d / wide : vec2(0.0);
  vec4 c = at(uv - n * ring * k * set.strength * 0.35);
  return vec4(c.rgb + 0.12 * k * set.strength, c.a);`,
  },

  heathaze: {
    formula: `
  float t = time * set.speed;
  vec2 o = vec2(
    noise(vec2(26.0 * uv.x, 9.0 * uv.y - 2.0 * t)),
    noise(vec2(18.0 * uv.x + 3.0, 11.0 * uv.y - 1.7 * t))) - 0.5;
  return at(uv + o * set.amount * 0.018);`,
  },

  rgbwave: {
    inPixels: ["amount"],
    formula: `
  vec2 w = vec2(sin(6.283 * (uv.y * set.freq + time * set.speed)) * set.amount / res.x, 0.0);
  return vec4(at(uv + w).r, s.g, at(uv - w).b, s.a);`,
  },
};
