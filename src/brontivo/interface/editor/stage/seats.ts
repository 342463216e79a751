import { degrees } from "../../../../base/maths.ts";
import { AffineFrame } from "../../../model/mesh/frame.ts";
import { add, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import type { SceneObject } from "../../../model/records/index.ts";
import type { Hit } from "../../../stage/picking/hits.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";

/** Where somebody is who sits there */
export interface Seat {
  /** Of the person: on the floor, with the hips over the seat */
  readonly position: Vector;
  /** Degrees about the vertical; absent where one may sit any way round */
  readonly turn?: number;
}

/** Metres over the floor at which people sit down rather than climb */
const heights = [0.28, 0.66] as const;

/** Nobody stands as near to a chair as this. Metres */
const around = [
  [0.13, 0],
  [-0.13, 0],
  [0, 0.13],
  [0, -0.13],
] as const;

/** Metres from the middle of a bench to the table before it */
const beside = [0.4, 0.65, 0.9];
const tables = /\.(table|round-table|desk)$/;

const backed = /\.(chair|sofa|throne)$/;
const single = /\.(chair|throne)$/;
const others = /\.(log|stump|crate|rock)$/;

/** The seat that a person put down at a point takes; nothing on floors, tables and shelves */
export function seatAt(
  viewport: SceneViewport,
  point: Vector,
  without: (object: SceneObject) => boolean,
): Seat | undefined {
  const below = (place: Vector) => {
    const down = viewport.ray(0, 0);
    down.origin.copy(place);
    down.direction.set(0, -1, 0);
    return viewport.hits(down).filter(({ object }) => !object.water && !without(object));
  };
  const under = (above: number, x = 0, z = 0) => below(add(point, vec3(x, above, z)));
  // Who is put down between the legs of a chair, or at its back, is meant to sit on it.
  const hits =
    [under(0.05), under(heights[1])].find(([first]) => first && isSeat(first.object)) ??
    around
      .map(([x, z]) => under(heights[1], x, z))
      .find(([first]) => first && single.test(first.object.assetID));
  if (!hits) return undefined;
  const [top, floor] = hits as [Hit, Hit?];
  const level = floor?.point.y ?? 0;
  const height = top.point.y - level;
  if (height < heights[0] || height > heights[1]) return undefined;
  const { assetID, transform } = top.object;
  const frame = AffineFrame.of(transform);
  const local = frame.inverse()?.point(point);
  if (!local) return undefined;
  const isBench = assetID.endsWith(".bench");
  if (!backed.test(assetID) && !isBench) return { position: { ...point, y: level } };
  const hips = frame.point(vec3(single.test(assetID) ? 0 : local.x, 0, 0.03));
  const ahead = degrees(Math.atan2(frame.c2.x, frame.c2.z));
  // On a bench one looks at the table, else to the side on which one was put.
  const hasTable = (side: number) =>
    beside.some((away) =>
      below(frame.point(vec3(local.x, 1.2, side * away))).some(({ object }) => tables.test(object.assetID)),
    );
  const looksBack = hasTable(1) === hasTable(-1) ? local.z < 0 : hasTable(-1);
  const turn = isBench && looksBack ? ahead + 180 : ahead;
  return { position: { ...hips, y: level }, turn: Math.round(turn) };
}

/** The seat on which somebody sits who is at a place already */
export const seatUnder = (
  viewport: SceneViewport,
  position: Vector,
  without: (object: SceneObject) => boolean,
): Seat | undefined => seatAt(viewport, add(position, vec3(0, 0.6, 0)), without);

const isSeat = ({ category, assetID }: SceneObject): boolean =>
  category === "furniture" || others.test(assetID);

/** Made to sit on: what one points at while moving somebody is where he shall sit. */
export const isMadeToSitOn = ({ assetID }: SceneObject): boolean =>
  backed.test(assetID) || assetID.endsWith(".bench");

/** Metres along a bench or sofa at which people sit side by side */
const sideBySide = [0, 0.5, -0.5];
/** Metres about a seat in which somebody has taken it */
const elbowRoom = 0.35;

/** Where one more person finds a seat: on what is selected, else at the table that it belongs to */
export function freeSeat(
  objects: readonly SceneObject[],
  selected: SceneObject,
  isAtTable: (object: SceneObject) => boolean,
): Vector | undefined {
  const seats = objects.filter((object) => !object.hidden && isMadeToSitOn(object));
  const wanted = [...seats.filter(({ id }) => id === selected.id), ...seats.filter(isAtTable)];
  const people = objects.filter(({ character }) => character).map(({ transform }) => transform.position);
  return wanted
    .flatMap(({ assetID, transform }) => {
      const frame = AffineFrame.of(transform);
      return (single.test(assetID) ? [0] : sideBySide).map((x) => frame.point(vec3(x, 0, 0.03)));
    })
    .find((place) => people.every(({ x, z }) => Math.hypot(x - place.x, z - place.z) > elbowRoom));
}
