import { keysText } from "../../../base/platform.ts";
import { artboardAt, pointInRect } from "../../../design/geometry.ts";
import { createPaintLayer } from "../../../design/layer-factory.ts";
import { selectableAncestor } from "../../../design/layer-tree.ts";
import { insertAbove, insertLayers, updateLayers } from "../../../design/operations/layers.ts";
import { pointDistance } from "../../../design/points.ts";
import type { Artboard, BrushPreset, Layer, Point } from "../../../design/records/index.ts";
import { usualBrushColour } from "../../../render/brush/stroke.ts";
import { PaintStroke } from "../../../render/paint/paint-stroke.ts";
import { brushOf } from "../../../store/brush-library.ts";
import {
  type Board,
  type CanvasTool,
  type Gesture,
  memoryKey,
  type Pointing,
  type Press,
} from "../../board/types.ts";
import type { Editor } from "../../editor/editor.ts";
import { BrushedLine } from "../brushed-line.tsx";
import { brushMask } from "../mask-brush/mask-brush.ts";
import { refusesPaint, takeLayer, tellCutOff, tellUnreadable } from "../paint-target.ts";

/** Where the last stroke ended: Shift draws a straight line from there. */
const lastStroke = memoryKey<{ readonly id: string; readonly at: Point } | null>(null);

/** Paints on the selected pixel layer, or on a new one. */
export const brushTool: CanvasTool = {
  id: "brush",
  hint: ({ options }) =>
    `Paint with ${brushOf(options.brushID).name} on the selected layer (a new one if it isn't a pixel layer) · [ ] size · a tablet gives pressure`,
  press: (board, press) => {
    if (brushIsLoading(board.editor)) return null;
    const page = pageUnderBrush(board, press.point);
    const goesOn = press.shift && board.single()?.paint;
    return page || goesOn ? brush(board, { ...press, boardUnder: page }) : fromBeside(board, press);
  },
};

/** On the selected pixel layer, or on a new one */
function brush(board: Board, press: Press): Gesture | null {
  const { editor } = board;
  const target = paintTarget(board, press);
  if (target) return paint(board, press, target, false);
  const before = editor.state.get().sel;
  const artboard = press.boardUnder ?? board.activeBoard();
  editor.checkpoint();
  const layer = addPaintLayer(editor, artboard);
  const takeBack = () => {
    editor.history.cancel();
    editor.setSel(before);
  };
  const gesture = paint(board, press, layer, false, takeBack);
  return gesture && { ...gesture, cancel: () => [gesture.cancel?.(), takeBack()] };
}

/** The page under the middle of the brush, else one that its rim reaches */
function pageUnderBrush(board: Board, point: Point): Artboard | null {
  const { doc, options } = board.editor.state.get();
  const reach = options.brushSize / 2;
  const touched = ({ x, y, width, height }: Artboard) =>
    pointInRect({ x: x - reach, y: y - reach, w: width + 2 * reach, h: height + 2 * reach }, point);
  return artboardAt(doc.artboards, point) ?? [board.activeBoard(), ...doc.artboards].find(touched) ?? null;
}

/** A stroke that begins beside the pages belongs to the first one that it comes to. */
function fromBeside(board: Board, press: Press): Gesture {
  const before: Pointing["samples"][number][] = [];
  let stroke: Gesture | null | undefined;
  return {
    kind: "pixels",
    move: (at) => {
      if (stroke !== undefined) return stroke?.move?.(at);
      before.push(...at.samples);
      const page = at.samples.map(({ point }) => pageUnderBrush(board, point)).find(Boolean);
      if (!page) return undefined;
      stroke = brush(board, { ...press, boardUnder: page });
      return stroke?.move?.({ ...at, samples: before });
    },
    release: (at) => {
      if (stroke === undefined) board.editor.notify("Paint inside an artboard.");
      stroke?.release?.(at);
    },
    cancel: () => stroke?.cancel?.(),
  };
}

/** Takes pixels out of a pixel layer; of any other layer it hides them with a mask. */
export const eraserTool: CanvasTool = {
  id: "eraser",
  hint: "Erase pixels from the selected layer · on text, shapes and pictures it paints the layer mask instead · [ ] size",
  press: (board, press) => {
    const { editor } = board;
    const target = paintTarget(board, press);
    const picked = target ? null : takeLayer(board, press, "Pick the layer to erase first.");
    // A mask on a pixel layer would hide what is painted there next.
    const painted = target ?? (picked?.item.paint ? picked.item : null);
    if (painted) return brushIsLoading(editor) ? null : paint(board, press, painted, true);
    if (!picked || refusesPaint(editor, picked.board, picked.item)) return null;
    const { brushID, brushOpacity } = editor.state.get().options;
    const opacity = (brushOpacity ?? brushOf(brushID).opacity) / 100;
    return brushMask(board, press, picked, "erase", opacity);
  },
  Overlay: BrushedLine,
};

/** A stroke keeps the tip that it was painted with, so a stand-in for the brush's own picture would stay for good. */
function brushIsLoading({ images, notify, state }: Editor): boolean {
  const { tip, grain } = brushOf(state.get().options.brushID);
  const loading = [tip.src, grain.src].some((src) => src && !images.get(src) && !images.isMissing(src));
  if (loading) notify("The brush's picture is still loading.");
  return loading;
}

/** The selected pixel layer, unless the press is on another page: what is painted there would not be seen. */
function paintTarget(board: Board, { boardUnder }: Press): Layer | null {
  const single = board.single();
  const elsewhere = boardUnder && boardUnder.id !== board.activeBoard().id;
  return single?.paint && !elsewhere ? single : null;
}

/** On top, or directly above what is selected. */
function addPaintLayer(editor: Editor, { id, layers }: Artboard): Layer {
  const { doc, sel } = editor.state.get();
  const count = layers.filter((layer) => layer.paint).length;
  const { layer, assets } = createPaintLayer(doc, `Layer ${count + 1}`);
  const selected = sel.boardID === id && layers.find((other) => other.id === sel.ids[0]);
  const withAsset = { ...doc, assets };
  editor.live(
    selected
      ? insertAbove(withAsset, id, [layer], selectableAncestor(layers, selected))
      : insertLayers(withAsset, id, [layer]),
  );
  editor.setSel({ boardID: id, ids: [layer.id], board: false });
  return layer;
}

/** `takeBack`: takes away the layer that was made for the stroke */
function paint(
  board: Board,
  press: Press,
  layer: Layer,
  erase: boolean,
  takeBack?: () => void,
): Gesture | null {
  const { editor } = board;
  const artboard = board.activeBoard();
  if (refusesPaint(editor, artboard, layer)) return null;
  const { options, doc, pixelSel } = editor.state.get();
  const selection = pixelSel?.boardID === artboard.id ? pixelSel : null;
  const preset = brushOf(options.brushID);
  const stroke = PaintStroke.begin(artboard, layer, doc, editor.images, {
    preset: withoutBeads({ ...preset, flow: options.brushFlow ?? preset.flow }),
    colour: erase ? "#000000" : options.fill === "none" ? usualBrushColour : options.fill,
    size: options.brushSize,
    opacity: (options.brushOpacity ?? preset.opacity) / 100,
    erase,
    selection,
  });
  if (!stroke) {
    tellUnreadable(editor, layer);
    return null;
  }

  const last = board.memory(lastStroke);
  const before = last.get();
  let at = press.shift && before?.id === layer.id ? before.at : press.point;
  const touch = (pressure: number) => stroke.add({ x: at.x - artboard.x, y: at.y - artboard.y, pressure });
  const show = () => {
    const grown = stroke.show();
    if (grown) editor.live(updateLayers(board.doc(), artboard.id, [layer.id], grown));
    board.redraw(artboard.id);
  };
  if (!takeBack) editor.checkpoint();
  touch(press.pressure);
  if (at !== press.point) {
    at = press.point;
    touch(press.pressure);
  }
  show();
  // A steady hand: the brush follows the pointer by a part of the way.
  const follow = 1 - Math.min(0.92, (preset.smoothing / 100) * 0.9);
  let pen = { point: press.point, pressure: press.pressure };
  const approach = () => {
    at = { x: at.x + (pen.point.x - at.x) * follow, y: at.y + (pen.point.y - at.y) * follow };
    touch(pen.pressure);
  };
  return {
    kind: "pixels",
    move: ({ samples }) => {
      for (const sample of samples) {
        pen = sample;
        approach();
      }
      show();
    },
    release: () => {
      // The stroke ends where the pen was lifted.
      while (pointDistance(at, pen.point) > 1) approach();
      last.set({ id: layer.id, at });
      const doc = board.doc();
      const painted = stroke.end(doc);
      if (painted === doc && takeBack) takeBack();
      else editor.commit(painted);
      if (stroke.isCutOff) tellCutOff(editor, layer);
      else if (painted === doc && selection)
        editor.notify(`The brush stays inside the selection. ${keysText("⌘D")} deselects.`);
      board.redraw(artboard.id);
    },
    cancel: () => {
      stroke.cancel();
      board.redraw(artboard.id);
    },
  };
}

/** Bristles are so thin that at the usual spacing a large brush would leave beads instead of lines. */
function withoutBeads(preset: BrushPreset): BrushPreset {
  const closest = 2;
  if (preset.tip.shape !== "bristle" || preset.spacing <= closest) return preset;
  // As much paint as before, in more dabs
  const flow = 100 * (1 - (1 - preset.flow / 100) ** (closest / preset.spacing));
  return { ...preset, spacing: closest, flow };
}
