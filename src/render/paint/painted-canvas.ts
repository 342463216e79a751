import { shortPauses } from "../../base/idle.ts";
import type { PictureRef, Rect } from "../../design/records/index.ts";
import { type PaintedPicture, pictures } from "../../store/pictures.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { followChanges, markChanged } from "../painted-picture.ts";
import { cutSquares } from "./cut-squares.ts";
import { withPieces, writeWithPieces } from "./large-change.ts";
import { isSolid, type Patch } from "./patch.ts";
import { type DrawPart, drawWithin, PhotoSquares, type Piece } from "./photo-squares.ts";

/** Pixels on a side of the squares in which changes are kept */
const side = 64;

/** Most of a drawing is empty paper or flat colour: squares of one colour share their pixels. */
const flat = new Map<number, ImageData>();
const mostFlat = 64;
const shared = new WeakSet<ImageData>();

/** The shared pixels of a square that has one colour */
function flatSquare(pixels: Uint32Array): ImageData | null {
  const colour = pixels[0];
  for (const other of pixels) if (other !== colour) return null;
  return flatPixels(colour);
}

function flatPixels(colour: number): ImageData {
  let pixels = flat.get(colour);
  if (!pixels) {
    if (flat.size === mostFlat) flat.clear();
    pixels = new ImageData(side, side);
    new Uint32Array(pixels.data.buffer).fill(colour);
    flat.set(colour, pixels);
    shared.add(pixels);
  }
  return pixels;
}

interface Square {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

const bytesOf = (kept: ReadonlySet<ImageData>): number =>
  [...kept].reduce((sum, { data }) => sum + data.length, 0);

/** Puts what the patch has for a square of the picture into the square's pixels. */
function copyRows(patch: Patch, pixels: ImageData, { left, top, width, height }: Square): void {
  const x = Math.max(left, patch.x);
  const length = 4 * (Math.min(left + width, patch.x + patch.w) - x);
  const bottom = Math.min(top + height, patch.y + patch.h);
  for (let y = Math.max(top, patch.y); y < bottom; y++) {
    const from = 4 * ((y - patch.y) * patch.w + x - patch.x);
    const row = patch.data.subarray(from, from + length);
    pixels.data.set(row, 4 * ((y - top) * pixels.width + x - left));
  }
}

/** Squares from which on workers cut them out ahead: the fresh memory for it takes most of the time. */
const many = 256;

/** A square of some version. Its pixels are kept while other ones lie on the canvas in its place, flat ones always. */
interface Tile {
  pixels: ImageData | null;
}

type Tiles = ReadonlyMap<number, Tile>;

/** Two versions that are wanted in turns at this pace (milliseconds) are on the screen together. */
const together = 40;

/** Milliseconds after which a file is made although the stroke goes on: from a copy, which costs memory */
const patience = 10_000;

/**
 * A picture whose pixels are changed, in all its versions. One canvas holds the version that is shown; of the others
 * only the squares that differ are kept, so a change costs what it touched, in time and in memory. A large photo has
 * canvases only where it was changed, until somebody needs one of all.
 */
export class PaintedCanvas {
  readonly width: number;
  readonly height: number;
  #canvas: HTMLCanvasElement | null;
  #squares: PhotoSquares | null;
  /** What the canvas showed when it was given up */
  #file: Blob | null = null;
  /** The squares while their pixels are given up */
  #resting: PhotoSquares | null = null;
  #waking: Promise<void> | null = null;
  #shown: Version;
  #left: Version | null = null;
  #leftAt = 0;
  /** What every square of the first version shows, where that is known */
  readonly #first: ImageData | null;
  /** The first version's squares, as far as they were ever painted over */
  readonly #ground = new Map<number, Tile>();
  /** The squares that the running change has touched, as they were */
  #touched: Map<number, Tile> | null = null;

  /** `isBlank`: nothing has been drawn on the canvas yet. `isPhoto`: nobody has painted on it. */
  constructor(canvas: HTMLCanvasElement | PhotoSquares, isBlank = false, isPhoto = false) {
    this.#first = isBlank ? flatPixels(0) : null;
    this.width = canvas.width;
    this.height = canvas.height;
    this.#squares = canvas instanceof PhotoSquares ? canvas : null;
    this.#canvas = canvas instanceof PhotoSquares ? null : canvas;
    this.#shown = new Version(this, new Map(), 0, isPhoto);
    if (!this.#canvas) return;
    followChanges(this.#canvas);
    // Whoever drew the picture may have left its context scaled, or cutting out.
    const context = context2D(this.#canvas);
    context.resetTransform();
    context.globalCompositeOperation = "source-over";
    context.globalAlpha = 1;
  }

  /** Begins a change, on that version or on what the canvas holds. `clears`: it may make pixels see-through. */
  begin(version = this.#shown, clears = false): void {
    this.cancel();
    this.#turnTo(version);
    version.copy = null;
    this.#touched = new Map();
    if (this.#squares && clears) this.#squares.hasHoles = true;
  }

  /** The version with other pixels in some places. It costs the page next to nothing until it is shown. */
  async changed(version: Version, patches: readonly Patch[], isPhoto: boolean): Promise<Version> {
    const pause = shortPauses();
    const fresh = new Map<number, ImageData>();
    const kept = new Set<ImageData>();
    for (const patch of patches)
      for (const place of this.#placesIn(patch)) {
        await pause();
        if (!this.isAwake) await this.wake();
        const square = this.#square(place);
        const known = fresh.get(place);
        const before = known ?? this.#pixelsOf(version, place);
        const pixels = known ?? new ImageData(before.data.slice(), before.width, before.height);
        copyRows(patch, pixels, square);
        fresh.set(place, pixels);
        if (!known) kept.add(before);
      }
    if (this.#squares && !patches.every(isSolid)) this.#squares.hasHoles = true;
    const tiles = new Map<number, Tile>(version.tiles);
    for (const [place, pixels] of fresh) tiles.set(place, { pixels });
    return new Version(this, tiles, bytesOf(kept), isPhoto && version.isPhoto);
  }

  /**
   * Ahead of a change that paints over much of the version: keeps the squares there, or only the flat ones, which take
   * no memory.
   */
  async keepAhead(version: Version, region: Rect, flatOnly = false): Promise<void> {
    const places = [...this.#placesIn(region)];
    if (this.#squares) {
      const pause = shortPauses();
      for (const place of places) {
        await pause();
        if (!this.isAwake || this.#isChanging(version)) return;
        const tile = this.#tileOf(version, place);
        const pixels = tile.pixels ?? this.#cut(place);
        if (!flatOnly || shared.has(pixels)) tile.pixels = pixels;
      }
      // The change itself takes a moment as well.
      await pause(true);
      return;
    }
    const unknown = places.filter((place) => !this.#tileOf(version, place).pixels);
    const canvas = unknown.length < many || this.#isChanging(version) ? null : this.show(version);
    if (!canvas) return;
    const { left: x, top: y } = this.#square(places[0]);
    const { left, top, width, height } = this.#square(places.at(-1)!);
    const whole = { x, y, w: left + width - x, h: top + height - y };
    const squares = await cutSquares(canvas, whole, { side, flatOnly });
    for (const [at, square] of squares.entries()) {
      const { width: across, height: down } = this.#square(places[at]);
      if (square !== null)
        this.#tileOf(version, places[at]).pixels ??=
          typeof square === "number" ? flatPixels(square) : new ImageData(square, across, down);
    }
  }

  /** A change is running that began on another version, or has changed something already. */
  #isChanging = (version: Version): boolean =>
    !!this.#touched && (this.#touched.size > 0 || version !== this.#shown);

  /** What the running change looks like so far */
  get canvas(): HTMLCanvasElement {
    this.makeWhole();
    return this.#canvas!;
  }

  /** Takes a large photo onto a canvas of its size, for whoever can't do without. The page stands still for it. */
  makeWhole(): void {
    if (!this.#squares) return;
    this.#canvas = this.#squares.copyOf({ x: 0, y: 0, w: this.width, h: this.height });
    followChanges(this.#canvas);
    this.#squares = null;
  }

  /** What lies over a large photo; null where one canvas holds all of it */
  get squares(): PhotoSquares | null {
    return this.#squares;
  }

  /** The same while their pixels are given up */
  get resting(): PhotoSquares | null {
    return this.#resting;
  }

  /** What the screen shows of the running change */
  get painted(): HTMLCanvasElement | PhotoSquares {
    return this.#squares ?? this.#canvas!;
  }

  /** Pixels of the running change */
  read(region: Rect): ImageData {
    const { x, y, w, h } = region;
    return this.#squares?.read(region) ?? context2D(this.#canvas!).getImageData(x, y, w, h);
  }

  /** The same on a canvas of their own */
  part(region: Rect): HTMLCanvasElement {
    if (this.#squares) return this.#squares.copyOf(region);
    const copy = createCanvas(region.w, region.h);
    context2D(copy).drawImage(this.#canvas!, -region.x, -region.y);
    return copy;
  }

  /** What the canvas shows beside a running change */
  get version(): Version {
    return this.#shown;
  }

  /** Draws the region anew: the pixels from before the change, then whatever `draw` puts over them. */
  repaint(region: Rect, draw: DrawPart): void {
    for (const place of this.#placesIn(region)) {
      const changed = this.#touched!.has(place);
      const tile = this.#touch(place);
      if (changed) this.#put(place, tile.pixels!, region);
    }
    this.#mark(region);
    if (this.#squares) this.#squares.draw(region, draw);
    else drawWithin({ x: 0, y: 0, context: context2D(this.#canvas!) }, region, draw);
  }

  /** Ends the change. The picture can be drawn at once; its file is made when one is asked for. */
  end(): PictureRef {
    const tiles = new Map(this.#shown.tiles);
    const touched = this.#touched ?? new Map<number, Tile>();
    const kept = new Set<ImageData>();
    for (const [place, { pixels }] of touched) {
      tiles.set(place, { pixels: null });
      kept.add(pixels!);
    }
    this.#touched = null;
    this.#shown = new Version(this, tiles, bytesOf(kept));
    return pictures.addPainted(this.#shown);
  }

  cancel(): void {
    for (const [place, tile] of this.#touched ?? []) this.#putBack(place, tile);
    this.#touched = null;
  }

  /** Its pixels are in memory. */
  get isAwake(): boolean {
    return !!(this.#canvas ?? this.#squares);
  }

  memoryOf = (version: Version): number =>
    this.isAwake && this.#shown === version ? 4 * this.width * this.height : 0;

  /**
   * The squares of a large photo with that version on them, its own ones while others need the usual ones. Null when
   * there are none.
   */
  squaresOf(version: Version): PhotoSquares | null {
    if (!this.#squares) return null;
    const own = version.own?.deref();
    if (own) return own;
    if (this.#touched || this.#isWantedInTurns(version)) return this.#ownSquares(version, this.#squares);
    this.#turnTo(version);
    return this.#squares;
  }

  #ownSquares(version: Version, squares: PhotoSquares): PhotoSquares {
    const own = squares.copy();
    for (const place of this.#placesBeside(version)) {
      const { pixels } = this.#tileOf(version, place);
      const { left, top, width, height } = this.#square(place);
      if (pixels) own.put(pixels, left, top, { x: 0, y: 0, w: width, h: height });
    }
    version.own = new WeakRef(own);
    return own;
  }

  /** The canvas itself, or a copy while it is needed for another version. */
  show(version: Version): HTMLCanvasElement | ImageBitmap | null {
    if (!this.#canvas) return null;
    if (version === this.#shown) return this.#canvas;
    if (this.#touched || this.#isWantedInTurns(version)) return this.#copyOf(version);
    this.#turnTo(version);
    return this.#canvas;
  }

  settled(version: Version): HTMLCanvasElement | ImageBitmap | null {
    return this.#canvas && this.#touched ? this.#copyOf(version) : this.show(version);
  }

  async rest(): Promise<void> {
    const latest = performance.now() + patience;
    for (;;) {
      // Taking the whole canvas for a file holds up the page: better between two strokes than at the start of one.
      await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 2000 }));
      if (!this.#touched || performance.now() > latest) return;
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  }

  async restore(version: Version): Promise<HTMLCanvasElement | ImageBitmap> {
    await this.wake();
    if (!this.#squares) return this.show(version)!;
    const { photo, hasHoles } = this.#squares;
    return (version.copy = await withPieces(photo, this.#piecesOf(version, this.#squares), hasHoles));
  }

  /** Gets the pixels back that were given up. */
  wake(): Promise<void> {
    this.#waking ??= this.#wake().finally(() => {
      this.#waking = null;
    });
    return this.#waking;
  }

  async #wake(): Promise<void> {
    if (this.#resting) await this.#wakeSquares(this.#resting);
    if (!this.#file) return;
    const bitmap = await createImageBitmap(this.#file);
    this.#canvas = createCanvas(this.width, this.height);
    context2D(this.#canvas).drawImage(bitmap, 0, 0);
    followChanges(this.#canvas);
    this.#file = null;
    bitmap.close();
  }

  async #wakeSquares(squares: PhotoSquares): Promise<void> {
    const photo = await pictures.decode(squares.source);
    if (!(photo instanceof ImageBitmap)) throw new Error("The photo beneath these changes can't be read.");
    squares.wake(photo);
    const pause = shortPauses();
    for (const place of this.#shown.tiles.keys()) {
      await pause();
      squares.readyFor(this.#square(place));
    }
    this.#squares = squares;
    this.#resting = null;
    const shown = this.#shown;
    this.#shown = new Version(this, new Map(), 0);
    this.#turnTo(shown);
    squares.look = null;
  }

  /** The file of a large photo, put together by the worker that writes it; null where one canvas holds all of it */
  write(version: Version): Promise<Blob> | null {
    if (!this.#squares) return null;
    return writeWithPieces(this.#squares.photo, this.#piecesOf(version, this.#squares), version.isPhoto);
  }

  /** The photo that lies beneath, which has to stay as long as any version */
  get source(): PictureRef | null {
    return (this.#squares ?? this.#resting)?.source ?? null;
  }

  letGo(file: Blob | null): boolean {
    if (this.#touched) return true;
    if (this.#squares) {
      // The photo can be decoded again, and needs no file with the changes in it.
      for (const place of this.#shown.tiles.keys()) this.#pixelsOf(this.#shown, place);
      this.#squares.letGo();
      this.#resting = this.#squares;
      this.#squares = null;
      return true;
    }
    if (!file) return false;
    this.#file = file;
    this.#canvas = null;
    return true;
  }

  #isWantedInTurns = (version: Version): boolean =>
    version === this.#left && version !== this.#shown && performance.now() - this.#leftAt < together;

  /** What lies over a large photo in that version, the later ones on top */
  #piecesOf(version: Version, squares: PhotoSquares): readonly Piece[] {
    const pieces = [...squares.pieces()];
    if (version === this.#shown && !this.#touched) return pieces;
    for (const place of this.#placesBeside(version)) {
      const { pixels } = this.#tileOf(version, place);
      if (!pixels) continue;
      const { left: x, top: y, width, height } = this.#square(place);
      const context = context2D(createCanvas(width, height));
      context.putImageData(pixels, 0, 0);
      pieces.push({ x, y, canvas: context.canvas });
    }
    return pieces;
  }

  /** Where the version may differ from what is shown and being painted */
  #placesBeside = (version: Version): ReadonlySet<number> =>
    new Set([...this.#shown.tiles.keys(), ...version.tiles.keys(), ...(this.#touched?.keys() ?? [])]);

  #turnTo(version: Version): void {
    const before = this.#shown;
    if (before === version) return;
    for (const place of new Set([...before.tiles.keys(), ...version.tiles.keys()])) {
      const now = this.#tileOf(before, place);
      const next = this.#tileOf(version, place);
      if (now === next) continue;
      now.pixels ??= this.#cut(place);
      this.#putBack(place, next);
    }
    this.#left = before;
    this.#leftAt = performance.now();
    this.#shown = version;
  }

  #copyOf(version: Version): HTMLCanvasElement | ImageBitmap {
    if (version.copy) return version.copy;
    const copy = createCanvas(this.width, this.height);
    const context = context2D(copy);
    context.drawImage(this.#canvas!, 0, 0);
    for (const place of this.#placesBeside(version)) {
      const { pixels } = this.#tileOf(version, place);
      const { left, top } = this.#square(place);
      if (pixels) context.putImageData(pixels, left, top);
    }
    version.copy = copy;
    return copy;
  }

  #tileOf(version: Version, place: number): Tile {
    let tile = version.tiles.get(place) ?? this.#ground.get(place);
    if (!tile) this.#ground.set(place, (tile = { pixels: this.#first }));
    return tile;
  }

  /** The version's pixels there, kept from now on: what it hasn't kept so far lies on the canvas. */
  #pixelsOf = (version: Version, place: number): ImageData =>
    (this.#tileOf(version, place).pixels ??= this.#cut(place));

  #touch(place: number): Tile {
    let tile = this.#touched!.get(place);
    if (!tile) {
      tile = this.#tileOf(this.#shown, place);
      tile.pixels ??= this.#cut(place);
      this.#touched!.set(place, tile);
    }
    return tile;
  }

  #cut(place: number): ImageData {
    const { left, top, width, height } = this.#square(place);
    const pixels = this.read({ x: left, y: top, w: width, h: height });
    return flatSquare(new Uint32Array(pixels.data.buffer)) ?? pixels;
  }

  #putBack(place: number, tile: Tile): void {
    this.#put(place, tile.pixels!);
    const { left, top } = this.#square(place);
    this.#mark({ x: left, y: top, w: side, h: side });
    if (!shared.has(tile.pixels!)) tile.pixels = null;
  }

  /** All pixels of the square, or those in that region */
  #put(place: number, pixels: ImageData, region?: Rect): void {
    const { left, top, width, height } = this.#square(place);
    const { x, y, w, h } = region ?? { x: left, y: top, w: width, h: height };
    const from = { x: Math.max(0, x - left), y: Math.max(0, y - top) };
    const part = {
      ...from,
      w: Math.min(width, x + w - left) - from.x,
      h: Math.min(height, y + h - top) - from.y,
    };
    if (this.#squares) this.#squares.put(pixels, left, top, part);
    else context2D(this.#canvas!).putImageData(pixels, left, top, part.x, part.y, part.w, part.h);
  }

  #mark(region: Rect): void {
    if (this.#squares) this.#squares.mark(region);
    else markChanged(this.#canvas!, region);
  }

  get #columns(): number {
    return Math.ceil(this.width / side);
  }

  #square(place: number): Square {
    const left = (place % this.#columns) * side;
    const top = Math.floor(place / this.#columns) * side;
    return { left, top, width: Math.min(side, this.width - left), height: Math.min(side, this.height - top) };
  }

  *#placesIn({ x, y, w, h }: Rect): Iterable<number> {
    const right = Math.min(this.width, x + w);
    const bottom = Math.min(this.height, y + h);
    for (let row = Math.max(0, Math.floor(y / side)); row * side < bottom; row++)
      for (let column = Math.max(0, Math.floor(x / side)); column * side < right; column++)
        yield row * this.#columns + column;
  }
}

/** What lies over a large photo; null for any other picture, also one that has been taken onto a canvas. */
export function paintedSquares(source: PictureRef | undefined): PhotoSquares | null {
  const painted = pictures.paintedPicture(source ?? "");
  if (!(painted instanceof Version)) return null;
  return painted.of.version === painted ? painted.of.squares : painted.squares();
}

/** What stands in for such a photo while its pixels are given up */
export function restingLook(source: PictureRef | undefined): HTMLCanvasElement | null {
  const painted = pictures.paintedPicture(source ?? "");
  return (painted instanceof Version && painted.of.resting?.look) || null;
}

export class Version implements PaintedPicture {
  readonly of: PaintedCanvas;
  readonly tiles: Tiles;
  readonly bytes: number;
  readonly isPhoto: boolean;
  /** For the time that two versions are needed at once */
  copy: HTMLCanvasElement | ImageBitmap | null = null;
  /** The same over a large photo, for as long as something shows it */
  own: WeakRef<PhotoSquares> | null = null;

  constructor(of: PaintedCanvas, tiles: Tiles, bytes: number, isPhoto = false) {
    this.of = of;
    this.tiles = tiles;
    this.bytes = bytes;
    this.isPhoto = isPhoto;
  }

  get memory(): number {
    return this.copy ? 4 * this.copy.width * this.copy.height : this.of.memoryOf(this);
  }

  squares = (): PhotoSquares | null => this.of.squaresOf(this);
  changed = (patches: readonly Patch[], isPhoto: boolean): Promise<Version> =>
    this.of.changed(this, patches, isPhoto);
  show = (): HTMLCanvasElement | ImageBitmap | null => this.copy ?? this.of.show(this);
  settled = (): HTMLCanvasElement | ImageBitmap | null => this.copy ?? this.of.settled(this);
  keepAhead = (region: Rect, flatOnly?: boolean): Promise<void> => this.of.keepAhead(this, region, flatOnly);
  rest = (): Promise<void> => this.of.rest();
  restore = (): Promise<HTMLCanvasElement | ImageBitmap> => this.of.restore(this);
  write = (): Promise<Blob> | null => (this.copy ? null : this.of.write(this));

  dropCopy(): void {
    this.copy = null;
  }

  letGo(file: Blob | null): boolean {
    if (!this.copy) return this.of.letGo(file);
    this.copy = null;
    return true;
  }

  get source(): PictureRef | null {
    return this.of.source;
  }
}
