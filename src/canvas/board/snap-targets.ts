import { layoutGridSnapLines } from "../../design/layout-grid.ts";
import type { Artboard, Design } from "../../design/records/index.ts";
import { printGuides } from "../../design/sizes/print-geometry.ts";
import { collectSnapLines, type SnapLines } from "../../design/snapping.ts";
import type { ToolOptionSet } from "../editor/tool-options.ts";
import { seenBoxes } from "./seen-boxes.ts";

/** Every line that moving layers of this artboard may snap to, in board pixels. */
export function snapTargetsFor(
  artboard: Artboard,
  excludedIDs: ReadonlySet<string>,
  doc: Design,
  options: ToolOptionSet,
): SnapLines {
  const { x, y, width, height } = artboard;
  const boxes = seenBoxes(artboard, excludedIDs).map(({ box }) => box);
  // Folds, trim and safe areas, where art of a wrap must end or be centred
  const print = options.printGuides ? printGuides(artboard) : [];
  const printed = print.map(({ w, h, ...guide }) => ({ x: x + guide.x, y: y + guide.y, w, h }));
  const guides = (options.showGuides !== false && doc.rulerGuides) || { x: [], y: [] };
  const cell = Math.max(1, options.gridSize || 20);
  const hasGrid = options.grid && width / cell <= 600 && height / cell <= 600;
  const cells = (start: number, length: number) =>
    hasGrid ? Array.from({ length: Math.floor(length / cell) + 1 }, (_, index) => start + index * cell) : [];
  const layout = layoutGridSnapLines(artboard);
  return collectSnapLines([...printed, ...boxes], {
    xs: [x, x + width / 2, x + width, ...guides.x, ...cells(x, width), ...layout.xs],
    ys: [y, y + height / 2, y + height, ...guides.y, ...cells(y, height), ...layout.ys],
  });
}
