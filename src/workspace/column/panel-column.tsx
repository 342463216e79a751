import { type CSSProperties, type PointerEvent, useLayoutEffect } from "react";
import { interfaceScale } from "../../bridge/interface-scale.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { IconButton, Tabs, usePageLowerThan, useSlice } from "../../kit/index.ts";
import { columnPanels, dockPanels } from "../../panels/registry.ts";
import { useWorkspace } from "../workspace.ts";
import { ColourGroup } from "./colour-group.tsx";
import { type ColumnControl, usualShare, usualWidth } from "./column-layout.ts";
import { FoldingTabs } from "./folding-tabs.tsx";
import "./panel-column.css";

/** Colours, the panel with its tabs, and the layers in a dock under them. */
export function PanelColumn() {
  const { column } = useWorkspace();
  const { width, dockShare, dockOpen } = useSlice(column.store, (layout) => layout);
  const isLow = usePageLowerThan(720);
  useLayoutEffect(() => column.setLow(isLow), [column, isLow]);
  const resize = useDrag(
    (event, start) => column.setWidth(start.width + (start.x - event.clientX) / interfaceScale()),
    column,
  );
  const split = useDrag((event, { box }) => {
    column.setDockShare((box.bottom - event.clientY) / Math.max(1, box.height));
  }, column);
  return (
    <aside
      className="vemble-column"
      style={
        {
          "--panel": `${width}px`,
          // The usual share follows the height of the window.
          "--layers-share": dockShare === usualShare ? undefined : dockShare,
        } as CSSProperties
      }
      aria-label="Panels"
    >
      <hr
        className="resize"
        aria-orientation="vertical"
        aria-label="Resize the panel"
        title="Drag to resize · double-click to reset"
        onPointerDown={resize}
        onDoubleClick={() => column.setWidth(usualWidth)}
      />
      <ColourGroup />
      <ShownPanel />
      {dockOpen && (
        <hr
          className="split"
          aria-label="Resize the Layers panel"
          title="Drag to resize · double-click to reset"
          onPointerDown={split}
          onDoubleClick={() => column.setDockShare(usualShare)}
        />
      )}
      <Dock column={column} open={dockOpen} />
    </aside>
  );
}

interface DragStart {
  readonly x: number;
  readonly width: number;
  /** Of the column */
  readonly box: DOMRect;
}

/** The press on a handle that follows the pointer until it is let go. */
function useDrag(move: (event: globalThis.PointerEvent, start: DragStart) => void, column: ColumnControl) {
  return (event: PointerEvent<HTMLElement>) => {
    if (event.button) return;
    event.preventDefault();
    const handle = event.currentTarget;
    handle.setPointerCapture(event.pointerId);
    handle.classList.add("dragging");
    const start = {
      x: event.clientX,
      width: column.store.get().width,
      box: handle.parentElement!.getBoundingClientRect(),
    };
    const follow = (next: globalThis.PointerEvent) => move(next, start);
    handle.addEventListener("pointermove", follow);
    handle.addEventListener(
      "lostpointercapture",
      () => {
        handle.classList.remove("dragging");
        handle.removeEventListener("pointermove", follow);
      },
      { once: true },
    );
  };
}

function ShownPanel() {
  const editor = useEditor();
  const id = useEditorState((state) => state.panel);
  const offered = useEditorState((state) => columnPanels.filter((panel) => panel.shows?.(state) ?? true));
  const { column } = useWorkspace();
  const docked = useSlice(column.store, ({ dockOpen, dockPanel }) => (dockOpen ? dockPanel : null));
  // What shows in the dock already isn't shown twice.
  const wanted = id === docked ? "design" : id;
  const shown = offered.find((panel) => panel.id === wanted) ?? offered[0];
  useLayoutEffect(() => column.setTall(shown.tall === true), [column, shown]);
  return (
    <>
      <Tabs
        className="vemble-panel-tabs"
        label="Panels"
        value={shown.id}
        options={offered.filter((panel) => !panel.hidden).map(({ id: value, label }) => ({ value, label }))}
        onChange={(panel) => editor.patch({ panel })}
      />
      {shown.hidden && (
        <header className="vemble-panel-head">
          <b>{shown.label}</b>
          <IconButton
            icon="close"
            size={14}
            label="Back to Properties"
            onClick={() => editor.patch({ panel: "design" })}
          />
        </header>
      )}
      <div className="vemble-panel vm3-scroller" key={shown.id}>
        <shown.Panel />
      </div>
    </>
  );
}

function Dock({ column, open }: { readonly column: ColumnControl; readonly open: boolean }) {
  const id = useSlice(column.store, (layout) => layout.dockPanel);
  const shown = dockPanels.find((panel) => panel.id === id) ?? dockPanels[0];
  const setOpen = (dockOpen: boolean) => column.set({ dockOpen });
  return (
    <section className={`vemble-dock ${open ? "open" : ""}`} aria-label="Layers">
      <FoldingTabs
        label="Layers and artboards"
        value={open ? shown.id : null}
        options={dockPanels.map(({ id: value, label }) => ({ value, label }))}
        onChange={(next) => column.set(next ? { dockPanel: next, dockOpen: true } : { dockOpen: false })}
        fold={open ? "Fold" : "Open"}
        onFold={() => setOpen(!open)}
      />
      {open && (
        <div className="vemble-dock-body vm3-scroller" key={shown.id}>
          <shown.Panel />
        </div>
      )}
    </section>
  );
}
