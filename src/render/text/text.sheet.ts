import type { Sample } from "../../../tests/sheet/sample.ts";
import type { Layer, TextRun } from "../../design/records/index.ts";
import { canvasGradient } from "../gradient.ts";
import { caretAt, selectionBars } from "./caret.ts";
import { drawTextLayer } from "./draw.ts";
import { fontFamilyNames } from "./fonts/catalogue.ts";
import { waitForFonts } from "./fonts/faces.ts";
import { layoutTextLayer, measureTextLayer } from "./layout.ts";

const ink = "#1d1a22";
const base: Layer = {
  id: "sample",
  kind: "text",
  x: 0,
  y: 0,
  w: 100,
  h: 100,
  rotation: 0,
  opacity: 1,
  locked: false,
  z: 0,
  color: ink,
  textSizing: "fixed",
};

const story =
  "The keeper had not spoken to a living soul since the first snow, and the lamp, which asked for nothing but oil and patience, had become his only company. At night he read to it aloud.\nOn the ninth of January a boat came in under no sail at all. Its only passenger was a child with a letter in her coat.";

interface Place {
  readonly width?: number;
  readonly height?: number;
  /** Offsets of a selection to show */
  readonly selected?: readonly [number, number];
}

function sample(name: string, fields: Partial<Layer>, place: Place = {}): Sample {
  const { width = 440, height, selected } = place;
  return {
    name,
    width: width + 40,
    height: (height ?? 0) + 40,
    async draw(canvas) {
      const runs = fields.runs;
      const layer = { ...base, ...fields, ...(runs && { text: runs.map((run) => run.text).join("") }) };
      const text = layer.text;
      const cap = layer.dropCap ? [{ ...layer, ...layer.dropCap, text }] : [];
      await waitForFonts([layer, ...(runs ?? []).map((run) => ({ ...layer, ...run })), ...cap]);
      const tall = height ?? measureTextLayer(layer, width).height;
      if (height === undefined) canvas.height = Math.ceil(tall) + 40;
      const context = canvas.getContext("2d")!;
      context.fillStyle = "#fffdf8";
      context.fillRect(0, 0, canvas.width, canvas.height);
      context.translate(20, 20);
      context.strokeStyle = "#e2d8f7";
      context.strokeRect(0, 0, width, tall);
      const layout = layoutTextLayer(layer, width, tall);
      if (selected) {
        context.fillStyle = "#cfe3ff";
        for (const bar of selectionBars(layer, layout, ...selected))
          context.fillRect(bar.x, bar.y, bar.w, bar.h);
      }
      const fill = layer.fillGradient && canvasGradient(context, layer.fillGradient, 0, 0, width, tall);
      drawTextLayer(context, layer, { width, height: tall, fill: fill || undefined });
      if (selected) {
        const caret = caretAt(layer, layout, selected[1]);
        context.fillStyle = "#d6246e";
        context.fillRect(caret.x - 1, caret.top, 2, caret.height);
      }
    },
  };
}

const families: Sample = {
  name: "families",
  width: 1420,
  height: 14 * 58 + 20,
  async draw(canvas) {
    await waitForFonts(fontFamilyNames.map((fontFamily) => ({ fontFamily, text: `${fontFamily} Łódź` })));
    const context = canvas.getContext("2d")!;
    context.fillStyle = "#fffdf8";
    context.fillRect(0, 0, canvas.width, canvas.height);
    fontFamilyNames.forEach((fontFamily, index) => {
      context.setTransform(1, 0, 0, 1, 16 + 475 * Math.floor(index / 14), 12 + 58 * (index % 14));
      const layer = { ...base, fontFamily, fontSize: 34, text: `${fontFamily} Łódź` };
      drawTextLayer(context, layer, { width: 600, height: 60 });
    });
  },
};

const styled: TextRun[] = [
  { text: "The " },
  { text: "Salt", fontWeight: 700, color: "#b3261e" },
  { text: " Road, a ", underline: true },
  { text: "novel", fontStyle: "italic", underline: true },
  { text: " in three parts. H" },
  { text: "2", shift: "sub" },
  { text: "O and E=mc" },
  { text: "2", shift: "super" },
  { text: ", " },
  { text: "marked in yellow", highlight: "#fff176" },
  { text: ", " },
  { text: "struck out", strike: true },
  { text: " and " },
  { text: "Small Capitals", caps: "small" },
  { text: "." },
];
const title = { fontFamily: "Playfair Display", fontWeight: 700, fontSize: 58 } as const;
const gradient = {
  type: "linear",
  angle: 90,
  stops: [
    { offset: 0, color: "#b3261e" },
    { offset: 1, color: "#3a2fbf" },
  ],
} as const;

export default [
  families,
  sample("plain", { text: story, fontFamily: "Lora", fontSize: 20 }),
  sample("styled runs", { runs: styled, fontFamily: "Lora", fontSize: 26 }),
  sample("drop cap", {
    text: story,
    fontFamily: "EB Garamond",
    fontSize: 22,
    dropCap: { lines: 3, fontFamily: "Cinzel Decorative", fontWeight: 700, color: "#8c5a14" },
    firstIndent: 24,
    textAlign: "justify",
  }),
  sample(
    "columns",
    { text: story, fontFamily: "Spectral", fontSize: 17, columns: 3, firstIndent: 16 },
    { width: 640 },
  ),
  sample("centred", { ...title, text: "The Quiet\nLighthouse", textAlign: "center" }),
  sample("centred, automatic width, one word styled", {
    ...title,
    runs: [{ text: "The " }, { text: "Quiet", color: "#b3261e" }, { text: "\nLighthouse" }],
    textAlign: "center",
    textSizing: "auto",
  }),
  sample("letter spacing", {
    text: "AVATAR WAVES\nOFFICE",
    fontFamily: "Cinzel",
    fontSize: 36,
    letterSpacing: 12,
    textAlign: "center",
  }),
  sample("lockup", { text: "The girl who fell into the sea and lived", ...title, textFit: "lockup" }),
  sample(
    "fill",
    {
      text: "Every word grows until the box is full",
      ...title,
      textFit: "fill",
      textStroke: { color: "#f0b429", width: 3 },
    },
    { height: 240 },
  ),
  sample("smart typography", {
    text: '"\'Tis late," she said -- "and 1/2 past ten..."',
    fontFamily: "Crimson Pro",
    fontSize: 30,
    typography: { smartQuotes: true, fractions: true },
  }),
  ...(["arc", "circle", "wave"] as const).map((mode) =>
    sample(
      mode,
      {
        text: "Once upon a midnight dreary",
        ...title,
        fontSize: 30,
        textPath: { mode, amount: 50 },
        fillGradient: gradient,
      },
      { height: 260, width: 340 },
    ),
  ),
  sample("Hebrew with English, justified", {
    runs: [
      { text: "ספר חדש על " },
      { text: "הים", color: "#b3261e" },
      { text: " (The Sea, 2026) יוצא לאור השנה בעברית, והוא מספר על ילדה אחת." },
    ],
    fontFamily: "Arial",
    fontSize: 26,
    textAlign: "justify",
  }),
  sample("Arabic", { text: "كتاب البحر، الطبعة 2", fontFamily: "Inter", fontSize: 36, textAlign: "right" }),
  sample(
    "selection",
    { text: story, fontFamily: "Lora", fontSize: 20, dropCap: { lines: 2 } },
    { selected: [0, 214] },
  ),
  sample(
    "selection in columns",
    { text: story, fontFamily: "Lora", fontSize: 16, columns: 2, textAlign: "justify" },
    { selected: [60, 240] },
  ),
  sample(
    "selection in mixed directions",
    { text: "abc שלום עולם def", fontFamily: "Arial", fontSize: 36 },
    { selected: [2, 8] },
  ),
] satisfies Sample[];
