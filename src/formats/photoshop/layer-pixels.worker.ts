import { giveMemory, takeMemory } from "../../base/spare-memory.ts";
import { answerRequests } from "../../base/worker-pool.ts";
import type { PhotoshopHeader } from "./header.ts";
import { createInkReader } from "./ink-reader.ts";
import { type Plane, readPlane, releasePlane, toBytes, unpackRows } from "./planes.ts";
import type { Edges, PhotoshopChannel, PixelMask } from "./read-record.ts";
import type { VectorMask } from "./vector-mask.ts";

export interface PixelTask {
  readonly header: PhotoshopHeader;
  /** All channels of the layers, or the flattened picture to the file's end */
  readonly data: Blob;
  /** Null for the flattened picture */
  readonly layers: readonly StoredLayer[] | null;
}

export interface StoredLayer {
  /** What the layer covers; null for one without pixels, or whose pixels aren't wanted */
  readonly edges: Edges | null;
  /** Their places count from the beginning of the task's data. */
  readonly channels: readonly PhotoshopChannel[];
  readonly mask: PixelMask | null;
  readonly vectorMask: VectorMask | null;
  /** As far as a mask must reach */
  readonly reach: Edges;
}

export interface LayerPixels {
  readonly picture: ImageBitmap | null;
  readonly mask: MaskPicture | null;
}

export interface MaskPicture extends Edges {
  readonly picture: ImageBitmap;
  /** Whether the picture's alpha hides; else it shows, and nothing is seen beside it. */
  readonly hides: boolean;
}

/** Answers with what each layer holds; null for one that can't be read. */
answerRequests(
  async ({ data, header, layers }: PixelTask): Promise<readonly (LayerPixels | null)[]> => {
    const read = createPartReader(data);
    if (!layers) return [{ picture: await readComposite(await read(0, data.size), header), mask: null }];
    const found: (LayerPixels | null)[] = [];
    const readNext = (place: number) => {
      if (place === layers.length) return null;
      const places = layers[place]!.channels;
      const start = Math.min(...places.map((channel) => channel.start));
      const end = Math.max(...places.map((channel) => channel.start + channel.length));
      const bytes = read(start, end);
      // It is awaited only when the layer before has been unpacked.
      bytes.catch(() => undefined);
      return { start, bytes };
    };
    let next = readNext(0);
    for (const [place, layer] of layers.entries()) {
      const { start, bytes } = next!;
      const own = await bytes;
      next = readNext(place + 1);
      const channels = layer.channels.map((channel) => ({ ...channel, start: channel.start - start }));
      found.push(await readLayer(own, { ...layer, channels }, header).catch(() => null));
      giveMemory(own.buffer);
    }
    return found;
  },
  (found) =>
    found.flatMap((layer) => [layer?.picture, layer?.mask?.picture].filter((bitmap) => bitmap != null)),
);

/** Reads parts of the data that follow each other, into memory that was used before. */
function createPartReader(data: Blob) {
  const reader = data.size ? data.stream().getReader({ mode: "byob" }) : null;
  let at = 0;

  async function fill(size: number): Promise<Uint8Array<ArrayBuffer>> {
    let memory = takeMemory(size);
    let filled = 0;
    while (filled < size) {
      // The reader takes the memory away and gives it back.
      const { done, value } = await reader!.read(new Uint8Array(memory, filled, size - filled));
      if (value) memory = value.buffer;
      if (done) break;
      filled += value.length;
    }
    at += filled;
    return new Uint8Array(memory, 0, filled);
  }

  return async (start: number, end: number): Promise<Uint8Array<ArrayBuffer>> => {
    if (start > at) giveMemory((await fill(start - at)).buffer);
    return fill(Math.max(0, Math.min(end, data.size) - at));
  };
}

async function readLayer(
  bytes: Uint8Array,
  layer: StoredLayer,
  header: PhotoshopHeader,
): Promise<LayerPixels> {
  const picture = layer.edges && (await readPicture(bytes, layer, layer.edges, header));
  return { picture, mask: await readMask(bytes, layer, header) };
}

/** Longest side and largest area of a canvas of this platform */
const longestSide = 16_384;

const sizeOf = ({ left, top, right, bottom }: Edges) => ({ width: right - left, height: bottom - top });

async function readPicture(
  bytes: Uint8Array,
  { channels }: StoredLayer,
  edges: Edges,
  header: PhotoshopHeader,
): Promise<ImageBitmap | null> {
  const format = { ...header, ...sizeOf(edges) };
  const planeOf = (id: number) => {
    const channel = channels.find((each) => each.id === id);
    return channel && readPlane(partOf(bytes, channel), format, id >= 0);
  };
  const colours = await Promise.all(coloursOf(header).map(planeOf));
  if (!colours.some((plane) => plane)) return null;
  const alpha = await planeOf(-1);
  const picture = await toBitmap(colours, alpha ?? null, format);
  releasePlane(...colours, alpha);
  return picture;
}

const partOf = (bytes: Uint8Array, { start, length }: PhotoshopChannel) =>
  bytes.subarray(start, start + length);

const coloursOf = ({ colours }: PhotoshopHeader): readonly number[] =>
  ({ grey: [0], rgb: [0, 1, 2], cmyk: [0, 1, 2, 3] })[colours];

/** Without transparency: further channels are selections that somebody has kept. */
async function readComposite(bytes: Uint8Array, header: PhotoshopHeader): Promise<ImageBitmap | null> {
  const { width, height, depth, channels } = header;
  const packing = (bytes[0]! << 8) | bytes[1]!;
  const content = bytes.subarray(2);
  const size = (width * height * depth) / 8;
  if (packing > 1 || !content.length) return null;
  const colours = coloursOf(header).map((index) => {
    if (index >= channels) return null;
    if (!packing) return toBytes(content.subarray(index * size, (index + 1) * size), header, true);
    const rows = unpackRows(content, header, index, channels);
    return depth === 8 ? rows : toBytes(rows, header, true);
  });
  const picture = await toBitmap(colours, null, header);
  releasePlane(...colours);
  return picture;
}

interface Size {
  readonly width: number;
  readonly height: number;
}

/** Beyond the largest canvas pixels are left out evenly. */
const stepOf = ({ width, height }: Size): number => Math.ceil(Math.max(width, height) / longestSide);

async function toBitmap(
  colours: readonly (Plane | null | undefined)[],
  alpha: Plane | null,
  size: Size & Pick<PhotoshopHeader, "screen" | "inks">,
): Promise<ImageBitmap> {
  const step = stepOf(size);
  const width = Math.ceil(size.width / step);
  const height = Math.ceil(size.height / step);
  const pixels = new Uint32Array(takeMemory(4 * width * height), 0, width * height);
  const [first, second, third, black] = colours;
  const finish = async () => {
    if (size.screen) {
      const { applyLut } = await import("../../render/photo/colour-table.ts");
      const data = new Uint8ClampedArray(pixels.buffer, 0, 4 * pixels.length);
      applyLut({ data, width, height }, size.screen, 100);
    }
    return bitmapOf(pixels, width, height);
  };
  // Nearly all layers are of this kind, and the loop below takes three times as long.
  if (step === 1 && colours.length === 3 && first && second && third && alpha) {
    for (let at = 0; at < pixels.length; at++)
      pixels[at] = (alpha[at]! << 24) | (third[at]! << 16) | (second[at]! << 8) | first[at]!;
    return finish();
  }
  const seen = size.inks && colours.length > 3 ? createInkReader(size.inks) : null;
  const paperLeft = (plane: Plane | null | undefined, at: number) => (plane ? plane[at]! : 255);
  for (let y = 0, to = 0; y < height; y++) {
    let from = y * step * size.width;
    for (let x = 0; x < width; x++, from += step, to++) {
      if (seen) {
        const colour = seen(
          paperLeft(first, from),
          paperLeft(second, from),
          paperLeft(third, from),
          paperLeft(black, from),
        );
        pixels[to] = ((alpha ? alpha[from]! : 255) << 24) | colour;
        continue;
      }
      let red = first ? first[from]! : 0;
      let green = red;
      let blue = red;
      if (colours.length > 1) {
        green = second ? second[from]! : 0;
        blue = third ? third[from]! : 0;
      }
      if (colours.length > 3) {
        // Ink is stored as what it leaves of the paper.
        const light = black ? black[from]! / 255 : 1;
        red = Math.round(red * light);
        green = Math.round(green * light);
        blue = Math.round(blue * light);
      }
      const solid = alpha ? alpha[from]! : 255;
      pixels[to] = (solid << 24) | (blue << 16) | (green << 8) | red;
    }
  }
  return finish();
}

async function bitmapOf(pixels: Uint32Array, width: number, height: number): Promise<ImageBitmap> {
  const data = new Uint8ClampedArray(pixels.buffer as ArrayBuffer, 0, 4 * width * height);
  const bitmap = await createImageBitmap(new ImageData(data, width, height));
  giveMemory(pixels.buffer as ArrayBuffer);
  return bitmap;
}

async function readMask(
  bytes: Uint8Array,
  { channels, mask, vectorMask, reach }: StoredLayer,
  header: PhotoshopHeader,
): Promise<MaskPicture | null> {
  const channel = mask && channels.find(({ id }) => id === -2);
  const format = mask && { ...header, ...sizeOf(mask) };
  const plane =
    channel && format!.width * format!.height ? await readPlane(partOf(bytes, channel), format!) : null;
  const hasPixels = mask !== null && (plane !== null || mask.outside < 255);
  const hides = mask ? mask.outside > 127 : true;
  const picture = hasPixels ? await maskBitmap(plane, mask, hides) : null;
  releasePlane(plane);
  const sharp = picture && { ...edgesOf(mask!), picture, hides };
  const own = sharp && spread(mask!.feather > 0 ? softened(sharp, mask!.feather) : sharp, mask!, reach);
  return vectorMask ? cutByShapes(vectorMask, reach, own) : own;
}

/** With an edge that fades over so many pixels on both sides */
function softened(mask: MaskPicture, feather: number): MaskPicture {
  const room = Math.ceil(3 * feather);
  const { left, top, right, bottom, picture, hides } = mask;
  const edges = { left: left - room, top: top - room, right: right + room, bottom: bottom + room };
  const { canvas, context } = canvasOver(edges);
  context.filter = `blur(${feather}px)`;
  context.drawImage(picture, left, top, right - left, bottom - top);
  picture.close();
  return { ...edges, picture: canvas.transferToImageBitmap(), hides };
}

/** A mask that hides only in part does so beside its edges too. */
function spread(mask: MaskPicture, { density }: PixelMask, reach: Edges): MaskPicture {
  if (mask.hides || density === 1) return mask;
  const { canvas, context } = canvasOver(reach);
  const { left, top, right, bottom, picture } = mask;
  context.globalAlpha = 1 - density;
  context.fillRect(reach.left, reach.top, reach.right - reach.left, reach.bottom - reach.top);
  context.globalAlpha = 1;
  context.clearRect(left, top, right - left, bottom - top);
  context.drawImage(picture, left, top, right - left, bottom - top);
  picture.close();
  return { ...edgesOf(reach), picture: canvas.transferToImageBitmap(), hides: false };
}

/** A canvas of that part of the page, to be drawn on in pixels of the page */
function canvasOver(reach: Edges) {
  const size = sizeOf(reach);
  const scale = 1 / stepOf(size);
  const canvas = new OffscreenCanvas(Math.max(1, size.width * scale), Math.max(1, size.height * scale));
  const context = canvas.getContext("2d", { willReadFrequently: true })!;
  context.setTransform(scale, 0, 0, scale, -reach.left * scale, -reach.top * scale);
  context.fillStyle = "#ffffff";
  return { canvas, context };
}

const edgesOf = ({ left, top, right, bottom }: Edges): Edges => ({ left, top, right, bottom });

/** White whose alpha is what the mask does within its edges: hide, or show */
async function maskBitmap(plane: Plane | null, mask: PixelMask, hides: boolean): Promise<ImageBitmap> {
  const size = plane ? sizeOf(mask) : { width: 1, height: 1 };
  const step = stepOf(size);
  const [width, height] = [Math.ceil(size.width / step), Math.ceil(size.height / step)];
  const pixels = new Uint32Array(takeMemory(4 * width * height), 0, width * height);
  const alphaOf = Uint32Array.from({ length: 256 }, (_, value) => {
    const shown = 255 - mask.density * (255 - value);
    return ((Math.round(hides ? 255 - shown : shown) << 24) | 0xffffff) >>> 0;
  });
  for (let y = 0, to = 0; y < height; y++)
    for (let x = 0; x < width; x++) pixels[to++] = alphaOf[plane ? plane[(y * size.width + x) * step]! : 0]!;
  return bitmapOf(pixels, width, height);
}

const joinedBy = {
  add: "source-over",
  subtract: "destination-out",
  intersect: "destination-in",
  exclude: "xor",
} as const;

const cutting = new Set(["subtract", "intersect"]);

/** The shapes of a vector mask as pixels, and within them only what the other mask shows */
function cutByShapes(vector: VectorMask, reach: Edges, mask: MaskPicture | null): MaskPicture {
  const { canvas, context } = canvasOver(reach);
  const { width, height } = sizeOf(reach);
  const fillAll = () => context.fillRect(reach.left, reach.top, width, height);
  const [first] = vector.shapes;
  if (first ? cutting.has(first.joining) : vector.filled) fillAll();
  for (const { joining, path } of vector.shapes) {
    context.globalCompositeOperation = joinedBy[joining];
    context.fill(new Path2D(path), "evenodd");
  }
  context.globalCompositeOperation = "xor";
  if (vector.invert) fillAll();
  if (mask) {
    context.globalCompositeOperation = mask.hides ? "destination-out" : "destination-in";
    context.drawImage(mask.picture, mask.left, mask.top, mask.right - mask.left, mask.bottom - mask.top);
    mask.picture.close();
  }
  return { ...edgesOf(reach), picture: canvas.transferToImageBitmap(), hides: false };
}
