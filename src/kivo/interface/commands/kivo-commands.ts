import type { CommandSet } from "../../../commands/command.ts";
import type { KivoEditor } from "../editor/context.ts";
import { editMenu } from "./edit-menu.ts";
import { fileMenu, newProject, openProject } from "./file-menu.ts";
import { viewMenu } from "./view-menu.ts";

export const kivoCommands: CommandSet<KivoEditor> = { ids: "kivo:", menus: [fileMenu, editMenu, viewMenu] };

/** While no project is open */
export const startCommands: CommandSet<Pick<KivoEditor, "doors">> = {
  ids: "kivo:",
  menus: [{ label: "File", items: [newProject, openProject] }],
};
