import { patchRecord } from "../../base/patch-record.ts";
import { childLayers, descendantLayers } from "../layer-tree.ts";
import { pageSide } from "../page-side.ts";
import type { Artboard, Layer, Rect } from "../records/index.ts";
import { scaleLayerStyle } from "./style-scale.ts";

/**
 * The artboard in another size, laid out anew: backgrounds stretch, what is near an edge stays near it, the rest keeps
 * its place in proportion, and type and effects follow the smaller of both factors.
 */
export function resizeArtboardContent(artboard: Artboard, width: number, height: number): Artboard {
  const factor = Math.min(width / artboard.width, height / artboard.height);
  const boxes = new Map<string, Rect>();
  for (const top of childLayers(artboard.layers, null)) {
    const contents = top.kind === "group" ? descendantLayers(artboard.layers, top.id) : [];
    if (coversPage(top)) {
      for (const layer of [top, ...contents]) boxes.set(layer.id, boxOf(layer));
      continue;
    }
    const box = anchoredBox(top, artboard, width, height, factor);
    boxes.set(top.id, box);
    for (const layer of contents) boxes.set(layer.id, carriedWithin(layer, top, box));
  }
  const { print: _, ...fields } = artboard;
  return {
    ...fields,
    width: pageSide(width),
    height: pageSide(height),
    layers: artboard.layers.map((layer) => {
      const box = boxes.get(layer.id);
      return box ? patchRecord(layer, { ...box, ...scaleLayerStyle(layer, factor) }) : layer;
    }),
  };
}

const boxOf = ({ x, y, w, h }: Rect): Rect => ({ x, y, w, h });

const coversPage = ({ x, y, w, h }: Rect): boolean =>
  w >= 90 && h >= 90 && Math.abs(x) <= 5 && Math.abs(y) <= 5;

function anchoredBox(layer: Layer, artboard: Artboard, width: number, height: number, factor: number): Rect {
  const shrinkX = (artboard.width * factor) / width;
  const shrinkY = (artboard.height * factor) / height;
  const wideText = layer.kind === "text" && layer.w >= 70;
  const w = wideText ? layer.w : scaledSize(layer.x, layer.w, shrinkX, layer.rotation);
  const h = scaledSize(layer.y, layer.h, shrinkY, layer.rotation);
  const centred = wideText && layer.textAlign === "center" && Math.abs(layer.x + layer.w / 2 - 50) < 1;
  return {
    x: centred ? layer.x : anchoredStart(layer.x, layer.w, w, shrinkX),
    y: anchoredStart(layer.y, layer.h, h, shrinkY),
    w,
    h,
  };
}

/** A band that reaches both edges of the page still does, and hangs over them as far as its scale says. */
function scaledSize(start: number, size: number, shrink: number, rotation: number): number {
  const end = start + size;
  const isBand = !rotation && start <= 0.5 && end >= 99.5;
  return isBand ? 100 + (end - 100 - start) * shrink : size * shrink;
}

/** All in percent of the page's side; `shrink` turns old percents into new ones of the same scaled length. */
function anchoredStart(start: number, size: number, newSize: number, shrink: number): number {
  if (start <= 10) return start * shrink;
  const end = start + size;
  if (end >= 90) return 100 - (100 - end) * shrink - newSize;
  return start + size / 2 - newSize / 2;
}

/** Keeps its place in the group, scaled with it. */
function carriedWithin(layer: Rect, group: Rect, box: Rect): Rect {
  const scaleX = box.w / Math.max(0.000001, group.w);
  const scaleY = box.h / Math.max(0.000001, group.h);
  return {
    x: box.x + (layer.x - group.x) * scaleX,
    y: box.y + (layer.y - group.y) * scaleY,
    w: layer.w * scaleX,
    h: layer.h * scaleY,
  };
}
