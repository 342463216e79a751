import { crc32 } from "../../../base/crc32.ts";
import { errorText } from "../../../base/error-text.ts";
import { fileNameOf, titleAsFileName, titleFromFileName } from "../../../base/file-names.ts";
import { answered } from "../../../base/save-questions.ts";
import { createStore, type ReadableStore } from "../../../base/store.ts";
import { desktop } from "../../../bridge/desktop.ts";
import { notify } from "../../../kit/index.ts";
import { parseProject, serializeProject } from "../../model/project-file.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import type { LivingEditor } from "../editor/create-editor.ts";
import type { ProjectDoors } from "./doors.ts";
import { findMedia } from "./find-media.ts";
import { findKeptProjects, forgetKeptProject, type KeptProject } from "./kept-projects.ts";
import { forgetProject, type RecentProject, readRecentProjects, rememberProject } from "./recent-projects.ts";
import { createSafetyCopy, removeSafetyCopy, type SafetyCopy } from "./safety-copy.ts";

type CreateEditor = typeof import("../editor/create-editor.ts").createEditor;

interface OpenProject {
  readonly editor: LivingEditor;
  readonly copy: SafetyCopy;
  /** The sum of its file's text, as last read or written here */
  written: number | null;
}

const sumOf = (text: string): number => crc32(new TextEncoder().encode(text));

/** What a project is called where it needs a name */
export const nameOf = (project: KivoProject | undefined): string => project?.name.trim() || "Kivo project";

/** Kivo without its faces: which project is open, and what the start page offers */
export interface KivoSession {
  readonly editor: ReadableStore<LivingEditor | null>;
  readonly recent: ReadableStore<readonly RecentProject[]>;
  readonly kept: ReadableStore<readonly KeptProject[]>;
  readonly doors: ProjectDoors;
  /** For who leaves: also what is still changed while the file is written */
  saveWhole(): Promise<boolean>;
  /** Opens a project that has no file yet. */
  start(project: KivoProject): Promise<void>;
  openText(text: string, path: string | null): Promise<void>;
  restore(kept: KeptProject): Promise<void>;
  discardKept(kept: KeptProject): Promise<void>;
  /** Writes the safety copy that the next start offers. */
  keep(): Promise<boolean>;
  /** The open changes are to be lost. */
  discard(): Promise<void>;
  dispose(): void;
}

/** `fetchEditor` brings the engine, which the start page does without. */
export function createSession(fetchEditor: () => Promise<CreateEditor>, report: () => void): KivoSession {
  const editor = createStore<LivingEditor | null>(null);
  const recent = createStore(readRecentProjects());
  const kept = createStore<readonly KeptProject[]>([]);
  let open: OpenProject | null = null;
  let saving = Promise.resolve(true);
  /** Counts the projects that were chosen. */
  let orders = 0;

  /** Until then the host's copy may be the only one of somebody's work. */
  const keptFound = findKeptProjects().then(kept.set);

  /** What was open before is saved, or isn't wanted any more. */
  async function show(next: LivingEditor | null, text?: string): Promise<void> {
    const last = open;
    const written = text === undefined ? null : sumOf(text);
    open = next && { editor: next, copy: createSafetyCopy(next), written };
    editor.set(next);
    last?.copy.dispose();
    last?.editor.dispose();
    if (last) await removeSafetyCopy();
  }

  /** False when the user stays with the open project. */
  async function mayLeave(): Promise<boolean> {
    if (!open) return true;
    if (!(await open.editor.delivery.mayEnd())) return false;
    if (open.editor.history.isSaved) return true;
    const answer = await desktop().confirm({
      message: `Save changes to “${nameOf(open.editor.history.doc)}”?`,
      detail: "If you don't save, your changes will be lost.",
      buttons: ["Save", "Don't Save", "Cancel"],
      cancelId: 2,
      defaultId: 0,
    });
    return answer === 1 || (answer === 0 && saveWhole());
  }

  async function saveWhole(): Promise<boolean> {
    do if (!(await doors.save())) return false;
    while (open?.editor.history.isSaved === false);
    return true;
  }

  /**
   * Answers whether the project has taken the place of the open one. Who works on that while slow disks are searched
   * for media is asked only then, and who has chosen another one meanwhile keeps that.
   */
  async function enter(project: KivoProject, path: string | null, text?: string): Promise<boolean> {
    const before = open?.written;
    const order = ++orders;
    const [createEditor, found] = await Promise.all([fetchEditor(), findMedia(project), keptFound]);
    if (order !== orders || !(await mayLeave())) return false;
    const last = open?.editor;
    // It was saved into this very file just now: `text` is older.
    if (path && last?.path.get() === path && open?.written !== before) return false;
    const state = last?.history.doc.id === found.id ? last.state.get() : undefined;
    await show(createEditor({ project: found, path, doors, state }), text);
    if (path) recent.set(rememberProject(path, found));
    return true;
  }

  async function openText(text: string, path: string | null): Promise<void> {
    await enter(parseProject(text), path, text);
  }

  /** Whose work the file keeps, when somebody else has changed it: null when nobody's is to be written. */
  async function chosenFile(path: string | null, written: number | null): Promise<string | null | undefined> {
    if (!path || written === null) return path ?? undefined;
    const now = await desktop()
      .kivo!.readText(path)
      .catch(() => null);
    if (now === null || sumOf(now) === written) return path;
    const question = desktop().confirm({
      message: `“${fileNameOf(path)}” was changed outside this window since you opened it.`,
      detail: "Saving here would replace those changes.",
      buttons: ["Replace them", "Save as…", "Cancel"],
      defaultId: 1,
      cancelId: 2,
    });
    const answer = await answered(question);
    return answer === 0 ? path : answer === 1 ? undefined : null;
  }

  async function write(project: OpenProject, asNew: boolean): Promise<boolean> {
    const { history, path } = project.editor;
    const host = desktop().kivo;
    const filePath = asNew ? undefined : await chosenFile(path.get(), project.written);
    if (!host || filePath === null) return false;
    let film = history.doc;
    const suggestedName = `${titleAsFileName(film.name, "Kivo project")}.vemblekivo`;
    const write = async (place: string | undefined) => {
      const text = serializeProject(film);
      const saving = host.saveProject({ ...(place && { filePath: place }), suggestedName, text });
      const written = await (place ? saving : answered(saving));
      if (written) project.written = sumOf(text);
      return written;
    };
    const saved = await write(filePath);
    if (!saved) return false;
    path.set(saved.path);
    if (!filePath && saved.name !== suggestedName) {
      // Who names the file names the film.
      const name = titleFromFileName(saved.name);
      const isNewest = history.doc === film;
      history.amend((each) => ({ ...each, name }));
      film = isNewest ? history.doc : { ...film, name };
      await write(saved.path);
    }
    // First, since its copy goes with the next line: a power cut would leave no way to it.
    recent.set(rememberProject(saved.path, film));
    history.markSaved(film);
    // What was changed meanwhile is in no file yet.
    await (history.isSaved ? project.copy.remove() : project.copy.write());
    notify(`Saved “${saved.name}”`);
    return true;
  }

  /** Answers whether it worked; else the user knows why not. */
  const told = (opening: Promise<unknown>): Promise<boolean> =>
    opening.then(
      () => true,
      (error) => {
        notify(errorText(error, "That project couldn't be opened."), "error");
        return false;
      },
    );

  const doors: ProjectDoors = {
    async startNew() {
      if (!open) await told(enter(createProject(), null));
      else if (await mayLeave()) await show(null);
    },
    async open(path) {
      const host = desktop().kivo;
      if (!host) return;
      const read = async () => {
        const file = path ? { path, text: await host.readText(path) } : await host.openProject();
        if (file) await openText(file.text, file.path);
      };
      if (!(await told(read())) && path) recent.set(forgetProject(path));
    },
    save(asNew = false) {
      saving = saving.then(async () => {
        if (!open) return true;
        try {
          return await write(open, asNew);
        } catch (error) {
          notify(errorText(error, "The project couldn't be saved."), "error");
          return false;
        }
      });
      return saving;
    },
    async close() {
      if (await mayLeave()) await show(null);
    },
    report,
  };

  async function forgetKept(project: KeptProject): Promise<void> {
    await forgetKeptProject(project);
    kept.set((all) => all.filter((other) => other !== project));
  }

  return {
    editor,
    recent,
    kept,
    doors,
    saveWhole,
    async start(project) {
      await told(enter(project, null));
    },
    openText,
    async restore(project) {
      const restoring = async () => {
        if (!(await enter(parseProject(project.text), null))) return;
        const { history } = open!.editor;
        // It is in no file: what counts as saved is another record.
        history.markSaved({ ...history.doc });
        if (await open!.copy.write()) await forgetKept(project);
      };
      await told(restoring());
    },
    discardKept: (project) =>
      forgetKept(project).catch((error) => notify(errorText(error, "That couldn't be discarded."), "error")),
    keep: async () => !open || open.copy.write(),
    discard: async () => open?.copy.remove(),
    dispose() {
      open?.copy.dispose();
      open?.editor.dispose();
      open = null;
    },
  };
}
