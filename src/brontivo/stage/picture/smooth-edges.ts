import type { Texture } from "three";
import { Vector2 } from "three";
import { FullScreen } from "./full-screen.ts";

/**
 * Rounds off the steps of slanted edges in a finished picture, whose alpha says how bright each pixel is. Where that
 * changes, pixels are mixed along the edge, never across it. Costs a processor that draws a sixth of what several
 * samples a pixel cost.
 */
export const createEdgeSmoother = () =>
  new FullScreen(
    /* glsl */ `
    precision highp float;
    in vec2 vUv;
    uniform sampler2D picture;
    uniform vec2 pixel;
    out vec4 colour;
    vec3 seen(vec2 off) { return texture(picture, vUv + off * pixel).rgb; }
    float light(ivec2 at) { return texelFetch(picture, clamp(at, ivec2(0), textureSize(picture, 0) - 1), 0).a; }
    void main() {
      ivec2 at = ivec2(vUv / pixel);
      vec4 own = texelFetch(picture, at, 0);
      float middle = own.a;
      float a = light(at + ivec2(-1, -1)), b = light(at + ivec2(1, -1));
      float c = light(at + ivec2(-1, 1)), d = light(at + ivec2(1, 1));
      float least = min(middle, min(min(a, b), min(c, d)));
      float most = max(middle, max(max(a, b), max(c, d)));
      colour = vec4(own.rgb, 1.0);
      int taps = most - least < max(0.035, most * 0.1) ? 0 : 4;
      // Brightness rises this way; the edge runs across it.
      vec2 rise = vec2(b + d - a - c, c + d - a - b);
      vec2 along = vec2(-rise.y, rise.x);
      along /= max(min(abs(along.x), abs(along.y)), 0.06 * (most + least) + 0.01);
      along = clamp(along, -6.0, 6.0);
      // Two near, then two further off. A processor skips rounds that none of its pixels need, but no branches.
      vec3 near = vec3(0.0), far = vec3(0.0);
      for (int i = 0; i < taps; i++) {
        vec3 tap = seen(along * (i < 2 ? 0.17 : 0.5) * (i % 2 == 0 ? 1.0 : -1.0));
        if (i < 2) near += 0.5 * tap;
        else far += 0.25 * tap;
      }
      if (taps == 0) return;
      far += 0.5 * near;
      float mixed = dot(far, vec3(0.3, 0.59, 0.11));
      // Further off may lie another edge.
      colour.rgb = mixed < least || mixed > most ? near : far;
    }`,
    { picture: { value: null as Texture | null }, pixel: { value: new Vector2() } },
  );
