import { errorText } from "../../base/error-text.ts";
import { isAlike } from "../../base/is-alike.ts";
import { createStore, type ReadableStore } from "../../base/store.ts";
import { type GestureCalls, notify } from "../../kit/index.ts";
import { type PhotoEdits, tidyEdits } from "../../photo/edits/photo-edits.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { type DevelopSteps, openedSteps, shownEdits, withStep } from "./steps.ts";

/** Milliseconds without a change until it is stored */
const rest = 350;

export type EditsPatch = { readonly [Key in keyof PhotoEdits]?: PhotoEdits[Key] | undefined };

export interface Development extends ReadableStore<DevelopSteps> {
  readonly gesture: Required<GestureCalls>;
  /** A step; within a gesture all changes are one, each made on the edits that the gesture began with. */
  edit(change: (edits: PhotoEdits) => EditsPatch): void;
  undo(): void;
  redo(): void;
  jump(index: number): void;
  /** Edits that came from elsewhere while the photo is open, such as from a sidecar: a step, and what follows keeps them. */
  take(edits: PhotoEdits | undefined): void;
  /** Stores now what waits for it. */
  flush(): Promise<void>;
}

const tell = (error: unknown) => notify(errorText(error, "These edits couldn't be stored."), "error");

/** The work on one photo while it is open. What is late is stored on this photo, whichever shows by then. */
export function developPhoto(
  photo: PhotoRecord,
  keep: (edits: PhotoEdits | undefined) => Promise<unknown>,
): Development {
  const state = createStore(openedSteps(photo.edits));
  let start: DevelopSteps | null = null;
  let stored = photo.edits;
  let isStoring = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** Not while the hand still moves: storing would hold it up. */
  const storeSoon = () => {
    clearTimeout(timer);
    if (!start) timer = setTimeout(() => void flush().catch(tell), rest);
  };
  const show = (next: DevelopSteps) => {
    state.set(next);
    storeSoon();
  };
  const jump = (index: number) => {
    start = null;
    const now = state.get();
    if (now.steps[index] && index !== now.index) show({ ...now, index });
  };
  async function flush(): Promise<void> {
    clearTimeout(timer);
    const edits = shownEdits(state.get());
    if (edits === stored) return;
    const before = stored;
    stored = edits;
    isStoring = true;
    try {
      await keep(edits);
    } catch (error) {
      stored = before;
      throw error;
    } finally {
      isStoring = false;
    }
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    gesture: {
      onStart: () => {
        start = state.get();
      },
      onEnd: () => {
        start = null;
        storeSoon();
      },
    },
    edit: (change) => {
      const from = start ?? state.get();
      show(withStep(from, tidyEdits(change(shownEdits(from) ?? {}))));
    },
    undo: () => jump(state.get().index - 1),
    redo: () => jump(state.get().index + 1),
    jump,
    take: (edits) => {
      if (start || isStoring || isAlike(edits, stored)) return;
      stored = edits;
      state.set(withStep(state.get(), edits));
    },
    flush,
  };
}
