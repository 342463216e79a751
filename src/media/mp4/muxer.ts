import { ascii, u32, u64, writeBox } from "./layout.ts";
import { type AudioConfig, movieBox, type Sample, type VideoConfig } from "./movie-box.ts";

/** Without a position the bytes are appended, with one they replace earlier ones. Calls take effect in their order. */
export type WriteBytes = (bytes: Uint8Array, position?: number) => Promise<void>;

/**
 * Writes an MP4 file from coded samples: each goes out as it comes, and only its line in the tables stays until the
 * end. Whoever adds samples needn't wait for the writes, since their places are taken at the call.
 */
export class Mp4Muxer {
  /** Bytes given out so far */
  position = 0;
  readonly #write: WriteBytes;
  readonly #video: VideoConfig | null;
  readonly #audio: AudioConfig | null;
  readonly #pictures: Sample[] = [];
  readonly #sounds: Sample[] = [];
  #videoDescription: Uint8Array | undefined;
  #audioDescription: Uint8Array | undefined;
  #dataStart = 0;

  constructor(write: WriteBytes, video: VideoConfig | null, audio: AudioConfig | null) {
    this.#write = write;
    this.#video = video;
    this.#audio = audio;
    this.#videoDescription = video?.description;
    this.#audioDescription = audio?.description;
  }

  /** Only the first one counts. */
  setVideoDescription(bytes: Uint8Array): void {
    this.#videoDescription ??= bytes;
  }

  setAudioDescription(bytes: Uint8Array): void {
    this.#audioDescription ??= bytes;
  }

  async start(): Promise<void> {
    const head = this.put(writeBox("ftyp", ascii("isom"), u32(512), ascii("isomiso2avc1mp41")));
    this.#dataStart = this.position;
    // The length follows at the end.
    await Promise.all([head, this.put(Uint8Array.of(...u32(1), ...ascii("mdat"), ...u64(0)))]);
  }

  put(bytes: Uint8Array): Promise<void> {
    this.position += bytes.length;
    return this.#write(bytes);
  }

  /** `cts` is how many ticks the picture is shown after it was decoded. */
  addVideo(bytes: Uint8Array, key: boolean, cts: number, duration: number): Promise<void> {
    this.#pictures.push({ offset: this.position, size: bytes.length, duration, cts, key });
    return this.put(bytes);
  }

  addAudio(bytes: Uint8Array, duration: number): Promise<void> {
    this.#sounds.push({ offset: this.position, size: bytes.length, duration, cts: 0, key: true });
    return this.put(bytes);
  }

  async finish(): Promise<void> {
    const patched = this.#write(u64(this.position - this.#dataStart), this.#dataStart + 8);
    const video = this.#video && { ...this.#video, description: this.#videoDescription };
    const audio = this.#audio && { ...this.#audio, description: this.#audioDescription };
    await Promise.all([patched, this.put(movieBox(video, this.#pictures, audio, this.#sounds))]);
  }
}
