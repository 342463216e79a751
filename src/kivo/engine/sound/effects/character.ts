/** As the worklet gets them: one value for each block. Switches count as on above 0.5. */
export const characterValues = {
  pitchOn: 0,
  semitones: 0,
  pitchMix: 1,
  robotOn: 0,
  robotFreq: 60,
  robotMix: 1,
  lofiOn: 0,
  bits: 8,
  lofiRate: 0.5,
  modOn: 0,
  /** Chorus, flanger, phaser, tremolo; all else is auto-pan */
  modType: 0,
  modRate: 1,
  modDepth: 0.5,
  modMix: 0.5,
  deessOn: 0,
  deess: 0.5,
  widthOn: 0,
  width: 1.4,
};

export type CharacterValue = keyof typeof characterValues;

const turn = 2 * Math.PI;
/** Seconds of the past out of which other pitches are made, and by which these are late on average */
const pitchWindow = 0.045;
export const pitchDelay = pitchWindow / 2;

/**
 * Pitch, modulation, robot voice, lo-fi, de-esser and width in one pass, in this order. All memory is made at the start:
 * the audio thread never waits for more.
 */
export class Character {
  private readonly sampleRate: number;
  /** The last tenth of a second, left and right */
  private readonly past: readonly [Float32Array, Float32Array];
  /**
   * Samples taken in so far, over all blocks. Its remainder by the length of `past` is the place
   * of the current one.
   */
  private written = 0;
  /**
   * The sample at work: process loads it and each effect replaces it, so the order of calls is the
   * order of effects.
   */
  private left = 0;
  private right = 0;
  /**
   * The phases run from 0 to 1 and outlast a block; starting them anew with each block would
   * click.
   */
  private pitchPhase = 0;
  private modPhase = 0;
  private robotPhase = 0;
  private heldLeft = 0;
  private heldRight = 0;
  private heldFor = 0;
  /**
   * Four stages for the left side, then four for the right.
   */
  private readonly phaserStages = new Float64Array(8);
  private readonly phaserFeedback = new Float64Array(2);
  private lowLeft = 0;
  private lowRight = 0;
  private hissEnvelope = 0;

  constructor(sampleRate: number) {
    this.sampleRate = sampleRate;
    // Must exceed the longest delay read: 0.045 s and 2 samples for pitch, 0.03 s for the chorus
    // at full depth.
    const length = Math.ceil(0.1 * sampleRate);
    this.past = [new Float32Array(length), new Float32Array(length)];
  }

  /**
   * Works through one block. The values are read once, so they hold for the whole block, while
   * phases, filters and delay lines go on from the block before. The first input channel must be
   * there; a missing second one is replaced by the first.
   */
  process(
    input: readonly Float32Array[],
    output: readonly Float32Array[],
    values: Readonly<Record<CharacterValue, number>>,
  ): void {
    const { sampleRate, past } = this;
    const leftIn = input[0];
    const rightIn = input[1] ?? leftIn;
    const bends = values.pitchOn > 0.5;
    const modulates = values.modOn > 0.5;
    const rings = values.robotOn > 0.5;
    const coarsens = values.lofiOn > 0.5;
    const softens = values.deessOn > 0.5;
    const widens = values.widthOn > 0.5;
    // With everything off the input is copied as it is, and neither the delay lines nor the phases
    // move on.
    if (!(bends || modulates || rings || coarsens || softens || widens)) {
      output[0].set(leftIn);
      output[1]?.set(rightIn);
      return;
    }
    const window = Math.floor(pitchWindow * sampleRate);
    // Change of the readers' delay for each sample, as a part of the window. At 12 semitones it is
    // -1 / window: the delay shrinks by one sample each time, so the sound is read twice as fast,
    // an octave up. At -12 it grows by half a sample.
    const drift = (1 - 2 ** (values.semitones / 12)) / window;
    const type = Math.round(values.modType);
    // 8 bits give steps of 1/256; values outside 2 to 16 bits are clamped.
    const levels = 2 ** Math.min(16, Math.max(2, values.bits));
    // A rate of 0.5 holds each value for 2 samples; the lower limit of 0.02 makes that 50 at most
    // and avoids dividing by 0.
    const holdFor = Math.max(1, Math.round(1 / Math.max(0.02, values.lofiRate)));
    // Share by which a simple low-pass at 5500 Hz follows its input with each sample, about 0.51
    // at 48 kHz.
    const splitting = 1 - Math.exp((-turn * 5500) / sampleRate);
    // Full strength lets sharp sounds reach 0.02, none 0.14.
    const loudest = 0.02 + (1 - values.deess) * 0.12;
    for (let sample = 0; sample < leftIn.length; sample++) {
      this.left = leftIn[sample];
      this.right = rightIn[sample];
      const place = this.written % past[0].length;
      // Stored before any effect, so pitch and modulation both read the incoming sound, not each
      // other's result.
      past[0][place] = this.left;
      past[1][place] = this.right;
      if (bends) this.bend(window, drift, values.pitchMix);
      if (modulates) this.modulate(type, values.modRate, values.modDepth, values.modMix);
      if (rings) this.ring(values.robotFreq, values.robotMix);
      if (coarsens) this.coarsen(levels, holdFor);
      if (softens) this.soften(splitting, loudest);
      if (widens) {
        // A width of 0 gives mono and 1 changes nothing. At 1.4, left 1 and right 0 become 1.2 and
        // -0.2.
        const mid = (this.left + this.right) / 2;
        const side = ((this.left - this.right) / 2) * values.width;
        this.left = mid + side;
        this.right = mid - side;
      }
      output[0][sample] = this.left;
      if (output.length > 1) output[1][sample] = this.right;
      // Only after the effects, as they count their distances back from this sample.
      this.written += 1;
    }
  }

  /** What went in so many samples ago, also between two of them */
  private ago(channel: 0 | 1, distance: number): number {
    const line = this.past[channel];
    const whole = Math.floor(distance);
    // A distance of 2.25 takes 0.75 of the sample two back and 0.25 of the one three back.
    const share = distance - whole;
    // Adding the length keeps the place from going below 0 while little has been written; places
    // not yet filled give silence.
    const near = (this.written - whole + line.length) % line.length;
    const far = (near - 1 + line.length) % line.length;
    return line[near] * (1 - share) + line[far] * share;
  }

  /** Two readers pass over the last moments faster or slower than they came in, and fade into each other. */
  private bend(window: number, drift: number, mix: number): void {
    // Adding 1 keeps the phase from going negative when the drift is, as it is for higher pitches.
    this.pitchPhase = (this.pitchPhase + drift + 1) % 1;
    const other = (this.pitchPhase + 0.5) % 1;
    const share = Math.sin(Math.PI * this.pitchPhase) ** 2;
    // Half a turn apart, the two shares always add up to 1. Each is 0 where its reader jumps from
    // one end of the window to the other, so the jump isn't heard.
    const otherShare = Math.sin(Math.PI * other) ** 2;
    const near = this.pitchPhase * window + 2;
    const far = other * window + 2;
    const left = this.ago(0, near) * share + this.ago(0, far) * otherShare;
    const right = this.ago(1, near) * share + this.ago(1, far) * otherShare;
    this.left = this.left * (1 - mix) + left * mix;
    this.right = this.right * (1 - mix) + right * mix;
  }

  private modulate(type: number, rate: number, depth: number, mix: number): void {
    this.modPhase += rate / this.sampleRate;
    if (this.modPhase > 1) this.modPhase -= 1;
    const swing = Math.sin(turn * this.modPhase);
    if (type === 0 || type === 1) this.double(type === 1, swing, depth, mix);
    else if (type === 2) this.phase(swing, depth, mix);
    else if (type === 3) {
      // Swings between 1 and 1 - depth, so tremolo only ever lowers the sound.
      const gain = 1 - depth * (0.5 + 0.5 * swing);
      this.left *= gain;
      this.right *= gain;
    } else {
      const pan = swing * depth;
      // The limit of 1 means that panning turns one side down and never the other up.
      this.left *= Math.min(1, 1 - pan);
      this.right *= Math.min(1, 1 + pan);
    }
  }

  /** Chorus and flanger: the sound and its wavering echo */
  private double(flanges: boolean, swing: number, depth: number, mix: number): void {
    const base = (flanges ? 0.002 : 0.018) * this.sampleRate;
    const width = (flanges ? 0.0018 : 0.006) * this.sampleRate * depth;
    // At full depth the chorus delay moves between 18 and 30 ms, the flanger's between 2 and 5.6
    // ms. The right side runs a quarter turn ahead, which spreads the sound.
    const left = this.ago(0, base + width * (1 + swing));
    const right = this.ago(1, base + width * (1 + Math.sin(turn * (this.modPhase + 0.25))));
    if (flanges) {
      const place = this.written % this.past[0].length;
      // Feeds the echo back into the place just written, so it returns after the next delay. The
      // factor of at most 0.6, at depths up to 1, lets it die away.
      this.past[0][place] += left * 0.6 * depth;
      this.past[1][place] += right * 0.6 * depth;
    }
    this.left = this.left * (1 - mix) + left * mix;
    this.right = this.right * (1 - mix) + right * mix;
  }

  private phase(swing: number, depth: number, mix: number): void {
    const frequency = 300 + 1600 * depth * (0.5 + 0.5 * swing);
    const bend = Math.tan((Math.PI * frequency) / this.sampleRate);
    // Sets the frequency at which one stage turns the phase by 90 degrees; it sweeps from 300 to
    // 1900 Hz at full depth.
    const share = (bend - 1) / (bend + 1);
    this.left = this.left * (1 - mix) + this.allPass(0, this.left, share) * mix;
    this.right = this.right * (1 - mix) + this.allPass(1, this.right, share) * mix;
  }

  private allPass(channel: 0 | 1, input: number, share: number): number {
    // Half of the last output goes in again, which sharpens the effect. The stages shift phases;
    // the dips arise when the caller mixes the result with the dry sound.
    let value = input + 0.5 * this.phaserFeedback[channel];
    for (let stage = channel * 4; stage < channel * 4 + 4; stage++) {
      const passed = share * value + this.phaserStages[stage];
      this.phaserStages[stage] = value - share * passed;
      value = passed;
    }
    this.phaserFeedback[channel] = value;
    return value;
  }

  private ring(frequency: number, mix: number): void {
    this.robotPhase += frequency / this.sampleRate;
    if (this.robotPhase > 1) this.robotPhase -= 1;
    // Mix 0 gives a gain of 1. At mix 1 the sound is multiplied by a sine, which replaces its
    // frequencies by sums and differences with that of the sine.
    const gain = 1 - mix + 1.6 * Math.sin(turn * this.robotPhase) * mix;
    this.left *= gain;
    this.right *= gain;
  }

  private coarsen(levels: number, holdFor: number): void {
    // 0 at the start, so the very first sample is taken. One counter serves both sides, which
    // keeps them in step.
    if (this.heldFor <= 0) {
      this.heldLeft = Math.round(this.left * levels) / levels;
      this.heldRight = Math.round(this.right * levels) / levels;
      this.heldFor = holdFor;
    }
    this.heldFor -= 1;
    this.left = this.heldLeft;
    this.right = this.heldRight;
  }

  /** Holds back what is sharp and loud, as an "s" is. */
  private soften(splitting: number, loudest: number): void {
    this.lowLeft += splitting * (this.left - this.lowLeft);
    this.lowRight += splitting * (this.right - this.lowRight);
    // What the low-pass leaves over. Low and rest add up to the input, so a gain of 1 changes
    // nothing.
    const left = this.left - this.lowLeft;
    const right = this.right - this.lowRight;
    // The louder side sets one gain for both, so the sound doesn't wander between them.
    const level = Math.max(Math.abs(left), Math.abs(right));
    const rises = level > this.hissEnvelope;
    // Rises within a few samples but needs about 1400 to fall by half, so the gain doesn't flutter
    // with the wave.
    this.hissEnvelope = rises ? 0.3 * level + 0.7 * this.hissEnvelope : this.hissEnvelope * 0.9995;
    // With a limit of 0.08, an envelope of 0.16 halves the sharp part; it is never cut below a
    // quarter.
    const gain = this.hissEnvelope > loudest ? Math.max(0.25, loudest / this.hissEnvelope) : 1;
    this.left = this.lowLeft + left * gain;
    this.right = this.lowRight + right * gain;
  }
}
