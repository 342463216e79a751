import { layerRectPx, worldToScreen } from "../../../design/geometry.ts";
import { layerPointMapping } from "../../../design/layer-space.ts";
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

/** Draws where a photo is adjusted: a soft edge, an ellipse or brushed strokes. */
export const localTool: CanvasTool = {
  id: "local",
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
    const kind = editor.state.get().localKind;
    const from = place(press.point);
    const points = [from];
    const shape = (to: Point): LocalShape => {
      const radius = { x: Math.abs(to.x - from.x), y: Math.abs(to.y - from.y) };
      if (kind === "radial") return { centre: from, radius };
      return kind === "brush" ? { points: [...points] } : { from, to };
    };
    const show = (to: Point) => state.patch({ preview: { kind: "local", shape: shape(to) } });
    show(from);
    return {
      kind: "local",
      move: ({ point, samples }) => {
        if (kind === "brush") points.push(...samples.map((sample) => place(sample.point)));
        show(place(point));
      },
      release: ({ point }) => {
        const to = place(point);
        const report = editor.requests.localAdjustment;
        if (kind === "brush") {
          const size = editor.state.get().options.brushSize / Math.max(1, drawn.w);
          report?.({ kind, stroke: { points, size, erase: press.alt } });
        } else if (kind === "radial") {
          const radius = {
            x: Math.max(0.03, Math.abs(to.x - from.x)),
            y: Math.max(0.03, Math.abs(to.y - from.y)),
          };
          report?.({ kind, centre: from, radius });
        } else if (pointDistance(from, to) > 0.01) report?.({ kind, from, to });
      },
    };
  },
  Overlay: LocalOverlay,
};

function LocalOverlay({ board }: { readonly board: Board }) {
  const layer = board.single();
  if (layer?.kind !== "image") return null;
  const { activeLocal, view, options } = board.editor.state.get();
  const { preview } = board.state.get();
  const stored = layer.adjustments?.locals?.find(({ id }) => id === activeLocal);
  const shape = preview?.kind === "local" ? (preview.shape as LocalShape) : stored;
  const place = shape && toScreen(board, board.activeBoard(), layer);
  if (!shape || !place) return null;
  if ("points" in shape && shape.points) {
    const line = shape.points.map((point) => place(point)).map(({ x, y }) => `${x},${y}`);
    return (
      <polyline
        className="vm3-local paint"
        points={line.join(" ")}
        style={{ strokeWidth: options.brushSize * view.zoom }}
      />
    );
  }
  if (shape.centre && shape.radius)
    return <Ellipse {...shape} centre={shape.centre} radius={shape.radius} place={place} />;
  return shape.from && shape.to ? <SoftEdge from={place(shape.from)} to={place(shape.to)} /> : null;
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
  const { x, y } = place(centre);
  return (
    <g className="vm3-local">
      <polygon points={rim.map((point) => `${point.x},${point.y}`).join(" ")} />
      <circle className="vm3-handle" cx={x} cy={y} r={4} />
    </g>
  );
}

/** Half the length of the lines across, in screen pixels */
const across = 2000;

function SoftEdge({ from, to }: { readonly from: Point; readonly to: Point }) {
  const length = pointDistance(from, to) || 1;
  const side = { x: (-(to.y - from.y) / length) * across, y: ((to.x - from.x) / length) * across };
  const crossing = ({ x, y }: Point) => ({ x1: x - side.x, y1: y - side.y, x2: x + side.x, y2: y + side.y });
  return (
    <g className="vm3-local">
      <line {...crossing(from)} />
      <line className="end" {...crossing(to)} />
      <line x1={from.x} y1={from.y} x2={to.x} y2={to.y} />
      <circle className="vm3-handle" cx={from.x} cy={from.y} r={5} />
      <circle className="vm3-handle" cx={to.x} cy={to.y} r={4} />
    </g>
  );
}
