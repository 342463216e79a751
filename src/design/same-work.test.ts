/*
 * Checks `isSameWork` after a change of active artboard, a marked change, an unmarked rename and a
 * change outside the artboards.
 */
import { expect, test } from "vitest";
import { designFromArtboards, setActiveArtboard, updateArtboard } from "./document.ts";
import { isSameWork, markOwnChange } from "./same-work.ts";

test("only the user's changes make another work", () => {
  const page = { name: "Page", width: 10, height: 10, background: "#fff" };
  const saved = designFromArtboards([page, page]);
  const rename = (design: typeof saved, name: string) =>
    updateArtboard(design, design.artboards[0].id, (board) => ({ ...board, name }));

  const elsewhere = setActiveArtboard(saved, saved.artboards[1].id);
  // Without the mark, the renamed artboards would count as their own origin and differ from
  // `saved`.
  const measured = markOwnChange(elsewhere, rename(elsewhere, "Measured anew"));
  expect([elsewhere, measured].map((design) => isSameWork(saved, design))).toEqual([true, true]);
  expect(isSameWork(saved, rename(measured, "Mine"))).toBe(false);
  // `guides` is compared by identity, so a fresh object already counts.
  expect(isSameWork(saved, { ...measured, guides: { ...saved.guides, rulers: true } })).toBe(false);
});
