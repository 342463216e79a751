import type { Artboard, Layer } from "../../design/records/index.ts";
import { isInteractivePreview } from "../photo/graded-picture.ts";
import type { RenderState } from "../state.ts";

type DrawArtboard = (context: CanvasRenderingContext2D, artboard: Artboard, state: RenderState) => void;

/** A drawing under way: what was asked for, and what its steps tell each other. */
export interface Drawing extends RenderState {
  /** For layers that show another artboard */
  readonly drawArtboard: DrawArtboard;
  readonly progress: Progress;
  /** Inside a group or a clipping set that is put together on its own, not on the page */
  readonly apart?: boolean;
  /** Photos that only change their place: they are shown as finished pictures, not scaled anew. */
  readonly carried?: ReadonlySet<string>;
}

export interface Progress extends NonNullable<RenderState["progress"]> {
  /** No effects will come in time any more. */
  isSpent?: boolean;
  /** Set while effects are worked out that nobody waits for: workers do the large ones. */
  help?: Help | null | undefined;
  /** The picture that was drawn last, with the effects that workers add to it */
  coming?: Promise<HTMLCanvasElement> | undefined;
  /** Effects couldn't be begun, since what lies below them is still to come. */
  isPostponed?: boolean;
}

/** Notes what workers do, by what will be kept of it. */
export interface Help {
  has(work: string): boolean;
  follow(work: string, pixels: number, done: Promise<void>): void;
}

/** Runs a step and tells whether all that it drew was final, so that it may be kept. */
export function drawnWhole(drawing: Drawing, step: () => void): boolean {
  const before = drawing.progress.unfinished;
  drawing.progress.unfinished = false;
  step();
  const whole = !drawing.progress.unfinished && !drawing.collect;
  drawing.progress.unfinished ||= before;
  return whole;
}

/** Whether reduced sizes will do: on the screen, while a slider is dragged. What is made then is not kept. */
export function showsPreview(drawing: Drawing): boolean {
  const preview = !!drawing.asyncGrade && isInteractivePreview();
  if (preview) drawing.progress.unfinished = true;
  return preview;
}

/** Effects on more of them hold up the page for longer than anybody would call smooth. */
export const slowPixels = 200_000;

/** Whether the screen can't wait for the effects of a layer on that canvas: it shows them once they are worked out. */
export function leavesEffects({ late, progress }: Drawing, { width, height }: HTMLCanvasElement): boolean {
  const pixels = width * height;
  if (!late?.(pixels)) return false;
  progress.unfinished = progress.late = progress.lacking = true;
  // After a large one there may still be time for small ones.
  progress.isSpent ||= pixels <= slowPixels;
  return true;
}

export function reportProblem(
  drawing: Drawing,
  layer: Layer,
  kind: "missing-picture" | "error",
  message: string,
): void {
  drawing.onProblem?.({ layerID: layer.id, kind, message });
}
