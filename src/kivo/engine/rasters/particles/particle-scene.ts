import type { ParticleContent } from "../../../model/records/particles.ts";
import { unitHash } from "../unit-hash.ts";

/** Where and when particles are drawn; lengths in project pixels */
export interface ParticleScene {
  readonly context: OffscreenCanvasRenderingContext2D;
  readonly content: ParticleContent;
  readonly width: number;
  readonly height: number;
  /** Seconds of the particles' own time */
  readonly time: number;
  /** How long the clip lasts, in seconds */
  readonly lasts: number;
  /** A pixel of a frame of 1080 lines */
  readonly unit: number;
}

/** A particle's chances, 0..1: each of its traits has a number of its own. */
export type Chance = (trait: number) => number;

export const chanceOf =
  (seed: number, particle: number): Chance =>
  (trait) =>
    unitHash(seed * 0.137 + particle * 13.37 + trait * 7.13);
