import { defaultAdjustments } from "../../../design/adjustments.ts";
import { layerRectPx, worldToScreen } from "../../../design/geometry.ts";
import { layerPointMapping } from "../../../design/layer-space.ts";
import { type DrawnLocal, withDrawnLocal } from "../../../design/local-adjustments.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { pointDistance, vecScale } from "../../../design/points.ts";
import type { Artboard, Layer, Point } from "../../../design/records/index.ts";
import { pictureSize } from "../../../render/canvas.ts";
import { drawnPicture, shownPicture } from "../../board/drawn-picture.ts";
import { pointToPictureUnits } from "../../board/layer-units.ts";
import type { Board, CanvasTool } from "../../board/types.ts";

/** Shape of a local adjustment; points in 0..1 of the drawn picture. */
interface LocalShape {
  readonly from?: Point | undefined;
  readonly to?: Point | undefined;
  readonly centre?: Point | undefined;
  readonly radius?: Point | undefined;
  readonly points?: readonly Point[] | undefined;
}

/** The smallest ellipse, and the shortest soft edge, in fractions of the picture */
const smallestRadius = 0.03;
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
    const picture = shownPicture(board, layer);
    const drawn = drawnPicture(board, artboard, layer);
    if (!picture || !drawn) return null;
    const place = (point: Point) =>
      vecScale(pointToPictureUnits(artboard, layer, point, pictureSize(picture)), 0.01);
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
          const size = options.brushSize / Math.max(1, drawn.w);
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

const radiusTo = (centre: Point, to: Point): Point => ({
  x: Math.max(smallestRadius, Math.abs(to.x - centre.x)),
  y: Math.max(smallestRadius, Math.abs(to.y - centre.y)),
});

function keep({ editor, activeBoard, doc }: Board, layer: Layer, drawn: DrawnLocal): void {
  const { activeLocal } = editor.state.get();
  const { locals, id } = withDrawnLocal(layer.adjustments?.locals ?? [], drawn, activeLocal);
  const adjustments = { ...defaultAdjustments(), ...layer.adjustments, locals };
  editor.commit(updateLayers(doc(), activeBoard().id, [layer.id], { adjustments }));
  editor.patch({ activeLocal: id, panel: "photo" });
}

interface Handle {
  readonly at: Point;
  moved(to: Point): LocalShape;
}

function handlesOf({ from, to, centre, radius }: LocalShape): readonly Handle[] {
  if (from && to)
    return [
      { at: from, moved: (from) => ({ from, to }) },
      { at: to, moved: (to) => ({ from, to }) },
    ];
  if (!centre || !radius) return [];
  const { x, y } = radius;
  return [
    { at: centre, moved: (centre) => ({ centre, radius }) },
    {
      at: { x: centre.x + x, y: centre.y },
      moved: (to) => ({ centre, radius: { ...radiusTo(centre, to), y } }),
    },
    {
      at: { x: centre.x, y: centre.y + y },
      moved: (to) => ({ centre, radius: { ...radiusTo(centre, to), x } }),
    },
  ];
}

/** Screen pixels */
const reach = 10;

/** Of the active local adjustment */
function handleAt(board: Board, viewport: Point): Handle | undefined {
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
  return (
    <g className="vm3-local">
      {shape.centre && shape.radius && <Ellipse centre={shape.centre} radius={shape.radius} place={place} />}
      {shape.from && shape.to && <SoftEdge from={place(shape.from)} to={place(shape.to)} />}
      {handlesOf(shape).map(({ at }, index) => (
        <circle key={`handle${index}`} className="vm3-handle" cx={place(at).x} cy={place(at).y} r={4.5} />
      ))}
    </g>
  );
}

type Place = (point: Point) => Point;

/** Points of the picture on the screen, turned and mirrored as it is. */
function toScreen(board: Board, artboard: Artboard, layer: Layer): Place | null {
  const drawn = drawnPicture(board, artboard, layer);
  if (!drawn) return null;
  const { w, h } = layerRectPx(artboard, layer);
  const { toWorld } = layerPointMapping(artboard, layer);
  const { view } = board.editor.state.get();
  return ({ x, y }) =>
    worldToScreen(
      view,
      toWorld({ x: ((drawn.x + x * drawn.w) / w) * 100, y: ((drawn.y + y * drawn.h) / h) * 100 }),
    );
}

function Ellipse(props: { readonly centre: Point; readonly radius: Point; readonly place: Place }) {
  const { centre, radius, place } = props;
  const rim = Array.from({ length: 72 }, (_, step) => (step * Math.PI) / 36).map((angle) =>
    place({ x: centre.x + radius.x * Math.cos(angle), y: centre.y + radius.y * Math.sin(angle) }),
  );
  return <polygon points={rim.map((point) => `${point.x},${point.y}`).join(" ")} />;
}

/** Half the length of the lines across, in screen pixels */
const across = 2000;

function SoftEdge({ from, to }: { readonly from: Point; readonly to: Point }) {
  const length = pointDistance(from, to) || 1;
  const side = { x: (-(to.y - from.y) / length) * across, y: ((to.x - from.x) / length) * across };
  const crossing = ({ x, y }: Point) => ({ x1: x - side.x, y1: y - side.y, x2: x + side.x, y2: y + side.y });
  return (
    <>
      <line {...crossing(from)} />
      <line className="end" {...crossing(to)} />
      <line x1={from.x} y1={from.y} x2={to.x} y2={to.y} />
    </>
  );
}
