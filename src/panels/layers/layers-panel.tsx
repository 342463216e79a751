import { useMemo, useState } from "react";
import { selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { IconButton, type IconName, TextField } from "../../kit/index.ts";
import { LayerFooter } from "./footer.tsx";
import { layerActions } from "./layer-actions.ts";
import { LayerList } from "./layer-list.tsx";
import type { KindFilter } from "./layer-rows.ts";
import { LayerLook } from "./look.tsx";
import { LayerTools } from "./tools-menu.tsx";
import "./layers-panel.css";

const shortFilters: readonly { readonly id: KindFilter; readonly icon: IconName; readonly label: string }[] =
  [
    { id: "image", icon: "image", label: "Pictures and pixel layers" },
    { id: "fx", icon: "fx", label: "Layers with effects" },
    { id: "text", icon: "type", label: "Type layers" },
    { id: "shape", icon: "shapes", label: "Shape layers" },
    { id: "vector", icon: "path", label: "Paths" },
    { id: "group", icon: "folder", label: "Groups" },
  ];

const longFilters: readonly { readonly id: KindFilter; readonly label: string }[] = [
  { id: "all", label: "All" },
  { id: "text", label: "Text" },
  { id: "image", label: "Pictures" },
  { id: "shape", label: "Shapes" },
  { id: "vector", label: "Paths" },
  { id: "group", label: "Groups" },
  { id: "fx", label: "Effects" },
  { id: "hidden", label: "Hidden" },
];

export const DockedLayers = () => <LayersPanel docked />;

/** The design as a tree of its layers: selected, named, ordered, shown and locked here. */
export function LayersPanel({ docked = false }: { readonly docked?: boolean }) {
  const editor = useEditor();
  const actions = useMemo(() => layerActions(editor), [editor]);
  const [search, setSearch] = useState("");
  const [filter, setFilter] = useState<KindFilter>("all");
  const some = useEditorState((state) => selectedLayers(state).length > 0);
  return (
    <section className="vm3-layers" aria-label="Layers">
      <div className="vm3-layer-search">
        <TextField
          icon="search"
          label="Find a layer"
          placeholder="Find a layer"
          value={search}
          onChange={setSearch}
        />
        {search && <IconButton small icon="close" size={12} label="Clear" onClick={() => setSearch("")} />}
        {docked && (
          <div role="group" aria-label="Show only">
            {shortFilters.map(({ id, icon, label }) => (
              <IconButton
                small
                key={id}
                icon={icon}
                label={label}
                active={id === filter}
                onClick={() => setFilter(id === filter ? "all" : id)}
              />
            ))}
          </div>
        )}
        <LayerTools actions={actions} docked={docked} />
      </div>
      {!docked && (
        <div className="vm3-layer-filters" role="group" aria-label="Show">
          {longFilters.map(({ id, label }) => (
            <button type="button" key={id} aria-pressed={id === filter} onClick={() => setFilter(id)}>
              {label}
            </button>
          ))}
        </div>
      )}
      {(docked || some) && <LayerLook docked={docked} />}
      <LayerList search={search} filter={filter} docked={docked} />
      <LayerFooter actions={actions} docked={docked} />
    </section>
  );
}
