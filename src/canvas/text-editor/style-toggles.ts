import type { TextRunStyle } from "../../design/records/index.ts";
import { type RunStylePatch, runStyleAt, runsWithin } from "../../design/text/runs.ts";
import type { EditedText, TextSelection } from "./text-session.ts";

export const selectedStyle = ({ runs }: EditedText, { anchor, focus }: TextSelection): TextRunStyle =>
  runStyleAt(runs, Math.min(anchor, focus), Math.max(anchor, focus));

/** What the first of the selected words has, and whether all others have the same; `usual`: what their layer gives them */
export function firstOf<Key extends keyof TextRunStyle>(
  { runs }: Pick<EditedText, "runs">,
  { anchor, focus }: TextSelection,
  key: Key,
  usual: NonNullable<TextRunStyle[Key]>,
): { value: NonNullable<TextRunStyle[Key]>; mixed: boolean } {
  const words = runsWithin(runs, Math.min(anchor, focus), Math.max(anchor, focus));
  const [value = usual, ...others] = words.map((run) => run[key] ?? usual);
  return { value, mixed: others.some((other) => other !== value) };
}

export const isBold = ({ layer }: EditedText, { fontWeight }: TextRunStyle): boolean =>
  (fontWeight ?? layer.fontWeight ?? 400) >= 600;

export const isItalic = ({ layer }: EditedText, { fontStyle }: TextRunStyle): boolean =>
  (fontStyle ?? layer.fontStyle) === "italic";

export const isUnderlined = ({ layer }: EditedText, { underline }: TextRunStyle): boolean =>
  underline ?? layer.textDecoration === "underline";

type Toggle = (text: EditedText, selection: TextSelection) => RunStylePatch;

/** Words that become like their layer again follow it from then on. */
export const toggleBold: Toggle = (text, selection) => {
  if (!isBold(text, selectedStyle(text, selection))) return { fontWeight: 700 };
  return { fontWeight: isBold(text, {}) ? 400 : undefined };
};

export const toggleItalic: Toggle = (text, selection) => {
  if (!isItalic(text, selectedStyle(text, selection))) return { fontStyle: "italic" };
  return { fontStyle: isItalic(text, {}) ? "normal" : undefined };
};

export const toggleUnderline: Toggle = (text, selection) => {
  const wanted = !isUnderlined(text, selectedStyle(text, selection));
  return { underline: wanted === isUnderlined(text, {}) ? undefined : wanted };
};

/** With Ctrl or Cmd */
export const styleKeys: Readonly<Record<string, Toggle>> = {
  b: toggleBold,
  i: toggleItalic,
  u: toggleUnderline,
};
