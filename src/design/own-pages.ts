import type { Artboard } from "./records/index.ts";

const ending = " (smart object)";

/** What the artboard is called that a layer moves to */
export const contentsName = (layerName: string): string => `${layerName}${ending}`;

const known = new WeakMap<readonly Artboard[], readonly Artboard[]>();

/**
 * All artboards but those that only hold what a smart object shows, or showed until it was deleted or made a plain
 * picture: nobody counts them as pages.
 */
export function ownPages(artboards: readonly Artboard[]): readonly Artboard[] {
  const before = known.get(artboards);
  if (before) return before;
  // An artboard that was placed on another one is contained in its layer, not stretched to it.
  const contents = new Set(
    artboards.flatMap(({ layers }) =>
      layers.flatMap(({ smart, fit }) => (smart && !smart.part && fit === "fill" ? smart.boardID : [])),
    ),
  );
  const isPage = ({ id, name, transparent }: Artboard) =>
    !transparent || !(contents.has(id) || name.endsWith(ending));
  const found = artboards.filter(isPage);
  const pages = found.length ? found : artboards;
  known.set(artboards, pages);
  return pages;
}
