import { type BlendRanges, readBlendRanges } from "./blend-ranges.ts";
import { ByteReader } from "./byte-reader.ts";
import { listIn, numberIn, readSettings, recordIn, type Settings } from "./descriptor.ts";
import { blockLength, type PhotoshopHeader } from "./header.ts";
import { readVectorMask, type VectorMask } from "./vector-mask.ts";

/** Pixels of the document, edges without the last row and column */
export interface Edges {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

export interface PhotoshopChannel {
  /** 0 to 3: colours; -1: how solid; -2: the mask; -3: the mask without the vector mask in it */
  readonly id: number;
  /** Bytes from the beginning of the file, and how many */
  readonly start: number;
  readonly length: number;
}

export interface PixelMask extends Edges {
  /** What it is outside its edges, 0..255 */
  readonly outside: number;
  readonly disabled: boolean;
  /** It was drawn from the vector mask. */
  readonly isDrawn: boolean;
  /** 0..1: how much it hides */
  readonly density: number;
  /** Pixels */
  readonly feather: number;
}

/** "SoCo", "GdFl" or "PtFl": a colour, a gradient or a pattern */
export interface StoredFill {
  readonly key: string;
  readonly settings: Settings | null;
}

export interface PhotoshopRecord extends Edges {
  readonly name: string;
  readonly channels: readonly PhotoshopChannel[];
  readonly blend: string;
  /** 0..1 */
  readonly opacity: number;
  readonly fillOpacity: number;
  /** Blend-if */
  readonly ranges: BlendRanges;
  readonly clipped: boolean;
  readonly hidden: boolean;
  readonly divider: "open" | "closed" | "end" | null;
  readonly mask: PixelMask | null;
  readonly vectorMask: VectorMask | null;
  /** Of fill layers and shapes */
  readonly fill: StoredFill | null;
  /** The page behind a group that is an artboard */
  readonly artboard: (Edges & { readonly background: Settings | null }) | null;
  /** The name of the adjustment that this layer is */
  readonly adjustment: string | null;
  readonly effects: readonly string[];
  readonly isText: boolean;
}

export function readRecord(reader: ByteReader, header: PhotoshopHeader): PhotoshopRecord {
  const edges = readEdges(reader);
  const channels = Array.from({ length: reader.u16() }, () => ({
    id: reader.i16(),
    start: 0,
    length: header.big ? reader.u64() : reader.u32(),
  }));
  reader.skip(4);
  const blend = reader.text(4);
  const opacity = reader.u8() / 255;
  const clipped = reader.u8() === 1;
  const flags = reader.u8();
  reader.skip(1);
  const extra = new ByteReader(reader.take(reader.u32()));
  const mask = readMask(new ByteReader(extra.take(extra.u32())));
  const ranges = readBlendRanges(extra.take(extra.u32()), header);
  const name = extra.pascal(4);
  const blocks = readBlocks(extra, header.big);
  const block = (...keys: string[]): ByteReader | null => {
    const found = keys.map((key) => blocks.get(key)).find((bytes) => bytes);
    return found ? new ByteReader(found) : null;
  };
  const divider = block("lsct", "lsdk");
  const kind = divider?.u32() ?? 0;
  const groupBlend = divider && divider.bytes.length >= 12 ? divider.text(8).slice(4) : null;
  return {
    ...edges,
    name: block("luni")?.unicode() || name,
    channels,
    blend: groupBlend ?? blend,
    opacity,
    ranges,
    fillOpacity: (block("iOpa")?.u8() ?? 255) / 255,
    clipped,
    hidden: (flags & 2) !== 0,
    divider: ([null, "open", "closed", "end"] as const)[kind] ?? null,
    mask,
    vectorMask: attempt(() => readVectorMask(block("vmsk", "vsms"), header)),
    fill: readFill(block),
    artboard: attempt(() => readArtboard(block("artb", "artd", "abdd"))),
    adjustment: Object.entries(adjustments).find(([key]) => blocks.has(key))?.[1] ?? null,
    effects: attempt(() => readEffects(block("lmfx", "lfx2"))) ?? [],
    isText: blocks.has("TySh") || blocks.has("tySh"),
  };
}

/** What can't be read of a layer leaves the rest of it alone. */
function attempt<Result>(read: () => Result): Result | null {
  try {
    return read();
  } catch {
    return null;
  }
}

/** Newer shapes have theirs beside their outline. */
function readFill(block: (key: string) => ByteReader | null): StoredFill | null {
  const plain = ["SoCo", "GdFl", "PtFl"].find((key) => block(key));
  const reader = block(plain ?? "vscg");
  if (!reader) return null;
  const key = plain ?? reader.text(4);
  return { key, settings: attempt(() => readSettings(reader)) };
}

const white: Settings = { Rd: 255, Grn: 255, Bl: 255 };
const black: Settings = { Rd: 0, Grn: 0, Bl: 0 };

function readArtboard(reader: ByteReader | null): PhotoshopRecord["artboard"] {
  const settings = reader && readSettings(reader);
  const place = recordIn(settings, "artboardRect");
  if (!place) return null;
  const [left, top, right, bottom] = ["Left", "Top", "Rght", "Btom"].map((name) => numberIn(place, name));
  const background = [null, white, black, null][numberIn(settings, "artboardBackgroundType", 1)];
  const own = background === undefined ? recordIn(settings, "Clr") : background;
  return { left: left!, top: top!, right: right!, bottom: bottom!, background: own };
}

const readEdges = (reader: ByteReader): Edges => {
  const [top, left, bottom, right] = [reader.i32(), reader.i32(), reader.i32(), reader.i32()];
  return { left, top, right: Math.max(left, right), bottom: Math.max(top, bottom) };
};

function readMask(reader: ByteReader): PixelMask | null {
  if (reader.bytes.length < 18) return null;
  const edges = readEdges(reader);
  const outside = reader.u8();
  const flags = reader.u8();
  if (reader.bytes.length >= 36) reader.skip(18);
  const mask = { ...edges, outside, disabled: (flags & 2) !== 0, isDrawn: (flags & 8) !== 0 };
  const [hasDensity, hasFeather] = flags & 16 ? flagsOf(reader.u8()) : [];
  const density = hasDensity ? reader.u8() / 255 : 1;
  return { ...mask, density, feather: hasFeather ? reader.f64() : 0 };
}

const flagsOf = (value: number): readonly boolean[] => [1, 2, 4, 8].map((bit) => (value & bit) !== 0);

function readBlocks(reader: ByteReader, big: boolean): ReadonlyMap<string, Uint8Array> {
  const blocks = new Map<string, Uint8Array>();
  const { bytes } = reader;
  while (reader.at + 12 <= bytes.length) {
    // Some programs fill up to a whole word between blocks.
    while (bytes[reader.at] === 0 && reader.at + 12 < bytes.length) reader.skip(1);
    const signature = reader.text(4);
    if (signature !== "8BIM" && signature !== "8B64") break;
    const key = reader.text(4);
    const length = blockLength(reader, key, big);
    if (reader.at + length > bytes.length) break;
    blocks.set(key, reader.take(length));
  }
  return blocks;
}

const adjustments: Readonly<Record<string, string>> = {
  brit: "Brightness/Contrast",
  CgEd: "Brightness/Contrast",
  levl: "Levels",
  curv: "Curves",
  expA: "Exposure",
  vibA: "Vibrance",
  "hue ": "Hue/Saturation",
  hue2: "Hue/Saturation",
  blnc: "Color Balance",
  blwh: "Black & White",
  phfl: "Photo Filter",
  mixr: "Channel Mixer",
  clrL: "Color Lookup",
  nvrt: "Invert",
  post: "Posterize",
  thrs: "Threshold",
  grdm: "Gradient Map",
  selc: "Selective Color",
};

const effectNames: Readonly<Record<string, string>> = {
  DrSh: "drop shadow",
  dropShadowMulti: "drop shadow",
  IrSh: "inner shadow",
  innerShadowMulti: "inner shadow",
  OrGl: "outer glow",
  IrGl: "inner glow",
  ebbl: "bevel",
  ChFX: "satin",
  SoFi: "colour overlay",
  solidFillMulti: "colour overlay",
  GrFl: "gradient overlay",
  gradientFillMulti: "gradient overlay",
  patternFill: "pattern overlay",
  FrFX: "stroke",
  frameFXMulti: "stroke",
};

/** The names of the effects that are switched on */
function readEffects(reader: ByteReader | null): readonly string[] {
  if (!reader) return [];
  reader.skip(4);
  const settings = readSettings(reader);
  if (settings.masterFXSwitch === false) return [];
  const isOn = (key: string) =>
    recordIn(settings, key)?.enab === true || listIn(settings, key).some(({ enab }) => enab === true);
  return [
    ...new Set(
      Object.keys(effectNames)
        .filter(isOn)
        .map((key) => effectNames[key]!),
    ),
  ];
}
