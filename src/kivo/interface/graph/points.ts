import { useRef } from "react";
import { clamp } from "../../../base/maths.ts";
import type { PlotPoint, Range } from "../../../kit/index.ts";
import { keyframeName } from "../../model/evaluation/keyframes.ts";
import { type Handle, handlesOf, type Keys } from "./curves.ts";

/** A property that moves, with its colour */
export interface Property {
  readonly path: string;
  readonly label: string;
  readonly colour: string;
  readonly keys: Keys;
}

/** Names a point of the plot by its place in the list: that stays while its keyframe is dragged. */
const pointID = (path: string, index: number, handle?: number): string =>
  handle === undefined ? `${path}|${index}` : `${path}|${index}|${handle}`;

export function readPoint(id: string) {
  const [path, index, handle] = id.split("|") as [string, string, string?];
  return {
    path,
    index: Number(index),
    handle: handle === undefined ? undefined : (Number(handle) as Handle),
  };
}

/** The keyframes of a property that lie within its clip, and the handles beside the selected ones */
export function pointsOf(
  { path, keys, label, colour }: Property,
  range: Range,
  selection: ReadonlySet<string>,
  last: number,
): PlotPoint[] {
  const isInside = (frame: number) => frame >= 0 && frame <= last;
  const isSelected = keys.map(({ f }) => selection.has(keyframeName(path, f)));
  const diamonds = keys.flatMap(({ f, v }, index): PlotPoint[] => {
    if (!isInside(f)) return [];
    const id = pointID(path, index);
    const name = `${label} ${v.toFixed(2)} @ ${f}`;
    const selected = isSelected[index]!;
    return [{ id, x: f, y: v, label: name, shape: "diamond", colour, selected, range: path }];
  });
  const rings = keys.flatMap((key, index) => {
    const handles = isSelected[index] || isSelected[index + 1] ? handlesOf(keys, index) : null;
    return (handles ?? []).flatMap(({ x, y }, handle): PlotPoint[] => {
      const owner = keys[index + handle]!;
      if (!isInside(x) || !isInside(owner.f)) return [];
      // Drawn beside its keyframe where it lies under it
      const aside = x === owner.f && y === owner.v ? (keys[index + 1]!.f - key.f) / 10 : 0;
      return [
        {
          id: pointID(path, index, handle),
          x: handle ? x - aside : x + aside,
          // One that lies outside waits at the edge, where the hand can reach it.
          y: clamp(y, ...range),
          label: `${label}: handle ${handle ? "before" : "after"} ${owner.f}`,
          range: path,
          arm: { x: owner.f, y: owner.v },
        },
      ];
    });
  });
  return [...rings, ...diamonds];
}

/** The points as they were before where nothing about them is new: the plot draws only the others. */
export function useKept(points: readonly PlotPoint[]): readonly PlotPoint[] {
  const before = useRef<ReadonlyMap<string, PlotPoint>>(new Map());
  const kept = points.map((point) => {
    const old = before.current.get(point.id);
    return old && isSame(old, point) ? old : point;
  });
  before.current = new Map(kept.map((point) => [point.id, point]));
  return kept;
}

const isSame = (a: PlotPoint, b: PlotPoint): boolean =>
  a.x === b.x &&
  a.y === b.y &&
  a.label === b.label &&
  a.colour === b.colour &&
  a.selected === b.selected &&
  a.arm?.x === b.arm?.x &&
  a.arm?.y === b.arm?.y;

/** The record of before, for as long as its fields are the same */
export function useSame<Fields extends Readonly<Record<string, unknown>>>(fields: Fields): Fields {
  const before = useRef(fields);
  const names = Object.keys(fields);
  const isOther =
    names.length !== Object.keys(before.current).length ||
    names.some((name) => fields[name] !== before.current[name]);
  if (isOther) before.current = fields;
  return before.current;
}
