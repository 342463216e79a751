import type { Editor } from "../../canvas/editor/editor.ts";
import { activeBoard, selectedLayers, singleLayer } from "../../canvas/editor/selectors.ts";
import { needing } from "../../commands/command.ts";
import type { Artboard, Design, Layer } from "../../design/records/index.ts";
import type { Workspace } from "../workspace.ts";

/** What a command works on: the newest design and the layers selected in it. */
export interface Selected {
  readonly doc: Design;
  readonly board: Artboard;
  readonly boardID: string;
  readonly layers: readonly Layer[];
  readonly ids: readonly string[];
}

export function selectionOf(editor: Editor): Selected {
  const state = editor.state.get();
  const board = activeBoard(state);
  const layers = selectedLayers(state);
  return { doc: state.doc, board, boardID: board.id, layers, ids: layers.map(({ id }) => id) };
}

export const selectLayers = (editor: Editor, boardID: string, ids: readonly string[]): void =>
  editor.setSel({ boardID, ids, board: false });

/** The artboard itself */
export const selectBoard = (editor: Editor, boardID: string): void =>
  editor.setSel({ boardID, ids: [], board: true });

const layersOf = ({ editor }: Workspace): readonly Layer[] => selectedLayers(editor.state.get());

export const first = (workspace: Workspace): Layer | undefined => layersOf(workspace)[0];
export const single = ({ editor }: Workspace): Layer | null => singleLayer(editor.state.get());

/** For `enabled`: how much must be selected, and of what kind */
export const some = needing(
  "Select a layer first.",
  (workspace: Workspace) => layersOf(workspace).length > 0,
);
export const one = needing(
  "Select a single layer first.",
  (workspace: Workspace) => layersOf(workspace).length === 1,
);
export const atLeast = (count: 2 | 3) =>
  needing(
    `Select at least ${count === 2 ? "two" : "three"} layers first.`,
    (workspace: Workspace) => layersOf(workspace).length >= count,
  );
export const someLayer = (needs: string, fits: (layer: Layer) => boolean) =>
  needing(needs, (workspace: Workspace) => layersOf(workspace).some(fits));

export const someGroup = someLayer("Select a group first.", ({ kind }) => kind === "group");
export const canBeRasterized = someLayer(
  "Select a layer that isn't made of pixels yet.",
  ({ kind, paint }) => kind !== "adjust" && !paint,
);
