/*
 * Compares two routes to the same fill: findArea, which reads a page above its pixel limit in
 * bands and floods them in a worker, and a single renderArtboard drawing passed straight to flood.
 * The editor's bucket options and selection are set before each run, because findArea reads them
 * from the editor's state while flood takes them as arguments.
 */
import { expect, test } from "vitest";
import { createLayer } from "../../../design/layer-factory.ts";
import type { PixelSelection } from "../../../design/records/index.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import { pictures } from "../../../store/pictures.ts";
import { square, testWorkspace } from "../test-workspace.ts";
import { findArea } from "./find-area.ts";
import { flood } from "./flood.ts";

/**
 * The click at (900, 420) falls inside the ellipse and above the triangle cut from it. findArea
 * drops a selection whose `boardID` differs from the page's id.
 */
const ring: PixelSelection = {
  boardID: "page",
  shapes: [
    { op: "add", kind: "ellipse", x: 203.3, y: 150.7, w: 1300.5, h: 900.2 },
    {
      op: "subtract",
      kind: "poly",
      points: [
        { x: 610, y: 500.5 },
        { x: 1100, y: 480 },
        { x: 870.2, y: 800 },
      ],
    },
  ],
};

function hills(): HTMLCanvasElement {
  const canvas = createCanvas(900, 600);
  const context = context2D(canvas);
  const { data } = context.createImageData(900, 600);
  for (let at = 0; at < data.length; at++) {
    const [x, y] = [(at >> 2) % 900, Math.floor((at >> 2) / 900)];
    // Alpha is opaque; the other channels stay between 20 and 220, so nothing is clamped. Index
    // 3601 belongs to pixel 900, which is x 0, y 1.
    data[at] = at % 4 === 3 ? 255 : 120 + 60 * Math.sin(x / (70 + 9 * (at % 4))) + 40 * Math.cos(y / 55);
  }
  context.putImageData(new ImageData(data, 900, 600), 0, 0);
  return canvas;
}

test("a large page is looked at in bands, and the same is filled as if it were drawn at once", async () => {
  const size = { width: 1700, height: 1300 };
  const photo = { fit: "fill", src: pictures.addCanvas(hills()), x: 0, y: 0, w: 100, h: 100, z: 1 } as const;
  const { editor } = testWorkspace([
    createLayer("image", { ...photo, id: "photo", adjustments: { exposure: 10, clarity: 30 } }),
    square("turned", { x: 20, y: 30, w: 40, h: 25, z: 2, rotation: 17, background: "#c9d0d6" }),
    square("glass", { x: 50, y: 10, w: 30, h: 70, z: 3, opacity: 0.5, background: "#204060" }),
  ]);
  const design = editor.history.doc;
  const page = { ...design.artboards[0]!, ...size };
  const colour = "#ff8000";
  // Even at 0.83 the page has about 1.5 million pixels, above the 1.1 million that findArea still
  // floods without a worker.
  for (const [scale, tolerance, contiguous, selection] of [
    [1, 32, true, null],
    [1, 32, true, ring],
    [0.83, 60, false, { ...ring, inverse: true }],
  ] as const) {
    editor.setOption("bucketTolerance", tolerance);
    editor.setOption("bucketContiguous", contiguous);
    editor.setPixelSel(selection);
    const point = { x: 900, y: 420 };
    const found = await findArea(editor, design, page, { point, colour, scale });
    const canvas = await renderArtboard(design, page, editor.images, { scale, spill: false });
    const whole = context2D(canvas).getImageData(0, 0, canvas.width, canvas.height);
    const at = { x: point.x * scale, y: point.y * scale };
    const within = selection && { selection, scale };
    const grow = Math.round(editor.state.get().options.bucketGrow * scale);
    const expected = flood(whole, { at, tolerance, contiguous, grow, colour, ...(within && { within }) })!;
    // Two tiny areas could agree by chance, so the expected one must be large.
    expect(expected.width * expected.height).toBeGreaterThan(30_000);
    expect(found!.filled).toEqual(expected);
  }
});
