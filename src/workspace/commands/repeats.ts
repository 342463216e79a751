import { expandRepeat, makeRepeat, repeatAround } from "../../design/live/repeats.ts";
import type { Layer, RepeatSpec } from "../../design/records/index.ts";
import type { Workspace } from "../workspace.ts";
import type { Command, Submenu } from "./command.ts";
import { selectionOf, selectLayers, some } from "./selection.ts";

const selectedRepeat = ({ editor }: Workspace): Layer | undefined => {
  const { board, layers } = selectionOf(editor);
  return repeatAround(board.layers, layers[0]);
};

const inRepeat = (workspace: Workspace): boolean => selectedRepeat(workspace) !== undefined;

const repeating = (label: string, type: RepeatSpec["type"]): Command => ({
  label,
  enabled: some,
  run({ editor }) {
    const { doc, boardID, ids } = selectionOf(editor);
    const made = makeRepeat(doc, boardID, ids, { type });
    if (!made.id) return;
    editor.commit(made.doc);
    selectLayers(editor, boardID, [made.id]);
    editor.openDialog("repeat");
  },
});

export const repeatMenu: Submenu = {
  label: "Repeat",
  enabled: some,
  items: [
    repeating("Radial", "radial"),
    repeating("Grid", "grid"),
    repeating("Mirror", "mirror"),
    "divider",
    { label: "Repeat options…", enabled: inRepeat, run: ({ editor }) => editor.openDialog("repeat") },
    {
      label: "Release",
      enabled: inRepeat,
      run(workspace) {
        const { doc, boardID } = selectionOf(workspace.editor);
        const group = selectedRepeat(workspace);
        if (group) workspace.editor.commit(expandRepeat(doc, boardID, group.id));
      },
    },
  ],
};
