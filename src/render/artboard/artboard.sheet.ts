/*
 * Builds the samples of a visual sheet: small named designs that together show shapes, vectors,
 * brushes, text, blend modes, masks, clipping, groups and pictures. Each sample is a name and a
 * list of partial layers, given from the bottom up, with x, y, w and h as percentages. Shared
 * pieces such as the ground, the scene picture and the circle are spread into layers and
 * overridden there, so a change to one of them alters many samples. The samples are built on
 * import, which already draws one canvas for a mask.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import { blendModeGroups } from "../../design/blend-modes.ts";
import { brushPresets } from "../../design/brushes/brush-presets.ts";
import type { Layer } from "../../design/records/index.ts";
import { pictures as pictureStore } from "../../store/pictures.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { layersSample } from "./sample-sheet.ts";

const layers = (name: string, ...list: Partial<Layer>[]): Sample => layersSample(name, list);

/**
 * Serves both as the ground under many samples and as the gradient overlay of a group. The
 * constant assertion keeps "linear" a literal type instead of a plain string.
 */
const ramp = {
  type: "linear",
  angle: 90,
  stops: [
    { offset: 0, color: "#6f2d72" },
    { offset: 1, color: "#f6b36a" },
  ],
} as const;
const ground: Partial<Layer> = { x: 0, y: 0, w: 100, h: 100, fillGradient: ramp };
/**
 * Read in the same space as the nodes, the handles (30, 0) and (70, 100) lie on one line through
 * the middle node (50, 50), so the wave passes it without a kink. It rises to y 12.5 in the first
 * half and sinks to 87.5 in the second.
 */
const wave = {
  contours: [
    {
      closed: false,
      nodes: [
        { x: 0, y: 50, out: { x: 20, y: 0 } },
        { x: 50, y: 50, in: { x: 30, y: 0 }, out: { x: 70, y: 100 } },
        { x: 100, y: 50, in: { x: 80, y: 100 } },
      ],
    },
  ],
};
/**
 * One stroke for all brush samples, running from x 0 to 100 with y kept between 15 and 85.
 * Pressure is 0.2 at both ends and close to 0.9 in the middle, so a brush that reacts to pressure
 * shows it. Point 14, for instance, lies at about x 48, y 38 with pressure 0.9.
 */
const strokePoints = Array.from({ length: 30 }, (_, i) => ({
  x: (i / 29) * 100,
  y: 50 + 35 * Math.sin(i / 4),
  pressure: 0.2 + 0.7 * Math.sin((i / 29) * Math.PI),
}));

const shadow = {
  enabled: true,
  color: "#000000",
  opacity: 0.5,
  angle: 120,
  distance: 10,
  blur: 24,
  spread: 0,
};

/**
 * Layouts are worked out from the index. Shapes stand three to a row at x 6, 37 and 68, the last
 * ending at 94; index 6, the bubble, starts the third row and is the only one turned. Plain
 * brushes take rows of 16, so the sixth ends at 2 + 80 + 14 = 96. Preset brushes take rows of 19,
 * and the fifth ends at 95: a sixth would start at 98, which is why the list is cut to five. Only
 * that fifth one carries a shadow.
 */
const kinds = [
  layers(
    "shapes",
    ...(["rect", "ellipse", "polygon", "star", "heart", "arrow", "bubble", "line"] as const).map(
      (shape, i) => ({
        shape,
        x: 6 + 31 * (i % 3),
        y: 6 + 31 * Math.floor(i / 3),
        w: 26,
        h: 26,
        radius: 30,
        background: "#c94a70",
        borderWidth: 6,
        rotation: i === 6 ? 12 : 0,
      }),
    ),
  ),
  layers(
    "vectors",
    { kind: "vector", path: wave, stroke: "#302435", strokeWidth: 10, y: 5, h: 25 },
    {
      kind: "vector",
      path: wave,
      stroke: "#c94a70",
      strokeWidth: 26,
      y: 35,
      h: 25,
      widthProfile: [
        { t: 0, w: 0 },
        { t: 0.5, w: 1 },
        { t: 1, w: 0 },
      ],
    },
    { kind: "vector", path: wave, stroke: "#2f6f73", strokeWidth: 8, dash: [8, 8], y: 65, h: 25 },
  ),
  layers("appearance", {
    kind: "vector",
    path: {
      contours: [
        {
          closed: true,
          nodes: [
            { x: 50, y: 0 },
            { x: 100, y: 100 },
            { x: 0, y: 100 },
          ],
        },
      ],
    },
    fill: "#f6b36a",
    stroke: "#302435",
    strokeWidth: 6,
    appearance: [
      { position: "below", kind: "fill", color: "#6f2d72", offset: { x: 14, y: 14 }, opacity: 0.5 },
      { position: "below", kind: "stroke", color: "#c94a70", width: 14, align: "outside" },
      { position: "above", kind: "stroke", color: "#ffffff", width: 5, align: "inside" },
    ],
  }),
  layers(
    "plain brushes",
    ...(["round", "ink", "highlighter", "marker", "pencil", "soft"] as const).map((brushKind, i) => ({
      kind: "brush" as const,
      brushKind,
      points: strokePoints,
      strokeWidth: 12,
      x: 8,
      w: 84,
      y: 2 + 16 * i,
      h: 14,
    })),
  ),
  layers(
    "brushes",
    ...brushPresets.slice(0, 5).map((brush, i) => ({
      kind: "brush" as const,
      brush,
      points: strokePoints,
      strokeWidth: 22,
      stroke: "#6f2d72",
      x: 8,
      w: 84,
      y: 3 + 19 * i,
      h: 16,
      effects: i === 4 ? { dropShadow: shadow } : {},
    })),
  ),
  layers(
    "text",
    ground,
    {
      kind: "text",
      text: "Moonlit\nharbour",
      fontFamily: "Playfair Display",
      fontSize: 64,
      fontWeight: 700,
      x: 8,
      y: 8,
      w: 84,
      h: 40,
      effects: {
        dropShadow: {
          enabled: true,
          color: "#000000",
          opacity: 0.5,
          angle: 120,
          distance: 6,
          blur: 12,
          spread: 0,
        },
      },
    },
    { kind: "text", text: "A novel of the northern sea", fontSize: 22, x: 8, y: 62, w: 84, h: 10 },
  ),
];

/**
 * One sample for each mode, named after it and in the order of the groups, so a mode added to a
 * group appears here by itself. The ellipses span x 10 to 60 and 45 to 90: each blends with the
 * ramp, and between 45 and 60 also with the other.
 */
const blends = blendModeGroups
  .flatMap((group) => group.modes)
  .map((blendMode) =>
    layers(
      blendMode,
      ground,
      { shape: "ellipse", x: 10, w: 50, fillGradient: null, background: "#3aa6b9", blendMode },
      { shape: "ellipse", x: 45, w: 45, background: "#e8c15a", blendMode },
    ),
  );

const scene: Partial<Layer> = { kind: "image", assetID: "scene", x: 8, y: 8, w: 84, h: 84 };
/**
 * Runs from top left to bottom right. The first mask sample also uses it mirrored, where x 10
 * becomes 90, so its soft stroke crosses the hard one at (50, 40).
 */
const swipe = [
  { x: 10, y: 20 },
  { x: 60, y: 45 },
  { x: 90, y: 80 },
];

/**
 * Strokes can stand in two places, in the list of operations or in the separate list of strokes,
 * and the first sample fills both at once. The three samples that restore are also inverted, while
 * the three that erase are not, so mode and inversion belong together when one is edited. The last
 * sample puts a mask on a turned shape instead of a picture, to show how the gradient lies when
 * the layer is rotated.
 */
const masks = [
  layers("mask: strokes, hard and soft", {
    ...scene,
    mask: {
      enabled: true,
      ops: [
        {
          type: "stroke",
          points: swipe.map(({ x, y }) => ({ x: 100 - x, y })),
          size: 22,
          opacity: 1,
          hardness: 0,
          mode: "erase",
        },
      ],
      strokes: [{ points: swipe, size: 22, opacity: 1, hardness: 100, mode: "erase" }],
    },
  }),
  layers("mask: inverted, soft stroke", {
    ...scene,
    mask: {
      enabled: true,
      invert: true,
      ops: [],
      strokes: [{ points: swipe, size: 50, opacity: 1, hardness: 30, mode: "restore" }],
    },
  }),
  layers("mask: gradient", {
    ...scene,
    mask: {
      enabled: true,
      strokes: [],
      ops: [{ type: "gradient", from: { x: 0, y: 40 }, to: { x: 0, y: 90 }, mode: "erase" }],
    },
  }),
  layers("mask: feathered lasso", {
    ...scene,
    mask: {
      enabled: true,
      invert: true,
      strokes: [],
      ops: [
        {
          type: "lasso",
          feather: 8,
          mode: "restore",
          points: [
            { x: 20, y: 30 },
            { x: 80, y: 20 },
            { x: 90, y: 80 },
            { x: 30, y: 75 },
          ],
        },
      ],
    },
  }),
  layers("mask: picture", {
    ...scene,
    mask: {
      enabled: true,
      invert: true,
      strokes: [],
      ops: [{ type: "bitmap", src: ring(), mode: "restore" }],
    },
  }),
  layers("mask on a shape, turned", {
    background: "#c94a70",
    rotation: 20,
    mask: {
      enabled: true,
      strokes: [],
      ops: [{ type: "gradient", from: { x: 0, y: 0 }, to: { x: 100, y: 0 }, mode: "erase" }],
    },
  }),
];

/**
 * Spans 12 to 88 on both axes, so the scene at 8 to 92 covers it fully when clipped to it.
 */
const circle: Partial<Layer> = { shape: "ellipse", x: 12, y: 12, w: 76, h: 76, background: "#e8c15a" };
const border = { enabled: true, color: "#ffffff", size: 8, position: "outside", opacity: 1 } as const;
/**
 * A clipped layer comes after the layer that holds it, and a group before its children, which name
 * it as parent. The grey adjustment ends at x 50, the middle of the circle (12 + 76 / 2), so one
 * half of the clipped picture can be compared with the other. In both groups the children overlap,
 * which tells a group treated as one from children treated singly. The box of the second group, 12
 * to 82, just holds its children at 12 to 52 and 42 to 82.
 */
const clips = [
  layers(
    "clipped picture in a frame",
    { ...circle, effects: { dropShadow: shadow, stroke: border } },
    { ...scene, clip: true },
  ),
  layers(
    "clipped, multiply and half",
    circle,
    { ...scene, clip: true, blendMode: "multiply" },
    { background: "#2f7fd8", clip: true, opacity: 0.5, x: 0, w: 100, y: 60, h: 40 },
  ),
  layers(
    "mask-only text",
    { kind: "text", text: "SEA", fontSize: 190, fontWeight: 900, x: 2, y: 22, w: 96, h: 60, maskOnly: true },
    { ...scene, clip: true, x: 0, w: 100 },
  ),
  layers(
    "adjustment in a set",
    ground,
    circle,
    { ...scene, clip: true },
    { kind: "adjust", clip: true, x: 0, w: 50, y: 0, h: 100, adjustments: { grayscale: 100 } },
  ),
  layers(
    "group at half opacity",
    ground,
    { name: "group", kind: "group", x: 10, y: 10, w: 80, h: 80, opacity: 0.5 },
    { ...circle, parent: "group" },
    { parent: "group", x: 50, y: 10, w: 40, h: 60, background: "#1d2b53" },
  ),
  layers(
    "group with effects",
    ground,
    {
      name: "group",
      kind: "group",
      x: 12,
      y: 12,
      w: 70,
      h: 70,
      effects: {
        dropShadow: shadow,
        stroke: border,
        gradientOverlay: { enabled: true, opacity: 0.8, blend: "normal", gradient: ramp },
      },
    },
    { ...circle, parent: "group", w: 40, h: 40 },
    { parent: "group", x: 42, y: 42, w: 40, h: 40, background: "#1d2b53" },
  ),
  layers("opacity of a bordered shape", ground, {
    ...circle,
    opacity: 0.5,
    borderWidth: 24,
    borderColor: "#1d2b53",
  }),
];

/**
 * Pairs share the square with a gap of 4: one part ends at 8 + 40 = 48, the next starts at 52. The
 * corners of the perspective sample form no parallelogram, so scaling, turning and skewing alone
 * could not produce it. The four numbers of a blend-if range mark where a layer fades in and out;
 * 0, 0, 255, 255 leaves everything visible. In the last sample the limits 130 and 220 lie within
 * the red of the ramp, which goes from 111 to 246, so full, fading and hidden parts all appear.
 */
const pictures = [
  layers("cover, contain", { ...scene, h: 40 }, { ...scene, y: 52, h: 40, fit: "contain" }),
  layers(
    "crop, corners, mirrored",
    { ...scene, h: 40, crop: { x: 70, y: 40, zoom: 2 }, radius: 40 },
    { ...scene, y: 52, h: 40, flipX: true, rotation: -8 },
  ),
  layers("perspective", {
    ...scene,
    quad: [
      { x: 5, y: 10 },
      { x: 95, y: 0 },
      { x: 80, y: 95 },
      { x: 15, y: 80 },
    ],
    opacity: 0.85,
  }),
  layers(
    "developed and filtered",
    { ...scene, w: 40, adjustments: { exposure: 30, saturation: 140, vignette: 60 } },
    {
      ...scene,
      x: 52,
      w: 40,
      filters: [{ id: "f", kind: "duotone", amount: 100, colours: ["#2a1530", "#f2c46d"] }],
    },
  ),
  layers(
    "adjustment layer",
    { ...scene },
    { kind: "adjust", x: 30, y: 20, w: 50, h: 60, adjustments: { hue: 150, vignette: 80 } },
  ),
  layers("missing", { ...scene, assetID: "gone" }, { ...scene, assetID: "gone", x: 60, y: 60, w: 30, h: 20 }),
  layers("blend-if: light parts hidden", ground, {
    ...scene,
    blendIf: { channel: "gray", self: [0, 0, 120, 190], under: [0, 0, 255, 255] },
  }),
  layers("blend-if: over dark ground only", ground, {
    ...scene,
    blendIf: { channel: "red", self: [0, 0, 255, 255], under: [0, 0, 130, 220] },
  }),
];

/** An opaque ring on nothing. */
function ring(): string {
  const canvas = createCanvas(300, 300);
  const context = context2D(canvas);
  context.lineWidth = 60;
  context.arc(150, 150, 100, 0, 7);
  context.stroke();
  // The mask refers to the picture by the string the store returns, not by the canvas itself.
  return pictureStore.addCanvas(canvas);
}

export default [...kinds, ...blends, ...masks, ...clips, ...pictures] satisfies Sample[];
