/*
 * Lays out the left side of the editor as two sections, one over the other, or as one section with
 * two tabs when the page is lower than 900. The open tab is kept in the state of the editor, so it
 * outlasts a change between the two layouts.
 */
import { Tabs, usePageLowerThan } from "../../../../kit/index.ts";
import { useEditor, useEditorState } from "../context.ts";
import { AddPanel } from "./add-panel.tsx";
import { Outliner } from "./outliner.tsx";
import "./left-panel.css";

const add = { value: "add", label: "Add" } as const;
const there = { value: "scene", label: "In the scene" } as const;

/** What can be added, over what is there; in low windows the two share a place. */
export function LeftPanel() {
  const { state } = useEditor();
  const tab = useEditorState(({ leftTab }) => leftTab);
  const isLow = usePageLowerThan(900);
  const choose = (leftTab: "add" | "scene") => state.patch({ leftTab });
  if (isLow)
    return (
      <aside className="bv-left">
        <section>
          <Tabs label="Left panel" value={tab} options={[add, there]} onChange={choose} />
          {tab === "add" ? <AddPanel /> : <Outliner />}
        </section>
      </aside>
    );
  // Both lists are mounted here, whatever leftTab says. Each bar has one tab, which serves as a
  // heading.
  return (
    <aside className="bv-left both">
      <section aria-label="Add">
        <Tabs label="Add" value="add" options={[add]} onChange={choose} />
        <AddPanel />
      </section>
      <section aria-label="In the scene">
        <Tabs label="In the scene" value="scene" options={[there]} onChange={choose} />
        <Outliner />
      </section>
    </aside>
  );
}
