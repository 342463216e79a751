import type { Rect } from "../../design/records/index.ts";

/** A canvas that is being painted on, shown in place of its layer's picture. */
interface LiveCanvas {
  readonly canvas: HTMLCanvasElement;
  /** What each change touched, in pixels of the canvas; the first stands for all of it */
  readonly changes: Rect[];
}

const live = new Map<string, LiveCanvas>();

/**
 * Shows the canvas in place of the layer's picture, in every drawing, until it is taken away again. Call it after
 * each change, with the rectangle of the canvas that was painted on: only there artboards are painted anew.
 */
export function setLiveLayerCanvas(layerID: string, canvas: HTMLCanvasElement | null, changed?: Rect): void {
  if (!canvas) {
    live.delete(layerID);
    return;
  }
  const known = live.get(layerID);
  if (known?.canvas === canvas) known.changes.push(changed ?? wholeOf(canvas));
  else live.set(layerID, { canvas, changes: [wholeOf(canvas)] });
}

export const liveLayerCanvas = (layerID: string): HTMLCanvasElement | undefined => live.get(layerID)?.canvas;

/** Counts the changes of a live canvas, 0 without one. */
export const liveLayerChanges = (layerID: string): number => live.get(layerID)?.changes.length ?? 0;

/** What has changed since that many changes, in fractions of the canvas. */
export function liveLayerRegion(layerID: string, since: number): Rect | null {
  const entry = live.get(layerID);
  if (!entry || !since) return null;
  const { width, height } = entry.canvas;
  const rects = entry.changes.slice(since);
  const x = Math.min(...rects.map((rect) => rect.x));
  const y = Math.min(...rects.map((rect) => rect.y));
  const right = Math.max(...rects.map((rect) => rect.x + rect.w));
  const bottom = Math.max(...rects.map((rect) => rect.y + rect.h));
  return { x: x / width, y: y / height, w: (right - x) / width, h: (bottom - y) / height };
}

const wholeOf = ({ width, height }: HTMLCanvasElement): Rect => ({ x: 0, y: 0, w: width, h: height });
