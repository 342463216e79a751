/*
 * Builds the fragment shader that paints one pattern. The table holds the body of paint for each
 * name, and patternCode sets the chosen body between the shared noise functions and main. A body
 * sees the place u and returns three measures, which main fits into 0 to 1 and writes out. Noise
 * is built in steps: chance hashes a cell, slopeAt turns that into a direction, waves blends the
 * four corners of a cell, and layers sums waves of growing fineness. A new body must end with a
 * return and must meet itself at the edges of the tile.
 */
import type { SurfacePattern } from "../../model/records/index.ts";

/**
 * Patterns are painted once, by the graphics card, and know no colours: red says how much of the second colour there
 * is, green how bright it is (half is as it is), blue how high it stands. One tile is a metre; all periods close.
 */
const paints: Readonly<Record<SurfacePattern | "cobbles" | "weather", string>> = {
  plain: `float t = layers(u, 6.0, 3); return vec3(0.0, 1.0 + 0.05 * t, 0.5 + 0.1 * t);`,
  wood: `
    // Six boards a metre, each cut from another part of the trunk
    float board = floor(u.x * 6.0);
    float luck = chance(vec2(board, 3.0));
    float inBoard = fract(u.x * 6.0);
    float seam = smoothstep(0.0, 0.035, min(inBoard, 1.0 - inBoard));
    float bend = layers(vec2(u.x + luck, u.y), 3.0, 3);
    float ring = 0.5 + 0.5 * sin(6.2832 * (inBoard * (2.0 + floor(luck * 3.0)) + luck * 7.0 + bend * 0.7));
    float fibre = layers(vec2(u.x * 16.0, u.y), 4.0, 2);
    return vec3(0.45 * ring * ring + 0.2 * fibre + 0.15 + 0.6 * (1.0 - seam), (0.9 + 0.2 * luck) * (0.7 + 0.3 * seam), 0.35 * seam + 0.25 + 0.08 * ring + 0.08 * fibre);`,
  grain: `
    float t = layers(u, 28.0, 2), b = layers(u, 5.0, 3);
    return vec3(0.2 + 0.18 * t + 0.25 * b, 1.0 + 0.07 * t, 0.5 + 0.3 * t);`,
  stone: `
    float t = layers(u, 5.0, 4), c = abs(layers(u + 0.37, 4.0, 3));
    float crack = smoothstep(0.024, 0.004, c);
    return vec3(0.24 + 0.35 * t, 1.0 + 0.08 * layers(u, 18.0, 2) - 0.35 * crack, 0.5 + 0.3 * t - 0.25 * crack);`,
  brick: `
    float row = floor(u.y * 8.0);
    float along = u.x * 4.0 + 0.5 * mod(row, 2.0);
    vec2 at = vec2(fract(along), fract(u.y * 8.0));
    float luck = chance(vec2(mod(floor(along), 4.0), row));
    float e = layers(u, 12.0, 3);
    vec2 away = min(at, 1.0 - at) * vec2(2.0, 1.0);
    float stone = smoothstep(0.04, 0.11, min(away.x, away.y) + 0.02 * e);
    return vec3(mix(1.0, 0.1 * luck, stone), mix(1.0, 0.82 + 0.34 * luck + 0.08 * e, stone), mix(0.2, 0.6 + 0.1 * e, stone));`,
  tiles: `
    vec2 at = fract(u * 4.0);
    vec2 away = min(at, 1.0 - at);
    float tile = smoothstep(0.015, 0.035, min(away.x, away.y));
    float luck = chance(floor(u * 4.0));
    return vec3(1.0 - tile, mix(0.9, 0.95 + 0.1 * luck + 0.04 * layers(u, 9.0, 3), tile), mix(0.25, 0.65, tile));`,
  checks: `
    vec2 at = floor(u * 4.0);
    float t = layers(u, 9.0, 3);
    return vec3(mod(at.x + at.y, 2.0), 1.0 + 0.03 * t, 0.5);`,
  stripes: `return vec3(mod(floor(u.x * 8.0), 2.0), 1.0 + 0.02 * layers(u, 9.0, 2), 0.5);`,
  fabric: `
    float a = 0.5 + 0.5 * sin(6.2832 * 64.0 * u.x), b = 0.5 + 0.5 * sin(6.2832 * 64.0 * u.y);
    float n = layers(u, 10.0, 2);
    return vec3(0.35 * a * b + 0.12 * n + 0.05, 1.0 + 0.05 * n, 0.5 + 0.15 * (a - b));`,
  scales: `
    // Rows of overlapping discs; an even number of them, so that the last meets the first
    float best = 9.0;
    float luck = 0.0;
    for (int k = 0; k < 2; k++) {
      float row = floor(u.y * 10.0) + float(k);
      float along = u.x * 8.0 + 0.5 * mod(row, 2.0);
      vec2 off = vec2(fract(along) - 0.5, (u.y * 10.0 - row) * 0.8);
      float j = length(off) / 0.78;
      if (j < 1.0 && best > 1.0) { best = j; luck = chance(vec2(mod(floor(along), 8.0), mod(row, 10.0))); }
    }
    best = min(best, 1.0);
    return vec3(0.85 * best * best * best, 0.94 + 0.12 * luck, 0.75 - 0.5 * best * best);`,
  marble: `
    float t = layers(u, 3.0, 5);
    float b = abs(sin(3.14159 * (3.0 * u.x + 2.0 * u.y + 2.6 * t)));
    float thin = abs(layers(u + 0.5, 4.0, 4));
    return vec3(0.75 * pow(1.0 - b, 6.0) + 0.35 * smoothstep(0.05, 0.0, thin) + 0.05 * t, 1.0, 0.5);`,
  // Round stones, of which only the ground has so many: each pixel belongs to the nearest, with sand where two meet
  cobbles: `
    vec2 f = fract(u * 18.0);
    float near = 9.0, next = 9.0, luck = 0.0;
    for (int k = 0; k < 9; k++) {
      vec2 to = vec2(k % 3, k / 3) - 1.0;
      vec2 stone = mod(floor(u * 18.0) + to, 18.0);
      vec2 off = abs(to + 0.5 + 0.5 * (vec2(chance(stone), chance(stone + 40.0)) - 0.5) - f);
      float away = mix(length(off), max(off.x, off.y), 0.35);
      if (away < near) { next = near; near = away; luck = chance(stone + 80.0); }
      else next = min(next, away);
    }
    float inside = next - near;
    float stone = smoothstep(0.04, 0.16, inside);
    float e = layers(u, 24.0, 2);
    return vec3(0.9 * (1.0 - stone) + 0.15 * luck, mix(0.62, 0.86 + 0.3 * luck + 0.08 * e, stone), stone * (0.25 + 0.7 * sqrt(min(inside, 0.6) / 0.6)) + 0.04 * e);`,
  // Broad patches for dirt and moss, and thin lines for veins
  weather: `return vec3(0.5 + 0.5 * layers(u, 4.0, 4), 0.5 * abs(layers(u + 0.2, 5.0, 3)), 0.0);`,
};

/**
 * Takes in the two names that paints adds, cobbles and weather; the record type demands a body for
 * each name. Bodies that number their pieces wrap the numbers, so a piece cut by the edge keeps
 * its luck on both sides. In an odd row of bricks, along is 0.5 at the left edge and 4.5 at the
 * right; floor gives 0 and 4, and mod 4 makes both brick 0. The count of rows must be even where
 * odd rows are shifted, as with 8 for bricks and 10 for scales, or the last row would not fit the
 * first.
 */
export type PaintedPattern = keyof typeof paints;

/**
 * Green is halved before the clamp so that brightness above 1 survives: 1.16 is stored as 0.58,
 * and 1 as 0.5. Weather keeps its green whole, as it measures thin lines there and no brightness.
 * In layers the cells double and the weight halves each round, so layers(u, 6.0, 3) adds 6, 12 and
 * 24 cells with 0.6, 0.3 and 0.15; cells must be a whole number for the tile to close. The text
 * has no version line, so whoever compiles it must set GLSL ES 3.00, which in, out and uint need.
 */
export const patternCode = (pattern: PaintedPattern): string => /* glsl */ `
precision highp float;
in vec2 vUv;
out vec4 colour;
float chance(vec2 p) {
  uvec2 q = uvec2(ivec2(floor(p)));
  uint h = (q.x * 1597334677u ^ q.y * 3812015801u) * 747796405u + 2891336453u;
  h = ((h >> ((h >> 28u) + 4u)) ^ h) * 277803737u;
  return float(((h >> 22u) ^ h) & 16777215u) / 16777216.0;
}
vec2 slopeAt(vec2 p, float period) {
  float a = 6.2832 * chance(mod(p, period) + period * 1.7);
  return vec2(cos(a), sin(a));
}
// Chance with slopes, whose period is a whole number of cells
float waves(vec2 p, float period) {
  vec2 i = floor(p), f = fract(p);
  vec2 s = f * f * f * (f * (f * 6.0 - 15.0) + 10.0);
  float a = dot(slopeAt(i, period), f), b = dot(slopeAt(i + vec2(1, 0), period), f - vec2(1, 0));
  float c = dot(slopeAt(i + vec2(0, 1), period), f - vec2(0, 1)), d = dot(slopeAt(i + 1.0, period), f - 1.0);
  return 1.5 * mix(mix(a, b, s.x), mix(c, d, s.x), s.y);
}
float layers(vec2 u, float cells, int count) {
  float sum = 0.0, power = 0.6;
  for (int i = 0; i < count; i++) {
    sum += waves(u * cells, cells) * power;
    cells *= 2.0;
    power *= 0.5;
  }
  return sum;
}
vec3 paint(vec2 u) { ${paints[pattern]} }
void main() {
  vec3 p = paint(vUv);
  colour = vec4(clamp(vec3(p.x, ${pattern === "weather" ? "p.y" : "p.y * 0.5"}, p.z), 0.0, 1.0), 1.0);
}`;
