import { idlePauses } from "../../../base/idle.ts";
import { createKeyedQueue } from "../../../base/queue.ts";
import { desktop } from "../../../bridge/desktop.ts";
import { notify } from "../../../kit/index.ts";
import { projectTexts } from "../../model/project-file.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { KivoEditor } from "../editor/context.ts";

/** Milliseconds from the first change that isn't safe yet to its copy, and from a failed copy to the next try */
const delay = 3000;
const retry = 20_000;

const inOrder = createKeyedQueue();

/** The host keeps one copy, so that writing and removing follow each other. */
const toHost = (text: Blob | null): Promise<void> =>
  inOrder("copy", async () => desktop().kivo?.autosave(text));

export const removeSafetyCopy = (): Promise<void> => toHost(null).catch(() => undefined);

export interface SafetyCopy {
  /** Writes it now, unless it is there already. False when that fails. */
  write(): Promise<boolean>;
  /** The project is safe without it. */
  remove(): Promise<void>;
  dispose(): void;
}

/** Characters that are packed at a time: one long text would stop the page for several pictures. */
const packed = 2 ** 17;

/** The text of the project's file. A film may be playing, so that it is made between its pictures. */
async function textBetweenPictures(project: KivoProject): Promise<Blob> {
  const pause = idlePauses();
  const packs: Blob[] = [];
  let texts: string[] = [];
  let length = 0;
  for (const text of projectTexts(project)) {
    texts.push(text);
    length += text.length;
    if (length >= packed) {
      packs.push(new Blob(texts));
      texts = [];
      length = 0;
    }
    await pause();
  }
  return new Blob([...packs, ...texts]);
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
    const before = written;
    try {
      const text = await textBetweenPictures(project);
      // Somebody else's copy lies there by now.
      if (isOver) return false;
      // Saved while the text was made, it needs none any more.
      if (history.isSaved) return true;
      // Whoever removes it meanwhile has the last word.
      written = project;
      await toHost(text);
      complained = false;
      return true;
    } catch {
      written &&= before;
      if (!complained) notify("Kivo can't keep a safety copy now. Save your project to be safe.", "error");
      complained = true;
      writeLater(retry);
      return false;
    }
  }

  const write = () => inOrder("write", writeNow);

  async function remove(): Promise<void> {
    // By now the copy may be another project's.
    if (isOver) return;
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
