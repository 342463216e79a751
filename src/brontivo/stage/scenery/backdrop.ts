/*
 * Paints far country on the inside of a large open cylinder round the stage, as flat outlines that
 * fade into the air. Each kind of country is a short piece of GLSL made of macros, which is pasted
 * into a common fragment shader. PaintedBackdrop owns the one mesh: apply builds it when the kind
 * changes and otherwise updates just colour and size, and dispose takes it off its parent and
 * frees it. Light and air come from the shared uniforms of the materials, so the ring follows them
 * without a rebuild.
 */
import {
  CustomBlending,
  CylinderGeometry,
  DoubleSide,
  GLSL3,
  Mesh,
  type Object3D,
  OneFactor,
  ShaderMaterial,
  ZeroFactor,
} from "three";
import type { Backdrop, SceneEnvironment } from "../../model/records/index.ts";
import { airCode, noiseCode } from "../air/air-shader.ts";
import { outputCode } from "../picture/outputs.ts";
import { colourFromHex } from "../surface/colours.ts";
import type { Materials } from "../surface/materials.ts";

/**
 * "none" and "photo" have no outlines here, so a new kind of backdrop needs an entry in the table
 * below before this compiles.
 */
type Painted = Exclude<Backdrop, "none" | "photo">;

/**
 * Far country as outlines before the sky. `LAYER(top, haze)` fills all below a height; the ring is as high as it is
 * wide across a quarter, and `d` is the direction, so that all noise closes.
 */
const countries: Readonly<Record<Painted, string>> = {
  hills: `
    LAYER(0.10 + 0.20 * hill(d, 1.7, 0.0), 0.72)
    LAYER(0.07 + 0.17 * hill(d, 2.6, 4.0), 0.5)
    LAYER(0.03 + 0.12 * hill(d, 3.9, 9.0) + 0.012 * tufts(d, 70.0), 0.28)`,
  mountains: `
    LAYER(0.12 + 0.62 * peak(d, 2.4, 0.0), 0.72) SNOW(0.36, 0.55)
    LAYER(0.08 + 0.42 * peak(d, 3.6, 5.0), 0.5) SNOW(0.34, 0.4)
    LAYER(0.03 + 0.10 * hill(d, 5.0, 9.0) + 0.022 * firs(d, 90.0), 0.25)`,
  cliffs: `
    LAYER(0.16 + 0.34 * cut(d, 2.2, 0.0), 0.68) STRATA(0.05)
    LAYER(0.06 + 0.30 * cut(d, 3.4, 5.0), 0.42) STRATA(0.07)`,
  dunes: `
    LAYER(0.07 + 0.13 * dune(d, 2.0, 0.0), 0.6)
    LAYER(0.04 + 0.12 * dune(d, 3.1, 4.0), 0.38)
    LAYER(0.02 + 0.08 * dune(d, 4.6, 8.0), 0.18)`,
  ocean: `LAYER(0.045, 0.35) c += airGlow * 0.25 * smoothstep(0.7, 1.0, softChance(vec2(angle * 90.0, h * 900.0))) * pow(max(dot(normalize(vec3(d.x, 0.0, d.y)), airSun), 0.0), 4.0);`,
  forest: `
    LAYER(0.13 + 0.08 * hill(d, 3.0, 0.0) + 0.055 * wood(angle, 800.0, 0.0), 0.66)
    LAYER(0.07 + 0.07 * hill(d, 4.0, 5.0) + 0.09 * wood(angle, 520.0, 3.0), 0.42)
    LAYER(0.02 + 0.05 * hill(d, 5.0, 8.0) + 0.15 * wood(angle, 330.0, 7.0), 0.2)`,
  city: `
    LAYER(0.08 + 0.36 * blocks(angle, 88.0, 1.0), 0.64) WINDOWS(88.0, 130.0, 0.35)
    LAYER(0.05 + 0.26 * blocks(angle, 61.0, 5.0), 0.4) WINDOWS(61.0, 100.0, 0.6)
    LAYER(0.02 + 0.13 * blocks(angle, 47.0, 9.0), 0.2) WINDOWS(47.0, 80.0, 1.0)`,
  castle: `
    LAYER(0.09 + 0.17 * hill(d, 2.0, 0.0), 0.7)
    LAYER(castle(angle), 0.45) WINDOWS(240.0, 90.0, 0.7)
    LAYER(0.07 + 0.10 * hill(d, 3.2, 5.0) + 0.02 * firs(d, 60.0), 0.32)`,
};

/**
 * The country's text runs after the macros and uses main's locals. LAYER sets top and within,
 * which SNOW, STRATA and WINDOWS read, so these must follow the layer they belong to. Later layers
 * cover earlier ones, hence the order from far, with much haze, to near. A mountain's first layer
 * rises from 0.12 to at most 0.74, as peak is clamped to 1. Functions of the angle wrap their cell
 * number with mod, so no seam shows where the circle closes. WINDOWS makes five columns for each
 * cell of across, which therefore has to equal the count given to blocks.
 */
const fragmentShader = (country: string): string => /* glsl */ `
precision highp float;
${outputCode}
in vec3 vPlace, vLocal;
uniform vec3 colour, skyLight, sunLight, sunTo;
${airCode}
${noiseCode}
float hill(vec2 d, float s, float o) {
  vec2 p = d * s + o + 20.0;
  return softChance(p) * 0.6 + softChance(p * 2.3) * 0.27 + softChance(p * 4.9) * 0.13;
}
float peak(vec2 d, float s, float o) {
  vec2 p = d * s + o + 30.0;
  float sum = 0.0, power = 0.55;
  for (int i = 0; i < 5; i++) {
    float n = 1.0 - abs(2.0 * softChance(p) - 1.0);
    sum += n * n * power;
    p = p * 2.1 + 3.0;
    power *= 0.5;
  }
  return clamp(sum * 1.25 - 0.18, 0.0, 1.0);
}
float cut(vec2 d, float s, float o) {
  float n = hill(d, s, o);
  return smoothstep(0.42, 0.5, n) * 0.6 + smoothstep(0.56, 0.6, n) * 0.3 + 0.12 * hill(d, s * 6.0, o);
}
float dune(vec2 d, float s, float o) {
  float n = fract(hill(d, s, o) * 2.5);
  return n < 0.72 ? smoothstep(0.0, 0.72, n) : smoothstep(1.0, 0.72, n);
}
float tufts(vec2 d, float s) { return softChance(d * s + 50.0); }
/** Tips of trees, each with its own height */
float firs(vec2 d, float s) {
  float a = atan(d.y, d.x) * s / 1.5;
  float best = 0.0;
  for (int k = -1; k < 2; k++) {
    float id = floor(a) + float(k);
    vec2 own = vec2(mod(id, floor(6.2832 * s / 1.5)), s);
    float high = 0.25 + 0.75 * chance(own);
    best = max(best, high - abs(a - id - 0.2 - 0.6 * chance(own + 7.0)) * 1.5);
  }
  return max(best, 0.0);
}
/** Slender firs that stand close, their branches in tiers */
float wood(float angle, float count, float o) {
  float a = angle / 6.2832 * count;
  float best = 0.0;
  for (int k = -1; k < 2; k++) {
    float id = floor(a) + float(k);
    vec2 own = vec2(mod(id, count), o);
    float high = 0.45 + 0.55 * chance(own);
    float tier = 0.16 + 0.06 * chance(own + 9.0);
    float down = abs(a - id - 0.15 - 0.7 * chance(own + 5.0)) / tier;
    float branch = fract(down);
    best = max(best, high - (floor(down) + mix(branch, branch * branch * branch * branch, 0.7)) * tier);
  }
  return max(best, 0.0);
}
float blocks(float angle, float count, float o) {
  float id = mod(floor(angle / 6.2832 * count), count);
  float tall = chance(vec2(id, o));
  return 0.25 + 0.75 * tall * tall;
}
float castle(float angle) {
  float a = angle - 1.72;
  float top = 0.0;
  // Walls with teeth, five towers with pointed roofs
  if (abs(a) < 0.26) top = 0.27 + 0.012 * step(0.5, fract(a * 60.0));
  for (int k = 0; k < 5; k++) {
    float at = (float(k) - 2.0) * 0.125;
    float high = k == 2 ? 0.47 : k == 1 || k == 3 ? 0.4 : 0.34;
    float wide = k == 2 ? 0.034 : 0.022;
    float off = abs(a - at);
    if (off < wide) top = max(top, high);
    if (off < wide * 1.3) top = max(top, high + 0.11 * (1.0 - off / (wide * 1.3)));
  }
  return top;
}
void main() {
  vec2 d = normalize(vLocal.xz);
  float angle = atan(d.y, d.x) + 3.14159;
  float h = vLocal.y;
  float pixel = fwidth(h) + 0.0008;
  vec3 air = fogOf(normalize(vPlace - cameraPosition));
  vec3 light = skyLight * 0.8 + sunLight * (0.3 + 0.5 * max(0.0, -dot(sunTo.xz, d)));
  float dark = 1.0 - smoothstep(0.03, 0.5, dot(airHorizon, vec3(0.33)));
  vec3 c = vec3(0.0);
  float a = 0.0, top = 0.0, within = 0.0;
  #define LAYER(height, haze) { top = height; within = smoothstep(pixel, -pixel, h - top); vec3 body = mix(colour * light * (0.82 + 0.25 * h / max(top, 0.01)), air, haze); c = mix(c, body, within); a = max(a, within); }
  #define SNOW(line, haze) { float w = within * smoothstep(line - 0.03, line + 0.06, h + 0.06 * (softChance(d * 60.0) - 0.5)); c = mix(c, mix(vec3(0.85, 0.9, 1.0) * light, air, haze), w * 0.75); }
  #define STRATA(power) c *= 1.0 - within * power * 3.0 * softChance(vec2(h * 90.0, angle * 3.0));
  #define WINDOWS(across, up, share) { vec2 q = vec2(angle / 6.2832 * across * 5.0, h * up); vec2 w = fract(q); float on = step(0.72, chance(floor(q) + 9.0)) * step(0.25, w.x) * step(w.x, 0.75) * step(0.3, w.y) * step(w.y, 0.8) * step(h, top - 0.012); c += vec3(1.0, 0.62, 0.26) * on * within * dark * share * 0.9; }
  ${country}
  if (a < 0.01) discard;
  steady = vec4(c, a);
  firelit = flashlit = vec4(0.0, 0.0, 0.0, a);
}`;

/** A ring of far country round the stage */
export class PaintedBackdrop {
  private readonly parent: Object3D;
  private readonly materials: Materials;
  /**
   * Null while nothing is painted, which is also the case for "none" and "photo".
   */
  private mesh: Mesh<CylinderGeometry, ShaderMaterial> | null = null;
  /**
   * The kind last applied. It outlives dispose, so it proves nothing without a look at the mesh.
   */
  private shown: Backdrop = "none";

  constructor(materials: Materials, parent: Object3D) {
    this.materials = materials;
    this.parent = parent;
  }

  apply({ backdrop, backdropHex, backdropDistance }: SceneEnvironment): void {
    // The kind is compiled into the shader, but colour and distance are not, so these can change
    // at every call without a new material. Asking for the mesh too makes apply build again after
    // dispose.
    if (this.mesh && backdrop === this.shown) {
      this.mesh.material.uniforms["colour"]!.value = colourFromHex(backdropHex);
      this.mesh.scale.set(backdropDistance, backdropDistance / 2, backdropDistance);
      return;
    }
    this.shown = backdrop;
    // This comes before the early return, so that changing to "none" or "photo" also removes the
    // old ring.
    this.dispose();
    if (backdrop === "none" || backdrop === "photo") return;
    const { air, light } = this.materials;
    // Spreading air and light copies references to their uniform objects, so later changes to
    // their values reach this shader too. Depth is tested but not written: solid things hide the
    // ring, and it hides nothing drawn later. The two alpha factors leave the alpha of the picture
    // as it was, while colours blend as usual.
    const material = new ShaderMaterial({
      glslVersion: GLSL3,
      transparent: true,
      depthWrite: false,
      // It counts as sky, which the picture's alpha tells apart.
      blending: CustomBlending,
      blendSrcAlpha: ZeroFactor,
      blendDstAlpha: OneFactor,
      side: DoubleSide,
      uniforms: { ...air, ...light, colour: { value: colourFromHex(backdropHex) } },
      vertexShader: /* glsl */ `
        out vec3 vPlace, vLocal;
        void main() {
          vLocal = position;
          vec4 place = modelMatrix * vec4(position, 1.0);
          vPlace = place.xyz;
          gl_Position = projectionMatrix * viewMatrix * place;
        }`,
      fragmentShader: fragmentShader(countries[backdrop]),
    });
    // One unit high for half a unit of radius: heights in the shader are shares of the ring's own.
    const shape = new CylinderGeometry(1, 1, 1.02, 64, 1, true).translate(0, 0.49, 0);
    // The cylinder reaches from -0.02 to 1, a little below the ground's level, so that no gap
    // opens along its foot.
    this.mesh = new Mesh(shape, material);
    // Must match the scale set in the quick path above. At a distance of 200 the radius is 200 and
    // one unit of height is 100, so a mountain top at 0.74 stands 74 high.
    this.mesh.scale.set(backdropDistance, backdropDistance / 2, backdropDistance);
    // The ring goes all the way round, so a test whether it is in view would hardly ever save a
    // draw.
    this.mesh.frustumCulled = false;
    // Among transparent things three.js draws lower numbers first, so the ring comes before those
    // with the usual 0 and they blend over it.
    this.mesh.renderOrder = -5;
    this.parent.add(this.mesh);
  }

  dispose(): void {
    // Lets apply call this when nothing has been built yet, and makes a second call harmless.
    if (!this.mesh) return;
    this.parent.remove(this.mesh);
    this.mesh.geometry.dispose();
    this.mesh.material.dispose();
    this.mesh = null;
  }
}
