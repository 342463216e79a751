/*
 * Plays one session with local adjustments on a photo in a real page: draw a linear mask, move its
 * end, draw a radial one, then undo it all. Two things are checked along the way: the design as
 * onChange last reported it, and the pixels on the page's canvases. The steps build on each other,
 * so their order matters.
 */
import { expect, test } from "vitest";
import { hand } from "../../tests/page/hand.ts";
import { named, show } from "../../tests/page/show.tsx";
import { newSession } from "../canvas/editor/session.ts";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import type { Design, LocalAdjustment } from "../design/records/index.ts";
import { context2D, createCanvas } from "../render/canvas.ts";
import { pictures } from "../store/pictures.ts";
import { SampleWorkspace } from "./sample-workspace.tsx";

test("a mask is drawn on a photo, changed by its points, and taken back step by step", async () => {
  // Plain grey, 128 in each channel: that is the value an untouched spot must show later.
  const photo = createCanvas(400, 400);
  const context = context2D(photo);
  context.fillStyle = "#808080";
  context.fillRect(0, 0, 400, 400);
  // Boxes are in percent of the page, so the photo covers all of it and no white page is read near
  // the edges.
  const fields = { id: "photo", src: pictures.addCanvas(photo), x: 0, y: 0, w: 100, h: 100 };
  const page = { name: "Page", width: 400, height: 400, background: "#ffffff" };
  const initial = designFromArtboards([{ ...page, layers: [createLayer("image", fields)] }]);
  const boardID = initial.artboards[0].id;
  // The photo is selected from the start, so its controls can be used without a click on the page
  // first.
  const session = { ...newSession(), sel: { boardID, ids: ["photo"], board: false } };
  let doc: Design = initial;
  show(
    <div style={{ width: "100vw", height: "100vh" }}>
      <SampleWorkspace
        initial={initial}
        host={{ session }}
        onChange={(next) => {
          doc = next;
        }}
      />
    </div>,
  );
  const board = () => document.querySelector(".vm3-page")!.getBoundingClientRect();
  // Turns fractions of the page into window coordinates. The page is measured at each call, so the
  // result holds even if it has moved or changed size.
  const at = (x: number, y: number) => ({
    x: board().x + board().width * x,
    y: board().y + board().height * y,
  });
  const masks = (): readonly LocalAdjustment[] => doc.artboards[0].layers[0].adjustments?.locals ?? [];
  /** How light the photo is at its left and right edge */
  const edges = () =>
    [0.05, 0.95].map((place) => {
      // The page may be painted on several canvases, so the one under the spot is looked up. Right
      // and bottom borders are left out, which gives a spot on a shared border to one tile only.
      const tiles = [...document.querySelectorAll<HTMLCanvasElement>(".vm3-base canvas")];
      const spot = at(place, 0.5);
      const tile = tiles.find((each) => {
        const { left, right, top, bottom } = each.getBoundingClientRect();
        return spot.x >= left && spot.x < right && spot.y >= top && spot.y < bottom;
      })!;
      const box = tile.getBoundingClientRect();
      // From window pixels to the canvas's own, which can differ in scale. The red channel is
      // enough, as the photo is grey.
      const x = ((spot.x - box.left) / box.width) * tile.width;
      const y = ((spot.y - box.top) / box.height) * tile.height;
      return context2D(tile).getImageData(x, y, 1, 1).data[0];
    });
  const drag = async (from: { x: number; y: number }, dx: number, dy: number) => {
    await hand.press(from);
    await hand.dragBy(board().width * dx, board().height * dy);
    await hand.release();
  };
  await expect.poll(() => document.querySelectorAll(".vm3-base canvas").length).toBeGreaterThan(0);

  named("Photo").click();
  await expect.poll(() => named("Linear")).toBeDefined();
  named("Linear").click();
  // Drawn from 0.3 to 0.7 across the page: the left edge gets the full darkening and falls below
  // 120, while the right edge lies past the end and stays at 128.
  await drag(at(0.3, 0.5), 0.4, 0);
  expect(masks()).toMatchObject([{ name: "Linear 1", kind: "linear", adj: { exposure: -30 } }]);
  await expect.poll(edges).toEqual([expect.toSatisfy((light) => light < 120), 128]);

  // Its end is taken, not another mask drawn.
  await drag(at(0.7, 0.5), -0.2, 0.1);
  // The end went from 0.7, 0.5 by -0.2 and 0.1 to 0.5, 0.6, and the start stayed at 0.3. One digit
  // of precision allows a difference below 0.05.
  const [mask] = masks();
  expect([mask!.from!.x, mask!.to!.x, mask!.to!.y]).toEqual(
    [0.3, 0.5, 0.6].map((value) => expect.closeTo(value, 1)),
  );

  named("Radial").click();
  await drag(at(0.5, 0.5), 0.2, 0.1);
  expect(masks().map(({ name }) => name)).toEqual(["Linear 1", "Radial 1"]);
  const undo = { key: "z", code: "KeyZ", ctrlKey: true, bubbles: true };
  // The first undo takes the radial mask, the second only moves the linear one's end back, so one
  // mask is still there, and the third removes it.
  for (const left of [1, 1, 0]) {
    document.body.dispatchEvent(new KeyboardEvent("keydown", undo));
    expect(masks()).toHaveLength(left);
  }
  // Polled, unlike the masks above, because the canvases may be painted later than the design
  // changes.
  await expect.poll(edges).toEqual([128, 128]);
});
