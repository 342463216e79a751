/*
 * Checks how designs are built, opened from old or damaged data, laid out and kept in step, and
 * what is read out of them: colours, credits, sources and layer names. Most cases build a design
 * from small drafts of 100 by 50, so that expected positions can be worked out by hand. Several
 * compare with `toBe`, because unchanged parts must stay the same objects and not merely equal
 * ones.
 */
import { describe, expect, test } from "vitest";
import { freezeDeep } from "../base/freeze.ts";
import { listArtboardSources } from "./art-origins.ts";
import { placeArtboardBeside } from "./artboard-layout.ts";
import { designCredits, designPalette, layerDisplayName } from "./design-summary.ts";
import { designFromArtboards, setActiveArtboard, syncActiveArtboard, updateArtboard } from "./document.ts";
import { createLayer, createPaintLayer } from "./layer-factory.ts";
import { normalizeDesign } from "./normalize-design.ts";
import oldDesign from "./old-design.fixture.json";
import type { Artboard, AssetMetadata, Design, Layer, LayerPatch } from "./records/index.ts";

/**
 * The given fields are spread last and win over the defaults. Drafts have no id unless one is
 * given, and all drafts of one call share the same `layers` list.
 */
const drafts = (count: number, fields: Partial<Artboard> = {}) =>
  Array.from({ length: count }, (_, place) => ({
    name: `${place}`,
    width: 100,
    height: 50,
    background: "#ffffff",
    ...fields,
  }));
const corners = ({ artboards }: Pick<Design, "artboards">) => artboards.map(({ x, y }) => [x, y]);
/**
 * Searches all artboards, not just the active one. An unknown id gives undefined in spite of the
 * type, and the test that uses it then fails.
 */
const layerOf = (design: Design, id: string): Layer =>
  design.artboards.flatMap((artboard) => artboard.layers).find((layer) => layer.id === id)!;

describe("an old design keeps its look", () => {
  // Modules run in strict mode, so a write into the frozen input throws and fails these tests.
  const design = normalizeDesign(freezeDeep(oldDesign));
  const [back, cover] = design.artboards;

  test("what its open page showed is that page", () => {
    expect(cover).toMatchObject({
      ...{ width: 1000, height: 1250, background: "#20304f", backgroundAlt: "#f3eae5" },
      ...{ gradient: true, gradientType: "radial", gradientAngle: 90 },
    });
    expect(corners(design)).toEqual([
      [0, 0],
      [1200, 0],
    ]);
    expect(back.layers).toEqual([]);
    expect(design).toMatchObject({ engine: 3, assets: {}, width: 1000, fromTheFuture: { kept: true } });
    // The same list, not an equal copy: the design's own fields mirror the active artboard.
    expect(design.layers).toBe(cover.layers);
  });

  test("shadows, glows, strokes and groups are what they were", () => {
    const title = layerOf(design, "title");
    expect(title.effects).toMatchObject({
      dropShadow: { blur: 12, distance: 6, angle: 90, opacity: 0.35 },
      outerGlow: { color: "#fff3d6", size: 20 },
    });
    // `toMatchObject` ignores surplus keys, so it could not show that the old field is gone.
    expect(Object.keys(title)).not.toContain("shadow");
    expect(layerOf(design, "moon").effects?.innerShadow).toMatchObject({ distance: 0, blur: 16 });

    const wave = layerOf(design, "wave");
    // Path nodes are percentages of the layer's box. The start lies 0.5 inside a box 21 wide and
    // 41 high, which gives 2.38 and 1.22. The end lies 20.5 and 40.5 in, which gives 97.62 and
    // 98.78. On the page the line therefore still runs from 10, 10 to 30, 50.
    expect(wave).toMatchObject({ x: 9.5, y: 9.5, w: 21, h: 41, strokeWidth: 4.6875 });
    const [start, end] = wave.path!.contours[0].nodes;
    expect([start.x, start.y, end.x, end.y].map((value) => Math.round(value * 100) / 100)).toEqual([
      2.38, 1.22, 97.62, 98.78,
    ]);
    // Arrays must match in length even here, so the stroke has exactly two points, though each may
    // hold more fields than are named.
    expect(layerOf(design, "foam")).toMatchObject({
      x: 10,
      strokeWidth: 20,
      points: [{ pressure: 0.3 }, { x: 100 }],
    });

    expect(title).toMatchObject({ parent: "group-a" });
    expect(layerOf(design, "group-a")).toMatchObject({ name: "Group", z: 30, x: 10, y: 12, w: 80, h: 34 });
  });

  test("and a design of today passes as it is", () => {
    const again = normalizeDesign(design);
    expect(again).toEqual(design);
    // An artboard that needs no change is handed on as the same object, so opening a design twice
    // costs no identity.
    expect(again.artboards[1]).toBe(cover);
  });
});

test("nothing, or a single page, becomes a whole design", () => {
  const blank = normalizeDesign(null);
  // The id is made anew each time, so it is compared with `activeArtboardID`, which must name this
  // one artboard.
  expect(blank.artboards).toEqual([
    {
      ...{
        id: blank.activeArtboardID,
        name: "Artboard 1",
        x: 0,
        y: 0,
        width: 1200,
        height: 1500,
        layers: [],
      },
      ...{ background: "#fffdf8", backgroundAlt: "#f3eae5" },
      ...{ gradient: false, gradientType: "linear", gradientAngle: 145 },
    },
  ]);
  expect(blank).toMatchObject({ version: 2, engine: 3, assets: {}, width: 1200 });
  const page = normalizeDesign({ version: 2, artboards: [], width: 300, background: "#000000", title: "x" });
  // An empty artboard list counts as a single page described by the design's own fields. The
  // missing height takes the default of 1500, but the second colour follows the given background,
  // not the default "#f3eae5".
  expect(page.artboards[0]).toMatchObject({ width: 300, height: 1500, backgroundAlt: "#000000" });
  expect("title" in page).toBe(false);
});

test.each([
  [
    "a list with holes",
    { version: 2, artboards: [null, { id: "a", layers: [null, 3] }], activeArtboardID: "x" },
  ],
  ["texts for lists", { version: 2, artboards: [{ layers: "none" }], carousel: null, assets: null }],
  ["a page of nonsense", { layers: {}, width: "wide", height: Number.POSITIVE_INFINITY, gradient: 1 }],
])("%s opens all the same", (_, damaged) => {
  const design = normalizeDesign(damaged);
  expect(design.artboards).toHaveLength(1);
  // In the first case the active id "x" names no artboard, so it has to be replaced by the id of
  // one that exists.
  expect(design.activeArtboardID).toBe(design.artboards[0].id);
  expect(design).toMatchObject({ layers: [], assets: {}, carousel: { continuity: false } });
});

test("artboards without a place stand in a row, those of a seamless carousel edge to edge", () => {
  // `place || undefined` leaves the first artboard without an x and gives the others 1 and 2. None
  // has a y, so no place is complete and all three are laid out anew.
  const old = {
    version: 2,
    artboards: drafts(3).map((draft, place) => ({ ...draft, id: `${place}`, x: place || undefined })),
  };
  // Each step is the width of 100 plus the standard gap of 120.
  expect(corners(normalizeDesign(old)).map(([x]) => x)).toEqual([0, 220, 440]);
  const seamless = { ...old, carousel: { continuity: true } };
  // Continuity drops the gap, so each artboard begins where the one before ends.
  expect(corners(normalizeDesign(seamless)).map(([x]) => x)).toEqual([0, 100, 200]);
});

// More than six artboards go in rows of five, so place 6 is second in the second row: 100 + 120
// across and 50 + 120 down. Six stay in one row, where place 5 stands at 5 × 110. Seamless ones
// form one row of any length, here 7 × 100. The feed puts the first of eight in the last of three
// columns and the last of three rows, at 2 × 100 and 2 × 50.
test.each([
  ["rows of five", 8, {}, 6, [220, 170]],
  ["one row", 6, { gap: 10 }, 5, [550, 0]],
  ["no gaps", 8, { seamless: true }, 7, [700, 0]],
  ["a feed from the bottom right", 8, { feed: true, columns: 3, gap: 0 }, 0, [200, 100]],
])("artboards are laid out in %s", (_, count, layout, place, corner) => {
  expect(corners(designFromArtboards(drafts(count), layout))[place]).toEqual(corner);
});

test("layers that show another artboard follow it to its new id", () => {
  const layers = [createLayer("image", { smart: { boardID: "old" } })];
  const design = designFromArtboards([...drafts(1, { id: "old" }), ...drafts(1, { layers })]);
  // The draft's own id is replaced as well, so a link left at "old" would point nowhere.
  expect(design.artboards[1].layers[0].smart?.boardID).toBe(design.artboards[0].id);
});

test("a new artboard steps past those that stand beside", () => {
  const design = designFromArtboards(drafts(3));
  const [first, , third] = design.artboards;
  // The others stand at 220 and 440, so the first free place is behind the last: 440 + 100 + 120.
  expect(placeArtboardBeside(design, first, 80, 50)).toEqual({ x: 660, y: 0 });
  // It would fill the gap between both and touch the other.
  expect(placeArtboardBeside({ artboards: [first, third] }, first, 220, 50)).toEqual({ x: 660, y: 0 });
  // To the left and above, the new artboard's own size counts too: 0 - 120 - 80 here, and 0 - 120
  // - 50 below.
  expect(placeArtboardBeside(design, first, 80, 50, "left")).toEqual({ x: -200, y: 0 });
  expect(placeArtboardBeside(design, first, 80, 50, "above")).toEqual({ x: 0, y: -170 });
});

test("the mirror follows the active artboard, and what did not change stays the same", () => {
  const design = freezeDeep(designFromArtboards(drafts(2)));
  const [first, second] = design.artboards;
  expect(syncActiveArtboard(design)).toBe(design);
  const changed = updateArtboard(design, first.id, (artboard) => ({ ...artboard, width: 70 }));
  // The first artboard is active, so its new width shows on the design itself, while the second
  // remains the same object.
  expect([changed.width, changed.artboards[1] === second]).toEqual([70, true]);
  expect(setActiveArtboard(changed, second.id).width).toBe(100);
  // An unknown id falls back to the first artboard instead of leaving the design without an active
  // one.
  expect(setActiveArtboard(changed, "gone").activeArtboardID).toBe(first.id);
});

test("colours are listed once, in the order met", () => {
  const layers = [
    createLayer("shape", { background: "#AABBCC", borderColor: "transparent" }),
    createLayer("text", { color: "#aabbcc", textStroke: { color: "#000000", width: 1 } }),
  ];
  const design = designFromArtboards(
    drafts(1, { background: "White", gradient: true, backgroundAlt: "#FFF", layers }),
  );
  // Spellings that differ only in case give one entry, and transparent gives none. "White" and
  // "#FFF" both stay, as a colour name is not matched with its code.
  expect(designPalette(design)).toEqual(["White", "#FFF", "#aabbcc", "#000000"]);
});

test("credits name whom the licence asks for, once", () => {
  const shared = { provider: "commons", name: "Fern", creatorHandle: "ada", licence: "noderivs" } as const;
  const pictures: Record<string, AssetMetadata> = {
    photo: { provider: "pexels", sourceURL: "https://example.com/1" },
    shared,
    free: { ...shared, licence: "free" },
    unseen: shared,
  };
  const credit = { commonsID: "7", title: "Ink", handle: "bo", licence: "credit" } as const;
  const stroke: LayerPatch = { brush: { credit } as Layer["brush"] };
  // The same brush is used twice but credited once. The picture with the free licence and the
  // hidden one are not credited at all.
  const layers = [
    createLayer("brush", stroke),
    createLayer("brush", stroke),
    ...Object.keys(pictures).map((assetID) =>
      createLayer("image", { assetID, hidden: assetID === "unseen" }),
    ),
  ];
  const assets = Object.fromEntries(
    Object.entries(pictures).map(([id, metadata]) => [id, { src: "", metadata }]),
  );
  const design = { ...designFromArtboards(drafts(1, { layers })), assets };
  expect(designCredits(design)).toEqual([
    { id: "photo", text: "Photo by a Pexels photographer on Pexels", url: "https://example.com/1" },
    { id: "shared", text: "“Fern” by @ada · Use as-is", licence: "noderivs" },
    { id: "brush:7", text: "Brush “Ink” by @bo · Free with credit", licence: "credit" },
  ]);
  // An empty list of artboards means none, unlike a list left out, which means all. Single layers
  // can still be named by the third argument.
  expect(designCredits(design, [])).toEqual([]);
  const [photo] = layers.filter(({ assetID }) => assetID === "photo");
  expect(designCredits(design, [], [photo.id])).toMatchObject([{ id: "photo" }]);
});

test("credits name the art that a page shares with its neighbours, and none in hidden groups", () => {
  const photo = (name: string, fields: LayerPatch) => createLayer("image", { assetID: name, ...fields });
  // Reaches from 50 to 150. In the seamless row the second page begins at 100 and the third at
  // 200, so it shows on the first two only.
  const across = photo("across", { x: 50, y: 0, w: 100, h: 100 });
  const away = photo("away", { x: 0, y: 0, w: 40, h: 40 });
  const folder = createLayer("group", { id: "folder", hidden: true });
  // Not hidden itself; only its group is, so the check has to look at parents too.
  const unseen = photo("unseen", { parent: "folder" });
  const pages = [...drafts(1, { layers: [across, away] }), ...drafts(2, { layers: [folder, unseen] })];
  const credit = (name: string) =>
    ({ src: "", metadata: { provider: "pexels", photographer: name } }) as const;
  const assets = { across: credit("Ada"), away: credit("Bo"), unseen: credit("Cy") };
  const joined = { ...designFromArtboards(pages, { seamless: true }), assets };
  const named = joined.artboards.map(({ id }) => designCredits(joined, [id]).map(({ text }) => text));
  expect(named).toEqual([
    ["Photo by Ada on Pexels", "Photo by Bo on Pexels"],
    ["Photo by Ada on Pexels"],
    [],
  ]);
});

test("works in smart objects and in merged pixels keep their credit and their terms", () => {
  const fern = { provider: "commons", name: "Fern", creatorHandle: "ada", licence: "noderivs" } as const;
  const inner = [
    createLayer("image", { assetID: "photo" }),
    createLayer("image", { assetID: "rejected", hidden: true }),
  ];
  const merged = createLayer("image", { assetID: "merged" });
  const design = designFromArtboards([...drafts(1, { layers: [merged] }), ...drafts(1, { layers: inner })]);
  const [first, second] = design.artboards;
  // Made after the design, since the link needs the id that the second artboard received there.
  const smart = createLayer("image", { smart: { boardID: second.id } });
  const assets = {
    photo: { src: "", metadata: { provider: "pexels", photographer: "Bo" } },
    rejected: { src: "", metadata: { provider: "pexels", photographer: "Cy" } },
    merged: { src: "", metadata: { provider: "upload", origins: [{ id: "commons:1", ...fern }] } },
  } as const;
  const full = { ...design, assets, artboards: [{ ...first, layers: [merged, smart] }, second] };
  // Only the first artboard is asked for. Bo's photo is found through the smart object, and Ada's
  // work through the origins kept with the merged picture.
  expect(designCredits(full, [first.id]).map(({ text }) => text)).toEqual([
    "“Fern” by @ada · Use as-is",
    "Photo by Bo on Pexels",
  ]);
  expect(listArtboardSources(full, [first.id, second.id])).toEqual([
    { assetID: "merged", name: "Fern", provider: "commons", redistribute: false },
    { assetID: "photo", name: "Pexels photo", provider: "pexels", redistribute: false },
    // Hidden, yet in the file
    { assetID: "rejected", name: "Pexels photo", provider: "pexels", redistribute: false },
  ]);
});

// Text gives its first line that is not blank, and a name that merely repeats the kind, "Text",
// yields to it. The shape "toString" exists on every plain object, so a careless lookup would find
// a function instead of falling back to "Shape".
test.each<[Parameters<typeof createLayer>, string]>([
  [["text", { text: "  Hello\nWorld" }], "Hello"],
  [["text", { text: " " }], "Text"],
  [["text", { text: "Sunday", name: "Text" }], "Sunday"],
  [["shape", { radius: 100 }], "Ellipse"],
  [["shape", { shape: "bubble" }], "Speech bubble"],
  [["shape", { shape: "toString" as "rect" }], "Shape"],
  [["image", { assetID: "a" }], "Sea.jpg"],
  [["group", { name: "Badge" }], "Badge"],
])("%o is called %s", (layer, name) => {
  expect(layerDisplayName(createLayer(...layer), { a: { src: "", metadata: { name: "Sea.jpg" } } })).toBe(
    name,
  );
});

test("a pixel layer comes with its own empty picture", () => {
  const { layer, assets } = createPaintLayer({ assets: { a: { src: "" } } }, "Layer 1");
  expect(layer).toMatchObject({ kind: "image", paint: true, w: 100, name: "Layer 1" });
  // The picture is stored under the id that the layer refers to, next to the asset that was there
  // before.
  expect(assets[layer.assetID!].metadata).toMatchObject({ width: 1, assetID: layer.assetID });
  expect(Object.keys(assets)).toHaveLength(2);
});
