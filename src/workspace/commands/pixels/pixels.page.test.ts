/*
 * Runs the pixel commands on real canvases and judges them by how the page looks afterwards. A
 * test lays layers on a desk, selects some of them and often an area of pixels, runs a command,
 * then usually reads one pixel from the left and one from the right half of the rendered page.
 * Undo steps, spoken messages and the fields of new layers are checked beside that. Commands that
 * return a promise are awaited before the page is read; where the work is started by a cut or by a
 * change of selection, the test polls until the result shows.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { rgbToHex } from "../../../base/colour.ts";
import { createBoard } from "../../../canvas/board/board.ts";
import type { Press } from "../../../canvas/board/types.ts";
import { liftPixels, nudgePixels } from "../../../canvas/tools/select/lift-pixels.ts";
import { defaultAdjustments } from "../../../design/adjustments.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { layersInPaintOrder } from "../../../design/layer-tree.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import type { Layer, LayerPatch, PixelSelection } from "../../../design/records/index.ts";
import { layerActions } from "../../../panels/layers/layer-actions.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import { pictures } from "../../../store/pictures.ts";
import { copy, copyPixels, cut, paste } from "../clipboard/clipboard.ts";
import { paintBucket } from "../fill/paint-bucket.ts";
import { square, testWorkspace } from "../test-workspace.ts";
import {
  commitFloatingSelection,
  floatPixelSelection,
  watchFloatingSelection,
} from "./floating-selection.ts";
import { mergeDown, mergeVisible, rasterizeSelected } from "./merge.ts";
import {
  erasePixelSelection,
  fillPixels,
  layerViaCopy,
  maskFromSelection,
  pixelGradient,
} from "./pixel-commands.ts";

// The tests share one storage, so nothing that one of them leaves there may reach the next.
beforeEach(() => localStorage.clear());

/** A pixel layer over the whole page, in one colour */
function sky(colour = "#0000ff", fields: LayerPatch = {}): Layer {
  const canvas = createCanvas(200, 100);
  const context = context2D(canvas);
  context.fillStyle = colour;
  context.fillRect(0, 0, 200, 100);
  // Layers are placed in percent of the page, while the canvas above and the pixel selections
  // count pixels. On this page of 200 by 100 pixels, w 50 is 100 pixels wide and h 50 is 50 high.
  const page = { x: 0, y: 0, w: 100, h: 100, z: 10, fit: "fill" } as const;
  // The given fields are spread last, so a test can replace the id, the place and even the picture
  // itself.
  return createLayer("image", {
    ...page,
    id: "sky",
    name: "Sky",
    paint: true,
    src: pictures.addCanvas(canvas),
    ...fields,
  });
}

/**
 * The left half in page pixels: x 0 to 100 of 200. It holds the first sample of halves, at x 50,
 * and leaves out the second, at x 150.
 */
const left: PixelSelection = {
  boardID: "page",
  shapes: [{ op: "add", kind: "rect", x: 0, y: 0, w: 100, h: 100 }],
};

/**
 * Opens a workspace with these layers and gives the two colours their values, so that red in a
 * result stands for the fill option and green for the stroke option.
 */
function desk(...layers: Layer[]) {
  const opened = testWorkspace(layers);
  const { editor } = opened;
  /** The colours in the middles of the left and the right half of the page */
  const halves = async (only?: string) => {
    // The design is read anew at each call, because a commit or an undo puts another one in its
    // place.
    const { doc } = editor.history;
    // With an id only that layer is drawn, which tells whether a colour lies in it or merely shows
    // through from another. The page stays transparent, so that a hole can be told from a white
    // pixel.
    const asked = only ? { only: new Set([only]), transparent: true } : { transparent: true };
    const canvas = await renderArtboard(doc, doc.artboards[0], editor.images, { spill: false, ...asked });
    return [50, 150].map((x) => {
      const [r, g, b, a] = context2D(canvas).getImageData(x, 50, 1, 1).data;
      // A sample less than half opaque counts as none. The colour of any other leaves its alpha
      // out, so a half faded red still reads as a red.
      return a! < 128 ? "none" : rgbToHex(r!, g!, b!);
    });
  };
  editor.setOption("fill", "#ff0000");
  editor.setOption("stroke", "#00ff00");
  return { ...opened, halves };
}

test("the selection is filled, else the layer; locks are kept, and each is one step", async () => {
  const { workspace, editor, select, halves, session, said } = desk(sky());
  select("sky");
  editor.setPixelSel(left);
  await fillPixels(workspace, "fill");
  expect(await halves()).toEqual(["#ff0000", "#0000ff"]);
  editor.setPixelSel(null);
  await fillPixels(workspace, "stroke");
  expect(await halves()).toEqual(["#00ff00", "#00ff00"]);
  // Two fills make exactly two steps. The undo below must therefore take back only the green and
  // leave the red half of the first fill.
  expect(session.past).toHaveLength(2);
  editor.history.undo();
  expect(await halves()).toEqual(["#ff0000", "#0000ff"]);

  const locked = desk(sky("#0000ff", { lockPixels: true }));
  locked.select("sky");
  await fillPixels(locked.workspace, "fill");
  expect([await locked.halves(), locked.said]).toEqual([
    ["#0000ff", "#0000ff"],
    ["This layer's pixels are locked."],
  ]);
  expect(said).toEqual(["Selection filled", "Layer filled"]);
});

// The edges go outwards to whole pixels and stop at the page. From x 10.9 to 16.8 becomes 10 to
// 17, so 7 of 200 pixels, which is 3.5 percent, starting at 5 percent. From y -20 to 10 becomes 0
// to 10.
test("a selection between pixels takes along the last ones that it touches", async () => {
  const { workspace, select, editor, layer } = desk(sky());
  select("sky");
  editor.setPixelSel({ ...left, shapes: [{ op: "add", kind: "rect", x: 10.9, y: -20, w: 5.9, h: 30 }] });
  const id = (await layerViaCopy(workspace, false))!;
  expect(layer(id)).toMatchObject({ x: 5, w: expect.closeTo(3.5), y: 0, h: 10 });
});

test("without a pixel layer the colour goes on a new one above the selected layer", async () => {
  const { workspace, select, editor, halves, session, layer } = desk(square("box"), square("top", { z: 20 }));
  select("box");
  await fillPixels(workspace, "fill");
  const made = layer(editor.state.get().sel.ids[0])!;
  // The new layer's z has to fall between the two squares: above the selected one, yet still under
  // the one at 20. Making the layer and filling it count as a single step.
  expect([made.name, made.z > 10 && made.z < 20, session.past.length]).toEqual(["Layer 1", true, 1]);
  expect(await halves(made.id)).toEqual(["#ff0000", "#ff0000"]);
});

test("what the artist shared as it is stays so, also copied, and nothing is painted unseen", async () => {
  const art = desk(sky("#0000ff", { licenceLocked: true }));
  art.select("sky");
  art.editor.setPixelSel(left);
  await fillPixels(art.workspace, "fill");
  await erasePixelSelection(art.workspace);
  // Neither the fill nor the erasing may have changed a pixel, although the selection covers the
  // left sample.
  expect(await art.halves()).toEqual(["#0000ff", "#0000ff"]);
  copy(art.workspace);
  await paste(art.workspace, { types: [], text: "", pictures: [], mark: "", layers: "" });
  expect(art.layer(art.editor.state.get().sel.ids[0]!)).toMatchObject({ licenceLocked: true });

  // The group is hidden, so a layer made inside it would not be seen. The colour for the box in it
  // has to show on the page all the same, which the last check reads from the whole rendering.
  const group = createLayer("group", { id: "group", z: 20, hidden: true });
  const { workspace, select, halves, said } = desk(
    sky("#0000ff", { hidden: true }),
    group,
    square("box", { parent: "group" }),
  );
  select("sky");
  await fillPixels(workspace, "fill");
  expect(said).toEqual(["“Sky” is hidden. Show it in Layers to paint on it."]);
  select("box");
  await fillPixels(workspace, "fill");
  expect(await halves()).toEqual(["#ff0000", "#ff0000"]);
});

test("erased pixels are gone from a pixel layer, and only hidden on any other", async () => {
  const { workspace, select, editor, halves } = desk(sky());
  select("sky");
  editor.setPixelSel(left);
  await erasePixelSelection(workspace);
  expect(await halves()).toEqual(["none", "#0000ff"]);

  const page = { x: 0, y: 0, w: 100, h: 100, background: "#0000ff" };
  const other = desk(square("box", page));
  other.select("box");
  // The inverse of the left half is erased, so the right sample goes. The layer must still be a
  // shape afterwards, which shows that it was not turned into pixels.
  other.editor.setPixelSel({ ...left, inverse: true });
  await erasePixelSelection(other.workspace);
  expect(await other.halves()).toEqual(["#0000ff", "none"]);
  expect(other.layer("box")?.kind).toBe("shape");
});

test("on a layer in four corners the colour lands where it is laid", async () => {
  // The corners run clockwise from the top left: (0, 0), (50, 0), (50, 100), (0, 100). They
  // squeeze the picture into the left half of the page, so page x 50 shows picture x 100.
  const corners = [0, 50, 50, 0].map((x, corner) => ({ x, y: corner < 2 ? 0 : 100 }));
  const { workspace, select, editor, halves } = desk(sky("#0000ff", { quad: corners }));
  select("sky");
  // The selection spans page x 40 to 100, which is picture x 80 to 200. Were page pixels taken for
  // picture pixels, the fill would end at picture x 100, just short of what the left sample shows,
  // and that sample would stay blue.
  editor.setPixelSel({ ...left, shapes: [{ op: "add", kind: "rect", x: 40, y: 0, w: 60, h: 100 }] });
  expect(await halves()).toEqual(["#0000ff", "none"]);
  await fillPixels(workspace, "fill");
  expect(await halves()).toEqual(["#ff0000", "none"]);
});

test("an adjustment layer is not masked, and says so", async () => {
  const { workspace, select, editor, said } = desk(sky(), createLayer("adjust", { id: "grade", z: 20 }));
  select("grade");
  const { doc } = editor.history;
  layerActions(editor).addMask();
  editor.setPixelSel(left);
  await erasePixelSelection(workspace);
  // The very same design object is expected, not an equal one: a refused command must not commit
  // anything. Both the mask and the erasing are refused, hence two messages.
  expect(editor.history.doc).toBe(doc);
  expect(said).toHaveLength(2);
  expect(said[1]).toContain("Adjustment layers have no masks.");
});

test("a layer via cut takes the pixels along in one step", async () => {
  const { workspace, select, editor, halves, session, layer } = desk(sky());
  select("sky");
  editor.setPixelSel(left);
  const id = (await layerViaCopy(workspace, true))!;
  expect(layer(id)).toMatchObject({ name: "Sky copy", x: 0, w: 50, h: 100, paint: true });
  expect([await halves("sky"), await halves(id)]).toEqual([
    ["none", "#0000ff"],
    ["#0000ff", "none"],
  ]);
  // Cutting the hole and adding the copy are one step, and the selection is gone afterwards.
  expect([session.past.length, editor.state.get().pixelSel]).toEqual([1, null]);
});

test("lifted pixels go back where they were moved to, as soon as something else is selected", async () => {
  const { workspace, select, editor, halves, layer } = desk(sky(), square("box", { w: 1, h: 1 }));
  // Watching starts a listener that has to be ended with the test, or it would go on acting on
  // this workspace.
  onTestFinished(watchFloatingSelection(workspace));
  select("sky");
  editor.setPixelSel(left);
  await floatPixelSelection(workspace);
  const [float] = editor.state.get().sel.ids;
  const { doc } = editor.history;
  const [page, ...others] = doc.artboards;
  // Moves the floating layer by hand from x 0 to 50 percent, so that its pixels lie over the right
  // half when they are put back.
  const moved = page!.layers.map((each) => (each.id === float ? { ...each, x: 50 } : each));
  editor.commit({ ...doc, artboards: [{ ...page!, layers: moved }, ...others] });
  select("box");
  // Selecting the box sets off the commit without a promise to wait for, so the test polls until
  // the floating layer is gone. The box must stay selected, though pixels were written into
  // another layer meanwhile.
  await expect.poll(() => layer(float!)).toBeUndefined();
  expect(await halves("sky")).toEqual(["none", "#0000ff"]);
  expect(editor.state.get().sel.ids).toEqual(["box"]);
  await commitFloatingSelection(workspace);
});

test("lifted pixels keep their look in the air and back in their layer", async () => {
  const shadow = {
    colorOverlay: { enabled: true, color: "#00ff00", opacity: 0.6, blend: "normal" },
  } as const;
  for (const fields of [
    { opacity: 0.6 },
    { blendMode: "multiply" },
    { adjustments: { ...defaultAdjustments(), saturation: -60 } },
    { effects: shadow },
  ] as const) {
    // The yellow ground gives blending something to act on. Magenta multiplied with yellow gives
    // red; at an opacity of 0.6 it gives about #ff6699. Pixels that lost their blend mode or
    // opacity while lifted would differ from the untouched right half.
    const ground = square("ground", { x: 0, y: 0, w: 100, h: 100, background: "#ffff00", z: 1 });
    const { workspace, select, editor, halves } = desk(ground, sky("#ff00ff", fields));
    select("sky");
    editor.setPixelSel(left);
    await floatPixelSelection(workspace);
    // Fading twice and once may round differently.
    const look = async () => (await halves()).map((colour) => colour.replaceAll(/(\w)\w/g, "$1"));
    // The left sample shows the lifted pixels and the right one those that stayed. All have to
    // match the right one, before the commit and after it. The fields are passed as the message,
    // so a failure tells which look was lost.
    const [lifted, rest] = await look();
    await commitFloatingSelection(workspace);
    expect([lifted, ...(await look())], JSON.stringify(fields)).toEqual([rest, rest, rest]);
  }
});

test("pixels that were moved float: the next drag takes them alone, and what they covered is there again", async () => {
  const { select, editor, halves } = desk(sky());
  const board = createBoard(editor, []);
  select("sky");
  // A square of 20 pixels around the right sample. Lifting it leaves a hole there, so the right
  // half reads none until the square is put back over it.
  editor.setPixelSel({ ...left, shapes: [{ op: "add", kind: "rect", x: 140, y: 40, w: 20, h: 20 }] });
  const drag = (from: number, to: number) => {
    // Only the fields that this gesture needs are filled in, hence the cast. A drag is a press,
    // one move and a release at the same spot.
    const at = (x: number) => ({ point: { x, y: 50 }, shift: false, command: false }) as Press;
    const gesture = liftPixels(board, at(from))!;
    gesture.move!(at(to));
    gesture.release!(at(to));
    return halves();
  };
  expect(await drag(150, 50)).toEqual(["#0000ff", "none"]);
  // The square now goes from x 50 to 90. The left sample must be blue again, as the pixels it
  // covered were not overwritten. The next drag brings it back to 150 and closes the hole.
  expect(await drag(50, 90)).toEqual(["#0000ff", "none"]);
  expect(await drag(90, 150)).toEqual(["#0000ff", "#0000ff"]);
  editor.history.undo();
  expect(await drag(90, 20)).toEqual(["#0000ff", "none"]);
  // From x 20 the two nudges go to 120 and then 150, which closes the hole. The undo after them
  // opens it again.
  nudgePixels(editor, 100, 0);
  nudgePixels(editor, 30, 0);
  expect(await halves()).toEqual(["#0000ff", "#0000ff"]);
  editor.history.undo();
  expect(await halves()).toEqual(["#0000ff", "none"]);
  // However often the pixels were moved, the design ends up holding one asset and not one for
  // every stop.
  expect(Object.keys(editor.history.doc.assets)).toHaveLength(1);
});

test("a mask from the selection shows what lies inside it, also on a turned layer", async () => {
  // In pixels the box is 100 wide and 200 high around the page's middle, (100, 50). Turned by 90
  // degrees it covers the page exactly, so a mask that ignored the turn would hide the wrong part.
  const turned = { x: 25, y: -50, w: 50, h: 200, rotation: 90 };
  const { select, editor, halves } = desk(sky("#0000ff", turned));
  select("sky");
  editor.setPixelSel(left);
  expect(maskFromSelection(editor)).toBe(true);
  expect(await halves()).toEqual(["#0000ff", "none"]);
});

test("a gradient runs from the one colour to the other, inside the selection", async () => {
  const { workspace, select, editor, halves } = desk(sky());
  select("sky");
  editor.setPixelSel(left);
  await pixelGradient(workspace, "sky", { x: 50, y: 0 }, { x: 60, y: 0 }, false);
  // Only the leading digit of the red is compared, as a trace of the second colour may be mixed in
  // at the sample. The right half lies outside the selection and keeps its blue.
  expect(await halves()).toEqual([expect.stringMatching(/^#f./), "#0000ff"]);
});

test("cut takes the selected pixels and not the layer; they come back to their place", async () => {
  const { workspace, select, editor, halves, layer } = desk(sky());
  select("sky");
  editor.setPixelSel(left);
  cut(workspace);
  await expect.poll(() => halves("sky")).toEqual(["none", "#0000ff"]);
  await paste(workspace, { types: [], text: "", pictures: [], mark: "", layers: "" });
  const pasted = layer(editor.state.get().sel.ids[0])!;
  expect(pasted).toMatchObject({ name: "Pasted pixels", x: 0, y: 0, w: 50, h: 100 });
  expect(await halves()).toEqual(["#0000ff", "#0000ff"]);
  select("sky");
  editor.setPixelSel(null);
  // Without a pixel selection there is still something to copy: the cut left the layer itself in
  // place.
  expect(copy(workspace)).toBe(true);
});

test("pixels from far down a larger page come into the middle of a smaller one", async () => {
  const { workspace, editor, layer } = desk();
  const far = { kind: "rect", op: "add", x: 300, y: 300, w: 50, h: 50 } as const;
  editor.setSel({ boardID: "other", ids: [], board: false });
  editor.setPixelSel({ boardID: "other", shapes: [far] });
  copyPixels(workspace, true);
  editor.setSel({ boardID: "page", ids: [], board: false });
  await paste(workspace, { types: [], text: "", pictures: [], mark: "", layers: "" });
  // The 50 by 50 pixels are centred, since their old place at 300 lies off this page: (200 - 50) /
  // 2 = 75 pixels is 37.5 percent across, and (100 - 50) / 2 = 25 pixels is 25 percent down.
  expect(layer(editor.state.get().sel.ids[0]!)).toMatchObject({ x: 37.5, y: 25, w: 25, h: 50 });
});

test("cut takes the selected pixels off all selected layers", async () => {
  const { workspace, select, editor, halves } = desk(sky(), sky("#00ff00", { id: "grass", z: 20 }));
  select("sky", "grass");
  editor.setPixelSel(left);
  cut(workspace);
  // The left half is clear only if both layers lost their pixels, as either one left whole would
  // show there.
  await expect.poll(() => halves()).toEqual(["none", "#00ff00"]);
  editor.history.undo();
  expect(await halves()).toEqual(["#00ff00", "#00ff00"]);
});

test("merged layers keep what hangs over the page, and hidden ones are never lost", async () => {
  // Reaches from 90 to 110 percent, so a tenth of the page's width hangs over the right edge. The
  // merged layer has to be 110 wide to keep it.
  const over = square("over", { x: 90, y: 0, w: 20, h: 100, z: 20, background: "#ff0000" });
  const { workspace, select, editor, layer, said, halves } = desk(
    sky(),
    over,
    square("off", { hidden: true, z: 5 }),
  );
  select("over");
  await mergeDown(workspace);
  const merged = layer(editor.state.get().sel.ids[0])!;
  expect(merged).toMatchObject({ name: "Sky", x: 0, w: expect.closeTo(110), paint: true });
  expect(await halves()).toEqual(["#0000ff", "#0000ff"]);

  const { doc } = editor.history;
  select("off");
  await rasterizeSelected(workspace);
  // Rasterizing a hidden layer would leave nothing of it, so the command refuses, says why and
  // leaves the design object as it was.
  expect([editor.history.doc === doc, said.at(-1)]).toEqual([
    true,
    "Some of these layers are hidden and would be lost. Show or delete them first.",
  ]);
});

test("a photo stays in its frame when the frame is merged with other layers", async () => {
  const frame = square("frame", { x: 0, y: 0, w: 50, h: 100, z: 20 });
  // The photo is as wide as the page but clipped to the frame, so red shows only in the left half.
  // If the frame were merged without it, the photo would lose its edge and turn the right half
  // red.
  const photo = square("photo", { x: 0, y: 0, w: 100, h: 100, z: 30, clip: true, background: "#ff0000" });
  const { workspace, select, editor, halves, said } = desk(
    sky(),
    frame,
    photo,
    square("mark", { x: 90, y: 0, w: 5, h: 5, z: 40 }),
  );
  select("frame", "mark");
  await rasterizeSelected(workspace);
  expect(await halves()).toEqual(["#ff0000", "#0000ff"]);
  editor.history.undo();
  select("frame");
  await mergeDown(workspace);
  expect(await halves()).toEqual(["#ff0000", "#0000ff"]);

  editor.history.undo();
  const { doc } = editor.history;
  // With the photo locked, the frame can't take it along. Neither merge may change the look of the
  // page then.
  editor.commit(updateLayers(doc, "page", ["photo"], { locked: true }));
  select("frame");
  await mergeDown(workspace);
  await mergeVisible(workspace);
  expect(await halves()).toEqual(["#ff0000", "#0000ff"]);
  expect(said.at(-1)).toBe("This layer is locked. Unlock it in Layers to merge it.");
});

test("a locked layer above merged adjustments isn't painted into the picture below it", async () => {
  const grey = createLayer("adjust", { z: 15, adjustments: { saturation: -100 } });
  const mark = square("mark", { x: 0, y: 0, w: 50, h: 100, z: 20, background: "#ff0000", locked: true });
  const { workspace, editor, halves } = desk(sky(), grey, mark);
  await mergeVisible(workspace);
  // Here left and right are the two colours of the merged picture, not the selection from above.
  // They are equal only if the red mark over the left half was kept out of it; the whole page must
  // still show that mark.
  const [left, right] = await halves(editor.state.get().sel.ids[0]);
  expect([left === right, (await halves())[0]]).toEqual([true, "#ff0000"]);
});

test("what is done while layers are merged stays", async () => {
  const { workspace, editor, halves, layer } = desk(sky());
  // Deliberately not awaited yet: the square is committed while the merge is under way. The merge
  // has to work its result into the design as it is by then, or the square would be lost.
  const merging = mergeVisible(workspace);
  const { doc } = editor.history;
  const [page, ...others] = doc.artboards;
  const late = square("late", { z: 99 });
  editor.commit({ ...doc, artboards: [{ ...page!, layers: [...page!.layers, late] }, ...others] });
  await merging;
  expect([layer("sky"), layer("late")?.id]).toEqual([undefined, "late"]);
  expect(await halves()).toEqual(["#0000ff", "#0000ff"]);
});

test("the bucket fills what hangs together: on a new layer, or in the selected pixel layer", async () => {
  // The wall covers x 96 to 104 over the full height and parts the page in two, so a fill on one
  // side can't run over to the other.
  const wall = square("wall", { x: 48, y: 0, w: 4, h: 100, background: "#000000" });
  const { workspace, select, editor, halves, layer } = desk(wall);
  const fill = (x: number, colour: string) =>
    paintBucket(workspace, editor.history.doc.artboards[0], { x, y: 50 }, colour);
  await fill(50 - 10, "#ff0000");
  const [made] = editor.state.get().sel.ids;
  expect(layer(made!)).toMatchObject({ name: "Paint fill", paint: true });
  expect(await halves(made)).toEqual(["#ff0000", "none"]);
  await fill(160, "#00ff00");
  expect(await halves(made)).toEqual(["#ff0000", "#00ff00"]);
  // The second fill went into the layer of the first, which was still selected: the wall and one
  // paint layer are all there is.
  expect(editor.history.doc.artboards[0].layers).toHaveLength(2);

  // A selection of another page cuts nothing off.
  editor.setPixelSel({ ...left, boardID: "other" });
  editor.setSel({ boardID: "other", ids: [], board: false });
  await fill(160, "#ffff00");
  expect(await halves()).toEqual(["#ff0000", "#ffff00"]);
  editor.setPixelSel(null);
  editor.history.undo();

  // A click into a clear spot of a selected drawing puts the colour under it.
  editor.history.undo();
  editor.history.undo();
  select("wall");
  // At x 100 the click falls on the wall itself. The colour gets a layer of its own with a higher
  // z than the wall.
  await fill(100, "#0000ff");
  expect(layer(editor.state.get().sel.ids[0])!.z).toBeGreaterThan(layer("wall")!.z);
});

test("the bucket puts its colour directly under the lines of the selected layer", async () => {
  // The two layers lie only 0.005 apart in z. The colour still has to fit between them, for
  // instance at 5.0075.
  const paper = square("paper", { x: 0, y: 0, w: 100, h: 100, background: "#ffffff", z: 5.005 });
  const lines = { background: "transparent", borderWidth: 10, borderColor: "#000000", z: 5.01 };
  const { workspace, select, editor } = desk(
    paper,
    square("frame", { x: 10, y: 10, w: 80, h: 80, ...lines }),
  );
  editor.setOption("bucketUnder", true);
  select("frame");
  await paintBucket(workspace, editor.history.doc.artboards[0], { x: 100, y: 50 }, "#0000ff");
  const [made] = editor.state.get().sel.ids;
  const order = layersInPaintOrder(editor.history.doc.artboards[0].layers).map(({ id }) => id);
  expect(order).toEqual(["paper", made, "frame"]);
});

test("the bucket's colour lies directly above what was clicked, on a bare page beneath all", async () => {
  const paper = square("paper", { x: 50, y: 0, w: 50, h: 100, background: "#ffff00", z: 10 });
  const lines = { background: "transparent", borderWidth: 10, borderColor: "#000000", z: 20 };
  const { workspace, select, editor } = desk(paper, square("frame", { x: 5, y: 5, w: 90, h: 90, ...lines }));
  const order = async (x: number) => {
    // Nothing is selected, so the place of the new layer depends on the click alone. At x 150 it
    // hits the paper, at x 50 the bare page.
    select();
    await paintBucket(workspace, editor.history.doc.artboards[0], { x, y: 50 }, "#0000ff");
    const [made] = editor.state.get().sel.ids;
    const ids = layersInPaintOrder(editor.history.doc.artboards[0].layers).map(({ id }) => id);
    // The order was read before this undo, which gives the next click the same page to start from.
    editor.history.undo();
    return ids.map((id) => (id === made ? "colour" : id));
  };
  expect([await order(150), await order(50)]).toEqual([
    ["paper", "colour", "frame"],
    ["colour", "paper", "frame"],
  ]);
});

test("under painted ink one layer takes the colour of all fills", async () => {
  const canvas = createCanvas(200, 100);
  // A black line from x 98 to 102 on a clear canvas keeps the two fills apart.
  context2D(canvas).fillRect(98, 0, 4, 100);
  const ink = sky("", { id: "ink", src: pictures.addCanvas(canvas) });
  const { workspace, select, editor, halves } = desk(ink);
  const page = () => editor.history.doc.artboards[0];
  const before = page().layers[0];
  for (const [x, colour] of [
    [50, "#ff0000"],
    [150, "#00ff00"],
  ] as const) {
    select("ink");
    await paintBucket(workspace, page(), { x, y: 50 }, colour);
  }
  expect(await halves()).toEqual(["#ff0000", "#00ff00"]);
  const [colours, top, ...more] = layersInPaintOrder(page().layers);
  // The ink must be the same object as before, so untouched, and no third layer may exist: the
  // second fill joined the colour layer that the first one made.
  expect([colours?.name, top === before, more]).toEqual(["Paint fill", true, []]);
});

test("a rasterized layer, and pixels cut out of it, can be painted on where they are", async () => {
  const page = { x: 0, y: 0, w: 100, h: 100, background: "#0000ff" };
  const { workspace, select, editor, halves } = desk(square("box", page));
  select("box");
  await rasterizeSelected(workspace);
  const [id] = editor.state.get().sel.ids;
  editor.setPixelSel(left);
  const cutID = (await layerViaCopy(workspace, true))!;
  expect(await halves(id)).toEqual(["none", "#0000ff"]);
  // This fill ends at pixel 20 and so touches neither sample. The cut layer must look the same
  // there, which it would not if painting had moved or stretched its picture.
  editor.setPixelSel({ ...left, shapes: [{ op: "add", kind: "rect", x: 0, y: 0, w: 20, h: 20 }] });
  await fillPixels(workspace, "fill");
  expect(await halves(cutID)).toEqual(["#0000ff", "none"]);
});

test("a new layer and a merged one lie directly above the layer that was selected", async () => {
  const { workspace, select, editor, halves, layer } = desk(sky());
  const { newLayer } = layerActions(editor);
  select("sky");
  newLayer();
  const [lower] = editor.state.get().sel.ids;
  newLayer();
  const [upper] = editor.state.get().sel.ids;
  // The upper layer is selected at this point and takes the red. It has to stay on top when the
  // lower one is merged into the sky.
  await fillPixels(workspace, "fill");
  select(lower!);
  await mergeDown(workspace);
  expect(await halves()).toEqual(["#ff0000", "#ff0000"]);
  newLayer();
  const [between] = editor.state.get().sel.ids;
  // The newest layer goes directly above the merged one, which is selected, and so still below the
  // red layer.
  expect(layer(between!)!.z).toBeLessThan(layer(upper!)!.z);
});
