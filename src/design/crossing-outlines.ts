import {
  apart,
  createEdgeGrid,
  edgesOf,
  meeting,
  nextPoints,
  touching,
  type WholePoint,
} from "./edge-grid.ts";

type Outline = readonly WholePoint[];

/** All outlines of an area behind each other */
interface Area {
  readonly points: Outline;
  /** The point that follows each one on its outline */
  readonly next: Int32Array;
  /** Where each outline begins and the one after it */
  readonly spans: readonly { readonly start: number; readonly end: number }[];
}

interface Crossing {
  readonly point: WholePoint;
  /** On the first and on the second area: the point before it, and how far it is from there to the next */
  readonly after: readonly [number, number];
  readonly part: readonly [number, number];
  /** Whether the first area's outline goes into the second area here; if not, the second's goes into the first */
  readonly firstEnters: boolean;
  followed: boolean;
}

/**
 * Combines two areas by following their outlines from crossing to crossing: for thousands of points that cross a few
 * times, a fraction of a sweep over all of them. Outlines have to turn the positive way, holes the other, and none may
 * cross itself or another one of its area. Gives pieces of one outline and its holes, or null when something touches
 * without crossing: that takes more care.
 */
export function followOutlines(
  kind: "union" | "intersection" | "difference",
  first: readonly Outline[],
  second: readonly Outline[],
): Outline[][] | null {
  // Without the second area is the same as within all that lies around it.
  const without = kind === "difference";
  const areas = [
    layOut(first),
    layOut(without ? second.map((outline) => outline.toReversed()) : second),
  ] as const;
  const crossings = findCrossings(...areas);
  const ways = crossings && [onwards(areas[0], crossings, 0), onwards(areas[1], crossings, 1)];
  if (!crossings || !ways?.[0] || !ways[1]) return null;

  const result: Outline[] = [];
  for (const start of crossings) {
    if (start.followed) continue;
    const outline: WholePoint[] = [];
    let here = start;
    do {
      here.followed = true;
      outline.push(here.point);
      // The border goes on along the area that comes out of the other one; of what both cover, the one that goes in.
      const along = here.firstEnters === (kind === "union") ? 1 : 0;
      const there = ways[along]!.get(here)!;
      walk(areas[along], here, there, along, outline);
      here = there;
    } while (here !== start);
    result.push(outline);
  }
  for (const along of [0, 1] as const) {
    const { points, spans } = areas[along];
    for (const { start, end } of spans) {
      if (crossings.some(({ after }) => after[along] >= start && after[along] < end)) continue;
      const covered = covers(areas[1 - along], points[start]) !== (without && along === 0);
      if (covered !== (kind === "union")) result.push(points.slice(start, end));
    }
  }
  return piecesOf(result);
}

function piecesOf(outlines: readonly Outline[]): Outline[][] {
  const sized = outlines.map((outline) => ({ outline, size: doubleArea(outline) }));
  const pieces = sized
    .filter(({ size }) => size > 0)
    .sort((a, b) => a.size - b.size)
    .map(({ outline }) => [outline]);
  for (const { outline, size } of sized) {
    if (size >= 0) continue;
    const around = pieces.length > 1 && pieces.find(([outer]) => covers(layOut([outer!]), outline[0]));
    (around || pieces.at(-1))?.push(outline);
  }
  return pieces;
}

function doubleArea(outline: Outline): number {
  let sum = 0;
  let last = outline.at(-1)!;
  for (const point of outline) {
    sum += (point.x + last.x) * (point.y - last.y);
    last = point;
  }
  return sum;
}

function layOut(outlines: readonly Outline[]): Area {
  const points = outlines.length === 1 ? outlines[0] : outlines.flat();
  const next = nextPoints(points.length);
  let start = 0;
  const spans = outlines.map(({ length }) => {
    const span = { start, end: (start += length) };
    next[span.end - 1] = span.start;
    return span;
  });
  return { points, next, spans };
}

function findCrossings(first: Area, second: Area): Crossing[] | null {
  const ours = edgesOf(first.points, first.next);
  const theirs = edgesOf(second.points, second.next);
  const found: Crossing[] = [];
  const { size, starts, edges, cellsOf } = createEdgeGrid(ours);
  const { x, y, next } = theirs;
  for (let edge = 0; edge < next.length; edge++) {
    const end = next[edge];
    const cells = cellsOf(
      Math.min(x[edge], x[end]),
      Math.min(y[edge], y[end]),
      Math.max(x[edge], x[end]),
      Math.max(y[edge], y[end]),
    );
    if (!cells) continue;
    const already = found.length;
    for (let row = cells.top; row <= cells.bottom; row++) {
      const last = starts[row * size + cells.right + 1];
      for (let place = starts[row * size + cells.left]; place < last; place++) {
        const other = edges[place];
        const way = meeting(ours, other, theirs, edge);
        if (way === apart) continue;
        if (way === touching) return null;
        if (!found.some(({ after }, index) => index >= already && after[0] === other))
          found.push(crossingOf(first, other, second, edge));
      }
    }
  }
  return found;
}

function crossingOf(first: Area, one: number, second: Area, other: number): Crossing {
  const [a, b] = [first.points[one], first.points[first.next[one]]];
  const [c, d] = [second.points[other], second.points[second.next[other]]];
  const [ax, ay, cx, cy] = [b.x - a.x, b.y - a.y, d.x - c.x, d.y - c.y];
  const turn = ax * cy - ay * cx;
  const along = ((c.x - a.x) * cy - (c.y - a.y) * cx) / turn;
  const across = ((c.x - a.x) * ay - (c.y - a.y) * ax) / turn;
  const point = { x: Math.round(a.x + along * ax), y: Math.round(a.y + along * ay) };
  return { point, after: [one, other], part: [along, across], firstEnters: turn < 0, followed: false };
}

/** The crossing that follows each one on its outline; null when outlines don't go in and out in turn. */
function onwards(area: Area, crossings: readonly Crossing[], along: 0 | 1): Map<Crossing, Crossing> | null {
  const ordered = crossings.toSorted(
    (a, b) => a.after[along] - b.after[along] || a.part[along] - b.part[along],
  );
  const result = new Map<Crossing, Crossing>();
  for (const { start, end } of area.spans) {
    const own = ordered.filter(({ after }) => after[along] >= start && after[along] < end);
    for (const [place, crossing] of own.entries()) {
      const following = own[(place + 1) % own.length];
      if (following.firstEnters === crossing.firstEnters) return null;
      result.set(crossing, following);
    }
  }
  return result;
}

/** Adds the points of the outline between two crossings on it. */
function walk(
  { points, next }: Area,
  from: Crossing,
  to: Crossing,
  along: 0 | 1,
  outline: WholePoint[],
): void {
  const last = to.after[along];
  let place = from.after[along];
  if (place === last && to.part[along] > from.part[along]) return;
  do {
    place = next[place];
    outline.push(points[place]);
  } while (place !== last);
}

/** Holes count too: every outline around the point turns the answer. */
function covers({ points, next }: Area, { x, y }: WholePoint): boolean {
  let inside = false;
  for (let place = 0; place < points.length; place++) {
    const [a, b] = [points[place], points[next[place]]];
    if (a.y > y !== b.y > y && x < a.x + ((y - a.y) / (b.y - a.y)) * (b.x - a.x)) inside = !inside;
  }
  return inside;
}
