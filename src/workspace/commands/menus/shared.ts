import { type Command, dialogCommand } from "../command.ts";
import { convertTextToOutlines } from "../outlines.ts";
import { someLayer } from "../selection.ts";

/** Commands that stand in two menus */
export const findAndReplace = dialogCommand("Find and replace…", "find", "⌘F");
export const commandPalette = dialogCommand("Command palette…", "palette", "⌘K");
export const convertText: Command = {
  label: "Convert text to outlines",
  enabled: someLayer(({ kind }) => kind === "text"),
  run: convertTextToOutlines,
};
