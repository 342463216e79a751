import { isAlike } from "../../base/is-alike.ts";
import { defaultAdjustments } from "../../design/adjustments.ts";
import { developHistoryLabel } from "../../photo/edits/history-label.ts";
import type { PhotoEdits } from "../../photo/edits/photo-edits.ts";

export interface DevelopStep {
  readonly label: string;
  /** Absent: the photo as it was taken */
  readonly edits: PhotoEdits | undefined;
}

/** What was done to a photo while it was open, oldest first; what comes after the shown step can be done again. */
export interface DevelopSteps {
  readonly steps: readonly DevelopStep[];
  readonly index: number;
}

const mostSteps = 300;

export const openedSteps = (edits: PhotoEdits | undefined): DevelopSteps => ({
  steps: [{ label: "Opened", edits }],
  index: 0,
});

export const shownEdits = ({ steps, index }: DevelopSteps): PhotoEdits | undefined => steps[index]?.edits;

/** With these edits as the step after the shown one. What changes nothing is no step, and redo stays. */
export function withStep(from: DevelopSteps, edits: PhotoEdits | undefined): DevelopSteps {
  const before = shownEdits(from);
  if (isAlike(whole(before), whole(edits))) return from;
  const step = { label: developHistoryLabel(before, edits), edits };
  const steps = [...from.steps.slice(0, from.index + 1), step].slice(-mostSteps);
  return { steps, index: steps.length - 1 };
}

const neutral = { ...defaultAdjustments(), texture: 0, dehaze: 0, denoise: 0 };

const whole = (edits: PhotoEdits = {}) => ({ ...edits, adjustments: { ...neutral, ...edits.adjustments } });
