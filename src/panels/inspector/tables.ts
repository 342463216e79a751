import { patchRecord } from "../../base/patch-record.ts";
import { updateArtboard } from "../../design/document.ts";
import { hasActiveEffects } from "../../design/layer-effects.ts";
import type {
  Artboard,
  Design,
  Layer,
  LayerKind,
  LayerPatch,
  ShapeKind,
} from "../../design/records/index.ts";

/** The icon is named like the kind. */
export const shapeKindOptions: readonly { readonly id: ShapeKind; readonly label: string }[] = [
  { id: "rect", label: "Rectangle" },
  { id: "ellipse", label: "Ellipse" },
  { id: "polygon", label: "Polygon" },
  { id: "star", label: "Star" },
  { id: "heart", label: "Heart" },
  { id: "arrow", label: "Arrow" },
  { id: "bubble", label: "Bubble" },
  { id: "line", label: "Line" },
];

export function shapeKindPatch(layer: Pick<Layer, "sides">, shape: ShapeKind): LayerPatch {
  const usual = { polygon: 6, star: 5 }[shape as string];
  return usual ? { shape, sides: layer.sides ?? usual } : { shape };
}

interface BookFieldBinding {
  /** Empty: not linked */
  readonly id: string;
  readonly label: string;
  readonly kinds: readonly LayerKind[];
}

const bookFieldBindings: readonly BookFieldBinding[] = [
  { id: "", label: "Not linked", kinds: ["text", "image"] },
  { id: "title", label: "Book title", kinds: ["text"] },
  { id: "author", label: "Author", kinds: ["text"] },
  { id: "series", label: "Series", kinds: ["text"] },
  { id: "genre", label: "Genre", kinds: ["text"] },
  { id: "pages", label: "Page count", kinds: ["text"] },
  { id: "rating", label: "Star rating", kinds: ["text"] },
  { id: "quote", label: "Saved quote", kinds: ["text"] },
  { id: "countdown", label: "Countdown to a date", kinds: ["text"] },
  { id: "release", label: "Release date", kinds: ["text"] },
  { id: "cover", label: "Book cover", kinds: ["image"] },
];

/** What a layer of this kind can show of a book */
export const bookFieldsFor = (kind: LayerKind): readonly BookFieldBinding[] =>
  bookFieldBindings.filter((binding) => binding.kinds.includes(kind));

export const bookFieldPatch = (layer: Pick<Layer, "bind">, field: string): LayerPatch => ({
  bind: field ? { bookID: "", ...layer.bind, field } : undefined,
});

export type DashStyle = "solid" | "dash" | "dot";

export const dashStyles: readonly { readonly value: DashStyle; readonly label: string }[] = [
  { value: "solid", label: "Solid" },
  { value: "dash", label: "Dashed" },
  { value: "dot", label: "Dotted" },
];

export function dashStyleOf(dash: readonly number[] | undefined): DashStyle {
  if (!dash?.length) return "solid";
  return dash[0] === 0.5 ? "dot" : "dash";
}

/**
 * Lengths in quarters of the line's width. Round ends reach into the gaps, those of a shape's outline twice as far,
 * since half of it is cut off: its dashes are straight, and its dots stand further apart. A path keeps its own ends.
 */
export function dashPatch(kind: LayerKind, style: DashStyle): LayerPatch {
  if (style === "solid") return { dash: undefined };
  if (kind !== "shape") return { dash: style === "dot" ? [0.5, 8] : [6, 8] };
  return style === "dot" ? { dash: [0.5, 12], lineCap: "round" } : { dash: [6, 4], lineCap: "butt" };
}

export const selectionHasEffects = (layers: readonly Layer[]): boolean => layers.some(hasActiveEffects);

/** The design with the patch laid over one artboard, its mirror fields in step. */
export const patchArtboard = (design: Design, id: string, patch: Partial<Artboard>): Design =>
  updateArtboard(design, id, (artboard) => patchRecord(artboard, patch));
