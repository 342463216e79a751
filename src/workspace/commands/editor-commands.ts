import { toolList } from "../../canvas/editor/tool-list.ts";
import { buildMenus } from "../../commands/build-menus.ts";
import type { CommandSet } from "../../commands/command.ts";
import type { Workspace } from "../workspace.ts";
import { keymapPresets } from "./keys/keymap-presets.ts";
import { artboardMenu } from "./menus/artboard.ts";
import { editMenu } from "./menus/edit.ts";
import { fileMenu } from "./menus/file.ts";
import { helpMenu } from "./menus/help.ts";
import { imageMenu } from "./menus/image.ts";
import { layerMenu } from "./menus/layer.ts";
import { objectMenu } from "./menus/object.ts";
import { selectMenu } from "./menus/select.ts";
import { typeMenu } from "./menus/type.ts";
import { viewMenu } from "./menus/view.ts";

/** All that the design editor can do: its tools, and its menus from left to right. */
export const editorCommands: CommandSet<Workspace> = {
  ids: "menu:",
  menus: [
    fileMenu,
    editMenu,
    layerMenu,
    selectMenu,
    objectMenu,
    imageMenu,
    artboardMenu,
    viewMenu,
    typeMenu,
    helpMenu,
  ],
  more: ({ editor }) =>
    toolList.map(({ id, label, key }) => ({
      ids: [`tool:${id}`],
      label: `${label} tool`,
      group: "Tools",
      builtIn: key ? key.toUpperCase() : null,
      enabled: () => true,
      run: () => editor.setTool(id),
    })),
  // The page hears of these keys by its clipboard events.
  fixed: new Set(["menu:Edit/Cut", "menu:Edit/Copy", "menu:Edit/Paste"]),
  presets: keymapPresets,
};

export const buildEditorMenus = (workspace: Workspace) => buildMenus(editorCommands, workspace);
