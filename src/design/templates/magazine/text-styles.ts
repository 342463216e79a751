/*
 * Finds the text layers of an issue that look alike and makes one named text style for each look
 * that occurs at least twice. A look is a string made from the font fields of a layer with
 * defaults filled in, and it serves as the key both for grouping here and for the later lookup by
 * the document builder. The style takes its fields from the same function as the key, so a layer
 * and its style agree on every field compared. Names are put together from the theme's font and
 * colours and from the size in points.
 */
import { newID } from "../../../base/id.ts";
import type { MagazineTheme } from "../../magazines.ts";
import type { Layer, TextStyle } from "../../records/index.ts";
import { inPoints } from "./pieces.ts";

/** The looks that several texts of an issue share, as text styles: a new font for the body is one change then. */
export function sharedStyles(layers: readonly Layer[], theme: MagazineTheme): ReadonlyMap<string, TextStyle> {
  // From a look to the texts that have it, in the order in which they are met.
  const sharing = new Map<string, Layer[]>();
  for (const layer of layers) {
    if (layer.kind !== "text") continue;
    const look = lookOf(layer);
    sharing.set(look, [...(sharing.get(look) ?? []), layer]);
  }
  // A look used once gets no style. For the others the first text can stand for the whole group,
  // since equal looks mean equal values in all the fields that a style takes over.
  const styles = [...sharing]
    .filter(([, texts]) => texts.length > 1)
    .map(([look, [first]]): [string, TextStyle] => [look, styleOf(first, theme)]);
  // Numeric comparison puts "Body 9" before "Body 10", which plain text order would not. A Map
  // keeps the order of insertion, so the sorting lasts for whoever reads its values. The key
  // remains the look, not the name: two looks that differ only in line height get the same name
  // and must stay apart.
  return new Map(styles.sort(([, a], [, b]) => a.name.localeCompare(b.name, "en", { numeric: true })));
}

/**
 * Equal strings mean equal looks. This relies on fieldsOf listing its fields in a fixed order,
 * since JSON.stringify writes them in that order.
 */
export const lookOf = (layer: Layer): string => JSON.stringify(fieldsOf(layer));

/**
 * The fields that decide whether two texts share a style. Defaults are filled in so that a layer
 * without a fontWeight and one with 400 count as the same. Alignment and box size are left out on
 * purpose of the comparison: a left-aligned and a right-aligned text can share a style. A field
 * added here takes part in the key and in the style at once.
 */
const fieldsOf = (layer: Layer) => ({
  fontFamily: layer.fontFamily ?? "Inter",
  fontSize: layer.fontSize ?? 48,
  fontWeight: layer.fontWeight ?? 400,
  fontStyle: layer.fontStyle ?? "normal",
  lineHeight: layer.lineHeight ?? 1.15,
  letterSpacing: layer.letterSpacing ?? 0,
  color: layer.color ?? "#2a222d",
  ...(layer.textTransform && { textTransform: layer.textTransform }),
});

/**
 * Names a style by role, size and what sets it apart. A text transform makes it a label, tested
 * before the font, so a label set in the display font is still a label. Bold is noted only for
 * body text, from 600 up, and "light" stands for any colour that is neither ink nor accent. For
 * example, a label of 31 pixels in the accent colour gives 31 × 1224 / 2550 = 14.88, rounded to 15
 * and halved to 7.5, hence "Label 7.5 accent".
 */
function styleOf(layer: Layer, { display, ink, accent }: MagazineTheme): TextStyle {
  const fields = fieldsOf(layer);
  const { fontFamily, fontSize, fontWeight, fontStyle, color, textTransform } = fields;
  const role = textTransform ? "Label" : fontFamily === display ? "Heading" : "Body";
  const name = [
    role,
    inPoints(fontSize),
    role === "Body" && fontWeight >= 600 && "bold",
    fontStyle === "italic" && "italic",
    color !== ink && (color === accent ? "accent" : "light"),
  ];
  // Parts that don't apply are false and drop out before joining, so plain body text in ink is
  // just "Body 10". The spread leaves out textTransform when the layer has none.
  return { id: newID(), name: name.filter(Boolean).join(" "), ...fields };
}
