import { useEffect, useMemo, useRef, useState } from "react";
import { interfaceScale } from "../../bridge/interface-scale.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { layerDisplayName } from "../../design/design-summary.ts";
import type { Artboard } from "../../design/records/index.ts";
import { Icon, VirtualList, type VirtualListHandle } from "../../kit/index.ts";
import { layerPictureSource, smartObjectBoard } from "../../render/artboard/layer-picture.ts";
import { LayerRowView, type RowActions } from "./layer-row.tsx";
import { type KindFilter, type ListRow, layerRows } from "./layer-rows.ts";
import { createListControl, type Drop, type LayerRow } from "./list-control.ts";

/** Pixels; the same in the style sheet */
const layerRowHeight = 32;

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
    const shown = rows[index];
    const { board } = shown;
    const dropOnBoard = () => control.dragging && setDrop({ boardID: board.id, id: null, position: "above" });
    if (shown.kind === "note")
      return (
        <p className="vm3-layer-note" onDragOver={dropOnBoard}>
          {shown.text}
        </p>
      );
    if (shown.kind === "board")
      return (
        <BoardHead
          board={board}
          open={shown.open}
          active={board.id === activeID}
          over={drop?.boardID === board.id && drop.id === null}
          onSelect={() => control.selectBoard(board.id)}
          onFold={() => toggleFolded(board.id)}
          onDragOver={dropOnBoard}
        />
      );
    const { layer, depth } = shown;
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
        reachable={shown === entry}
        docked={docked}
        actions={actions}
      />
    );
  };

  const latestDrop = useRef(drop);
  latestDrop.current = drop;
  // Kept for as long as the list, so that a row is drawn again only when it changed.
  const actions = useMemo(
    (): RowActions => ({
      control,
      setNaming,
      setDrop,
      drop() {
        control.drop(latestDrop.current);
        setDrop(null);
      },
      rowOf: (id) => latest.current.find((one): one is LayerRow => isRowOf(one, id)),
      focusRow: createRowFocus(list, latest),
      rowAt(y) {
        const { element } = list.current!;
        const down = (y - element.getBoundingClientRect().top) / interfaceScale();
        const index = Math.floor((down + element.scrollTop) / layerRowHeight);
        return latest.current[index] ? index : null;
      },
    }),
    [control],
  );

  useFollow(list, latest, sel.ids, entry?.kind === "layer" ? entry.layer.z : 0, actions.focusRow);
  useFollowBoard(list, latest, activeID, !sel.ids.length);

  return (
    <VirtualList
      ref={list}
      className="vm3-layer-list vm3-scroller"
      role="tree"
      aria-label="Layers"
      aria-multiselectable
      count={rows.length}
      rowHeight={layerRowHeight}
      rowKey={(index) => keyOf(rows[index])}
      row={row}
      onDragOver={(event) => control.dragging && event.preventDefault()}
      onDrop={(event) => {
        if (!control.dragging) return;
        event.preventDefault();
        event.stopPropagation();
        actions.drop();
      }}
    />
  );
}

const keyOf = (row: ListRow): string =>
  row.kind === "layer" ? `${row.board.id} ${row.layer.id}` : `${row.kind} ${row.board.id}`;

interface BoardHeadProps {
  readonly board: Artboard;
  readonly open: boolean;
  readonly active: boolean;
  readonly over: boolean;
  readonly onSelect: () => void;
  readonly onFold: () => void;
  readonly onDragOver: () => void;
}

function BoardHead({ board, open, active, over, onSelect, onFold, onDragOver }: BoardHeadProps) {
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

const isRowOf = (row: ListRow, id: string): boolean => row.kind === "layer" && row.layer.id === id;

/** Gives rows the focus, also one that is about to move, or doesn't exist yet because it is far out of view. */
function createRowFocus(list: Handle, rows: Rows): (id: string) => void {
  let wanted = "";
  const seek = (id: string, tries: number) => {
    const place = rows.current.findIndex((row) => isRowOf(row, id));
    if (!list.current || place < 0 || id !== wanted) return;
    list.current.reveal(place);
    const row = list.current.element.querySelector<HTMLElement>(`[data-layer="${CSS.escape(id)}"]`);
    // Its name may be being typed by now.
    if (!row?.contains(document.activeElement)) row?.focus({ preventScroll: true });
    if (tries) requestAnimationFrame(() => seek(id, row ? 0 : tries - 1));
  };
  return (id) => {
    wanted = id;
    seek(id, 5);
  };
}

/**
 * What is selected comes into view, also after it was brought to the front or sent to the back, and takes the keys over
 * from a row that no longer is, as after grouping.
 */
function useFollow(
  list: Handle,
  rows: Rows,
  ids: readonly string[],
  height: number,
  focusRow: (id: string) => void,
): void {
  const [lead] = ids;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a layer at another height has another row
  useEffect(() => {
    const place = lead === undefined ? -1 : rows.current.findIndex((row) => isRowOf(row, lead));
    if (place >= 0) list.current?.reveal(place);
  }, [list, rows, lead, height]);
  useEffect(() => {
    const focus = document.activeElement;
    const focused = focus instanceof HTMLElement ? focus.dataset["layer"] : undefined;
    if (lead === undefined || focused === undefined || ids.includes(focused)) return;
    if (list.current?.element.contains(focus)) focusRow(lead);
  }, [list, ids, lead, focusRow]);
}

/** An artboard that was chosen itself comes into view with its layers: those of its copies look the same. */
function useFollowBoard(list: Handle, rows: Rows, boardID: string, itself: boolean): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: letting go of its layers leaves the list where it is
  useEffect(() => {
    const places = rows.current.flatMap(({ board }, place) => (board.id === boardID ? place : []));
    if (!itself || !places.length) return;
    list.current?.reveal(places.at(-1)!);
    list.current?.reveal(places[0]);
  }, [list, rows, boardID]);
}
