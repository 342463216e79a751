import { interfaceScale } from "../../../../bridge/interface-scale.ts";

/** Pixels drawn beyond the visible part, so that scrolling finds something there */
const spare = 240;

/** A stretch of a long drawing, in its own pixels */
export interface Stretch {
  readonly from: number;
  readonly to: number;
}

/** What to draw of something that lies at `x` and is `width` wide, while this part of the lanes shows; null: nothing */
export function visibleStretch(
  x: number,
  width: number,
  view: { readonly x: number; readonly width: number },
): Stretch | null {
  const from = Math.max(0, view.x - x);
  const to = Math.min(width, view.x + view.width - x);
  return from < to ? { from, to } : null;
}

export const covers = (drawn: Stretch | null, wanted: Stretch): boolean =>
  drawn !== null && drawn.from <= wanted.from && drawn.to >= wanted.to;

/** With some to spare on both sides, on whole pixels */
export const widened = ({ from, to }: Stretch, width: number): Stretch => ({
  from: Math.floor(Math.max(0, from - spare)),
  to: Math.ceil(Math.min(width, to + spare)),
});

/**
 * Lays the canvas over a stretch and answers with what to paint on, in pixels of the page. Without a graphics card,
 * thousands of small boxes are drawn many times faster on a canvas that is read often.
 */
export function layCanvas(
  canvas: HTMLCanvasElement,
  { from, to }: Stretch,
  height: number,
): CanvasRenderingContext2D {
  const scale = Math.min(2, devicePixelRatio * interfaceScale());
  canvas.width = Math.max(1, Math.round((to - from) * scale));
  canvas.height = Math.max(1, Math.round(height * scale));
  canvas.style.left = `${from}px`;
  canvas.style.width = `${to - from}px`;
  canvas.style.height = `${height}px`;
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.setTransform(canvas.width / (to - from), 0, 0, canvas.height / height, 0, 0);
  return context;
}
