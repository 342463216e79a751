/**
 * How each transition mixes two pictures, by the ids of `TRANSITIONS`. Body of a GLSL function of `uv` and the progress
 * `p`, which `transitionShaderSource` explains. `res` is the frame in pixels of the project, so a preview shows the
 * same blocks as the film.
 */
export const transitionLooks: { readonly [transition: string]: string } = {
  cross: "return mix(A(uv), B(uv), p);",

  additive: "return min(A(uv) * min(1.0, 2.0 - 2.0 * p) + B(uv) * min(1.0, 2.0 * p), 1.0);",

  dipblack: "return p < 0.5 ? mix(A(uv), black, 2.0 * p) : mix(black, B(uv), 2.0 * p - 1.0);",

  dipwhite: "return p < 0.5 ? mix(A(uv), vec4(1.0), 2.0 * p) : mix(vec4(1.0), B(uv), 2.0 * p - 1.0);",

  luma: `
  vec4 b = B(uv);
  float l = luma(b.rgb);
  return mix(A(uv), b, smoothstep(l - 0.15, l + 0.15, 1.3 * p - 0.15));`,

  ink: `
  float n = 0.7 * fbm(4.0 * uv + 3.1) + 0.3 * fbm(13.0 * uv);
  float t = 1.3 * p - 0.15;
  return mix(B(uv), A(uv), smoothstep(t - 0.06, t + 0.06, 1.0 - n));`,

  blurdissolve: `
  vec2 reach = 14.0 * swell / res;
  vec4 sum = vec4(0.0);
  for (int i = -1; i <= 1; i++)
    for (int j = -1; j <= 1; j++) {
      vec2 t = uv + vec2(i, j) * reach;
      sum += mix(A(t), B(t), p);
    }
  return sum / 9.0;`,

  wipe: `
  vec2 d = anticlockwise(vec2(1.0, 0.0), radians(set.angle));
  float x = dot(uv - 0.5, d) / (abs(d.x) + abs(d.y)) + 0.5;
  float soft = max(set.soft, 0.001);
  return mix(B(uv), A(uv), smoothstep(p * (1.0 + soft) - soft, p * (1.0 + soft), 1.0 - x));`,

  // The longer part of a slanted way is a whole frame, or corners of the other clip would stay in sight.
  push: `
  vec2 d = anticlockwise(vec2(1.0, 0.0), radians(set.angle));
  d /= max(abs(d.x), abs(d.y));
  vec2 a = uv + d * eased;
  vec2 b = uv + d * (eased - 1.0);
  return inside(b) ? B(b) : inside(a) ? A(a) : vec4(0.0);`,

  cover: `
  vec2 d = anticlockwise(vec2(1.0, 0.0), radians(set.angle));
  d /= max(abs(d.x), abs(d.y));
  float e = 1.0 - pow(1.0 - p, 3.0);
  vec2 b = uv + d * (e - 1.0);
  return inside(b) ? B(b) : darker(A(uv), 1.0 - 0.35 * e);`,

  split: `
  float off = uv.x - 0.5;
  return abs(off) < eased / 2.0 ? B(uv) : A(vec2(uv.x + sign(off) * -eased / 2.0, uv.y));`,

  whip: `
  vec4 sum = vec4(0.0);
  for (int i = 0; i < 16; i++) {
    float x = uv.x + eased + (float(i) / 15.0 - 0.5) * 0.25 * swell;
    sum += x < 1.0 ? A(vec2(x, uv.y)) : B(vec2(x - 1.0, uv.y));
  }
  return sum / 16.0;`,

  filmroll: `
  vec4 sum = vec4(0.0);
  for (int i = 0; i < 12; i++) {
    float y = uv.y - eased + (float(i) / 11.0 - 0.5) * 0.2 * swell;
    sum += y > 0.0 ? A(vec2(uv.x, y)) : B(vec2(uv.x, y + 1.0));
  }
  return sum / 12.0;`,

  zoomin: `
  vec2 c = uv - 0.5;
  vec4 a = vec4(0.0);
  vec4 b = vec4(0.0);
  for (int i = 0; i < 14; i++) {
    float t = float(i) / 13.0 * swell;
    a += A(c / (1.0 + 2.4 * p + 0.35 * t) + 0.5);
    b += B(clamp(c * (1.0 + 1.8 * (1.0 - p) - 0.25 * t) + 0.5, 0.0, 1.0));
  }
  return mix(a, b, smoothstep(0.35, 0.65, p)) / 14.0;`,

  zoomout: `
  vec2 c = uv - 0.5;
  vec2 t = c / (0.2 + 0.8 * eased) + 0.5;
  return mix(A(c * (1.0 + 1.2 * eased) + 0.5), inside(t) ? B(t) : vec4(0.0), smoothstep(0.2, 0.7, p));`,

  spin: `
  float turn = 6.2831853 * eased * (set.reverse > 0.5 ? 1.0 : -1.0);
  vec2 k = clockwise((uv - 0.5) * vec2(aspect, 1.0), turn) / (1.0 + 1.5 * swell);
  vec2 t = fract(k / vec2(aspect, 1.0) + 0.5);
  return mix(A(t), B(t), smoothstep(0.4, 0.6, p));`,

  swirl: `
  vec2 k = (uv - 0.5) * vec2(aspect, 1.0);
  vec2 t = clockwise(k, 9.0 * swell * max(0.0, 1.0 - length(k))) / vec2(aspect, 1.0) + 0.5;
  return mix(A(t), B(t), smoothstep(0.3, 0.7, p));`,

  flash: `
  float distance = 7.0 * (p - 0.5);
  return mix(mix(A(uv), B(uv), smoothstep(0.45, 0.55, p)), vec4(1.0), exp(-distance * distance));`,

  burn: `
  float n = fbm(3.0 * uv + 2.0 * p);
  float t = 1.6 * p - 0.3;
  float edge = smoothstep(t - 0.15, t, n) - smoothstep(t, t + 0.25, n);
  vec4 base = mix(B(uv), A(uv), smoothstep(t - 0.1, t + 0.1, n));
  vec3 fire = mix(vec3(1.0, 0.45, 0.08), vec3(1.0, 0.95, 0.7), edge);
  vec3 light = 1.6 * edge * fire + vec3(1.0, 0.5, 0.1) * 0.25 * swell;
  float a = screened(base, light).a;
  return vec4(min(base.rgb + light, a), a);`,

  leak: `
  float n = fbm(vec2(1.5 * uv.x + 1.2 * p, uv.y));
  vec3 warm = mix(vec3(1.0, 0.55, 0.2), vec3(1.0, 0.3, 0.5), uv.y);
  vec4 base = mix(A(uv), B(uv), smoothstep(0.35, 0.65, p));
  return screened(base, warm * smoothstep(0.3, 0.9, n + 0.4 * swell) * 1.6 * swell);`,

  glitch: `
  float t = floor(24.0 * p);
  float row = floor(24.0 * uv.y);
  float shift = step(0.5, hash(vec2(t, row))) * (hash(vec2(row, t)) - 0.5) * 0.25 * swell;
  vec2 q = vec2(fract(uv.x + shift), uv.y);
  vec2 d = vec2(0.03 * swell, 0.0);
  vec4 red = p < 0.5 ? A(q + d) : B(q + d);
  vec4 green = p < 0.5 ? A(q) : B(q);
  vec4 blue = p < 0.5 ? A(q - d) : B(q - d);
  return vec4(red.r, green.g, blue.b, max(red.a, max(green.a, blue.a)));`,

  chromawarp: `
  vec2 d = vec2(0.12 * swell, 0.0);
  vec4 a = A(uv - d);
  vec4 b = B(uv + d);
  vec4 a0 = A(uv - 1.5 * d);
  vec4 a1 = A(uv - 0.5 * d);
  vec4 b0 = B(uv + 0.5 * d);
  vec4 b1 = B(uv + 1.5 * d);
  return mix(
    vec4(a0.r, a.g, a1.b, max(a.a, max(a0.a, a1.a))),
    vec4(b0.r, b.g, b1.b, max(b.a, max(b0.a, b1.a))),
    eased);`,

  pixelate: `
  float k = max(1.0, floor(60.0 * swell));
  vec2 t = k < 1.5 ? uv : (floor(uv * res / k) + 0.5) * k / res;
  return p < 0.5 ? A(t) : B(t);`,

  iris: `
  float d = length((uv - 0.5) * vec2(aspect, 1.0));
  float r = 0.55 * p * length(vec2(aspect, 1.0));
  return mix(B(uv), A(uv), smoothstep(r - 0.01, r + 0.01, d));`,

  clock: `
  vec2 c = uv - 0.5;
  float q = atan(c.x, c.y) / 6.2831853 + 0.5;
  return mix(A(uv), B(uv), smoothstep(q - 0.005, q + 0.005, mix(-0.005, 1.005, p)));`,

  // Its notch is narrow: to hide the lower corners, it ends larger in wide frames.
  heart: `
  vec2 k = (uv - vec2(0.5, 0.45)) * vec2(aspect, 1.0) / max(p * (1.0 + 1.3 * aspect), 0.001);
  k.y -= 0.45 * sqrt(abs(k.x));
  return mix(B(uv), A(uv), smoothstep(-0.01, 0.01, length(k) - 0.5));`,

  diamond: `
  vec2 k = abs(uv - 0.5) * vec2(aspect, 1.0);
  float r = mix(-0.01, 1.02 * (0.5 * aspect + 0.5), p);
  return mix(B(uv), A(uv), smoothstep(r - 0.01, r + 0.01, k.x + k.y));`,

  barndoor: `
  float d = 2.0 * abs(uv.x - 0.5);
  return mix(B(uv), A(uv), smoothstep(p - 0.01, p + 0.01, d));`,

  radial: `
  float q = atan(uv.y, uv.x) / 1.5707963;
  return mix(A(uv), B(uv), smoothstep(q - 0.02, q + 0.02, 1.04 * p));`,

  tiles: `
  vec2 cell = uv * vec2(8.0, 5.0);
  vec2 g = floor(cell);
  float delay = 0.6 * hash(g) + 0.4 * (g.x + g.y) / 12.0;
  float t = clamp((p - 0.7 * delay) / 0.3, 0.0, 1.0);
  if (2.0 * abs(fract(cell.x) - 0.5) > abs(cos(3.14159265 * t))) return black;
  return t < 0.5 ? A(uv) : B(uv);`,

  cube: `
  float turn = eased * 1.5707963;
  float edge = cos(turn) / (cos(turn) + sin(turn) + 0.00001);
  bool leaving = uv.x < edge;
  float x = leaving ? uv.x / max(edge, 0.00001) : (uv.x - edge) / max(1.0 - edge, 0.00001);
  float z = 1.0 + 0.28 * (leaving ? (1.0 - x) * sin(turn) : x * cos(turn));
  vec2 t = vec2(x, (uv.y - 0.5) * z + 0.5);
  if (!inside(t)) return black;
  return leaving ? darker(A(t), 1.0 - 0.4 * eased) : darker(B(t), 0.6 + 0.4 * eased);`,

  doorway: `
  float h = 2.0 * abs(uv.x - 0.5);
  if (h < eased) {
    vec2 t = (uv - 0.5) / (0.6 + 0.4 * eased) + 0.5;
    return darker(B(clamp(t, 0.0, 1.0)), 0.5 + 0.5 * eased);
  }
  float x = (h - eased) / max(1.0 - eased, 0.0001);
  float z = 1.0 + 0.5 * (1.0 - x) * eased;
  vec2 t = vec2(0.5 + 0.5 * x * (uv.x < 0.5 ? -1.0 : 1.0), (uv.y - 0.5) * z + 0.5);
  return inside(t) ? darker(A(t), 1.0 - 0.5 * eased) : black;`,

  flip: `
  float turn = 3.14159265 * p;
  float side = p < 0.5 ? 1.0 : -1.0;
  vec2 c = uv - 0.5;
  vec2 t = vec2(c.x / max(abs(cos(turn)), 0.001), c.y * (1.0 + 0.25 * sin(turn) * c.x * side)) + 0.5;
  if (!inside(t)) return black;
  return p < 0.5 ? darker(A(t), 1.0 - 0.6 * p) : darker(B(t), 0.4 + 1.2 * (p - 0.5));`,
};
