/*
 * Checks how a flat list of layers is read and edited as a tree: paint order, selection,
 * visibility, group boxes, and lists with missing parents or cycles. Most cases share one frozen
 * seven-layer list, so edits go through functions that hand back a list, and object identity shows
 * what was left alone. The last table is separate and checks which picture adjustments count as
 * having an effect.
 */
import { expect, test } from "vitest";
import { freezeDeep } from "../base/freeze.ts";
import { defaultAdjustments, hasActiveAdjustments } from "./adjustments.ts";
import { createLayer } from "./layer-factory.ts";
import {
  ancestorGroups,
  childLayers,
  descendantLayers,
  fitGroupsToChildren,
  isEffectivelyHidden,
  layersInPaintOrder,
  layerTreeIndex,
  nextZ,
  reorderChildren,
  replaceLayers,
  selectableAncestor,
} from "./layer-tree.ts";
import type { Adjustments, Layer, LayerKind } from "./records/index.ts";

const make = (kind: LayerKind, id: string, parent?: string, z = 10) => createLayer(kind, { id, parent, z });
const ids = (layers: readonly Layer[]) => layers.map((layer) => layer.id).join(" ");

/**
 * Parents stand after their children here, so nothing may rely on list order. `leaf` and `twin`
 * tie at 20 and keep their list order; `stray` sits in an image and `lost` in an id that no layer
 * has.
 */
const layers = freezeDeep([
  make("shape", "leaf", "inner", 20),
  make("group", "outer", undefined, 20),
  make("image", "photo", undefined, 10),
  make("shape", "twin", "inner", 20),
  make("group", "inner", "outer", 10),
  make("text", "stray", "photo", 5),
  make("shape", "lost", "nowhere", 30),
]);

// `stray` is painted at the top level because its parent is no group, yet `childLayers` still
// finds it under `photo`.
test("layers are found by height, and what has no group around it stands at the top level", () => {
  expect(ids(layersInPaintOrder(layers))).toBe("stray photo outer inner leaf twin lost");
  expect(ids(childLayers(layers, "photo"))).toBe("stray");
  expect(ids(childLayers(layers, "inner"))).toBe("leaf twin");
  expect(ids(descendantLayers(layers, "outer"))).toBe("inner leaf twin");
  expect(ids(ancestorGroups(layers, layers[0]))).toBe("inner outer");
});

test.each([
  [undefined, "outer"],
  ["outer", "inner"],
  ["inner", "leaf"],
  ["elsewhere", "leaf"],
])("with %s entered, a click on the leaf selects %s", (entered, selected) => {
  // The chain runs leaf, inner, outer. The member whose parent is the entered group wins; with no
  // match, as for "elsewhere", the leaf itself is taken.
  expect(selectableAncestor(layers, layers[0], entered).id).toBe(selected);
});

test("children hide with their group, and heights go in tens", () => {
  const hidden = replaceLayers(layers, new Set(["outer"]), (layer) => ({ ...layer, hidden: true }));
  expect([hidden[0], hidden[2]].map((layer) => isEffectivelyHidden(hidden, layer))).toEqual([true, false]);
  // An unknown parent counts as height 0 and gives 10; `inner` tops out at 20 and the top level at
  // 30 through `lost`.
  expect([nextZ(layers, "empty"), nextZ(layers, "inner"), nextZ(layers)]).toEqual([10, 30, 40]);
  const reordered = reorderChildren(layers, "inner", ["twin", "leaf", "photo"]);
  expect(ids(childLayers(reordered, "inner"))).toBe("twin leaf");
  // `photo` is in the order but not a child of `inner`, so it must stay the same object.
  expect(reordered[2]).toBe(layers[2]);
});

test("an edited list is indexed as if it were new", () => {
  // Indexes the list first, so that the replacement below takes over a known tree shape instead of
  // building one. Changing `x` keeps that shape; changing `z` or `parent` must drop it.
  layersInPaintOrder(layers);
  const moved = replaceLayers(layers, new Set(["leaf"]), (layer) => ({ ...layer, x: 1 }));
  expect(childLayers(moved, "inner")[0]).toBe(moved[0]);
  expect(layerTreeIndex(moved).byID.get("leaf")).toBe(moved[0]);
  const raised = replaceLayers(moved, new Set(["leaf"]), (layer) => ({ ...layer, z: 99 }));
  expect(ids(childLayers(raised, "inner"))).toBe("twin leaf");
  const freed = replaceLayers(raised, new Set(["leaf"]), (layer) => ({ ...layer, parent: null }));
  expect(ids(layersInPaintOrder(freed))).toBe("stray photo outer inner twin lost leaf");
});

test("groups fit their leaves at any depth, and empty ones keep their box", () => {
  // Each `x` is the list position: `leaf` spans 0 to 10 and `twin` 3 to 13, so both groups around
  // them become 0 to 13.
  const boxed = layers.map((layer, place) => ({ ...layer, x: place, y: 0, w: 10, h: 10 }));
  const fitted = fitGroupsToChildren([...boxed, make("group", "empty", "outer")]);
  expect(fitted[1]).toMatchObject({ x: 0, w: 13 });
  expect(fitted[4]).toMatchObject({ x: 0, w: 13 });
  expect(fitted[7]).toMatchObject({ x: 12, w: 50 });
  // Nothing changed since the first fit, so the very same list comes back.
  expect(fitGroupsToChildren(fitted)).toBe(fitted);
});

test("damaged trees end: 25 levels are shown, and groups inside themselves are entered once", () => {
  const chain = Array.from({ length: 30 }, (_, level) =>
    make("group", `${level}`, level ? `${level - 1}` : undefined),
  );
  // Levels 0 to 24 are walked, which makes 25 of the 30 nested groups.
  expect(layersInPaintOrder(chain)).toHaveLength(25);
  const knot = [
    make("group", "a", "b"),
    make("group", "b", "a"),
    make("group", "c"),
    ...Array.from({ length: 9 }, () => make("group", "c", "c")),
  ];
  // `a` and `b` hold each other and are never reached from the top level. The first `c` is, and
  // its nine namesakes are listed without being entered again: 1 + 9.
  expect(layersInPaintOrder(knot)).toHaveLength(10);
  expect(ids(descendantLayers(knot, "a"))).toBe("b a");
  expect(fitGroupsToChildren(knot)).toBe(knot);
});

// Each row names only what differs from the defaults. A look amount without a look has no effect,
// nor does a curve point off by 0.4, nor a local adjustment with `on: false`; leaving `on` out
// counts as on.
test.each<[Adjustments, boolean]>([
  [{}, false],
  [{ brightness: 101 }, true],
  [{ dehaze: 10 }, true],
  [{ lookAmount: 50 }, false],
  [{ look: "noir" }, true],
  [{ look: "noir", lookAmount: 0 }, false],
  [
    {
      curves: {
        r: [
          { x: 0, y: 0 },
          { x: 128, y: 128.4 },
        ],
      },
    },
    false,
  ],
  [{ curves: { r: [{ x: 0, y: 9 }] } }, true],
  [{ hsl: { red: { h: 0, s: 0, l: 0 } } }, false],
  [{ grade: { mids: { h: 200 } } }, false],
  [{ grade: { mids: { l: -3 } } }, true],
  [{ locals: [{ id: "", kind: "sky", on: false, adj: { tint: 5 } }] }, false],
  [{ locals: [{ id: "", kind: "sky", adj: { tint: 5 } }] }, true],
])("adjustments with %o change a picture: %s", (change, active) => {
  expect(hasActiveAdjustments({ ...defaultAdjustments(), ...change })).toBe(active);
});
