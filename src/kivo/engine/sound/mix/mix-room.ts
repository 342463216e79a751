import type { Compressors } from "./compressors.ts";

/** Where a mix is built, and what it is built of */
export interface MixRoom {
  readonly ctx: BaseAudioContext;
  /** Heard while it plays: changes glide, and there are meters. */
  readonly live: boolean;
  /** Gate and character effects can be had. */
  readonly worklets: boolean;
  readonly compressors: Compressors;
}
