import { needing } from "../../../commands/command.ts";
import type { Submenu } from "../command.ts";
import { editText } from "../edit-text.ts";
import { single } from "../selection.ts";
import { convertText, findAndReplace } from "./shared.ts";

export const typeMenu: Submenu = {
  label: "Type",
  items: [
    { label: "Add text", shortcut: "T", run: ({ editor }) => editor.setTool("text") },
    {
      label: "Edit text",
      shortcut: "↵",
      enabled: needing("Select a single text first.", (workspace) => single(workspace)?.kind === "text"),
      run: editText,
    },
    "divider",
    findAndReplace,
    convertText,
    "divider",
    {
      label: "Text styles & brand fonts…",
      run: ({ editor }) => editor.patch({ sidePanel: "brand" }),
    },
    {
      label: "Add fonts from this computer…",
      run: ({ editor }) => {
        editor.patch({ panel: "design" });
        editor.notify(
          "Pick a text layer, then use the font list's “Add fonts” — Vemble can use every font installed on this computer.",
        );
      },
    },
  ],
};
