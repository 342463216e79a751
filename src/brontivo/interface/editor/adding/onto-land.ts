import { AffineFrame } from "../../../model/mesh/frame.ts";
import { type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import type { PlacedItem, PlacedRef } from "../../../model/operations/items.ts";
import { liftSceneItems } from "../../../model/operations/lift.ts";
import type { SceneDocument, SceneObject } from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import type { EditorContext } from "../context.ts";

/** Metres; what is higher stands on something. */
const onGround = 0.05;

/** What goes up and down as one */
interface Stand {
  /** Where it stands on the ground */
  readonly feet: Vector[];
  readonly items: PlacedRef[];
}

/** What stands in the scene, and how high the ground lies under each place */
export interface Footing {
  readonly stands: readonly Stand[];
  readonly ground: (place: Vector) => number;
}

/** How things stand before a landscape changes, or comes */
export function footingOn(editor: EditorContext, landID?: string): Footing {
  const scene = editor.history.doc;
  const viewport = editor.viewport.get();
  const before = groundOf(scene, viewport, landID);
  const things = scene.objects.filter(({ terrain, water }) => !terrain && !water);
  // Brushes write into the heights themselves.
  const heights = new Map(things.map(({ transform: { position } }) => [position, before(position)]));
  const ground = (place: Vector) => heights.get(place) ?? 0;
  return { stands: standsOf(scene, things, viewport, ground), ground };
}

/** Of one landscape; beside it the ground is level. */
function groundOf(
  { objects }: SceneDocument,
  viewport: SceneViewport | null,
  landID: string | undefined,
): (place: Vector) => number {
  const land = objects.find(({ id }) => id === landID);
  const field = land && viewport?.land(land.id)?.field;
  const frame = land && AffineFrame.of(land.transform);
  const inside = frame?.inverse();
  return (place) => {
    const local = inside?.point(place);
    const height = local && field?.height(local.x, local.z);
    return height === undefined ? 0 : frame!.point(vec3(local!.x, height, local!.z)).y;
  };
}

/**
 * Walls that touch go as a whole, with all that stands between them. What lies on a table goes with the table, and
 * lamps, magic and cameras with what is next to them.
 */
function standsOf(
  scene: SceneDocument,
  things: readonly SceneObject[],
  viewport: SceneViewport | null,
  ground: (place: Vector) => number,
): Stand[] {
  const grounded = things.filter(({ transform: { position } }) => position.y < ground(position) + onGround);
  const bearers = grounded.length ? grounded : things;
  if (!bearers.length) return [];
  const stands = new Map<SceneObject, Stand>();
  const built = bearers
    .filter(({ category, walkway }) => category === "structure" && !walkway)
    .map((thing) => ({ thing, box: viewport?.boundsOf(thing.id).expandByScalar(onGround) }));
  for (const thing of bearers) {
    const { x, z } = thing.transform.position;
    const own = built.find((each) => each.thing === thing)?.box;
    const near = built.filter(({ thing: other, box }) => {
      if (!box || other === thing || !stands.has(other)) return false;
      return own ? box.intersectsBox(own) : x > box.min.x && x < box.max.x && z > box.min.z && z < box.max.z;
    });
    const joined: Stand = { feet: [thing.transform.position], items: [{ kind: "object", id: thing.id }] };
    for (const old of new Set(near.map(({ thing: other }) => stands.get(other)!))) {
      joined.feet.push(...old.feet);
      joined.items.push(...old.items);
      for (const [member, stand] of stands) if (stand === old) stands.set(member, joined);
    }
    stands.set(thing, joined);
  }
  const follow = (kind: PlacedRef["kind"], { id, transform }: PlacedItem): void => {
    stands.get(nearest(bearers, transform.position))!.items.push({ kind, id });
  };
  for (const thing of things) if (!stands.has(thing)) follow("object", thing);
  for (const effect of scene.effects) if (effect.attachment.point === "world") follow("effect", effect);
  for (const light of scene.lights) if (light.kind !== "sun") follow("light", light);
  for (const camera of scene.cameras) follow("camera", camera);
  return [...new Set(stands.values())];
}

/** The scene with all as far above the ground as it was before the land changed */
export function onNewLand(
  editor: EditorContext,
  scene: SceneDocument,
  landID: string,
  { stands, ground }: Footing,
): SceneDocument {
  const now = groundOf(scene, editor.viewport.get(), landID);
  const highest = (feet: readonly Vector[], height: (place: Vector) => number) =>
    Math.max(...feet.map(height));
  const ways = stands.map(({ feet, items }) => ({ items, way: highest(feet, now) - highest(feet, ground) }));
  return ways.reduce(
    (moved, { items, way }) => (Math.abs(way) < 0.001 ? moved : liftSceneItems(moved, items, way)),
    scene,
  );
}

/**
 * What stood on the ground stands on it again, in the step that changed the land: else the hill would bury people and
 * houses.
 */
export async function followLand(editor: EditorContext, landID: string, footing: Footing): Promise<void> {
  const viewport = editor.viewport.get();
  if (!viewport || !footing.stands.length) return;
  await viewport.complete();
  const { history } = editor;
  if (editor.viewport.get() !== viewport || !history.doc.objects.some(({ id }) => id === landID)) return;
  const next = onNewLand(editor, history.doc, landID, footing);
  if (next !== history.doc) history.live(next);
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
