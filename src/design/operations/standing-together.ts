import type { Rect } from "../records/index.ts";

/** Of the smaller one's area: more than a touch, so that an ornament in a corner pulls no title along */
const overlapShare = 0.25;
const touchShare = 0.02;
/** Neighbours in a row or grid: so alike in size, so well in line, and so near, each as a share of their size */
const likeness = 0.6;
const lined = 0.7;
const nearness = 0.6;

/**
 * Parts a page into what is seen as one: things that overlap, and rows and grids of things alike. Of shapes that were
 * drawn, a touch is enough: a wheel stays at its engine.
 */
export function standsWith<Item>(
  items: readonly Item[],
  rectOf: (item: Item) => Rect,
  isDrawn: (item: Item) => boolean = () => false,
): Item[][] {
  const clusters: Item[][] = [];
  for (const item of items) {
    const joined = clusters.filter((cluster) =>
      cluster.some((other) =>
        belong(rectOf(item), rectOf(other), isDrawn(item) && isDrawn(other) ? touchShare : overlapShare),
      ),
    );
    const rest = clusters.filter((cluster) => !joined.includes(cluster));
    clusters.splice(0, clusters.length, ...rest, [...joined.flat(), item]);
  }
  return clusters;
}

/** Less than this share of the largest is an addition, such as the tick on a cover */
const additionShare = 0.1;

/** The things that say where all of them stand: a grid stays in the middle, whatever hangs over its corner. */
export function bodyOf(rects: readonly Rect[]): Rect[] {
  const largest = Math.max(...rects.map(({ w, h }) => w * h));
  return rects.filter(({ w, h }) => w * h >= additionShare * largest);
}

function belong(a: Rect, b: Rect, share: number): boolean {
  const across = Math.min(a.x + a.w, b.x + b.w) - Math.max(a.x, b.x);
  const down = Math.min(a.y + a.h, b.y + b.h) - Math.max(a.y, b.y);
  if (across > 0 && down > 0) return across * down >= share * Math.min(a.w * a.h, b.w * b.h);
  const alike = (one: number, other: number) => Math.min(one, other) >= likeness * Math.max(one, other);
  if (!alike(a.w, b.w) || !alike(a.h, b.h)) return false;
  const [w, h] = [Math.min(a.w, b.w), Math.min(a.h, b.h)];
  return (down >= lined * h && -across <= nearness * w) || (across >= lined * w && -down <= nearness * h);
}
