import type { Artboard } from "./records/index.ts";

const known = new WeakMap<readonly Artboard[], readonly Artboard[]>();

/** All artboards but those that only hold what a smart object shows: nobody counts them as pages. */
export function ownPages(artboards: readonly Artboard[]): readonly Artboard[] {
  const before = known.get(artboards);
  if (before) return before;
  // An artboard that was placed on another one is contained in its layer, not stretched to it.
  const contents = new Set(
    artboards.flatMap(({ layers }) =>
      layers.flatMap(({ smart, fit }) => (smart && !smart.part && fit === "fill" ? smart.boardID : [])),
    ),
  );
  const found = artboards.filter(({ id, transparent }) => !transparent || !contents.has(id));
  const pages = found.length ? found : artboards;
  known.set(artboards, pages);
  return pages;
}
