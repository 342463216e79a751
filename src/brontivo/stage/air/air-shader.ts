import { Color, type IUniform, Vector2, Vector3, Vector4 } from "three";
import type { Air } from "./air.ts";

/** What every material of a stage reads of the air; one set for each stage, shared by identity. */
export function createAirUniforms() {
  return {
    airTop: { value: new Color() },
    airMiddle: { value: new Color() },
    airHorizon: { value: new Color() },
    /** Colour of the glow round the sun */
    airGlow: { value: new Color() },
    airSun: { value: new Vector3(0, 1, 0) },
    /** Colour of the fog and how much it has of it; the rest is the sky that stands behind */
    fogColour: { value: new Vector4() },
    /** Where it begins and where nothing shines through any more, in metres */
    fogReach: { value: new Vector2(60, 400) },
    fogHeight: { value: 0 },
  } satisfies Record<string, IUniform>;
}

export type AirUniforms = ReturnType<typeof createAirUniforms>;

export function setAir(uniforms: AirUniforms, { palette, sunDirection, fog }: Air): void {
  uniforms.airTop.value.copy(palette.top);
  uniforms.airMiddle.value.copy(palette.middle);
  uniforms.airHorizon.value.copy(palette.horizon);
  uniforms.airGlow.value.copy(palette.sun).multiplyScalar(Math.min(1.3, palette.sunPower * 0.5));
  uniforms.airSun.value.copy(sunDirection);
  uniforms.fogColour.value.set(fog.colour.r, fog.colour.g, fog.colour.b, fog.share);
  uniforms.fogReach.value.set(fog.near, fog.far);
  uniforms.fogHeight.value = fog.height;
}

/**
 * The colour of the air in a direction: the sky shows it, and everything far fades into it, so that no horizon is
 * ever a hard line.
 */
export const airCode = /* glsl */ `
uniform vec3 airTop, airMiddle, airHorizon, airGlow, airSun;
uniform vec4 fogColour;
uniform vec2 fogReach;
uniform float fogHeight;

vec3 airColour(vec3 d) {
  float h = max(d.y, 0.0);
  float s = max(dot(d, airSun), 0.0);
  float s3 = s * s * s;
  float s12 = s3 * s3 * s3 * s3;
  vec3 c = mix(airHorizon, airMiddle, smoothstep(0.0, 0.24, h));
  c = mix(c, airTop, smoothstep(0.1, 0.75, h));
  return c + airGlow * (s3 * 0.2 + s12 * 0.55) * exp(-2.6 * h);
}

vec3 fogOf(vec3 d) {
  d.y = max(d.y, 0.0);
  return mix(airColour(d), fogColour.rgb, fogColour.a);
}

/** The air between the eye and what lies so many metres away: its colour, and how much it hides */
vec4 airBefore(vec3 way, float metres) {
  float t = clamp((metres - fogReach.x) / (fogReach.y - fogReach.x), 0.0, 1.0);
  return vec4(fogOf(way), t * (1.0 + t - t * t));
}

vec4 airBefore(vec3 p) {
  vec3 v = p - cameraPosition;
  float l = length(v);
  return airBefore(v / l, l);
}
`;

/** Smooth chance in two dimensions, for clouds and water */
export const noiseCode = /* glsl */ `
float chance(vec2 p) {
  uvec2 q = uvec2(ivec2(floor(p)));
  uint h = (q.x * 1597334677u ^ q.y * 3812015801u) * 747796405u + 2891336453u;
  h = ((h >> ((h >> 28u) + 4u)) ^ h) * 277803737u;
  return float(((h >> 22u) ^ h) & 16777215u) / 16777216.0;
}
float softChance(vec2 p) {
  vec2 i = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  return mix(mix(chance(i), chance(i + vec2(1, 0)), f.x), mix(chance(i + vec2(0, 1)), chance(i + vec2(1, 1)), f.x), f.y);
}
`;
