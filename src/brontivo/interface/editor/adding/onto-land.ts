import { AffineFrame } from "../../../model/mesh/frame.ts";
import { add, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import { touchScene } from "../../../model/operations/touch.ts";
import type { SceneObject } from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import type { EditorContext } from "../context.ts";

/** Metres; what is higher stands on something. */
const onGround = 0.05;

/** What stands in the scene, and how high the ground lies under each of it */
export interface Footing {
  readonly standing: readonly SceneObject[];
  readonly heights: ReadonlyMap<string, number>;
}

/** How things stand before a landscape changes, or comes */
export function footingOn(editor: EditorContext, landID?: string): Footing {
  const { objects } = editor.history.doc;
  const standing = objects.filter(({ terrain, water }) => !terrain && !water);
  const land = objects.find(({ id }) => id === landID);
  return { standing, heights: heightsUnder(standing, editor.viewport.get(), land) };
}

/** Of one landscape; beside it the ground is level. */
function heightsUnder(
  things: readonly SceneObject[],
  viewport: SceneViewport | null,
  land: SceneObject | undefined,
): ReadonlyMap<string, number> {
  const field = land && viewport?.land(land.id)?.field;
  const frame = land && AffineFrame.of(land.transform);
  const inside = frame?.inverse();
  const heightAt = (place: Vector): number => {
    const local = inside?.point(place);
    const height = local && field?.height(local.x, local.z);
    return height === undefined ? 0 : frame!.point(vec3(local!.x, height, local!.z)).y;
  };
  return new Map(things.map(({ id, transform }) => [id, heightAt(transform.position)]));
}

/**
 * What stood on the ground stands on it again, in the step that changed the land: else the hill would bury people and
 * houses. What lies on a table goes with the table, and what is built goes as a whole.
 */
export async function followLand(
  editor: EditorContext,
  landID: string,
  { standing, heights }: Footing,
): Promise<void> {
  const viewport = editor.viewport.get();
  if (!viewport || !standing.length) return;
  await viewport.complete();
  const { history } = editor;
  const land = history.doc.objects.find(({ id }) => id === landID);
  if (editor.viewport.get() !== viewport || !land) return;
  const now = heightsUnder(standing, viewport, land);
  const before = ({ id }: SceneObject): number => heights.get(id)!;
  const rise = (thing: SceneObject): number => now.get(thing.id)! - before(thing);
  const grounded = standing.filter((thing) => thing.transform.position.y < before(thing) + onGround);
  const bearers = grounded.length ? grounded : standing;
  const isBuilt = standing.some(({ category }) => category === "structure");
  const highest = (all: ReadonlyMap<string, number>) => Math.max(...bearers.map(({ id }) => all.get(id)!));
  const whole = highest(now) - highest(heights);
  const places = new Map(
    standing.map((thing) => {
      const bearer = grounded.includes(thing) ? thing : nearest(bearers, thing.transform.position);
      return [thing.id, isBuilt ? whole : rise(bearer)];
    }),
  );
  if ([...places.values()].every((height) => Math.abs(height) < 0.001)) return;
  const objects = history.doc.objects.map((object) => {
    const height = places.get(object.id);
    if (!height) return object;
    const position = add(object.transform.position, vec3(0, height));
    return { ...object, transform: { ...object.transform, position } };
  });
  history.live(touchScene({ ...history.doc, objects }));
}

/** What stands on a landscape follows a single change of it. */
export function changeLand(editor: EditorContext, landID: string, change: () => void): void {
  const footing = footingOn(editor, landID);
  change();
  void followLand(editor, landID, footing);
}

const nearest = (things: readonly SceneObject[], { x, z }: Vector): SceneObject => {
  const away = ({ transform: { position } }: SceneObject) => Math.hypot(position.x - x, position.z - z);
  return things.reduce((best, each) => (away(each) < away(best) ? each : best));
};
