import { rgbToLab } from "../../base/colour.ts";
import { type Regions, regionsOf } from "./regions.ts";

/** Steps in colour (CIE Lab) between neighbours that still belong together */
const sameThing = 4;
/** How much of the picture's edge a thing may take up for its size before it counts as background */
const edgeShare = 3;
/** In sides of the picture: what lies farther away says less of how a region differs from its surroundings */
const surroundings = 0.6;
/** How fast things lose weight on the way from the picture's middle to its edge */
const centred = 2;
/** Steps in colour over which neighbours are evened out */
const even = 10;
const rounds = 60;

const bell = (distance: number, width: number): number =>
  Math.exp(-(distance * distance) / (2 * width * width));

/**
 * How much each pixel of a small picture (RGBA) stands out from the background, 0..1. Background is what runs along the
 * edge of the picture; what the edge merely cuts off, such as the body of somebody portrayed, is none.
 */
export function standingOut(data: Uint8ClampedArray, w: number, h: number): Float32Array {
  const regions = regionsOf(data, w, h);
  const { count, of, sums } = regions;
  const { near, atEdge } = layout(regions, w, h);
  const places = Array.from({ length: count }, (_, a) => {
    const pixels = sums[6 * a + 5] || 1;
    return { x: sums[6 * a + 3] / pixels, y: sums[6 * a + 4] / pixels };
  });
  const apart = colourDistances(regions);
  const background = backgroundness(apart, near, atEdge);

  const contrast = new Float64Array(count);
  const size = Math.max(w, h);
  places.forEach(({ x, y }, a) => {
    places.forEach((other, b) => {
      const distance = Math.hypot(x - other.x, y - other.y) / size;
      contrast[a] += apart[a * count + b] * bell(distance, surroundings) * background[b];
    });
    contrast[a] *= Math.exp(-centred * ((x / w - 0.5) ** 2 + (y / h - 0.5) ** 2));
  });
  const most = Math.max(1e-9, ...contrast);
  const found = contrast.map((value) => value / most);
  const wanted = Float64Array.from(found);
  const alike = near.map((others, a) => others.map((b) => bell(apart[a * count + b], even) + 0.1));
  for (let round = 0; round < rounds; round++)
    near.forEach((others, a) => {
      let sum = wanted[a];
      let weight = wanted[a] + background[a] + 1e-6;
      others.forEach((b, i) => {
        sum += alike[a][i] * found[b];
        weight += alike[a][i];
      });
      found[a] = sum / weight;
    });
  return Float32Array.from(of, (region) => found[region]);
}

/** Which regions touch each other, and which the edge of the picture */
function layout({ of, count }: Regions, w: number, h: number) {
  const touching = new Uint8Array(count * count);
  const atEdge = new Uint8Array(count);
  const touch = (a: number, b: number) => {
    if (a !== b) touching[a * count + b] = touching[b * count + a] = 1;
  };
  for (let y = 0, i = 0; y < h; y++)
    for (let x = 0; x < w; x++, i++) {
      if (!x || !y || x === w - 1 || y === h - 1) atEdge[of[i]] = 1;
      if (x < w - 1) touch(of[i], of[i + 1]);
      if (y < h - 1) touch(of[i], of[i + w]);
    }
  const all = Array.from({ length: count }, (_, region) => region);
  return { near: all.map((a) => all.filter((b) => touching[a * count + b])), atEdge };
}

function colourDistances({ count, sums }: Regions): Float64Array {
  const colours = Array.from({ length: count }, (_, a) => {
    const pixels = sums[6 * a + 5] || 1;
    return rgbToLab(sums[6 * a] / pixels, sums[6 * a + 1] / pixels, sums[6 * a + 2] / pixels);
  });
  const apart = new Float64Array(count * count);
  colours.forEach(([l, a, b], one) => {
    for (let other = 0; other < one; other++) {
      const [l2, a2, b2] = colours[other];
      const distance = Math.sqrt((l - l2) ** 2 + (a - a2) ** 2 + (b - b2) ** 2);
      apart[one * count + other] = apart[other * count + one] = distance;
    }
  });
  return apart;
}

/** How surely each region is background, 0..1: by how much of the edge the thing that it belongs to takes up. */
function backgroundness(apart: Float64Array, near: readonly number[][], atEdge: Uint8Array): Float64Array {
  const count = near.length;
  const nearest = near.map((others, a) =>
    others.length ? Math.min(...others.map((b) => apart[a * count + b])) : 0,
  );
  const grain = nearest.reduce((sum, distance) => sum + distance, 0) / count;
  // All that lies at the edge is taken for neighbours, since it may go on outside.
  const ways = new Float64Array(count * count).fill(Infinity);
  near.forEach((others, a) => {
    ways[a * count + a] = 0;
    const link = (b: number) => {
      ways[a * count + b] = Math.max(0, apart[a * count + b] - grain);
    };
    others.forEach(link);
    if (atEdge[a]) for (let b = 0; b < count; b++) if (atEdge[b] && a !== b) link(b);
  });
  for (let via = 0; via < count; via++)
    for (let a = 0; a < count; a++) {
      const first = ways[a * count + via];
      // Nothing that far belongs together.
      if (first > 6 * sameThing) continue;
      for (let b = 0; b < count; b++) {
        const whole = first + ways[via * count + b];
        if (whole < ways[a * count + b]) ways[a * count + b] = whole;
      }
    }
  return Float64Array.from(near, (_, a) => {
    let area = 0;
    let edge = 0;
    for (let b = 0; b < count; b++) {
      const share = bell(ways[a * count + b], sameThing);
      area += share;
      if (atEdge[b]) edge += share;
    }
    return 1 - bell(edge / Math.sqrt(area), edgeShare);
  });
}
