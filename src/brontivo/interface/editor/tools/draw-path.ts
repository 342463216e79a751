import { roundTo } from "../../../../base/maths.ts";
import { keysText } from "../../../../base/platform.ts";
import { notify } from "../../../../kit/index.ts";
import { sub, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import { addSceneObjects } from "../../../model/operations/add.ts";
import { layWalkway } from "../../../model/operations/courses.ts";
import { findSceneItem, updateSceneObject } from "../../../model/operations/items.ts";
import { touchScene } from "../../../model/operations/touch.ts";
import {
  defaultWalkway,
  identityTransform,
  newSceneObject,
  pathRecord,
  type SceneDocument,
  type SceneObject,
  type SelectionRef,
  type WalkwayStyle,
} from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { libraryCatalogue } from "../adding/catalogue.ts";
import type { EditorContext } from "../context.ts";
import { landingAt } from "../stage/landing.ts";
import { pathMark } from "../stage/marks/helpers.ts";
import type { StageTool } from "./stage-tool.ts";

interface Drawn {
  readonly scene: SceneDocument;
  readonly ref: SelectionRef;
}

/** Where somebody walks, and walkways: clicks on the ground lay points, Enter keeps them. */
export function drawPath(editor: EditorContext, viewport: SceneViewport, tool: string): StageTool {
  const [kind, id = ""] = splitTool(tool);
  const isMovement = kind === "path";
  const colour = isMovement ? "walk" : "lay";
  let points: readonly Vector[] = [];
  let next: Vector | undefined;

  const groundAt = ({ clientX, clientY }: PointerEvent): Vector | undefined => {
    const point = landingAt(viewport, clientX, clientY, { without: isThing });
    return point && vec3(roundTo(point.x, 2), roundTo(point.y, 2), roundTo(point.z, 2));
  };

  function finish(): void {
    editor.setTool(undefined);
    if (points.length < 2) return;
    const drawn = isMovement
      ? withMovement(editor.history.doc, id, points, editor.playhead.get())
      : kind === "walk"
        ? withNewCourse(editor.history.doc, id, points)
        : withWalkway(editor.history.doc, id as WalkwayStyle, points);
    editor.change(() => drawn.scene, isMovement ? "Draw movement" : "Lay path");
    editor.select([drawn.ref]);
    if (isMovement) notify("Press Space to watch them walk it");
  }

  return {
    hint: `Click along the ground · ${keysText("⌫")} removes the last point · Enter to finish · Esc to cancel`,
    marks() {
      const line = next ? [...points, next] : points;
      return [pathMark(viewport, { id: "__draft__", points: line }, colour)].filter(
        (mark) => mark !== undefined,
      );
    },
    hover(_spot, event) {
      next = points.length ? groundAt(event) : undefined;
      return points.length > 0;
    },
    click(event) {
      const point = groundAt(event);
      if (point) points = [...points, point];
      next = undefined;
    },
    key(chord) {
      if (chord === "Enter") finish();
      else if (chord === "Backspace" || chord === "Delete" || (chord === "Mod+Z" && points.length))
        points = points.slice(0, -1);
      else return false;
      return true;
    },
  };
}

/** "path:ID", "walk:ID" and "walk-new:STYLE" */
const splitTool = (tool: string): string[] => [
  tool.slice(0, tool.indexOf(":")),
  tool.slice(tool.indexOf(":") + 1),
];

/** Paths lie on land, floors and stairs, not on the things that stand there. */
const isThing = ({ category, water }: SceneObject): boolean =>
  Boolean(water) || (category !== "terrain" && category !== "structure");

/** Metres a second of somebody who walks */
const pace = 1.3;

function withMovement(
  scene: SceneDocument,
  subjectID: string,
  points: readonly Vector[],
  time: number,
): Drawn {
  const subject = findSceneItem(scene, { kind: "object", id: subjectID });
  const old = scene.paths.find((path) => path.subjectID === subjectID);
  const length = points.slice(1).reduce((sum, point, place) => {
    const way = sub(point, points[place]!);
    return sum + Math.hypot(way.x, way.z);
  }, 0);
  const path = pathRecord.make({
    ...(old && { id: old.id }),
    name: `${subject?.name ?? "Someone"} moves`,
    subjectID,
    points,
    startTime: old?.startTime ?? time,
    travelDuration: Math.max(1, roundTo(length / pace, 1)),
  });
  const paths = old ? scene.paths.with(scene.paths.indexOf(old), path) : [...scene.paths, path];
  const { animation } = scene;
  const duration = Math.max(animation.duration, Math.ceil(path.startTime + path.travelDuration));
  return {
    scene: touchScene({ ...scene, paths, animation: { ...animation, duration: Math.min(3600, duration) } }),
    ref: { kind: "path", id: path.id },
  };
}

/** Points of a walkway are relative to it, and keep the height of the land that they were laid on. */
function courseOf(points: readonly Vector[]) {
  const [start] = points as readonly [Vector];
  return { position: start, path: points.map((point) => sub(point, start)) };
}

const withNewCourse = (scene: SceneDocument, id: string, points: readonly Vector[]): Drawn => ({
  scene: updateSceneObject(scene, id, (object) => layWalkway(object, points)),
  ref: { kind: "object", id },
});

function withWalkway(scene: SceneDocument, style: WalkwayStyle, points: readonly Vector[]): Drawn {
  const { position, path } = courseOf(points);
  const name = libraryCatalogue.find((item) => item.walkway === style)?.name ?? "Path";
  const object = newSceneObject(name, "bv.walkway", "terrain", {
    walkway: { ...defaultWalkway(style), path },
    transform: { ...identityTransform(), position },
  });
  return { scene: addSceneObjects(scene, [object]), ref: { kind: "object", id: object.id } };
}
