import { errorText } from "../../../base/error-text.ts";
import type { History } from "../../../base/history.ts";
import { idle, idlePauses } from "../../../base/idle.ts";
import { createStore, type ReadableStore } from "../../../base/store.ts";
import type { VembleDesktop } from "../../../bridge/channels.ts";
import { desktop } from "../../../bridge/desktop.ts";
import type { SceneDocument } from "../../model/records/index.ts";
import { sceneText } from "../../model/scene-file.ts";

export type SaveStatus = "saved" | "saving" | "dirty";

export interface SceneSaver {
  readonly status: ReadableStore<SaveStatus>;
  /** Where the scene lies; nothing before its first save */
  readonly path: string | undefined;
  /** Why the last save failed; empty after one that worked */
  readonly complaint: string;
  /** Scene and view are just as they lie in the file. */
  isCurrent(): boolean;
  /** True once the newest scene is written down. One save runs at a time, and what changed meanwhile comes next. */
  save(): Promise<boolean>;
  /** What is there counts as saved: the user wants the changes gone. */
  discard(): void;
  dispose(): void;
}

interface Wishes {
  readonly history: History<SceneDocument>;
  readonly path: string | undefined;
  /** The file holds just what is open. */
  readonly isSaved: boolean;
  /** What goes into the file along with the scene: the view */
  extensions(): Readonly<Record<string, string>>;
  picture(): Promise<Uint8Array | undefined>;
  /** Somebody else has written into the file: the open scene becomes another one, which has none yet. */
  becomeCopy(): void;
  /** A save that nobody asked for has failed. */
  onFail(complaint: string): void;
}

/** Milliseconds from the last change to the save, from the first one when the hand never rests, and after a failure */
const rest = 1600;
const longest = 2500;
const retry = 15_000;

type Host = NonNullable<VembleDesktop["brontivo"]>;

export function createSceneSaver({ history, isSaved, ...wishes }: Wishes): SceneSaver {
  let { path } = wishes;
  let written = isSaved ? history.doc : null;
  let writtenView = isSaved ? viewOf(history.doc.extensions) : "";
  let complaint = "";
  let running = Promise.resolve(true);
  /** Counts the times that the scene was written, and says which of them has its picture */
  let writes = 0;
  let pictured = 0;
  let picturing: Promise<void> | null = null;
  let last: Parameters<Host["write"]>[0] | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** When the scene began to differ from its file */
  let since: number | null = null;
  const status = createStore<SaveStatus>(isSaved ? "saved" : "dirty");
  const isCurrent = () => written === history.doc && writtenView === viewOf(wishes.extensions());

  async function writeOnce(host: Host): Promise<void> {
    const scene = history.doc;
    const { id, title } = scene;
    const extensions = { ...scene.extensions, ...wishes.extensions() };
    // Megabytes take their time to be written and sent: the page answers in between.
    const pause = idlePauses();
    const parts: string[] = [];
    for (const part of sceneText({ ...scene, extensions })) {
      parts.push(part);
      await pause();
    }
    const text = parts.join("");
    await idle();
    writes++;
    const saved = await host.write({ id, title, text, ...(path && { filePath: path }) });
    if (!saved && written !== scene) {
      path = undefined;
      return wishes.becomeCopy();
    }
    // Whoever has only looked around leaves the file as the other one wrote it.
    writtenView = viewOf(extensions);
    if (!saved) return;
    path = saved.path;
    written = scene;
    last = { id, title, text, filePath: path };
  }

  /** Drawing the small picture takes seconds on some computers, and nobody's work waits for it. */
  async function addPicture(): Promise<void> {
    const host = desktop().brontivo;
    while (host && pictured !== writes) {
      const drawn = writes;
      const thumb = await wishes.picture().catch(() => undefined);
      pictured = drawn;
      if (!thumb) return;
      // In its turn, or an older scene could come to lie over a newer one.
      running = running.then(async (isSaved) => {
        if (last && drawn === writes) await host.write({ ...last, thumb }).catch(() => undefined);
        return isSaved;
      });
      await running;
    }
  }

  /** One at a time: whoever asks meanwhile gets the one under way. */
  function keepPicture(): Promise<void> {
    picturing ??= addPicture().finally(() => {
      picturing = null;
    });
    return picturing;
  }

  /** `all`: goes on until what was changed meanwhile is written, too; else that has its own time. */
  async function write(all: boolean): Promise<boolean> {
    clearTimeout(timer);
    since = null;
    const host = desktop().brontivo;
    if (!host) return false;
    try {
      while (!isCurrent()) {
        if (written !== history.doc) status.set("saving");
        await writeOnce(host);
        if (!all) break;
      }
      complaint = "";
      if (written !== history.doc) saveLater(rest);
    } catch (error) {
      complaint = errorText(error, "Couldn't save the scene.");
      saveLater(retry);
    }
    status.set(written === history.doc ? "saved" : "dirty");
    return !complaint;
  }

  function save(all: boolean): Promise<boolean> {
    running = running.then(() => write(all));
    return running;
  }

  /** Whoever leaves the scene takes away what its picture is drawn from. */
  async function saveAll(): Promise<boolean> {
    const isSaved = await save(true);
    await keepPicture();
    return isSaved;
  }

  function saveLater(delay: number): void {
    clearTimeout(timer);
    timer = setTimeout(async () => {
      const before = complaint;
      await save(false);
      void keepPicture();
      if (complaint && complaint !== before) wishes.onFail(complaint);
    }, delay);
  }

  const forget = history.subscribe(() => {
    if (status.get() === "saving") return;
    status.set(written === history.doc ? "saved" : "dirty");
    if (written === history.doc) return;
    since ??= performance.now();
    saveLater(Math.min(rest, Math.max(0, since + longest - performance.now())));
  });
  if (!isSaved) saveLater(rest);

  return {
    status,
    get path() {
      return path;
    },
    get complaint() {
      return complaint;
    },
    isCurrent,
    save: saveAll,
    discard() {
      clearTimeout(timer);
      written = history.doc;
      writtenView = viewOf(wishes.extensions());
      status.set("saved");
    },
    dispose() {
      clearTimeout(timer);
      forget();
    },
  };
}

/** Under which the view is kept in the file */
export const viewKey = "vemble.view";

const viewOf = (extensions: Readonly<Record<string, string>>): string => extensions[viewKey] ?? "";
