import { foreignText } from "../../../design/text/foreign-text.ts";
import { directionLevels, visualOrder } from "../../../render/text/bidi.ts";
import { fontForStyle, loadFont } from "../../../render/text/outline/load-font.ts";
import type { OutlineFont } from "../../../render/text/outline/outline-font.ts";
import type { PathCommand } from "../../../render/text/outline/path-command.ts";
import type { Title3DFont, Title3DSpec } from "../../model/records/contents.ts";

const faces: { readonly [font in Title3DFont]: readonly [family: string, weight: number] } = {
  display: ["Inter", 800],
  serif: ["Playfair Display", 800],
  rounded: ["Fredoka", 600],
  impact: ["Bebas Neue", 400],
};

/** Between letters, in sizes: their edges grow towards each other. */
const letterSpacing = 0.05;

/** Lines of a title as shapes, in sizes, y pointing down from the baseline */
export type TitleOutlines = readonly (readonly PathCommand[])[];

type Lettering = Pick<Title3DSpec, "font" | "text">;

const mostOutlines = 400;
const outlines = new Map<string, TitleOutlines>();

const keyOf = ({ font, text }: Lettering): string => `${font}|${text}`;

/** Null before `loadOutlines` has been there. */
export const outlinesOf = (title: Lettering): TitleOutlines | null => outlines.get(keyOf(title)) ?? null;

export async function loadOutlines(title: Lettering): Promise<void> {
  const key = keyOf(title);
  if (outlines.has(key)) return;
  const lines = foreignText(title.text)
    .split("\n")
    .filter((line) => line.trim());
  const font = await fontWithLetters(title.font, lines.join(""));
  outlines.set(
    key,
    lines.map((line) => outlineLine(font, line)),
  );
  if (outlines.size > mostOutlines) outlines.delete(outlines.keys().next().value!);
}

async function fontWithLetters(font: Title3DFont, text: string): Promise<OutlineFont> {
  const [family, weight] = faces[font] ?? faces.display;
  try {
    return await fontForStyle(family, weight, false, text);
  } catch {
    // A letter that no font has is left out, not the title.
    return loadFont(family, weight, false, text);
  }
}

/** Sets stretches that run from right to left in their place. */
function outlineLine(font: OutlineFont, line: string): PathCommand[] {
  const missing = new Set(font.missing(line));
  const direction = directionLevels(line);
  const runs: { level: number; text: string }[] = [];
  for (let at = 0; at < line.length; at += 1) {
    const level = direction?.levels[at] ?? 0;
    const last = runs.at(-1);
    if (last?.level === level) last.text += line[at];
    else runs.push({ level, text: line[at] });
  }
  let pen = 0;
  return visualOrder(runs).flatMap(({ level, text }) => {
    // Fonts have a box where they lack a space.
    const shown = Array.from(text, (letter) =>
      missing.has(letter) || /\s/.test(letter) ? " " : letter,
    ).join("");
    const options = { rightToLeft: level % 2 === 1, letterSpacing };
    const commands = font.commands(shown, pen, 0, 1, options);
    pen += font.advanceWidth(shown, 1, options) + letterSpacing;
    return commands;
  });
}
