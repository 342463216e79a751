import { openableAccept } from "../../../bridge/file-endings.ts";
import { pictureAcceptAttribute } from "../../../design/picture-intake.ts";
import { stopRecordingCommand } from "../actions.ts";
import { dialogCommand, type Submenu } from "../command.ts";
import { pickFiles } from "../place/pick-files.ts";
import { placeFiles } from "../place/place-files.ts";
import { save } from "../save.ts";
import { saveCopyMenu } from "../save-copy.ts";
import { openRecent } from "./open-recent.ts";
import { darkroom, exportDesign, importFile, newArtboard, saveAs, serviceCommands } from "./shared.ts";

export const fileMenu: Submenu = {
  label: "File",
  items: [
    { label: "New design…", shortcut: "⌘N", run: ({ host }) => host.newDesign() },
    { label: "Open…", shortcut: "⌘O", run: ({ host }) => host.openDesign() },
    openRecent,
    importFile,
    {
      label: "Place…",
      shortcut: "⇧⌘P",
      run: (workspace) =>
        pickFiles(
          `${openableAccept},${pictureAcceptAttribute}`,
          true,
          (files) => void placeFiles(workspace, files),
        ),
    },
    "divider",
    { label: "Close", shortcut: "⌘W", run: ({ host }) => host.closeDesign() },
    { label: "Save", shortcut: "⌘S", run: (workspace) => save(workspace) },
    saveAs,
    saveCopyMenu,
    dialogCommand("Version history…", "versions"),
    dialogCommand("Save as my template…", "template"),
    "divider",
    exportDesign,
    darkroom,
    dialogCommand("Print PDF (CMYK, PDF/X-1a)…", "printpdf"),
    dialogCommand("Smart mockups…", "smart-mockups"),
    dialogCommand("Quick mockups…", "mockups"),
    ...serviceCommands,
    dialogCommand("Actions & batch…", "actions"),
    stopRecordingCommand,
    "divider",
    newArtboard,
  ],
};
