/*
 * Lists the ready-made effects, each laid over the defaults for its kind and carrying at most one
 * particle record. The id comes from the name, so it is the same at each load, and renaming an
 * effect changes its id.
 */
import {
  defaultEffect,
  type EffectKind,
  type EffectParticles,
  nameToUuid,
  particlesRecord,
  type SceneEffect,
} from "../records/index.ts";

/**
 * Later entries win: fields may override the defaults, the id and the colour, but particles is set
 * last, so an effect without that argument gets an empty list whatever its fields say. For
 * "Starlit portal" the triple becomes one record of stars with amount 0.7 and size 0.35.
 */
const effect = (
  name: string,
  kind: EffectKind,
  colorHex: string,
  fields: Partial<SceneEffect>,
  particles?: readonly [kind: EffectParticles["kind"], amount: number, size: number],
): SceneEffect => ({
  ...defaultEffect(name, kind),
  id: nameToUuid(`effect|${name}`),
  colorHex,
  ...fields,
  particles: particles
    ? [particlesRecord.make({ kind: particles[0], amount: particles[1], size: particles[2] })]
    : [],
});

/** Copied when placed */
export const starterEffects: readonly SceneEffect[] = [
  effect("Arcane orb", "orb", "8E7CFF", { size: 0.18, pulse: 0.5 }, ["stars", 0.4, 0.3]),
  effect("Healing light", "orb", "9CF5C0", { size: 0.25, pulse: 0.35 }, ["dust", 0.5, 0.3]),
  effect("Fire beam", "beam", "FF7A2A", { secondaryHex: "FFD36B", size: 2.5, glow: 0.9 }, [
    "embers",
    0.6,
    0.4,
  ]),
  effect("Frost trail", "trail", "BDE8FF", { size: 1.2, swirl: 0.5 }, ["ice", 0.5, 0.3]),
  effect("Summoning ring", "ring", "FFCF6A", { size: 1.4, swirl: 0.3, orbit: 0.4 }),
  effect("Warding rune", "rune", "B89CFF", { size: 1, pulse: 0.4 }),
  effect("Sparks", "sparks", "FFE08A", { size: 0.4, burst: 0.7 }, ["sparks", 0.8, 0.3]),
  effect("Storm lightning", "lightning", "CFE3FF", { size: 2.2, glow: 1, pulse: 0.8 }),
  effect("Hand flame", "flame", "FF8A3A", { secondaryHex: "FFE08A", size: 0.25 }, ["embers", 0.5, 0.3]),
  effect("Graveyard mist", "mist", "C7D1DA", { opacity: 0.45, size: 3, swirl: 0.2 }),
  effect("Smoke plume", "smoke", "5A5A5E", { opacity: 0.6, size: 1.4 }, ["ash", 0.4, 0.4]),
  effect("Starlit portal", "portal", "6E5BFF", { secondaryHex: "E6DEFF", size: 2, swirl: 0.7 }, [
    "stars",
    0.7,
    0.35,
  ]),
  effect("Glowing eyes", "orb", "7CF3FF", { size: 0.05, glow: 1, pulse: 0.2 }),
];
