import type { Editor } from "../../../canvas/editor/editor.ts";
import { maskable } from "../../../canvas/editor/unlocked.ts";
import { refusesUnlocked } from "../../../canvas/tools/paint-target.ts";
import { originsOf } from "../../../design/art-origins.ts";
import { copyName } from "../../../design/copy-name.ts";
import { rotatedBounds } from "../../../design/geometry.ts";
import { createPaintLayer } from "../../../design/layer-factory.ts";
import { layerBlend } from "../../../design/layer-look.ts";
import { isEffectivelyLocked } from "../../../design/layer-tree.ts";
import { findArtboard } from "../../../design/operations/find.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import type { Artboard, Design, Layer, PixelSelection, Point } from "../../../design/records/index.ts";
import { layerActions } from "../../../panels/layers/layer-actions.ts";
import { layerBox } from "../../../render/artboard/layer-box.ts";
import { context2D } from "../../../render/canvas.ts";
import { hiddenIn, hidingOp } from "../../../render/selection/selection-mask-op.ts";
import type { Workspace } from "../../workspace.ts";
import { changeLater } from "../late.ts";
import { type Selected, selectionOf } from "../selection.ts";
import {
  type Drawing,
  type DrawPixels,
  drawOnLayer,
  layerPictureReady,
  prepareDrawing,
  readyToDraw,
  selectionIn,
} from "./draw-on-layer.ts";
import { paintedAsset, pixelLayer, placedAbove, withAsset } from "./pixel-layer.ts";
import { selectedPixels, wholePixelsOf } from "./selected-pixels.ts";

/** The pixel selection while it lies on the artboard that is worked on */
export function selectionOnBoard(editor: Editor): PixelSelection | null {
  const { pixelSel } = editor.state.get();
  return pixelSel && pixelSel.boardID === selectionOf(editor).boardID ? pixelSel : null;
}

const selectedPaintLayer = ({ layers }: Selected): Layer | null =>
  layers.length === 1 && layers[0].paint ? layers[0] : null;

/** Says so when the layer's pixels may not be changed, or when nobody would see it. */
export function refusesPixels(editor: Editor, layer: Layer): boolean {
  const { layers } = selectionOf(editor).board;
  const locked = layer.lockPixels || isEffectivelyLocked(layers, layer);
  if (locked) editor.notify("This layer's pixels are locked.");
  return locked || refusesUnlocked(editor, layers, layer);
}

/** Fills the selection, else the whole layer, with the foreground or the background colour. */
export async function fillPixels(workspace: Workspace, slot: "fill" | "stroke"): Promise<void> {
  const { editor } = workspace;
  const colour = editor.state.get().options[slot];
  if (!colour || colour === "none") return editor.notify("Pick a colour first.");
  const selected = selectionOf(editor);
  const target = selectedPaintLayer(selected);
  if (target && refusesPixels(editor, target)) return;
  const selection = selectionOnBoard(editor);
  const draw: DrawPixels = (context, region, matrix) => {
    context.globalCompositeOperation = target?.lockAlpha ? "source-atop" : "source-over";
    if (selection)
      context.drawImage(tinted(selectionIn(selection, region, matrix), colour), region.x, region.y);
    else {
      context.fillStyle = colour;
      context.fillRect(region.x, region.y, region.w, region.h);
    }
  };
  const area = selection ? wholePixelsOf(selection, selected.board) : undefined;
  const done = await changeLater(workspace, {
    ids: target ? [target.id] : [],
    failure: "That layer couldn't be filled.",
    make: async (design, board) => {
      const shown = target ? { doc: design, id: target.id } : withNewLayer(design, selected);
      const ready = await readyToDraw(editor, shown.doc, {
        boardID: board.id,
        layerID: shown.id,
        draw,
        area,
      });
      return (newest) => {
        if (target) return { doc: ready(newest), ids: [target.id] };
        const start = withNewLayer(newest, selected);
        return {
          doc: drawOnLayer(start.doc, editor.images, { boardID: board.id, layerID: start.id, draw, area }),
          ids: [start.id],
        };
      };
    },
  });
  if (done) editor.notify(selection ? "Selection filled" : "Layer filled");
}

function tinted(mask: HTMLCanvasElement, colour: string): HTMLCanvasElement {
  const context = context2D(mask);
  context.globalCompositeOperation = "source-in";
  context.fillStyle = colour;
  context.fillRect(0, 0, mask.width, mask.height);
  return mask;
}

/** An empty pixel layer directly above what is selected */
function withNewLayer(
  design: Design,
  { boardID, board, layers: [below] }: Selected,
): { doc: Design; id: string } {
  const count = board.layers.filter((layer) => layer.paint).length;
  const { layer, assets } = createPaintLayer(design, `Layer ${count + 1}`);
  return { doc: placedAbove({ ...design, assets }, boardID, layer, below), id: layer.id };
}

const cutOut = (selection: PixelSelection, board: Artboard, layerID: string): Drawing => ({
  boardID: board.id,
  layerID,
  area: wholePixelsOf(selection, board),
  clears: true,
  draw: (context, region, matrix) => {
    context.globalCompositeOperation = "destination-out";
    context.drawImage(selectionIn(selection, region, matrix), region.x, region.y);
  },
});

/** Takes the selected pixels off the layers; those that have none of their own get a mask and lose nothing. */
export async function erasePixelSelection(
  workspace: Workspace,
  layers: readonly Layer[] = selectionOf(workspace.editor).layers.slice(0, 1),
): Promise<void> {
  const { editor } = workspace;
  const selection = selectionOnBoard(editor);
  if (!selection || layers.some((layer) => refusesPixels(editor, layer))) return;
  const ids = layers.map(({ id }) => id);
  if (maskable(editor, ids).length < ids.length) return;
  const done = await changeLater(workspace, {
    ids,
    failure: "Those pixels couldn't be erased.",
    make: async (design, board) => {
      const painted = layers.filter(({ paint }) => paint);
      await Promise.all(painted.map(({ id }) => readyToDraw(editor, design, cutOut(selection, board, id))));
      return (newest) => ({
        doc: layers.reduce((doc, layer) => withoutSelected(doc, editor, selection, layer), newest),
      });
    },
  });
  if (done && layers.some(({ paint }) => !paint)) {
    editor.notify("Hidden with the layer mask — nothing is lost.");
  }
}

function withoutSelected(
  design: Design,
  { images }: Editor,
  selection: PixelSelection,
  layer: Layer,
): Design {
  const { boardID } = selection;
  if (!layer.paint) {
    return updateLayers(design, boardID, [layer.id], (own, board) => ({
      mask: hiddenIn(design, board, own, selection),
    }));
  }
  const board = design.artboards.find(({ id }) => id === boardID)!;
  return drawOnLayer(design, images, cutOut(selection, board, layer.id));
}

/** What of a layer only says how it lies on what is below */
const laidBy = ["opacity", "blendMode", "blendIf"] as const satisfies readonly (keyof Layer)[];

/**
 * The selected pixels of the layer as a layer of their own; `cut` takes them off it. Without a pixel selection the
 * selected layers are duplicated. Gives the new layer. `worn`: what it wears itself, and its pixels hold nothing of
 */
export async function layerViaCopy(
  workspace: Workspace,
  cut: boolean,
  worn: readonly (keyof Layer)[] = laidBy,
): Promise<string | null> {
  const { editor } = workspace;
  const { layers } = selectionOf(editor);
  const selection = selectionOnBoard(editor);
  const [layer] = layers;
  if (!selection || !layer || layers.length > 1) {
    if (!cut && layer) layerActions(editor).duplicate(0);
    return null;
  }
  if (cut && refusesPixels(editor, layer)) return null;
  let made: string | null = null;
  const done = await changeLater(workspace, {
    ids: [layer.id],
    failure: "Those pixels couldn't be copied.",
    make: async (design, board) => {
      if (layer.paint) await layerPictureReady(layer, design, editor.images);
      const bare = { ...Object.fromEntries(worn.map((key) => [key, undefined])), opacity: 1 };
      const drawn = updateLayers(design, board.id, [layer.id], bare);
      const page = findArtboard(drawn, board.id)!;
      // Blank pixels around them would come along, and make the layer larger that they come back into.
      const within = layer.paint ? rotatedBounds(layerBox(layer, board)) : undefined;
      const { images } = editor;
      const { canvas, box } = await selectedPixels(drawn, page, [layer.id], images, selection, { within });
      const name = copyName(
        layer.name || "Layer",
        board.layers.map((other) => other.name ?? ""),
      );
      const asset = paintedAsset(canvas, name, originsOf(design, [layer]));
      const copy = pixelLayer(asset, box, board, {
        ...Object.fromEntries(worn.map((key) => [key, layer[key]])),
        ...(layer.brush && { blendMode: layerBlend(layer) }),
        ...{ name, licenceLocked: layer.licenceLocked },
      });
      made = copy.id;
      if (cut && layer.paint) await prepareDrawing(design, editor.images, cutOut(selection, board, layer.id));
      return (newest) => {
        const left = cut ? withoutSelected(newest, editor, selection, layer) : newest;
        return { doc: placedAbove(withAsset(left, asset), board.id, copy, layer), ids: [copy.id] };
      };
    },
  });
  if (!done) return null;
  editor.setPixelSel(null);
  editor.notify(cut ? "Cut to a new layer" : "Copied to a new layer");
  return made;
}

/** The selected layers show only what lies inside the selection. */
export function maskFromSelection(editor: Editor): boolean {
  const { doc, boardID, ids: selected } = selectionOf(editor);
  const selection = selectionOnBoard(editor);
  const ids = selection ? maskable(editor, selected) : [];
  if (!selection || !ids.length) return false;
  const outside = { ...selection, inverse: !selection.inverse };
  editor.commit(
    updateLayers(doc, boardID, ids, (layer, board) => ({
      mask: { enabled: true, strokes: [], ops: [hidingOp(doc, board, layer, outside)] },
    })),
  );
  editor.setPixelSel(null);
  editor.notify("Layer mask made from the selection.");
  return true;
}

/** From the foreground to the background colour, between two points of the board. */
export async function pixelGradient(
  workspace: Workspace,
  layerID: string,
  from: Point,
  to: Point,
  radial: boolean,
): Promise<void> {
  const { editor } = workspace;
  const { board, layers } = selectionOf(editor);
  const layer = layers.find(({ id }) => id === layerID);
  if (!layer || refusesPixels(editor, layer)) return;
  const { fill, stroke } = editor.state.get().options;
  const selection = selectionOnBoard(editor);
  const onPage = ({ x, y }: Point) => ({ x: x - board.x, y: y - board.y });
  const draw: DrawPixels = (context, region, matrix) => {
    const [start, end] = [from, to].map((point) => matrix.transformPoint(onPage(point)));
    const ramp = radial
      ? radialRamp(context, start!, end!)
      : context.createLinearGradient(start!.x, start!.y, end!.x, end!.y);
    ramp.addColorStop(0, fill === "none" ? "#000000" : fill);
    ramp.addColorStop(1, stroke === "none" ? "#ffffff" : stroke);
    context.globalCompositeOperation = layer.lockAlpha ? "source-atop" : "source-over";
    if (!selection) {
      context.fillStyle = ramp;
      context.fillRect(region.x, region.y, region.w, region.h);
      return;
    }
    const within = selectionIn(selection, region, matrix);
    const inner = context2D(within);
    inner.globalCompositeOperation = "source-in";
    inner.resetTransform();
    inner.translate(-region.x, -region.y);
    inner.fillStyle = ramp;
    inner.fillRect(region.x, region.y, region.w, region.h);
    context.drawImage(within, region.x, region.y);
  };
  const area = selection ? wholePixelsOf(selection, board) : undefined;
  await changeLater(workspace, {
    ids: [layerID],
    failure: "That gradient couldn't be painted.",
    make: async (design, page) => {
      const ready = await readyToDraw(editor, design, { boardID: page.id, layerID, draw, area });
      return (newest) => ({ doc: ready(newest) });
    },
  });
}

const radialRamp = (context: CanvasRenderingContext2D, centre: Point, rim: Point): CanvasGradient =>
  context.createRadialGradient(
    ...([centre.x, centre.y, 0, centre.x, centre.y] as const),
    Math.max(1, Math.hypot(rim.x - centre.x, rim.y - centre.y)),
  );
