/*
 * Gathers the editor's commands into two sets, one for an open project and one for when none is
 * open. Commands that stand in a menu come in with it; tools and playback have no menu, so
 * withoutMenu turns each of them into a key command bound to the editor. The byHand entries are
 * only labels and key texts, with nothing to run.
 */
import type { Command, CommandSet, KeyCommand } from "../../../commands/command.ts";
import { parseShortcut } from "../../../commands/keys/chord.ts";
import type { KivoEditor } from "../editor/context.ts";
import { clipMenu } from "./clip-menu.ts";
import { editMenu } from "./edit-menu.ts";
import { fileMenu, newProject, openProject } from "./file-menu.ts";
import { markMenu } from "./mark-menu.ts";
import { playbackCommands } from "./playback.ts";
import { toolCommands } from "./tools.ts";
import { helpMenu, viewMenu } from "./view-menu.ts";

const ids = "kivo:";

export const kivoCommands: CommandSet<KivoEditor> = {
  ids,
  menus: [fileMenu, editMenu, clipMenu, markMenu, viewMenu, helpMenu],
  more: (editor) => [
    ...withoutMenu("Tools", toolCommands, editor),
    ...withoutMenu("Playback", playbackCommands, editor),
  ],
  byHand: [
    { label: "Choose a clip", keys: "Tab to the tracks, then ← → ↑ ↓" },
    { label: "Roll edit", keys: "⌥drag a cut" },
    { label: "Duplicate while dragging", keys: "⌥drag" },
    { label: "Insert instead of overwrite", keys: "⌘drag or drop" },
    { label: "Step a frame", keys: "K held + J or L" },
    { label: "Source monitor: insert · overwrite", keys: ",  ." },
  ],
};

/** While no project is open */
export const startCommands: CommandSet<Pick<KivoEditor, "doors">> = {
  ids,
  menus: [{ label: "File", items: [newProject, openProject] }],
};

/**
 * The id is built from group and label, as in "kivo:Tools/Blade tool", so a changed label changes
 * the id too.
 */
const withoutMenu = (
  group: string,
  commands: readonly Command<KivoEditor>[],
  editor: KivoEditor,
): readonly KeyCommand[] =>
  commands.map((command) => ({
    ids: [`${ids}${group}/${command.label}`],
    label: command.label,
    group,
    builtIn: parseShortcut(command.shortcut),
    command,
    // Asked at each call, as the answer changes with the page. A command without a check of its
    // own counts as enabled.
    enabled: () => command.enabled?.(editor) ?? true,
    run: () => void command.run(editor),
  }));
