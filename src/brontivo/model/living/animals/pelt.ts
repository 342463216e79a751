import type { AffineFrame } from "../../mesh/frame.ts";
import type { MeshPiece } from "../../mesh-piece.ts";
import type { Pet } from "../../records/index.ts";
import type { Gathering } from "../made-of.ts";
import type { PetDimensions } from "./skeleton.ts";

export type PetRole = "coat" | "second" | "eye" | "shine" | "pupil" | "nose" | "gear" | "horn" | "membrane";

/** What all parts of an animal are made with */
export interface Pelt {
  readonly pet: Pet;
  readonly sizes: PetDimensions;
  /** Where each joint is when the animal stands or flies */
  readonly frames: ReadonlyMap<string, AffineFrame>;
  readonly detail: number;
  readonly solid: Gathering<PetRole>;
  readonly pieces: MeshPiece<PetRole>[];
}
