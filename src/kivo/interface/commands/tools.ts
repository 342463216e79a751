/*
 * Builds the timeline's tools, the snapping switch and the zoom commands, all of them limited to
 * the edit page by onEdit. A tool's command only writes its id into the editor's state and reads
 * it back for the check mark, so one tool at a time is chosen. Zooming goes to the timeline
 * itself.
 */
import type { Command } from "../../../commands/command.ts";
import { type IconName, notify } from "../../../kit/index.ts";
import type { KivoEditor, TimelineTool } from "../editor/context.ts";
import { onEdit } from "./on-pages.ts";

const tool = (id: TimelineTool, label: string, shortcut: string, icon: IconName) => ({
  icon,
  command: onEdit({
    label,
    shortcut,
    checked: ({ state }) => state.get().tool === id,
    run: ({ state }) => state.patch({ tool: id }),
  }),
});

/** As they stand above the timeline */
export const timelineTools = [
  tool("select", "Select tool", "V", "select"),
  tool("blade", "Blade tool", "B", "blade"),
  tool("trim", "Ripple trim tool", "T", "trim"),
  tool("slip", "Slip tool", "Y", "slip"),
  tool("hand", "Hand tool", "H", "hand"),
  tool("zoom", "Zoom tool", "Z", "zoom"),
] as const;

export const snapping = onEdit({
  label: "Snapping",
  shortcut: "S",
  checked: ({ state }) => state.get().snapping,
  run({ state }) {
    // Read before the patch, as the notice below tells the new state by the old one.
    const { snapping: isOn } = state.get();
    state.patch({ snapping: !isOn });
    notify(isOn ? "Snapping off" : "Snapping on");
  },
});

/**
 * The timeline may be absent; the key then does nothing.
 */
const zoom = (label: string, shortcut: string, factor: number) =>
  onEdit({ label, shortcut, run: ({ timeline }) => timeline.get()?.zoomBy(factor) });

export const zoomIn = zoom("Zoom in", "=", 1.5);
/**
 * The inverse of zooming in, 1.5 × 2/3 = 1, so one step each way returns to the same scale.
 */
export const zoomOut = zoom("Zoom out", "-", 2 / 3);

export const toolCommands: readonly Command<KivoEditor>[] = [
  ...timelineTools.map(({ command }) => command),
  snapping,
  zoomIn,
  zoomOut,
];
