/*
 * Holds the commands of the File menu, which pass the work on: projects are started, opened, saved
 * and closed by the editor's doors, media is imported by the editor itself, and delivering begins
 * with a change of page.
 */
import type { Command, Submenu } from "../../../commands/command.ts";
import type { KivoEditor } from "../editor/context.ts";

/** The start page has them, too, with no project open. */
export const newProject: Command<Pick<KivoEditor, "doors">> = {
  label: "New project",
  shortcut: "⌘N",
  run: ({ doors }) => doors.startNew(),
};

export const openProject: Command<Pick<KivoEditor, "doors">> = {
  label: "Open project…",
  shortcut: "⌘O",
  run: ({ doors }) => doors.open(),
};

export const save: Command<KivoEditor> = {
  label: "Save",
  shortcut: "⌘S",
  // Waits until the saving is over, but drops its result, so the command answers with nothing.
  run: async ({ doors }) => void (await doors.save()),
};

const saveAs: Command<KivoEditor> = {
  label: "Save as…",
  shortcut: "⇧⌘S",
  // The same call as in save, told apart only by this argument.
  run: async ({ doors }) => void (await doors.save(true)),
};

export const importMedia: Command<KivoEditor> = {
  label: "Import media…",
  shortcut: "⌘I",
  run: async (editor) => void (await editor.importMedia()),
};

export const deliver: Command<KivoEditor> = {
  label: "Deliver…",
  shortcut: "⌘E",
  // The command itself only turns the page.
  run: ({ state }) => state.patch({ page: "deliver" }),
};

const closeProject: Command<KivoEditor> = { label: "Close project", run: ({ doors }) => doors.close() };

export const fileMenu: Submenu<KivoEditor> = {
  label: "File",
  items: [
    newProject,
    openProject,
    "divider",
    save,
    saveAs,
    "divider",
    importMedia,
    deliver,
    "divider",
    closeProject,
  ],
};
