import { transitionById } from "../../model/catalogs/transitions.ts";
import type { TransitionSpec } from "../../model/records/look.ts";
import { transitionLooks } from "./transition-looks.ts";

/** How much of both pictures is added up, and of black or white */
export interface PictureMix {
  readonly from: number;
  readonly to: number;
  readonly black?: number;
  readonly white?: number;
}

/** Transitions that look at no other place of the pictures, by their ids and progress: as their formulas say */
const plainTransitions: { readonly [transition: string]: (progress: number) => PictureMix } = {
  cross: (p) => ({ from: 1 - p, to: p }),
  additive: (p) => ({ from: Math.min(1, 2 - 2 * p), to: Math.min(1, 2 * p) }),
  dipblack: (p) => ({ ...dip(p), black: 1 - Math.abs(2 * p - 1) }),
  dipwhite: (p) => ({ ...dip(p), white: 1 - Math.abs(2 * p - 1) }),
};

const dip = (p: number): PictureMix => ({ from: Math.max(0, 1 - 2 * p), to: Math.max(0, 2 * p - 1) });

/** Undefined for one that does more */
export const mixOf = ({ type }: TransitionSpec): ((progress: number) => PictureMix) | undefined =>
  plainTransitions[type in transitionLooks ? transitionById(type).id : "cross"];
