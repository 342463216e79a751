import { type Box, contentOf, findBox, getUint64, viewOf } from "./boxes.ts";

/** Where each sample of a track lies in the file, and when it is shown */
export interface SampleTables {
  readonly count: number;
  /** Bytes from the start of the file */
  readonly offsets: Float64Array;
  readonly sizes: Uint32Array;
  /** Ticks of the track, before any edit list */
  readonly showTimes: Float64Array;
  /** 1 for samples that can be decoded without others */
  readonly key: Uint8Array<ArrayBuffer>;
  /** Samples aren't shown in the order of their decoding */
  readonly reordered: boolean;
}

/** A day of sound. What isn't compressed may count each moment as a sample: such tracks are read by other means. */
const mostSamples = 2 ** 22;

/** Null when a table is missing or can't be true. */
export function readSampleTables(bytes: Uint8Array, table: Box): SampleTables | null {
  const box = (...types: string[]) => {
    const found = types.map((type) => findBox(bytes, table, type)).find((each) => each);
    return found && { type: found.type, view: viewOf(contentOf(bytes, found)) };
  };
  const times = box("stts");
  const sizeTable = box("stsz", "stz2");
  const chunks = box("stsc");
  const chunkOffsets = box("stco", "co64");
  if (!times || !sizeTable || !chunks || !chunkOffsets) return null;

  const sizes = sizeTable.type === "stsz" ? readSizes(sizeTable.view) : readShortSizes(sizeTable.view);
  if (!sizes?.length) return null;
  const offsets = new Float64Array(sizes.length);
  const count = placeSamples(offsets, sizes, chunks.view, chunkOffsets.view, chunkOffsets.type === "co64");
  if (!count) return null;

  const showTimes = readDecodeTimes(times.view, count);
  const shifts = box("ctts");
  if (shifts) shiftTimes(showTimes, shifts.view);
  return {
    count,
    offsets: offsets.subarray(0, count),
    sizes: sizes.subarray(0, count),
    showTimes,
    key: readKeys(box("stss")?.view, count),
    reordered: shifts !== undefined,
  };
}

function readSizes(view: DataView): Uint32Array | null {
  const common = view.getUint32(4);
  const count = view.getUint32(8);
  if (count > mostSamples) return null;
  if (common) return new Uint32Array(count).fill(common);
  if (12 + count * 4 > view.byteLength) return null;
  const sizes = new Uint32Array(count);
  for (let index = 0; index < count; index++) sizes[index] = view.getUint32(12 + index * 4);
  return sizes;
}

function readShortSizes(view: DataView): Uint32Array | null {
  const bits = view.getUint8(7);
  const count = view.getUint32(8);
  if (![4, 8, 16].includes(bits) || 12 + Math.ceil((count * bits) / 8) > view.byteLength) return null;
  const sizes = new Uint32Array(count);
  for (let index = 0; index < count; index++) {
    if (bits === 16) sizes[index] = view.getUint16(12 + index * 2);
    else if (bits === 8) sizes[index] = view.getUint8(12 + index);
    else sizes[index] = (view.getUint8(12 + (index >> 1)) >> (index & 1 ? 0 : 4)) & 15;
  }
  return sizes;
}

/** Entries that a table announces and has room for */
const entriesOf = (view: DataView, size: number, from = 8): number =>
  Math.min(view.getUint32(from - 4), Math.floor((view.byteLength - from) / size));

/** Samples lie back to back in chunks. Answers how many have their place. */
function placeSamples(
  offsets: Float64Array,
  sizes: Uint32Array,
  runs: DataView,
  chunks: DataView,
  large: boolean,
): number {
  const runCount = entriesOf(runs, 12);
  const chunkCount = entriesOf(chunks, large ? 8 : 4);
  let sample = 0;
  let chunk = 0;
  for (let run = 0; run < runCount && sample < sizes.length; run++) {
    const perChunk = runs.getUint32(8 + run * 12 + 4);
    const next = run + 1 < runCount ? runs.getUint32(8 + (run + 1) * 12) - 1 : chunkCount;
    chunk = Math.max(chunk, runs.getUint32(8 + run * 12) - 1);
    for (; chunk < Math.min(next, chunkCount) && sample < sizes.length; chunk++) {
      let offset = large ? getUint64(chunks, 8 + chunk * 8) : chunks.getUint32(8 + chunk * 4);
      for (let each = 0; each < perChunk && sample < sizes.length; each++) {
        offsets[sample] = offset;
        offset += sizes[sample++];
      }
    }
  }
  return sample;
}

function readDecodeTimes(view: DataView, count: number): Float64Array {
  const times = new Float64Array(count);
  const runs = entriesOf(view, 8);
  let sample = 0;
  let time = 0;
  let step = 0;
  for (let run = 0; run < runs && sample < count; run++) {
    const last = Math.min(count, sample + view.getUint32(8 + run * 8));
    step = view.getUint32(8 + run * 8 + 4);
    for (; sample < last; time += step) times[sample++] = time;
  }
  for (; sample < count; time += step) times[sample++] = time;
  return times;
}

/** From when each sample is decoded to when it is shown */
function shiftTimes(times: Float64Array, view: DataView): void {
  const runs = entriesOf(view, 8);
  let sample = 0;
  for (let run = 0; run < runs && sample < times.length; run++) {
    const last = Math.min(times.length, sample + view.getUint32(8 + run * 8));
    const shift = view.getInt32(8 + run * 8 + 4);
    while (sample < last) times[sample++] += shift;
  }
}

function readKeys(view: DataView | undefined, count: number): Uint8Array<ArrayBuffer> {
  if (!view) return new Uint8Array(count).fill(1);
  const key = new Uint8Array(count);
  const entries = entriesOf(view, 4);
  for (let entry = 0; entry < entries; entry++) {
    const number = view.getUint32(8 + entry * 4);
    if (number >= 1 && number <= count) key[number - 1] = 1;
  }
  return key;
}
