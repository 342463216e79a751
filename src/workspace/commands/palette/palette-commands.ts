import { personaIDs, personas } from "../../../canvas/editor/personas.ts";
import { toolList } from "../../../canvas/editor/tool-list.ts";
import type { PaletteCommand } from "../../../commands/menu-item.ts";
import { columnPanels, sidePanels } from "../../../panels/registry.ts";
import type { Workspace } from "../../workspace.ts";
import { commandsWithShortcuts } from "../keys/shown-shortcuts.ts";

/** Everything that can be done now: commands, tools, workspaces, panels, and what the studio adds. */
export function buildPaletteCommands(workspace: Workspace): PaletteCommand[] {
  const commands = commandsWithShortcuts(workspace).map(({ command, shortcut }): PaletteCommand => {
    const { ids, label, group, run } = command;
    return {
      id: ids[0]!,
      label,
      group,
      ...(shortcut && { shortcut }),
      icon: iconOf(ids[0]!, group),
      disabled: !command.enabled(),
      run,
    };
  });
  const isTool = ({ group }: PaletteCommand) => group === "Tools";
  return [
    ...commands.filter((command) => !isTool(command)),
    ...commands.filter(isTool),
    ...places(workspace),
    ...workspace.host.appCommands,
  ];
}

const menuIcons: Readonly<Record<string, string>> = {
  View: "eye",
  Object: "shapes",
  Edit: "copy",
  File: "folder",
  Artboard: "artboard",
  Type: "type",
};

function iconOf(id: string, group: string): string {
  const tool = toolList.find((entry) => id === `tool:${entry.id}`);
  return tool?.icon ?? menuIcons[group.split(" › ")[0]!] ?? "sparkle";
}

const panelIcons: Readonly<Record<string, string>> = {
  boards: "artboard",
  history: "history",
};

/** Workspaces and panels */
const places = ({ editor, column }: Workspace): PaletteCommand[] => [
  ...personaIDs.map((id) => ({
    id: `persona:${id}`,
    label: `${personas[id].label} workspace`,
    group: "Workspaces",
    icon: personas[id].icon,
    keywords: personas[id].blurb,
    run: () => editor.setPersona(id),
  })),
  ...columnPanels
    .filter((panel) => panel.shows?.(editor.state.get()) ?? true)
    .map(({ id, label }) => ({
      id: `panel:${id}`,
      label: `${label} panel`,
      group: "Panels",
      icon: panelIcons[id] ?? "adjust",
      keywords: id,
      run: () => editor.patch({ panel: id }),
    })),
  {
    id: "panel:layers",
    label: "Layers panel",
    group: "Panels",
    icon: "layers",
    run: () => column.set({ dockOpen: true, dockPanel: "layers" }),
  },
  ...sidePanels.map(({ id, label, icon }) => ({
    id: `library:${id}`,
    label,
    group: "Library",
    icon,
    run: () => editor.patch({ sidePanel: id }),
  })),
];
