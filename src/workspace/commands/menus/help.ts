import { dialogCommand, type Submenu } from "../command.ts";
import { commandPalette } from "./shared.ts";

export const helpMenu: Submenu = {
  label: "Help",
  items: [
    dialogCommand("Report a problem…", "report"),
    "divider",
    dialogCommand("Keyboard shortcuts", "keys", "?"),
    commandPalette,
  ],
};
