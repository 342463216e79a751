/** Seconds by which a compressor delays what it lets through */
export const lookAhead = 0.006;

/** Seconds of silence after which a new compressor lets everything through: it begins closed. */
export const warmUp = 0.3;

const spare = 3;

export interface Compressors {
  take(): DynamicsCompressorNode;
  giveBack(compressor: DynamicsCompressorNode): void;
}

/**
 * Compressors for a mix that is heard at once. Those that nobody uses run on in silence, so that no word that follows
 * a press of Play begins with a fade.
 */
export function createWarmCompressors(ctx: AudioContext): Compressors {
  const silence = new ConstantSourceNode(ctx, { offset: 0 });
  const nowhere = new GainNode(ctx, { gain: 0 });
  const idle: DynamicsCompressorNode[] = [];
  silence.start();
  nowhere.connect(ctx.destination);

  const giveBack = (compressor: DynamicsCompressorNode): void => {
    silence.connect(compressor).connect(nowhere);
    idle.push(compressor);
  };
  const stock = () => {
    while (idle.length < spare) giveBack(new DynamicsCompressorNode(ctx));
  };
  stock();
  return {
    take() {
      const compressor = idle.shift()!;
      silence.disconnect(compressor);
      compressor.disconnect();
      stock();
      return compressor;
    },
    giveBack,
  };
}

/** For a mix that begins with silence of its own */
export const newCompressors = (ctx: BaseAudioContext): Compressors => ({
  take: () => new DynamicsCompressorNode(ctx),
  giveBack: () => undefined,
});
