import type { MeshPiece } from "../../mesh-piece.ts";
import type { Accessory, Character, Extra } from "../../records/index.ts";
import type { Clay, Frames } from "../clay.ts";
import type { Gathering } from "../made-of.ts";
import type { BodyProportions } from "../proportions.ts";

export type PersonRole =
  | "skin"
  | "blush"
  | "lips"
  | "mouth"
  | "hair"
  | "eyeWhite"
  | "iris"
  | "pupil"
  | "top"
  | "topTrim"
  | "lower"
  | "footwear"
  | "accent"
  | "cloak"
  | "metal"
  | "leather"
  | "extra"
  | "glow";

/** What all parts of a figure are made with */
export interface Tailor {
  readonly character: Character;
  readonly body: BodyProportions;
  /** Where each joint is in the pose in which the figure is built */
  readonly frames: Frames;
  readonly detail: number;
  readonly solid: Gathering<PersonRole>;
  readonly pieces: MeshPiece<PersonRole>[];
  readonly has: (thing: Accessory | Extra) => boolean;
}

/** What belts, buttons and straps lie on */
export interface Dressed extends Tailor {
  readonly chest: Clay;
}

export const sides = [
  ["L", 1],
  ["R", -1],
] as const;
