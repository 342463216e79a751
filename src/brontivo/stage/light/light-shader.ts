import { Color, type IUniform, Matrix4, type Texture, Vector2, Vector3, Vector4 } from "three";

/** Lamps, spotlights and fires that shine at once; the nearest to the eye win. */
export const mostLamps = 24;

/** Lamps that can cast shadows at once */
export const mostLampShadows = 3;

const row = (count: number) => Array.from({ length: count }, () => new Vector4());

/**
 * All light of a stage. It is the stage's own, not the engine's: a new lamp only changes numbers, where the engine
 * would compile every material anew.
 */
export function createLightUniforms() {
  return {
    /** Towards the sun, or towards the part of the sky that plays it in a refined picture */
    sunTo: { value: new Vector3(0, 1, 0) },
    sunLight: { value: new Color() },
    /** 1 when it mirrors itself in things; a part of the sky has no edge that would show. */
    sunGleam: { value: 1 },
    /** Differs for each frame of a refined picture, so that the grain of soft shadows evens out */
    grain: { value: 0 },
    sunShadow: { value: null as Texture | null },
    sunShadowMatrix: { value: new Matrix4() },
    /** Softness in parts of the map, distance kept from the surface in metres, taps, 1 for on */
    sunShadowWay: { value: new Vector4(0, 0.02, 1, 0) },
    skyLight: { value: new Color() },
    groundLight: { value: new Color() },
    /** What mirrors show of the sky; rooms are darker than it. */
    mirrored: { value: 1 },
    lampCount: { value: 0 },
    /** Place and reach */
    lampPlace: { value: row(mostLamps) },
    /** Colour, and the kept picture that it shines into: 0 steady, 1 flickering, 2 flashing */
    lampLight: { value: row(mostLamps) },
    /** Where it aims, and the cosine of its outer angle; -2 shines everywhere */
    lampAim: { value: row(mostLamps) },
    /** Cosine of the inner angle, its row among the shadows or -1, near plane */
    lampWay: { value: row(mostLamps).map((each) => each.set(1, -1, 0.1, 0)) },
    lampShadow: { value: null as Texture | null },
    /** How strongly flickering and flashing lamps shine into a frame itself; the kept picture has them apart. */
    lampsNow: { value: new Vector2(0, 0) },
  } satisfies Record<string, IUniform>;
}

export type LightUniforms = ReturnType<typeof createLightUniforms>;

export const lightCode = /* glsl */ `
uniform vec3 sunTo, sunLight, skyLight, groundLight;
uniform highp sampler2DShadow sunShadow;
uniform mat4 sunShadowMatrix;
uniform vec4 sunShadowWay;
uniform float mirrored, sunGleam, grain;
uniform int lampCount;
uniform vec2 lampsNow;
uniform vec4 lampPlace[${mostLamps}], lampLight[${mostLamps}], lampAim[${mostLamps}], lampWay[${mostLamps}];
uniform highp sampler2DShadow lampShadow;

float sunReaches(vec3 p, vec3 n) {
  if (sunShadowWay.w < 0.5) return 1.0;
  vec3 q = (sunShadowMatrix * vec4(p + n * sunShadowWay.y, 1.0)).xyz;
  vec3 edge = min(q, 1.0 - q);
  if (min(edge.x, min(edge.y, edge.z)) < 0.0) return 1.0;
  #ifdef CASTS_PLAINLY
  return texture(sunShadow, q);
  #else
  if (sunShadowWay.z < 1.5) return texture(sunShadow, q);
  // Turned by another angle at each pixel, so that few taps look soft
  float turn = 6.2832 * fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)) + grain));
  float light = 0.0;
  for (int i = 0; i < int(sunShadowWay.z); i++) {
    float a = turn + float(i) * 2.399963;
    vec2 off = vec2(cos(a), sin(a)) * sqrt((float(i) + 0.5) / sunShadowWay.z) * sunShadowWay.x;
    light += texture(sunShadow, vec3(q.xy + off, q.z));
  }
  return light / sunShadowWay.z;
  #endif
}

/** Six views round each lamp lie in one picture, three beside each other, two rows a lamp. */
float lampTap(vec3 v, vec4 way, float far) {
  vec3 a = abs(v);
  float m = max(a.x, max(a.y, a.z));
  vec2 st;
  vec2 cell;
  if (a.x == m) { st = vec2(v.x > 0.0 ? v.z : -v.z, v.y); cell = vec2(0.0, v.x > 0.0 ? 0.0 : 1.0); }
  else if (a.y == m) { st = vec2(v.y > 0.0 ? v.x : -v.x, v.z); cell = vec2(1.0, v.y > 0.0 ? 0.0 : 1.0); }
  else { st = vec2(v.z > 0.0 ? -v.x : v.x, v.y); cell = vec2(2.0, v.z > 0.0 ? 0.0 : 1.0); }
  st = clamp(st / m * 0.5 + 0.5, 0.004, 0.996);
  float near = way.z;
  float depth = 0.5 + 0.5 * ((far + near) - 2.0 * far * near / (m * 0.972)) / (far - near);
  vec2 at = (cell + vec2(0.0, 2.0 * way.y) + st) / vec2(3.0, ${mostLampShadows * 2}.0);
  return texture(lampShadow, vec3(at, depth));
}

/** A flame is no point: its shadows are soft. */
float lampReaches(vec3 v, vec4 way, float reach) {
  #ifdef CASTS_PLAINLY
  return 1.0;
  #else
  if (way.y < -0.5) return 1.0;
  float turn = 6.2832 * fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)) + grain));
  vec3 across = normalize(cross(v, abs(v.y) > 0.9 * length(v) ? vec3(1.0, 0.0, 0.0) : vec3(0.0, 1.0, 0.0)));
  vec3 up = normalize(cross(v, across));
  float light = 0.0;
  for (int i = 0; i < 4; i++) {
    float a = turn + float(i) * 2.399963;
    light += lampTap(v + (across * cos(a) + up * sin(a)) * (0.008 + 0.01 * float(i)) * length(v), way, reach);
  }
  return light * 0.25;
  #endif
}

/** How bright a light mirrors itself in a surface */
float shineOf(vec3 n, vec3 v, vec3 l, float rough) {
  vec3 h = normalize(v + l);
  float nh = max(dot(n, h), 0.0), lh = max(dot(l, h), 0.1);
  float r2 = rough * rough;
  float d = nh * nh * (r2 * r2 - 1.0) + 1.00001;
  return min(r2 * r2 / (d * d * lh * lh * (rough + 0.5) * 4.0), 40.0);
}
`;
