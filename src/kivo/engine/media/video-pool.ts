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
  pictures: ShownPicture[];
  /** The one given out last: it stays whole until the next is asked for. */
  shown: ShownPicture | null;
  /** Seconds */
  wanted: number;
  /** 1 while time runs forwards in small steps, -1 backwards, 0 after a jump */
  direction: number;
  asking: boolean;
  failed: boolean;
}

/** Seconds between two requests that belong to one playing or pulling; more is a jump. */
const smallStep = 0.2;
const mostHeld = 4;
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
  let count = 0;

  function slotOf(clip: string, media: MediaItem): VideoSlot {
    const url = addressOf(media);
    const known = slots.get(clip);
    if (known?.url === url) return known;
    free(clip);
    const slot: VideoSlot = {
      reader: `${clip}-${++count}`,
      url,
      pictures: [],
      shown: null,
      wanted: -1,
      direction: 0,
      asking: false,
      failed: false,
    };
    slots.set(clip, slot);
    return slot;
  }

  const pictureAt = ({ pictures }: VideoSlot, seconds: number): ShownPicture | undefined =>
    pictures.findLast(({ from, to }) => from <= seconds + tolerance && seconds < to - tolerance);

  /** Of many quick requests only the last counts; while time runs, the next picture is fetched ahead. */
  async function fetchNext(slot: VideoSlot): Promise<void> {
    if (slot.asking || slot.failed) return;
    const current = pictureAt(slot, slot.wanted);
    let seconds = slot.wanted;
    if (current) {
      if (!slot.direction) return;
      seconds = slot.direction > 0 ? current.to + tolerance : current.from - tolerance * 2;
      if (seconds < 0 || pictureAt(slot, seconds)) return;
    }
    slot.asking = true;
    const { reader, url } = slot;
    const found = await worker.ask("picture", { reader, url, seconds, form }).catch(() => null);
    slot.asking = false;
    if (![...slots.values()].includes(slot)) return closePicture(found);
    if (!found) {
      slot.failed = !slot.pictures.length;
      return;
    }
    // The last picture of a film shows for as long as anybody looks.
    keep(slot, { ...found, to: Math.max(found.to, seconds + tolerance * 2) });
    if (!current) fresh.emit();
    if (found.from !== current?.from) void fetchNext(slot);
  }

  function keep(slot: VideoSlot, found: ShownPicture): void {
    const others = slot.pictures.filter(({ from }) => from !== found.from);
    const far = ({ from }: ShownPicture) => Math.abs(from - slot.wanted);
    const near = [...others, found].sort((one, other) => far(one) - far(other)).slice(0, mostHeld);
    for (const picture of [...slot.pictures, found])
      if (!near.includes(picture) && picture !== slot.shown) closePicture(picture);
    slot.pictures = near.sort((one, other) => one.from - other.from);
  }

  function free(clip: string): void {
    const slot = slots.get(clip);
    if (!slot) return;
    slots.delete(clip);
    for (const picture of new Set([...slot.pictures, slot.shown])) closePicture(picture);
    worker.ask("close", { reader: slot.reader }).catch(() => undefined);
  }

  return {
    /** What there is for this moment: the picture of a moment before while the right one is on its way. */
    frame(clip: { readonly id: string }, media: MediaItem, seconds: number): FrameSource | null {
      const slot = slotOf(clip.id, media);
      const step = seconds - slot.wanted;
      if (step) slot.direction = Math.abs(step) < smallStep ? Math.sign(step) : 0;
      slot.wanted = seconds;
      const last = slot.shown;
      const shown = pictureAt(slot, seconds) ?? last;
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
      return Boolean(slot && (slot.failed || pictureAt(slot, slot.wanted)));
    },
    /** The clip's film can't be decoded. */
    failed: (clip: string): boolean => slots.get(clip)?.failed ?? false,
    /** A picture that was waited for has come. */
    onFrame: fresh.on,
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

function closePicture(shown: ShownPicture | null): void {
  if (shown?.picture instanceof VideoFrame) shown.picture.close();
}
