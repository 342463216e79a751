import { blobOf } from "../base/blob-of.ts";
import { cleanSvg, decodeMarkup } from "../base/clean-svg.ts";
import { newID } from "../base/id.ts";
import { sniffPictureType } from "../base/picture-type.ts";
import type { PictureRef } from "../design/records/index.ts";
import { decodeBlob, decodeSmall } from "./decode-blob.ts";
import { dropDrawnCopies } from "./drop-drawn-copies.ts";
import { encodePicture } from "./encode-picture.ts";
import { finerThanDrawn, type PartDrawn, type PixelSize, partToKeep } from "./part-drawn.ts";
import { createPictureArchive, type PictureArchive } from "./picture-archive.ts";
import {
  bytesOf,
  type DecodedPicture,
  decodedBytes,
  type Entry,
  type LentPicture,
  type PaintedPicture,
  type SmallCopy,
  smallCopy,
} from "./picture-entry.ts";
import { pictureIdentity } from "./picture-identity.ts";
import { createPictureMemory, type PictureBudgets } from "./picture-memory.ts";
import { placeOnDisk } from "./picture-places.ts";
import { isStoredPicture, picturesIn, referencePrefix } from "./picture-references.ts";

export type { DecodedPicture, PaintedPicture } from "./picture-entry.ts";

const copied = new WeakMap<DecodedPicture, PixelSize>();

/** The size of the picture that this one is a small copy of */
export const sizeBeforeCopying = (picture: DecodedPicture): PixelSize | undefined => copied.get(picture);

/** Files kept for the versions of one picture: the others can be written again from what differs. */
const versionFiles = 2;

/** So many of the latest versions of one picture keep a copy: each takes as much memory as the picture. */
const copiedVersions = 2;

/** The picture is nowhere: no later try will find it. */
export class MissingPicture extends Error {
  override name = "MissingPicture";
  override message = "A picture of this design is missing.";
}

export interface PictureStoreOptions {
  readonly archive?: PictureArchive;
  readonly budgets?: PictureBudgets;
}

/**
 * Keeps the bytes of all pictures, so that records hold only short references. Equal files are kept once.
 * A painted canvas gets its reference at once; encoding follows unseen and only writers of files wait for it.
 */
export function createPictureStore(options: PictureStoreOptions = {}) {
  const archive = options.archive ?? createPictureArchive();
  const budgets = options.budgets ?? { photos: 768 * 2 ** 20, paint: 768 * 2 ** 20 };
  const entries = new Map<PictureRef, Entry>();
  const memory = createPictureMemory(entries, budgets, (reference) => blob(reference));
  const holders = new Set<() => Iterable<unknown>>();
  /** Pictures that this page has put into the archive or found there */
  const archived = new Set<PictureRef>();
  /** Versions of each painted canvas that have a file, the latest used last */
  const filed = new WeakMap<object, Entry[]>();
  const lastPainted = new WeakMap<object, Entry[]>();
  /** Small copies that are being decoded */
  const glimpses = new Set<Promise<unknown>>();
  /** Bytes of the pictures that follow them */
  let coming = 0;

  const entryOf = (reference: PictureRef): Entry => {
    let entry = entries.get(reference);
    if (!entry) {
      entry = {
        painted: null,
        encoded: null,
        unencoded: null,
        blob: null,
        lent: null,
        decoded: null,
        decoding: null,
        small: null,
        reducing: null,
        askers: [],
        url: null,
        used: 0,
        held: 0,
        takers: 0,
        pins: 0,
      };
      entries.set(reference, entry);
    }
    entry.used = performance.now();
    return entry;
  };

  /**
   * Equal files give the same reference. An SVG is cleaned first: whatever comes in can be saved. `decoded`: what the
   * file shows, where it is at hand.
   */
  async function add(file: Blob, decoded?: DecodedPicture): Promise<PictureRef> {
    const reference = await takeFile(file);
    if (decoded) entryOf(reference).decoded ??= decoded;
    return reference;
  }

  async function takeFile(file: Blob): Promise<PictureRef> {
    const bytes = new Uint8Array(await file.arrayBuffer());
    // A design whose picture has another type than a picture's could not be opened again.
    const type = sniffPictureType(bytes) ?? (file.type.startsWith("image/") ? file.type : "image/png");
    if (type === "image/svg+xml")
      return addBytes(new TextEncoder().encode(cleanSvg(decodeMarkup(bytes))), type);
    // A copy of what lies on the disk: it may be changed or gone when the picture is next needed.
    if (file instanceof File) return addBytes(bytes, type);
    const reference = await pictureIdentity(bytes);
    adopt(reference, type === file.type ? file : file.slice(0, file.size, type));
    return reference;
  }

  async function addBytes(bytes: Uint8Array<ArrayBuffer>, type: string): Promise<PictureRef> {
    const reference = await pictureIdentity(bytes);
    adopt(reference, new Blob([bytes], { type }));
    return reference;
  }

  /**
   * Takes in a picture whose reference is known: a reader of files has judged and identified it, or another thread
   * has passed it on.
   */
  function adopt(reference: PictureRef, picture: Blob, decoded: DecodedPicture | null = null): void {
    const entry = entryOf(reference);
    entry.takers += 1;
    entry.blob ??= picture;
    entry.decoded ??= decoded;
  }

  /** Takes in a picture that can be read only until its file is written; `copy` gives it for good. */
  function lend(reference: PictureRef, file: Blob, copy: () => Promise<Blob>): void {
    const entry = entryOf(reference);
    entry.takers += 1;
    if (!entry.blob) entry.lent = { file, copy };
  }

  async function keepLent(entry: Entry, { copy }: LentPicture): Promise<Blob> {
    entry.blob ??= await copy();
    entry.lent = null;
    return entry.blob;
  }

  /** The store owns the canvas from now on: nobody may draw into it again. `write`: makes its file, a PNG unless told. */
  function addCanvas(
    canvas: HTMLCanvasElement | OffscreenCanvas | ImageBitmap,
    write: () => Promise<Blob> = () => encodePicture(canvas),
  ): PictureRef {
    const reference = referencePrefix + newID();
    const entry = entryOf(reference);
    entry.decoded = canvas;
    encode(entry, write);
    return reference;
  }

  /**
   * A photo that was worked on. Its file, a JPEG when nothing is see-through and nobody has painted on it, is made only
   * when one is asked for.
   */
  function addPhoto(picture: ImageBitmap, photo = true): PictureRef {
    const reference = referencePrefix + newID();
    const entry = entryOf(reference);
    entry.decoded = picture;
    entry.unencoded = () => encode(entry, () => encodePicture(picture, { photo }));
    return reference;
  }

  /** A version of a painted picture: a file is made of it only when one is asked for. */
  function addPainted(painted: PaintedPicture): PictureRef {
    const reference = referencePrefix + newID();
    const entry = entryOf(reference);
    entry.painted = painted;
    const latest = [...(lastPainted.get(painted.of) ?? []), entry];
    for (const old of latest.splice(0, latest.length - copiedVersions))
      if (!old.pins) old.painted?.dropCopy();
    lastPainted.set(painted.of, latest);
    return reference;
  }

  const paintedPicture = (reference: PictureRef): PaintedPicture | null =>
    entries.get(reference)?.painted ?? null;

  /** A picture of the store is about to be painted on: from now on it is one version of many. */
  function beginPainting(reference: PictureRef, painted: PaintedPicture): void {
    const entry = entryOf(reference);
    entry.painted = painted;
    entry.decoded = entry.unencoded = null;
  }

  /** A file of a large layer for every safety copy would soon fill the memory. */
  function keepFile({ of }: PaintedPicture, entry: Entry): void {
    const latest = [...(filed.get(of) ?? []).filter((other) => other !== entry), entry];
    for (const old of latest.splice(0, latest.length - versionFiles)) old.blob = null;
    filed.set(of, latest);
  }

  async function encodePainted(entry: Entry, painted: PaintedPicture): Promise<Blob> {
    try {
      await painted.rest();
      const file = await (painted.write?.() ?? encodeCanvas(entry, painted));
      entry.blob = file;
      keepFile(painted, entry);
      return file;
    } finally {
      entry.encoded = null;
      memory.trim();
    }
  }

  async function encodeCanvas(entry: Entry, painted: PaintedPicture): Promise<Blob> {
    const { copy } = painted;
    const canvas = painted.settled() ?? (await painted.restore());
    const encoding = encodePicture(canvas, painted.isPhoto ? { photo: true } : {});
    // One that was made only for this may go.
    if (!copy && !entry.pins) painted.dropCopy();
    return encoding;
  }

  /** A failed encoding is tried again when the file is next asked for; until then the canvas stays. */
  function encode(entry: Entry, write: () => Promise<Blob>): void {
    entry.unencoded = () => encode(entry, write);
    entry.encoded = write().then((blob) => {
      entry.blob = blob;
      entry.encoded = entry.unencoded = null;
      memory.trim();
      return blob;
    });
    entry.encoded.catch(() => {
      entry.encoded = null;
    });
  }

  /** The picture as a file; fails with a sentence when it is nowhere to be found. */
  async function blob(reference: PictureRef): Promise<Blob> {
    if (!isStoredPicture(reference)) {
      const answer = await fetch(reference);
      if (!answer.ok) throw new MissingPicture();
      return blobOf(answer);
    }
    const entry = entryOf(reference);
    if (entry.lent) return keepLent(entry, entry.lent);
    if (entry.blob) {
      if (entry.painted && filed.get(entry.painted.of)?.includes(entry)) keepFile(entry.painted, entry);
      return entry.blob;
    }
    if (entry.painted) entry.encoded ??= encodePainted(entry, entry.painted);
    if (!entry.encoded) entry.unencoded?.();
    if (entry.encoded !== null) return entry.encoded;
    const stored = await archive.read(reference.slice(referencePrefix.length));
    if (!stored) throw new MissingPicture();
    entry.blob = stored;
    archived.add(reference);
    return stored;
  }

  /** An address for elements of the page. It stays valid until the picture is forgotten. */
  async function url(reference: PictureRef): Promise<string> {
    if (!isStoredPicture(reference)) return reference;
    const picture = await blob(reference);
    const entry = entryOf(reference);
    entry.url ??= URL.createObjectURL(picture);
    return entry.url;
  }

  /**
   * The decoded picture when it is there at once; a small copy will do for whoever says at what part it is drawn.
   * `sooner`: he rather takes a small copy, which is drawn many times faster, as long as nobody sees the difference.
   */
  function peek(reference: PictureRef, drawn?: PartDrawn, sooner = false): DecodedPicture | null {
    const entry = entries.get(reference);
    const isFine = (size: PixelSize) => finerThanDrawn * drawn!(size);
    const small = sooner && drawn && !entry?.painted ? smallCopy(entry, isFine) : null;
    const picture = small ?? entry?.decoded ?? entry?.painted?.show() ?? smallCopy(entry, drawn);
    if (!entry || !picture) return null;
    entry.used = performance.now();
    return picture;
  }

  /** Keeps the decoded pictures in memory until the returned call; a render needs all of its pictures at once. */
  function pin(references: Iterable<PictureRef>): () => void {
    const pinned = [...new Set(references)].map(entryOf);
    for (const entry of pinned) entry.pins += 1;
    return () => {
      for (const entry of pinned.splice(0)) entry.pins -= 1;
      memory.trim();
    };
  }

  /**
   * The whole picture, or a small copy for whoever says at what part it is drawn and where memory is short. `glimpsed`:
   * called when `peek` has a small copy sooner than that
   */
  function decode(reference: PictureRef, drawn?: PartDrawn, glimpsed?: () => void): Promise<DecodedPicture> {
    const entry = entryOf(reference);
    if (entry.painted) return Promise.resolve(entry.painted.show() ?? entry.painted.restore());
    const there = entry.decoded ?? (entry.reducing === null ? smallCopy(entry, drawn) : null);
    if (there) return Promise.resolve(there);
    if (drawn && !entry.decoding) {
      entry.askers.push({ drawn, glimpsed });
      entry.reducing ??= decodeReduced(reference, entry).finally(() => {
        entry.reducing = null;
        entry.askers = [];
      });
      return entry.reducing;
    }
    entry.decoding ??= decodeFile(reference)
      .then((picture) => {
        entry.decoded = picture;
        memory.trim();
        return picture;
      })
      .finally(() => {
        entry.decoding = null;
      });
    return entry.decoding;
  }

  /**
   * Shows the whole picture for as long as `use` takes. One that isn't in memory is decoded for this alone: all photos
   * of a page together could fill it.
   */
  async function look<Result>(
    reference: PictureRef,
    use: (picture: DecodedPicture) => Promise<Result>,
  ): Promise<Result> {
    const { decoded, decoding, painted } = entryOf(reference);
    const release = pin([reference]);
    try {
      if (decoded || decoding || painted) return await use(await decode(reference));
      const picture = await decodeFile(reference);
      try {
        return await use(picture);
      } finally {
        if (picture instanceof ImageBitmap) picture.close();
      }
    } finally {
      release();
    }
  }

  async function decodeFile(reference: PictureRef): Promise<ImageBitmap | HTMLImageElement> {
    const lent = entries.get(reference)?.lent;
    if (lent) {
      const picture = await decodeBlob(lent.file).catch(() => null);
      if (picture) return picture;
    }
    return decodeBlob(await blob(reference));
  }

  /** Sixty photos of 24 megapixels on one page would take six gigabytes. */
  async function decodeReduced(reference: PictureRef, entry: Entry): Promise<DecodedPicture> {
    const drawn: PartDrawn = (size) => Math.max(...entry.askers.map((asker) => asker.drawn(size)));
    const small = await decodeGlimpse(reference, entry, drawn);
    if (small)
      return memory.hasRoomFor(bytesOf(small.size) + coming)
        ? decodeAfterGlimpse(reference, entry, small)
        : small.picture;
    const picture = await decodeFile(reference);
    const size = { w: picture.width, h: picture.height };
    const part = partToKeep(drawn(size));
    if (part > 0.5 || !(picture instanceof ImageBitmap) || memory.hasRoomFor(bytesOf(size) + coming)) {
      entry.decoded = picture;
      memory.trim();
      return picture;
    }
    const copy = await createImageBitmap(picture, {
      resizeWidth: Math.max(1, Math.round(size.w * part)),
      resizeHeight: Math.max(1, Math.round(size.h * part)),
      resizeQuality: "high",
    });
    picture.close();
    return keepSmall(entry, { picture: copy, part, size }).picture;
  }

  function keepSmall(entry: Entry, small: SmallCopy): SmallCopy {
    copied.set(small.picture, small.size);
    entry.small = small;
    return small;
  }

  /** A small copy, where that comes sooner than the picture itself */
  async function decodeGlimpse(
    reference: PictureRef,
    entry: Entry,
    drawn: PartDrawn,
  ): Promise<SmallCopy | null> {
    const decoding = (async () => decodeSmall(entry.lent?.file ?? (await blob(reference)), drawn))();
    glimpses.add(decoding);
    const small = await decoding.catch(() => null).finally(() => glimpses.delete(decoding));
    return small && keepSmall(entry, small);
  }

  /** All of a picture that shows already: nobody waits for it while others don't show at all. */
  async function decodeAfterGlimpse(
    reference: PictureRef,
    entry: Entry,
    { picture: small, size }: SmallCopy,
  ): Promise<DecodedPicture> {
    const bytes = bytesOf(size);
    coming += bytes;
    try {
      for (const { glimpsed } of entry.askers) glimpsed?.();
      await Promise.allSettled(glimpses);
      return await decode(reference);
    } catch {
      return small;
    } finally {
      coming -= bytes;
      memory.trim();
    }
  }

  /** Bytes that the page keeps for a picture as long as anything names it */
  function sizeOf(reference: PictureRef): number {
    const entry = entries.get(reference);
    if (entry?.painted) return entry.painted.bytes + (entry.blob?.size ?? 0);
    return (entry?.blob ?? entry?.lent?.file)?.size ?? (entry?.decoded ? decodedBytes(entry.decoded) : 0);
  }

  /** Puts every picture that the value holds into the local database; call it before storing the value there. */
  async function keep(value: unknown): Promise<void> {
    for (const reference of picturesIn(value)) {
      if (archived.has(reference)) continue;
      const id = reference.slice(referencePrefix.length);
      await archive.write(id, await blob(reference), placeOnDisk(reference));
      archived.add(reference);
    }
  }

  /** Whoever keeps records with pictures says which; returns the call that ends it. */
  function addHolder(records: () => Iterable<unknown>): () => void {
    holders.add(records);
    return () => void holders.delete(records);
  }

  /** Every picture that a record of some holder names, and the photos that such ones are made of */
  function heldPictures(): Set<PictureRef> {
    const held = new Set<PictureRef>();
    for (const records of holders)
      for (const record of records())
        for (const reference of picturesIn(record)) {
          held.add(reference);
          const source = entries.get(reference)?.painted?.source;
          if (source) held.add(source);
        }
    return held;
  }

  /**
   * Forgets what no holder names any more. Pictures that came in less than a minute ago stay: the record that
   * will hold them may still be on its way. So does built-in art, which takes next to nothing.
   */
  function sweep(now = performance.now()): void {
    const held = heldPictures();
    for (const [reference, entry] of entries) {
      if (!isStoredPicture(reference)) continue;
      if (held.has(reference) || entry.held === 0 || entry.pins) {
        entry.held = now;
        continue;
      }
      if (now - entry.held >= 60_000) forget(reference, entry);
    }
  }

  function forget(reference: PictureRef, { url }: Entry): void {
    if (url) URL.revokeObjectURL(url);
    entries.delete(reference);
  }

  /**
   * Gives pictures back that were taken in for a short piece of work: a hundred files one after another would fill the
   * memory before the next sweep. What somebody else has taken in or holds stays.
   */
  function giveBack(references: Iterable<PictureRef>): void {
    const held = heldPictures();
    for (const reference of references) {
      const entry = entries.get(reference);
      if (!entry) continue;
      entry.takers -= 1;
      if (entry.takers > 0 || entry.pins || held.has(reference)) continue;
      if (entry.decoded instanceof ImageBitmap) entry.decoded.close();
      forget(reference, entry);
    }
  }

  /**
   * Nobody looks at these records any more: what only they show leaves the memory at once, since the browser may collect
   * it much later. The files stay until a sweep, as a record with some of them may still be on its way.
   */
  function closed(records: Iterable<unknown>): void {
    const held = heldPictures();
    const left = [...new Set([...records].flatMap(picturesIn))].flatMap((reference) => {
      const entry = entries.get(reference);
      return entry && !held.has(reference) && !entry.pins ? [entry] : [];
    });
    const photos = left.flatMap(({ painted }) => {
      const source = painted?.source;
      painted?.dropCopy();
      painted?.letGo(null);
      return source && !held.has(source) ? (entries.get(source) ?? []) : [];
    });
    for (const entry of new Set([...left, ...photos])) {
      // Without a file, the decoded picture is the only one.
      if (entry.pins || entry.unencoded) continue;
      for (const picture of [entry.decoded, entry.small?.picture])
        if (picture instanceof ImageBitmap) picture.close();
      entry.decoded = entry.small = null;
    }
    dropDrawnCopies();
  }

  /** Removes from the local database what neither its records nor the holders name. */
  async function sweepArchive(named: ReadonlySet<PictureRef>): Promise<void> {
    const held = heldPictures();
    for (const id of await archive.ids()) {
      const reference = referencePrefix + id;
      if (named.has(reference) || held.has(reference)) continue;
      archived.delete(reference);
      await archive.remove(id);
    }
  }

  return {
    add,
    adopt,
    lend,
    addCanvas,
    addPhoto,
    addPainted,
    beginPainting,
    paintedPicture,
    blob,
    url,
    peek,
    pin,
    decode,
    look,
    sizeOf,
    /** Nobody looks at designs: whatever can be decoded again goes. */
    rest: () => memory.trim(0),
    keep,
    addHolder,
    sweep,
    giveBack,
    closed,
    sweepArchive,
  };
}

export type PictureStore = ReturnType<typeof createPictureStore>;

/** The one store of the page. */
export const pictures: PictureStore = createPictureStore();
