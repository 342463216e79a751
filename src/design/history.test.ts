/*
 * Checks how many undo steps a design keeps, by the stored limit and by the picture budget.
 */
import { afterEach, expect, test, vi } from "vitest";
import { createDesignHistory } from "./history.ts";
import { normalizeDesign } from "./normalize-design.ts";
import type { Design } from "./records/index.ts";

const blank = normalizeDesign();
const doc = (name: string) => ({ ...blank, name }) as Design & { name: string };
const names = (docs: readonly Design[]) => docs.map((entry) => (entry as { name?: string }).name).join(" ");

afterEach(() => vi.unstubAllGlobals());

/**
 * The history writes into these lists, so the tests read the kept steps straight from them.
 */
function start(pictures?: Parameters<typeof createDesignHistory>[2]) {
  const lists = { past: [] as readonly Design[], future: [] as readonly Design[] };
  return { history: createDesignHistory(doc("a"), lists, pictures), lists };
}

test.each([
  [null, 100],
  ["0", 100],
  ["abc", 100],
  ["5", 20],
  ["-3", 20],
  ["5000", 1000],
  ["30.7", 30],
])("a stored limit of %s keeps %i steps", (stored, kept) => {
  // Zero and what is no number fall back to 100; other values are floored, then held within 20 to
  // 1000. The 1010 commits go beyond even the highest limit.
  vi.stubGlobal("localStorage", { getItem: () => stored });
  const { history, lists } = start();
  for (let step = 0; step < 1010; step++) history.commit(doc(`${step}`));
  expect(lists.past.length).toBe(kept);
});

test("old steps go when their pictures outgrow the budget, and that is told once", () => {
  const onTrim = vi.fn();
  const { history, lists } = start({
    bytes: 25,
    picturesIn: (entry) => ["shared", names([entry])],
    sizeOf: () => 10,
    onTrim,
  });
  for (let step = 0; step < 8; step++) history.commit(doc(`${step}`));
  // Pictures of the newest past step, 6, are free, "shared" among them. Steps 5 and 4 cost 10
  // each; step 3 would make 30, over 25.
  expect(names(lists.past)).toBe("4 5 6");
  expect(onTrim).toHaveBeenCalledTimes(1);
});
