import type { PlacedItem } from "../../../model/operations/items.ts";
import { setSceneItemTransform } from "../../../model/operations/placement.ts";
import type { SceneDocument, SelectionRef } from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import type { EditorContext } from "../context.ts";
import { isSelected } from "../create-editor.ts";
import { aimMark } from "./marks/aim.ts";
import { gizmoMarks } from "./marks/gizmo.ts";
import { bracketMark, cameraMark, effectMark, lightMark, noteMark, pathMark } from "./marks/helpers.ts";
import type { Mark } from "./marks/mark.ts";
import { moveSelection, placedItem, seenTransform, slideSelection } from "./moving.ts";

/** All that lies over the picture, the topmost last */
export function stageMarks(editor: EditorContext, viewport: SceneViewport, picture: SceneDocument): Mark[] {
  const { selection, tool, looking, playing } = editor.state.get();
  if (playing || looking) return [];
  const isOn = (kind: SelectionRef["kind"], id: string) => isSelected(selection, { kind, id });
  const marks = [
    ...picture.paths
      .filter((path) => !path.hidden)
      .map((path) => pathMark(viewport, path, isOn("path", path.id) ? "hold" : "walk")),
    ...picture.lights
      .filter((light) => !light.hidden)
      .map((light) => lightMark(viewport, light, isOn("light", light.id))),
    ...picture.cameras
      .filter((camera) => !camera.hidden)
      .map((camera) => cameraMark(viewport, camera, isOn("camera", camera.id))),
    ...picture.effects
      .filter((effect) => !effect.hidden)
      .map((effect) => {
        const place = seenTransform(viewport, { kind: "effect", id: effect.id }, effect).position;
        return effectMark(viewport, effect, place, isOn("effect", effect.id));
      }),
    ...picture.notes.map((note) => noteMark(viewport, note)),
    ...selection.map((ref) => {
      const corners = ref.kind === "object" ? viewport.outlineOf(ref.id) : undefined;
      return corners && bracketMark(viewport, corners);
    }),
  ].filter((mark) => mark !== undefined);
  const own = editor.tool.get();
  return [...marks, ...(own ? own.marks() : tool ? [] : selectedGizmo(editor, viewport, picture))];
}

function selectedGizmo(editor: EditorContext, viewport: SceneViewport, picture: SceneDocument): Mark[] {
  const { selection, gizmo, local, snap } = editor.state.get();
  const ref = selection.at(-1);
  const item = placedItem(picture, ref);
  if (!ref || !item || item.locked) return [];
  const hasSize = ref.kind === "object" || ref.kind === "effect";
  // A lamp shines all round: there is nothing to turn.
  const isRound = "kind" in item && item.kind === "lamp";
  const mode = (gizmo === "scale" && !hasSize) || (gizmo === "rotate" && isRound) ? "translate" : gizmo;
  const aim = aimOf(editor, viewport, ref, item);
  const marks = gizmoMarks({
    viewport,
    transform: seenTransform(viewport, ref, item),
    mode,
    local,
    snap,
    move: (transform) => moveSelection(editor, picture, transform),
    slide: (event) => slideSelection(editor, viewport, picture, event),
  });
  return aim ? [...marks, aim] : marks;
}

/** Spotlights, suns and cameras look somewhere; a light that follows somebody does it by itself. */
function aimOf(
  editor: EditorContext,
  viewport: SceneViewport,
  ref: SelectionRef,
  item: PlacedItem,
): Mark | undefined {
  const isCamera = ref.kind === "camera";
  const isLight = "kind" in item && item.kind !== "lamp" && !item.targetID;
  if (!isCamera && !isLight) return undefined;
  const { transform } = item;
  return aimMark({
    viewport,
    transform,
    tip: isCamera ? "Drag to where it looks" : "Drag to where it shines",
    turn: (rotation) =>
      editor.change(
        (scene) => setSceneItemTransform(scene, ref, { ...transform, rotation }, editor.playhead.get()),
        "Turn",
      ),
  });
}
