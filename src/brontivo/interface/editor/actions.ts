import { clamp, roundTo } from "../../../base/maths.ts";
import { notify } from "../../../kit/index.ts";
import { vec3 } from "../../model/mesh/vectors.ts";
import { addSceneCamera } from "../../model/operations/add.ts";
import { findSceneItem, type PlacedItem, toggleItemFlag } from "../../model/operations/items.ts";
import { setSceneItemTransform } from "../../model/operations/placement.ts";
import { deleteSceneSelection, duplicateSceneSelection } from "../../model/operations/selection.ts";
import type { SceneDocument, SelectionRef } from "../../model/records/index.ts";
import { changeLand } from "./adding/onto-land.ts";
import type { EditorContext } from "./context.ts";
import { waysDown } from "./stage/falling.ts";

/* What commands, menus and panels have in common */

export function deleteSelected(editor: EditorContext): void {
  const { selection } = editor.state.get();
  const { doc } = editor.history;
  const kept = selection.filter((ref) => {
    const item = findSceneItem(doc, ref);
    return item && "locked" in item && item.locked;
  });
  const gone = selection.filter((ref) => !kept.includes(ref));
  const [first] = kept;
  const name = first && (findSceneItem(doc, first) as PlacedItem).name;
  if (name !== undefined) notify(`${name} is locked. Unlock it in the list to delete it.`);
  const remove = () => editor.change((scene) => deleteSceneSelection(scene, gone), "Delete");
  // People and houses would else be left in the air.
  const isLand = doc.objects.some(({ terrain, id }) => terrain && gone.some((ref) => ref.id === id));
  if (isLand) changeLand(editor, remove);
  else if (gone.length) remove();
  editor.select(kept);
}

export function duplicateSelected(editor: EditorContext): void {
  editor.state.patch({ playing: false });
  const { selection } = editor.state.get();
  const copied = duplicateSceneSelection(editor.history.doc, selection, undefined, editor.shown.get());
  if (!copied.selection.length) return;
  editor.change(() => copied.scene, "Duplicate");
  editor.select(copied.selection);
}

type Flag = "hidden" | "locked";

/** Of the primary item: commands are named after it. */
export function isFlagged({ state, history }: EditorContext, flag: Flag): boolean {
  const ref = state.get().selection.at(-1);
  return ref !== undefined && hasFlag(history.doc, ref, flag);
}

function hasFlag(scene: SceneDocument, ref: SelectionRef, flag: Flag): boolean {
  const item = findSceneItem(scene, ref);
  return item !== undefined && flag in item && (item as PlacedItem)[flag];
}

/** All that is selected is like the primary item afterwards. */
export function flipSelected(editor: EditorContext, flag: Flag): void {
  const { selection } = editor.state.get();
  const before = isFlagged(editor, flag);
  editor.change((scene) =>
    selection
      .filter((ref) => hasFlag(scene, ref, flag) === before)
      .reduce((changed, ref) => toggleItemFlag(changed, ref, flag), scene),
  );
}

/** What is hidden stays out: Delete would take it away unseen. */
export function selectAll(editor: EditorContext): void {
  const open = editor.history.doc.objects.filter(({ locked, hidden }) => !locked && !hidden);
  editor.select(open.map(({ id }) => ({ kind: "object", id })));
}

/** Objects come down onto what lies under them where they are seen; what a landscape has buried comes up. */
export function dropToGround(editor: EditorContext): void {
  const { state, shown, playhead } = editor;
  const viewport = editor.viewport.get();
  if (!viewport) return;
  state.patch({ playing: false });
  const { selection } = state.get();
  const chosen = shown.get().objects.filter(({ id }) => selection.some((ref) => ref.id === id));
  const ways = waysDown(viewport, chosen);
  const drop = () =>
    editor.change(
      (scene) =>
        chosen.reduce((changed, { id, transform }) => {
          const { x, y, z } = transform.position;
          const position = vec3(x, roundTo(y + ways.get(id)!, 2), z);
          return setSceneItemTransform(
            changed,
            { kind: "object", id },
            { ...transform, position },
            playhead.get(),
          );
        }, scene),
      "Drop to ground",
    );
  if (chosen.some(({ terrain }) => terrain)) changeLand(editor, drop);
  else drop();
}

export function frameSelected(editor: EditorContext): void {
  const ids = editor.state.get().selection.map(({ id }) => id);
  editor.viewport.get()?.frame(ids.length ? ids : undefined);
}

/** Looks through the shot camera, else the first one; without any, one is made where one stands. */
export function toggleShot(editor: EditorContext): void {
  const { state, history } = editor;
  if (state.get().looking) {
    state.patch({ looking: undefined });
    return;
  }
  const { cameras, activeCameraID } = history.doc;
  const camera = cameras.find(({ id }) => id === activeCameraID) ?? cameras[0];
  const id = camera?.id ?? addCameraHere(editor);
  if (!camera && id) notify("Made a shot camera from this view");
  state.patch({ looking: id });
}

export function addCameraHere(editor: EditorContext): string | undefined {
  const viewport = editor.viewport.get();
  if (!viewport) return undefined;
  const made = addSceneCamera(editor.history.doc, viewport.viewTransform());
  editor.change(() => made.scene, "Add camera");
  editor.select([{ kind: "camera", id: made.id }]);
  return made.id;
}

export function movePlayhead(editor: EditorContext, seconds: number): void {
  const { duration } = editor.history.doc.animation;
  editor.state.patch({ playing: false });
  editor.playhead.set((time) => clamp(time + seconds, 0, duration));
}

/** Says where the scene lies. */
export async function saveNow(editor: EditorContext): Promise<void> {
  const { saver } = editor;
  if (!(await saver.save())) return notify(saver.complaint || "Couldn't save the scene.", "error");
  const folders = (saver.path ?? "").split(/[\\/]/).slice(0, -1);
  const isLibrarys = folders.slice(-2).join("/") === "Brontivo/Scenes";
  notify(`Saved in ${isLibrarys ? "Documents › Brontivo" : `“${folders.at(-1)}”`}`, "success");
}
