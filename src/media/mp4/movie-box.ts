import { viewOf } from "./boxes.ts";
import {
  ascii,
  column,
  joinBytes,
  u8,
  u16,
  u32,
  writeBox,
  writeDescriptor,
  writeFullBox,
  zeros,
} from "./layout.ts";

export interface VideoConfig {
  /** As the encoder was asked for it */
  readonly codec: string;
  readonly width: number;
  readonly height: number;
  /** Ticks a second */
  readonly timescale: number;
  /** Ticks a picture */
  readonly frameDuration: number;
  readonly description?: Uint8Array;
}

export interface AudioConfig {
  readonly codec: "aac" | "opus";
  /** Also the track's ticks a second */
  readonly sampleRate: number;
  readonly channels: number;
  readonly description?: Uint8Array;
}

export interface Sample {
  /** Bytes from the start of the file */
  readonly offset: number;
  readonly size: number;
  /** Ticks */
  readonly duration: number;
  readonly cts: number;
  readonly key: boolean;
}

const movieClock = 1000;
const unity = u32(65536, 0, 0, 0, 65536, 0, 0, 0, 1073741824);

/** Tables of all samples; a track without any is left out. */
export function movieBox(
  video: VideoConfig | null,
  pictures: readonly Sample[],
  audio: AudioConfig | null,
  sounds: readonly Sample[],
): Uint8Array<ArrayBuffer> {
  const tracks: Uint8Array[] = [];
  let longest = 0;
  const add = (samples: readonly Sample[], timescale: number, write: (length: TrackLength) => Uint8Array) => {
    const ticks = samples.reduce((sum, { duration }) => sum + duration, 0);
    const milliseconds = Math.round((ticks / timescale) * movieClock);
    longest = Math.max(longest, milliseconds);
    tracks.push(write({ id: tracks.length + 1, ticks, milliseconds }));
  };
  if (video && pictures.length)
    add(pictures, video.timescale, (length) => videoTrack(video, pictures, length));
  if (audio && sounds.length) add(sounds, audio.sampleRate, (length) => audioTrack(audio, sounds, length));

  const header = writeFullBox(
    "mvhd",
    0,
    0,
    u32(0, 0, movieClock, longest, 65536),
    u16(0x0100),
    zeros(10),
    unity,
    zeros(24),
    u32(tracks.length + 1),
  );
  return writeBox("moov", header, ...tracks);
}

interface TrackLength {
  readonly id: number;
  readonly ticks: number;
  readonly milliseconds: number;
}

function videoTrack(config: VideoConfig, samples: readonly Sample[], length: TrackLength): Uint8Array {
  const { width, height, timescale } = config;
  return writeBox(
    "trak",
    trackHeader(length, 0, 0, width, height),
    media(
      timescale,
      length.ticks,
      "vide",
      "Kivo video",
      writeFullBox("vmhd", 0, 1, zeros(8)),
      videoEntry(config),
      samples,
    ),
  );
}

function audioTrack(config: AudioConfig, samples: readonly Sample[], length: TrackLength): Uint8Array {
  return writeBox(
    "trak",
    trackHeader(length, 1, 0x0100, 0, 0),
    media(
      config.sampleRate,
      length.ticks,
      "soun",
      "Kivo audio",
      writeFullBox("smhd", 0, 0, zeros(4)),
      audioEntry(config, length.id),
      samples,
    ),
  );
}

function trackHeader(
  { id, milliseconds }: TrackLength,
  group: number,
  volume: number,
  width: number,
  height: number,
): Uint8Array {
  return writeFullBox(
    "tkhd",
    0,
    3,
    u32(0, 0, id, 0, milliseconds),
    zeros(8),
    u16(0, group, volume, 0),
    unity,
    u32(width * 65536, height * 65536),
  );
}

function media(
  timescale: number,
  ticks: number,
  handler: string,
  name: string,
  header: Uint8Array,
  entry: Uint8Array,
  samples: readonly Sample[],
): Uint8Array {
  const here = writeFullBox("url ", 0, 1);
  return writeBox(
    "mdia",
    writeFullBox("mdhd", 0, 0, u32(0, 0, timescale, ticks), u16(0x55c4, 0)),
    writeFullBox("hdlr", 0, 0, zeros(4), ascii(handler), zeros(12), ascii(`${name}\0`)),
    writeBox(
      "minf",
      header,
      writeBox("dinf", writeFullBox("dref", 0, 0, u32(1), here)),
      writeBox("stbl", writeFullBox("stsd", 0, 0, u32(1), entry), ...tables(samples)),
    ),
  );
}

function tables(samples: readonly Sample[]): Uint8Array[] {
  const runs: number[] = [];
  for (const { duration } of samples) {
    if (runs.at(-1) === duration) runs[runs.length - 2]++;
    else runs.push(1, duration);
  }
  const made = [writeFullBox("stts", 0, 0, u32(runs.length / 2), column(runs, 32))];
  if (samples.some(({ cts }) => cts)) {
    const shifts = samples.flatMap(({ cts }) => [1, cts]);
    made.push(writeFullBox("ctts", 1, 0, u32(samples.length), column(shifts, 32)));
  }
  if (samples.some(({ key }) => !key)) {
    const keys = samples.flatMap(({ key }, index) => (key ? [index + 1] : []));
    made.push(writeFullBox("stss", 0, 0, u32(keys.length), column(keys, 32)));
  }
  const sizes = samples.map(({ size }) => size);
  const offsets = samples.map(({ offset }) => offset);
  made.push(
    writeFullBox("stsc", 0, 0, u32(1, 1, 1, 1)),
    writeFullBox("stsz", 0, 0, u32(0, samples.length), column(sizes, 32)),
    writeFullBox("co64", 0, 0, u32(samples.length), column(offsets, 64)),
  );
  return made;
}

function videoEntry({ codec, width, height, description = zeros(0) }: VideoConfig): Uint8Array {
  const [type, config] = /^h(vc|ev)1/.test(codec)
    ? ["hvc1", "hvcC"]
    : codec.startsWith("av01")
      ? ["av01", "av1C"]
      : ["avc1", "avcC"];
  return writeBox(
    type,
    zeros(6),
    u16(1),
    zeros(16),
    u16(width, height),
    // 72 dots an inch
    u32(4718592, 4718592),
    zeros(4),
    u16(1),
    zeros(32),
    u16(0x0018, 0xffff),
    writeBox(config, description),
    writeBox("pasp", u32(1, 1)),
  );
}

function audioEntry(config: AudioConfig, id: number): Uint8Array {
  const { codec, sampleRate, channels } = config;
  return writeBox(
    codec === "aac" ? "mp4a" : "Opus",
    zeros(6),
    u16(1),
    zeros(8),
    u16(channels, 16, 0, 0),
    u32(Math.min(65535, sampleRate) * 65536),
    codec === "aac" ? aacRecord(config, id) : opusRecord(config),
  );
}

function aacRecord({ description = u8(0x11, 0x90) }: AudioConfig, id: number): Uint8Array {
  const decoder = writeDescriptor(
    4,
    u8(0x40, 0x15, 0, 0, 0),
    u32(256000, 192000),
    writeDescriptor(5, description),
  );
  return writeFullBox("esds", 0, 0, writeDescriptor(3, u16(id), u8(0), decoder, writeDescriptor(6, u8(2))));
}

/** The encoder's own header counts from the low byte, the file's from the high one. */
function opusRecord({ description, channels, sampleRate }: AudioConfig): Uint8Array {
  const header = description && viewOf(description);
  const skipped = header?.getUint16(10, true) ?? 312;
  const rate = header?.getUint32(12, true) ?? sampleRate;
  return writeBox("dOps", joinBytes([u8(0, channels), u16(skipped), u32(rate), u16(0), u8(0)]));
}
