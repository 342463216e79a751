import { idlePauses } from "../../../base/idle.ts";
import { createKeyedQueue } from "../../../base/queue.ts";
import { desktop } from "../../../bridge/desktop.ts";
import { notify } from "../../../kit/index.ts";
import { serializeProject, textOf } from "../../model/project-file.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { KivoEditor } from "../editor/context.ts";

/** Milliseconds from one look at the project to the next */
const beat = 20_000;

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
      // Somebody else's copy lies there by now.
      if (isOver) return false;
      await toHost(serializeProject(project));
      written = project;
      complained = false;
      return true;
    } catch {
      if (!complained) notify("Kivo can't keep a safety copy now. Save your project to be safe.", "error");
      complained = true;
      return false;
    }
  }

  const write = () => inOrder("write", writeNow);
  const timer = setInterval(() => !history.isSaved && void write(), beat);
  return {
    write,
    async remove() {
      written = null;
      await removeSafetyCopy();
    },
    dispose() {
      isOver = true;
      clearInterval(timer);
    },
  };
}
