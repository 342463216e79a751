import { BeyondData, ByteReader } from "./byte-reader.ts";
import { blockLength, damagedDocument, headerBytes, type PhotoshopHeader, readHeader } from "./header.ts";
import { inkColours } from "./ink-colours.ts";
import { type PhotoshopRecord, readRecord } from "./read-record.ts";
import { readResources } from "./resources.ts";
import { screenColours } from "./screen-colours.ts";

export interface PhotoshopFile {
  readonly header: PhotoshopHeader;
  /** Pixels an inch, when it says so */
  readonly resolution?: number | undefined;
  /** The lowest first; where a group ends stands below its layers, the group itself above them. */
  readonly records: readonly PhotoshopRecord[];
  /** Bytes to where the flattened picture begins */
  readonly composite: number;
}

/** Bytes: what counts here stands before the long texts. */
const mostResources = 2 ** 22;

type ReaderAt = (start: number, size: number) => Promise<ByteReader>;

/** Bytes that are read in one go: in most files all that is asked for lies there, and each further piece takes a while. */
const beginning = 2 ** 18;

async function openReader(file: Blob): Promise<ReaderAt> {
  const first = new Uint8Array(await file.slice(0, beginning).arrayBuffer());
  return async (start, size) => {
    const end = Math.min(start + size, file.size);
    return new ByteReader(
      end <= first.length
        ? first.subarray(start, end)
        : new Uint8Array(await file.slice(start, end).arrayBuffer()),
    );
  };
}

/** What the file holds and where; no pixel is read. */
export async function readStructure(file: Blob): Promise<PhotoshopFile> {
  const readerAt = await openReader(file);
  let header = readHeader(await readerAt(0, headerBytes));
  const lengthAt = async (place: number, long = false): Promise<{ start: number; end: number }> => {
    const reader = await readerAt(place, 8);
    const length = long ? reader.u64() : reader.u32();
    const start = place + (long ? 8 : 4);
    return { start, end: start + length };
  };
  try {
    const palette = await lengthAt(headerBytes);
    const resources = await lengthAt(palette.end);
    const { resolution, profile } = readResources(
      await readerAt(resources.start, Math.min(resources.end - resources.start, mostResources)),
    );
    // Of 32 bits are amounts of light, whatever the profile says.
    const screen = profile && header.colours === "rgb" && header.depth < 32 && (await screenColours(profile));
    if (screen) header = { ...header, screen };
    const inks = profile && header.colours === "cmyk" && (await inkColours(profile));
    if (inks) header = { ...header, inks };
    const section = await lengthAt(resources.end, header.big);
    if (section.end === section.start) return { header, resolution, records: [], composite: section.end };
    const layers = await lengthAt(section.start, header.big);
    const records = await readRecords(readerAt, layers, header, file.size);
    if (records.length) return { header, resolution, records, composite: section.end };
    const deep = await findBlock(readerAt, layers.end, section.end, header.big);
    return {
      header,
      resolution,
      records: deep ? await readRecords(readerAt, deep, header, file.size) : [],
      composite: section.end,
    };
  } catch (error) {
    throw error instanceof BeyondData ? damagedDocument() : error;
  }
}

interface Stretch {
  readonly start: number;
  readonly end: number;
}

const firstWindow = 2 ** 17;

/** The records stand before all pixels, and nobody tells how long they are: as much is read as they turn out to need. */
async function readRecords(
  readerAt: ReaderAt,
  { start, end }: Stretch,
  header: PhotoshopHeader,
  fileSize: number,
): Promise<readonly PhotoshopRecord[]> {
  for (let size = Math.min(end - start, firstWindow); ; size = Math.min(end - start, 8 * size)) {
    const reader = await readerAt(start, size);
    try {
      return recordsIn(reader, start, header);
    } catch (error) {
      if (!(error instanceof BeyondData) || size >= end - start || start + size >= fileSize) throw error;
    }
  }
}

function recordsIn(reader: ByteReader, start: number, header: PhotoshopHeader): readonly PhotoshopRecord[] {
  if (!reader.bytes.length) return [];
  // A negative count tells that the flattened picture is transparent.
  const count = Math.abs(reader.i16());
  const records = Array.from({ length: count }, () => readRecord(reader, header));
  let place = start + reader.at;
  return records.map((record) => ({
    ...record,
    channels: record.channels.map((channel) => {
      const placed = { ...channel, start: place };
      place += channel.length;
      return placed;
    }),
  }));
}

const layerBlocks = new Set(["Lr16", "Lr32", "Layr"]);

/** Documents of 16 and 32 bits keep their layers in a block behind the place for others. */
async function findBlock(
  readerAt: (start: number, size: number) => Promise<ByteReader>,
  from: number,
  end: number,
  big: boolean,
): Promise<Stretch | null> {
  if (from + 4 > end) return null;
  let place = from + 4 + (await readerAt(from, 4)).u32();
  while (place + 12 <= end) {
    const reader = await readerAt(place, 16);
    const signature = reader.text(4);
    if (signature !== "8BIM" && signature !== "8B64") return null;
    const key = reader.text(4);
    const length = blockLength(reader, key, big);
    const start = place + reader.at;
    if (layerBlocks.has(key) && length) return { start, end: start + length };
    place = start + Math.ceil(length / 4) * 4;
  }
  return null;
}
