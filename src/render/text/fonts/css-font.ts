import type { Layer } from "../../../design/records/index.ts";
import { catalogueEntry, emojiFamily } from "./catalogue.ts";
import { fontGeneration } from "./font-changes.ts";

export interface FontStyle {
  readonly fontFamily?: string | undefined;
  readonly fontWeight?: number | undefined;
  readonly fontStyle?: string | undefined;
}

/** The font as a canvas or a style property takes it. Families of opened files are outside text. */
export function cssFont(style: FontStyle, size: number): string {
  const family = cleanFamily(style.fontFamily) || "Inter";
  const generic = catalogueEntry(family)?.category === "Serif" ? "serif" : "sans-serif";
  const slant = style.fontStyle === "italic" ? "italic " : "";
  return `${slant}${style.fontWeight || 400} ${Math.max(1, size)}px "${family}", ${facesNow()}"${emojiFamily}", ${generic}`;
}

/**
 * A worker goes on drawing what it had for a list of families when it first met it, also when the face has come since.
 * With a name of our own in it, the list is another one after each arrival.
 */
const facesNow = (): string => (globalThis.document ? "" : `"faces ${fontGeneration()}", `);

/** Without what would end the quoted name: quotes, backslashes and line breaks. */
export const cleanFamily = (family: string | undefined): string =>
  (family ?? "").replace(/["\\\n\r\f]/g, "").trim();

/** Every family that a text layer is set in, named as its faces are */
export const familiesOf = ({ fontFamily, runs = [], dropCap }: Layer): string[] => [
  cleanFamily(fontFamily) || "Inter",
  ...[...runs, dropCap].flatMap((style) => cleanFamily(style?.fontFamily) || []),
];
