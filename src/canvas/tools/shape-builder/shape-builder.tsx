import { errorText } from "../../../base/error-text.ts";
import { worldToScreen } from "../../../design/geometry.ts";
import type { Artboard, PolygonSet, Rect, View } from "../../../design/records/index.ts";
import {
  pieceAt,
  type ShapeBuilderPiece,
  shapeBuilderPieces,
  unionPieces,
} from "../../../design/vector-tools/pieces.ts";
import { buildShapePieces } from "../../../design/vector-tools/shape-builder.ts";
import { useSlice } from "../../../kit/index.ts";
import { hitContext } from "../../board/hit-context.ts";
import { hitTestArtboards } from "../../board/hit-tests.ts";
import { type Board, type CanvasTool, type Gesture, memoryKey, type Press } from "../../board/types.ts";
import { ScreenBox } from "../../overlay/screen-box.tsx";
import { spanned } from "../drawn-box.ts";
import { combinableLayers } from "./combinable.ts";

interface Pick {
  readonly picked: readonly number[];
  readonly remove: boolean;
  readonly marquee?: Rect;
}

const pick = memoryKey<Pick | null>(null);
const hovered = memoryKey(-1);

let last: { artboard: Artboard; ids: string; pieces: readonly ShapeBuilderPiece[] } | null = null;

const shapeIDs = ({ editor }: Board): string[] =>
  combinableLayers(editor.state.get()).map((layer) => layer.id);

/** Cut once for the same shapes: the pointer asks at every move. */
function piecesOf(board: Board): readonly ShapeBuilderPiece[] {
  const artboard = board.activeBoard();
  const ids = shapeIDs(board);
  if (ids.length < 2) return [];
  if (last?.artboard !== artboard || last.ids !== ids.join()) {
    last = { artboard, ids: ids.join(), pieces: shapeBuilderPieces(artboard, ids) };
  }
  return last.pieces;
}

/** Merges or cuts away the pieces of overlapping shapes that a drag crosses. */
export const shapeBuilderTool: CanvasTool = {
  id: "shape-builder",
  hint: "Drag across the pieces of overlapping shapes to merge them · Alt-drag to cut pieces away",
  press: (board, press) => {
    const pieces = piecesOf(board);
    const piece = pieceAt(pieces, press.point);
    if (pieces.length && press.shift) return pickPieces(board, press, pieces, []);
    if (piece >= 0) return pickPieces(board, press, pieces, [piece]);
    selectShape(board, press, pieces.length > 0);
    return null;
  },
  hover: (board, { point }) => board.memory(hovered).set(pieceAt(piecesOf(board), point)),
  leave: (board) => board.memory(hovered).set(-1),
  Overlay: Pieces,
};

function selectShape(board: Board, press: Press, building: boolean): void {
  const { editor } = board;
  const { doc, scope, sel } = editor.state.get();
  const hit = hitTestArtboards(doc.artboards, press.point, hitContext(board), scope, press.boardUnder);
  if (!hit) {
    editor.setSel({ ...sel, ids: [], board: false });
    if (!building) {
      editor.notify(
        "Shape builder: select two or more overlapping shapes (Shift-click), then drag across the pieces.",
      );
    }
    return;
  }
  const others =
    press.shift && sel.boardID === hit.board.id ? sel.ids.filter((id) => id !== hit.target.id) : [];
  editor.setSel({ boardID: hit.board.id, ids: [...others, hit.target.id], board: false });
}

function pickPieces(
  board: Board,
  press: Press,
  pieces: readonly ShapeBuilderPiece[],
  first: readonly number[],
): Gesture {
  const { editor } = board;
  const shown = board.memory(pick);
  const remove = press.alt;
  const boxed = press.shift;
  let picked = first;
  shown.set({ picked, remove });
  return {
    kind: "build",
    move: ({ point }) => {
      const marquee = boxed ? spanned(press.point, point) : undefined;
      if (marquee) picked = pieces.flatMap((piece, index) => (meets(piece, marquee) ? index : []));
      else {
        const under = pieceAt(pieces, point);
        if (under >= 0 && !picked.includes(under)) picked = [...picked, under];
      }
      shown.set({ picked, remove, ...(marquee && { marquee }) });
    },
    release: () => {
      shown.set(null);
      if (!picked.length) return;
      const { options, sel } = editor.state.get();
      const colour = options.builderColour === "fill" && options.fill !== "none" ? options.fill : null;
      try {
        const built = buildShapePieces(
          board.doc(),
          board.activeBoard(),
          shapeIDs(board),
          pieces,
          picked,
          remove,
          colour,
        );
        editor.commit(built.doc);
        editor.setSel({ boardID: sel.boardID, ids: built.ids, board: false });
      } catch (error) {
        editor.notify(errorText(error, "These shapes couldn't be joined, so nothing changed."));
      }
      board.memory(hovered).set(-1);
    },
    cancel: () => shown.set(null),
  };
}

function meets({ poly, box }: ShapeBuilderPiece, area: Rect): boolean {
  const right = area.x + area.w;
  const bottom = area.y + area.h;
  if (box.x >= right || box.x + box.w <= area.x || box.y >= bottom || box.y + box.h <= area.y) return false;
  return poly[0].some(([x, y]) => x >= area.x && x <= right && y >= area.y && y <= bottom);
}

function Pieces({ board }: { readonly board: Board }) {
  const picking = useSlice(board.memory(pick), (state) => state);
  const under = useSlice(board.memory(hovered), (state) => state);
  const { view } = board.editor.state.get();
  const pieces = piecesOf(board);
  const merged =
    picking && !picking.remove && picking.picked.length > 1 ? unionPieces(pieces, picking.picked) : null;
  return (
    <g className={`vm3-pieces${picking?.remove ? " cutting" : ""}`}>
      {pieces.map((piece, index) => {
        const state = picking?.picked.includes(index)
          ? picking.remove
            ? "cut"
            : "merge"
          : !picking && index === under
            ? "hover"
            : "";
        return <path key={index} className={state} d={outline(view, [piece.poly])} fillRule="evenodd" />;
      })}
      {merged && <path className="vm3-merge-preview" d={outline(view, merged)} fillRule="evenodd" />}
      {picking?.marquee && <ScreenBox board={board} rect={picking.marquee} className="vm3-marquee" />}
    </g>
  );
}

const outline = (view: View, polygons: PolygonSet): string =>
  polygons
    .flat()
    .map((ring) => {
      const points = ring.map(([x, y]) => worldToScreen(view, { x, y }));
      return `M${points.map(({ x, y }) => `${x.toFixed(1)} ${y.toFixed(1)}`).join("L")}Z`;
    })
    .join("");
