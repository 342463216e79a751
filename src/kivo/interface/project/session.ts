import { errorText } from "../../../base/error-text.ts";
import { createStore, type ReadableStore } from "../../../base/store.ts";
import { desktop } from "../../../bridge/desktop.ts";
import { notify } from "../../../kit/index.ts";
import { parseProject, serializeProject } from "../../model/project-file.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import type { LivingEditor } from "../editor/create-editor.ts";
import type { ProjectDoors } from "./doors.ts";
import { findMedia } from "./find-media.ts";
import { forgetProject, type RecentProject, readRecentProjects, rememberProject } from "./recent-projects.ts";

type CreateEditor = typeof import("../editor/create-editor.ts").createEditor;

/** Kivo without its faces: which project is open, and what the start page offers */
export interface KivoSession {
  readonly editor: ReadableStore<LivingEditor | null>;
  readonly recent: ReadableStore<readonly RecentProject[]>;
  readonly doors: ProjectDoors;
  /** Opens a project that has no file yet. */
  start(project: KivoProject): Promise<void>;
  openText(text: string, path: string | null): Promise<void>;
  dispose(): void;
}

/** `fetchEditor` brings the engine, which the start page does without. */
export function createSession(fetchEditor: () => Promise<CreateEditor>): KivoSession {
  const editor = createStore<LivingEditor | null>(null);
  const recent = createStore(readRecentProjects());

  function show(next: LivingEditor | null): void {
    const last = editor.get();
    editor.set(next);
    last?.dispose();
  }

  /** False when the user stays with the open project. */
  async function mayLeave(): Promise<boolean> {
    const open = editor.get();
    if (!open || open.history.isSaved) return true;
    const answer = await desktop().confirm({
      message: `Save changes to “${open.history.doc.name}”?`,
      detail: "If you don't save, your changes will be lost.",
      buttons: ["Save", "Don't Save", "Cancel"],
      cancelId: 2,
      defaultId: 0,
    });
    return answer === 1 || (answer === 0 && doors.save());
  }

  async function enter(project: KivoProject, path: string | null): Promise<void> {
    const [createEditor, found] = await Promise.all([fetchEditor(), findMedia(project)]);
    const last = editor.get();
    const state = last?.history.doc.id === found.id ? last.state.get() : undefined;
    show(createEditor({ project: found, path, doors, state }));
    if (path) recent.set(rememberProject(path, found));
  }

  async function openText(text: string, path: string | null): Promise<void> {
    const project = parseProject(text);
    if (await mayLeave()) await enter(project, path);
  }

  async function write(open: LivingEditor, asNew: boolean): Promise<boolean> {
    const host = desktop().kivo;
    if (!host) return false;
    const project = open.history.doc;
    const filePath = asNew ? null : open.path.get();
    const saved = await host.saveProject({
      ...(filePath && { filePath }),
      suggestedName: `${project.name.replace(/[\\/:*?"<>|]+/g, "-")}.vemblekivo`,
      text: serializeProject(project),
    });
    if (!saved) return false;
    open.path.set(saved.path);
    open.history.markSaved(project);
    recent.set(rememberProject(saved.path, project));
    notify(`Saved “${saved.name}”`);
    return true;
  }

  const doors: ProjectDoors = {
    async startNew() {
      if (!editor.get()) await enter(createProject(), null);
      else if (await mayLeave()) show(null);
    },
    async open(path) {
      const host = desktop().kivo;
      if (!host) return;
      try {
        const file = path ? { path, text: await host.readText(path) } : await host.openProject();
        if (file) await openText(file.text, file.path);
      } catch (error) {
        notify(errorText(error, "That project couldn't be opened."), "error");
        if (path) recent.set(forgetProject(path));
      }
    },
    async save(asNew = false) {
      const open = editor.get();
      if (!open) return true;
      try {
        return await write(open, asNew);
      } catch (error) {
        notify(errorText(error, "The project couldn't be saved."), "error");
        return false;
      }
    },
    async close() {
      if (await mayLeave()) show(null);
    },
  };

  return {
    editor,
    recent,
    doors,
    async start(project) {
      if (await mayLeave()) await enter(project, null);
    },
    openText,
    dispose: () => show(null),
  };
}
