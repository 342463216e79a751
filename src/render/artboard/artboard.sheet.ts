import type { Sample } from "../../../tests/sheet/sample.ts";
import { blendModeGroups } from "../../design/blend-modes.ts";
import type { Layer } from "../../design/records/index.ts";
import { layersSample } from "./sample-sheet.ts";

const layers = (name: string, ...list: Partial<Layer>[]): Sample => layersSample(name, list);

const ramp = {
  type: "linear",
  angle: 90,
  stops: [
    { offset: 0, color: "#6f2d72" },
    { offset: 1, color: "#f6b36a" },
  ],
} as const;
const ground: Partial<Layer> = { x: 0, y: 0, w: 100, h: 100, fillGradient: ramp };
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
const strokePoints = Array.from({ length: 30 }, (_, i) => ({
  x: (i / 29) * 100,
  y: 50 + 35 * Math.sin(i / 4),
  pressure: 0.2 + 0.7 * Math.sin((i / 29) * Math.PI),
}));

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

export default [...kinds, ...blends] satisfies Sample[];
