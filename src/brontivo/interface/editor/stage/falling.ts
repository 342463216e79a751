import type { SceneObject } from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { isNobodysGround, landAbove, supportUnder } from "./landing.ts";
import { isMadeToSitOn } from "./seats.ts";

/** Metres over the feet from which one looks for the ground: who sits has the seat under the hips. */
const lookFrom = { standing: 0.5, sitting: 0.6 };

const sits = ({ character }: SceneObject): boolean => character?.pose === "sit";

/** First what others may stand on */
const order = (object: SceneObject): number =>
  object.terrain ? Number.NEGATIVE_INFINITY : object.transform.position.y + (sits(object) ? 0.01 : 0);

/**
 * How far things come down, or up out of the land, by their ids. Those that stand on one another come down as they are,
 * and who sits on a chair stays on it.
 */
export function waysDown(
  viewport: SceneViewport,
  things: readonly SceneObject[],
): ReadonlyMap<string, number> {
  const ways = new Map<string, number>();
  for (const thing of things.toSorted((one, other) => order(one) - order(other))) {
    const { x, y, z } = thing.transform.position;
    const without = (other: SceneObject): boolean => other.id === thing.id || isNobodysGround(thing, other);
    const from = y + (sits(thing) ? lookFrom.sitting : lookFrom.standing);
    const under = thing.terrain ? undefined : supportUnder(viewport, x, z, from, without);
    const along = ways.get(under?.object.id ?? "") ?? 0;
    const isSeated = sits(thing) && under && isMadeToSitOn(under.object);
    const ground = Math.max(
      under?.point.y ?? Math.min(0, from),
      thing.terrain ? 0 : landAbove(viewport, x, z, without),
    );
    ways.set(thing.id, isSeated ? along : ground + along - y);
  }
  return ways;
}
