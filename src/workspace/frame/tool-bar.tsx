/*
 * Draws the vertical bar with the tools on offer, and below them the swatches for fill and stroke.
 * Both parts read what they show from the editor's state and send clicks back to the editor,
 * keeping no state of their own.
 */
import { Fragment } from "react";
import { defaultColours, shownColour, swapColours } from "../../canvas/editor/colours.ts";
import { selectedLayers } from "../../canvas/editor/selectors.ts";
import { type ToolID, toolList, toolsOf } from "../../canvas/editor/tool-list.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { IconButton, type IconName } from "../../kit/index.ts";
import { FillStrokeSwatches } from "../../pickers/colour/fill-stroke-swatches.tsx";
import { useWorkspace } from "../workspace.ts";
import { useShortcuts } from "./use-command.ts";

/** The persona's tools, and the current one wherever it comes from. */
export function ToolBar() {
  const editor = useEditor();
  const shortcuts = useShortcuts();
  const current = useEditorState((state) => state.tool);
  const persona = useEditorState((state) => state.persona);
  // Looks at the first selected layer alone. With nothing selected it is false, and picture tools
  // are dimmed, though a click still sets them.
  const picture = useEditorState((state) => selectedLayers(state)[0]?.kind === "image");
  // A set, because the current tool is mostly among the persona's own already and must not count
  // twice. The mask-restore tool is represented by the button of mask-erase.
  const offered: ReadonlySet<ToolID> = new Set([
    ...toolsOf(persona),
    current === "mask-restore" ? "mask-erase" : current,
  ]);
  // Filtering the full list keeps its order, whatever the order of the set. The rules between
  // groups rely on that: one is drawn where a tool's group differs from that of the tool before
  // it.
  const tools = toolList.filter((tool) => offered.has(tool.id));
  return (
    <div className="vemble-tool-bar" role="toolbar" aria-label="Tools" aria-orientation="vertical">
      {tools.map((tool, place) => (
        <Fragment key={tool.id}>
          {place > 0 && tool.group !== tools[place - 1].group && <hr />}
          <IconButton
            icon={tool.icon as IconName}
            label={tool.label}
            keys={shortcuts(`tool:${tool.id}`)}
            size={18}
            active={tool.id === current}
            className={tool.traits.includes("picture") && !picture ? "dimmed" : ""}
            onClick={() => editor.setTool(tool.id)}
          />
        </Fragment>
      ))}
      <hr />
      <Swatches />
    </div>
  );
}

function Swatches() {
  const { editor, column } = useWorkspace();
  const fill = useEditorState((state) => shownColour(state, "fill"));
  const stroke = useEditorState((state) => shownColour(state, "stroke"));
  const active = useEditorState((state) => state.colourSlot);
  return (
    <FillStrokeSwatches
      compact
      fill={fill}
      stroke={stroke}
      active={active}
      onActive={(colourSlot) => editor.patch({ colourSlot })}
      onSwap={() => swapColours(editor)}
      onDefault={() => defaultColours(editor)}
      onOpen={() => column.set({ colourGroup: "color" })}
    />
  );
}
