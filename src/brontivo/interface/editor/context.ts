import type { SceneDocument, SceneObject, SceneTransform, SelectionRef } from "../../model/records/index.ts";

export type KeyState = "none" | "has" | "on";

/** What the editor hands to every inspector and to the timeline */
export interface EditorContext {
  readonly scene: SceneDocument;
  /** The primary selected item */
  readonly selection: SelectionRef | undefined;
  /** The playhead, in seconds */
  readonly time: number;
  /** Makes `scene` an undo step; changes in a row with one merge key are one step. */
  commit(scene: SceneDocument, mergeKey?: string): void;
  updateObject(
    id: string,
    change: Partial<SceneObject> | ((object: SceneObject) => SceneObject),
    mergeKey?: string,
  ): void;
  /** Where the item has keys, this sets one at the playhead. */
  setTransform(ref: SelectionRef, transform: SceneTransform, mergeKey?: string): void;
  /** "on" with a key at the playhead, "has" with keys elsewhere */
  keyState(ref: SelectionRef): KeyState;
  toggleKey(ref: SelectionRef): void;
  /** "pose", "path:ID", "walk:ID", "walk-new:STYLE", "sculpt:ID:BRUSH" or none */
  readonly tool: string | undefined;
  setTool(tool: string | undefined): void;
  lookThrough(cameraID: string | undefined): void;
  readonly lookingThrough: string | undefined;
  cameraToView(cameraID: string): void;
  dropToGround(objectID: string): void;
  capture(): void;
  importPicture(objectID?: string): void;
}
