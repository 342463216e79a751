import type { Mesh } from "three";
import type { EffectParticles } from "../../model/records/index.ts";
import { colourFromHex } from "../surface/colours.ts";
import type { Materials } from "../surface/materials.ts";
import { createSwarm } from "./swarm.ts";

interface Preset {
  readonly colour: string;
  readonly goes: "up" | "down" | "about";
  readonly speed: number;
  readonly spread: number;
  readonly size: number;
}

const presets: Readonly<Record<EffectParticles["kind"], Preset>> = {
  embers: { colour: "ff9a3a", goes: "up", speed: 0.8, spread: 0.6, size: 2.6 },
  sparks: { colour: "ffe08a", goes: "up", speed: 2.4, spread: 1.1, size: 2 },
  snow: { colour: "ffffff", goes: "down", speed: 0.35, spread: 1.2, size: 3 },
  ice: { colour: "bde8ff", goes: "down", speed: 0.5, spread: 0.8, size: 2.4 },
  ash: { colour: "5a5a5e", goes: "down", speed: 0.25, spread: 1, size: 2.8 },
  stars: { colour: "fff3c0", goes: "about", speed: 0.3, spread: 1, size: 2.4 },
  dust: { colour: "f2e6c8", goes: "about", speed: 0.15, spread: 1.2, size: 2 },
};

const heights = {
  up: "life * spread * 2.2",
  down: "(1.0 - life) * spread * 2.2 - 0.4 * spread",
  about: "sin(6.2832 * life + 9.0 * seed.z) * 0.6 * spread",
};

const particleCount = (amount: number, budget: number): number =>
  Math.max(4, Math.round((20 + 180 * amount) * Math.min(1, budget / 2000)));

/** Metres for each point of a preset's size */
const grain = 0.0055;

export interface ParticleWish {
  readonly spread: number;
  readonly budget: number;
  readonly seed: number;
  readonly time: { value: number };
  readonly colour?: string;
}

export function createParticles(
  materials: Materials,
  { kind, amount, size }: Pick<EffectParticles, "kind" | "amount" | "size">,
  { spread, budget, seed, time, colour }: ParticleWish,
): Mesh {
  const preset = presets[kind];
  return createSwarm(materials, {
    count: particleCount(amount, budget),
    seed,
    shines: kind !== "ash",
    declare: "uniform float spread, speed, grain;",
    way: /* glsl */ `
      float life = fract(seed.w + time * speed * (0.4 + 0.6 * seed.z) * 0.5);
      float angle = 6.2832 * seed.x, wide = sqrt(seed.y) * spread;
      p = vec3(cos(angle) * wide, ${heights[preset.goes]}, sin(angle) * wide);
      p.xz += vec2(sin(0.9 * time + 20.0 * seed.z), cos(0.7 * time + 20.0 * seed.x)) * 0.15 * spread;
      size = grain * (0.6 + 0.8 * seed.z) * (1.2 - abs(life - 0.5));
      alpha = smoothstep(0.0, 0.15, life) * (1.0 - smoothstep(0.75, 1.0, life));`,
    // A bright core in a soft glow
    shape:
      "float r = length(at); a = max(0.0, 1.0 - r); a = a * a * 0.5 + smoothstep(0.45, 0.1, r); c *= 1.6;",
    uniforms: {
      time,
      colour: { value: colourFromHex(colour ?? preset.colour) },
      spread: { value: preset.spread * spread },
      speed: { value: preset.speed },
      grain: { value: grain * preset.size * (0.5 + size) },
    },
  });
}
