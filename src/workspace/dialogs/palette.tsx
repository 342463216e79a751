import { useState } from "react";
import { CommandPalette } from "../../commands/palette/command-palette.tsx";
import type { DialogProps } from "../../panels/dialogs.ts";
import { buildPaletteCommands } from "../commands/palette-commands.ts";
import { useWorkspace } from "../workspace.ts";

/** What can be done is that of the moment when it opens. */
export function EditorPalette({ onClose }: DialogProps) {
  const workspace = useWorkspace();
  const [commands] = useState(() => buildPaletteCommands(workspace));
  return <CommandPalette commands={commands} onClose={onClose} />;
}
