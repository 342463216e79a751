import { add, dot, normalized, origin, sub, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import { findSceneItem, isPlaced, type PlacedItem } from "../../../model/operations/items.ts";
import { setSceneItemTransform, setSceneItemValues } from "../../../model/operations/placement.ts";
import type {
  Pose,
  SceneDocument,
  SceneObject,
  SceneTransform,
  SelectionRef,
} from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { waterLevel } from "../adding/hollows.ts";
import type { EditorContext } from "../context.ts";
import { groundHeight, isNobodysGround, landingAt, rounded } from "./landing.ts";
import type { Drag } from "./marks/mark.ts";
import { moveStep, snapped } from "./marks/steps.ts";
import { movement } from "./movement.ts";
import { placeOnPlane } from "./rays.ts";
import { isMadeToSitOn, seatAt, seatUnder } from "./seats.ts";

/** An item with a place, as it stands in the picture; nothing for paths, notes and what is gone */
export const placedItem = (scene: SceneDocument, ref: SelectionRef | undefined): PlacedItem | undefined =>
  ref && isPlaced(ref) ? (findSceneItem(scene, ref) as PlacedItem | undefined) : undefined;

/** The place of an effect may be measured from somebody's hand; that of all else is measured from the stage. */
export const anchorOf = (viewport: SceneViewport | null, { kind, id }: SelectionRef): Vector =>
  (kind === "effect" && viewport?.effectAnchor(id)) || origin;

/** As the item is seen on the stage */
export const seenTransform = (
  viewport: SceneViewport,
  ref: SelectionRef,
  { transform }: PlacedItem,
): SceneTransform => ({ ...transform, position: add(transform.position, anchorOf(viewport, ref)) });

/** Magic in somebody's hand goes along by itself. */
const isCarried = (item: PlacedItem, selection: readonly SelectionRef[]): boolean =>
  "attachment" in item && selection.some(({ id }) => id === item.attachment.objectID);

/**
 * Puts the primary item to where it shall be seen. What else is selected moves, turns and grows with it as one piece,
 * so that a table keeps what lies on it; stretching changes the primary item alone.
 */
export function moveSelection(
  editor: EditorContext,
  picture: SceneDocument,
  transform: SceneTransform,
  /** Of the primary item, at the press: whose hand it is may be on the way as well. */
  anchor: Vector,
  pose?: Pose,
): void {
  const { selection } = editor.state.get();
  const primary = selection.at(-1);
  const item = placedItem(picture, primary);
  if (!primary || !item) return;
  const time = editor.playhead.get();
  const viewport = editor.viewport.get();
  const position = rounded(sub(transform.position, anchor));
  const along = movement(item.transform, { ...transform, position }, anchor);
  const own = { ...transform, position: isCarried(item, selection) ? item.transform.position : position };
  editor.change((scene) => {
    const placed = setSceneItemTransform(scene, primary, own, time);
    const moved = pose ? setSceneItemValues(placed, primary, { pose }, time) : placed;
    return selection.slice(0, -1).reduce((changed, ref) => {
      const other = placedItem(picture, ref);
      if (!other || other.locked || isCarried(other, selection)) return changed;
      return setSceneItemTransform(changed, ref, along(other.transform, anchorOf(viewport, ref)), time);
    }, moved);
  }, "Move");
}

/**
 * Things follow the pointer over whatever lies under it, as a hand puts a mug onto a table. Lights, cameras and
 * landscapes keep their height.
 */
export function slideSelection(
  editor: EditorContext,
  viewport: SceneViewport,
  picture: SceneDocument,
  event: PointerEvent,
): Drag {
  const { selection } = editor.state.get();
  const primary = selection.at(-1)!;
  const transform = seenTransform(viewport, primary, placedItem(picture, primary)!);
  const { position } = transform;
  const anchor = anchorOf(viewport, primary);
  const isMoved = ({ id }: SceneObject): boolean => selection.some((ref) => ref.id === id);
  const mover = picture.objects.find(({ id }) => id === primary.id);
  const without = (object: SceneObject): boolean => isMoved(object) || isNobodysGround(mover, object);
  const lands = mover && !mover.terrain;
  const { left, top } = viewport.canvas.getBoundingClientRect();
  const foot = viewport.project(position) ?? { x: event.clientX - left, y: event.clientY - top };
  const [aside, above] = [left + foot.x - event.clientX, top + foot.y - event.clientY];
  const place = (x: number, y: number): Vector | undefined => {
    if (lands) return landingAt(viewport, x, y, { without });
    const sight = viewport.ray(x, y);
    const isLevel = Math.abs(sight.direction.y) < 0.2;
    const facing = normalized(vec3(sight.direction.x, 0, sight.direction.z));
    const normal = isLevel ? facing : vec3(0, 1, 0);
    const point = dot(normal, normal) ? placeOnPlane(sight, position, normal) : undefined;
    return point && mover ? { ...point, y: position.y } : point;
  };
  // Whoever is taken off a path in mid-stride still has a pose of her own.
  const person = selection.length === 1 ? findSceneItem(editor.shown.get(), primary) : undefined;
  const settle = person && "character" in person ? sitter(viewport, person, isMoved) : undefined;
  /** Somebody is held by the chest, and shown a chair with the hand. */
  const shownSeat = (x: number, y: number): Vector | undefined => {
    const [hit] = viewport.hits({ clientX: x, clientY: y }).filter(({ object }) => !isMoved(object));
    return hit && isMadeToSitOn(hit.object) ? landingAt(viewport, x, y, { without: isMoved }) : undefined;
  };
  /** On whole steps over the ground, at the height of what lies there */
  const onStep = (point: Vector | undefined): Vector | undefined => {
    if (!point || !editor.state.get().snap) return point;
    const step = (axis: "x" | "y" | "z") =>
      point[axis] === position[axis] ? position[axis] : snapped(point[axis], moveStep, true);
    const [x, z] = [step("x"), step("z")];
    return vec3(x, lands ? groundHeight(viewport, x, z, point.y + 0.3, without) : step("y"), z);
  };
  const filled = (point: Vector | undefined): Vector | undefined =>
    point && mover?.water ? { ...point, y: waterLevel(viewport, mover.water, point) } : point;
  return {
    move({ clientX, clientY }) {
      const shown = settle && shownSeat(clientX, clientY);
      const next = shown ?? filled(onStep(place(clientX + aside, clientY + above)));
      if (!next) return;
      const { pose, ...settled } = settle?.(next) ?? { ...transform, position: next, pose: undefined };
      moveSelection(editor, picture, settled, anchor, pose);
    },
  };
}

interface Settled extends SceneTransform {
  readonly pose: Pose;
}

/** People sit down where there is a seat, and get up when they are taken off it. */
export function sitter(
  viewport: SceneViewport,
  { character, transform }: SceneObject,
  isMoved: (object: SceneObject) => boolean,
): ((point: Vector) => Settled) | undefined {
  if (!character) return undefined;
  const sat = character.pose === "sit" && seatUnder(viewport, transform.position, isMoved) !== undefined;
  const pose = sat ? "stand" : character.pose;
  return (point) => {
    const seat = seatAt(viewport, point, isMoved);
    if (!seat) return { ...transform, position: point, pose };
    const rotation = { ...transform.rotation, y: seat.turn ?? transform.rotation.y };
    return { ...transform, position: seat.position, rotation, pose: "sit" };
  };
}
