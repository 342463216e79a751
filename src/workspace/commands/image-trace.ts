import { counted } from "../../base/counted.ts";
import { patchRecord } from "../../base/patch-record.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { asIsNotice } from "../../canvas/editor/unlocked.ts";
import { originsOf } from "../../design/art-origins.ts";
import { layerRectPx, rectToPercent } from "../../design/geometry.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { lookAsWhole } from "../../design/layer-look.ts";
import { insertAbove, updateLayers } from "../../design/operations/layers.ts";
import { rotateLayers } from "../../design/operations/transform.ts";
import type { Artboard, Design, Layer, Rect } from "../../design/records/index.ts";
import { layerPictureSource } from "../../render/artboard/layer-picture.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { pictureSize } from "../../render/canvas.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import type { TraceOptions } from "../../render/trace/options.ts";
import type { TracedShape } from "../../render/trace/trace-image.ts";
import type { Tracer } from "../../render/trace/tracer.ts";
import type { Workspace } from "../workspace.ts";
import { changeLater } from "./late.ts";
import { single } from "./selection.ts";

/** The picture that can be traced: one alone, and not a smart object */
export function tracedLayer(workspace: Workspace): Layer | null {
  const layer = single(workspace);
  return layer?.kind === "image" && !layer.smart ? layer : null;
}

export function openImageTrace(workspace: Workspace): void {
  const { editor } = workspace;
  // Its shapes could be coloured and cut up.
  if (tracedLayer(workspace)?.licenceLocked) editor.notify(asIsNotice);
  else editor.openDialog("trace");
}

const mostPixels = 8_000_000;

/** The picture as it lies in its frame, photo edits and mask included, upright and in its own pixels. */
export async function traceSource(
  design: Design,
  board: Artboard,
  layer: Layer,
  images: ImageCache,
): Promise<HTMLCanvasElement> {
  const { x, y, w, h } = layerRectPx(board, layer);
  const source = layerPictureSource(layer, design);
  await images.load(source);
  const picture = images.get(source);
  if (!picture) throw new Error("That picture can't be read.");
  const size = pictureSize(picture);
  const alone = patchRecord(layer, {
    ...{ x: 0, y: 0, w: 100, h: 100, rotation: 0, opacity: 1 },
    parent: null,
    // After a first trace the picture is hidden, and may be traced again.
    hidden: undefined,
    maskOnly: undefined,
    clip: undefined,
    effects: undefined,
    fillOpacity: undefined,
    blendMode: undefined,
    blendIf: undefined,
  });
  const page = { ...board, x, y, width: Math.max(1, w), height: Math.max(1, h), layers: [alone] };
  const natural = Math.max(1, Math.min(size.w / w, size.h / h));
  const scale = Math.min(natural, Math.sqrt(mostPixels / (w * h)));
  return renderArtboard(design, page, images, { scale, only: new Set([layer.id]), transparent: true });
}

/** Lays the traced shapes over the picture and hides it. True when there was something to trace. */
export async function applyImageTrace(
  workspace: Workspace,
  tracer: Tracer,
  layer: Layer,
  source: HTMLCanvasElement,
  options: TraceOptions,
): Promise<boolean> {
  const { editor } = workspace;
  let colours = 0;
  let merged = 0;
  const done = await changeLater(workspace, {
    ids: [layer.id],
    failure: "That picture couldn't be traced.",
    make: async (_, board) => {
      const box = layerRectPx(board, layer);
      const shapes = await tracer.trace(source, options, { width: box.w, height: box.h });
      colours = shapes.length;
      merged = shapes.reduce((sum, shape) => sum + shape.merged, 0);
      if (!colours) {
        sayNothingFound(editor);
        return null;
      }
      return (newest) => withTracedShapes(newest, board, layer, box, shapes);
    },
  });
  if (done) {
    const count = counted(colours, "colour");
    const left = merged ? ` ${merged} of the smallest areas took the colour around them.` : "";
    editor.notify(`Traced into ${count} — the original picture is hidden underneath.${left}`);
  }
  return done;
}

const sayNothingFound = (editor: Editor): void =>
  editor.notify("Nothing to trace with those settings — try more colours or a different threshold.");

function withTracedShapes(
  design: Design,
  board: Artboard,
  picture: Layer,
  box: Rect,
  shapes: readonly TracedShape[],
): { doc: Design; ids: string[] } {
  // The shapes show the pixels alone: how these are laid on what lies below, and into a frame, is theirs as a whole.
  const { opacity, blendMode, effects, fillOpacity, blendIf, clip, maskOnly } = lookAsWhole(picture);
  const group = createLayer("group", {
    ...{ name: "Image trace", x: 0, y: 0, w: 1, h: 1 },
    ...{ opacity, blendMode, effects, fillOpacity, blendIf, clip, maskOnly },
    // Hidden pictures are in no credits, and whoever made this one is still to be named.
    ...(originsOf(design, [picture]).length && { assetID: picture.assetID }),
  });
  const pieces = shapes.map(({ color, path, box: at }, place) =>
    createLayer("vector", {
      name: `Trace ${color}`,
      ...rectToPercent(board, { ...at, x: box.x + at.x, y: box.y + at.y }),
      path,
      closed: true,
      fill: color,
      stroke: "none",
      strokeWidth: 0,
      parent: group.id,
      z: place + 1,
    }),
  );
  // What is clipped to the picture shows on its trace from now on.
  let doc = insertAbove(design, board.id, [group, ...pieces], picture, true);
  doc = updateLayers(doc, board.id, [picture.id], { hidden: true });
  const { layers } = doc.artboards.find(({ id }) => id === board.id)!;
  const centre = { x: box.x + box.w / 2, y: box.y + box.h / 2 };
  // The shapes were traced upright.
  if (picture.rotation) doc = rotateLayers(doc, board.id, [group.id], centre, picture.rotation, layers);
  return { doc, ids: [group.id] };
}
