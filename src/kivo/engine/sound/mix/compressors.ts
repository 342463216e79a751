/** Seconds by which a compressor delays what it lets through */
export const lookAhead = 0.006;

/** Seconds of silence after which a new compressor lets everything through: it begins closed. */
export const warmUp = 0.3;

/** Idle ones that are kept at least, and at most: each takes a quarter of a percent of a processor. */
const fewest = 3;
const most = 16;

export interface Compressors {
  take(): DynamicsCompressorNode;
  giveBack(compressor: DynamicsCompressorNode): void;
}

export interface WarmCompressors extends Compressors {
  /** Has so many ready for the next mix. */
  stock(count: number): void;
}

/**
 * Compressors for a mix that is heard at once. Those that nobody uses run on in silence, so that no word that follows
 * a press of Play begins with a fade.
 */
export function createWarmCompressors(ctx: AudioContext): WarmCompressors {
  const silence = new ConstantSourceNode(ctx, { offset: 0 });
  const nowhere = new GainNode(ctx, { gain: 0 });
  const idle: DynamicsCompressorNode[] = [];
  silence.start();
  nowhere.connect(ctx.destination);

  const giveBack = (compressor: DynamicsCompressorNode): void => {
    if (idle.length >= most) return;
    silence.connect(compressor).connect(nowhere);
    idle.push(compressor);
  };
  const stock = (count: number): void => {
    while (idle.length < Math.min(most, Math.max(fewest, count))) giveBack(new DynamicsCompressorNode(ctx));
  };
  stock(fewest);
  return {
    take() {
      // The oldest has run for longest.
      const compressor = idle.shift()!;
      silence.disconnect(compressor);
      compressor.disconnect();
      stock(fewest);
      return compressor;
    },
    giveBack,
    stock,
  };
}

/** For a mix that begins with silence of its own */
export const newCompressors = (ctx: BaseAudioContext): Compressors => ({
  take: () => new DynamicsCompressorNode(ctx),
  giveBack: () => undefined,
});
