import { idle, idlePauses } from "../../../base/idle.ts";
import { createKeyedQueue } from "../../../base/queue.ts";
import { desktop } from "../../../bridge/desktop.ts";
import { notify } from "../../../kit/index.ts";
import { serializeProject, textOf } from "../../model/project-file.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { KivoEditor } from "../editor/context.ts";

/** Milliseconds from the first change that isn't safe yet to its copy, and from a failed copy to the next try */
const delay = 3000;
const retry = 20_000;

const inOrder = createKeyedQueue();

/** The host keeps one copy, so that writing and removing follow each other. */
const toHost = (text: string | null): Promise<void> =>
  inOrder("copy", async () => desktop().kivo?.autosave(text));

export const removeSafetyCopy = (): Promise<void> => toHost(null).catch(() => undefined);

export interface SafetyCopy {
  /** Writes it now, unless it is there already. False when that fails. */
  write(): Promise<boolean>;
  /** The project is safe without it. */
  remove(): Promise<void>;
  dispose(): void;
}

/** What an open project has that no file has yet, for the next start after a power cut */
export function createSafetyCopy({ history }: Pick<KivoEditor, "history">): SafetyCopy {
  let written: KivoProject | null = null;
  let isOver = false;
  let complained = false;
  let waiting: ReturnType<typeof setTimeout> | undefined;

  async function writeNow(): Promise<boolean> {
    const project = history.doc;
    if (project === written) return true;
    if (!desktop().kivo) return false;
    try {
      // A film may be playing: what changed is turned to text between the pictures.
      const pause = idlePauses();
      for (const clip of project.clips) {
        textOf(clip);
        await pause();
      }
      // Joining them to one text is a step of its own.
      await idle();
      // Somebody else's copy lies there by now.
      if (isOver) return false;
      await toHost(serializeProject(project));
      written = project;
      complained = false;
      return true;
    } catch {
      if (!complained) notify("Kivo can't keep a safety copy now. Save your project to be safe.", "error");
      complained = true;
      writeLater(retry);
      return false;
    }
  }

  const write = () => inOrder("write", writeNow);

  async function remove(): Promise<void> {
    written = null;
    await removeSafetyCopy();
  }

  function writeLater(time: number): void {
    waiting ??= setTimeout(() => {
      waiting = undefined;
      if (!history.isSaved && !isOver) void write();
    }, time);
  }

  /** Undone or redone back to what its file holds, it needs no copy: the next start would offer older work. */
  const follow = () => {
    if (!history.isSaved) writeLater(delay);
    else if (written) void inOrder("write", async () => (history.isSaved && !isOver ? remove() : undefined));
  };
  const forget = history.subscribe(follow);
  follow();
  return {
    write,
    remove,
    dispose() {
      isOver = true;
      clearTimeout(waiting);
      forget();
    },
  };
}
