import type { Artboard, Layer } from "../../design/records/index.ts";
import { isInteractivePreview } from "../photo/graded-picture.ts";
import type { RenderState } from "../state.ts";

type DrawArtboard = (context: CanvasRenderingContext2D, artboard: Artboard, state: RenderState) => void;

/** A drawing under way: what was asked for, and what its steps tell each other. */
export interface Drawing extends RenderState {
  /** For layers that show another artboard */
  readonly drawArtboard: DrawArtboard;
  readonly progress: Progress;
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
}

/** Notes what workers do, by what will be kept of it. */
export interface Help {
  has(work: string): boolean;
  follow(work: string, done: Promise<void>): void;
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

/** Whether the layer has to be shown without its effects for now. */
export function leavesEffects({ late, progress }: Drawing): boolean {
  if (!late?.()) return false;
  progress.unfinished = progress.late = progress.lacking = progress.isSpent = true;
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
