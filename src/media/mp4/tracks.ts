import { createPassingMap } from "../../base/passing-map.ts";
import { RangeReader } from "../bytes/range-reader.ts";
import { type Box, contentOf, findBox, getUint64, listBoxes, typeAt, viewOf } from "./boxes.ts";
import { firstEntry, readAudioEntry, readVideoEntry, type SampleEntry } from "./sample-entry.ts";
import { readSampleTables } from "./sample-tables.ts";

export interface Mp4Track extends SampleEntry {
  readonly kind: "video" | "audio";
  /** Ticks a second */
  readonly timescale: number;
  readonly count: number;
  /** Bytes from the start of the file */
  readonly offsets: Float64Array;
  readonly sizes: Uint32Array;
  /** Seconds on the file's own clock: below 0 lies what is decoded and never shown or heard. */
  readonly pts: Float64Array;
  readonly key: Uint8Array<ArrayBuffer>;
  /** Sample numbers in the order of their pts; absent when that is their order in the file */
  readonly order?: Uint32Array;
  readonly duration: number;
  /** Pictures a second; 0 for sound and for a single picture */
  readonly fps: number;
  /** Degrees by which a picture is turned clockwise to stand upright: 0, 90, 180 or 270 */
  readonly rotation: number;
}

export interface Mp4Info {
  readonly duration: number;
  readonly video?: Mp4Track;
  readonly audio?: Mp4Track;
}

const largestMovieBox = 2 ** 28;

/** Files whose media lie in fragments aren't read here: they give null, as broken ones do. */
export async function readMp4Tracks(url: string): Promise<Mp4Info | null> {
  try {
    const reader = new RangeReader(url);
    const movie = (await reader.init()) && (await fetchMovie(reader));
    return movie ? parseMovie(movie) : null;
  } catch {
    return null;
  }
}

async function fetchMovie(reader: RangeReader): Promise<Uint8Array | null> {
  for (let offset = 0; reader.size - offset >= 8; ) {
    const head = await reader.exact(offset, 16);
    const type = typeAt(head, 4);
    if (!/^[\x20-\x7e]{4}$/.test(type)) return null;
    let size = viewOf(head).getUint32(0);
    if (size === 1) size = head.length < 16 ? 0 : getUint64(viewOf(head), 8);
    else if (size === 0) size = reader.size - offset;
    if (size < 8) return null;
    if (type === "moov") return size > largestMovieBox ? null : reader.exact(offset, size);
    offset += size;
  }
  return null;
}

/** Takes the whole movie box, header included. */
function parseMovie(bytes: Uint8Array): Mp4Info | null {
  const boxes = listBoxes(bytes, 8, bytes.length);
  if (boxes.some(({ type }) => type === "mvex")) return null;
  const header = boxes.find(({ type }) => type === "mvhd");
  const clock = header ? timescaleOf(bytes, header) : 0;
  const tracks = boxes.filter(({ type }) => type === "trak").map((box) => parseTrack(bytes, box, clock));
  const video = tracks.find((track) => track?.kind === "video") ?? undefined;
  const audio = tracks.find((track) => track?.kind === "audio") ?? undefined;
  if (!video && !audio) return null;
  return { duration: Math.max(video?.duration ?? 0, audio?.duration ?? 0), video, audio };
}

function timescaleOf(bytes: Uint8Array, header: Box): number {
  const view = viewOf(contentOf(bytes, header));
  return view.getUint32(view.getUint8(0) === 1 ? 20 : 12);
}

function parseTrack(bytes: Uint8Array, track: Box, movieClock: number): Mp4Track | null {
  const media = findBox(bytes, track, "mdia");
  const handler = media && findBox(bytes, media, "hdlr");
  const header = media && findBox(bytes, media, "mdhd");
  if (!media || !handler || !header) return null;
  const type = typeAt(contentOf(bytes, handler), 8);
  if (type !== "vide" && type !== "soun") return null;
  const kind = type === "vide" ? "video" : "audio";

  const timescale = timescaleOf(bytes, header);
  const table = findBox(bytes, findBox(bytes, media, "minf") ?? media, "stbl");
  const entry = table && firstEntry(bytes, table);
  if (!timescale || !table || !entry) return null;
  const coding = kind === "video" ? readVideoEntry(bytes, entry) : readAudioEntry(bytes, entry, timescale);
  const samples = coding && readSampleTables(bytes, table);
  if (!samples) return null;

  const { count, reordered } = samples;
  const edit = readEditList(bytes, track);
  const start = edit?.start ?? (reordered ? smallest(samples.showTimes) : 0);
  const delay = edit && movieClock ? edit.delay / movieClock : 0;
  const pts = toSeconds(samples.showTimes, start, timescale, delay);
  const order = orderOf(pts);
  const last = largest(pts);
  // A film that was cut without being written anew still holds what comes before its start, at times below zero.
  const step = count > 1 ? (last - pts[order ? order[0] : 0]) / (count - 1) : 0;
  return {
    ...coding,
    kind,
    timescale,
    count,
    offsets: samples.offsets,
    sizes: samples.sizes,
    pts,
    key: samples.key,
    order,
    duration: last + step,
    fps: kind === "video" && step > 0 ? Math.round(1000 / step) / 1000 : 0,
    rotation: kind === "video" ? readRotation(bytes, track) : 0,
  };
}

/** Where the track begins: ticks of its own to leave out, and ticks of the movie to wait before. */
function readEditList(bytes: Uint8Array, track: Box): { start: number; delay: number } | null {
  const edits = findBox(bytes, track, "edts");
  const list = edits && findBox(bytes, edits, "elst");
  if (!list) return null;
  const view = viewOf(contentOf(bytes, list));
  const large = view.getUint8(0) === 1;
  const size = large ? 20 : 12;
  const count = Math.min(view.getUint32(4), Math.floor((view.byteLength - 8) / size));
  let delay = 0;
  for (let entry = 0; entry < count; entry++) {
    const at = 8 + entry * size;
    const start = large ? Number(view.getBigInt64(at + 8)) : view.getInt32(at + 4);
    if (start !== -1) return { start, delay };
    delay += large ? getUint64(view, at) : view.getUint32(at);
  }
  return null;
}

/** Phones hold the camera's picture as it lies on the chip, and say how to turn it. */
function readRotation(bytes: Uint8Array, track: Box): number {
  const header = findBox(bytes, track, "tkhd");
  if (!header) return 0;
  const view = viewOf(contentOf(bytes, header));
  const matrix = view.getUint8(0) === 1 ? 52 : 40;
  if (view.byteLength < matrix + 8) return 0;
  const turn = Math.atan2(view.getInt32(matrix + 4), view.getInt32(matrix)) / (Math.PI / 2);
  return ((Math.round(turn) + 4) % 4) * 90;
}

/** In place: tables of long films are so large that fresh memory costs more than the reckoning. */
function toSeconds(ticks: Float64Array, start: number, timescale: number, delay: number): Float64Array {
  for (let index = 0; index < ticks.length; index++)
    ticks[index] = (ticks[index] - start) / timescale + delay;
  return ticks;
}

function smallest(values: Float64Array): number {
  let found = Number.POSITIVE_INFINITY;
  for (const value of values) if (value < found) found = value;
  return found;
}

function largest(values: Float64Array): number {
  let found = Number.NEGATIVE_INFINITY;
  for (const value of values) if (value > found) found = value;
  return found;
}

/** Samples that are shown out of order lie close to their place: shifting them there is far quicker than sorting. */
function orderOf(pts: Float64Array): Uint32Array | undefined {
  let inOrder = 1;
  while (inOrder < pts.length && pts[inOrder - 1] <= pts[inOrder]) inOrder++;
  if (inOrder >= pts.length) return undefined;
  const order = new Uint32Array(pts.length);
  let moved = 0;
  for (let index = 1; index < order.length; index++) {
    const time = pts[index];
    let place = index;
    for (; place > 0 && pts[order[place - 1]] > time; place--) order[place] = order[place - 1];
    order[place] = index;
    moved += index - place;
    if (moved > order.length * 32)
      return order.map((_, at) => at).sort((one, other) => pts[one] - pts[other]);
  }
  return order;
}

/** Tables of a long film hold some megabytes. */
const probes = createPassingMap<Promise<Mp4Info | null>>(32, 600_000);

/** The same, read once for each address: one that changes with the file's content */
export function probeMp4(url: string): Promise<Mp4Info | null> {
  const known = probes.get(url);
  if (known) return known;
  const found = readMp4Tracks(url);
  probes.set(url, found);
  return found;
}

/** The place in the order of showing of the last sample at or before a time; 0 when the time lies before all. */
function placeAt({ pts, order, count }: Mp4Track, seconds: number): number {
  let low = 0;
  let high = count - 1;
  while (low < high) {
    const middle = (low + high + 1) >> 1;
    if (pts[order ? order[middle] : middle] <= seconds + 0.0001) low = middle;
    else high = middle - 1;
  }
  return low;
}

/** When the picture after this one shows, in seconds */
export function showsUntil(track: Mp4Track, sample: number): number {
  const next = placeAt(track, track.pts[sample]) + 1;
  return next < track.count ? track.pts[track.order ? track.order[next] : next] : track.duration;
}

/** The number of the sample shown at a time */
export function sampleAt(track: Mp4Track, seconds: number): number {
  const place = placeAt(track, seconds);
  return track.order ? track.order[place] : place;
}
