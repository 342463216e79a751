import { useState } from "react";
import type { PaletteCommand } from "../../commands/menu-item.ts";
import { CommandPalette } from "../../commands/palette/command-palette.tsx";
import { canvasPresets } from "../../design/sizes/canvas-presets.ts";
import { blankTemplate } from "../../design/templates/template-catalog.ts";
import { appCommands } from "../app-commands.ts";
import type { ShellDialogProps } from "../shell.ts";
import { newFromTemplate } from "../tabs/new-designs.ts";

const offeredSizes = 12;

/** What can be done while no design shows */
export function HomePalette({ onClose }: ShellDialogProps) {
  const [commands] = useState((): PaletteCommand[] => [
    ...appCommands(),
    ...canvasPresets.slice(0, offeredSizes).map((preset) => ({
      id: `preset:${preset.id}`,
      label: `New ${preset.name}`,
      group: "New from size",
      icon: "artboard",
      keywords: `${preset.width}x${preset.height}`,
      run: () => void newFromTemplate(blankTemplate, preset),
    })),
  ]);
  return <CommandPalette commands={commands} onClose={onClose} />;
}
