import type { Layer, TextRun, TextRunStyle } from "../../design/records/index.ts";
import { foreignText } from "../../design/text/foreign-text.ts";
import { mergeRuns, runStyleOf } from "../../design/text/runs.ts";

/** The words that were copied last, with all that they looked like: other programs know less of it. */
let copied: { readonly text: string; readonly runs: readonly TextRun[] } | null = null;

/** Puts words of a text on the clipboard, for other programs as formatted text. */
export function writeWords(data: DataTransfer, layer: Layer, runs: readonly TextRun[]): void {
  const dressed = runs.map((run) => ({ ...looksOf(layer), ...run }));
  const text = runs.map((run) => run.text).join("");
  copied = { text: foreignText(text), runs: dressed };
  data.setData("text/plain", text);
  data.setData("text/html", toHtml(dressed));
}

/** What words of the layer look like without a style of their own */
function looksOf(layer: Layer): TextRunStyle {
  const { fontFamily, fontWeight, fontStyle, fontSize, color, letterSpacing, fillGradient } = layer;
  return runStyleOf({
    fontFamily: fontFamily ?? "Inter",
    fontWeight: fontWeight ?? 400,
    fontStyle: fontStyle ?? "normal",
    fontSize: fontSize ?? 48,
    letterSpacing: letterSpacing ?? 0,
    // The outline that hollow words show instead belongs to their text.
    color: fillGradient || color === "none" ? undefined : color,
    underline: layer.textDecoration === "underline",
  });
}

/** Sizes and colours are those of a page: in a letter white words would be lost. */
function toHtml(runs: readonly TextRun[]): string {
  const root = document.implementation.createHTMLDocument("").body;
  for (const run of runs) {
    const words = root.appendChild(root.ownerDocument.createElement("span"));
    words.textContent = run.text;
    const { style } = words;
    style.whiteSpace = "pre-wrap";
    style.fontFamily = JSON.stringify(run.fontFamily);
    style.fontWeight = String(run.fontWeight);
    style.fontStyle = run.fontStyle ?? "normal";
    const lines = [run.underline && "underline", run.strike && "line-through"].filter(Boolean);
    if (lines.length) style.textDecoration = lines.join(" ");
    if (run.shift) style.verticalAlign = run.shift;
  }
  return root.innerHTML;
}

/**
 * Pasted words as they are to stand in the layer. Those of the studio keep their looks; of others come bold, italics,
 * lines and raised or lowered letters, while `here` gives the rest.
 */
export function readWords(
  { text, html }: { readonly text: string; readonly html: string },
  layer: Layer,
  here: TextRunStyle,
): readonly TextRun[] {
  const words = foreignText(text);
  if (!html) return [{ ...here, text: words }];
  if (copied?.text !== words) return dressed(words, lettersOf(html), here);
  // What the layer looks like anyway goes on following it.
  const usual = looksOf(layer);
  return copied.runs.map((run) => {
    const own = Object.entries(runStyleOf(run)).filter(
      ([key, value]) => value !== (usual[key as keyof TextRunStyle] ?? (value === false ? false : undefined)),
    );
    return { ...Object.fromEntries(own), text: run.text };
  });
}

interface Letter {
  readonly letter: string;
  readonly style: TextRunStyle;
}

/** How far the two forms of a copy may differ from each other, such as by the marks of a list */
const reach = 12;

/** The plain form has the lines and spaces as they were seen; the looks of its letters come from the other one. */
function dressed(text: string, letters: readonly Letter[], here: TextRunStyle): readonly TextRun[] {
  let next = 0;
  let style: TextRunStyle = {};
  const runs = text.split("").map((letter): TextRun => {
    if (letter.trim()) {
      const found = letters.slice(next, next + reach).findIndex((other) => other.letter === letter);
      if (found >= 0) {
        next += found + 1;
        style = letters[next - 1]!.style;
      }
    } else if (!sameLook(style, letters[next]?.style)) style = {};
    return { ...here, ...style, text: letter };
  });
  return mergeRuns(runs);
}

const sameLook = (a: TextRunStyle, b: TextRunStyle = {}) => JSON.stringify(a) === JSON.stringify(b);

/** All letters but white space, in order. Nothing in the text is run or loaded. */
function lettersOf(html: string): Letter[] {
  const letters: Letter[] = [];
  const walk = (node: Node, style: TextRunStyle) => {
    if (node instanceof Text)
      for (const letter of foreignText(node.data).replace(/\s/g, "").split(""))
        letters.push({ letter, style });
    else if (!(node instanceof Element) || !/^(script|style|title|template)$/i.test(node.tagName))
      for (const child of node.childNodes)
        walk(child, child instanceof HTMLElement ? within(child, style) : style);
  };
  walk(new DOMParser().parseFromString(html, "text/html").body, {});
  return letters;
}

const tags: Readonly<Record<string, TextRunStyle>> = {
  B: { fontWeight: 700 },
  STRONG: { fontWeight: 700 },
  I: { fontStyle: "italic" },
  EM: { fontStyle: "italic" },
  U: { underline: true },
  S: { strike: true },
  DEL: { strike: true },
  STRIKE: { strike: true },
  SUP: { shift: "super" },
  SUB: { shift: "sub" },
};

function within({ tagName, style }: HTMLElement, outer: TextRunStyle): TextRunStyle {
  const { fontWeight, fontStyle, verticalAlign } = style;
  const lines = `${style.textDecorationLine} ${style.textDecoration}`;
  const bold = fontWeight === "bold" || fontWeight === "bolder" || Number(fontWeight) >= 600;
  return runStyleOf({
    ...outer,
    ...tags[tagName],
    ...(fontWeight && { fontWeight: bold ? 700 : undefined }),
    ...(fontStyle && { fontStyle: /italic|oblique/.test(fontStyle) ? "italic" : undefined }),
    ...(lines.includes("underline") && { underline: true }),
    ...(lines.includes("line-through") && { strike: true }),
    ...(/^(super|sub)$/.test(verticalAlign) && { shift: verticalAlign as "super" | "sub" }),
  });
}
