import { existsSync } from "node:fs";
import { mkdir, readdir, stat } from "node:fs/promises";
import { basename, dirname, join } from "node:path";
import { within } from "../../base/patience.ts";
import type { DrawnAnswer, DrawnDialog, FolderListing } from "../../bridge/records.ts";
import { chooseName } from "./choose-name.ts";
import type { Dialogs } from "./dialogs.ts";

type Question = DrawnDialog extends infer Kind ? (Kind extends unknown ? Omit<Kind, "id"> : never) : never;

/** Dialogs that the page draws, one at a time. */
export function drawnDialogs(draw: (dialog: DrawnDialog | null) => void) {
  const waiting: { dialog: DrawnDialog; resolve(answer: DrawnAnswer): void }[] = [];
  let count = 0;

  function show(question: Question): Promise<DrawnAnswer> {
    const dialog = { ...question, id: String(++count) } as DrawnDialog;
    return new Promise((resolve) => {
      waiting.push({ dialog, resolve });
      if (waiting.length === 1) draw(dialog);
    });
  }

  function answer(id: string, value: DrawnAnswer): void {
    if (waiting[0]?.dialog.id !== id) return;
    const { resolve } = waiting.shift()!;
    draw(waiting[0]?.dialog ?? null);
    resolve(value);
  }

  const choose = async (question: Question & { kind: "open" | "save" | "folder" }) => {
    const paths = await show(question);
    return Array.isArray(paths) ? (paths as readonly string[]) : [];
  };

  const dialogs: Dialogs = {
    open: async ({ title, folder, filters, multiple }) =>
      choose({ kind: "open", title, folder, filters, multiple, button: "Open" }),
    save(question) {
      const { title, filters } = question;
      const dialog = { kind: "save", title, filters, multiple: false, button: "Save" } as const;
      return chooseName(question, {
        pick: async (folder, name) => (await choose({ ...dialog, folder, name }))[0],
        ask: dialogs.ask,
        asks: false,
      });
    },
    async folder({ title, folder, button = "Choose" }) {
      const [chosen] = await choose({ kind: "folder", title, folder, filters: [], multiple: false, button });
      return chosen ?? null;
    },
    async ask(question) {
      const pressed = await show({ kind: "ask", ...question });
      return typeof pressed === "number" ? pressed : (question.cancelId ?? 1);
    },
  };

  return {
    dialogs,
    answer,
    /** Keeps the page from being used while one of the system's own dialogs is up. */
    async during<Result>(work: () => Promise<Result>): Promise<Result> {
      const locked = show({ kind: "lock" });
      const { id } = waiting.at(-1)!.dialog;
      try {
        return await work();
      } finally {
        answer(id, []);
        await locked;
      }
    },
    /** The page that showed them is gone: all count as dismissed. */
    pageStarted(): void {
      for (const { dialog, resolve } of waiting.splice(0)) {
        resolve(dialog.kind === "ask" ? (dialog.cancelId ?? 1) : []);
      }
    },
    folders: {
      listFolder: (path: string) => (waiting.length ? listFolder(path) : refuse()),
      makeFolder: (path: string) => (waiting.length ? makeFolder(path) : refuse()),
    },
  };
}

function refuse(): never {
  throw new Error("No dialog is open.");
}

/** Milliseconds for what a link leads to: that disk may hang. */
const patience = 1000;

async function listFolder(path: string): Promise<FolderListing> {
  const found = await readdir(path, { withFileTypes: true }).catch(() => {
    throw new Error(`“${basename(path) || path}” can't be opened.`);
  });
  const entries = await Promise.all(
    found
      .filter(({ name }) => !name.startsWith("."))
      .map(async (entry) => {
        const place = join(path, entry.name);
        const target = entry.isSymbolicLink()
          ? await within(patience, stat(place), null).catch(() => null)
          : entry;
        return target && { name: entry.name, path: place, isFolder: target.isDirectory() };
      }),
  );
  const parent = dirname(path);
  return {
    path,
    parent: parent === path ? null : parent,
    entries: entries
      .filter((entry) => entry !== null)
      .sort(
        (a, b) =>
          Number(b.isFolder) - Number(a.isFolder) ||
          a.name.localeCompare(b.name, undefined, { numeric: true }),
      ),
  };
}

async function makeFolder(path: string): Promise<FolderListing> {
  for (let number = 1; ; number++) {
    const folder = number === 1 ? path : `${path} ${number}`;
    if (existsSync(folder)) continue;
    await mkdir(folder).catch(() => {
      throw new Error("A folder can't be made here.");
    });
    return listFolder(folder);
  }
}
