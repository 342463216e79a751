import { useState } from "react";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { Tabs } from "../../kit/index.ts";
import { columnPanels, dockPanels } from "../../panels/registry.ts";

/** The panel with its tabs, and the dock with the layers under it. */
export function PanelColumn() {
  return (
    <aside className="vemble-column">
      <ShownPanel />
      <Dock />
    </aside>
  );
}

function ShownPanel() {
  const editor = useEditor();
  const id = useEditorState((state) => state.panel);
  const offered = useEditorState((state) => columnPanels.filter((panel) => panel.shows?.(state) ?? true));
  const shown = offered.find((panel) => panel.id === id) ?? offered[0];
  if (!shown) return <div className="vemble-panel" />;
  return (
    <>
      <Tabs
        label="Panels"
        value={shown.id}
        options={offered.filter((panel) => !panel.hidden).map(({ id: value, label }) => ({ value, label }))}
        onChange={(panel) => editor.patch({ panel })}
      />
      <div className="vemble-panel">
        <shown.Panel />
      </div>
    </>
  );
}

function Dock() {
  const [id, setID] = useState("layers");
  const shown = dockPanels.find((panel) => panel.id === id) ?? dockPanels[0];
  if (!shown) return null;
  return (
    <section className="vemble-dock" aria-label="Layers">
      <Tabs
        label="Layers"
        value={shown.id}
        options={dockPanels.map(({ id: value, label }) => ({ value, label }))}
        onChange={setID}
      />
      <shown.Panel />
    </section>
  );
}
