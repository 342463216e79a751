import {
  CatmullRomCurve3,
  CircleGeometry,
  CylinderGeometry,
  type Mesh,
  type Object3D,
  PlaneGeometry,
  SphereGeometry,
  type Texture,
  TorusGeometry,
  TubeGeometry,
  Vector3,
} from "three";
import type { EffectKind, SceneEffect } from "../../model/records/index.ts";
import { colourFromHex } from "../surface/colours.ts";
import type { Materials } from "../surface/materials.ts";
import { createGlow, type GlowWish } from "./glow.ts";
import { createParticles } from "./particles.ts";
import { createSwarm } from "./swarm.ts";

export interface EffectLight {
  /** Above the foot of the effect, in metres */
  readonly height: number;
  readonly way: "steady" | "flickers" | "flashes";
}

/** What an effect is made of. Its bodies read the time themselves; `tick` moves what is more than a shader's work. */
export interface EffectBody {
  readonly meshes: readonly Object3D[];
  readonly light?: EffectLight;
  tick?(time: number): void;
}

export interface EffectWorkshop {
  readonly materials: Materials;
  readonly effect: SceneEffect;
  readonly time: { value: number };
  readonly seed: number;
  readonly budget: number;
  rune(): Texture;
}

const declare =
  "uniform vec3 one, two; uniform float power, size, speed, pulse, swirl; uniform sampler2D rune;";

function glow(shop: EffectWorkshop, wish: Pick<GlowWish, "shape" | "paint" | "move">, rune?: Texture): Mesh {
  const { effect, materials, time } = shop;
  return createGlow(materials, {
    ...wish,
    declare,
    uniforms: {
      time,
      one: { value: colourFromHex(effect.colorHex) },
      two: { value: colourFromHex(effect.secondaryHex) },
      power: { value: effect.opacity },
      size: { value: effect.size },
      speed: { value: effect.speed },
      pulse: { value: effect.pulse },
      swirl: { value: effect.swirl },
      rune: { value: rune ?? null },
    },
  });
}

/** Turns a flat shape to the eye, all round or only about its own height. */
const faceEye =
  "vec4 middle = modelViewMatrix * vec4(0.0, 0.0, 0.0, 1.0); seen = middle + vec4(p * length(modelMatrix[1].xyz), 0.0);";
const standToEye = /* glsl */ `
  vec3 foot = (modelViewMatrix * vec4(0.0, 0.0, 0.0, 1.0)).xyz;
  vec3 up = mat3(modelViewMatrix) * vec3(0.0, 1.0, 0.0);
  vec3 side = normalize(cross(up, foot)) * length(up);
  seen = vec4(foot + side * p.x + up * p.y, 1.0);`;

/** Soft light round a source */
const halo = (shop: EffectWorkshop, width: number, share: number, height = 0): Mesh => {
  const mesh = glow(shop, {
    shape: new PlaneGeometry(width, width),
    move: faceEye,
    paint: `float r = length(vUv - 0.5) * 2.0; float a = max(0.0, 1.0 - r); c = one * a * a * a * ${share.toFixed(3)} * power * (1.0 + 0.2 * pulse * sin(3.0 * speed * time));`,
  });
  mesh.position.y = height;
  return mesh;
};

type Maker = (shop: EffectWorkshop) => EffectBody;

const runes =
  (ring: boolean): Maker =>
  (shop) => {
    const { effect } = shop;
    const { size, speed, swirl, orbit } = effect;
    const flat = glow(
      shop,
      {
        shape: new PlaneGeometry(2 * size, 2 * size).rotateX(-Math.PI / 2).translate(0, 0.02, 0),
        paint: "c = one * texture(rune, vUv).a * power * (1.6 + 0.6 * pulse * sin(3.0 * time));",
      },
      shop.rune(),
    );
    const torus = ring
      ? glow(shop, {
          shape: new TorusGeometry(size, 0.03, 8, 64).rotateX(Math.PI / 2),
          paint: "c = two * 1.4 * pow(edge, 1.5) * power;",
        })
      : null;
    return {
      meshes: torus ? [flat, torus] : [flat],
      light: { height: 0.3, way: "steady" },
      tick(time) {
        const breath = 1 + 0.12 * effect.pulse * Math.sin(2 * speed * time);
        flat.rotation.y = speed * (swirl + 0.1) * time;
        flat.scale.set(breath, 1, breath);
        torus?.position.setY(0.05 + (0.5 * Math.sin(speed * time) + 0.5) * orbit * size);
      },
    };
  };

const kinds: Readonly<Record<EffectKind, Maker>> = {
  orb(shop) {
    const { size, speed, pulse, orbit } = shop.effect;
    const core = glow(shop, {
      shape: new SphereGeometry(size / 2, 24, 16),
      paint: /* glsl */ `
        float swirl_ = softChance(vUv * vec2(9.0, 6.0) + vec2(time * speed * 0.4, 0.0));
        c = mix(two, one, 0.35 + 0.5 * (1.0 - edge)) * power * (pow(edge, 1.6) * 1.7 + 0.35 * swirl_ * edge);`,
    });
    return {
      meshes: [core, halo(shop, 3.2 * size, 1.1 * shop.effect.glow)],
      light: { height: 0, way: "steady" },
      tick(time) {
        core.scale.setScalar(1 + 0.25 * pulse * Math.sin(3 * speed * time));
        core.position.set(Math.cos(speed * time), 0, Math.sin(speed * time)).multiplyScalar(0.3 * orbit);
      },
    };
  },
  beam(shop) {
    const { size, glow: power } = shop.effect;
    const along = (radius: number) =>
      new CylinderGeometry(radius, radius, size, 16, 1, true).rotateX(Math.PI / 2).translate(0, 0, size / 2);
    const outer = glow(shop, {
      shape: along(0.09 + 0.08 * power),
      paint: /* glsl */ `
        float run = softChance(vec2(vUv.x * 8.0, vUv.y * size * 3.0 + time * speed * 9.0));
        c = one * power * pow(edge, 2.5) * (0.9 + 0.6 * run + 0.3 * pulse * sin(12.0 * speed * time)) * smoothstep(0.0, 0.12, min(vUv.y, 1.0 - vUv.y) + 0.03);`,
    });
    const core = glow(shop, { shape: along(0.03), paint: "c = two * 2.4 * pow(edge, 1.2);" });
    return { meshes: [outer, core, halo(shop, 0.7, power * 1.4)], light: { height: 0, way: "steady" } };
  },
  trail(shop) {
    const { size, swirl, speed } = shop.effect;
    const points = Array.from({ length: 41 }, (_, index) => {
      const f = index / 40;
      return new Vector3(Math.sin(Math.PI * 2 * f * (1 + swirl)) * 0.3 * size, 0.4 * f * size, -f * size);
    });
    const tube = glow(shop, {
      shape: new TubeGeometry(new CatmullRomCurve3(points), 60, 0.04 + 0.03 * size, 8),
      paint: /* glsl */ `
        float run = softChance(vec2(vUv.x * 14.0 + time * speed * 3.0, vUv.y * 4.0));
        c = mix(two, one, vUv.x) * power * pow(edge, 1.5) * (0.6 + 0.8 * run) * (1.0 - vUv.x) * 1.6;`,
    });
    return {
      meshes: [tube],
      tick(time) {
        tube.rotation.z = speed * swirl * time;
      },
    };
  },
  ring: runes(true),
  rune: runes(false),
  sparks(shop) {
    const { effect, materials, seed, budget } = shop;
    const { size, speed, burst, particles, colorHex } = effect;
    const time = { value: 0 };
    const own = createParticles(
      materials,
      { kind: "sparks", amount: burst || 0.6, size: 0.3 },
      { spread: Math.max(0.3, size), budget, seed, time, colour: colorHex },
    );
    return {
      meshes: [halo(shop, 1.5 * size, 0.8 * effect.glow), ...(particles.length ? [] : [own])],
      light: { height: 0, way: "flickers" },
      tick(now) {
        time.value = speed * now;
      },
    };
  },
  lightning(shop) {
    // One strip along the height; the shader bends it, anew eight times a second.
    const { size } = shop.effect;
    const bolt = (width: number, branch: number) =>
      glow(shop, {
        shape: new PlaneGeometry(1, 1, 1, 24),
        move: /* glsl */ `
          float stroke = floor(time / 0.12), h = uv.y;
          float bend = 0.0, lean = 0.0;
          for (float k = 1.0; k < 5.0; k++) {
            float step_ = pow(2.0, k + 1.0);
            bend += (softChance(vec2(h * step_, stroke * 7.0 + k * 3.0)) - 0.5) * 1.1 / step_;
            lean += (softChance(vec2(h * step_ + 50.0, stroke * 7.0 + k * 3.0)) - 0.5) * 1.1 / step_;
          }
          float free_ = ${branch.toFixed(1)} > 0.0 ? (1.0 - h) * (chance(vec2(stroke, ${branch.toFixed(1)})) - 0.5) * 1.4 : 0.0;
          vec3 knot = vec3(bend * (1.0 - h * 0.6) + free_, h, lean * (1.0 - h * 0.6) - free_ * 0.4) * size;
          seen = modelViewMatrix * vec4(knot, 1.0);
          seen.x += position.x * ${width.toFixed(3)} * length(modelMatrix[1].xyz);
          p = knot;`,
        paint: /* glsl */ `
          float flash = sin(7.0 * speed * time) > 1.0 - 0.9 * pulse ? 1.0 : 0.12;
          float r = abs(vUv.x - 0.5) * 2.0;
          c = mix(one, vec3(1.0), smoothstep(0.5, 0.0, r)) * pow(1.0 - r, 2.0) * 5.0 * flash * power${branch > 0 ? " * 0.4 * vUv.y" : ""};`,
      });
    return {
      meshes: [bolt(0.16, 0), bolt(0.1, 1), bolt(0.1, 2)],
      light: { height: size / 2, way: "flashes" },
    };
  },
  flame(shop) {
    const { size } = shop.effect;
    const fire = glow(shop, {
      shape: new PlaneGeometry(1.5 * size, 2 * size).translate(0, 0.92 * size, 0),
      move: standToEye,
      paint: /* glsl */ `
        vec2 q = vec2((vUv.x - 0.5) * 3.0, vUv.y);
        float t = time * speed * 1.7;
        // Tongues: noise that rises, pulls the outline in and out, and thins towards the tip
        float n = softChance(vec2(q.x * 2.2 + 5.0, q.y * 2.6 - t * 1.5)) * 0.65 + softChance(vec2(q.x * 5.0, q.y * 5.5 - t * 2.8)) * 0.35;
        q.x += (n - 0.5) * 0.9 * q.y;
        float wide = 0.62 * sqrt(max(0.0, q.y * 3.2)) * (1.0 - q.y) + 0.02;
        float body = 1.0 - abs(q.x) / max(0.001, wide * (1.1 + 0.5 * n));
        body = clamp(body, 0.0, 1.0) * smoothstep(0.0, 0.07, q.y);
        float heat = body * (1.25 - q.y) * (0.6 + 0.8 * n);
        c = (one * smoothstep(0.02, 0.35, heat) * 1.5 + two * smoothstep(0.3, 0.75, heat) * 1.9) * power;`,
    });
    return {
      meshes: [fire, halo(shop, 3.2 * size, 0.5 * shop.effect.glow, 0.6 * size)],
      light: { height: 0.6 * size, way: "flickers" },
    };
  },
  mist(shop) {
    const { effect, materials, time, seed } = shop;
    return {
      meshes: [
        createSwarm(materials, {
          count: 26,
          seed,
          shines: false,
          declare: "uniform float size_, speed;",
          way: /* glsl */ `
            float r = seed.x * 6.2832 + 0.06 * speed * time * (0.5 + seed.z);
            float wide = sqrt(seed.y) * size_ * 1.1;
            p = vec3(sin(r) * wide, size_ * (0.06 + 0.12 * seed.w + 0.03 * sin(time * 0.2 + 9.0 * seed.x)), cos(r) * wide);
            size = size_ * (0.45 + 0.45 * seed.z);
            stretch = vec2(1.3, 0.5);
            alpha = 0.22 * power * (0.7 + 0.3 * sin(0.3 * time + 20.0 * seed.w));`.replace(
            "power",
            effect.opacity.toFixed(3),
          ),
          shape:
            "float n = softChance(at * 2.2 + luck * 40.0 + time * 0.05); a = pow(max(0.0, 1.0 - length(at)), 1.3) * (0.35 + 0.9 * n); c *= 0.95 + 0.1 * n;",
          uniforms: {
            time,
            colour: { value: colourFromHex(effect.colorHex) },
            size_: { value: effect.size },
            speed: { value: effect.speed },
          },
        }),
      ],
    };
  },
  smoke(shop) {
    const { effect, materials, time, seed } = shop;
    return {
      meshes: [
        createSwarm(materials, {
          count: 22,
          seed,
          shines: false,
          declare: "uniform float size_, speed, power;",
          way: /* glsl */ `
            float g = fract(seed.w + 0.15 * speed * time);
            p = vec3(sin(40.0 * seed.x + 3.0 * g) * 0.35 * g, 2.4 * g, cos(20.0 * seed.y + 2.0 * g) * 0.35 * g) * size_;
            p.x += 0.5 * g * g * size_;
            size = size_ * (0.14 + 0.62 * g) * (0.8 + 0.4 * seed.z);
            turn = seed.x * 6.2832 + (seed.y - 0.5) * 0.7 * time * speed;
            alpha = 0.5 * power * sin(3.14159 * sqrt(g));`,
          shape:
            "float n = softChance(at * 2.0 + luck * 40.0) * 0.6 + softChance(at * 4.3 + luck * 9.0) * 0.4; a = smoothstep(0.15, 0.75, (1.0 - length(at)) * (0.45 + 0.9 * n)); c *= 0.75 + 0.5 * n;",
          uniforms: {
            time,
            colour: { value: colourFromHex(effect.colorHex) },
            size_: { value: effect.size },
            speed: { value: effect.speed },
            power: { value: effect.opacity },
          },
        }),
      ],
    };
  },
  portal(shop) {
    const { size } = shop.effect;
    const disc = glow(shop, {
      shape: new CircleGeometry(size, 64).translate(0, size, 0),
      paint: /* glsl */ `
        vec2 q = (vUv - 0.5) * 2.0;
        float r = length(q), a = atan(q.y, q.x), t = time * speed;
        float n = softChance(vec2(r * 5.0 - t * 0.6, sin(a) * 2.0 + 4.0)) * 0.5 + softChance(q * 4.0 + t * 0.2) * 0.5;
        float band = 0.5 * sin(5.0 * a + 12.0 * r * (0.4 + swirl) - 3.0 * t + 3.0 * n) + 0.5;
        float rim = smoothstep(1.0, 0.92, r) * (0.35 + 2.2 * smoothstep(0.72, 0.94, r) * (0.6 + 0.8 * n));
        c = mix(two * 0.7, one, band) * (1.25 - r) * rim * power + one * 1.4 * smoothstep(0.08, 0.0, abs(r - 0.93)) * power;`,
    });
    return { meshes: [disc, halo(shop, 2.9 * size, 0.35, size)], light: { height: size, way: "steady" } };
  },
};

export const makeBody = (shop: EffectWorkshop): EffectBody => kinds[shop.effect.kind](shop);
