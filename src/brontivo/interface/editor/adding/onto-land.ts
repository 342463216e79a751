import { AffineFrame } from "../../../model/mesh/frame.ts";
import { lengthOf, sub, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import { coursePlaces, layCourses } from "../../../model/operations/courses.ts";
import type { PlacedItem, PlacedRef } from "../../../model/operations/items.ts";
import { leastRise, liftSceneItems } from "../../../model/operations/lift.ts";
import type { SceneDocument, SceneObject } from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import type { EditorContext } from "../context.ts";
import { landAbove } from "../stage/landing.ts";

/** Metres; what is higher stands on something. */
const onGround = 0.05;

/** What goes up and down as one */
interface Stand {
  /** Where it stands on the ground */
  readonly feet: Vector[];
  readonly items: PlacedRef[];
}

/** What stands in the scene, and how high the ground lay under each place; nothing for those that came later */
export interface Footing {
  readonly stands: readonly Stand[];
  /** Of all that has one, by ids: who was moved since then stands where she was put. */
  readonly places: ReadonlyMap<string, Vector>;
  readonly ground: (place: Vector) => number | undefined;
}

/** How things stood before the changes of land that they don't follow yet, since it is still being made */
const waiting = new WeakMap<EditorContext, Footing>();
/** The same for each state of a scene that was left before they did: Undo and Redo may lead back to it. */
const owed = new WeakMap<SceneDocument, Footing>();

/** How things stand before a landscape changes, comes or goes */
export function footingOn(editor: EditorContext): Footing {
  const before = waiting.get(editor);
  waiting.delete(editor);
  return before ?? newFooting(editor);
}

function newFooting(editor: EditorContext): Footing {
  const scene = editor.history.doc;
  const viewport = editor.viewport.get();
  const before = groundOf(scene, viewport);
  const things = scene.objects.filter(({ terrain, water }) => !terrain && !water);
  // Brushes write into the heights themselves.
  const heights = new Map(
    [
      ...things.map(({ transform }) => transform.position),
      ...scene.animation.tracks.flatMap(({ keys }) => keys.flatMap((key) => key.transform?.position ?? [])),
      ...coursePlaces(scene),
    ].map((place) => [spotOf(place), before(place)]),
  );
  return {
    stands: standsOf(scene, things, viewport, before),
    places: placesOf(scene),
    ground: (place) => heights.get(spotOf(place)),
  };
}

const placesOf = ({ objects, effects, lights, cameras }: SceneDocument): ReadonlyMap<string, Vector> =>
  new Map(
    [...objects, ...effects, ...lights, ...cameras].map(({ id, transform }) => [id, transform.position]),
  );

const spotOf = ({ x, y, z }: Vector): string => `${x} ${y} ${z}`;

/** Of the highest landscape at a place; beside them the ground is level. */
function groundOf({ objects }: SceneDocument, viewport: SceneViewport | null): (place: Vector) => number {
  const lands = objects.flatMap(({ id, transform }) => {
    const field = viewport?.land(id)?.field;
    const frame = AffineFrame.of(transform);
    const inside = frame.inverse();
    return field && inside ? { field, frame, inside } : [];
  });
  return (place) => {
    const heights = lands.flatMap(({ field, frame, inside }) => {
      const { x, z } = inside.point(place);
      const height = field.height(x, z);
      return height === undefined ? [] : frame.point(vec3(x, height, z)).y;
    });
    return heights.length ? Math.max(...heights) : 0;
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
  { stands, places, ground }: Footing,
): SceneDocument {
  const now = groundOf(scene, editor.viewport.get());
  const before = (place: Vector): number => ground(place) ?? now(place);
  const highest = (feet: readonly Vector[], height: (place: Vector) => number) =>
    Math.max(...feet.map(height));
  const stay = new Set(
    [...placesOf(scene)].flatMap(([id, position]) => {
      const place = places.get(id);
      return place && lengthOf(sub(place, position)) < leastRise ? id : [];
    }),
  );
  const rise = (place: Vector): number => now(place) - before(place);
  const moved = stands.reduce((lifted, { feet, items }) => {
    const way = highest(feet, now) - highest(feet, before);
    // Who stands alone may be elsewhere by the next key.
    const isAlone = feet.length === 1;
    const stepUp = (place: Vector): number =>
      isAlone && place.y < before(place) + onGround ? rise(place) : way;
    const left = items.filter(({ id }) => stay.has(id));
    return liftSceneItems(lifted, left, way, stepUp);
  }, scene);
  return layCourses(moved, scene, rise);
}

/**
 * What stood on the ground stands on it again, in the step that changed the land: else the hill would bury people and
 * houses. Whoever leaves the scene at once finds it so, too.
 */
export const followLand = (editor: EditorContext, footing: Footing): Promise<void> =>
  editor.finish(goAlong(editor, footing));

async function goAlong(editor: EditorContext, footing: Footing): Promise<void> {
  const viewport = editor.viewport.get();
  if (!viewport) return;
  waiting.set(editor, footing);
  const { history } = editor;
  const owe = () => {
    if (!history.canRedo && !owed.has(history.doc)) owed.set(history.doc, footing);
  };
  owe();
  const stop = history.subscribe(owe);
  await viewport.complete();
  await editor.untilFree();
  stop();
  if (editor.viewport.get() !== viewport || waiting.get(editor) !== footing) return;
  waiting.delete(editor);
  const next = onNewLand(editor, history.doc, footing);
  if (next !== history.doc) history.live(next);
  comeUp(viewport);
}

/** Metres that the eye keeps above the land */
const eyeHeight = 0.6;

/** Whoever has raised the land over the own eyes comes up with it; a camera that is looked through does so by itself. */
export function comeUp(viewport: SceneViewport): void {
  if (viewport.lookingThrough) return;
  const { x, y, z } = viewport.eye;
  const buried = landAbove(viewport, x, z) + eyeHeight - y;
  const [right, up, ahead] = viewport.orbit.target;
  if (buried > 0) viewport.travel({ target: [right, up + buried, ahead] });
}

/** After Undo and Redo: what stands there follows its land now, if it was left before it could. */
export function catchUpWithLand(editor: EditorContext): void {
  const footing = owed.get(editor.history.doc);
  if (footing) void followLand(editor, footing);
}

/** A room that came into a landscape stands on it as a whole: else the hills would go through it. */
export const standOnLand = (editor: EditorContext, before: SceneDocument): Promise<void> =>
  editor.finish(settle(editor, before));

async function settle(editor: EditorContext, before: SceneDocument): Promise<void> {
  const viewport = editor.viewport.get();
  const isLand = ({ terrain }: SceneObject): boolean => terrain !== undefined;
  if (!viewport || !before.objects.some(isLand)) return;
  await viewport.complete();
  await editor.untilFree();
  const { doc, live } = editor.history;
  const [objects, lights] = [
    doc.objects.filter((object) => !before.objects.includes(object)),
    doc.lights.filter((light) => !before.lights.includes(light)),
  ];
  if (editor.viewport.get() !== viewport || objects.some(isLand)) return;
  const stands = standsOf({ ...doc, objects, lights, effects: [], cameras: [] }, objects, viewport, () => 0);
  const feet = new Set(stands.flatMap((stand) => stand.feet.map(spotOf)));
  const next = onNewLand(editor, doc, {
    stands,
    places: placesOf(doc),
    ground: (place) => (feet.has(spotOf(place)) ? 0 : undefined),
  });
  if (next !== doc) live(next);
}

/** What stands on a landscape follows a single change of it. */
export function changeLand(editor: EditorContext, change: () => void): void {
  const footing = footingOn(editor);
  change();
  void followLand(editor, footing);
}

/**
 * While the hand holds a landscape, or a slider of it, only the land changes; what stands on it follows at the release.
 */
export function holdLand(editor: EditorContext) {
  let footing: Footing | undefined;
  const letGo = (): void => {
    if (footing) void followLand(editor, footing);
    footing = undefined;
  };
  return {
    isHeld: () => footing !== undefined,
    gesture: {
      onStart() {
        footing = footingOn(editor);
        editor.gesture.onStart();
      },
      onEnd() {
        editor.gesture.onEnd();
        letGo();
      },
    },
    cancel() {
      editor.cancelGesture();
      letGo();
    },
    /** Between start and end, or at once */
    change: (change: () => void): void => (footing ? change() : changeLand(editor, change)),
  };
}

const nearest = (things: readonly SceneObject[], { x, z }: Vector): SceneObject => {
  const away = ({ transform: { position } }: SceneObject) => Math.hypot(position.x - x, position.z - z);
  return things.reduce((best, each) => (away(each) < away(best) ? each : best));
};
