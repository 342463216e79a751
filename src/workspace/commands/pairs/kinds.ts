import { brushPresets } from "../../../design/brushes/brush-presets.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { fitGroupsToChildren } from "../../../design/layer-tree.ts";
import type { Design, Layer, LayerPatch } from "../../../design/records/index.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import { halftoneShadingPreset } from "../../../render/effects/halftone-options.ts";
import { pictures } from "../../../store/pictures.ts";

/** Percent of the page: room is left around it for what hangs over. */
const box = { x: 35, y: 25, w: 30, h: 50 };

const corners = (...points: (readonly [number, number])[]) => ({
  contours: [{ closed: true, nodes: points.map(([x, y]) => ({ x, y })) }],
});

/** No part of it looks like another, so that whatever is turned, mirrored or moved inside its box shows. */
function picture(): string {
  const canvas = createCanvas(120, 90);
  const context = context2D(canvas);
  const colours = ["#b3261e", "#e8c15a", "#2f6f73", "#f3ead8", "#1d2b53", "#c94a70"];
  colours.forEach((colour, place) => {
    context.fillStyle = colour;
    context.fillRect(40 * (place % 3), place < 3 ? 0 : 30, 40, 60);
  });
  return pictures.addCanvas(canvas);
}

let painted: Design["assets"] | null = null;

/** The pictures that the kinds below show */
export const pairAssets = (): Design["assets"] => (painted ??= { photo: { id: "photo", src: picture() } });

const preset = (id: string) => brushPresets.find((brush) => brush.id === id)!;

/** Each kind of layer, as the layer "it" with what belongs to it. A new kind is a line here. */
export const kinds: Readonly<Record<string, () => readonly Layer[]>> = {
  shape: () => [
    createLayer("shape", {
      id: "it",
      ...box,
      shape: "star",
      background: "#2f6f73",
      borderWidth: 3,
      borderColor: "#e8c15a",
    }),
  ],
  path: () => [
    createLayer("vector", {
      id: "it",
      ...box,
      path: corners([0, 0], [100, 20], [70, 100], [0, 80]),
      fill: "#c94a70",
      fillGradient: {
        type: "linear",
        angle: 90,
        stops: [
          { offset: 0, color: "#c94a70" },
          { offset: 1, color: "#1d2b53" },
        ],
      },
      stroke: "#e8a13c",
      strokeWidth: 4,
      appearance: [{ position: "below", kind: "stroke", color: "#2f6f73", width: 9, align: "outside" }],
    }),
  ],
  text: () => [
    createLayer("text", {
      id: "it",
      ...box,
      text: "Low tide",
      runs: [{ text: "Low " }, { text: "tide", color: "#b3261e" }],
      fontFamily: "Inter",
      fontSize: 20,
      fontWeight: 700,
      color: "#1d2b53",
    }),
  ],
  photo: () => [
    createLayer("image", {
      id: "it",
      ...box,
      assetID: "photo",
      crop: { x: 20, y: 90, zoom: 1.5 },
      radius: 20,
    }),
  ],
  painted: () => [createLayer("image", { id: "it", ...box, assetID: "photo", fit: "fill", paint: true })],
  pen: () => [
    createLayer("brush", {
      id: "it",
      ...box,
      points: [
        { x: 0, y: 10 },
        { x: 60, y: 30 },
        { x: 100, y: 95 },
      ],
      brushKind: "round",
      stroke: "#1d2b53",
      strokeWidth: 7,
    }),
  ],
  highlighter: () => [
    { ...kinds.pen!()[0]!, stroke: "#e8c15a", strokeWidth: 20, brush: preset("b-highlighter") },
  ],
  group: () => [
    createLayer("group", { id: "it", ...box }),
    createLayer("shape", { id: "it-low", parent: "it", ...box, w: 20, background: "#2f6f73", z: 10 }),
    createLayer("shape", {
      id: "it-high",
      parent: "it",
      x: 48,
      y: 30,
      w: 15,
      h: 34,
      rotation: 35,
      background: "#e8a13c",
      z: 20,
    }),
  ],
  "smart object": () => [
    createLayer("image", { id: "it", ...box, fit: "fill", smart: { boardID: "shown" } }),
  ],
};

type Situation = (layers: readonly Layer[]) => readonly Layer[] | null;

const it =
  (patch: LayerPatch | ((layer: Layer) => LayerPatch | null)): Situation =>
  (layers) => {
    const fields = typeof patch === "function" ? patch(layers[0]!) : patch;
    return fields && [{ ...layers[0]!, ...fields } as Layer, ...layers.slice(1)];
  };

const mask = {
  enabled: true,
  strokes: [],
  ops: [
    {
      type: "stroke",
      points: [
        { x: 20, y: 20 },
        { x: 80, y: 40 },
      ],
      size: 25,
      opacity: 1,
      hardness: 90,
      mode: "erase",
    },
    { type: "gradient", from: { x: 50, y: 70 }, to: { x: 50, y: 110 }, mode: "erase" },
  ],
} as const;

const stroke = { enabled: true, color: "#1d2b53", size: 3, position: "outside", opacity: 1 } as const;
const frame = { ...box, x: 40, w: 22 };

/** Where it stands and what it wears; null where that can't be. */
export const situations: Readonly<Record<string, Situation>> = {
  plain: (layers) => layers,
  "clipped to a frame": (layers) => [
    createLayer("shape", { id: "frame", ...frame, shape: "ellipse", background: "#f3ead8", z: 5 }),
    ...it({ clip: true, z: 10 })(layers)!,
  ],
  "with something clipped to it": (layers) => [
    ...it({ z: 5 })(layers)!,
    createLayer("shape", { id: "inside", ...frame, h: 25, background: "#e8c15a", clip: true, z: 10 }),
  ],
  "framing something with an outline": (layers) => [
    ...it({ z: 5, effects: { stroke } })(layers)!,
    createLayer("shape", { id: "inside", ...frame, h: 25, background: "#e8c15a", clip: true, z: 10 }),
  ],
  masked: it({ mask }),
  turned: it(({ kind }) => (kind === "group" ? null : { rotation: 25, flipX: true })),
  "masked and turned": it(({ kind }) => (kind === "group" ? null : { rotation: 25, mask })),
  "in a group": (layers) => [
    createLayer("group", { id: "around", ...box, z: 10, opacity: 0.7, mask }),
    ...it({ parent: "around" })(layers)!,
    createLayer("shape", {
      id: "sibling",
      parent: "around",
      x: 68,
      y: 70,
      w: 8,
      h: 12,
      background: "#b3261e",
      z: 20,
    }),
  ],
  "in perspective": it(({ kind }) =>
    kind === "image"
      ? {
          quad: [
            { x: 5, y: 0 },
            { x: 90, y: 20 },
            { x: 100, y: 80 },
            { x: 0, y: 100 },
          ],
        }
      : null,
  ),
  "with effects": it({
    effects: {
      stroke,
      gradientOverlay: {
        enabled: true,
        opacity: 0.5,
        blend: "normal",
        gradient: {
          type: "radial",
          angle: 0,
          stops: [
            { offset: 0, color: "#ffffff" },
            { offset: 1, color: "#000000" },
          ],
        },
      },
    },
  }),
  "printed on paper": it({
    effects: { halftone: { ...halftoneShadingPreset("Newsprint"), size: 2 } },
  }),
  "with a faint fill": it({ fillOpacity: 0.4, opacity: 0.8, effects: { stroke } }),
  "with Blend-if": it({ blendIf: { channel: "gray", self: [0, 0, 110, 140], under: [100, 140, 255, 255] } }),
  multiplied: it({ blendMode: "multiply" }),
};

/** The layers of one pair: "it" as it stands, and another layer beside it that it has nothing to do with. */
export function pairLayers(kind: string, situation: string): readonly Layer[] | null {
  const layers = situations[situation]!(kinds[kind]!());
  const other = createLayer("shape", { id: "other", x: 4, y: 6, w: 12, h: 20, background: "#b3261e", z: 2 });
  return layers && fitGroupsToChildren([other, ...layers]);
}
