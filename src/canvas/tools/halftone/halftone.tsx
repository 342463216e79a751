import { clamp } from "../../../base/maths.ts";
import {
  hitTestLayer,
  layerPercentToPoint,
  layerRectPx,
  pointToLayerPercent,
  worldToScreen,
} from "../../../design/geometry.ts";
import { isEffectivelyLocked } from "../../../design/layer-tree.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { pointDistance, vecScale } from "../../../design/points.ts";
import type { Artboard, Layer, Point } from "../../../design/records/index.ts";
import { halftoneShadingPreset } from "../../../render/effects/halftone-options.ts";
import { hitContext } from "../../board/hit-context.ts";
import { deepScope, hitTestBoard } from "../../board/hit-tests.ts";
import type { Board, CanvasTool, Press } from "../../board/types.ts";
import { Track } from "../gradient/overlay.tsx";
import { lineEnd } from "../straight-line.ts";

/** Screen pixels */
const reach = 30;
const dragSize = 4;

/** Draws the direction in which a layer's dots grow. */
export const halftoneTool: CanvasTool = {
  id: "halftone",
  hint: "Drag over a layer the way its dots shall grow · Alt lets them grow from a point",
  press: (board, press) => {
    const target = takeLayer(board, press);
    if (!target) return null;
    const { editor } = board;
    const { artboard, layer } = target;
    const base = board.doc();
    const box = layerRectPx(artboard, layer);
    const place = (point: Point) => vecScale(pointToLayerPercent(box, point), 0.01);
    const own = layer.effects?.halftone;
    const halftone = own?.enabled ? own : halftoneShadingPreset("Comic shadow");
    let moved = false;
    editor.checkpoint();
    return {
      kind: "halftone",
      move: (at) => {
        moved ||= pointDistance(at.point, press.point) * editor.state.get().view.zoom >= dragSize;
        if (!moved) return;
        const mode = at.alt || halftone.mode === "radial" ? ("radial" as const) : ("linear" as const);
        const from = place(press.point);
        const to = place(lineEnd(press.point, at));
        const effects = { ...layer.effects, halftone: { ...halftone, enabled: true, mode, from, to } };
        editor.live(updateLayers(base, artboard.id, [layer.id], { effects }));
      },
      release: () => editor.commit(board.doc()),
    };
  },
  Overlay: HalftoneOverlay,
};

function takeLayer(board: Board, press: Press): { artboard: Artboard; layer: Layer } | null {
  const { editor } = board;
  const artboard = board.activeBoard();
  const single = board.single();
  const takes = (layer: Layer) =>
    layer.kind !== "group" && layer.kind !== "adjust" && !isEffectivelyLocked(artboard.layers, layer);
  const own = single && takes(single) ? { artboard, layer: single } : null;
  const near = reach / editor.state.get().view.zoom;
  if (own && hitTestLayer(layerRectPx(artboard, own.layer), press.point, near)) return own;
  const under = press.boardUnder;
  const hit = under && hitTestBoard(under, press.point, hitContext(board), deepScope);
  if (!hit) return own;
  editor.setSel({ boardID: under.id, ids: [hit.leaf.id], board: false });
  return { artboard: under, layer: hit.leaf };
}

function HalftoneOverlay({ board }: { readonly board: Board }) {
  const layer = board.single();
  const halftone = layer?.effects?.halftone;
  if (!layer || !halftone?.enabled || (halftone.mode !== "linear" && halftone.mode !== "radial")) return null;
  const box = layerRectPx(board.activeBoard(), layer);
  const { view } = board.editor.state.get();
  const place = (point: Point) => worldToScreen(view, layerPercentToPoint(box, vecScale(point, 100)));
  const from = place(halftone.from);
  const to = place(halftone.to);
  const size = (ink: number) => clamp(3 + ink / 14, 3, 9);
  return (
    <g className="vm3-gradient-ui vm3-halftone-ui">
      <Track from={from} to={to} />
      {halftone.mode === "radial" && (
        <circle className="track" cx={from.x} cy={from.y} r={pointDistance(from, to)} />
      )}
      <circle className="end" cx={from.x} cy={from.y} r={size(halftone.start)}>
        <title>{`Start: ${halftone.start}% ink`}</title>
      </circle>
      <circle className="end" cx={to.x} cy={to.y} r={size(halftone.end)}>
        <title>{`End: ${halftone.end}% ink`}</title>
      </circle>
    </g>
  );
}
