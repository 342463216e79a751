/** One coded picture */
export interface PicturePacket {
  /** In the order of decoding; not always without gaps */
  readonly place: number;
  /** Microseconds */
  readonly time: number;
  readonly duration: number;
  readonly key: boolean;
  readonly data: Uint8Array;
}

/** The coded pictures of a file, whatever its format */
export interface PacketSource {
  readonly config: VideoDecoderConfig;
  /** Upright and in square pixels */
  readonly width: number;
  readonly height: number;
  /** Seconds. In a recording that doesn't tell, its end has to be looked for, which takes long. */
  duration(): Promise<number>;
  /** Pictures a second; 0 when it can't be told */
  readonly fps: number;
  /** Of a film that one can see through: pictures that are bright where those of the film show */
  readonly matte?: PacketSource | null;
  /** Which picture shows at a time, and with which one decoding has to start for it; the first one before all */
  find(seconds: number): Promise<{ place: number; time: number; keyPlace: number; keyTime: number }>;
  /** Goes on with the key picture at or before a time. */
  seek(seconds: number): Promise<void>;
  /** In the order of decoding; null after the last */
  next(): Promise<PicturePacket | null>;
  /** How far the reading has come */
  readonly place: number;
  close(): void;
}

/**
 * A file that names no colours means those of its time: small pictures those of the old television, large ones those
 * of the new. The browser's own player assumes the same, and without a word the decoder takes the new ones for all.
 */
export function assumedColours(height: number): VideoColorSpaceInit {
  const space = height < 720 ? "smpte170m" : "bt709";
  return { primaries: space, transfer: space, matrix: space, fullRange: false };
}
