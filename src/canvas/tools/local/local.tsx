import { defaultAdjustments } from "../../../design/adjustments.ts";
import { worldToScreen } from "../../../design/geometry.ts";
import { type DrawnLocal, withDrawnLocal } from "../../../design/local-adjustments.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { pointDistance } from "../../../design/points.ts";
import type { Artboard, Layer, Point } from "../../../design/records/index.ts";
import { pictureMapping } from "../../board/drawn-picture.ts";
import type { Board, CanvasTool } from "../../board/types.ts";
import { refusesPaint } from "../paint-target.ts";
import {
  handlesOf,
  type LocalShape,
  type MaskHandle,
  MaskMarks,
  type Place,
  radiusTo,
} from "./mask-marks.tsx";

/** The shortest soft edge, in fractions of the picture */
const shortestEdge = 0.01;

/** Draws where a photo is adjusted: a soft edge, an ellipse or brushed strokes. */
export const localTool: CanvasTool = {
  id: "local",
  hint: "Drag on the photo to draw the mask · drag its points to change it · Escape puts it back",
  press: (board, press) => {
    const { editor, state } = board;
    const layer = board.single();
    if (layer?.kind !== "image" || layer.smart) {
      editor.notify("Local adjustments: select a photo first.");
      return null;
    }
    const artboard = board.activeBoard();
    if (refusesPaint(editor, artboard, layer)) return null;
    const drawn = pictureMapping(board, artboard, layer);
    if (!drawn) return null;
    const place = drawn.toPicture;
    const grabbed = handleAt(board, press.viewport);
    const { localKind, options } = editor.state.get();
    const kind = localKind;
    const from = place(press.point);
    const points = [from];
    const shape = (to: Point): LocalShape => {
      if (grabbed) return grabbed.moved(to);
      if (kind === "brush") return { points: [...points] };
      return kind === "radial" ? { centre: from, radius: radiusTo(from, to) } : { from, to };
    };
    const show = (to: Point) => state.patch({ preview: { kind: "local", shape: shape(to) } });
    if (!grabbed) show(from);
    return {
      kind: "local",
      move: ({ point, samples }) => {
        if (kind === "brush") points.push(...samples.map((sample) => place(sample.point)));
        show(place(point));
      },
      release: ({ point }) => {
        const { from, to, centre, radius } = shape(place(point));
        if (kind === "brush") {
          const size = options.brushSize / Math.max(1, drawn.width);
          keep(board, layer, { kind, stroke: { points, size, erase: press.alt } });
        } else if (centre && radius) keep(board, layer, { kind: "radial", centre, radius });
        else if (from && to && pointDistance(from, to) > shortestEdge)
          keep(board, layer, { kind: "linear", from, to });
      },
    };
  },
  cursor: (board) => {
    const { pointer } = board.state.get();
    return pointer && handleAt(board, worldToScreen(board.editor.state.get().view, pointer))
      ? "move"
      : undefined;
  },
  Overlay: LocalOverlay,
};

function keep({ editor, activeBoard, doc }: Board, layer: Layer, drawn: DrawnLocal): void {
  const { activeLocal } = editor.state.get();
  const { locals, id } = withDrawnLocal(layer.adjustments?.locals ?? [], drawn, activeLocal);
  const adjustments = { ...defaultAdjustments(), ...layer.adjustments, locals };
  editor.commit(updateLayers(doc(), activeBoard().id, [layer.id], { adjustments }));
  editor.patch({ activeLocal: id, panel: "photo" });
}

/** Screen pixels */
const reach = 10;

/** Of the active local adjustment */
function handleAt(board: Board, viewport: Point): MaskHandle | undefined {
  const layer = board.single();
  const shape = layer && activeShape(board, layer);
  const place = shape && toScreen(board, board.activeBoard(), layer);
  return place ? handlesOf(shape).find(({ at }) => pointDistance(place(at), viewport) < reach) : undefined;
}

const activeShape = ({ editor }: Board, layer: Layer): LocalShape | undefined =>
  layer.adjustments?.locals?.find(({ id }) => id === editor.state.get().activeLocal);

function LocalOverlay({ board }: { readonly board: Board }) {
  const layer = board.single();
  if (layer?.kind !== "image") return null;
  const { view, options } = board.editor.state.get();
  const { preview } = board.state.get();
  const shape = preview?.kind === "local" ? (preview.shape as LocalShape) : activeShape(board, layer);
  const place = shape && toScreen(board, board.activeBoard(), layer);
  if (!shape || !place) return null;
  if (shape.points) {
    const line = shape.points.map((point) => place(point)).map(({ x, y }) => `${x},${y}`);
    return (
      <polyline
        className="vm3-local paint"
        points={line.join(" ")}
        style={{ strokeWidth: options.brushSize * view.zoom }}
      />
    );
  }
  return <MaskMarks shape={shape} place={place} />;
}

/** Points of the picture on the screen, turned and mirrored as it is. */
function toScreen(board: Board, artboard: Artboard, layer: Layer): Place | null {
  const drawn = pictureMapping(board, artboard, layer);
  if (!drawn) return null;
  const { view } = board.editor.state.get();
  return (point) => worldToScreen(view, drawn.toWorld(point));
}
