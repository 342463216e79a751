import { errorText } from "../../../base/error-text.ts";
import type { History } from "../../../base/history.ts";
import { createStore, type ReadableStore } from "../../../base/store.ts";
import type { VembleDesktop } from "../../../bridge/channels.ts";
import { desktop } from "../../../bridge/desktop.ts";
import type { SceneDocument } from "../../model/records/index.ts";
import { writeScene } from "../../model/scene-file.ts";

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
  /** A save that nobody asked for has failed. */
  onFail(complaint: string): void;
}

/** Milliseconds from the last change to the save, from the first one when the hand never rests, and after a failure */
const rest = 1600;
const longest = 2500;
const retry = 15_000;

export function createSceneSaver({ history, isSaved, ...wishes }: Wishes): SceneSaver {
  let { path } = wishes;
  let written = isSaved ? history.doc : null;
  let writtenView = isSaved ? viewOf(history.doc.extensions) : "";
  let complaint = "";
  let running = Promise.resolve(true);
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** When the scene began to differ from its file */
  let since: number | null = null;
  const status = createStore<SaveStatus>(isSaved ? "saved" : "dirty");
  const isCurrent = () => written === history.doc && writtenView === viewOf(wishes.extensions());

  async function writeOnce(host: NonNullable<VembleDesktop["brontivo"]>): Promise<void> {
    const scene = history.doc;
    const { id, title } = scene;
    const thumb = await wishes.picture().catch(() => undefined);
    const extensions = { ...scene.extensions, ...wishes.extensions() };
    const text = writeScene({ ...scene, extensions });
    const saved = await host.write({
      id,
      title,
      text,
      ...(path && { filePath: path }),
      ...(thumb && { thumb }),
    });
    path = saved.path;
    written = scene;
    writtenView = viewOf(extensions);
  }

  /** Goes on until what was changed meanwhile is written, too. */
  async function write(): Promise<boolean> {
    clearTimeout(timer);
    since = null;
    const host = desktop().brontivo;
    if (!host) return false;
    try {
      while (!isCurrent()) {
        if (written !== history.doc) status.set("saving");
        await writeOnce(host);
      }
      complaint = "";
    } catch (error) {
      complaint = errorText(error, "Couldn't save the scene.");
      saveLater(retry);
    }
    status.set(written === history.doc ? "saved" : "dirty");
    return !complaint;
  }

  function save(): Promise<boolean> {
    running = running.then(write);
    return running;
  }

  function saveLater(delay: number): void {
    clearTimeout(timer);
    timer = setTimeout(async () => {
      const before = complaint;
      await save();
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
    save,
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
