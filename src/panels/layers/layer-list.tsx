import { useEffect, useLayoutEffect, useMemo, useRef, useState } from "react";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { layerDisplayName } from "../../design/design-summary.ts";
import { Icon, VirtualList, type VirtualListHandle } from "../../kit/index.ts";
import { layerPictureSource, smartObjectBoard } from "../../render/artboard/layer-picture.ts";
import { LayerRowView } from "./layer-row.tsx";
import { type KindFilter, type ListRow, layerRows } from "./layer-rows.ts";
import { createListControl, type Drop, type LayerRow } from "./list-control.ts";

/** Pixels; the same in the style sheet */
export const layerRowHeight = 38;

interface LayerListProps {
  readonly search: string;
  readonly filter: KindFilter;
  readonly docked: boolean;
}

/** All artboards with their layers. However many there are, only the rows in view exist. */
export function LayerList({ search, filter, docked }: LayerListProps) {
  const editor = useEditor();
  const doc = useEditorState((state) => state.doc);
  const activeID = useEditorState((state) => activeBoard(state).id);
  const sel = useEditorState((state) => state.sel);
  const scope = useEditorState((state) => state.scope);
  const [folded, setFolded] = useState<ReadonlySet<string>>(new Set());
  const [naming, setNaming] = useState<string | null>(null);
  const [drop, setDrop] = useState<Drop | null>(null);
  const list = useRef<VirtualListHandle>(null);

  const { artboards, assets, exportAssets } = doc;
  const rows = useMemo(
    () => layerRows({ artboards, assets }, activeID, { search, filter, folded }),
    [artboards, assets, activeID, search, filter, folded],
  );
  const latest = useRef(rows);
  latest.current = rows;
  const control = useMemo(() => createListControl(editor, () => latest.current), [editor]);
  const exported = useMemo(() => new Set(exportAssets?.map((mark) => mark.layerID)), [exportAssets]);
  const selected = useMemo(() => new Set(sel.ids), [sel.ids]);

  const focusRow = useRowFocus(list, latest);
  useReveal(list, latest, sel.ids[0]);

  /** What Tab reaches: the selected row, else the first */
  const entry =
    rows.find((row) => row.kind === "layer" && row.layer.id === sel.ids[0]) ??
    rows.find((row) => row.kind === "layer");

  const toggleFolded = (id: string) => {
    const next = new Set(folded);
    if (!next.delete(id)) next.add(id);
    setFolded(next);
  };

  const row = (index: number) => {
    const entryRow = rows[index]!;
    if (entryRow.kind === "board")
      return (
        <BoardHead
          row={entryRow}
          active={entryRow.board.id === activeID}
          over={drop?.boardID === entryRow.board.id && drop.id === null}
          onSelect={() => control.selectBoard(entryRow.board.id)}
          onFold={() => toggleFolded(entryRow.board.id)}
          onDragOver={() =>
            control.dragging && setDrop({ boardID: entryRow.board.id, id: null, position: "above" })
          }
          onDrop={() => dropHere()}
        />
      );
    if (entryRow.kind === "note") return <p className="vm3-layer-note">{entryRow.text}</p>;
    const { board, layer, depth } = entryRow;
    return (
      <LayerRowView
        board={board.id}
        layer={layer}
        depth={depth}
        name={layerDisplayName(layer, assets)}
        picture={layer.kind === "image" ? layerPictureSource(layer, doc) : undefined}
        shows={layer.smart && smartObjectBoard(layer, doc)?.name}
        selected={board.id === activeID && selected.has(layer.id)}
        entered={layer.id === scope}
        exported={exported.has(layer.id)}
        drop={drop?.id === layer.id ? drop.position : null}
        naming={naming === layer.id}
        reachable={entryRow === entry}
        docked={docked}
        actions={actions}
      />
    );
  };

  const dropHere = () => {
    control.drop(dropRef.current);
    setDrop(null);
  };
  const dropRef = useRef(drop);
  dropRef.current = drop;

  const rowOf = (id: string) =>
    latest.current.find((one): one is LayerRow => one.kind === "layer" && one.layer.id === id);
  // Kept for as long as the list, so that a row is drawn again only when it changed.
  // biome-ignore lint/correctness/useExhaustiveDependencies: reads everything through references
  const actions = useMemo(
    () => ({
      control,
      rowOf,
      focusRow,
      setNaming,
      setDrop,
      drop: dropHere,
      /** The row at this height of the window */
      rowAt(y: number): number | null {
        const { element } = list.current!;
        const index = Math.floor(
          (y - element.getBoundingClientRect().top + element.scrollTop) / layerRowHeight,
        );
        return latest.current[index] ? index : null;
      },
    }),
    [control],
  );

  return (
    <VirtualList
      ref={list}
      className="vm3-layer-list"
      role="tree"
      aria-label="Layers"
      aria-multiselectable
      count={rows.length}
      rowHeight={layerRowHeight}
      rowKey={(index) => keyOf(rows[index]!)}
      row={row}
      onDragOver={(event) => control.dragging && event.preventDefault()}
      onDrop={(event) => {
        if (!control.dragging) return;
        event.preventDefault();
        event.stopPropagation();
        dropHere();
      }}
    />
  );
}

const keyOf = (row: ListRow): string =>
  row.kind === "layer" ? `${row.board.id} ${row.layer.id}` : `${row.kind} ${row.board.id}`;

interface BoardHeadProps {
  readonly row: Extract<ListRow, { kind: "board" }>;
  readonly active: boolean;
  readonly over: boolean;
  readonly onSelect: () => void;
  readonly onFold: () => void;
  readonly onDragOver: () => void;
  readonly onDrop: () => void;
}

function BoardHead({ row, active, over, onSelect, onFold, onDragOver }: BoardHeadProps) {
  const { board, open } = row;
  return (
    <div
      className={`vm3-layer-board ${active ? "active" : ""} ${over ? "drop-inside" : ""}`}
      role="treeitem"
      aria-level={1}
      aria-expanded={open}
      tabIndex={-1}
      onDragOver={onDragOver}
    >
      <button
        type="button"
        className="fold"
        aria-label={open ? "Fold the artboard" : "Open the artboard"}
        tabIndex={-1}
        // The layers of the artboard in work are always there.
        disabled={active}
        onClick={onFold}
      >
        <Icon name={open ? "chevron-down" : "chevron"} size={14} />
      </button>
      <button type="button" onClick={onSelect}>
        <b>{board.name}</b>
        <small>{board.layers.length}</small>
      </button>
    </div>
  );
}

type Handle = { readonly current: VirtualListHandle | null };
type Rows = { readonly current: readonly ListRow[] };

const placeOf = (rows: readonly ListRow[], id: string) =>
  rows.findIndex((row) => row.kind === "layer" && row.layer.id === id);

/** Gives a row the focus, also one that doesn't exist yet because it is out of view. */
function useRowFocus(list: Handle, rows: Rows): (id: string) => void {
  const wanted = useRef<string | null>(null);
  useLayoutEffect(() => {
    if (!wanted.current) return;
    const found = list.current?.element.querySelector<HTMLElement>(
      `[data-layer="${CSS.escape(wanted.current)}"]`,
    );
    found?.focus({ preventScroll: true });
    if (found) wanted.current = null;
  });
  return (id) => {
    wanted.current = id;
    const place = placeOf(rows.current, id);
    if (place >= 0) list.current?.reveal(place);
    requestAnimationFrame(() => {
      const selector = `[data-layer="${CSS.escape(id)}"]`;
      list.current?.element.querySelector<HTMLElement>(selector)?.focus({ preventScroll: true });
      wanted.current = null;
    });
  };
}

/** What is selected on the board comes into view in the list. */
function useReveal(list: Handle, rows: Rows, id: string | undefined): void {
  useEffect(() => {
    const place = id === undefined ? -1 : placeOf(rows.current, id);
    if (place >= 0) list.current?.reveal(place);
  }, [list, rows, id]);
}
