/*
 * Checks that strokes, lifted pixels and cloning change the right pixels on the page, on the
 * board's canvas and in the stored file, and that stepping back, cancelling and giving up memory
 * leave those pixels as they were. Small cases paint red on a blue layer and read single places as
 * letters, while the later ones compare a large photo pixel by pixel. Ending a stroke returns a
 * new design and the older one stays usable, so tests keep several steps and show them in any
 * order. A stroke is ended with the same design it was begun on. One image cache is shared between
 * the stroke helper and the board painters, whereas reading a page through seen starts with an
 * empty one.
 */
import { expect, test } from "vitest";
import { makeBrushPreset } from "../../design/brushes/brush-presets.ts";
import { designCredits } from "../../design/design-summary.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Design, Layer } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { createArtboardPainter } from "../artboard/artboard-painter.ts";
import { showAhead } from "../artboard/drawn-ahead.ts";
import { liveLayerCanvas } from "../artboard/live-canvas.ts";
import { renderArtboard } from "../artboard/render-artboard.ts";
import { sampleDesign } from "../artboard/sample-design.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { ImageCache } from "../image-cache.ts";
import { lookAhead } from "./layer-painting.ts";
import { LiftedPixels } from "./lifted-pixels.ts";
import { PaintStroke, type StrokeSettings } from "./paint-stroke.ts";
import { PaintedCanvas } from "./painted-canvas.ts";
import { changeable, nextVersion } from "./picture-versions.ts";
import { retouchPixels } from "./retouch-pixels.ts";

const images = new ImageCache();
const page = { width: 400, height: 300 };
/**
 * A hard, opaque tip in pure red leaves no doubt about which places were painted: a dab of size 20
 * reaches 10 px from its centre.
 */
const settings: StrokeSettings = {
  preset: makeBrushPreset("plain", "Plain", { tip: { hardness: 100 }, pressureSize: 0 }),
  colour: "#ff0000",
  size: 20,
  opacity: 1,
  erase: false,
  selection: null,
};

/** A pixel layer filled with blue, at that many pixels for one of the page. */
function blueLayer(fields: Partial<Layer> = {}, density = 1): Design {
  // Layer boxes are in percent of the page, so w 50 at density 2 gives a canvas of 400 px for the
  // 200 px it covers.
  const { w = 100, h = 100 } = fields;
  const canvas = createCanvas((w / 100) * page.width * density, (h / 100) * page.height * density);
  const context = context2D(canvas);
  context.fillStyle = "#0000ff";
  context.fillRect(0, 0, canvas.width, canvas.height);
  const layer = { kind: "image", paint: true, assetID: "paint:old", x: 0, y: 0, w: 100, h: 100, ...fields };
  const design = sampleDesign([layer as Partial<Layer>], { ...page, transparent: true });
  // Replaces the sample's assets, so the canvas is the only picture the design has.
  return { ...design, assets: { "paint:old": { src: pictures.addCanvas(canvas) } } };
}

/**
 * Leaves the stroke running, so that the caller can end it, cancel it or look at the page
 * meanwhile. The points are page pixels, not percent.
 */
function stroke(
  design: Design,
  points: readonly (readonly [number, number])[],
  more: Partial<StrokeSettings> = {},
) {
  const [board] = design.artboards;
  const running = PaintStroke.begin(board!, board!.layers[0], design, images, { ...settings, ...more })!;
  for (const [x, y] of points) {
    running.add({ x, y });
    // Showing after each point makes the stroke work in steps, as it does under a moving pen, and
    // not in one go at the end.
    running.show();
  }
  return running;
}

/** "r", "b" or "." at places of the page. */
async function seen(design: Design, ...places: readonly (readonly [number, number])[]): Promise<string> {
  // A fresh cache means that the page is rendered from the stored picture and not from what the
  // strokes left in the shared cache.
  const canvas = await renderArtboard(design, design.artboards[0], new ImageCache(), { transparent: true });
  const context = context2D(canvas);
  return places
    .map(([x, y]) => {
      const [red, , blue, alpha] = context.getImageData(x, y, 1, 1).data;
      // Alpha is looked at first, because a cleared pixel has no colour to compare. Below 100 of
      // 255 counts as empty, which leaves room for soft edges.
      return alpha! < 100 ? "." : red! > blue! ? "r" : "b";
    })
    .join("");
}

const sourceOf = (design: Design) => design.assets[design.artboards[0].layers[0].assetID!].src;

test("a stroke lands where the pointer was, on turned and mirrored layers and inside the selection", async () => {
  // The box covers 200 by 180 px around the middle of the page at (200, 150), and is then turned
  // about it and mirrored.
  const box = { x: 25, y: 20, w: 50, h: 60, rotation: 30, flipX: true };
  const selection = {
    boardID: "",
    shapes: [{ kind: "rect", op: "add", x: 0, y: 0, w: 200, h: 300 } as const],
  };
  const design = blueLayer(box, 2);
  const painted = stroke(
    design,
    [
      [140, 150],
      [260, 150],
    ],
    { selection },
  ).end(design);
  // The stroke covers y from 140 to 160, and the selection ends at x 200. So 150 and 190 are red,
  // 210 is cut off by the selection, and (150, 170) lies beyond the brush's edge.
  expect(await seen(painted, [150, 150], [190, 150], [210, 150], [150, 170])).toBe("rrbb");
  // Erasing starts from the painted design, so the hole at (150, 170) has to appear beside the red
  // that is already there.
  const erased = stroke(painted, [[150, 170]], { erase: true }).end(painted);
  expect(await seen(erased, [150, 150], [150, 170], [190, 150])).toBe("r.r");
});

test("the picture keeps its resolution, and a new layer takes the page's", () => {
  const size = (design: Design) => design.assets[design.artboards[0].layers[0].assetID!].metadata;
  const fine = blueLayer({}, 2);
  expect(size(stroke(fine, [[10, 10]]).end(fine))).toMatchObject({ width: 800, height: 600 });
  // At half density the picture has only 200 by 150 pixels, fewer than the page, and the stroke
  // brings it up to 400 by 300.
  const coarse = blueLayer({}, 0.5);
  expect(size(stroke(coarse, [[10, 10]]).end(coarse))).toMatchObject({ width: 400, height: 300 });
});

test("whoever shared the brush is named for what was painted with it", () => {
  const credit = { commonsID: "ivy", title: "Ivy", handle: "fern", licence: "credit" } as const;
  const preset = { ...settings.preset, credit };
  const blue = blueLayer();
  const once = stroke(blue, [[50, 50]], { preset }).end(blue);
  const twice = stroke(once, [[90, 50]], { preset }).end(once);
  // The last stroke uses a brush without a credit. The earlier credit has to outlive it, and two
  // strokes with the shared brush still give a single line.
  const after = stroke(twice, [[20, 20]]).end(twice);
  expect(designCredits(after).map(({ text }) => text)).toEqual([
    expect.stringContaining("Brush “Ivy” by @fern"),
  ]);
  // Erasing puts down nothing of the brush, so there is nobody to name.
  expect(designCredits(stroke(blue, [[50, 50]], { preset, erase: true }).end(blue))).toEqual([]);
});

test("only paint that lands beyond a small layer makes it grow", () => {
  const grows = (fields: Partial<Layer>, more: Partial<StrokeSettings>) => {
    // The layer covers x from 100 to 300, and the stroke runs from its left edge out to x 40.
    // Growing to the left must lower x and widen w.
    const small = blueLayer({ x: 25, y: 25, w: 50, h: 50, ...fields });
    const { x, w } = stroke(
      small,
      [
        [100, 100],
        [40, 100],
      ],
      more,
    ).end(small).artboards[0].layers[0];
    return x < 25 && w > 50;
  };
  // This selection lies wholly within the layer, so no paint can land outside even though the pen
  // goes there.
  const selection = {
    boardID: "",
    shapes: [{ kind: "rect", op: "add", x: 110, y: 90, w: 50, h: 50 } as const],
  };
  expect([
    grows({}, {}),
    grows({}, { erase: true }),
    grows({ lockAlpha: true }, {}),
    grows({}, { selection }),
  ]).toEqual([true, false, false, false]);
});

test("every step back and forth shows its own pixels, though one canvas holds them all", async () => {
  let design = blueLayer();
  const steps = [design];
  // Each stroke goes on from the design before it, so step n has red at the first n places.
  for (const x of [50, 150, 250])
    steps.push(
      (design = stroke(design, [
        [x, 100],
        [x, 200],
      ]).end(design)),
    );
  const places = [
    [50, 150],
    [150, 150],
    [250, 150],
  ] as const;
  const looks = ["bbb", "rbb", "rrb", "rrr"];
  // The order mixes single steps with jumps, such as from 1 to 3, since each version must find its
  // way from whichever one was shown last.
  for (const step of [3, 2, 1, 0, 1, 3, 2]) expect(await seen(steps[step], ...places)).toBe(looks[step]);
  // Another branch after two steps back
  const other = stroke(steps[1], [
    [250, 100],
    [250, 200],
  ]).end(steps[1]);
  // The branch leaves out the stroke at 150 and adds one at 250. Showing the third step afterwards
  // proves that the branch didn't overwrite the steps it turned away from.
  expect(await seen(other, ...places)).toBe("rbr");
  expect(await seen(steps[3], ...places)).toBe("rrr");
  // Every step has its file, also when there were too many to be kept.
  const inFile = async (step: Design) => {
    const read = context2D(createCanvas(400, 300));
    read.drawImage(await createImageBitmap(await pictures.blob(sourceOf(step))), 0, 0);
    // Blue has no red in it at all, so any red value means paint.
    return places.map(([x, y]) => (read.getImageData(x, y, 1, 1).data[0] ? "r" : "b")).join("");
  };
  const files: string[] = [];
  // The steps are read again after the branch, so a file that is asked for a second time must
  // still hold its own pixels.
  for (const step of [...steps, other, ...steps]) files.push(await inFile(step));
  expect(files).toEqual([...looks, "rbr", ...looks]);
});

test("the board renews what was painted and what was undone, and shows two versions side by side", async () => {
  // Half the size of the page, so the page's 50, 150 and 250 are found at 25, 75 and 125 and its
  // middle row at 75.
  const shown = createCanvas(200, 150);
  // One painter is kept for the whole test, because the point is whether it notices that pixels it
  // has already drawn have changed.
  const painter = createArtboardPainter(shown);
  const look = (doc: Design) => {
    painter.paint(doc.artboards[0], { doc, images, asyncGrade: true }, { scale: 0.5, left: 0, top: 0 });
    return [25, 75, 125]
      .map((x) => (context2D(shown).getImageData(x, 75, 1, 1).data[0] > 128 ? "r" : "b"))
      .join("");
  };
  const start = blueLayer();
  expect(look(start)).toBe("bbb");
  const first = stroke(start, [[50, 150]]).end(start);
  expect(look(first)).toBe("rbb");
  const running = stroke(first, [[150, 150]]);
  // The design is still the first one. The second red comes from the running stroke, which the
  // painter shows in place of the layer's stored picture.
  expect(look(first)).toBe("rrb");
  const second = running.end(first);
  // The calls run from left to right, so the painter goes back and forth between versions on the
  // same canvas, including a jump over two strokes.
  expect([look(second), look(first), look(second), look(start), look(second)].join()).toBe(
    "rrb,rbb,rrb,bbb,rrb",
  );

  const [board] = second.artboards;
  const [layer] = board!.layers;
  // Moved by 25 percent, or 100 px, and put on top, the copy has its red at 150 and covers the
  // place at 250 with blue.
  const copy = { ...first.artboards[0].layers[0], id: "copy", x: 25, z: 99 };
  // Both assets are needed, as the two layers show different versions. If the copy took the second
  // version, its second stroke would land at 250 and the result would be "rrr".
  const both = {
    ...second,
    assets: { ...first.assets, ...second.assets },
    artboards: [{ ...board!, layers: [layer!, copy] }],
  };
  // The copy's own stroke lies at 150 now, the layer's second one below it.
  expect([look(both), look(both)].join()).toBe("rrb,rrb");
});

test("a change over everything is taken back to the byte, and flat squares need no memory for it", async () => {
  const [width, height] = [1500, 1300];
  const canvas = createCanvas(width, height);
  const context = context2D(canvas);
  // Gives areas of one opaque colour, one half transparent colour and, between 400 and 500 and
  // from 1300 on, nothing at all.
  for (const [colour, x] of [
    ["#c8a060", 0],
    ["#2060c080", 500],
    ["#2060c0", 900],
  ] as const) {
    context.fillStyle = colour;
    context.fillRect(x, 0, 400, height);
  }
  // Stripes of two cleared columns and one kept column put hard changes of alpha side by side, the
  // opposite of a flat area.
  for (let x = 1000; x < 1300; x += 3) context.clearRect(x, 600, 2, 90);
  const shade = context.createLinearGradient(0, 0, width, height);
  shade.addColorStop(0, "#d0307002");
  shade.addColorStop(1, "#30d070f0");
  context.fillStyle = shade;
  // The strip is emptied first, so the gradient isn't mixed with the colours below it. Its faint
  // start is where rounding of colours with low alpha would show.
  context.clearRect(0, 900, width, 100);
  context.fillRect(0, 900, width, 100);
  // Four bytes are read as one number, so a single comparison covers colour and alpha together.
  const pixels = () => new Uint32Array(context.getImageData(0, 0, width, height).data.buffer);
  const before = pixels();
  const painted = new PaintedCanvas(canvas);
  const first = painted.version;
  const whole = { x: 0, y: 0, w: width, h: height };
  // This has to be awaited before the painting starts, while the canvas still holds the pixels to
  // be kept.
  await first.keepAhead(whole);
  painted.begin();
  painted.repaint(whole, (over) => {
    over.fillStyle = "#000000";
    over.fillRect(0, 0, width, height);
  });
  painted.end();
  // In little-endian order this number is opaque black, so the set shows that no pixel was left
  // out.
  expect(new Set(pixels())).toEqual(new Set([0xff000000]));
  // All the pixels would take 7.8 million bytes; the version has to stay below 3.9 million.
  expect(painted.version.bytes).toBeLessThan(0.5 * 4 * width * height);
  // Showing the first version writes to the same canvas, which is why pixels can be compared with
  // before directly. An index of -1 means that no pixel differs.
  first.show();
  expect(pixels().findIndex((value, at) => value !== before[at])).toBe(-1);
});

test("while a stroke runs the committed picture stays what it was, and Escape leaves nothing", async () => {
  const design = blueLayer();
  const first = stroke(design, [[50, 50]]).end(design);
  const { id } = first.artboards[0].layers[0];
  const running = stroke(first, [[200, 150]]);
  expect(liveLayerCanvas(id)).toBeTruthy();
  const committed = context2D(createCanvas(400, 300));
  // The settled picture must still be blue where the running stroke has put red, as the stroke
  // belongs to no design until it ends.
  committed.drawImage(pictures.paintedPicture(sourceOf(first))!.settled()!, 0, 0);
  expect([...committed.getImageData(200, 150, 1, 1).data]).toEqual([0, 0, 255, 255]);
  running.cancel();
  // Cancelling has to remove the live canvas as well, or the board would go on showing it in place
  // of the layer.
  expect(liveLayerCanvas(id)).toBeUndefined();
  expect(await seen(first, [50, 50], [200, 150])).toBe("rb");
});

test("a small layer grows with what is painted beside it, at most to the page", async () => {
  // The box is 100 by 75 px, and turned by 90 degrees it stands from about x 112 to 188. Growing
  // to the right on the page therefore lengthens the layer's own height.
  const design = blueLayer({ x: 25, y: 25, w: 25, h: 25, rotation: 90 });
  const painted = stroke(design, [
    [150, 110],
    [390, 110],
    [500, 110],
  ]).end(design);
  // Red reaches the page's last column. (150, 130) is the old blue beside the stroke, and (300,
  // 140) is new ground that has to stay empty.
  expect(await seen(painted, [150, 110], [300, 110], [399, 110], [150, 130], [300, 140])).toBe("rrrb.");
  const { x, w, h } = painted.artboards[0].layers[0];
  expect([x, w, h].every(Number.isFinite)).toBe(true);
  // From x 112 to the page's edge is about 288 px, so a limit of 320 leaves a small margin.
  // Following the pen to 500 would need nearly 400.
  expect(Math.max((w / 100) * 400, (h / 100) * 300)).toBeLessThan(320);
});

test("lifted pixels leave a hole and go with the pointer on a turned layer", async () => {
  // In pixels this is a square of 300 around the page's middle, so it covers the same area after
  // the quarter turn, but its own axes no longer match the page's.
  const blue = blueLayer({ x: 12.5, y: 0, w: 75, h: 100, rotation: 90 });
  const design = stroke(blue, [[130, 130]]).end(blue);
  const [board] = design.artboards;
  const selection = {
    boardID: "",
    shapes: [{ kind: "rect", op: "add", x: 100, y: 100, w: 40, h: 40 } as const],
  };
  const lifted = LiftedPixels.take(board!, board!.layers[0], design, images, selection)!;
  // Moves count from where the pixels were lifted and don't add up. After the second one they lie
  // 95 px above their first place, however far off the page the first one went.
  lifted.moveTo(-500, 0);
  lifted.moveTo(0, -95);
  const moved = lifted.end(design);
  // The hole is at (120, 120). The red dab from (130, 130) is now at (130, 35), blue from (110,
  // 110) is at (110, 15), and (160, 120) was never selected.
  expect(await seen(moved, [120, 120], [110, 15], [130, 35], [160, 120])).toBe(".brb");
});

test("what was cloned lies under later strokes and keeps to the selection", async () => {
  const blue = blueLayer();
  const design = stroke(blue, [[50, 150]]).end(blue);
  const [board] = design.artboards;
  const [layer] = board!.layers;
  // In percent of the page this is (250, 150), and a dx of -50 takes the pixels from 200 px
  // further left, where the red dab is.
  const points = [{ x: 62.5, y: 50 }];
  const clone = { id: "clone", mode: "clone", points, size: 2.5, dx: -50, dy: 0, hardness: 1 } as const;
  const shapes = [{ kind: "rect", op: "add", x: 0, y: 0, w: 250, h: 300 } as const];
  const places = [
    [50, 150],
    [245, 150],
    [255, 150],
    [270, 150],
  ] as const;
  const cloned = retouchPixels(board!, layer!, design, images, clone, null)!;
  expect(await seen(cloned, ...places)).toBe("rrrb");
  // A blue dab on the same spot has to cover the cloned red; only the red it was cloned from
  // stays.
  const over = stroke(cloned, [[250, 150]], { colour: "#0000ff" }).end(cloned);
  expect(await seen(over, ...places)).toBe("rbbb");
  // The selection ends at x 250, right through the middle of the clone, so 245 turns red and 255
  // stays blue.
  const within = retouchPixels(board!, layer!, design, images, clone, { boardID: "", shapes })!;
  expect(await seen(within, ...places)).toBe("rrbb");
});

test("a brush that clones is round on a layer that was squeezed", async () => {
  const blue = blueLayer();
  // The dab of 60 px becomes 60 by 30 once the layer has half its height. That is larger than the
  // clone's brush, so the edges that are checked belong to the brush and not to the red it copies.
  const painted = stroke(blue, [[50, 150]], { size: 60 }).end(blue);
  const design = updateLayers(painted, painted.artboards[0].id, [painted.artboards[0].layers[0].id], {
    h: 50,
  });
  const [board] = design.artboards;
  const points = [{ x: 62.5, y: 50 }];
  const clone = { id: "clone", mode: "clone", points, size: 2.5, dx: -50, dy: 0, hardness: 1 } as const;
  const cloned = retouchPixels(board!, board!.layers[0]!, design, images, clone, null)!;
  // Red 7 px above and below the centre but not 13 px below, and 8 px to the left but not 12 to
  // the right. A brush squeezed along with the layer would miss the places at 68 and 82.
  expect(await seen(cloned, [242, 75], [250, 68], [250, 82], [250, 88], [262, 75])).toBe("rrrbb");
});

test("a developed layer stays developed while it is painted on", () => {
  const design = blueLayer({ adjustments: { grayscale: 100 } });
  const screen = createCanvas(page.width, page.height);
  const painter = createArtboardPainter(screen);
  const look = () => {
    const state = { doc: design, images, asyncGrade: true };
    painter.paint(design.artboards[0], state, { scale: 1, left: 0, top: 0 });
    return [50, 200].map((x) => [...context2D(screen).getImageData(x, 150, 1, 1).data].slice(0, 3));
  };
  const running = stroke(design, [[200, 150]]);
  // Without colour, blue keeps about 7 percent of 255 and red about 21. The value 54 thus shows
  // that the running stroke goes through the same adjustment as the picture.
  expect(look()).toEqual([
    [18, 18, 18],
    [54, 54, 54],
  ]);
  running.cancel();
});

test("nobody paints on the small copy that stands in for a picture while it is decoded", async () => {
  // At density 5 the picture is 2,000 px wide, well above the 640 px of its small copy.
  const design = blueLayer({}, 5);
  const file = await pictures.blob(sourceOf(design));
  const source = await pictures.add(file);
  const photo = { ...design, assets: { "paint:old": { src: source } } };
  const small = await createImageBitmap(file, { resizeWidth: 640 });
  const [board] = photo.artboards;
  const cache = new ImageCache();
  // The cache now answers with the small copy, as if the full picture weren't ready. Painting on
  // it would lose the picture's detail, so begin has to refuse with null.
  cache.get = () => small;
  expect(PaintStroke.begin(board!, board!.layers[0], photo, cache, settings)).toBeNull();
});

test("a change shown ahead is on the screen alone, where the screen shows it, until it is taken away", async () => {
  const design = blueLayer({}, 6);
  const [board] = design.artboards;
  const [layer] = board!.layers;
  const screen = createCanvas(page.width, page.height);
  const painter = createArtboardPainter(screen);
  const shown = () => {
    painter.paint(board!, { doc: design, images, asyncGrade: true }, { scale: 1, left: 0, top: 0 });
    const { data } = context2D(screen).getImageData(0, 150, page.width, 1);
    return [50, 150, 250, 350].map((x) => (data[4 * x] > data[4 * x + 2] ? "r" : "b")).join("");
  };
  expect(shown()).toBe("bbbb");
  // Sight covers x from 100 to 300 and the area x from 0 to 200. Only 150 lies in both, so it
  // alone turns red, while 50 is out of sight and 250 is outside the area.
  const drawn = lookAhead(board!, layer!, design, images, {
    scale: 1,
    sight: { x: 100, y: 0, w: 200, h: 300 },
    area: { x: 0, y: 0, w: 200, h: 300 },
    draw: (context, { x, y, w, h }) => {
      context.fillStyle = "#ff0000";
      context.fillRect(x, y, w, h);
    },
  });
  const hide = showAhead(layer!.id, drawn!);
  expect(shown()).toBe("brbb");
  // Rendering the design itself must not pick up what is merely shown ahead.
  expect(await seen(design, [150, 150])).toBe("b");
  hide();
  expect(shown()).toBe("bbbb");
});

const large = { width: 2600, height: 1800 };
/**
 * A soft tip at partial opacity blends nearly everywhere it paints, so a difference in rounding
 * between two ways of painting would show up.
 */
const soft: Partial<StrokeSettings> = {
  preset: makeBrushPreset("soft", "Soft", { tip: { hardness: 10 }, pressureSize: 0 }),
  size: 130,
  opacity: 0.7,
};

/** A page that shows a photo as pixels to be painted on: from its file, or on a canvas of its own */
async function photoLayer(colours: readonly string[]) {
  const context = context2D(createCanvas(large.width, large.height));
  // Multiplying and wrapping scatters the patches without chance, so the photo is the same on each
  // run.
  for (let place = 0; place < 1200; place++) {
    context.fillStyle = colours[place % colours.length]!;
    context.fillRect((place * 977) % large.width, (place * 331) % large.height, 300, 200);
  }
  // Fills what the patches left open from behind, as JPEG has no transparency.
  context.globalCompositeOperation = "destination-over";
  context.fillRect(0, 0, large.width, large.height);
  const file = await new Promise<Blob | null>((resolve) => context.canvas.toBlob(resolve, "image/jpeg", 1));
  const source = await pictures.add(file!);
  const copy = context2D(createCanvas(large.width, large.height));
  // The copy is drawn from the decoded file and not from the first canvas, because JPEG changes
  // pixels. Both designs thus start from exactly the same ones.
  copy.drawImage(await pictures.decode(source), 0, 0);
  const whole = { x: 0, y: 0, w: 100, h: 100 };
  const layer = { kind: "image", paint: true, fit: "fill", assetID: "paint:old", ...whole } as const;
  const design = sampleDesign([layer], large);
  return { fromFile: showing(design, source), onCanvas: showing(design, pictures.addCanvas(copy.canvas)) };
}

/**
 * Replaces all the assets, so the layer's own picture is the only one left in the result.
 */
const showing = (design: Design, src: string): Design => ({
  ...design,
  assets: { [design.artboards[0].layers[0].assetID!]: { src } },
});

function pixelsIn(picture: CanvasImageSource): Uint32Array {
  const context = context2D(createCanvas(large.width, large.height));
  context.drawImage(picture, 0, 0);
  return new Uint32Array(context.getImageData(0, 0, large.width, large.height).data.buffer);
}

/**
 * These two read one picture along different ways: from the decoded pixels and from the stored
 * file. Tests compare them to see that a file holds what is shown.
 */
const pixelsOf = async (design: Design) => pixelsIn(await pictures.decode(sourceOf(design)));
const pixelsInFile = async (design: Design) =>
  pixelsIn(await createImageBitmap(await pictures.blob(sourceOf(design))));

test("a large photo needs no canvas of its size for strokes, and each is as exact as on one", async () => {
  const { fromFile, onCanvas } = await photoLayer(["#c8a060", "#2060c0", "#305030", "#f0e8d0"]);
  const points = [
    { x: 300, y: 200 },
    { x: 1700, y: 300 },
    { x: 1500, y: 1500 },
    { x: 200, y: 1100 },
  ];
  const selection = { boardID: "", shapes: [{ kind: "poly", op: "add", points } as const] };
  // Runs the same strokes on either start, so that step n of one list can be compared with step n
  // of the other. The third stroke branches off from the first, and the erasing and lifting follow
  // that branch.
  const paint = (start: Design): readonly Design[] => {
    const first = stroke(
      start,
      [
        [100, 505],
        [1100, 530],
        [1030, 1700],
      ],
      { ...soft, selection },
    ).end(start);
    const second = stroke(
      first,
      [
        [1020, 1020],
        [2599, 1799],
      ],
      soft,
    ).end(first);
    // After one step back
    const other = stroke(first, [[1024, 512]], soft).end(first);
    const erased = stroke(other, [[1024, 1024]], { ...soft, erase: true }).end(other);
    const [board] = erased.artboards;
    const lifted = LiftedPixels.take(board!, board!.layers[0]!, erased, images, selection)!;
    lifted.moveTo(300, 200);
    return [start, first, second, other, erased, lifted.end(erased)];
  };
  const [inSquares, whole] = [paint(fromFile), paint(onCanvas)];
  const isWhole = (design: Design) => !!pictures.paintedPicture(sourceOf(design))?.show();
  // The start is left out since nothing has been painted on it yet. For the others show must give
  // no whole canvas, or the photo would have taken the memory this is meant to save.
  expect(inSquares.slice(1).some(isWhole)).toBe(false);
  // Out of order on purpose, so that steps from both branches are read after one another.
  for (const step of [3, 1, 5, 2, 4, 0]) {
    const [pixels, expected] = [await pixelsOf(inSquares[step]!), await pixelsOf(whole[step]!)];
    expect(
      pixels.findIndex((pixel, at) => pixel !== expected[at]),
      `step ${step}`,
    ).toBe(-1);
  }
  const [file, wanted] = await Promise.all([inSquares, whole].map((steps) => pixelsInFile(steps[2]!)));
  expect(file!.findIndex((pixel, at) => pixel !== wanted![at])).toBe(-1);
  // The photo can be given up meanwhile: it is decoded again, and the changes are laid over it.
  const painted = pictures.paintedPicture(sourceOf(inSquares[5]!))!;
  painted.dropCopy();
  expect(painted.letGo(null)).toBe(true);
  for (const step of [5, 1]) {
    const [pixels, expected] = [await pixelsOf(inSquares[step]!), await pixelsOf(whole[step]!)];
    expect(pixels.findIndex((pixel, at) => pixel !== expected[at])).toBe(-1);
  }
});

test("selected pixels look on their way as they will where they are laid down, and Escape leaves no trace", async () => {
  const { fromFile, onCanvas } = await photoLayer(["#c8a060", "#2060c0", "#305030", "#f0e8d0"]);
  const selection = {
    boardID: "",
    shapes: [{ kind: "rect", op: "add", x: 300, y: 200, w: 600, h: 400 } as const],
  };
  const view = { scale: 0.5, left: 0, top: 0 };
  // Returns a function bound to its own canvas and painter. One that is kept shows how changes are
  // renewed, and a fresh one shows how the design looks when painted from nothing.
  const screen = () => {
    const canvas = createCanvas(large.width / 2, large.height / 2);
    const painter = createArtboardPainter(canvas);
    return (doc: Design) => {
      painter.paint(doc.artboards[0], { doc, images, asyncGrade: true }, view);
      return context2D(canvas).getImageData(0, 0, canvas.width, canvas.height).data;
    };
  };
  for (const design of [fromFile, onCanvas]) {
    await images.load(sourceOf(design));
    const look = screen();
    const [board] = design.artboards;
    const take = () => LiftedPixels.take(board!, board!.layers[0]!, design, images, selection)!;
    // Gives the first value that differs by more than 2, or -1. The small allowance is for
    // rounding when pixels are scaled to half size.
    const far = (one: Uint8ClampedArray, other: Uint8ClampedArray) =>
      one.findIndex((value, at) => Math.abs(value - other[at]!) > 2);
    look(design);
    const given = take();
    // Taken after the lifting but before any move. Comparing it with the look after cancelling
    // also shows that lifting alone changes nothing visible.
    const before = look(design);
    given.moveTo(900, 800);
    expect(far(look(design), before)).toBeGreaterThan(0);
    given.cancel();
    expect(far(look(design), before)).toBe(-1);
    const lifted = take();
    // Goes far to the right and then back, drawing each time, so pixels left behind at the first
    // place would be found in the comparison.
    for (const x of [1400, 120]) {
      lifted.moveTo(x, 100);
      look(design);
    }
    const onTheWay = look(design);
    const moved = lifted.end(design);
    // What was seen on the way is compared with the finished design on a fresh canvas, and then
    // the used canvas with a fresh one.
    expect([far(onTheWay, screen()(moved)), far(look(moved), screen()(moved))]).toEqual([-1, -1]);
  }
});

test("what was painted on a photo is in its file as it is, whether a pixel tool came before or after", async () => {
  const { fromFile } = await photoLayer(["#c8a060", "#2060c0", "#305030"]);
  const paint = (design: Design) =>
    stroke(
      design,
      [
        [100, 505],
        [1100, 530],
      ],
      soft,
    ).end(design);
  const retouch = async (design: Design, h = 120) => {
    // White and opaque, over the full width from the top down. With 120 rows it ends well above
    // the stroke at y 505.
    const data = new Uint8ClampedArray(4 * large.width * h).fill(255);
    const from = await changeable(sourceOf(design), false);
    // Gives a function, and calling it yields the source that the new design shows.
    const next = await nextVersion(from, [{ x: 0, y: 0, w: large.width, h, data }]);
    return showing(design, next());
  };
  for (const design of [
    paint(await retouch(fromFile)),
    await retouch(paint(fromFile)),
    // Most of the photo changes, which then is another picture.
    await retouch(paint(fromFile), large.height - 100),
  ]) {
    const [file, pixels] = [await pixelsInFile(design), await pixelsOf(design)];
    expect(file.findIndex((pixel, at) => pixel !== pixels[at])).toBe(-1);
  }
});

test("while the pixels of a painted photo are given up and come back, the screen goes on showing the strokes", async () => {
  const { fromFile } = await photoLayer(["#305030"]);
  const way = [
    [100, 900],
    [2500, 900],
  ] as const;
  const painted = stroke(fromFile, way, { size: 400 }).end(fromFile);
  const state = { doc: painted, images, asyncGrade: true };
  const paintOn = () => {
    const canvas = createCanvas(0.2 * large.width, 0.2 * large.height);
    const painter = createArtboardPainter(canvas);
    return () => {
      const region = painter.paint(painted.artboards[0]!, state, { scale: 0.2, left: 0, top: 0 });
      // Twenty percent of the page, so this is (1300, 900), the middle of the stroke.
      const [red, green] = context2D(canvas).getImageData(260, 180, 1, 1).data;
      return { region, isPainted: red! > 200 && green! < 40 };
    };
  };
  const screen = paintOn();
  expect(screen().isPainted).toBe(true);
  expect(pictures.paintedPicture(sourceOf(painted))!.letGo(null)).toBe(true);
  // The function given to a promise runs at once, so listening begins before the next painting.
  const isBack = new Promise<void>((resolve) => images.listen(resolve));
  // The painter reports no region, yet its canvas must keep the red and not fall back to the bare
  // photo.
  expect(screen()).toEqual({ region: null, isPainted: true });
  // A new canvas has no earlier strokes to keep, so these have to come from somewhere else while
  // the pixels are away.
  const other = paintOn();
  expect(other().isPainted).toBe(true);
  await isBack;
  expect(other()).toMatchObject({ region: expect.anything(), isPainted: true });
  // Painting must work again after the pixels have come back, and a stroke that changes something
  // returns a new design.
  expect(stroke(painted, way).end(painted)).not.toBe(painted);
});

test("of two designs that close together, both can give up what was painted on one photo", async () => {
  const { fromFile } = await photoLayer(["#a03050"]);
  await images.load(sourceOf(fromFile));
  const painted = stroke(fromFile, [[300, 300]], { size: 200 }).end(fromFile);
  // A closed bitmap has lost its pixels. Giving up what was painted must not depend on reading
  // them.
  (images.get(sourceOf(fromFile)) as ImageBitmap).close();
  expect(pictures.paintedPicture(sourceOf(painted))!.letGo(null)).toBe(true);
});

test("strokes on a large photo show no grid, nor does what is left beside erased ones", async () => {
  // Photo and paint share one colour, so the result should be flat, and any line where pieces of
  // the picture meet stands out.
  const colour = "#d7ebfa";
  const { fromFile } = await photoLayer([colour]);
  await images.load(sourceOf(fromFile));
  const way = [
    [100, 505],
    [1100, 530],
    [1030, 1700],
  ] as const;
  const painted = stroke(fromFile, way, { ...soft, colour, size: 300 }).end(fromFile);
  const erased = stroke(painted, way, { ...soft, size: 300, erase: true }).end(painted);
  // The scales are mostly fractions that put edges between screen pixels, and opacity and blending
  // would show an edge that is covered twice or only in part.
  for (const [scale, fields, doc = painted, background = "#808080"] of [
    [0.13, {}],
    [0.27, { opacity: 0.5 }],
    [0.4, { blendMode: "multiply" }],
    [0.61, {}],
    [1, {}],
    // The page shows through in the colour of the photo.
    [0.13, {}, erased, colour],
    [0.4, {}, erased, colour],
    [0.61, {}, erased, colour],
  ] as const) {
    const [board] = doc.artboards;
    const canvas = createCanvas(large.width * scale, large.height * scale);
    const faint = { ...board!, background, layers: [{ ...board!.layers[0]!, ...fields }] };
    const state = { doc: { ...doc, artboards: [faint] }, images, asyncGrade: true };
    createArtboardPainter(canvas).paint(faint, state, { scale, left: 0, top: 0 });
    const { data } = context2D(canvas).getImageData(0, 0, canvas.width, canvas.height);
    const sky = data.slice(0, 4);
    // The largest distance of any value from the same channel of the first pixel. One faint seam
    // is enough to raise it, where an average would hide it.
    const furthest = data.reduce((most, value, at) => Math.max(most, Math.abs(value - sky[at % 4]!)), 0);
    expect(furthest, `at ${scale}`).toBeLessThanOrEqual(3);
  }
});
