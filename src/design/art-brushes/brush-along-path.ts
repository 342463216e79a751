import { layerRings } from "../layer-outline.ts";
import { boardLines, type Line } from "../outline-stroke.ts";
import { unitedRings } from "../polygon-booleans.ts";
import { polygonSetBounds } from "../polygons.ts";
import type { Artboard, Layer, PolygonSet, Ring, RingPoint } from "../records/index.ts";
import { type BrushMode, type BrushShape, strokeProfiles } from "./brush-art.ts";

export interface BrushOptions {
  /** Of the gallery; an unknown one is its first */
  readonly art: string;
  /** Board pixels */
  readonly width: number;
  /** Percent of a tile's length between two tiles; below 0 they overlap */
  readonly spacing: number;
  readonly flip: boolean;
  /** Percent by which scattered copies differ */
  readonly jitter: number;
  /** In place of the gallery's art */
  readonly custom?: BrushShape | undefined;
  /** In place of the art's own */
  readonly mode?: BrushMode | undefined;
}

/** The outlines and holes of the area that the art covers when it is laid along all lines of the layer */
export function brushAlongPath(artboard: Artboard, layer: Layer, options: BrushOptions): readonly Ring[] {
  const random = randomNumbers();
  return unitedRings(
    boardLines(artboard, layer, 28).flatMap((line) => brushAlongLine(line, options, random)),
  );
}

/** Pieces may lie over one another. */
export function brushAlongLine(line: Line, options: BrushOptions, random = randomNumbers()): PolygonSet {
  const measured = measurePolyline(line.points, line.closed);
  const { total } = measured;
  if (!(total >= 1)) return [];
  const known = strokeProfiles.find(({ id }) => id === options.art) ?? strokeProfiles[0];
  const { shapes, aspect } = options.custom ?? known;
  const mode = options.mode ?? known.mode;
  const width = Math.max(1, options.width);
  const bending = (length: number) => {
    const step = Math.max(finestStep, (0.12 * width) / Math.max(1, length));
    const across = options.flip ? -width : width;
    const fine = shapes.map((polygon) => polygon.map((ring) => densifyRing(ring, step)));
    return (start: number): PolygonSet =>
      fine.map((polygon) =>
        polygon.map((ring) =>
          ring.map(([u, v]): RingPoint => {
            const { point, normal } = pointAtLength(measured, start + u * length);
            return [point[0] + normal[0] * v * across, point[1] + normal[1] * v * across];
          }),
        ),
      );
  };
  if (mode === "stretch") return bending(total)(0);

  const tile = Math.max(shortestTile, width * aspect * (1 + options.spacing / 100));
  const count = Math.max(1, Math.round(total / tile));
  const length = total / count;
  const tiles = Array.from({ length: count }, (_, place) => place);
  if (mode === "pattern") {
    // Spacing moves the tiles apart or over one another; it doesn't stretch them.
    const own = Math.min(total, (width * aspect * length) / tile);
    const bend = bending(own);
    return tiles.flatMap((place) => {
      const start = (place + 0.5) * length - own / 2;
      return bend(line.closed ? start : Math.min(total - own, Math.max(0, start)));
    });
  }

  const differ = options.jitter / 100;
  return tiles.flatMap((place) => {
    const { point, normal, angle } = pointAtLength(measured, (place + 0.5) * length);
    // Drawn in this order, so that the same path is always brushed alike.
    const size = width * (1 + (random() - 0.5) * differ);
    const turn = angle + (random() - 0.5) * differ * Math.PI;
    const shift = (random() - 0.5) * differ * width;
    const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
    return shapes.map((polygon) =>
      polygon.map((ring) =>
        ring.map(([u, v]): RingPoint => {
          const [x, y] = [(u - 0.5) * size * aspect, v * size];
          return [
            point[0] + normal[0] * shift + x * cos - y * sin,
            point[1] + normal[1] * shift + x * sin + y * cos,
          ];
        }),
      ),
    );
  });
}

/** Art that is bent has so many pieces along the path at most. */
const finestStep = 1 / 2000;
/** Board pixels: artwork that is hardly wider than a hair would be repeated without end. */
const shortestTile = 0.5;

/** A path or shape with an area as art for a brush, its holes kept; null for all else. */
export function customBrushArt(artboard: Artboard, layer: Layer): BrushShape | null {
  if (layer.kind !== "vector" && layer.kind !== "shape") return null;
  const area = layerRings(artboard, layer);
  if (!area.length) return null;
  const { x, y, w, h } = polygonSetBounds(area);
  const inUnits = ([px, py]: RingPoint): RingPoint => [(px - x) / w, (py - y) / h - 0.5];
  return { shapes: area.map((polygon) => polygon.map((ring) => ring.map(inUnits))), aspect: w / h };
}

interface MeasuredLine {
  /** A closed line repeats its first point. */
  readonly points: Ring;
  /** Running length at each point */
  readonly lengths: readonly number[];
  readonly total: number;
  readonly closed: boolean;
}

export function measurePolyline(points: Ring, closed: boolean): MeasuredLine {
  const all = closed && points.length ? [...points, points[0]] : points;
  let total = 0;
  const lengths = all.map(([x, y], place) => {
    if (place) total += Math.hypot(x - all[place - 1][0], y - all[place - 1][1]);
    return total;
  });
  return { points: all, lengths, total, closed };
}

/** Art that reaches beyond its tile runs on around a closed line, and is held at the ends of an open one. */
function pointAtLength({ points, lengths, total, closed }: MeasuredLine, distance: number) {
  const beyond = distance < 0 || distance > total;
  const around = closed && beyond ? distance - Math.floor(distance / total) * total : distance;
  const reach = Math.min(total, Math.max(0, around));
  let low = 0;
  let high = lengths.length - 1;
  while (high - low > 1) {
    const middle = (low + high) >> 1;
    if (lengths[middle] < reach) low = middle;
    else high = middle;
  }
  const [from, to] = [points[low], points[high]];
  const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
  const t = (reach - lengths[low]) / (lengths[high] - lengths[low] || 1e-9);
  const length = Math.hypot(dx, dy) || 1;
  return {
    point: [from[0] + dx * t, from[1] + dy * t],
    normal: [-dy / length, dx / length],
    angle: Math.atan2(dy, dx),
  } as const;
}

/** With points at least every `step` along the path, so that long edges bend with it. */
export function densifyRing(ring: Ring, step: number): Ring {
  const finer = ring.slice(1).flatMap(([toX, toY], place) => {
    const [x, y] = ring[place];
    const count = Math.max(1, Math.ceil(Math.abs(toX - x) / step));
    return Array.from({ length: count }, (_, part): RingPoint => {
      const t = part / count;
      return [x + (toX - x) * t, y + (toY - y) * t];
    });
  });
  return [...finer, ring[0]];
}

/** The same numbers from 0 to 1 each time */
function randomNumbers(): () => number {
  let seed = 7;
  return () => {
    seed = (seed * 16807) % 2147483647;
    return seed / 2147483647;
  };
}
