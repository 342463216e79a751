import { mixHexColours } from "../../base/colour.ts";
import type { LayerPatch } from "../records/index.ts";
import { authorContent } from "./contents/author.ts";
import type { TemplateContents, Tones } from "./contents/content.ts";
import { postContent } from "./contents/posts.ts";
import { readerContent } from "./contents/reader.ts";
import { penFor } from "./pen.ts";
import type { TemplateEntry } from "./template-catalog.ts";
import type { LayerSpec } from "./template-layouts.ts";

const contents: TemplateContents = {
  ...postContent,
  ...readerContent,
  ...authorContent,
};

/** Where a drawn sample lies: its name is a drawing and its width in percent of its height. */
export const artAddress = (name: string): string => `/vemble-art/templates/${name}.webp`;

export const artNameOf = (address: string): string | undefined =>
  /^\/vemble-art\/templates\/([a-z0-9-]+)\.webp$/.exec(address)?.[1];

/** The layout's layers with the template's own words and pictures, between what is drawn below and above them. */
export function withContent(
  layout: readonly LayerSpec[],
  { id, accent, paper }: TemplateEntry,
  page: { readonly width: number; readonly height: number },
): LayerSpec[] {
  const { words = {}, pictures = {}, behind, over } = contents[id] ?? {};
  const pen = penFor(page);
  const tones: Tones = { accent, paper, tint: (share) => mixHexColours(paper, accent, share) };
  const below = behind?.(pen, tones) ?? [];
  const above = over?.(pen, tones) ?? [];
  const own = (spec: LayerSpec): LayerPatch => {
    if (spec.name in pictures) return { src: artAddress(pictures[spec.name]) };
    return spec.name in words ? { text: words[spec.name] } : {};
  };
  return [
    // The layout keeps its places in the stack, whatever is drawn around it.
    ...below.map((spec, place) => ({ ...spec, z: (10 * (place + 1)) / (below.length + 1) })),
    ...layout.map((spec, place) => ({ ...spec, ...own(spec), z: 10 * (place + 1) })),
    ...above.map((spec, place) => ({ ...spec, z: 10 * (layout.length + place + 1) })),
  ];
}
