import type { Texture } from "three";
import { Vector2 } from "three";
import { FullScreen } from "./full-screen.ts";

/**
 * Rounds off the steps of slanted edges in a finished picture: where brightness changes, pixels are mixed along the
 * edge, never across it. Costs a processor that draws a sixth of what several samples a pixel cost.
 */
export const createEdgeSmoother = () =>
  new FullScreen(
    /* glsl */ `
    precision highp float;
    in vec2 vUv;
    uniform sampler2D picture;
    uniform vec2 pixel;
    out vec4 colour;
    vec3 seen(float x, float y) { return texture(picture, vUv + vec2(x, y) * pixel).rgb; }
    float light(vec3 c) { return dot(c, vec3(0.3, 0.59, 0.11)); }
    void main() {
      vec3 own = texture(picture, vUv).rgb;
      float middle = light(own);
      float a = light(seen(-1.0, -1.0)), b = light(seen(1.0, -1.0)), c = light(seen(-1.0, 1.0)), d = light(seen(1.0, 1.0));
      float least = min(middle, min(min(a, b), min(c, d)));
      float most = max(middle, max(max(a, b), max(c, d)));
      colour = vec4(own, 1.0);
      if (most - least < max(0.035, most * 0.1)) return;
      // Brightness rises this way; the edge runs across it.
      vec2 rise = vec2(b + d - a - c, c + d - a - b);
      vec2 along = vec2(-rise.y, rise.x);
      along /= max(min(abs(along.x), abs(along.y)), 0.06 * (most + least) + 0.01);
      along = clamp(along, -6.0, 6.0);
      vec3 near = 0.5 * (seen(along.x * 0.17, along.y * 0.17) + seen(along.x * -0.17, along.y * -0.17));
      vec3 far = 0.5 * near + 0.25 * (seen(along.x * 0.5, along.y * 0.5) + seen(along.x * -0.5, along.y * -0.5));
      float mixed = light(far);
      // Further off may lie another edge.
      colour.rgb = mixed < least || mixed > most ? near : far;
    }`,
    { picture: { value: null as Texture | null }, pixel: { value: new Vector2() } },
  );
