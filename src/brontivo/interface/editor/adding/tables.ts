import { clamp, degrees } from "../../../../base/maths.ts";
import { findStarterModel } from "../../../model/catalogs/models.ts";
import { type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import { modelMeshes } from "../../../model/models/part-geometry.ts";
import type { SceneObject } from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { rounded } from "../stage/landing.ts";

const isTable = ({ assetID, hidden }: SceneObject): boolean =>
  !hidden && /\.(table|round-table|desk)$/.test(assetID);
export const isChair = ({ assetID }: SceneObject): boolean => /\.(chair|throne)$/.test(assetID);

/** Metres from a table at which things belong to it */
const beside = 0.8;
/** Metres between the tries for a place on it */
const apart = 0.14;
const goldenAngle = 2.4;

interface Size {
  /** Metres about the middle */
  readonly reach: number;
  readonly height: number;
}

const sizes = new Map<string, Size | undefined>();

/** What a model takes up, before it stands anywhere */
export function modelSize(assetID: string): Size | undefined {
  if (sizes.has(assetID)) return sizes.get(assetID);
  const model = findStarterModel(assetID);
  let [reach, height] = [0, 0];
  for (const { positions } of model ? modelMeshes(model, () => "").values() : [])
    for (let i = 0; i < positions.length; i += 3) {
      reach = Math.max(reach, Math.abs(positions[i]!), Math.abs(positions[i + 2]!));
      height = Math.max(height, positions[i + 1]!);
    }
  const size = model && { reach, height };
  sizes.set(assetID, size);
  return size;
}

/** Mugs, books and candles, but no shields and barrels */
export function isSmall({ assetID }: SceneObject): boolean {
  const size = modelSize(assetID);
  return size !== undefined && size.reach < 0.22 && size.height < 0.55;
}

/** The table at which, or on which, something stands */
export function tableAt(
  viewport: SceneViewport,
  objects: readonly SceneObject[],
  { x, z }: Vector,
): SceneObject | undefined {
  let nearest: SceneObject | undefined;
  let least = beside;
  for (const table of objects.filter(isTable)) {
    const { min, max } = viewport.boundsOf(table.id);
    const away = Math.hypot(Math.max(min.x - x, 0, x - max.x), Math.max(min.z - z, 0, z - max.z));
    if (away >= least) continue;
    least = away;
    nearest = table;
  }
  return nearest;
}

/** The free place on a table that is nearest to its middle */
export function placeOnTable(
  viewport: SceneViewport,
  objects: readonly SceneObject[],
  { id }: SceneObject,
  reach: number,
): Vector | undefined {
  const { min, max } = viewport.boundsOf(id);
  const middle = vec3((min.x + max.x) / 2, max.y, (min.z + max.z) / 2);
  return freeTop(viewport, objects, id, middle, reach);
}

/** Made to put things on; on chairs and beds they would be in somebody's way. */
const bears = /\.(table|round-table|desk|bookshelf|barrel|chest|crate|fireplace)$/;

/** Looks about the middle of the view, where they lie closest, and how far out they go, as a part of its height */
const looks = 60;
const farthest = 0.3;

/** The free place on a table or shelf that is seen nearest to the middle of the view */
export function placeInSight(
  viewport: SceneViewport,
  objects: readonly SceneObject[],
  reach: number,
): Vector | undefined {
  if (!objects.some(({ assetID }) => bears.test(assetID))) return undefined;
  const { left, top, width, height } = viewport.canvas.getBoundingClientRect();
  const full = new Set<string>();
  for (let step = 0; step < looks; step++) {
    const [away, angle] = [(farthest * height * step) / looks, step * goldenAngle];
    const clientX = left + width / 2 + Math.cos(angle) * away;
    const clientY = top + height / 2 + Math.sin(angle) * away;
    const [hit] = viewport.hits({ clientX, clientY });
    if (!hit || !bears.test(hit.object.assetID) || hit.normal.y < 0.9) continue;
    const { id } = hit.object;
    const board = `${id} ${hit.point.y.toFixed(1)}`;
    const place = full.has(board) ? undefined : freeTop(viewport, objects, id, hit.point, reach);
    if (place) return place;
    full.add(board);
  }
  return undefined;
}

/** The nearest place to a start on an object's top where a thing stands with all of its foot, and in nothing else */
function freeTop(
  viewport: SceneViewport,
  objects: readonly SceneObject[],
  id: string,
  { x: startX, y, z: startZ }: Vector,
  reach: number,
): Vector | undefined {
  const others = objects
    .filter((object) => !object.hidden && object.id !== id)
    .map((object) => viewport.boundsOf(object.id))
    .filter(({ min }) => Math.abs(min.y - y) < 0.05);
  const isTop = (x: number, z: number): boolean =>
    Math.abs((topUnder(viewport, id, x, y, z) ?? 0) - y) < 0.02;
  for (let step = 0; step < 120; step++) {
    const [away, angle] = [apart * Math.sqrt(step), step * goldenAngle];
    const [x, z] = [startX + Math.cos(angle) * away, startZ + Math.sin(angle) * away];
    const isFree = others.every(
      ({ min, max }) => x + reach < min.x || x - reach > max.x || z + reach < min.z || z - reach > max.z,
    );
    if (!isFree || !isTop(x, z)) continue;
    if ([-reach, reach].every((side) => isTop(x + side, z) && isTop(x, z + side)))
      return rounded(vec3(x, y, z));
  }
  return undefined;
}

/** The height of an object's top near a place; nothing where something else lies on it */
function topUnder(viewport: SceneViewport, id: string, x: number, y: number, z: number): number | undefined {
  const down = viewport.ray(0, 0);
  down.origin.set(x, y + 0.2, z);
  down.direction.set(0, -1, 0);
  const [hit] = viewport.hits(down);
  return hit?.object.id === id && hit.normal.y > 0.9 ? hit.point.y : undefined;
}

/** Degrees by which a chair looks at the table beside it */
export function turnToTable(
  viewport: SceneViewport,
  objects: readonly SceneObject[],
  point: Vector,
): number | undefined {
  const table = tableAt(viewport, objects, point);
  if (!table) return undefined;
  const { min, max } = viewport.boundsOf(table.id);
  const x = clamp(point.x, min.x, max.x) - point.x;
  const z = clamp(point.z, min.z, max.z) - point.z;
  return Math.hypot(x, z) < 0.01 ? undefined : Math.round(degrees(Math.atan2(x, z)));
}
