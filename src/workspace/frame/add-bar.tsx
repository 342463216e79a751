/*
 * Shows the bar of things to add and, beside it, the side panel it opens. The two components share
 * only the editor's `sidePanel` id: a bar button writes its own id, or null when its panel is
 * already open, and SidePanel looks that id up in the same list. The fixed buttons after the list
 * leave `sidePanel` alone and start a command, a tool or a dialog instead.
 */
import { keysText } from "../../base/platform.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { Icon } from "../../kit/index.ts";
import { darkroom } from "../commands/menus/shared.ts";
import { useWorkspace } from "../workspace.ts";
import { sidePanels } from "./side-panels.ts";

/** What can be laid into the design */
export function AddBar() {
  const editor = useEditor();
  const workspace = useWorkspace();
  const open = useEditorState((state) => state.sidePanel);
  const brushing = useEditorState((state) => state.tool === "brush");
  // Not a toggle, unlike the panel buttons: pressing it again keeps the brush. It also brings up
  // the design panel in `panel`, which is separate from `sidePanel`.
  const takeBrush = () => {
    editor.setTool("brush");
    editor.patch({ panel: "design" });
  };
  // An empty list hides the whole bar, the Darkroom, Brushes and QR code buttons included.
  if (!sidePanels.length) return null;
  return (
    <nav className="vemble-add-bar" aria-label="Add to your design">
      {sidePanels.map(({ id, label, icon }) => (
        <button
          type="button"
          key={id}
          // The toolbar has a button of the same name.
          aria-label={`${label} panel`}
          aria-pressed={id === open}
          onClick={() => editor.patch({ sidePanel: id === open ? null : id })}
        >
          <Icon name={icon} size={20} />
          {label}
        </button>
      ))}
      <button
        type="button"
        title={`Darkroom — import a whole shoot, cull and develop (${keysText("⌥⌘L")})`}
        onClick={() => void darkroom.run(workspace)}
      >
        <Icon name="darkroom" size={20} />
        Darkroom
      </button>
      <button type="button" aria-pressed={brushing} onClick={takeBrush}>
        <Icon name="brush" size={20} />
        Brushes
      </button>
      <button type="button" onClick={() => editor.openDialog("qr")}>
        <Icon name="qr" size={20} />
        QR code
      </button>
    </nav>
  );
}

/** What a button of the bar opened, between the tools and the stage */
export function SidePanel() {
  const open = useEditorState((state) => state.sidePanel);
  // Null and an id that isn't in the list both find nothing, and then not even the empty frame is
  // rendered.
  const Panel = sidePanels.find((panel) => panel.id === open)?.Panel;
  if (!Panel) return null;
  return (
    <aside className="vemble-side-panel">
      <Panel />
    </aside>
  );
}
