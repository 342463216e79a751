/*
 * Checks that `soundDesign` leaves legitimate extreme values alone. Each case puts unusual fields
 * on one image layer, enlarges its artboard to poster size, builds a design from the result and
 * expects it back unchanged. Enlarging comes first, so that values which grow with the page are
 * checked at their enlarged size.
 */
import { expect, test } from "vitest";
import { designFromArtboards } from "../document.ts";
import { defaultDropShadow, defaultStroke } from "../layer-effects.ts";
import { createLayer } from "../layer-factory.ts";
import { resizeArtboardContent } from "../operations/smart-resize.ts";
import { placedSelection } from "../pixel-selection.ts";
import type { BevelEffect, Layer } from "../records/index.ts";
import { soundDesign } from "./design-fields.ts";

const bevel: BevelEffect = {
  ...{ enabled: true, style: "outer", technique: "smooth", direction: "up", contour: "linear" },
  ...{ gloss: "linear", depth: 1000, size: 150, soften: 16, angle: 180, altitude: 90 },
  highlight: { color: "#ffffff", opacity: 1, blend: "screen" },
  shadow: { color: "#000000", opacity: 1, blend: "multiply" },
};

/** A selection over half the page, seen from a small photo that lies askew on it */
const selection = placedSelection(
  { shapes: [{ kind: "rect", op: "add", x: 0, y: 0, w: 1000, h: 500 }] },
  ({ x, y }) => ({ x: 1.2 * x - 2 * y + 300, y: 2 * x + 1.2 * y - 1500 }),
);

// Each case holds a name for the title and the fields that are laid over a plain image layer.
test.each<[string, Partial<Layer>]>([
  [
    "the strongest looks",
    {
      effects: {
        dropShadow: { ...defaultDropShadow, distance: 200, blur: 200 },
        stroke: { ...defaultStroke, size: 80 },
        bevel,
      },
      adjustments: { blur: 20 },
      filters: [{ id: "f", kind: "motionBlur", amount: 100, size: 120, angle: 180 }],
    },
  ],
  [
    "a gradient over a small photo that was drawn across the page",
    {
      adjustments: {
        locals: [
          { id: "l", kind: "linear", adj: { exposure: 50 }, from: { x: 0, y: 1 }, to: { x: 9, y: -2 } },
        ],
      },
    },
  ],
  [
    "healing inside a selection",
    {
      retouch: [
        { id: "r", mode: "heal", points: [{ x: 1, y: 1 }], size: 5, dx: 0, dy: 0, within: selection },
      ],
    },
  ],
])("a file keeps %s, also of a post that was made a poster", (_name, fields) => {
  const layers = [createLayer("image", { id: "a", x: 0, y: 0, w: 100, h: 100, ...fields })];
  const [page] = designFromArtboards([
    { name: "Post", width: 1080, height: 1350, background: "#ffffff", layers },
  ]).artboards;
  // Ten times as wide but about 10.7 times as high, so the proportions change along with the size.
  const poster = resizeArtboardContent(page!, 10_800, 14_400);
  const design = { ...designFromArtboards([poster]) };
  // Compared by value, so a number cut to a limit or an entry dropped from a list fails the case,
  // while a mere copy passes.
  expect(soundDesign(design)).toEqual(design);
});
