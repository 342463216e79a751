import { bytesOf } from "../bytes/bytes-of.ts";
import { openForeignPictures } from "../foreign/pictures.ts";
import { openMp4Pictures } from "../mp4/mp4-packets.ts";
import { beginsAnew, isNeedless } from "./needless-picture.ts";
import type { PacketSource } from "./packets.ts";
import { withMatte } from "./see-through.ts";

/** Microseconds by which a decoded picture may miss the time that the file tells */
const tolerance = 1500;
const mostHeld = 12;
const mostWaiting = 8;
/** Pictures to be decoded on the way to one; with more, a near one is worth showing first. */
const longWay = 10;
/** Milliseconds without a sign of the decoder */
const patience = 2000;
/** Microseconds between pictures of a film that is seen backwards, also fast; a longer way back is a jump. */
const stepBack = 300_000;
/** Bytes of pictures kept when a film is seen backwards, so that each group is decoded a few times and not for each */
const backwardBudget = 2 ** 28;
/** With more pictures waiting to be decoded, a jump is quicker with a new decoder. */
const mostLeftOver = 2;
/** Microseconds from the clock of one way through the film to that of the next: longer than any film */
const wayApart = 2 ** 38;
/** Times beyond 2 ** 53 aren't exact, and decoders refuse them. */
const mostWays = 2 ** 14;

/**
 * Gives the very picture that a film shows at a time. Going on from the last one decodes nothing twice; a jump starts
 * at the key picture before. One caller at a time.
 */
export class VideoTrackDecoder {
  readonly source: PacketSource;
  readonly #config: VideoDecoderConfig;
  /** Of H.264 films */
  readonly #description: Uint8Array | null;
  /** Of films that one can see through */
  readonly #matte: VideoTrackDecoder | null;
  #decoder: VideoDecoder | null = null;
  /** Jumps that the decoder has gone along with. What it still gives of earlier ways bears their times. */
  #way = 0;
  /** The next picture is the first after a jump. */
  #jumped = false;
  /** By time */
  #frames: VideoFrame[] = [];
  #failed = false;
  #ended = false;
  #stalled = false;
  #wake: (() => void) | null = null;
  #feeding: Promise<void> | null = null;
  #lastTime = Number.NEGATIVE_INFINITY;
  #backwards = false;
  /** The decoder leaves the graphics card alone, which has room for a few pictures only. */
  #spares = false;

  private constructor(source: PacketSource, config: VideoDecoderConfig) {
    this.source = source;
    this.#config = config;
    const { codec, description } = config;
    this.#description = codec.startsWith("avc") && description ? bytesOf(description) : null;
    this.#matte = source.matte ? new VideoTrackDecoder(source.matte, config) : null;
  }

  /** Null when the file has no pictures, or none that this computer can decode. */
  static async open(url: string): Promise<VideoTrackDecoder | null> {
    if (typeof VideoDecoder === "undefined") return null;
    for (const openSource of [openMp4Pictures, openForeignPictures]) {
      const source = await openSource(url).catch(() => null);
      if (!source) continue;
      const config = await supported(source.config);
      if (config) return new VideoTrackDecoder(source, config);
      source.close();
    }
    return null;
  }

  /**
   * A copy that the caller closes; null when the film can't be decoded there. What follows is decoded ahead, unless this
   * one is wanted alone.
   */
  async frameAt(seconds: number, alone = false): Promise<VideoFrame | null> {
    const [frame, matte] = await Promise.all([
      this.#frameAt(seconds, seconds, alone),
      this.#matte?.frameAt(seconds, alone),
    ]);
    if (frame && matte) return withMatte(frame, matte);
    matte?.close();
    return frame;
  }

  /** `goal` is what the file is read for: it may lie behind the picture that is wanted first. */
  async #frameAt(seconds: number, goal: number, alone = false): Promise<VideoFrame | null> {
    if (this.#failed) return null;
    const { source } = this;
    const found = await source.find(seconds).catch(() => null);
    if (!found) return null;
    const { time } = found;
    const stepsBack = time < this.#lastTime && time > this.#lastTime - stepBack;
    if (time > this.#lastTime) this.#backwards = false;
    this.#lastTime = time;
    // It may come while the decoder is still being fed.
    if (!this.#frameNear(time)) await this.#feeding;
    if (this.#frameNear(time)) return this.#decodeTo(time, alone);

    const last = this.#frames.at(-1)?.timestamp ?? Number.NEGATIVE_INFINITY;
    if (!this.#decoder || time < last - tolerance || found.keyPlace > source.place) {
      this.#backwards = stepsBack;
      if (stepsBack !== this.#spares || !this.#goAlong()) this.#startOver();
      await source.seek(goal);
    }
    return this.#decodeTo(time, alone);
  }

  /**
   * A picture that is there much sooner than the one at this time: the newest one on the way there, or else the key
   * picture before it. Null where the way isn't long.
   */
  async nearPicture(seconds: number): Promise<VideoFrame | null> {
    if (this.#matte) return null;
    const found = await this.source.find(seconds).catch(() => null);
    if (!found || this.#frames.some(({ timestamp }) => Math.abs(timestamp - found.time) <= tolerance))
      return null;
    const { place, keyPlace, keyTime } = found;
    const goesOn = keyPlace <= this.source.place && place >= this.source.place - mostWaiting;
    const start = goesOn ? this.source.place : keyPlace;
    if (place - start <= longWay) return null;
    // Who plays a film faster than it can be decoded would otherwise be thrown back each time.
    const newest = this.#frames.at(-1);
    if (goesOn && !newest) return null;
    const near = goesOn ? newest!.clone() : await this.#frameAt(keyTime / 1_000_000, seconds);
    // The right one will be asked for in a moment: its way begins now.
    this.#lastTime = found.time;
    void this.#feed();
    return near;
  }

  async #decodeTo(time: number, alone: boolean): Promise<VideoFrame | null> {
    for (;;) {
      this.#dropBefore(time);
      const held = this.#held(time);
      if (held) {
        // What follows is decoded while the caller is busy with this one.
        if (!alone) void this.#feed();
        return held;
      }
      if (this.#failed || !this.#decoder) return null;
      // Pictures come in the order of showing: this one got lost, and the next is as near as it gets.
      const later = this.#frames.find(({ timestamp }) => timestamp > time);
      if (later) return later.clone();
      await this.#feed();
      // It may have come meanwhile, or one behind it: no sign of the decoder would follow.
      if (this.#frames.some(({ timestamp }) => timestamp >= time - tolerance)) continue;
      if (this.#ended && this.#decoder.state === "configured") {
        // Some pictures only come when the decoder hears that no more follow.
        await this.#decoder.flush().catch(() => undefined);
        return this.#held(time) ?? this.#frames.at(-1)?.clone() ?? null;
      }
      if (!(await this.#output())) {
        // It may only have been a busy moment, but not twice.
        this.#failed = this.#stalled;
        this.#stalled = true;
        this.#closeDecoder();
        return null;
      }
    }
  }

  /** Gives the decoder as much as it takes at a time. */
  #feed(): Promise<void> {
    this.#feeding ??= this.#feedOn().finally(() => {
      this.#feeding = null;
    });
    return this.#feeding;
  }

  async #feedOn(): Promise<void> {
    const ahead = () => this.#frames.filter(({ timestamp }) => timestamp > this.#lastTime).length;
    while (!this.#ended && !this.#failed && this.#decoder && ahead() < mostHeld) {
      if (this.#decoder.decodeQueueSize >= mostWaiting) return;
      const packet = await this.source.next().catch(() => undefined);
      if (!packet) {
        // A film that can't be read on hasn't ended: it would stand still on its last picture.
        if (packet === null) this.#ended = true;
        else this.#failed = true;
        return;
      }
      const { place, key, time, duration, data } = packet;
      // Some cameras have groups that lean on the one before. No decoder begins there: it takes the whole way.
      if (this.#jumped && place > 0 && this.#description && !beginsAnew(data, this.#description)) {
        await this.source.seek((time - tolerance) / 1_000_000);
        continue;
      }
      this.#jumped = false;
      const isOnTheWay = time < this.#lastTime - tolerance && !this.#backwards;
      if (isOnTheWay && this.#description && isNeedless(data, this.#description)) continue;
      try {
        const type = key ? "key" : "delta";
        const timestamp = time + this.#way * wayApart;
        this.#decoder?.decode(new EncodedVideoChunk({ type, timestamp, duration, data }));
      } catch {
        this.#failed = true;
      }
    }
  }

  /** False when the decoder gave no sign for too long. */
  #output(): Promise<boolean> {
    return new Promise((resolve) => {
      const timer = setTimeout(() => resolve(false), patience);
      this.#wake = () => {
        this.#wake = null;
        clearTimeout(timer);
        resolve(true);
      };
    });
  }

  #held(time: number): VideoFrame | null {
    return this.#frameNear(time)?.clone() ?? null;
  }

  #frameNear(time: number): VideoFrame | undefined {
    return this.#frames.find(({ timestamp }) => Math.abs(timestamp - time) <= tolerance);
  }

  #dropBefore(time: number): void {
    const { width, height } = this.source;
    const most = this.#backwards ? Math.max(1, Math.floor(backwardBudget / (width * height * 1.5))) : 0;
    const before = this.#frames.filter(({ timestamp }) => timestamp < time - tolerance);
    for (const frame of before.slice(0, Math.max(0, before.length - most))) this.#drop(frame);
  }

  #drop(frame: VideoFrame): void {
    frame.close();
    this.#frames.splice(this.#frames.indexOf(frame), 1);
  }

  /**
   * Has the decoder jump along: a new one would first have to fetch memory for a dozen pictures, which takes as long as
   * decoding them. False when it can't.
   */
  #goAlong(): boolean {
    if (this.#decoder?.state !== "configured" || this.#way === mostWays) return false;
    if (this.#decoder.decodeQueueSize > mostLeftOver) return false;
    this.#dropAll();
    this.#ended = false;
    this.#jumped = true;
    this.#way += 1;
    return true;
  }

  /** Begins anew, with nothing held. */
  #startOver(): void {
    this.#closeDecoder();
    this.#ended = false;
    this.#jumped = true;
    this.#way = 0;
    const decoder = new VideoDecoder({
      output: (decoded) => {
        const time = decoded.timestamp - this.#way * wayApart;
        if (decoder !== this.#decoder || time < -wayApart / 2) return decoded.close();
        const frame = this.#way ? new VideoFrame(decoded, { timestamp: time }) : decoded;
        if (frame !== decoded) decoded.close();
        const later = this.#frames.findIndex(({ timestamp }) => timestamp > time);
        this.#frames.splice(later < 0 ? this.#frames.length : later, 0, frame);
        this.#stalled = false;
        if (time < this.#lastTime - tolerance) {
          this.#dropBefore(time);
          void this.#feed();
        }
        this.#wake?.();
      },
      error: () => {
        if (decoder !== this.#decoder) return;
        this.#failed = true;
        this.#wake?.();
      },
    });
    // Many cores work on as many pictures at once: it may swallow all that it was given before the first one comes.
    decoder.ondequeue = () => {
      if (this.#wake) void this.#feed();
    };
    this.#decoder = decoder;
    this.#spares = this.#backwards;
    decoder.configure(
      this.#spares ? { ...this.#config, hardwareAcceleration: "prefer-software" } : this.#config,
    );
  }

  #dropAll(): void {
    for (const frame of this.#frames) frame.close();
    this.#frames = [];
  }

  #closeDecoder(): void {
    this.#dropAll();
    if (this.#decoder && this.#decoder.state !== "closed") this.#decoder.close();
    this.#decoder = null;
  }

  close(): void {
    this.#closeDecoder();
    this.#failed = true;
    this.#wake?.();
    this.#matte?.close();
    this.source.close();
  }
}

/** By the graphics card where it can, else by any other means */
async function supported(config: VideoDecoderConfig): Promise<VideoDecoderConfig | null> {
  const asked = config.hardwareAcceleration;
  for (const hardwareAcceleration of asked ? [asked] : (["prefer-hardware", "no-preference"] as const)) {
    const wanted = { ...config, hardwareAcceleration };
    const answer = await VideoDecoder.isConfigSupported(wanted).catch(() => null);
    if (answer?.supported) return wanted;
  }
  return null;
}
