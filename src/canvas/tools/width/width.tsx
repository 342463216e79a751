import { clamp, roundTo } from "../../../base/maths.ts";
import { layerRectPx, worldToScreen } from "../../../design/geometry.ts";
import { layerPointMapping } from "../../../design/layer-space.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { nearestPathPoint, pointAtFraction } from "../../../design/path-length.ts";
import { pointDistance, vecAdd, vecNormalize, vecScale, vecSub } from "../../../design/points.ts";
import { profileWidthAt } from "../../../design/profile-stroke.ts";
import type { Artboard, Layer, Point, WidthStop } from "../../../design/records/index.ts";
import { hitContext } from "../../board/hit-context.ts";
import { hitTestBoard } from "../../board/hit-tests.ts";
import { pointToLayerUnits } from "../../board/layer-units.ts";
import type { Board, CanvasTool } from "../../board/types.ts";

/** Screen pixels */
const pathReach = 16;
const stopReach = 12;

const hasStroke = (layer: Layer | null | undefined): layer is Layer =>
  layer?.kind === "vector" && Boolean(layer.path) && layer.stroke !== "none" && (layer.strokeWidth ?? 4) > 0;

/** Makes a stroke swell and taper along its path. */
export const widthTool: CanvasTool = {
  id: "width",
  hint: "Drag out from a stroked path to vary its width",
  press: (board, press) => {
    const { editor } = board;
    const layer = board.editable();
    if (!hasStroke(layer)) {
      const under = press.boardUnder;
      const hit = under && hitTestBoard(under, press.point, hitContext(board), editor.state.get().scope);
      if (hasStroke(hit?.target)) {
        editor.setSel({ boardID: under!.id, ids: [hit!.target.id], board: false });
      } else
        editor.notify(
          "Width tool: pick a stroked path, then drag out from it to make it thicker or thinner.",
        );
      return null;
    }
    const { zoom } = editor.state.get().view;
    const artboard = board.activeBoard();
    const box = layerRectPx(artboard, layer);
    const { d, t } = nearestPathPoint(
      layer.path!,
      pointToLayerUnits(artboard, layer, press.point),
      box.w,
      box.h,
    );
    if (d * zoom > pathReach) {
      editor.notify("Drag from the path itself to change its width.");
      return null;
    }
    const profile = layer.widthProfile ?? [];
    const found = profile.findIndex((stop) => Math.abs(stop.t - t) * (box.w + box.h) * zoom < stopReach);
    const base = board.doc();
    const withProfile = (stops: readonly WidthStop[]) =>
      updateLayers(base, artboard.id, [layer.id], { widthProfile: stops.length ? stops : undefined });
    if (press.alt && found >= 0) {
      editor.commit(withProfile(profile.filter((_, index) => index !== found)));
      return null;
    }
    const stops = found >= 0 ? profile : [...profile, { t, w: profileWidthAt(profile, t) }];
    const index = found >= 0 ? found : stops.length - 1;
    const centre = stopPlace(artboard, layer, stops[index].t)?.centre;
    if (!centre) return null;
    editor.checkpoint();
    return {
      kind: "width",
      move: ({ point }) => {
        const width = (pointDistance(point, centre) * 2) / Math.max(0.5, layer.strokeWidth ?? 4);
        editor.live(
          withProfile(stops.with(index, { t: stops[index].t, w: roundTo(clamp(width, 0, 20), 2) })),
        );
      },
      release: () => editor.commit(board.doc()),
    };
  },
  Overlay: WidthMarks,
};

/** A place of the path on the board, and the direction across the path there */
function stopPlace(artboard: Artboard, layer: Layer, t: number) {
  const { box, toWorld } = layerPointMapping(artboard, layer);
  const at = layer.path && pointAtFraction(layer.path, t, box.w, box.h);
  if (!at) return null;
  const onBoard = ({ x, y }: Point) => toWorld({ x: (x / box.w) * 100, y: (y / box.h) * 100 });
  const centre = onBoard(at.p);
  return { centre, across: vecNormalize(vecSub(onBoard(vecAdd(at.p, at.normal)), centre)) };
}

function WidthMarks({ board }: { readonly board: Board }) {
  const layer = board.single();
  if (!layer?.path || !layer.widthProfile) return null;
  const { view } = board.editor.state.get();
  const artboard = board.activeBoard();
  return (
    <g className="vm3-widths">
      {layer.widthProfile.map(({ t, w }, index) => {
        const place = stopPlace(artboard, layer, t);
        if (!place) return null;
        const { centre, across } = place;
        const half = vecScale(across, ((layer.strokeWidth ?? 4) * w) / 2);
        const from = worldToScreen(view, vecSub(centre, half));
        const to = worldToScreen(view, vecAdd(centre, half));
        const { x, y } = worldToScreen(view, centre);
        return (
          <g key={index}>
            <line x1={from.x} y1={from.y} x2={to.x} y2={to.y} />
            <circle cx={from.x} cy={from.y} r={3} />
            <circle cx={to.x} cy={to.y} r={3} />
            <rect x={x - 4} y={y - 4} width={8} height={8} transform={`rotate(45 ${x} ${y})`} />
          </g>
        );
      })}
    </g>
  );
}
