/** Seconds of movement that are judged at once */
const span = 1.5;
/** Frames that are enough for a judgement, even of a very slow picture */
const fewest = 4;
/** A pause is longer than this, and no slow frame. */
const pause = 3000;

/**
 * Watches how long frames take while something moves, and steps the quality down and up again. It counts seconds,
 * not frames: at five frames a second help comes as fast as at fifty.
 */
export class QualityGovernor {
  /** 0 to 4: what `qualityForStep` takes */
  step = 0;
  /** The steps that change something on this tier, rising */
  steps: readonly number[] = [0, 1, 2, 3, 4];
  private readonly onChange: () => void;
  private last = 0;
  private gaps: number[] = [];
  private wait = 0;

  constructor(onChange: () => void) {
    this.onChange = onChange;
  }

  reset(steps = this.steps): void {
    this.steps = steps;
    this.step = 0;
    this.gaps = [];
    this.wait = 0;
  }

  /** Called for each drawn frame; `now` and the gap that the loop aims at are milliseconds. */
  frame(now: number, active: boolean, target = 0): void {
    if (!active) {
      this.last = 0;
      return;
    }
    const gap = now - this.last;
    if (this.last && gap < pause) this.gaps.push(gap);
    this.last = now;
    const seconds = this.gaps.reduce((sum, each) => sum + each, 0) / 1000;
    if (seconds < span || this.gaps.length < fewest) return;
    const sorted = this.gaps.sort((one, other) => one - other);
    const slow = sorted[Math.floor(sorted.length * 0.75)]!;
    this.gaps = [];
    if (this.wait > 0) {
      this.wait--;
      return;
    }
    const at = this.steps.indexOf(this.step);
    if (slow > Math.max(30, target * 1.45)) this.take(this.steps[at + 1], 1);
    else if (slow < Math.max(13, target * 1.08)) this.take(this.steps[at - 1], 2);
  }

  private take(step: number | undefined, wait: number): void {
    if (step === undefined) return;
    this.step = step;
    this.wait = wait;
    this.onChange();
  }
}
