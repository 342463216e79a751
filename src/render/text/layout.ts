import type { Design, Layer } from "../../design/records/index.ts";
import { boundText } from "../../design/text/bound-text.ts";
import { fitToBox } from "./fill-fit.ts";
import { layoutFlow } from "./flow.ts";
import { familiesOf } from "./fonts/css-font.ts";
import { onFontsChanged } from "./fonts/font-changes.ts";
import { layoutLockup } from "./lockup.ts";
import { isRichText } from "./rich-text.ts";
import type { TextLayout } from "./text-layout.ts";

/** A text bound to a book shows what the design holds of it; without a design it shows its own words. */
export interface ShownIn {
  readonly design?: Design | undefined;
  /** Milliseconds; countdowns read it */
  readonly now?: number | undefined;
}

/** What a layout depends on besides the text and the box. */
const layoutKeys = [
  "runs",
  "fontFamily",
  "fontSize",
  "fontWeight",
  "fontStyle",
  "lineHeight",
  "letterSpacing",
  "paragraphSpacing",
  "firstIndent",
  "columns",
  "columnGap",
  "dropCap",
  "textAlign",
  "textSizing",
  "textFit",
  "textTransform",
  "textDecoration",
  "typography",
] as const satisfies readonly (keyof Layer)[];

interface Kept {
  readonly layout: TextLayout;
  /** The families that it is set in */
  readonly set: readonly string[];
}

/** Layouts used lately, and those before them; a page of many texts must not push out its own. */
const mostLayouts = 2000;
let layouts = new Map<string, Kept>();
let older = new Map<string, Kept>();

onFontsChanged((families) => {
  for (const kept of [layouts, older])
    for (const [key, { set }] of kept) if (set.some((family) => families.has(family))) kept.delete(key);
});

/**
 * The layer's words in its box: the same for the board, for files and for outlines. Only text that fills its box
 * reads the height; without one it keeps its own sizes.
 */
export function layoutTextLayer(
  layer: Layer,
  width: number,
  height?: number,
  shownIn: ShownIn = {},
): TextLayout {
  const text = shownText(layer, shownIn);
  const box = Math.max(1, width);
  const room = layer.textFit === "fill" ? height : undefined;
  const key = JSON.stringify([text, box, room, !layer.bind, ...layoutKeys.map((name) => layer[name])]);
  let kept = layouts.get(key);
  if (kept) return kept.layout;
  kept = older.get(key) ?? { layout: makeLayout(layer, text, box, room), set: familiesOf(layer) };
  if (layouts.size >= mostLayouts) {
    older = layouts;
    layouts = new Map();
  }
  layouts.set(key, kept);
  return kept.layout;
}

export const shownText = (layer: Layer, { design, now }: ShownIn): string =>
  design ? boundText(layer, design, now) : (layer.text ?? "");

function makeLayout(layer: Layer, text: string, width: number, height: number | undefined): TextLayout {
  if (layer.bind || !isRichText(layer)) return layoutFlow(layer, text, width, true);
  const fit = layer.textSizing === "auto" ? undefined : layer.textFit;
  if (fit === "lockup") return layoutLockup(layer, text, width);
  if (fit === "fill" && height !== undefined) return fitToBox(layer, text, width, height);
  return layoutFlow(layer, text, width);
}

/** The size that a text takes at a box width, and its number of lines. */
export function measureTextLayer(
  layer: Layer,
  width: number,
  design?: Design,
): { width: number; height: number; lines: number } {
  const layout = layoutTextLayer(layer, width, undefined, { design });
  return { width: layout.width, height: layout.height, lines: layout.lines.length };
}
