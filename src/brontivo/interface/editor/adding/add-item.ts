import { degrees } from "../../../../base/maths.ts";
import { notify } from "../../../../kit/index.ts";
import { AffineFrame } from "../../../model/mesh/frame.ts";
import { add, mul, normalized, sub, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import { addSceneLight, addSceneObjects } from "../../../model/operations/add.ts";
import { applyStarterSet } from "../../../model/operations/apply-starter-set.ts";
import { touchScene } from "../../../model/operations/touch.ts";
import type {
  LightKind,
  PlacedEffect,
  SceneDocument,
  SceneObject,
  SelectionRef,
  StarterSet,
} from "../../../model/records/index.ts";
import { starterSetView } from "../../../model/sets/starter-sets.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { addCameraHere } from "../actions.ts";
import type { EditorContext } from "../context.ts";
import { isFurniture, landingAt, rounded } from "../stage/landing.ts";
import { rotationTowards } from "../stage/marks/aim.ts";
import { placedItem, sitter } from "../stage/moving.ts";
import { freeSeat } from "../stage/seats.ts";
import type { LibraryItem } from "./catalogue.ts";
import { freeGround, reachOf } from "./free-ground.ts";
import { hollowNear, lowest, waterLevel } from "./hollows.ts";
import { importPictures } from "./import-pictures.ts";
import { type Footing, followLand, footingOn, standOnLand } from "./onto-land.ts";
import { isChair, isSmall, modelSize, placeInSight, placeOnTable, tableAt, turnToTable } from "./tables.ts";

/** A thing of the library on its way into the scene */
export interface NewThing {
  readonly ref: SelectionRef;
  /** Metres about its middle */
  readonly reach: number;
  readonly object?: SceneObject;
  readonly isLand?: boolean;
  /** The scene with it at a place on the ground */
  at(scene: SceneDocument, point: Vector): SceneDocument;
}

/** Where things come in when they are clicked: somewhat below the middle of the stage */
const entry = { x: 0.5, y: 0.58 };

export function addItem(editor: EditorContext, item: LibraryItem): void {
  const viewport = editor.viewport.get();
  const start = entryPoint(editor);
  if (item.action === "camera") {
    if (addCameraHere(editor)) notify("Camera added where you're looking");
    return;
  }
  const light = lightKind(item);
  if (light) {
    const lit = forSelected(editor);
    const made = addSceneLight(editor.history.doc, light, lit?.from ?? start);
    const ref = { kind: "light", id: made.id } as const;
    editor.change(() => (lit ? lightUp(made.scene, ref, lit.face) : made.scene), `Add ${item.name}`);
    editor.select([ref]);
    return;
  }
  if (item.room) {
    addRoom(editor, item.room, item.name);
    return;
  }
  if (item.action === "walkway") {
    editor.setTool(`walk-new:${item.walkway}`);
    notify("Click along the ground to lay the path · Enter to finish");
    return;
  }
  if (item.action === "path") {
    drawMovement(editor);
    return;
  }
  if (item.action === "picture") {
    void importPictures(editor, { place: start });
    return;
  }
  const thing = newThing(editor, item);
  if (!thing) return;
  const place = (viewport && placeFor(editor, viewport, thing)) ?? start;
  const footing = thing.isLand ? footingOn(editor) : undefined;
  editor.change((scene) => thing.at(scene, place), `Add ${item.name}`);
  editor.select([thing.ref]);
  if (footing) riseWithLand(editor, thing.ref.id, footing);
}

/** Hills come up around the eye, and under all that stands there. */
export function riseWithLand(editor: EditorContext, landID: string, footing: Footing): void {
  editor.viewport.get()?.frame([landID]);
  void followLand(editor, footing);
}

/**
 * With a table selected, or something at it, small things come onto it, chairs to its side and people onto them. Else
 * small things come onto the table or shelf that one looks at.
 */
function placeFor(editor: EditorContext, viewport: SceneViewport, thing: NewThing): Vector | undefined {
  const { object, reach } = thing;
  const start = entryPoint(editor);
  if (object?.water) return hollowNear(viewport, object.water, start);
  if (!reach) return start;
  const shown = editor.shown.get();
  const { objects } = shown;
  const selected = placedItem(shown, editor.state.get().selection.at(-1));
  const table = object && selected && tableAt(viewport, objects, selected.transform.position);
  if (object?.character && selected && "assetID" in selected) {
    const isAtTable = ({ transform }: SceneObject): boolean =>
      table !== undefined && tableAt(viewport, objects, transform.position) === table;
    const seat = freeSeat(objects, selected, isAtTable);
    if (seat) return seat;
  }
  const isLittle = object && isSmall(object);
  if (isLittle) {
    const onTable = table && placeOnTable(viewport, objects, table, reach);
    const place = onTable ?? placeInSight(viewport, objects, reach);
    if (place) return place;
  }
  const from = table && isChair(object) ? table.transform.position : start;
  const height = isLittle ? modelSize(object.assetID)!.height : undefined;
  return freeGround(viewport, objects, from, { reach, height });
}

/** Of the selected person or animal, else of the first one */
function drawMovement(editor: EditorContext): void {
  const living = editor.history.doc.objects.filter(({ character, pet }) => character || pet);
  const selected = editor.state.get().selection.at(-1)?.id;
  const subject = living.find(({ id }) => id === selected) ?? living[0];
  if (subject) editor.setTool(`path:${subject.id}`);
  notify(subject ? "Click points on the ground · Enter to finish" : "Add a character or an animal first");
}

/** An empty stage becomes the set, seen from where that looks best. */
function addRoom(editor: EditorContext, room: StarterSet, name: string): void {
  const before = editor.history.doc;
  const isEmpty = !before.objects.length;
  editor.change((scene) => applyStarterSet(scene, room, isEmpty), `Add ${name}`);
  const view = isEmpty && starterSetView(room);
  if (view) editor.viewport.get()?.travel(view);
  else void standOnLand(editor, before).then(() => editor.viewport.get()?.frame());
  notify(`Added the ${name.toLowerCase()}`);
}

export const lightKind = ({ action }: LibraryItem): LightKind | undefined =>
  action === "sun" || action === "lamp" || action === "spotlight" ? action : undefined;

/** Metres from somebody's middle to a new lamp */
const lampAway = 1.2;

interface Lit {
  /** On the ground under the lamp */
  readonly from: Vector;
  /** What the lamp shall light */
  readonly face: Vector;
}

/** People get the light on their faces, things on the side that one sees. */
function forSelected(editor: EditorContext): Lit | undefined {
  const viewport = editor.viewport.get();
  const selected = editor.state.get().selection.at(-1);
  const item = placedItem(editor.shown.get(), selected);
  if (!viewport || !item || selected?.kind !== "object" || ("terrain" in item && item.terrain))
    return undefined;
  const { position } = item.transform;
  const ahead = AffineFrame.of(item.transform).c2;
  const isPerson = "character" in item && item.character;
  const way = isPerson ? vec3(ahead.x, 0, ahead.z) : sub(viewport.eye, position);
  const share = lampAway / Math.max(isPerson ? 0 : lampAway, Math.hypot(way.x, way.z) || 1);
  const from = vec3(position.x + way.x * share, position.y, position.z + way.z * share);
  const { min, max } = viewport.boundsOf(selected.id);
  return { from, face: vec3(position.x, min.y + (max.y - min.y) * 0.85, position.z) };
}

/** Spotlights look at what they were brought for. */
function lightUp(scene: SceneDocument, ref: SelectionRef, face: Vector): SceneDocument {
  const light = scene.lights.find(({ id }) => id === ref.id)!;
  if (light.kind !== "spotlight") return scene;
  const { transform } = light;
  const rotation = rotationTowards(transform.position, face);
  const lights = scene.lights.map((each) =>
    each === light ? { ...light, transform: { ...transform, rotation } } : each,
  );
  return { ...scene, lights };
}

function entryPoint({ viewport }: EditorContext): Vector {
  const stage = viewport.get();
  if (!stage) return vec3();
  const { left, top, width, height } = stage.canvas.getBoundingClientRect();
  // Nobody who clicks "Hero" wants him on the table.
  return landingAt(stage, left + width * entry.x, top + height * entry.y, { without: isFurniture }) ?? vec3();
}

/** Nothing for items that are no thing, such as cameras and sets */
export function newThing(editor: EditorContext, item: LibraryItem): NewThing | undefined {
  const light = lightKind(item);
  if (light) return newLight(editor, light);
  const effect = item.effect?.();
  if (effect) return newEffect(effect);
  const object = item.make?.();
  return object && newObject(editor, object);
}

/** Metres from what a light is dropped on: a lamp hangs close before it, a spotlight shines down on it. */
const lampBefore = 0.5;
const spotAway = 1.6;

/** Lights what it is put on, from the side on which one stands. */
function newLight({ history, viewport }: EditorContext, kind: LightKind): NewThing {
  const { scene: lit, id } = addSceneLight(history.doc, kind, vec3());
  const light = lit.lights.find((each) => each.id === id)!;
  const { transform } = light;
  return {
    ref: { kind: "light", id },
    reach: 0,
    at(scene, point) {
      const towards = normalized(sub(viewport.get()?.eye ?? vec3(0, 1, 0), point));
      const level = normalized(vec3(towards.x, 0, towards.z));
      const position = rounded(
        kind === "sun"
          ? add(transform.position, point)
          : kind === "lamp"
            ? add(point, mul(towards, lampBefore))
            : add(point, mul(add(level, vec3(0, 1, 0)), spotAway)),
      );
      const rotation = kind === "spotlight" ? rotationTowards(position, point) : transform.rotation;
      const placed = { ...light, transform: { ...transform, position, rotation } };
      return touchScene({ ...scene, lights: [...scene.lights, placed] });
    },
  };
}

function newEffect(effect: PlacedEffect): NewThing {
  const { transform } = effect;
  return {
    ref: { kind: "effect", id: effect.id },
    reach: 0,
    at: (scene, point) => {
      const position = rounded(add(transform.position, point));
      const placed = { ...effect, transform: { ...transform, position } };
      return touchScene({ ...scene, effects: [...scene.effects, placed] });
    },
  };
}

/** People and animals look at whoever adds them, and no two have one name. */
function newObject({ history, viewport }: EditorContext, made: SceneObject): NewThing {
  const isLiving = Boolean(made.character || made.pet);
  const stage = viewport.get();
  const yaw = stage?.orbit.yaw ?? 0;
  const towards = vec3(0, isLiving ? Math.round(degrees(yaw)) % 360 : 0, 0);
  const object = isLiving ? { ...made, name: freeName(history.doc, made.name) } : made;
  return {
    ref: { kind: "object", id: object.id },
    reach: reachOf(object),
    object,
    isLand: Boolean(object.terrain),
    at(scene, point) {
      const isOwn = ({ id }: SceneObject): boolean => id === object.id;
      const facing = stage && isChair(object) ? turnToTable(stage, scene.objects, point) : undefined;
      const rotation = facing === undefined ? towards : vec3(0, facing, 0);
      const turned = { ...object, transform: { ...object.transform, rotation } };
      const settled = stage && sitter(stage, turned, isOwn)?.(point);
      if (settled) {
        const { pose, ...place } = settled;
        const transform = { ...place, position: rounded(place.position) };
        return addSceneObjects(scene, [{ ...object, transform, character: { ...object.character!, pose } }]);
      }
      const position = object.terrain
        ? vec3()
        : object.water
          ? { ...point, y: stage ? waterLevel(stage, object.water, point) : Math.max(point.y, lowest) }
          : point;
      const transform = { ...object.transform, position: rounded(position), rotation };
      return addSceneObjects(scene, [{ ...object, transform }]);
    },
  };
}

function freeName({ objects }: SceneDocument, name: string): string {
  const taken = new Set(objects.map((object) => object.name));
  let free = name;
  for (let number = 2; taken.has(free); number++) free = `${name} ${number}`;
  return free;
}
