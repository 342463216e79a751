import type { AffineFrame } from "../../mesh/frame.ts";
import type { MeshPiece } from "../../mesh-piece.ts";
import type { Character } from "../../records/index.ts";
import type { Gathering } from "../made-of.ts";
import type { BodyProportions } from "../skeleton.ts";

export type PersonRole =
  | "skin"
  | "blush"
  | "lips"
  | "hair"
  | "eyeWhite"
  | "iris"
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
  readonly frames: ReadonlyMap<string, AffineFrame>;
  readonly detail: number;
  readonly solid: Gathering<PersonRole>;
  readonly pieces: MeshPiece<PersonRole>[];
  readonly has: (thing: Character["accessories"][number] | Character["extras"][number]) => boolean;
}
