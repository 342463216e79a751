import { personaIDs, personas } from "../../canvas/editor/personas.ts";
import { toolList } from "../../canvas/editor/tool-list.ts";
import type { PaletteCommand } from "../../commands/menu-item.ts";
import { paletteCommands } from "../../commands/palette/palette-commands.ts";
import { columnPanels } from "../../panels/registry.ts";
import { sidePanels } from "../frame/side-panels.ts";
import type { Workspace } from "../workspace.ts";
import { editorCommands } from "./editor-commands.ts";

/** Everything that can be done now: commands, tools, workspaces, panels, and what the studio adds. */
export const buildPaletteCommands = (workspace: Workspace): PaletteCommand[] => [
  ...paletteCommands(editorCommands, workspace, iconOf),
  ...places(workspace),
  ...workspace.host.appCommands,
];

const menuIcons: Readonly<Record<string, string>> = {
  View: "eye",
  Object: "shapes",
  Edit: "copy",
  File: "folder",
  Artboard: "artboard",
  Type: "type",
};

const iconOf = (id: string, menu: string): string | undefined =>
  toolList.find((tool) => id === `tool:${tool.id}`)?.icon ?? menuIcons[menu];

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
