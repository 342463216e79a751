import type { Workspace } from "../workspace.ts";
import { menuItems } from "./build-menus.ts";
import type { MenuEntry } from "./command.ts";
import type { MenuItem } from "./menu-item.ts";
import { fitArtboard, fitEverything } from "./view.ts";

const onBoard: readonly MenuEntry[] = [
  { label: "Fit artboard", run: ({ editor }) => fitArtboard(editor) },
  { label: "Fit everything", run: ({ editor }) => fitEverything(editor) },
];

/** What a right click on the board offers. */
export const editorContextMenu = (workspace: Workspace): MenuItem[] => menuItems(onBoard, workspace);
