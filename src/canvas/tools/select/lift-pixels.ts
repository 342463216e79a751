import { isEffectivelyHidden, isEffectivelyLocked } from "../../../design/layer-tree.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import { withEarlierPicture } from "../../../design/operations/paint-layers.ts";
import {
  movePixelSelection,
  pixelSelectionBounds,
  pixelSelectionContains,
} from "../../../design/pixel-selection.ts";
import { vecAdd } from "../../../design/points.ts";
import type { Artboard, Design, Layer, PixelSelection, Point } from "../../../design/records/index.ts";
import { expectLayerPixels } from "../../../render/paint/layer-painting.ts";
import { LiftedPixels } from "../../../render/paint/lifted-pixels.ts";
import type { Board, Press, PressResult } from "../../board/types.ts";
import { renderPixelRatio } from "../../editor/canvas-preferences.ts";
import type { Editor } from "../../editor/editor.ts";
import { activeBoard, singleLayer } from "../../editor/selectors.ts";
import { tellCutOff, tellUnreadable } from "../paint-target.ts";

/** Where pixels were taken up, and how far from there they lie now. */
interface Lifting {
  readonly doc: Design;
  readonly layer: Layer;
  readonly pixelSel: PixelSelection;
  readonly offset: Point;
}

/**
 * By the layer that they were laid into. They float over what lies there for as long as that layer and their outline
 * stay as they are: the next drag takes them up again, and nothing else.
 */
const floating = new WeakMap<Layer, Lifting & { readonly outline: PixelSelection | null }>();

/** What the Select tool would take up: the selected pixels of the selected pixel layer */
function liftable({ state }: Editor): Omit<Lifting, "offset"> | null {
  const { tool, pixelSel, doc, sel } = state.get();
  const artboard = activeBoard({ doc, sel });
  const layer = singleLayer({ doc, sel });
  if (tool !== "select" || pixelSel?.boardID !== artboard.id || !layer?.paint) return null;
  const { layers } = artboard;
  const isKept = layer.lockPixels || layer.licenceLocked || isEffectivelyLocked(layers, layer);
  return isKept || isEffectivelyHidden(layers, layer) ? null : { doc, layer, pixelSel };
}

/** Pixels of the artboard around the selected ones, where they will lie first when they are moved */
const around = 200;

/** For which selection the pixels of a layer were last made ready */
const expected = new WeakMap<Layer, PixelSelection>();

/** The pointer lies on selected pixels: what a press on them needs of a large photo is readied. */
export function expectLift(board: Board, point: Point): void {
  const { editor } = board;
  const found = liftable(editor);
  if (!found || expected.get(found.layer) === found.pixelSel) return;
  const { doc, layer, pixelSel } = found;
  const artboard = board.activeBoard();
  const at = { x: point.x - artboard.x, y: point.y - artboard.y };
  const bounds = pixelSelectionBounds(pixelSel, artboard);
  if (!bounds || !pixelSelectionContains(pixelSel, at)) return;
  expected.set(layer, pixelSel);
  const { x, y, w, h } = bounds;
  const area = { x: x - around, y: y - around, w: w + 2 * around, h: h + 2 * around };
  expectLayerPixels(artboard, layer, doc, editor.images, area).catch(() => undefined);
}

interface TakenUp {
  readonly start: Lifting;
  readonly lifted: LiftedPixels;
  /** The design from which the pixels are moved: what they covered is there again. */
  readonly under: Design;
}

function takeUp({ images }: Editor, artboard: Artboard, found: Omit<Lifting, "offset">): TakenUp | null {
  const { doc, layer, pixelSel } = found;
  const take = (from: Lifting) => LiftedPixels.take(artboard, from.layer, from.doc, images, from.pixelSel);
  const known = floating.get(layer);
  // The picture from before may have gone with its undo step.
  const again = known?.outline === pixelSel ? take(known) : null;
  if (known && again)
    return {
      start: known,
      lifted: again,
      under: withEarlierPicture(doc, artboard.id, layer, known.layer, known.doc),
    };
  const start = { ...found, offset: { x: 0, y: 0 } };
  const lifted = take(start);
  return lifted && { start, lifted, under: doc };
}

/** From now on the pixels lie there, and are taken up from there. */
function layDown(editor: Editor, start: Lifting, offset: Point): void {
  editor.tiePixelSel();
  const laid = singleLayer(editor.state.get());
  if (laid) floating.set(laid, { ...start, offset, outline: editor.state.get().pixelSel });
}

/** The Select tool takes up the selected pixels of a pixel layer and lays them down elsewhere. */
export function liftPixels(board: Board, press: Press): PressResult {
  const { editor } = board;
  const found = liftable(editor);
  if (!found) return undefined;
  const { doc, layer, pixelSel } = found;
  const artboard = board.activeBoard();
  const at = { x: press.point.x - artboard.x, y: press.point.y - artboard.y };
  if (!press.command && !pixelSelectionContains(pixelSel, at)) return undefined;
  // Once undone, the same pixels have to be made ready anew.
  expected.delete(layer);
  const taken = takeUp(editor, artboard, found);
  if (!taken) {
    tellUnreadable(editor, layer);
    return null;
  }
  const { start, lifted, under } = taken;
  let isHeld = true;
  let moved = false;
  let { offset } = start;
  // What lies elsewhere already has to be seen there at once.
  let isReady = under !== doc;
  const show = () => {
    if (!isReady) return;
    const grown = lifted.moveTo(offset.x, offset.y);
    if (grown) editor.live(updateLayers(board.doc(), artboard.id, [layer.id], grown));
    board.redraw(artboard.id);
  };
  editor.tiePixelSel();
  editor.checkpoint();
  if (under !== doc) {
    editor.live(under);
    show();
  } else {
    const scale = editor.state.get().view.zoom * renderPixelRatio();
    const ready = () => {
      isReady = true;
      if (isHeld && moved) show();
    };
    lifted.prepare(scale).then(ready, ready);
  }
  return {
    kind: "lift",
    move: ({ point, shift }) => {
      const { x, y } = { x: point.x - press.point.x, y: point.y - press.point.y };
      const way = !shift ? { x, y } : Math.abs(x) >= Math.abs(y) ? { x, y: 0 } : { x: 0, y };
      moved = way.x !== 0 || way.y !== 0;
      offset = vecAdd(start.offset, way);
      show();
      // The outline goes with the pixels.
      editor.patch({ pixelSel: movePixelSelection(start.pixelSel, offset.x, offset.y) });
    },
    release: () => {
      isHeld = false;
      if (moved) {
        if (!isReady) {
          isReady = true;
          show();
        }
        editor.commit(lifted.end(board.doc()));
        if (lifted.isCutOff) tellCutOff(editor, layer);
        layDown(editor, start, offset);
      } else {
        lifted.cancel();
        editor.commit(doc);
        editor.patch({ pixelSel });
      }
      board.redraw(artboard.id);
    },
    cancel: () => {
      isHeld = false;
      lifted.cancel();
      editor.patch({ pixelSel });
      board.redraw(artboard.id);
    },
  };
}

/** The arrow keys move what a drag would take up. False when that is no selected pixels. */
export function nudgePixels(editor: Editor, dx: number, dy: number): boolean {
  const found = liftable(editor);
  const artboard = activeBoard(editor.state.get());
  const taken = found && takeUp(editor, artboard, found);
  if (!taken) return false;
  const { start, lifted, under } = taken;
  const offset = vecAdd(start.offset, { x: dx, y: dy });
  editor.tiePixelSel();
  const grown = lifted.moveTo(offset.x, offset.y);
  const roomy = grown ? updateLayers(under, artboard.id, [found.layer.id], grown) : under;
  editor.commit(lifted.end(roomy), `nudge-pixels-${found.layer.id}`);
  editor.patch({ pixelSel: movePixelSelection(start.pixelSel, offset.x, offset.y) });
  layDown(editor, start, offset);
  return true;
}
