import { isTurnedByPath } from "../../../model/animation/evaluate.ts";
import { findSceneItem, updateSceneItem } from "../../../model/operations/items.ts";
import { setSceneItemTransform } from "../../../model/operations/placement.ts";
import type { SceneDocument, SceneLight, SelectionRef } from "../../../model/records/index.ts";
import { lightTarget } from "../../../stage/light/light-target.ts";
import { notePlace } from "../../../stage/picking/places.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import type { EditorContext } from "../context.ts";
import { isSelected } from "../create-editor.ts";
import { aimMark, turnedLight } from "./marks/aim.ts";
import { gizmoMarks } from "./marks/gizmo.ts";
import { bracketMark, cameraMark, effectMark, lightMark, noteMark, pathMark } from "./marks/helpers.ts";
import type { Mark } from "./marks/mark.ts";
import { anchorOf, moveSelection, placedItem, seenTransform, slideSelection } from "./moving.ts";

/** All that lies over the picture, the topmost last */
export function stageMarks(editor: EditorContext, viewport: SceneViewport, picture: SceneDocument): Mark[] {
  const { selection, tool, looking, playing } = editor.state.get();
  const own = editor.tool.get();
  // Through a camera one sees the shot alone, and what the tool in the hand works with.
  if (playing || looking) return playing || !own ? [] : [...own.marks()];
  const gone = new Set(picture.objects.filter(({ hidden }) => hidden).map(({ id }) => id));
  const isOn = (kind: SelectionRef["kind"], id: string) => isSelected(selection, { kind, id });
  const marks = [
    ...picture.paths
      .filter((path) => !path.hidden)
      .map((path) => pathMark(viewport, path, `#${path.colorHex}`, isOn("path", path.id))),
    ...picture.lights
      .filter((light) => !light.hidden)
      .map((light) => lightMark(viewport, turnedLight(picture, light), isOn("light", light.id))),
    ...picture.cameras
      .filter((camera) => !camera.hidden)
      .map((camera) => cameraMark(viewport, camera, isOn("camera", camera.id))),
    ...picture.effects
      .filter(({ hidden, attachment }) => !hidden && !gone.has(attachment.objectID ?? ""))
      .map((effect) => {
        const place = seenTransform(viewport, { kind: "effect", id: effect.id }, effect).position;
        return effectMark(viewport, effect, place, isOn("effect", effect.id));
      }),
    ...picture.notes.map((note) => noteMark(viewport, note, notePlace(picture, note))),
    ...selection.map((ref) => {
      const corners = ref.kind === "object" ? viewport.outlineOf(ref.id) : undefined;
      return corners && bracketMark(viewport, corners);
    }),
  ].filter((mark) => mark !== undefined);
  return [...marks, ...(own ? own.marks() : tool ? [] : selectedGizmo(editor, viewport, picture))];
}

function selectedGizmo(editor: EditorContext, viewport: SceneViewport, picture: SceneDocument): Mark[] {
  const { selection, gizmo, local } = editor.state.get();
  const ref = selection.at(-1);
  const item = placedItem(picture, ref);
  if (!ref || !item || item.locked) return [];
  const hasSize = ref.kind === "object" || ref.kind === "effect";
  // A lamp shines all round, and who follows somebody turns by himself.
  const isRound = "kind" in item && (item.kind === "lamp" || lightTarget(picture, item) !== undefined);
  const mode = (gizmo === "scale" && !hasSize) || (gizmo === "rotate" && isRound) ? "translate" : gizmo;
  const aim = aimOf(editor, viewport, picture, ref);
  const anchor = anchorOf(viewport, ref);
  const marks = gizmoMarks({
    viewport,
    transform: seenTransform(viewport, ref, item),
    mode,
    local,
    isLed: isTurnedByPath(picture, ref.id),
    snaps: () => editor.state.get().snap,
    move: (transform) => moveSelection(editor, picture, transform, anchor),
    slide: (event) => slideSelection(editor, viewport, picture, event),
  });
  return aim ? [...marks, aim] : marks;
}

/** Spotlights, suns and cameras look somewhere. A light that follows somebody lets go of him when it is turned. */
function aimOf(
  editor: EditorContext,
  viewport: SceneViewport,
  picture: SceneDocument,
  { kind, id }: SelectionRef,
): Mark | undefined {
  const camera = kind === "camera" ? findSceneItem(picture, { kind, id }) : undefined;
  const light = kind === "light" ? findSceneItem(picture, { kind, id }) : undefined;
  if (!camera && (!light || light.kind === "lamp")) return undefined;
  const { transform } = light ? turnedLight(picture, light) : camera!;
  return aimMark({
    viewport,
    id,
    transform,
    tip: camera ? "Drag to where it looks" : "Drag to where it shines",
    turn: (rotation) =>
      editor.change((scene) => {
        const free = light ? updateSceneItem(scene, { kind: "light", id }, letGo) : scene;
        return setSceneItemTransform(free, { kind, id }, { ...transform, rotation }, editor.playhead.get());
      }, "Turn"),
  });
}

const letGo = (light: SceneLight): SceneLight => (light.targetID ? { ...light, targetID: undefined } : light);
