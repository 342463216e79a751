import { expect, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { LayerKind, LayerPatch } from "../../design/records/index.ts";
import { dropPosition } from "./layer-row.tsx";
import { type KindFilter, layerRows } from "./layer-rows.ts";
import { nextPlace } from "./move-by-keys.ts";

const layer = (id: string, z: number, fields: LayerPatch = {}, kind: LayerKind = "shape") =>
  createLayer(kind, { id, name: id, z, ...fields });

const design = designFromArtboards([
  {
    name: "Page",
    width: 100,
    height: 100,
    background: "#fff",
    layers: [
      layer("Background", 10, { collapsed: true }, "group"),
      layer("Sky", 10, { parent: "Background" }),
      layer("Sun", 20, { parent: "Background", clip: true }),
      layer("Title", 20, { text: "Under a wide sky" }, "text"),
      layer("Frame", 30, { hidden: true }),
    ],
  },
]);
const [board] = design.artboards;

const names = (search = "", filter: KindFilter = "all") =>
  layerRows(design, board!.id, { search, filter, folded: new Set([board!.id]) }).map((row) =>
    row.kind === "layer" ? `${"-".repeat(row.depth)}${row.layer.name}` : row.kind === "note" ? row.text : "#",
  );

test.each<[string, KindFilter, string[]]>([
  ["", "all", ["Frame", "Title", "Background"]],
  [" SKY ", "all", ["Title", "Background", "-Sky"]],
  ["", "fx", ["Background", "-Sun"]],
  ["", "hidden", ["Frame"]],
  ["sky", "text", ["Title"]],
  ["moon", "all", ["Nothing matches."]],
])("searching for “%s” among %s lists %o", (search, filter, found) => {
  expect(names(search, filter)).toEqual(["#", ...found]);
});

test("only the middle of a group takes layers in", () => {
  const places = [0.1, 0.35, 0.65, 0.9];
  expect(places.map((share) => dropPosition(share, true))).toEqual(["above", "inside", "inside", "below"]);
  expect(places.map((share) => dropPosition(share, false))).toEqual(["above", "above", "below", "below"]);
});

test("keys move a layer past its neighbours, into open groups and out of them", () => {
  const open = board!.layers.map((one) => (one.kind === "group" ? { ...one, collapsed: false } : one));
  expect(nextPlace(board!.layers, ["Title"], "down")).toEqual({ target: "Background", position: "below" });
  expect(nextPlace(open, ["Title"], "down")).toEqual({ target: "Sun", position: "above" });
  expect(nextPlace(open, ["Sun"], "up")).toEqual({ target: "Background", position: "above" });
  expect(nextPlace(open, ["Sky", "Sun"], "up")).toEqual({ target: "Background", position: "above" });
  expect(nextPlace(open, ["Frame"], "up")).toBeNull();
});
