import { shaderPrelude } from "../../gpu/shaders.ts";
import type { PassProgram } from "../look-work.ts";

// What the effects of several passes are made of. Colours are multiplied by alpha here.

const program = (name: string, main: string): PassProgram => ({
  name,
  fragment: `${shaderPrelude}${main}`,
});

/** What is brighter than the threshold */
export const brightFragment = program(
  "bright",
  `
uniform float threshold;
void main() {
  vec4 c = texture(src, uv);
  colour = vec4(c.rgb * smoothstep(threshold, threshold + 0.25, luma(plain(c).rgb)), c.a);
}`,
);

/**
 * The light of `other` on a picture: added, or laid over it where `screen` is 1. Where nothing is below, the light is
 * as opaque as it is strong, so that letters glow into the empty picture around them.
 */
export const lightFragment = program(
  "light",
  `
uniform sampler2D other;
uniform vec3 tint;
uniform float screen;
void main() {
  vec4 c = texture(src, uv);
  vec3 light = clamp(texture(other, uv).rgb * tint, 0.0, 1.0);
  float a = c.a + max(light.r, max(light.g, light.b)) * (1.0 - c.a);
  colour = vec4(min(c.rgb + light * mix(vec3(1.0), 1.0 - c.rgb, screen), a), a);
}`,
);

/** Away from the blurred picture by `amount` */
export const sharpenFragment = program(
  "sharpen",
  `
uniform sampler2D other;
uniform float amount;
void main() {
  vec4 c = texture(src, uv);
  vec3 sharp = plain(c).rgb;
  sharp += (sharp - plain(texture(other, uv)).rgb) * amount;
  colour = weigh(vec4(clamp(sharp, 0.0, 1.0), c.a));
}`,
);

/** Sharp in a band that lies `focus` from the top, blurred beyond */
export const tiltFragment = program(
  "tilt",
  `
uniform sampler2D other;
uniform float focus;
uniform float band;
void main() {
  float away = abs(uv.y - (1.0 - focus));
  colour = mix(texture(src, uv), texture(other, uv), smoothstep(band / 2.0, band / 2.0 + 0.18, away));
}`,
);

/** Along a line of so many pixels, with the pixel in its middle */
export const streakFragment = program(
  "dirblur",
  `
uniform vec2 line;
void main() {
  vec4 sum = vec4(0.0);
  for (int i = -16; i <= 16; i++) sum += texture(src, uv + float(i) / 32.0 * line / res);
  colour = sum / 33.0;
}`,
);

/** The picture's shape in one colour, moved by so many pixels */
export const shadowFragment = program(
  "shadowmake",
  `
uniform vec2 offset;
uniform vec3 color;
uniform float opacity;
void main() { colour = vec4(color, 1.0) * (texture(src, uv - offset / res).a * opacity); }`,
);

/** The picture over another one */
export const overFragment = program(
  "over",
  `
uniform sampler2D other;
void main() {
  vec4 c = texture(src, uv);
  colour = c + texture(other, uv) * (1.0 - c.a);
}`,
);
