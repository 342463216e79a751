import { mirrorOf } from "./document.ts";
import type { Artboard, Design } from "./records/index.ts";

const origins = new WeakMap<readonly Artboard[], readonly Artboard[]>();

/** The studio changed the design by itself, as when a font arrives: that leaves nothing to save. */
export function markOwnChange(from: Design, to: Design): Design {
  if (from.artboards !== to.artboards) origins.set(to.artboards, originOf(from.artboards));
  return to;
}

const originOf = (artboards: readonly Artboard[]) => origins.get(artboards) ?? artboards;

/** Would both give the same file? Which artboard is active doesn't count. Compares by identity, so it is fast. */
export function isSameWork(a: Design, b: Design): boolean {
  if (a === b) return true;
  const keys = new Set([...Object.keys(a), ...Object.keys(b)]) as Set<keyof Design>;
  for (const key of ["artboards", "activeArtboardID", ...Object.keys(mirrorOf(a.artboards[0]))] as const)
    keys.delete(key as keyof Design);
  return (
    originOf(a.artboards) === originOf(b.artboards) && [...keys].every((key) => Object.is(a[key], b[key]))
  );
}
