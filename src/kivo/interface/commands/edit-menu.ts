import type { Command, Submenu } from "../../../commands/command.ts";
import { notify } from "../../../kit/index.ts";
import type { KivoEditor } from "../editor/context.ts";

export const undo: Command<KivoEditor> = {
  label: "Undo",
  shortcut: "⌘Z",
  enabled: ({ history }) => history.canUndo,
  run(editor) {
    if (editor.cancelGesture()) return;
    const step = editor.history.undo();
    if (step) notify(`Undid ${step.toLowerCase()}`);
  },
};

export const redo: Command<KivoEditor> = {
  label: "Redo",
  shortcut: "⇧⌘Z",
  enabled: ({ history }) => history.canRedo,
  run(editor) {
    if (editor.cancelGesture()) return;
    const step = editor.history.redo();
    if (step) notify(`Redid ${step.toLowerCase()}`);
  },
};

export const editMenu: Submenu<KivoEditor> = { label: "Edit", items: [undo, redo] };
