import type { SceneObject } from "../../../model/records/index.ts";
import type { EditorContext } from "../context.ts";
import { isNobodysGround, landingAt, pointedAt } from "../stage/landing.ts";
import { type NewThing, newThing, riseWithLand } from "./add-item.ts";
import type { LibraryItem } from "./catalogue.ts";
import { type Footing, followLand, footingOn } from "./onto-land.ts";

/** What is being dragged out of the library; the browser tells it only at the drop. */
let carried: LibraryItem | null = null;

export const carry = (item: LibraryItem | null): void => {
  carried = item;
};

/**
 * While an item is dragged over the stage it is there already, on what lies under the pointer. Gives the call that
 * lets go of the stage.
 */
export function takeDrops(editor: EditorContext, stage: HTMLElement): () => void {
  let thing: NewThing | undefined;
  /** How things stood before a landscape was carried in */
  let footing: Footing | undefined;

  function over(event: DragEvent): void {
    const viewport = editor.viewport.get();
    if (!carried || !viewport) return;
    event.preventDefault();
    event.dataTransfer!.dropEffect = "copy";
    if (!thing) {
      thing = newThing(editor, carried);
      if (!thing) return;
      footing = thing.isLand ? footingOn(editor) : undefined;
      editor.gesture.onStart();
    }
    const { ref, object: mover, at } = thing;
    const { clientX: x, clientY: y } = event;
    const isOwn = (object: SceneObject) => object.id === ref.id || isNobodysGround(mover, object);
    const point =
      ref.kind === "light" ? pointedAt(viewport, x, y) : landingAt(viewport, x, y, { without: isOwn });
    if (point) editor.change((scene) => at(scene, point));
  }
  function leave(event: DragEvent): void {
    if (event.relatedTarget instanceof Node && stage.contains(event.relatedTarget)) return;
    if (thing) editor.cancelGesture();
    if (footing) void followLand(editor, footing);
    thing = footing = undefined;
  }
  function drop(event: DragEvent): void {
    if (!thing) return;
    event.preventDefault();
    editor.gesture.onEnd();
    editor.select([thing.ref]);
    if (footing) riseWithLand(editor, thing.ref.id, footing);
    thing = footing = undefined;
  }

  const listeners = { dragover: over, dragleave: leave, drop } as const;
  for (const [name, listener] of Object.entries(listeners))
    stage.addEventListener(name, listener as (event: Event) => void);
  return () => {
    for (const [name, listener] of Object.entries(listeners))
      stage.removeEventListener(name, listener as (event: Event) => void);
  };
}
