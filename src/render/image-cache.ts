import { createEmitter } from "../base/emitter.ts";
import type { PictureRef } from "../design/records/index.ts";
import type { PartDrawn } from "../store/part-drawn.ts";
import { type DecodedPicture, type PictureStore, pictures as pageStore } from "../store/pictures.ts";
import { pictureSize } from "./canvas.ts";
import { watchCanvasContextLoss } from "./context-loss.ts";
import { fineCopy } from "./library-art/fine-copies.ts";

/** Canvases and bitmaps that were made from pictures, kept for the next drawing. */
export type DerivedPicture = HTMLCanvasElement | OffscreenCanvas | ImageBitmap;

interface Source {
  state: "loading" | "ready" | "failed";
  pixels: number;
  tries: number;
  loading: Promise<void>;
  /** A small copy of a large picture, shown while the large one is decoded again */
  standIn: ImageBitmap | null;
  /** The same, which may still be on its way */
  small: Promise<ImageBitmap> | null;
  /** Another one whenever there is something new to show */
  arrival: object | null;
  /** Something coarser than asked for is shown. */
  isCoarse: boolean;
}

const attempts = 3;
const retryDelay = 1500;
const keptCrops = 6;
const standInSide = 640;
/** Below this factor of device pixels for one picture pixel nobody sees the sharper version of built-in art. */
const sharpFrom = 1.15;
const budgetKey = "vemble-cache-mp";
const defaultMegapixels = 64;

const anyPart: PartDrawn = () => 0;

let lastID = 0;

/**
 * The pictures of the picture store as drawings need them: there at once or not yet, loaded again a bounded
 * number of times, and everything derived from them (graded and shrunk pictures, masks, finished layers) under
 * one budget. Knows nothing of designs.
 */
export class ImageCache {
  /** Grows whenever something else can be drawn; belongs into the keys of what is made from pictures. */
  version = 0;
  readonly #store: PictureStore;
  readonly #standIns: boolean;
  readonly #ready = createEmitter();
  readonly #sources = new Map<PictureRef, Source>();
  readonly #optional = new Set<PictureRef>();
  readonly #ids = new Map<string, number>();
  readonly #pictureIDs = new WeakMap<DecodedPicture, number>();
  readonly #memoised = new Map<string, { value: DerivedPicture; pixels: number }>();
  #pixels = 0;
  readonly #crops = new Map<string, ImageBitmap | null>();

  /** Small copies are for the screen, which shows them while a large picture is decoded again. */
  constructor(store: PictureStore = pageStore, { standIns = true } = {}) {
    this.#store = store;
    this.#standIns = standIns;
  }

  /** Calls back whenever a redraw can show more; returns the call that ends it. */
  listen(listener: () => void): () => void {
    return this.#ready.on(listener);
  }

  /** Whatever is shown of these pictures is drawn again. */
  redraw(): void {
    this.#ready.emit();
  }

  /** A short number in place of a long text. No other cache gives it: some of what it names is kept for all of them. */
  id(text: string): number {
    let id = this.#ids.get(text);
    if (id === undefined) this.#ids.set(text, (id = ++lastID));
    return id;
  }

  /** The id of the source that a picture of this cache came from; any other picture gets one of its own. */
  idFor(picture: DecodedPicture): number {
    let id = this.#pictureIDs.get(picture);
    if (id === undefined) this.#pictureIDs.set(picture, (id = this.id(`#${this.#ids.size}`)));
    return id;
  }

  /**
   * The picture when it can be drawn now; a source that is new here starts to load. Whoever only draws it says at what
   * part of its own size: a small copy may do where memory is short, and `sooner` wherever it is as good.
   */
  get(source: PictureRef | undefined, drawn?: PartDrawn, sooner = false): DecodedPicture | null {
    if (!source) return null;
    const entry = this.#sources.get(source);
    if (entry?.state === "failed") return null;
    const picture = this.#store.peek(source, drawn, sooner);
    if (picture) {
      // All of it is on its way for somebody else.
      if (entry?.state === "loading" && !this.#store.peek(source)) return picture;
      // Versions of a painted picture come on the same canvas in turn.
      const known = entry?.state === "ready" && this.#pictureIDs.get(picture) === this.id(source);
      if (!known) this.#arrived(source, picture);
      return picture;
    }
    if (entry?.state === "loading") entry.isCoarse = true;
    else this.#start(source, drawn);
    return (drawn && this.#store.peek(source, anyPart)) ?? entry?.standIn ?? null;
  }

  /**
   * A small copy of a large picture that has arrived, for whoever shows it tiny: drawing all of it would hold up the
   * page. Null for any other.
   */
  small(source: PictureRef): Promise<ImageBitmap> | null {
    return this.#sources.get(source)?.small ?? null;
  }

  /** Another value whenever `get` has something new to show of the source. Loads nothing. */
  arrival(source: PictureRef | undefined): unknown {
    const entry = source && this.#sources.get(source);
    return entry && (entry.arrival ?? entry.state === "failed");
  }

  /** Pixels of the picture as it last arrived, 0 before; loads nothing. */
  pixelsOf(source: PictureRef | undefined): number {
    return (source && this.#sources.get(source)?.pixels) || 0;
  }

  /** Whether the last attempt to load the source failed. */
  isMissing(source: PictureRef | undefined): boolean {
    return !!source && this.#sources.get(source)?.state === "failed";
  }

  /** Settles when the source can be drawn, as fine as `get` gives it, or has failed; never fails. */
  async load(source: PictureRef | undefined, drawn?: PartDrawn): Promise<void> {
    // What was on its way may have been coarser than wanted here.
    for (let tries = 0; tries < 2; tries++) {
      if (!source || this.isMissing(source)) return;
      const isThere = this.get(source, drawn) && this.#store.peek(source, drawn);
      const { state, loading } = this.#sources.get(source) ?? {};
      if (isThere && state !== "loading") return;
      await loading;
    }
  }

  /** Keeps the pictures decoded until the returned call. */
  pin(sources: Iterable<PictureRef>): () => void {
    return this.#store.pin(sources);
  }

  /** Forgets what became of a source, so that the next `get` tries it anew. */
  forget(source: PictureRef): void {
    this.#sources.get(source)?.standIn?.close();
    this.#sources.delete(source);
  }

  /** The finer version of built-in art, once it is there, for `factor` device pixels a picture pixel. */
  sharp(source: string | undefined, factor: number): DecodedPicture | null {
    const address = factor > sharpFrom && source ? sharpArtURL(source) : null;
    if (!address) return null;
    this.#optional.add(address);
    return this.get(address);
  }

  /** The finer version of built-in art if it has arrived */
  fineCopy(source: string): DecodedPicture | null {
    const address = sharpArtURL(source);
    return address ? this.#store.peek(address) : null;
  }

  /** A piece of a large picture at its own size; null while it is being cut. */
  crop(
    picture: DecodedPicture,
    key: string,
    [x, y, w, h]: readonly [number, number, number, number],
    [outWidth, outHeight]: readonly [number, number],
  ): ImageBitmap | null {
    const known = this.#crops.get(key);
    if (known) {
      this.#crops.delete(key);
      this.#crops.set(key, known);
    }
    if (known !== undefined) return known;
    this.#crops.set(key, null);
    createImageBitmap(picture, x, y, w, h, {
      resizeWidth: Math.max(1, Math.round(outWidth)),
      resizeHeight: Math.max(1, Math.round(outHeight)),
      resizeQuality: "high",
    }).then(
      (bitmap) => this.#cropped(key, bitmap),
      () => this.#crops.delete(key),
    );
    return null;
  }

  peek(key: string): DerivedPicture | null {
    const entry = this.#memoised.get(key);
    if (!entry) return null;
    this.#memoised.delete(key);
    this.#memoised.set(key, entry);
    return entry.value;
  }

  /** Keeps a value made elsewhere unless the key holds one. */
  put(key: string, value: DerivedPicture): void {
    if (!this.#memoised.has(key)) this.memo(key, () => value);
  }

  memo<Value extends DerivedPicture>(key: string, make: () => Value): Value {
    const known = this.peek(key);
    if (known) return known as Value;
    const value = make();
    const entry = { value, pixels: value.width * value.height };
    this.#memoised.set(key, entry);
    this.#pixels += entry.pixels;
    if (!(value instanceof ImageBitmap)) {
      watchCanvasContextLoss(value, () => {
        if (this.#memoised.get(key) === entry) this.#drop(key);
        this.version += 1;
      });
    }
    const budget = derivedBudget();
    if (this.#pixels > budget) {
      for (const oldest of this.#memoised.keys()) {
        if (this.#pixels <= 0.62 * budget) break;
        this.#drop(oldest);
      }
    }
    return value;
  }

  /** Keeps a value in place of the one that the key holds. */
  replace(key: string, value: DerivedPicture): void {
    this.#drop(key);
    this.memo(key, () => value);
  }

  #drop(key: string): void {
    this.#pixels -= this.#memoised.get(key)?.pixels ?? 0;
    this.#memoised.delete(key);
  }

  #start(source: PictureRef, drawn?: PartDrawn): void {
    const before = this.#sources.get(source);
    const entry: Source = {
      state: "loading",
      pixels: before?.pixels ?? 0,
      tries: before?.tries ?? 0,
      standIn: before?.standIn ?? null,
      small: before?.small ?? null,
      arrival: null,
      isCoarse: false,
      loading: this.#decode(source, drawn, () => {
        if (this.#sources.get(source) !== entry) return;
        const small = this.#store.peek(source, drawn);
        if (small) this.#pictureIDs.set(small, this.id(source));
        entry.arrival = {};
        entry.isCoarse = false;
        this.#changed();
      }).then(
        (picture) => {
          if (this.#sources.get(source) !== entry) return;
          const isNews = !entry.arrival || entry.isCoarse;
          this.#arrived(source, picture, isNews ? {} : entry.arrival);
          if (isNews) this.#changed();
        },
        () => {
          if (this.#sources.get(source) === entry) this.#failed(source, entry);
        },
      ),
    };
    this.#sources.set(source, entry);
  }

  async #decode(
    source: PictureRef,
    drawn: PartDrawn | undefined,
    glimpsed: () => void,
  ): Promise<DecodedPicture> {
    if (this.#optional.has(source)) await fineCopy(source);
    return this.#store.decode(source, drawn, glimpsed);
  }

  #arrived(source: PictureRef, picture: DecodedPicture, arrival: object | null = {}): void {
    const { standIn = null, small = null } = this.#sources.get(source) ?? {};
    const { w, h } = pictureSize(picture);
    const loading = Promise.resolve();
    const entry: Source = {
      ...{ state: "ready", pixels: w * h, tries: 0, loading, standIn, small },
      ...{ arrival, isCoarse: false },
    };
    this.#sources.set(source, entry);
    this.#pictureIDs.set(picture, this.id(source));
    // Copying out of a painted canvas would hold up the brush.
    if (small || !this.#standIns || !(picture instanceof ImageBitmap) || Math.max(w, h) < 3 * standInSide)
      return;
    // The store has one already.
    if (this.#store.peek(source, anyPart, true) !== picture) return;
    const scale = standInSide / Math.max(w, h);
    const made = createImageBitmap(picture, {
      resizeWidth: Math.max(1, Math.round(w * scale)),
      resizeHeight: Math.max(1, Math.round(h * scale)),
    });
    entry.small = made;
    made.then(
      (bitmap) => {
        const now = this.#sources.get(source);
        if (now?.small === made) now.standIn = bitmap;
        else bitmap.close();
      },
      () => undefined,
    );
  }

  #failed(source: PictureRef, entry: Source): void {
    entry.state = "failed";
    entry.arrival = null;
    entry.tries += 1;
    this.#ready.emit();
    if (entry.tries >= attempts || source.startsWith("data:") || this.#optional.has(source)) return;
    setTimeout(() => {
      if (this.#sources.get(source) !== entry) return;
      this.#start(source);
      this.#changed();
    }, retryDelay * entry.tries);
  }

  #cropped(key: string, bitmap: ImageBitmap): void {
    if (!this.#crops.has(key)) {
      bitmap.close();
      return;
    }
    this.#crops.set(key, bitmap);
    for (const [other, value] of this.#crops) {
      if (this.#crops.size <= keptCrops) break;
      if (other === key) continue;
      value?.close();
      this.#crops.delete(other);
    }
    this.#changed();
  }

  #changed(): void {
    this.version += 1;
    this.#ready.emit();
  }
}

const artAddress = /^\/vemble-art\/([a-z0-9-]+)\.webp$/;
const artOfDesign = /^vemble:([a-z0-9-]+)(?::[a-z0-9-]+)* picture:([0-9a-f]{32})$/;

/**
 * Where the fine version of built-in art lies, by its address, or by an asset's id and its picture: the library may
 * have drawn the piece anew since the design took it.
 */
export function sharpArtURL(source: string): string | null {
  const [, id, picture] = artAddress.exec(source) ?? artOfDesign.exec(source) ?? [];
  if (!id || id.endsWith("-t")) return null;
  return `/vemble-art/hd/${id}.webp${picture ? `?of=${picture}` : ""}`;
}

/** Pixels that derived pictures may fill; the settings write the key. */
function derivedBudget(): number {
  let stored = 0;
  try {
    stored = Number(localStorage.getItem(budgetKey));
  } catch {
    // Without local storage the default holds.
  }
  return Math.max(20, stored || defaultMegapixels) * 1_000_000;
}
