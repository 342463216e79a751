import { afterEach, describe, expect, test } from "vitest";
import { freezeDeep } from "../../base/freeze.ts";
import { designFromArtboards } from "../document.ts";
import { layerRectPx, rectCorners } from "../geometry.ts";
import { createLayer } from "../layer-factory.ts";
import { childLayers, fitGroupsToChildren, layersInPaintOrder } from "../layer-tree.ts";
import type { Design, Layer, LayerPatch } from "../records/index.ts";
import { releaseClipping, toggleClipping } from "./clipping.ts";
import { groupLayers, makeClipGroup, ungroupLayers } from "./grouping.ts";
import {
  duplicateLayers,
  insertAbove,
  insertLayers,
  moveLayersBy,
  removeLayers,
  updateLayers,
} from "./layers.ts";
import { arrangeLayers, moveLayersInTree, moveLayersToArtboard, type StackMove } from "./stacking.ts";
import { setTextMeasurer } from "./text-reflow.ts";

afterEach(() => setTextMeasurer(null));

/** "a b g(c d)" makes layers a, b, a group g and its children, lowest first, ten apart in height. */
function pages(...trees: string[]): Design {
  const drafts = trees.map((tree, place) => ({
    name: `Page ${place + 1}`,
    width: 1000,
    height: 500,
    background: "#ffffff",
    layers: plant(tree),
  }));
  const design = designFromArtboards(drafts);
  return freezeDeep({
    ...design,
    artboards: design.artboards.map((artboard, place) => ({ ...artboard, id: `page${place + 1}` })),
  });
}

function plant(tree: string): Layer[] {
  const layers: Layer[] = [];
  const parents: string[] = [];
  const heights = [0];
  for (const [token] of tree.matchAll(/\w+\(?|\)/g)) {
    if (token === ")") {
      parents.pop();
      heights.pop();
      continue;
    }
    const id = token.replace("(", "");
    const fields: LayerPatch = { id, z: (heights[heights.length - 1] += 10), parent: parents.at(-1) };
    layers.push(
      createLayer(token.endsWith("(") ? "group" : "shape", { x: 0, y: 0, w: 10, h: 10, ...fields }),
    );
    if (!token.endsWith("(")) continue;
    parents.push(id);
    heights.push(0);
  }
  return layers;
}

/** The tree as `pages` takes it; clipping layers are marked. */
function treeOf(design: Design, page = "page1", parent: string | null = null): string {
  const { layers } = design.artboards.find((artboard) => artboard.id === page)!;
  return childLayers(layers, parent)
    .map((layer) => {
      const name = layer.name ?? layer.id;
      const mark = layer.clip ? "↓" : "";
      return layer.kind === "group" ? `${name}${mark}(${treeOf(design, page, layer.id)})` : name + mark;
    })
    .join(" ");
}

const layerOf = (design: Design, id: string) =>
  design.artboards.flatMap((artboard) => artboard.layers).find((layer) => layer.id === id)!;
const named = (design: Design, ...ids: string[]) =>
  ids.reduce((next, id) => updateLayers(next, "page1", [id], { name: id }), design);
const clipped = (design: Design, ...ids: string[]) => updateLayers(design, "page1", ids, { clip: true });

test.each<[string, string[], StackMove, string]>([
  ["a b c d e", ["b", "d"], "forward", "a c b e d"],
  ["a b c d e", ["b", "d"], "backward", "b a d c e"],
  ["a b c", ["b", "c"], "forward", "a b c"],
  ["a b c d", ["a", "c"], "front", "b d a c"],
  ["a b c d", ["d", "b"], "back", "b d a c"],
  ["a g(b c)", ["b", "a"], "front", "a g(c b)"],
  ["a b", ["x", "a"], "front", "a b"],
])("%s: %o to %s gives %s", (tree, ids, where, expected) => {
  expect(treeOf(arrangeLayers(pages(tree), "page1", ids, where))).toBe(expected);
});

describe("dropping layers in the tree", () => {
  test.each([
    ["a b c d", ["a"], "c", "above", "b c a d"],
    ["a b c d", ["d", "a"], "c", "below", "b d a c"],
    ["a g(b c)", ["a"], "g", "inside", "g(b c a)"],
    ["a g(b c)", ["a"], "b", "above", "g(b a c)"],
    ["a g(b c)", ["c"], "a", "inside", "a g(b) c"],
    ["a g(b c)", ["b"], null, "inside", "a g(c) b"],
    ["a g(b h(c))", ["g"], "c", "above", null],
    ["a b", ["a"], "a", "above", null],
  ] as const)("%s: %o on %s, %s, gives %s", (tree, ids, target, position, expected) => {
    const design = pages(tree);
    const moved = moveLayersInTree(design, "page1", ids, "page1", target, position);
    if (expected) expect(treeOf(moved)).toBe(expected);
    else expect(moved).toBe(design);
  });

  test("clipping stays while the base comes along, and ends when it stays behind", () => {
    const design = clipped(pages("a b c g(d)"), "b", "c");
    const inTree = (...ids: string[]) =>
      treeOf(moveLayersInTree(design, "page1", ids, "page1", "d", "above"));
    expect(inTree("b")).toBe("a c↓ g(d b)");
    expect(inTree("a", "b")).toBe("g(d a b↓ c↓)");
    expect(inTree("b", "a")).toBe("g(d b a c↓)");
    expect(treeOf(moveLayersInTree(design, "page1", ["c"], "page1", "b", "below"))).toBe("a c↓ b↓ g(d)");
    expect(treeOf(groupLayers(design, "page1", ["c", "b"]).doc)).toBe("a Group↓(b c) g(d)");
    expect(treeOf(groupLayers(design, "page1", ["c", "a"]).doc)).toBe("Group(a b↓ c↓) g(d)");
  });

  test("a group in a frame blends with it as all that it holds did", () => {
    const framed = clipped(pages("a b c"), "b", "c");
    const blending = (...ids: string[]) => {
      const design = updateLayers(framed, "page1", ids, { blendMode: "multiply" });
      const { doc, id } = groupLayers(design, "page1", ["b", "c"]);
      return [id!, "b"].map((each) => layerOf(doc, each).blendMode);
    };
    expect(blending("b", "c")).toEqual(["multiply", undefined]);
    expect(blending("b")).toEqual([undefined, "multiply"]);
  });

  test("on another page they land where they were dropped", () => {
    const design = named(pages("a g(b)", "x h(y z)"), "a", "b");
    const moved = moveLayersInTree(design, "page1", ["b", "a"], "page2", "z", "below");
    expect(treeOf(moved)).toBe("g()");
    expect(treeOf(moved, "page2")).toBe("x h(y b a z)");
  });
});

test.each<[string, string, (design: Design) => Design]>([
  ["its frame goes forward", "c f p↓ q↓", (design) => arrangeLayers(design, "page1", ["f"], "forward")],
  ["it goes to the back", "f q↓ p↓ c", (design) => arrangeLayers(design, "page1", ["q"], "back")],
  ["its frame is removed", "p q c", (design) => removeLayers(design, "page1", ["f"])],
  ["it is copied", "f p↓ p↓ q↓ c", (design) => duplicateLayers(design, "page1", ["p"]).doc],
  [
    "a layer comes above its frame",
    "f p↓ q↓ n c",
    (design) => insertAbove(design, "page1", [createLayer("shape", { id: "n" })], layerOf(design, "f")),
  ],
  [
    "its frame is grouped with what lies above",
    "g(f p↓ q↓ c)",
    (design) => {
      const { doc, id } = groupLayers(design, "page1", ["f", "c"]);
      return named(updateLayers(doc, "page1", [id!], { name: "g" }));
    },
  ],
])("a photo stays in its frame, or is whole without it: %s", (_what, expected, change) => {
  const design = named(clipped(pages("f p q c"), "p", "q"), "f", "p", "q", "c");
  expect(treeOf(change(design))).toBe(expected);
});

test("layers given to another page stay where they are on the board, and clip groups stay clipped", () => {
  const design = named(
    clipped(pages("a g(mask photo) b", "x"), "photo", "b"),
    "a",
    "mask",
    "photo",
    "g",
    "b",
  );
  const marked = { ...design, exportAssets: [{ layerID: "mask", boardID: "page1", name: "m" }] };
  const { doc, ids } = moveLayersToArtboard(marked, "page1", "page2", ["b", "g"]);
  expect(treeOf(doc)).toBe("a");
  expect(treeOf(doc, "page2")).toBe("x g(mask photo↓) b↓");
  expect(doc.exportAssets).toEqual([]);
  expect(ids).toHaveLength(2);
  // The second page starts 1120 pixels to the right.
  expect(layerOf(doc, ids[0]).x).toBeCloseTo(-112, 9);
  expect(moveLayersToArtboard(design, "page1", "page1", ["a"])).toEqual({ doc: design, ids: ["a"] });
});

test("inserted layers stand above their siblings in their own order", () => {
  const added = [5, 1, 3].map((z, place) => createLayer("shape", { id: `n${place}`, z }));
  const design = insertLayers(pages("g(a b)"), "page1", added, "g");
  expect(added.map(({ id }) => layerOf(design, id).z)).toEqual([50, 30, 40]);
});

test("a group copied with its own child gives one copy, with its links among its own layers", () => {
  const linked = updateLayers(pages("g(a b) c"), "page1", ["b"], { shadeOf: "a", name: "shade" });
  const { doc, ids } = duplicateLayers(linked, "page1", ["g", "a"]);
  expect(ids).toHaveLength(1);
  expect(layerOf(doc, ids[0])).toMatchObject({ kind: "group", x: 2.4, y: 4.8, z: 30 });
  const [copyOfA, shade] = childLayers(doc.artboards[0].layers, ids[0]);
  expect(shade.shadeOf).toBe(copyOfA.id);
});

test.each<[string, readonly string[], string]>([
  ["a frame brings its photo", ["f"], "f p↓ q c↓ f p↓"],
  ["a photo stays in its frame", ["p"], "f p↓ p↓ q c↓"],
  ["a photo copied with something else is whole", ["p", "q"], "f p↓ q c↓ p q c↓"],
])("copied, %s", (_what, ids, expected) => {
  const design = named(clipped(pages("f p q c"), "p", "c"), "f", "p", "q", "c");
  const copies = duplicateLayers(design, "page1", ids);
  expect(treeOf(copies.doc)).toBe(expected);
  expect(copies.ids.map((id) => layerOf(copies.doc, id).name)).toEqual(ids);
});

test("removing a group takes its whole subtree and their export marks", () => {
  const marks = ["c", "d"].map((layerID) => ({ layerID, boardID: "page2", name: "" }));
  const design = removeLayers({ ...pages("a g(b h(c)) d"), exportAssets: marks }, "page1", ["g"]);
  expect(treeOf(design)).toBe("a d");
  expect(design.exportAssets).toEqual([marks[1]]);
  expect(removeLayers(pages("a"), "nowhere", ["a"]).exportAssets).toBe(undefined);
});

describe("groups", () => {
  test.each([
    ["a b c d", ["c", "a"], "b Group(a c) d"],
    ["a g(b c) d", ["b", "d"], "a g(c) Group(b d)"],
    ["g(a b c)", ["a", "b"], "g(Group(a b) c)"],
    ["a g(b c) d", ["g", "c", "a"], "Group(a g(b c)) d"],
    // Out of two groups they stand above the higher one, not among the lowest layers.
    ["a b g(c d) h(e)", ["c", "e"], "a b g(d) h() Group(c e)"],
    ["a", ["x"], "a"],
  ])("%s: grouping %o gives %s", (tree, ids, expected) => {
    expect(treeOf(groupLayers(pages(tree), "page1", ids).doc)).toBe(expected);
  });

  test.each([
    ["a g(b c) d", ["g"], "a b c d", ["b", "c"]],
    ["a g(b h(c d)) e", ["h", "g"], "a b c d e", ["b", "c", "d"]],
    ["a g(b)", ["a"], "a g(b)", ["a"]],
  ])("%s: ungrouping %o gives %s", (tree, ids, expected, freed) => {
    const result = ungroupLayers(pages(tree), "page1", ids);
    expect(treeOf(result.doc)).toBe(expected);
    expect([...result.ids].sort()).toEqual(freed);
  });

  test("a dissolved group hands its opacity down", () => {
    const faded = updateLayers(pages("g(a)"), "page1", ["g"], { opacity: 0.5 });
    const { doc } = ungroupLayers(updateLayers(faded, "page1", ["a"], { opacity: 0.8 }), "page1", ["g"]);
    expect(layerOf(doc, "a")).toMatchObject({ opacity: 0.4, parent: null });
  });

  test("the highest layer of a clip group is its mask, until it is released", () => {
    const { doc, id } = makeClipGroup(pages("photo x star"), "page1", ["star", "photo"]);
    expect(treeOf(doc)).toBe("x Clip group(star photo↓)");
    expect(layerOf(doc, "star")).toMatchObject({ maskOnly: true, z: 10 });
    const released = releaseClipping(doc, "page1", [id!]);
    expect(treeOf(released)).toBe("x Clip group(star photo)");
    expect(layerOf(released, "star").maskOnly).toBe(false);
    expect(makeClipGroup(doc, "page1", ["x"]).id).toBe(null);
    // A photo keeps its own frame, whether it is selected too or not.
    for (const ids of [
      ["frame", "star"],
      ["frame", "photo", "star"],
    ])
      expect(treeOf(makeClipGroup(clipped(pages("frame photo star"), "photo"), "page1", ids).doc)).toBe(
        "Clip group(star Group↓(frame photo↓))",
      );
  });
});

test("clipping is toggled for all, never for the lowest", () => {
  const design = toggleClipping(pages("a b c"), "page1", ["a", "b"]);
  expect(treeOf(design)).toBe("a b↓ c");
  expect(treeOf(toggleClipping(design, "page1", ["b", "c"]))).toBe("a b↓ c↓");
  expect(treeOf(toggleClipping(design, "page1", ["b"]))).toBe("a b c");
});

describe("patches", () => {
  test("measure text only when its layout changes", () => {
    setTextMeasurer((layer, width) => ({ width: (layer.fontSize ?? 48) * 4, height: width / 2 }));
    const text = createLayer("text", { id: "t", textSizing: "auto", w: 20 });
    const design = insertLayers(pages("a"), "page1", [text]);
    const coloured = updateLayers(design, "page1", ["t"], { color: "#ff0000" });
    expect(layerOf(coloured, "t")).toMatchObject({ w: 20, h: 16 });
    const larger = updateLayers(design, "page1", ["t"], { fontSize: 100 });
    expect(layerOf(larger, "t")).toMatchObject({ w: 40.2, h: 20 });
    const fixed = updateLayers(design, "page1", ["t"], { textSizing: undefined });
    expect(layerOf(fixed, "t")).toMatchObject({ w: 20, h: 20 });
    expect("textSizing" in layerOf(fixed, "t")).toBe(false);
    const onPath = updateLayers(design, "page1", ["t"], {
      fontSize: 9,
      textPath: { mode: "arc", amount: 9 },
    });
    expect(layerOf(onPath, "t")).toMatchObject({ w: 20, h: 16 });
  });

  test("let a text that grows keep its first line where it is, as it is aligned and turned", () => {
    setTextMeasurer((layer) => ({ width: (layer.fontSize ?? 48) * 4 - 2, height: layer.fontSize ?? 48 }));
    const fields = { id: "t", textSizing: "auto", fontSize: 50, x: 40, y: 40, w: 20, h: 10 } as const;
    const grown = (more: LayerPatch) => {
      const design = insertLayers(pages("a"), "page1", [createLayer("text", { ...fields, ...more })]);
      return layerOf(updateLayers(design, "page1", ["t"], { fontSize: 100 }), "t");
    };
    expect(grown({})).toMatchObject({ x: 40, y: 40, w: 40, h: 20 });
    expect(grown({ textAlign: "center" })).toMatchObject({ x: 30, y: 40 });
    const page = { x: 0, y: 0, width: 1000, height: 500 };
    const corner = (layer: Layer) => rectCorners(layerRectPx(page, layer))[0];
    const turned = createLayer("text", { ...fields, rotation: 90 });
    expect(corner(grown(turned)).x).toBeCloseTo(corner(turned).x);
    expect(corner(grown(turned)).y).toBeCloseTo(corner(turned).y);
    // What goes behind a head goes on doing so.
    const points = [{ x: 50, y: 50 }];
    const hidden = { points, size: 10, opacity: 1, hardness: 1, mode: "erase" } as const;
    expect(grown({ mask: { enabled: true, strokes: [hidden], ops: [] } }).mask!.strokes).toEqual([
      { ...hidden, points: [{ x: 25, y: 25 }], size: 5 },
    ]);
  });

  test("leave everything untouched as it is", () => {
    const design = pages("a g(b c)", "x");
    const moved = moveLayersBy(design, "page1", ["g"], 100, 50);
    expect(layerOf(moved, "g")).toMatchObject({ x: 10, y: 10, w: 10, h: 10 });
    expect(layerOf(moved, "a")).toBe(layerOf(design, "a"));
    expect(moved.artboards[1]).toBe(design.artboards[1]);
    expect(moveLayersBy(moved, "page1", ["g"], 0, 0)).toBe(moved);
    const again = moveLayersBy(moved, "page1", ["b"], 100, 50, design.artboards[0].layers);
    expect(again).toBe(moved);
  });
});

test("one layer among 10,000 moves in far less than a millisecond", () => {
  const many = pages(
    Array.from({ length: 1000 }, (_, place) => `g${place}(${"abcdefijk".replace(/./g, `$&${place} `)})`).join(
      " ",
    ),
  );
  let design = moveLayersBy(many, "page1", ["a5"], 1, 1);
  const times = Array.from({ length: 99 }, (_, step) => {
    const start = performance.now();
    design = moveLayersBy(design, "page1", ["a5"], step, 1);
    return performance.now() - start;
  });
  // The fastest run, since others may be using the machine
  expect(Math.min(...times)).toBeLessThan(1);
});

/** A generator of its own, so that a failure can be repeated by its seed. */
function dice(seed: number) {
  let state = seed;
  return (sides: number): number => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return Math.floor((state / 2 ** 32) * sides);
  };
}

test("no order of operations ever breaks the tree", () => {
  for (let seed = 1; seed <= 60; seed++) {
    const roll = dice(seed);
    let design = pages("a b g(c d h(e f)) i", "x y k(l)");
    for (let step = 0; step < 60; step++) {
      const [from, to] = ["page1", "page2"].sort(() => roll(3) - 1);
      const { layers } = design.artboards.find((artboard) => artboard.id === from)!;
      const ids = layers.filter(() => roll(4) === 0).map((layer) => layer.id);
      const target = layers[roll(layers.length)]?.id ?? null;
      const position = (["above", "below", "inside"] as const)[roll(3)];
      const operations = [
        () => groupLayers(design, from, ids).doc,
        () => makeClipGroup(design, from, ids).doc,
        () => ungroupLayers(design, from, ids).doc,
        () => duplicateLayers(design, from, ids.slice(0, 3)).doc,
        () => removeLayers(design, from, ids.slice(0, 2)),
        () => moveLayersInTree(design, from, ids, from, target, position),
        () => moveLayersInTree(design, to, ids, from, target, position),
        () => moveLayersToArtboard(design, from, to, ids).doc,
        () => arrangeLayers(design, from, ids, (["front", "back", "forward", "backward"] as const)[roll(4)]),
        () => toggleClipping(design, from, ids),
        () => moveLayersBy(design, from, ids, roll(9), 5),
        () => updateLayers(design, from, ids, { w: roll(40), x: roll(40) }),
      ];
      design = freezeDeep(operations[roll(operations.length)]());
      for (const { layers: now } of design.artboards) {
        const where = `seed ${seed}, step ${step}`;
        const groups = new Set(now.flatMap((layer) => (layer.kind === "group" ? layer.id : [])));
        expect(new Set(now.map((layer) => layer.id)).size, where).toBe(now.length);
        expect(
          now.every((layer) => !layer.parent || groups.has(layer.parent)),
          where,
        ).toBe(true);
        // A group inside itself would be missing here.
        if (now.length < 200) expect(layersInPaintOrder(now).length, where).toBe(now.length);
        // What a list took over from the one before must be what it would find by itself.
        const fresh = [...now];
        expect(layersInPaintOrder(now), where).toEqual(layersInPaintOrder(fresh));
        expect(fitGroupsToChildren(fresh), where).toBe(fresh);
      }
    }
  }
});

test("a layer put above another one lies between it and the next, however close the two are", () => {
  let design = pages("a b");
  const names = () => childLayers(design.artboards[0].layers, null).map(({ id }) => id);
  const [a] = design.artboards[0].layers;
  for (let count = 0; count < 3; count++) {
    design = freezeDeep(insertAbove(design, "page1", [createLayer("shape", { id: `new${count}` })], a!));
    expect(names().slice(0, 2)).toEqual(["a", `new${count}`]);
  }
  expect(names().at(-1)).toBe("b");
});
