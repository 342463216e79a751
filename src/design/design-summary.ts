import { isBrushOrigin, originsOf, seenArtboards } from "./art-origins.ts";
import { layersOnPage } from "./joined-pages.ts";
import { licenceFor } from "./licences.ts";
import { findLayers, withDescendants } from "./operations/find.ts";
import type { AssetOrigin, Design, Layer, LicenceCode, ShapeKind } from "./records/index.ts";

/** Every distinct colour of the design, in the order met. */
export function designPalette(design: Pick<Design, "artboards">): string[] {
  const colours = new Set<string>();
  for (const artboard of design.artboards) {
    colours.add(artboard.background);
    if (artboard.gradient) colours.add(artboard.backgroundAlt);
    for (const layer of artboard.layers) {
      // Between the ends of a blend lie dozens of shades that nobody chose.
      if (layer.blendStep) continue;
      const used = [
        layer.color,
        layer.background,
        layer.borderColor,
        layer.stroke,
        layer.fill,
        layer.textStroke?.color,
        ...(layer.fillGradient?.stops ?? []).map((stop) => stop.color),
      ];
      for (const colour of used) {
        if (typeof colour === "string" && colour.startsWith("#")) colours.add(colour.toLowerCase());
      }
    }
  }
  return [...colours];
}

export interface CreditLine {
  /** An asset's id, or "brush:" and the shared brush's id */
  readonly id: string;
  readonly text: string;
  readonly url?: string;
  readonly licence?: LicenceCode;
}

/** Who must be named when these artboards (all when none are given), or single layers of others, are published. */
export function designCredits(
  design: Pick<Design, "artboards" | "assets">,
  boardIDs?: readonly string[],
  layerIDs: readonly string[] = [],
): CreditLine[] {
  const artboards = seenArtboards(design.artboards);
  const layers = artboards.flatMap((board) =>
    !boardIDs || boardIDs.includes(board.id)
      ? layersOnPage(board, artboards)
      : findLayers(board.layers, withDescendants(board.layers, layerIDs)),
  );
  // Brushes come after pictures.
  const origins = originsOf(design, layers);
  const lines = [...origins.filter((one) => !isBrushOrigin(one)), ...origins.filter(isBrushOrigin)].flatMap(
    (origin) => creditOf(origin) ?? [],
  );
  // A picture that came in from another design may have an id of its own.
  return [...new Map(lines.toReversed().map((line) => [line.text + line.url, line])).values()].toReversed();
}

function creditOf(origin: AssetOrigin): CreditLine | null {
  const { id, provider, name, sourceURL: url } = origin;
  if (provider === "pexels")
    return { id, text: `Photo by ${origin.photographer || "a Pexels photographer"} on Pexels`, url };
  const licence = licenceFor(origin.licence);
  if (!licence.credit) return null;
  const creator = origin.creatorHandle ? `@${origin.creatorHandle}` : origin.creator || "a Vemble artist";
  const work = isBrushOrigin(origin) ? `Brush “${name}”` : `“${name || "Art"}”`;
  return { id, text: `${work} by ${creator} · ${licence.name}`, url, licence: licence.code };
}

const shapeNames: Readonly<Record<ShapeKind, string>> = {
  rect: "Rectangle",
  ellipse: "Ellipse",
  polygon: "Polygon",
  star: "Star",
  heart: "Heart",
  arrow: "Arrow",
  bubble: "Speech bubble",
  line: "Line",
};

/** A shape without a kind is a rectangle, or an ellipse when it is fully rounded. */
export const shapeKindOf = (layer: Pick<Layer, "shape" | "radius">): ShapeKind =>
  layer.shape || ((layer.radius ?? 0) >= 100 ? "ellipse" : "rect");

/** What texts are called until somebody names them: their first words say more. */
const usualTextNames: ReadonlySet<string> = new Set(["Text", "Pasted text"]);

/** The layer's name in lists and in the history. */
export function layerDisplayName(layer: Layer, assets?: Design["assets"]): string {
  if (layer.name && !(layer.kind === "text" && usualTextNames.has(layer.name))) return layer.name;
  switch (layer.kind) {
    case "text":
      return (layer.text ?? "").trim().split(/\r?\n/)[0].slice(0, 40) || "Text";
    case "image":
      return assets?.[layer.assetID ?? ""]?.metadata?.name || "Picture";
    case "group":
      return "Group";
    case "adjust":
      return "Adjustments";
    case "brush":
      return "Brush stroke";
    case "vector":
      return "Path";
    default:
      return Object.hasOwn(shapeNames, shapeKindOf(layer)) ? shapeNames[shapeKindOf(layer)] : "Shape";
  }
}

/** For the user, when a picture of the design was made in which these layers aren't as they should be */
export function troubleText(design: Pick<Design, "artboards">, layerIDs: ReadonlySet<string>): string {
  const layers = design.artboards.flatMap((artboard) => artboard.layers);
  const names = [...layerIDs].map((id) => layers.find((layer) => layer.id === id)?.name || "a layer");
  const shown = names.slice(0, 2).map((name) => (name === "a layer" ? name : `“${name}”`));
  const more = names.length > 2 ? ` and ${names.length - 2} more` : "";
  return `Check ${shown.join(", ")}${more}: not everything could be drawn.`;
}
