import { useEffect, useState } from "react";
import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Adjustments, Filter } from "../../design/records/index.ts";
import { smartPart } from "../../design/smart-part.ts";
import { lookSize } from "../../pickers/parts/look-grid.tsx";
import { layerPictureSource, smartObjectBoard } from "../../render/artboard/layer-picture.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { context2D, createCanvas, pictureSize } from "../../render/canvas.ts";
import { applyRecipe, gradeRecipe } from "../../render/photo/grade-recipe.ts";
import type { DecodedPicture } from "../../store/pictures.ts";

/** Sizes of filters are shown larger than they are, or small pictures would say nothing of them. */
const sampleScale = 0.4;

/**
 * What looks and filters are tried on, as large as their pictures: the selected photo, or the page as it is without
 * what is being set.
 */
export function usePhotoSample(): HTMLCanvasElement | null {
  const editor = useEditor();
  const [sample, setSample] = useState<HTMLCanvasElement | null>(null);
  const id = useEditorState((state) => selectedLayers(state)[0]?.id);
  const picture = useEditorState((state) => {
    const layer = selectedLayers(state)[0];
    const source = layer?.kind === "image" && !layer.smart && layerPictureSource(layer, state.doc);
    return source ? editor.images.get(source) : null;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: for another layer another sample
  useEffect(() => {
    if (picture) return setSample(covering(picture));
    const state = editor.state.get();
    const layer = selectedLayers(state)[0];
    const inside = layer && smartObjectBoard(layer, state.doc);
    if (!layer || (layer.kind === "image" && !inside)) return;
    let over = false;
    const doc = updateLayers(state.doc, activeBoard(state).id, [layer.id], {
      ...(layer.kind === "adjust" && { hidden: true }),
      filters: undefined,
    });
    const board = inside ?? activeBoard({ doc, sel: state.sel });
    const shown = smartPart(board, layer.smart?.part);
    const scale = Math.max(lookSize.width / shown.w, lookSize.height / shown.h);
    const [x, y] = [Math.round(shown.x * scale), Math.round(shown.y * scale)];
    const part = { x, y, w: Math.ceil(shown.w * scale), h: Math.ceil(shown.h * scale) };
    renderArtboard(doc, board, editor.images, { scale, part }).then(
      (canvas) => over || setSample(covering(canvas)),
      () => undefined,
    );
    return () => {
      over = true;
    };
  }, [editor, id, picture]);
  return sample;
}

/** The picture at the size of the samples, cut to their shape */
export function covering(picture: DecodedPicture): HTMLCanvasElement {
  const { width, height } = lookSize;
  const context = context2D(createCanvas(width, height));
  const { w, h } = pictureSize(picture);
  const scale = Math.max(width / w, height / h);
  context.imageSmoothingQuality = "high";
  context.drawImage(picture, (width - w * scale) / 2, (height - h * scale) / 2, w * scale, h * scale);
  return context.canvas;
}

/** The sample with these settings; empty until there is one. */
export function gradedSample(
  sample: HTMLCanvasElement | null,
  settings: { readonly adjustments?: Adjustments; readonly filters?: readonly Filter[] },
): HTMLCanvasElement {
  const { width, height } = lookSize;
  const context = context2D(createCanvas(width, height));
  if (!sample) return context.canvas;
  context.drawImage(sample, 0, 0);
  const pixels = context.getImageData(0, 0, width, height);
  applyRecipe(pixels, gradeRecipe(settings, sampleScale));
  context.putImageData(pixels, 0, 0);
  return context.canvas;
}
