import { roundTo } from "../../../../base/maths.ts";
import { strides } from "../../../model/living/pose-angles.ts";
import {
  type PoseHandle,
  poseAdjustForDrag,
  poseHandleAim,
  poseHandleJoints,
} from "../../../model/living/posing.ts";
import { characterJointTransforms } from "../../../model/living/skeleton.ts";
import { AffineFrame } from "../../../model/mesh/frame.ts";
import { add, normalized, sub, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import { findSceneItem } from "../../../model/operations/items.ts";
import { setSceneItemValues } from "../../../model/operations/placement.ts";
import type { Character, PoseAdjust, SceneObject, SelectionRef } from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import type { EditorContext } from "../context.ts";
import { between, type Drag, type Mark, within } from "../stage/marks/mark.ts";
import { placeOnPlane } from "../stage/rays.ts";
import type { StageTool } from "./stage-tool.ts";

const words: Readonly<Record<PoseHandle, string>> = {
  leftHand: "left hand",
  rightHand: "right hand",
  leftFoot: "left foot",
  rightFoot: "right foot",
  head: "head",
};

/** The dots lie in the palms, on the feet and on top of the head, which leaves the face free. Parts of the height */
const places: Readonly<Record<PoseHandle, Vector>> = {
  leftHand: vec3(0, -0.045),
  rightHand: vec3(0, -0.045),
  leftFoot: vec3(0, -0.03, 0.03),
  rightFoot: vec3(0, -0.03, 0.03),
  head: vec3(0, 0.135),
};

/** Hands, feet and head of the selected person follow the pointer. */
export function poseTool(editor: EditorContext, viewport: SceneViewport): StageTool {
  const person = (): SceneObject | undefined => {
    const ref = editor.state.get().selection.at(-1);
    // As seen: the dots lie on the hands of somebody who walks, too.
    const picture = viewport.evaluate(editor.history.doc, editor.playhead.get());
    const object = ref?.kind === "object" && findSceneItem(picture, { kind: "object", id: ref.id });
    return object && "character" in object && !object.locked ? object : undefined;
  };
  return {
    get hint() {
      const character = person()?.character;
      const way = !character
        ? "Select a character to pose it"
        : strides(character)
          ? "Hands and feet swing on the way · move the playhead beyond it to pose them"
          : "Drag the gold dots to pose hands, feet and head";
      return `${way} · P or Esc to finish`;
    },
    marks() {
      const object = person();
      if (!object?.character) return [];
      const { character } = object;
      const all = Object.keys(poseHandleJoints) as PoseHandle[];
      // Steps take the place of what the hand would add.
      return (strides(character) ? (["head"] as const) : all)
        .map((handle) => handleMark(editor, viewport, object, character, handle))
        .filter((mark) => mark !== undefined);
    },
  };
}

function handleMark(
  editor: EditorContext,
  viewport: SceneViewport,
  { id, transform }: SceneObject,
  character: Character,
  handle: PoseHandle,
): Mark | undefined {
  const frame = AffineFrame.of(transform);
  const height = character.heightCm / 100;
  const { x, y, z } = places[handle];
  const joint = characterJointTransforms(character).get(poseHandleJoints[handle])!;
  const dot = frame.point(joint.point(vec3(x * height, y * height, z * height)));
  const spot = viewport.project(dot);
  if (!spot) return undefined;

  function press(event: PointerEvent): Drag {
    const facing = normalized(sub(dot, viewport.eye));
    const inward = frame.inverse();
    const at = ({ clientX, clientY }: PointerEvent) =>
      placeOnPlane(viewport.ray(clientX, clientY), dot, facing);
    const first = at(event) ?? dot;
    const aim = frame.point(poseHandleAim(character, handle));
    const ref: SelectionRef = { kind: "object", id };
    return {
      move(moved) {
        const place = at(moved);
        if (!place || !inward) return;
        const point = inward.point(add(aim, sub(place, first)));
        const poseAdjust = rounded(poseAdjustForDrag(character, handle, point));
        editor.change(
          (scene) => setSceneItemValues(scene, ref, { poseAdjust }, editor.playhead.get()),
          "Pose",
        );
      },
    };
  }

  return {
    tip: `Drag the ${words[handle]}`,
    reach: (at) => within(between(at, spot), 14),
    draw(pen, isLit) {
      if (isLit) pen.dot(spot, 17, "holdSoft", "hold", 1.5);
      pen.dot(spot, isLit ? 8 : 7, "hold");
    },
    press,
  };
}

function rounded(adjust: PoseAdjust): PoseAdjust {
  const entries = Object.entries(adjust) as [keyof PoseAdjust, number][];
  return Object.fromEntries(entries.map(([key, value]) => [key, roundTo(value, 2)])) as Record<
    keyof PoseAdjust,
    number
  >;
}
