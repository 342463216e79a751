import { createStore, type Store } from "../../base/store.ts";
import type { TransformReport } from "../../canvas/editor/requests.ts";
import type { TransformEachSpec } from "../../design/operations/transform-each.ts";

/** What commands keep between their calls, for as long as a workspace is mounted. */
export interface CommandMemory {
  /** What "Transform again" repeats */
  readonly lastTransform: TransformReport | EachReport | null;
  /** Selected pixels that were lifted out of their layer to be transformed */
  readonly floating: FloatingSelection | null;
  /** The workspace is gone: nothing may be changed any more. */
  readonly ended: boolean;
  /** Settles when no gesture is running that would draw over a change */
  readonly pointerFree: Promise<void>;
  /** The pointer is down: something may be dragged. */
  readonly pointerHeld: boolean;
}

interface EachReport {
  readonly kind: "each";
  readonly spec: TransformEachSpec;
  readonly copy: boolean;
}

export interface FloatingSelection {
  readonly boardID: string;
  readonly floatID: string;
  /** The layer that it came from */
  readonly intoID: string;
}

export const createCommandMemory = (): Store<CommandMemory> =>
  createStore<CommandMemory>({
    lastTransform: null,
    floating: null,
    ended: false,
    pointerFree: Promise.resolve(),
    pointerHeld: false,
  });

/** Follows the pointer and the workspace's end. */
export function keepMemory(memory: Store<CommandMemory>): () => void {
  let letGo = () => {};
  const press = () => {
    letGo();
    const pointerFree = new Promise<void>((resolve) => (letGo = resolve));
    memory.patch({ pointerFree, pointerHeld: true });
  };
  // After the gesture itself has seen the release
  const release = () => {
    memory.patch({ pointerHeld: false });
    setTimeout(letGo);
  };
  const ends = ["pointerup", "pointercancel", "blur"] as const;
  memory.patch({ ended: false });
  window.addEventListener("pointerdown", press, true);
  for (const name of ends) window.addEventListener(name, release, true);
  return () => {
    letGo();
    memory.patch({ ended: true });
    window.removeEventListener("pointerdown", press, true);
    for (const name of ends) window.removeEventListener(name, release, true);
  };
}
