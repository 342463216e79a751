import { editTarget } from "../../../commands/edit-target.ts";
import { hasService } from "../../../service/api/request.ts";
import { type Command, dialogCommand } from "../command.ts";
import { convertTextToOutlines } from "../outlines.ts";
import { dropRemoval, isRemoving } from "../pixel-tools/remove-stroke.ts";
import { placeLibraryPhoto } from "../place/place-library-photo.ts";
import { someLayer } from "../selection.ts";
import { fitArtboard, zoomBy } from "../view.ts";

/** Commands that stand in two menus, or in a menu and on a button */
export const findAndReplace = dialogCommand("Find and replace…", "find", "⌘F");
export const commandPalette = dialogCommand("Command palette…", "palette", "⌘K");
export const newArtboard = dialogCommand("New artboard…", "new-board");
export const convertText: Command = {
  label: "Convert text to outlines",
  enabled: someLayer("Select a text first.", ({ kind }) => kind === "text"),
  run: convertTextToOutlines,
};

export const importFile: Command = {
  label: "Import…",
  shortcut: "⇧⌘O",
  run: ({ host }) => host.importDesign(),
};
export const saveAs = dialogCommand("Save as…", "save-as", "⇧⌘S");
export const darkroom: Command = {
  label: "Darkroom…",
  shortcut: "⌥⌘L",
  run: (workspace) => workspace.host.openDarkroom((photo) => placeLibraryPhoto(workspace, photo)),
};
export const exportDesign = dialogCommand("Export…", "export", "⌥⇧⌘W");

export const postToPlimsa = dialogCommand("Post to Plimsa…", "plimsa", "⌥⌘P");
export const shareToCommons = dialogCommand("Share to the Commons…", "publish");
/** What needs the service, and is absent without one */
export const serviceCommands: readonly Command[] = hasService() ? [postToPlimsa, shareToCommons] : [];

export const undo: Command = {
  label: "Undo",
  shortcut: "⌘Z",
  enabled: ({ editor }) => editor.state.get().canUndo || isRemoving(editor),
  run: ({ editor }) => {
    const target = editTarget(false);
    if (target || !dropRemoval(editor)) (target ?? editor.history).undo();
  },
};
export const redo: Command = {
  label: "Redo",
  shortcut: "⇧⌘Z",
  enabled: ({ editor }) => editor.state.get().canRedo,
  run: ({ editor }) => void (editTarget(false) ?? editor.history).redo(),
};

export const zoomIn: Command = {
  label: "Zoom in",
  shortcut: "⌘+",
  run: ({ editor }) => zoomBy(editor, 1.25),
};
export const zoomOut: Command = {
  label: "Zoom out",
  shortcut: "⌘−",
  run: ({ editor }) => zoomBy(editor, 0.8),
};
export const showArtboard: Command = {
  label: "Fit artboard",
  shortcut: "⌘0",
  run: ({ editor }) => fitArtboard(editor),
};
