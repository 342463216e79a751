/*
 * Works out a clip's transparency from its key settings in a single pass over the picture.
 * `needed` tells whether the key is switched on, and `run` turns its settings into the uniforms
 * that keyProgram reads. The shader finds a matte by colour distance or by light, shrinks it,
 * takes the key's tint out of the colour and then writes both.
 */
import { shaderPrelude } from "../gpu/shaders.ts";
import type { LookStep, PassProgram } from "./look-work.ts";

/**
 * The matte is read at five places whose weights add up to 1: 0.4 + 4 * 0.15. Choke then cuts the
 * low end and stretches the rest: 0.6 with a choke of 0.2 gives 0.4 / 0.8 = 0.5.
 */
const keyProgram: PassProgram = {
  name: "key",
  fragment: `${shaderPrelude}
uniform vec3 keyColour;
uniform float tolerance;
uniform float softness;
uniform float spill;
uniform float choke;
uniform float edge;
uniform float byLight;
uniform vec2 light;
uniform float showMatte;

// Light, then how blue and how red
vec3 parted(vec3 c) {
  return vec3(luma(c), dot(c, vec3(-0.1146, -0.3854, 0.5)), dot(c, vec3(0.5, -0.4542, -0.0458)));
}
vec3 joined(vec3 c) {
  return c.x + vec3(1.5748 * c.z, -0.1873 * c.y - 0.4681 * c.z, 1.8556 * c.y);
}
float matte(vec2 t) {
  vec3 c = at(t).rgb;
  if (byLight > 0.5) return smoothstep(light.x, light.y, luma(c));
  float away = distance(parted(c).yz, parted(keyColour).yz);
  return smoothstep(tolerance, tolerance + max(softness, 0.001), away);
}
void main() {
  vec4 c = at(uv);
  vec2 d = edge / res;
  float sides = matte(uv + vec2(d.x, 0.0)) + matte(uv - vec2(d.x, 0.0))
    + matte(uv + vec2(0.0, d.y)) + matte(uv - vec2(0.0, d.y));
  float a = 0.4 * matte(uv) + 0.15 * sides;
  a = clamp((a - choke) / max(1.0 - choke, 0.001), 0.0, 1.0) * c.a;
  if (byLight < 0.5 && spill > 0.0) {
    vec3 p = parted(c.rgb);
    vec2 towards = normalize(parted(keyColour).yz + 0.00001);
    // Only what leans to the key's colour is taken out, and a little of it comes back as light.
    float leaning = max(dot(p.yz, towards), 0.0) * spill;
    c.rgb = clamp(joined(p + vec3(leaning * 0.15, -towards * leaning)), 0.0, 1.0);
  }
  colour = showMatte > 0.5 ? vec4(a, a, a, 1.0) : weigh(vec4(c.rgb, a));
}`,
};

/** Makes one colour, or what is dark, transparent. */
export const keyStep: LookStep = {
  needed: ({ key }) => !!key?.enabled,
  run(work, picture) {
    const { key } = work.subject.clip;
    if (!key) return picture;
    // `edge` is a distance in pixels of the picture, so it is multiplied by `dot` to look equally
    // wide in larger exports.
    return work.pass(keyProgram, picture, {
      keyColour: key.color,
      tolerance: key.tolerance / 2,
      softness: key.softness / 2,
      spill: key.spill,
      choke: key.choke,
      edge: key.edgeSoft * 2.5 * work.subject.dot,
      byLight: key.mode === "luma",
      light: [key.lumaLo, key.lumaHi],
      showMatte: key.viewMatte,
    });
  },
};
