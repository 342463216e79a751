import type { Editor } from "../../canvas/editor/editor.ts";
import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { artboardOrFirst } from "../../design/document.ts";
import { ancestorGroups, childLayers, layerTreeIndex } from "../../design/layer-tree.ts";
import { wholesInPaintOrder } from "../../design/operations/find.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import { type DropPosition, moveLayersInTree } from "../../design/operations/stacking.ts";
import type { Design } from "../../design/records/index.ts";
import type { ListRow } from "./layer-rows.ts";
import { nextPlace } from "./move-by-keys.ts";

export type LayerRow = Extract<ListRow, { kind: "layer" }>;

export interface Keys {
  readonly shiftKey?: boolean;
  readonly ctrlKey?: boolean;
  readonly metaKey?: boolean;
}

export interface Drop {
  readonly boardID: string;
  /** None: onto an artboard without rows */
  readonly id: string | null;
  readonly position: DropPosition;
}

/** What clicks, drags and keys on the rows do. Lives as long as the list. */
export function createListControl(editor: Editor, rows: () => readonly ListRow[]) {
  /** Where a range of rows begins */
  let anchor: string | null = null;
  let dragged: { readonly boardID: string; readonly ids: readonly string[] } | null = null;

  const select = (boardID: string, ids: readonly string[], clicked?: string) => {
    editor.setSel({ boardID, ids, board: false });
    const { layers } = activeBoard(editor.state.get());
    editor.setScope(layerTreeIndex(layers).byID.get(clicked ?? "")?.parent ?? null);
  };

  /** The selection when the row is part of it, else the row alone */
  const meant = ({ board, layer }: LayerRow): readonly string[] => {
    const { sel } = editor.state.get();
    return sel.boardID === board.id && sel.ids.includes(layer.id) ? sel.ids : [layer.id];
  };

  /** The selection with the range up to the row, or with the row more or less; null without such keys */
  function changed(
    boardID: string,
    id: string,
    { shiftKey, ctrlKey, metaKey }: Keys,
  ): readonly string[] | null {
    if (shiftKey) return between(rows(), boardID, anchor, id);
    if (!ctrlKey && !metaKey) return null;
    const state = editor.state.get();
    const current = activeBoard(state).id === boardID ? state.sel.ids : [];
    return current.includes(id) ? current.filter((one) => one !== id) : [...current, id];
  }

  function click({ board, layer }: LayerRow, keys: Keys = {}): void {
    const ids = changed(board.id, layer.id, keys);
    if (!ids) anchor = layer.id;
    select(board.id, ids ?? [layer.id], layer.id);
  }

  return {
    click,

    selectBoard: (boardID: string) => editor.setSel({ boardID, ids: [], board: true }),

    update: ({ board, layer }: LayerRow, patch: Parameters<typeof updateLayers>[3]) =>
      editor.commit(updateLayers(editor.history.doc, board.id, [layer.id], patch)),

    /** Hides all around the layer, or shows them again when they are hidden already. */
    showOnly({ board, layer }: LayerRow): void {
      const others = childLayers(board.layers, layer.parent).filter(({ id }) => id !== layer.id);
      const hidden = !(others.every((other) => other.hidden) && !layer.hidden);
      const ids = others.map(({ id }) => id);
      editor.commit(updateLayers(editor.history.doc, board.id, ids, { hidden }));
    },

    /**
     * Switches the pressed row; the rows that the pointer then passes over take its new state, all in one step.
     * Gives what to do with further rows, and what ends it.
     */
    sweep(first: LayerRow, field: "hidden" | "locked") {
      const listed = rows();
      const start = editor.history.doc;
      const value = !first.layer[field];
      const touched = new Map<string, Set<string>>();
      editor.checkpoint();
      const pass = (from: number, to: number) => {
        for (const row of listed.slice(Math.min(from, to), Math.max(from, to) + 1)) {
          if (row.kind !== "layer") continue;
          const ids = touched.get(row.board.id) ?? new Set();
          touched.set(row.board.id, ids.add(row.layer.id));
        }
        let doc: Design = start;
        for (const [boardID, ids] of touched) doc = updateLayers(doc, boardID, [...ids], { [field]: value });
        editor.live(doc);
      };
      const at = listed.findIndex((row) => row.kind === "layer" && row.layer.id === first.layer.id);
      pass(at, at);
      return { at, pass, end: () => editor.commit(editor.history.doc) };
    },

    drag(row: LayerRow): readonly string[] {
      const ids = meant(row);
      dragged = { boardID: row.board.id, ids };
      return ids;
    },
    get dragging() {
      return dragged !== null;
    },
    endDrag: () => {
      dragged = null;
    },
    drop(target: Drop | null): void {
      const source = dragged;
      dragged = null;
      if (!source || !target) return;
      const { boardID, id, position } = target;
      const doc = editor.history.doc;
      const ids = wholesInPaintOrder(artboardOrFirst(doc, source.boardID).layers, source.ids);
      const next = moveLayersInTree(doc, source.boardID, ids, boardID, id, position);
      editor.commit(next);
      if (boardID === source.boardID) return;
      editor.setSel({ boardID, ids: arrivals(doc, next, boardID), board: false });
      editor.notify("Moved to another artboard — it keeps its place on the canvas.");
    },

    /** One place up or down, into groups and out of them */
    move(row: LayerRow, way: "up" | "down"): void {
      const ids = wholesInPaintOrder(row.board.layers, meant(row));
      const place = nextPlace(row.board.layers, ids, way);
      if (!place) return;
      const doc = editor.history.doc;
      const { id } = row.board;
      editor.commit(
        moveLayersInTree(doc, id, ids, id, place.target, place.position),
        `layer-place-${ids.join()}`,
      );
    },

    /** The row that an arrow key leads to; opens and closes groups on the way. */
    step(row: LayerRow, key: string): LayerRow | null {
      const listed = rows().filter((one): one is LayerRow => one.kind === "layer");
      const at = listed.findIndex(({ layer }) => layer.id === row.layer.id);
      if (key === "Home") return listed[0] ?? null;
      if (key === "End") return listed.at(-1) ?? null;
      if (key === "ArrowUp") return listed[at - 1] ?? null;
      if (key === "ArrowDown") return listed[at + 1] ?? null;
      const group = row.layer.kind === "group";
      const open = (listed[at + 1]?.depth ?? 0) > row.depth;
      if (key === "ArrowRight" && group) {
        if (open) return listed[at + 1];
        this.update(row, { collapsed: false });
      } else if (key === "ArrowLeft") {
        if (group && !row.layer.collapsed && open) this.update(row, { collapsed: true });
        else {
          const [parent] = ancestorGroups(row.board.layers, row.layer);
          return listed.find(({ layer }) => layer === parent) ?? null;
        }
      }
      return null;
    },

    selected: () => selectedLayers(editor.state.get()),
  };
}

export type ListControl = ReturnType<typeof createListControl>;

/** What an artboard got by a move, without what lies inside of it */
function arrivals(before: Design, after: Design, boardID: string): readonly string[] {
  const known = layerTreeIndex(artboardOrFirst(before, boardID).layers).byID;
  const added = artboardOrFirst(after, boardID).layers.filter(({ id }) => !known.get(id));
  return added.flatMap(({ id, parent }) => (added.some((other) => other.id === parent) ? [] : id));
}

/** The layers of the artboard from the one to the other as they are listed; null when one isn't. */
function between(
  rows: readonly ListRow[],
  boardID: string,
  from: string | null,
  to: string,
): readonly string[] | null {
  const ids = rows.flatMap((row) => (row.kind === "layer" && row.board.id === boardID ? row.layer.id : []));
  const ends = [ids.indexOf(from ?? ""), ids.indexOf(to)];
  if (ends.includes(-1)) return null;
  return ids.slice(Math.min(...ends), Math.max(...ends) + 1);
}
