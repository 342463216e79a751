import type { PictureRef, Rect } from "../../design/records/index.ts";
import { type PaintedPicture, pictures } from "../../store/pictures.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { followChanges, markChanged } from "../painted-picture.ts";
import { cutSquares } from "./cut-squares.ts";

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

interface Size {
  readonly width: number;
  readonly height: number;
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
 * A picture that is painted on, in all its versions. One canvas holds the version that is shown; of the others only
 * the squares that differ are kept, so a stroke costs what it touched, in time and in memory.
 */
export class PaintedCanvas {
  readonly width: number;
  readonly height: number;
  readonly isPhoto: boolean;
  #canvas: HTMLCanvasElement | null;
  /** What the canvas showed when it was given up */
  #file: Blob | null = null;
  #shown: Version;
  #left: Version | null = null;
  #leftAt = 0;
  /** What every square of the first version shows, where that is known */
  readonly #first: ImageData | null;
  /** The first version's squares, as far as they were ever painted over */
  readonly #ground = new Map<number, Tile>();
  /** The squares that the running change has touched, as they were */
  #touched: Map<number, Tile> | null = null;

  /** `isBlank`: nothing has been drawn on the canvas yet. `isPhoto`: its files may be JPEGs. */
  constructor(canvas: HTMLCanvasElement, isBlank = false, isPhoto = false) {
    this.isPhoto = isPhoto;
    this.#first = isBlank ? flatPixels(0) : null;
    this.width = canvas.width;
    this.height = canvas.height;
    this.#canvas = canvas;
    this.#shown = new Version(this, new Map(), 0);
    followChanges(canvas);
    // Whoever drew the picture may have left its context scaled, or cutting out.
    const context = context2D(canvas);
    context.resetTransform();
    context.globalCompositeOperation = "source-over";
    context.globalAlpha = 1;
  }

  /** Begins a change, on that version or on what the canvas holds. */
  begin(version = this.#shown): void {
    this.cancel();
    this.#turnTo(version);
    version.copy = null;
    this.#touched = new Map();
  }

  /**
   * Ahead of a change that paints over much of the version: keeps the squares there, or only the flat ones, which take
   * no memory.
   */
  async keepAhead(version: Version, region: Rect, flatOnly = false): Promise<void> {
    const places = [...this.#placesIn(region)];
    const unknown = places.filter((place) => !this.#tileOf(version, place).pixels);
    const canvas = unknown.length < many || this.#touched ? null : this.show(version);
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

  /** What the running change looks like so far */
  get canvas(): HTMLCanvasElement {
    return this.#canvas!;
  }

  /** What the canvas shows beside a running change */
  get version(): Version {
    return this.#shown;
  }

  /** Draws the rectangle anew: the pixels from before the change, then whatever `draw` puts over them. */
  repaint({ x, y, w, h }: Rect, draw?: (context: CanvasRenderingContext2D) => void): void {
    const context = context2D(this.#canvas!);
    for (const place of this.#placesIn({ x, y, w, h })) {
      const changed = this.#touched!.has(place);
      const tile = this.#touch(place);
      if (!changed) continue;
      const { left, top } = this.#square(place);
      context.putImageData(tile.pixels!, left, top, x - left, y - top, w, h);
    }
    markChanged(this.canvas, { x, y, w, h });
    if (!draw) return;
    context.save();
    context.beginPath();
    context.rect(x, y, w, h);
    context.clip();
    draw(context);
    context.restore();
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
    const bytes = [...kept].reduce((sum, { data }) => sum + data.length, 0);
    this.#touched = null;
    this.#shown = new Version(this, tiles, bytes);
    return pictures.addPainted(this.#shown);
  }

  cancel(): void {
    for (const [place, tile] of this.#touched ?? []) this.#putBack(place, tile);
    this.#touched = null;
  }

  isShown = (version: Version): boolean => !!this.#canvas && this.#shown === version;

  /** The canvas itself, or a copy while it is needed for another version. */
  show(version: Version): HTMLCanvasElement | null {
    if (!this.#canvas) return null;
    if (version === this.#shown) return this.#canvas;
    const both = version === this.#left && performance.now() - this.#leftAt < together;
    if (this.#touched || both) return this.#copyOf(version);
    this.#turnTo(version);
    return this.#canvas;
  }

  settled(version: Version): HTMLCanvasElement | null {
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

  async restore(version: Version): Promise<HTMLCanvasElement> {
    const bitmap = this.#canvas ? null : await createImageBitmap(this.#file!);
    if (!this.#canvas) {
      this.#canvas = createCanvas(this.width, this.height);
      context2D(this.#canvas).drawImage(bitmap!, 0, 0);
      followChanges(this.#canvas);
      this.#file = null;
    }
    bitmap?.close();
    return this.show(version)!;
  }

  letGo(file: Blob | null): boolean {
    if (this.#touched) return true;
    if (!file) return false;
    this.#file = file;
    this.#canvas = null;
    return true;
  }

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

  #copyOf(version: Version): HTMLCanvasElement {
    if (version.copy) return version.copy;
    const copy = createCanvas(this.width, this.height);
    const context = context2D(copy);
    context.drawImage(this.#canvas!, 0, 0);
    const places = [...this.#shown.tiles.keys(), ...version.tiles.keys(), ...(this.#touched?.keys() ?? [])];
    for (const place of new Set(places)) {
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
    const pixels = context2D(this.#canvas!).getImageData(left, top, width, height);
    return flatSquare(new Uint32Array(pixels.data.buffer)) ?? pixels;
  }

  #putBack(place: number, tile: Tile): void {
    const { left, top } = this.#square(place);
    context2D(this.canvas).putImageData(tile.pixels!, left, top);
    markChanged(this.canvas, { x: left, y: top, w: side, h: side });
    if (!shared.has(tile.pixels!)) tile.pixels = null;
  }

  get #columns(): number {
    return Math.ceil(this.width / side);
  }

  #square(place: number): Size & { readonly left: number; readonly top: number } {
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

export class Version implements PaintedPicture {
  readonly of: PaintedCanvas;
  readonly tiles: Tiles;
  readonly bytes: number;
  /** For the time that two versions are needed at once */
  copy: HTMLCanvasElement | null = null;

  constructor(of: PaintedCanvas, tiles: Tiles, bytes: number) {
    this.of = of;
    this.tiles = tiles;
    this.bytes = bytes;
  }

  get isPhoto(): boolean {
    return this.of.isPhoto;
  }

  get isShown(): boolean {
    return !!this.copy || this.of.isShown(this);
  }

  show = (): HTMLCanvasElement | null => this.copy ?? this.of.show(this);
  settled = (): HTMLCanvasElement | null => this.copy ?? this.of.settled(this);
  keepAhead = (region: Rect, flatOnly?: boolean): Promise<void> => this.of.keepAhead(this, region, flatOnly);
  rest = (): Promise<void> => this.of.rest();
  restore = (): Promise<HTMLCanvasElement> => this.of.restore(this);

  letGo(file: Blob | null): boolean {
    if (!this.copy) return this.of.letGo(file);
    this.copy = null;
    return true;
  }
}
