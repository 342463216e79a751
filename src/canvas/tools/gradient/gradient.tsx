import { updateArtboard } from "../../../design/document.ts";
import {
  acceptsFillGradient,
  gradientBaseColour,
  gradientFillPatch,
  headingAngle,
  pointToGradientSpace,
  sampleGradient,
} from "../../../design/fill-gradient.ts";
import { hitTestLayer, layerRectPx } from "../../../design/geometry.ts";
import { isEffectivelyLocked } from "../../../design/layer-tree.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { pointDistance } from "../../../design/points.ts";
import type { Artboard, Design, Gradient, Layer, Point } from "../../../design/records/index.ts";
import { hitContext } from "../../board/hit-context.ts";
import { deepScope, hitTestBoard } from "../../board/hit-tests.ts";
import type { Board, CanvasTool, Gesture, Pointing, Press, PressResult } from "../../board/types.ts";
import type { ToolOptionSet } from "../../editor/tool-options.ts";
import { lineEnd } from "../straight-line.ts";
import { gradientLine, placeOnLine } from "./gradient-line.ts";
import { GradientOverlay } from "./overlay.tsx";

/** Screen pixels: near enough to the selected layer to mean it, and what counts as a drag */
const reach = 30;
const dragSize = 4;

export const gradientTool: CanvasTool = {
  id: "gradient",
  hint: "Drag across a shape, text, path or the background · Shift snaps to 45° · drag stops · double-click the line to add one · click a stop to recolour",
  press,
  doubleClick: addStop,
  Overlay: GradientOverlay,
};

function press(board: Board, press: Press): PressResult {
  const { editor } = board;
  const artboard = board.activeBoard();
  const single = board.single();
  const isElsewhere = press.boardUnder && press.boardUnder.id !== artboard.id;
  if (single?.paint && !isElsewhere) {
    if (!single.lockPixels && !isEffectivelyLocked(artboard.layers, single)) {
      return pixelGradient(board, press, artboard, single);
    }
    editor.notify("This layer is locked.");
    return null;
  }
  const target = takeLayer(board, press);
  if (target === null) return null;
  if (target) {
    editor.checkpoint();
    return drawGradient(board, press, target, null);
  }
  const under = press.boardUnder;
  if (!under) return null;
  editor.setSel({ boardID: under.id, ids: [], board: true });
  editor.checkpoint();
  return drawGradient(board, press, null, under);
}

interface Target {
  readonly artboard: Artboard;
  readonly layer: Layer;
}

/** The layer to fill; null when the press was refused, undefined when it is on the artboard's ground. */
function takeLayer(board: Board, press: Press): Target | null | undefined {
  const { editor } = board;
  const artboard = board.activeBoard();
  const layer = board.editable();
  const own = layer && acceptsFillGradient(layer) ? { artboard, layer } : undefined;
  const near = reach / editor.state.get().view.zoom;
  if (own && hitTestLayer(layerRectPx(artboard, own.layer), press.point, near)) return own;
  const under = press.boardUnder;
  const leaf = under && leafAt(board, under, press.point);
  if (leaf && acceptsFillGradient(leaf)) {
    editor.setSel({ boardID: under.id, ids: [leaf.id], board: false });
    return { artboard: under, layer: leaf };
  }
  if (own) return own;
  if (leaf?.kind !== "image" || leaf.paint) return undefined;
  editor.notify(
    "The Gradient tool fills shapes, text, paths and pixel layers. For a photo, rasterize it first or use Layer style › Gradient overlay.",
  );
  return null;
}

const leafAt = (board: Board, artboard: Artboard, point: Point): Layer | undefined =>
  hitTestBoard(artboard, point, hitContext(board), deepScope)?.leaf;

/** A drag that began on the ground fills the first layer that it comes upon, and the ground is as it was. */
function drawGradient(board: Board, press: Press, target: Target | null, ground: Artboard | null): Gesture {
  const { editor } = board;
  const base = board.doc();
  const from = press.point;
  let filled = target;
  let moved = false;
  return {
    kind: "gradient",
    move: (at) => {
      const { view, options } = editor.state.get();
      if (!moved && pointDistance(from, at.point) * view.zoom < dragSize) return;
      moved = true;
      const to = lineEnd(from, at);
      const leaf = !filled && ground && leafAt(board, ground, at.point);
      if (leaf && acceptsFillGradient(leaf)) {
        filled = { artboard: ground, layer: leaf };
        editor.setSel({ boardID: ground.id, ids: [leaf.id], board: false });
      }
      if (filled) {
        const { artboard, layer } = filled;
        const gradient = drawnGradient(artboard, layer, from, to, at.alt, options);
        editor.live(updateLayers(base, artboard.id, [layer.id], gradientFillPatch(layer, gradient)));
      } else if (ground) editor.live(groundGradient(base, ground, from, to, options));
    },
    release: () => editor.commit(board.doc()),
  };
}

function drawnGradient(
  artboard: Artboard,
  layer: Layer,
  from: Point,
  to: Point,
  alt: boolean,
  { fill }: ToolOptionSet,
): Gradient {
  const own = layer.fillGradient;
  const first = gradientBaseColour(layer);
  const last = fill !== first && fill !== "none" ? fill : "#ffffff";
  return {
    type: own?.type ?? (alt ? "radial" : "linear"),
    stops: own?.stops.length
      ? own.stops
      : [
          { offset: 0, color: first },
          { offset: 1, color: last },
        ],
    from: pointToGradientSpace(artboard, layer, from),
    to: pointToGradientSpace(artboard, layer, to),
    angle: headingAngle(from, to),
  };
}

/** The artboard's own ground, from its colour to the fill colour. */
const groundGradient = (
  base: Design,
  artboard: Artboard,
  from: Point,
  to: Point,
  { fill }: ToolOptionSet,
): Design => {
  const { gradient, gradientType, background, backgroundAlt } = artboard;
  const second = fill === background || fill === "none" ? "#6f2d72" : fill;
  return updateArtboard(base, artboard.id, (page) => ({
    ...page,
    gradient: true,
    gradientType: gradientType ?? "linear",
    gradientAngle: headingAngle(from, to),
    backgroundAlt: gradient ? backgroundAlt : second,
  }));
};

function pixelGradient(board: Board, press: Press, { id }: Artboard, layer: Layer): Gesture {
  const { editor, state } = board;
  const from = press.point;
  return {
    kind: "pixgrad",
    move: (at) => state.patch({ preview: { kind: "pixgrad", from, to: lineEnd(from, at) } }),
    release: (at) => {
      const to = lineEnd(from, at);
      if (pointDistance(from, to) * editor.state.get().view.zoom <= dragSize) return;
      editor.requests.pixelGradient?.(id, layer.id, from, to, at.alt);
    },
  };
}

function addStop(board: Board, at: Pointing): boolean {
  const line = gradientLine(board);
  if (!line) return true;
  const { t, distance } = placeOnLine(line, at.point);
  const { editor } = board;
  if (distance * editor.state.get().view.zoom > 12) return true;
  const offset = Math.round(t * 1000) / 1000;
  const { stops } = line.gradient;
  const added = { offset, color: sampleGradient(stops, t) };
  editor.commit(line.withGradient(board.doc(), { ...line.gradient, stops: [...stops, added] }));
  return true;
}
