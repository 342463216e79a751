import { dialogCommand } from "../command.ts";

/** Commands that stand in two menus */
export const findAndReplace = dialogCommand("Find and replace…", "find", "⌘F");
export const commandPalette = dialogCommand("Command palette…", "palette", "⌘K");
