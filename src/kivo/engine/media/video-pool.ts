import { createEmitter } from "../../../base/emitter.ts";
import type { ShownPicture } from "../../../media/worker/media.worker.ts";
import { createMediaWorker } from "../../../media/worker/media-worker.ts";
import type { MediaItem } from "../../model/records/media.ts";
import type { FrameSource } from "../pictures.ts";
import { addressOf } from "./address.ts";

interface VideoSlot {
  /** Names the decoder that belongs to this slot alone */
  readonly reader: string;
  readonly url: string;
  /** By time */
  pictures: ShownPicture[];
  /** The one given out last: it stays whole until the next is asked for. */
  shown: ShownPicture | null;
  /** Seconds that are looked at, then those that follow */
  wanted: readonly number[];
  /** Nothing is decoded ahead. */
  alone: boolean;
  /** A picture near the wanted one was shown already: nothing but the right one helps now. */
  near: boolean;
  /** Seconds whose pictures are on their way */
  readonly asked: Set<number>;
  failed: boolean;
}

/** Seconds between two requests that belong to one playing or pulling; more is a jump. */
const smallStep = 0.2;
/** Seconds that a playing film may go on while it is cut, until its next picture is drawn */
const whileCut = 1;
/** Pictures that are asked for at a time, so that the worker never waits for the page */
const mostAsked = 2;
/** Bytes of pictures held for a clip. A graphics card waits until frames of its own are given back. */
const budget = 96 * 1024 * 1024;
const mostFrames = 5;
const mostSpare = 4;
/** Seconds by which a time may miss the frame it means */
const tolerance = 0.0005;

/**
 * The pictures of video clips near the playhead: one decoder a clip, in a worker. `form` says what the GPU is handed:
 * frames where there is a graphics card, else their pixels.
 */
export function createVideoPool(form: "frame" | "pixels" = "pixels") {
  const worker = createMediaWorker();
  const slots = new Map<string, VideoSlot>();
  const fresh = createEmitter();
  /** Memory of pictures that are done with */
  const spare: ArrayBuffer[] = [];
  let seen: ReadonlySet<string> = new Set();
  let count = 0;

  function slotOf(clip: string, media: MediaItem, seconds: number): VideoSlot {
    const url = addressOf(media);
    const known = slots.get(clip);
    const own = known?.url === url ? known : undefined;
    // It may have been opened ahead a moment before it is seen.
    if (own && (own.shown || own.pictures.length || own.failed || !seen.has(clip))) return own;
    const given = inherited(clip, url, seconds);
    if (own && !given) return own;
    free(clip);
    const slot = given ?? newSlot(clip, url);
    slots.set(clip, slot);
    return slot;
  }

  /** Where a film was cut, its second half is a new clip: it goes on with what the whole one had, or it began black. */
  function inherited(heir: string, url: string, seconds: number): VideoSlot | undefined {
    let giver: string | undefined;
    // What only comes soon takes nothing but its very picture from those that a hand may go back to.
    let least = seen.has(heir) ? whileCut : tolerance;
    for (const [clip, slot] of slots) {
      if (slot.url !== url || seen.has(clip)) continue;
      const shown = pictureAt(slot, seconds) ? seconds : (slot.shown?.from ?? Number.POSITIVE_INFINITY);
      const far = Math.abs(shown - seconds);
      if (far >= least) continue;
      least = far;
      giver = clip;
    }
    if (giver === undefined) return undefined;
    const slot = slots.get(giver);
    slots.delete(giver);
    return slot;
  }

  function newSlot(clip: string, url: string): VideoSlot {
    return {
      reader: `${clip}-${++count}`,
      url,
      pictures: [],
      shown: null,
      wanted: [],
      alone: false,
      near: false,
      asked: new Set(),
      failed: false,
    };
  }

  const pictureAt = ({ pictures }: VideoSlot, seconds: number): ShownPicture | undefined =>
    pictures.findLast(({ from, to }) => from <= seconds + tolerance && seconds < to - tolerance);

  /** How many pictures of this size a clip may hold */
  const mostOf = ({ width, height }: ShownPicture): number =>
    form === "frame" ? mostFrames : Math.max(3, Math.floor(budget / (width * height * 4)));

  /** Of many quick requests only the last counts; then come the pictures that follow it. */
  async function fetchNext(slot: VideoSlot): Promise<void> {
    const { reader, url, asked } = slot;
    if (asked.size === mostAsked || slot.failed) return;
    // What finds no room would be fetched again and again, and each time the decoder would have to go back for it.
    const [any] = slot.pictures;
    const wanted = any ? slot.wanted.slice(0, mostOf(any) - 1) : slot.wanted;
    const seconds = wanted.find((time) => !pictureAt(slot, time) && !asked.has(time));
    if (seconds === undefined) return;
    const now = seconds === slot.wanted[0];
    const jumped = !slot.shown || Math.abs(slot.shown.from - seconds) > smallStep;
    // While the hand jumps about, what it left behind may not pile up.
    if (jumped && asked.size) return;
    const hurry = now && jumped && !slot.near;
    asked.add(seconds);
    const memory = spare.pop();
    const request = worker.ask(
      "picture",
      { reader, url, seconds, form, hurry, alone: slot.alone, memory },
      memory ? [memory] : [],
    );
    if (!jumped) void fetchNext(slot);
    const found = await request.catch(() => null);
    asked.delete(seconds);
    if (![...slots.values()].includes(slot)) return closePicture(found);
    if (!found) {
      slot.failed = !slot.pictures.length;
      return;
    }
    const right = found.from <= seconds + tolerance && seconds < found.to - tolerance;
    // While the hand goes on, near pictures follow it, unless this one has been seen before.
    slot.near =
      hurry &&
      !right &&
      (slot.wanted[0] === seconds || slot.pictures.some(({ from }) => from === found.from));
    // The last picture of a film shows for as long as anybody looks.
    const last = !hurry && seconds >= found.to - tolerance;
    keep(slot, last ? { ...found, to: seconds + smallStep } : found);
    if (now) fresh.emit();
    void fetchNext(slot);
  }

  function keep(slot: VideoSlot, found: ShownPicture): void {
    const others = slot.pictures.filter(({ from }) => from !== found.from);
    const far = ({ from }: ShownPicture) => Math.abs(from - slot.wanted[0]);
    const near = [...others, found].sort((one, other) => far(one) - far(other)).slice(0, mostOf(found));
    for (const picture of [...slot.pictures, found])
      if (!near.includes(picture) && picture !== slot.shown) closePicture(picture);
    slot.pictures = near.sort((one, other) => one.from - other.from);
  }

  function closePicture(shown: ShownPicture | null): void {
    if (!shown) return;
    const { picture } = shown;
    if (picture instanceof VideoFrame) picture.close();
    else if (spare.length < mostSpare) spare.push(picture.data.buffer);
  }

  /** After a jump the picture stays until one comes that is plainly nearer. */
  function nearest({ pictures, shown }: VideoSlot, seconds: number): ShownPicture | null {
    let best = shown;
    let far = shown ? Math.abs(shown.from - seconds) * 0.9 : Number.POSITIVE_INFINITY;
    for (const picture of pictures) {
      const distance = Math.abs(picture.from - seconds);
      if (distance >= far) continue;
      best = picture;
      far = distance;
    }
    return best;
  }

  function free(clip: string): void {
    const slot = slots.get(clip);
    if (!slot) return;
    slots.delete(clip);
    for (const picture of new Set([...slot.pictures, slot.shown])) closePicture(picture);
    worker.ask("close", { reader: slot.reader }).catch(() => undefined);
  }

  return {
    /**
     * What there is for this moment: the nearest picture while the right one is on its way. The moments that `follow`
     * are fetched ahead; null leaves even the decoder at rest.
     */
    frame(
      clip: { readonly id: string },
      media: MediaItem,
      seconds: number,
      follow: readonly number[] | null = [],
    ): FrameSource | null {
      const slot = slotOf(clip.id, media, seconds);
      slot.wanted = [seconds, ...(follow ?? [])];
      slot.alone = follow === null;
      const last = slot.shown;
      const shown = pictureAt(slot, seconds) ?? nearest(slot, seconds);
      if (last && last !== shown && !slot.pictures.includes(last)) closePicture(last);
      slot.shown = shown;
      void fetchNext(slot);
      if (!shown) return null;
      const { picture, width, height, from } = shown;
      return { image: picture, w: width, h: height, version: `${slot.reader}@${from}` };
    },
    /** The clip shows the picture of the very moment that was asked for last, or never will. */
    ready(clip: string): boolean {
      const slot = slots.get(clip);
      return Boolean(slot && (slot.failed || pictureAt(slot, slot.wanted[0])));
    },
    /** The clip's film can't be decoded. */
    failed: (clip: string): boolean => slots.get(clip)?.failed ?? false,
    /** A picture that was waited for has come. */
    onFrame: fresh.on,
    /** Clips of the frame that is drawn next: what others have may pass on to new ones. */
    show(clips: ReadonlySet<string>): void {
      seen = clips;
    },
    /** Clips that are near the playhead; all others give their memory back. */
    keepOnly(clips: ReadonlySet<string>): void {
      for (const clip of [...slots.keys()]) if (!clips.has(clip)) free(clip);
    },
    free,
    dispose(): void {
      for (const clip of [...slots.keys()]) free(clip);
      worker.end();
    },
  };
}

export type VideoPool = ReturnType<typeof createVideoPool>;
