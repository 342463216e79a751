/** Silences what is quieter than a threshold, such as the noise between two sentences. */
export class Gate {
  private readonly sampleRate: number;
  private envelope = 0;
  private gain = 1;
  /** Samples for which it stays open yet */
  private hold = 0;

  constructor(sampleRate: number) {
    this.sampleRate = sampleRate;
  }

  /** Threshold in dB, release in milliseconds */
  process(
    input: readonly Float32Array[],
    output: readonly Float32Array[],
    threshold: number,
    release: number,
    bypass: boolean,
  ): void {
    const { sampleRate } = this;
    const least = 10 ** (threshold / 20);
    const closing = Math.exp(-1 / (sampleRate * Math.max(0.005, release / 1000)));
    const opening = Math.exp(-1 / (sampleRate * 0.002));
    for (let sample = 0; sample < output[0].length; sample++) {
      let peak = 0;
      for (let channel = 0; channel < input.length; channel++)
        peak = Math.max(peak, Math.abs(input[channel][sample]));
      this.envelope = Math.max(peak, this.envelope * 0.9995);
      if (this.envelope > least) this.hold = sampleRate * 0.04;
      const isOpen = bypass || this.hold > 0;
      if (this.hold > 0) this.hold -= 1;
      this.gain = isOpen ? opening * this.gain + 1 - opening : closing * this.gain;
      const gain = bypass ? 1 : this.gain;
      for (let channel = 0; channel < output.length; channel++)
        output[channel][sample] = (input[channel] ?? input[0])[sample] * gain;
    }
  }
}
