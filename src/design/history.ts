import { createHistory, type History, type HistoryLists } from "../base/history.ts";
import { clamp } from "../base/maths.ts";
import { readStoredText } from "../base/stored-json.ts";
import { syncLiveObjects } from "./live/sync-live-objects.ts";
import type { Design } from "./records/index.ts";

/** Steps share what they have in common, so memory goes into the pictures that only old steps still show. */
export interface PictureBudget {
  readonly bytes: number;
  picturesIn(design: Design): Iterable<string>;
  sizeOf(picture: string): number;
  /** Told once, when the first old steps had to go */
  onTrim(): void;
}

export type DesignHistory = History<Design>;

export const createDesignHistory = (
  initial: Design,
  lists?: HistoryLists<Design>,
  pictures?: PictureBudget,
): DesignHistory =>
  createHistory(initial, {
    limit: historyLimit,
    lists,
    trim: pictures && createPictureTrimmer(pictures),
    settle: (design, before) => syncLiveObjects(before, design),
  });

/** Undo steps kept for each design */
export function historyLimit(): number {
  return clamp(Math.floor(Number(readStoredText("vemble-history-limit"))) || 100, 20, 1000);
}

/** Cuts the oldest steps once their pictures outgrow the budget; the newest step always stays. */
function createPictureTrimmer(budget: PictureBudget) {
  const known = new Set<string>();
  let told = false;
  return function trim(steps: readonly Design[]): readonly Design[] {
    let grown = false;
    for (const picture of budget.picturesIn(steps[steps.length - 1])) {
      grown ||= !known.has(picture);
      known.add(picture);
    }
    if (!grown) return steps;
    const counted = new Set<string>();
    let bytes = 0;
    for (let place = steps.length - 1; place >= 0; place--) {
      for (const picture of budget.picturesIn(steps[place])) {
        if (counted.has(picture)) continue;
        counted.add(picture);
        // The newest step is much what is shown: its pictures are needed anyway.
        if (place < steps.length - 1) bytes += budget.sizeOf(picture);
      }
      if (bytes <= budget.bytes) continue;
      if (!told) budget.onTrim();
      told = true;
      return steps.slice(place + 1);
    }
    return steps;
  };
}
