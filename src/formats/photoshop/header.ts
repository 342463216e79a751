import type { Lut } from "../../render/photo/colour-table.ts";
import type { ByteReader } from "./byte-reader.ts";
import type { InkColours } from "./ink-reader.ts";

export interface PhotoshopHeader {
  /** A PSB: lengths of 8 bytes in many places */
  readonly big: boolean;
  readonly width: number;
  readonly height: number;
  readonly channels: number;
  /** Bits */
  readonly depth: 8 | 16 | 32;
  readonly colours: "grey" | "rgb" | "cmyk";
  /** How its colours look on a screen, where they aren't a screen's own */
  readonly screen?: Lut;
  /** The same of its inks; without it they are taken as plain as they can be. */
  readonly inks?: InkColours;
}

const colourModes: Readonly<Record<number, PhotoshopHeader["colours"]>> = {
  1: "grey",
  3: "rgb",
  4: "cmyk",
  8: "grey",
};

const mostPixels = 400_000_000;
export const headerBytes = 26;

export const damagedDocument = () => new Error("That Photoshop document is damaged.");

export function readHeader(reader: ByteReader): PhotoshopHeader {
  if (reader.bytes.length < headerBytes || reader.text(4) !== "8BPS")
    throw new Error("That isn't a Photoshop document.");
  const big = reader.u16() === 2;
  reader.skip(6);
  const channels = reader.u16();
  const height = reader.u32();
  const width = reader.u32();
  const depth = reader.u16();
  const colours = colourModes[reader.u16()];
  if (!colours)
    throw new Error(
      "Vemble opens RGB, greyscale and CMYK Photoshop files. Convert indexed, Lab or multichannel files to RGB first.",
    );
  if (width * height > mostPixels) throw new Error("That document is too large to open.");
  if (!width || !height || (depth !== 8 && depth !== 16 && depth !== 32)) throw damagedDocument();
  return { big, width, height, channels, depth, colours };
}

/** Blocks behind the layers whose lengths have 8 bytes in a PSB */
const longBlocks = new Set([
  "LMsk",
  "Lr16",
  "Lr32",
  "Layr",
  "Mt16",
  "Mt32",
  "Mtrn",
  "Alph",
  "FMsk",
  "lnk2",
  "FEid",
  "FXid",
  "PxSD",
]);

export const blockLength = (reader: ByteReader, key: string, big: boolean): number =>
  big && longBlocks.has(key) ? reader.u64() : reader.u32();
