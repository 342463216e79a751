import { expect, test } from "vitest";
import { testPage } from "../../design/vector-tools/test-page.ts";
import { seenBoxes } from "./seen-boxes.ts";

test("layers snap to what is seen: not to what is hidden with its group or hangs over a frame", () => {
  const { artboard } = testPage(
    ["Frame", "shape", 100, 100, 100, 100],
    ["Photo", "image", 50, 120, 200, 40, { clip: true }],
    ["Outside", "image", 500, 500, 50, 50, { clip: true }],
    ["Group", "group", 300, 300, 100, 100, { hidden: true }],
    ["Child", "shape", 300, 300, 100, 100, { parent: "Group" }],
    ["Moving", "shape", 0, 0, 100, 100],
  );
  const boxes = seenBoxes(artboard, new Set(["Moving"])).map(({ layer, box }) => [layer.id, box.x, box.w]);
  expect(boxes).toEqual([
    ["Frame", 100, 100],
    ["Photo", 100, 100],
  ]);
});
