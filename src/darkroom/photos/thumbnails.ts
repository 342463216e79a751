import { createEmitter } from "../../base/emitter.ts";
import { idlePauses } from "../../base/idle.ts";
import { photoDesign } from "../../photo/edits/photo-design.ts";
import type { PhotoEdits } from "../../photo/edits/photo-edits.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { onPaper, renderArtboard } from "../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { encodePicture } from "../../store/encode-picture.ts";
import { pictures } from "../../store/pictures.ts";
import { renderPhotoPreview, shownSize } from "./previews.ts";

const longestSide = 360;
const quality = 0.82;
/** Milliseconds without a new wish: what only flies by isn't developed, and scrolling has the page for itself. */
const rest = 120;
/** The oldest give way to newer ones. */
const mostKept = 4000;
/** Of a photo's length: a narrower crop leaves too few pixels of the small picture. */
const narrow = 0.5;

interface Wish {
  readonly photo: PhotoRecord;
  /** Grid, filmstrip and panel may show it at the same time. */
  viewers: number;
}

/** Small pictures of photos as they are developed, made once for each kind of edits while somebody sees them */
export function createThumbnails() {
  const made = new Map<string, string>();
  const wanted = new Map<string, Wish>();
  /** Those that are shown from few pixels until nothing else is to be made, by id: of each the newest edits */
  const coarse = new Map<string, PhotoRecord>();
  const failed = new Set<string>();
  const arrived = createEmitter();
  const texts = new WeakMap<PhotoEdits, string>();
  let lastWish = 0;
  let running = false;
  let closed = false;

  const keyOf = ({ id, edits }: PhotoRecord): string => {
    if (!edits) return id;
    const text = texts.get(edits) ?? JSON.stringify(edits);
    texts.set(edits, text);
    return id + text;
  };

  async function run(): Promise<void> {
    if (running) return;
    running = true;
    while ((wanted.size || coarse.size) && !closed) {
      const left = lastWish + rest - performance.now();
      if (left > 0) {
        await new Promise((resolve) => setTimeout(resolve, left));
        continue;
      }
      if (!wanted.size) {
        const [id, photo] = [...coarse].at(-1)!;
        coarse.delete(id);
        const { signal } = new AbortController();
        const picture = await renderPhotoPreview(photo, longestSide, signal).catch(() => null);
        if (picture && !closed) keep(keyOf(photo), URL.createObjectURL(picture));
        continue;
      }
      // The last that came into sight is the one that is looked at.
      const [key, { photo }] = [...wanted].at(-1)!;
      wanted.delete(key);
      const picture = await develop(photo).catch(() => null);
      if (!picture) failed.add(key);
      else if (!closed) keep(key, URL.createObjectURL(picture));
      if (picture && isNarrow(photo)) coarse.set(photo.id, photo);
    }
    running = false;
  }

  function keep(key: string, address: string): void {
    const before = made.get(key);
    if (before) URL.revokeObjectURL(before);
    made.set(key, address);
    const [oldest] = made.keys();
    if (made.size > mostKept) {
      URL.revokeObjectURL(made.get(oldest)!);
      made.delete(oldest);
    }
    arrived.emit();
  }

  return {
    subscribe: (listener: () => void) => arrived.on(listener),
    /** The newest that there is; until then the photo as it was taken */
    get: (photo: PhotoRecord): string => (photo.edits && made.get(keyOf(photo))) || photo.thumb,
    /** Somebody sees the photo; the call that comes back says that they don't any more. */
    want(photo: PhotoRecord): () => void {
      const key = keyOf(photo);
      if (!photo.edits || made.has(key) || failed.has(key)) return () => undefined;
      const wish = wanted.get(key) ?? { photo, viewers: 0 };
      wish.viewers += 1;
      wanted.set(key, wish);
      lastWish = performance.now();
      void run();
      return () => {
        wish.viewers -= 1;
        if (!wish.viewers && wanted.get(key) === wish) wanted.delete(key);
      };
    },
    open(): void {
      closed = false;
    },
    close(): void {
      closed = true;
      wanted.clear();
      coarse.clear();
      for (const address of made.values()) URL.revokeObjectURL(address);
      made.clear();
    },
  };
}

function isNarrow(photo: PhotoRecord): boolean {
  const { w, h } = shownSize(photo);
  return Math.max(w, h) < narrow * Math.max(photo.width, photo.height);
}

/** Drawn from the small picture but in the photo's size, so that a blur is as wide as on the photo. */
async function develop({ name, thumb, width, height, edits }: PhotoRecord): Promise<Blob> {
  const source = await pictures.add(await pictures.blob(thumb));
  const images = new ImageCache(pictures, { standIns: false });
  try {
    const design = photoDesign(name, { source, width, height }, edits);
    const [board] = design.artboards;
    const scale = Math.min(1, longestSide / Math.max(board.width, board.height));
    const canvas = await renderArtboard(design, board, images, {
      scale,
      ...onPaper(board),
      pause: idlePauses(),
    });
    return await encodePicture(canvas, { type: "image/jpeg", quality });
  } finally {
    images.forget(source);
    pictures.giveBack([source]);
  }
}

export type Thumbnails = ReturnType<typeof createThumbnails>;
