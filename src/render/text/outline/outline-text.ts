import { patchRecord } from "../../../base/patch-record.ts";
import { moveGradient } from "../../../design/fill-gradient.ts";
import { layerRectPx, rectToPercent, rotatePoint } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { lookOnBox } from "../../../design/layer-look.ts";
import { maskInBox } from "../../../design/mask-refit.ts";
import type {
  AppearanceItem,
  Artboard,
  Design,
  Gradient,
  Layer,
  LayerPatch,
  Point,
  Rect,
} from "../../../design/records/index.ts";
import { normalizePathToBox } from "../../../design/vector-path.ts";
import { gradientEnds } from "../../gradient.ts";
import { decorationBars, highlightBars, scaledStroke, type TextBar } from "../draw.ts";
import { waitForFonts } from "../fonts/faces.ts";
import { fontUsesOf } from "../fonts/font-uses.ts";
import { layoutTextLayer, type ShownIn, shownText } from "../layout.ts";
import { fontPixels, middleRatio, rulerFor } from "../measure.ts";
import { lettersOnPath } from "../path-text.ts";
import { type RunStyle, runDrawSize } from "../run-style.ts";
import type { TextLayout } from "../text-layout.ts";
import { glyphCommandsToContours } from "./contours.ts";
import { loadStyle, type StyleFont } from "./load-font.ts";
import { type PathCommand, turnedCommands } from "./path-command.ts";

/** Letters of one style, as the layout has set them */
interface SetLetters {
  readonly text: string;
  readonly style: RunStyle;
  readonly size: number;
  readonly x: number;
  readonly y: number;
  readonly rightToLeft: boolean;
}

/**
 * The words of a text layer as shapes, in the very place where the page draws them: one layer, or a group with one for
 * each colour. The first of them has the text's id. `standIn` names the families whose letters were taken for those
 * that could not be had.
 */
export async function outlineText(
  layer: Layer,
  artboard: Artboard,
  design: Design,
): Promise<{ layers: readonly Layer[]; standIn: string | null }> {
  if (layer.kind !== "text") throw new Error("Only text can be turned into outlines.");
  if (layer.textPath) {
    throw new Error("Straighten the text (Text on a path → Straight) before converting it to outlines.");
  }
  const box = layerRectPx(artboard, layer);
  const { letters, layout, standIn } = await outlineLetters(layer, box, { design, now: Date.now() });
  const grounds = byColour(highlightBars(layout).map(barShape));
  const words = byColour([...letters, ...decorationBars(layout).map(barShape)]);
  const shape = (letters: OutlinedLetters, fields?: LayerPatch) =>
    outlineLayer(layer, artboard, letters, fields);
  const commands = words.flatMap((letters) => letters.commands);
  const whole = shape({ commands, color: words[0]?.color });
  const strokeWidth = 2 * (scaledStroke(layer, layout.scale)?.width ?? 0);
  const stroke = layer.textStroke?.color;
  const look = lookOnBox(layer, box, layerRectPx(artboard, whole));
  if (!grounds.length && words.length === 1) {
    // A text's stroke lies around its letters, beneath the fill.
    const lines = { position: "below", kind: "stroke", color: stroke, width: strokeWidth } as const;
    const appearance = stroke && strokeWidth ? [lines as AppearanceItem] : undefined;
    return { layers: [patchRecord(whole, { ...look, id: layer.id, appearance })], standIn };
  }
  const { name, x, y, w, h } = whole;
  const group = createLayer("group", { ...look, id: layer.id, name, x, y, w, h });
  const line = { name: "Stroke", fill: "none", fillGradient: undefined, stroke, strokeWidth };
  const parts = [
    ...grounds.map((ground) => shape(ground, { name: "Highlight" })),
    ...(stroke && strokeWidth ? [shape({ commands, color: undefined }, line)] : []),
    ...words.map((letters) => shape(letters, { name: letters.text?.trim().slice(0, 30) || "Line" })),
  ];
  return {
    layers: [group, ...parts.map((part, place) => ({ ...part, parent: group.id, z: place + 1 }))],
    standIn,
  };
}

const barShape = ({ x, y, w, h, color }: TextBar<string | undefined>): OutlinedLetters => ({
  color,
  commands: [
    { type: "M", x, y },
    { type: "L", x: x + w, y },
    { type: "L", x: x + w, y: y + h },
    { type: "L", x, y: y + h },
    { type: "Z" },
  ],
});

/** What has one colour becomes one shape. */
function byColour(shapes: readonly OutlinedLetters[]): OutlinedLetters[] {
  const colours = new Map<string | undefined, OutlinedLetters>();
  for (const { color, commands, text = "" } of shapes) {
    const same = colours.get(color);
    const all = [...(same?.commands ?? []), ...commands];
    colours.set(color, { color, commands: all, text: `${same?.text ?? ""}${text}` });
  }
  return [...colours.values()];
}

export interface OutlinedLetters {
  readonly text?: string;
  readonly commands: readonly PathCommand[];
  /** Absent: the layer's fill */
  readonly color: string | undefined;
}

/** The letters of a text as shapes in the pixels of its box, style after style as the layout has set them. */
export async function outlineLetters(
  layer: Layer,
  box: Pick<Rect, "w" | "h">,
  shownIn: ShownIn,
): Promise<{ letters: OutlinedLetters[]; layout: TextLayout; standIn: string | null }> {
  await waitForFonts(fontUsesOf(layer, shownIn));
  const layout = layoutTextLayer(layer, box.w, box.h, shownIn);
  const set = [
    ...(layout.dropCap ? [{ ...layout.dropCap, y: layout.dropCap.baseline }] : []),
    ...layout.lines.flatMap((line) =>
      line.segments.flatMap((segment) =>
        besideRareSpaces(layer, {
          ...segment,
          text: segment.drawn,
          y: line.baseline + segment.dy,
          size: segment.drawSize,
        }),
      ),
    ),
  ].filter(({ text }) => text.trim());
  const fonts = await fontsFor(set);
  const { kerning, ligatures } = layer.typography ?? {};
  const letters = set.map(({ text, style, size, x, y, rightToLeft }) => {
    const drawn = fontPixels(size);
    const commands = fonts.get(faceKey(style))!.font.commands(text, x, y, drawn, {
      kerning,
      ligatures,
      letterSpacing: style.spacing / drawn,
      caps: style.caps,
      rightToLeft,
    });
    return { text, commands, color: style.color };
  });
  const standIns = new Set([...fonts.values()].flatMap((font) => font.standIn ?? []));
  return { letters, layout, standIn: [...standIns].join(", ") || null };
}

/** The same for a text on a path: each letter turns about its own middle. */
export async function outlineLettersOnPath(
  layer: Layer,
  box: Pick<Rect, "w" | "h">,
  shownIn: ShownIn,
): Promise<OutlinedLetters[]> {
  await waitForFonts(fontUsesOf(layer, shownIn));
  const { style, letters } = lettersOnPath(layer, shownText(layer, shownIn), box.w, box.h);
  const shown = letters.filter(({ text }) => text.trim());
  const size = fontPixels(runDrawSize(style));
  const set = shown.map(({ text, x, y, rightToLeft }) => ({ text, style, size, x, y, rightToLeft }));
  const font = (await fontsFor(set)).get(faceKey(style))?.font;
  const { kerning, ligatures } = layer.typography ?? {};
  return shown.map(({ text, x, y, angle, rightToLeft }) => {
    const options = { kerning, ligatures, caps: style.caps, rightToLeft };
    const left = -font!.advanceWidth(text, size, options) / 2;
    const upright = font!.commands(text, left, middleRatio(style) * size, size, options);
    return { text, commands: turnedCommands(upright, { x, y }, angle), color: undefined };
  });
}

/**
 * Fonts have few of the spaces that there are, such as tabs and thin ones, and the page makes up for the others: what
 * stands beside one is put where the page has it.
 */
function besideRareSpaces(layer: Layer, letters: SetLetters & { readonly width: number }): SetLetters[] {
  const { text, style, x, width, rightToLeft } = letters;
  if (!/[^\S ]/.test(text)) return [letters];
  const { advance } = rulerFor(layer, style);
  return Array.from(text.matchAll(/[\S ]+/g), ({ 0: part, index }) => {
    const [before, upTo] = [text.slice(0, index), text.slice(0, index + part.length)];
    return { ...letters, text: part, x: rightToLeft ? x + width - advance(upTo) : x + advance(before) };
  });
}

const faceKey = ({ family, weight, style }: RunStyle): string => `${family}|${weight}|${style}`;

async function fontsFor(letters: readonly SetLetters[]): Promise<Map<string, StyleFont>> {
  const texts = new Map<string, { style: RunStyle; text: string }>();
  for (const { style, text } of letters) {
    const key = faceKey(style);
    const drawn = style.caps ? text + text.toUpperCase() : text;
    texts.set(key, { style, text: (texts.get(key)?.text ?? "") + drawn });
  }
  const loaded = [...texts].map(async ([key, { style, text }]) => {
    return [key, await loadStyle(style.family, style.weight, style.style === "italic", text)] as const;
  });
  return new Map(await Promise.all(loaded));
}

/** Letters of one colour as a path, without what acts on the text as a whole. */
function outlineLayer(
  layer: Layer,
  artboard: Artboard,
  { commands, color }: OutlinedLetters,
  fields?: LayerPatch,
): Layer {
  const box = layerRectPx(artboard, layer);
  const contours = glyphCommandsToContours(commands, box.w, box.h);
  if (!contours.length) throw new Error("There are no letters to outline.");
  const { path, box: bounds } = normalizePathToBox({ contours, fillRule: "nonzero" });
  const w = (bounds.w / 100) * box.w;
  const h = (bounds.h / 100) * box.h;
  // A flipped layer is mirrored about the middle of its old box.
  const across = ((bounds.x + bounds.w / 2) / 100 - 0.5) * box.w * (layer.flipX ? -1 : 1);
  const down = ((bounds.y + bounds.h / 2) / 100 - 0.5) * box.h * (layer.flipY ? -1 : 1);
  const centre = rotatePoint(
    { x: box.cx + across, y: box.cy + down },
    { x: box.cx, y: box.cy },
    box.rotation,
  );
  const { rotation, flipX, flipY, fillGradient, mask } = layer;
  return createLayer("vector", {
    ...{ rotation, flipX, flipY },
    name: `${(layer.name || layer.text || "Text").slice(0, 30)} (outlines)`,
    ...rectToPercent(artboard, { x: centre.x - w / 2, y: centre.y - h / 2, w, h }),
    path,
    fill: color || layer.color || "#ffffff",
    fillGradient: color ? undefined : fillGradient && gradientOnBounds(fillGradient, box, bounds),
    mask: mask && maskInBox(mask, { x: 0, y: 0, w: 100, h: 100 }, bounds),
    stroke: "none",
    strokeWidth: 0,
    lineJoin: "round",
    ...fields,
  });
}

/** The same colours in the same places, though the box now ends where the letters do. */
function gradientOnBounds(gradient: Gradient, box: Rect, bounds: Rect): Gradient {
  const ends = gradientEnds(gradient, box.w, box.h);
  const refit = (point: Point) => ({
    x: (100 * point.x - bounds.x) / bounds.w,
    y: (100 * point.y - bounds.y) / bounds.h,
  });
  return moveGradient({ ...gradient, ...ends }, refit);
}
