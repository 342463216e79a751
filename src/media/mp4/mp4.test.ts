import { afterEach, expect, test, vi } from "vitest";
import { mp4CodecString } from "./codec-string.ts";
import { joinBytes, u8, u16, u32, u64, writeBox, writeFullBox, zeros } from "./layout.ts";
import { Mp4Muxer } from "./muxer.ts";
import { readEsdsConfig } from "./sample-entry.ts";
import { readMp4Tracks, sampleAt } from "./tracks.ts";

afterEach(() => vi.unstubAllGlobals());

/** Reads a file as the host would hand it out; also tells which bytes were asked for. */
async function read(file: Uint8Array<ArrayBuffer>, size = file.length) {
  const asked: string[] = [];
  vi.stubGlobal("fetch", async (_url: string, { headers }: { headers?: { range: string } }) => {
    if (!headers) return new Response(null, { headers: { "content-length": String(size) } });
    asked.push(headers.range);
    const [start, end] = headers.range.slice(6).split("-").map(Number);
    return new Response(file.slice(start, end + 1), { status: 206 });
  });
  return { info: await readMp4Tracks("film"), asked };
}

const avc = { codec: "avc1.640028", width: 1920, height: 1080, timescale: 30000, frameDuration: 1001 };
const aac = { codec: "aac", sampleRate: 48000, channels: 2 } as const;

async function write(
  fill: (muxer: Mp4Muxer) => void,
  video = true,
  audio = true,
): Promise<Uint8Array<ArrayBuffer>> {
  let file: Uint8Array<ArrayBuffer> = new Uint8Array();
  const muxer = new Mp4Muxer(
    async (bytes, position = file.length) => {
      const longer = new Uint8Array(Math.max(file.length, position + bytes.length));
      longer.set(file);
      longer.set(bytes, position);
      file = longer;
    },
    video ? avc : null,
    audio ? aac : null,
  );
  void muxer.start();
  fill(muxer);
  await muxer.finish();
  return file;
}

test("each sample that was written is found again, with its time and place", async () => {
  const sound = Uint8Array.of(7, 7, 7);
  const file = await write((muxer) => {
    muxer.setVideoDescription(Uint8Array.of(1, 0x64, 0, 0x28));
    muxer.setVideoDescription(Uint8Array.of(9));
    for (let index = 0; index < 3; index++) void muxer.addAudio(sound, 1024);
    const shifts = [1001, 3003, 0, 0];
    for (let index = 0; index < 300; index++)
      void muxer.addVideo(new Uint8Array(index + 1).fill(index), index % 60 === 0, shifts[index % 4], 1001);
  });
  const data = 3 * 3 + (300 * 301) / 2;
  expect(new DataView(file.buffer).getBigUint64(40)).toBe(BigInt(16 + data));

  const { info, asked } = await read(file);
  const video = info!.video!;
  expect(asked).toEqual([
    "bytes=0-15",
    "bytes=32-47",
    `bytes=${48 + data}-${48 + data + 15}`,
    expect.any(String),
  ]);
  expect(video).toMatchObject({
    codec: "avc1.640028",
    width: 1920,
    height: 1080,
    count: 300,
    fps: 29.97,
    rotation: 0,
  });
  expect([...video.key].flatMap((key, index) => (key ? [index] : []))).toEqual([0, 60, 120, 180, 240]);
  for (const index of [0, 17, 299]) {
    const found = file.subarray(video.offsets[index], video.offsets[index] + video.sizes[index]);
    expect(found).toEqual(new Uint8Array(index + 1).fill(index));
  }
  // Decoded as 0, 1, 2, 3 and shown as 0, 2, 3, 1
  expect([0, 1, 2, 3].map((frame) => sampleAt(video, (frame * 1001) / 30000))).toEqual([0, 2, 3, 1]);
  expect(info!.audio).toMatchObject({ codec: "mp4a.40.2", sampleRate: 48000, channels: 2, count: 3 });
  expect(info!.audio!.offsets[1]).toBe(51);
});

test("tables say only what differs", async () => {
  const file = await write((muxer) => {
    for (let index = 0; index < 10; index++) void muxer.addVideo(u8(index), true, 0, 1001);
  });
  const text = Buffer.from(file).toString("latin1");
  expect(["stts", "ctts", "stss", "soun"].map((name) => text.includes(name))).toEqual([
    true,
    false,
    false,
    false,
  ]);
  const view = new DataView(file.buffer);
  const numbers = (type: string, skipped: number, count: number) =>
    Array.from({ length: count }, (_, index) => view.getUint32(text.indexOf(type) + 4 + skipped + index * 4));
  expect(numbers("stts", 4, 3)).toEqual([1, 10, 1001]);
  expect(numbers("mvhd", 12, 2)).toEqual([1000, 334]);
  expect(numbers("mdhd", 12, 2)).toEqual([30000, 10010]);
});

test("sound alone is the first track, and without the encoder's record it is plain stereo", async () => {
  const file = await write((muxer) => void muxer.addAudio(u8(1), 1024), false);
  const { info } = await read(file);
  expect(info!.video).toBeUndefined();
  expect(info!.audio!.description).toEqual(u8(0x11, 0x90));
  expect(new DataView(file.buffer).getUint32(Buffer.from(file).indexOf("tkhd") + 4 + 12)).toBe(1);
});

/** A film of four pictures shown 1001 ticks after they are decoded, with what a case adds or replaces */
function film({
  edits,
  sizes,
  handler = "vide",
  matrix = [0x10000, 0, 0, 0, 0x10000],
}: {
  edits?: Uint8Array;
  sizes?: Uint8Array<ArrayBuffer>;
  handler?: string;
  matrix?: number[];
} = {}) {
  const entry = writeBox("avc1", zeros(24), u16(640, 360), zeros(50), writeBox("avcC", u8(1, 0x42, 0, 0x1e)));
  const movie = writeBox(
    "moov",
    writeFullBox("mvhd", 0, 0, u32(0, 0, 600, 0)),
    writeBox(
      "trak",
      writeFullBox("tkhd", 0, 3, zeros(36), u32(...matrix, 0, 0, 0, 0x40000000, 0, 0)),
      edits ?? zeros(0),
      writeBox(
        "mdia",
        writeFullBox("mdhd", 0, 0, u32(0, 0, 30000, 4004)),
        writeFullBox("hdlr", 0, 0, zeros(4), Buffer.from(handler), zeros(13)),
        writeBox(
          "minf",
          writeBox(
            "stbl",
            writeFullBox("stsd", 0, 0, u32(1), entry),
            writeFullBox("stts", 0, 0, u32(1, 4, 1001)),
            writeFullBox("ctts", 0, 0, u32(1, 4, 1001)),
            sizes ?? writeFullBox("stsz", 0, 0, u32(5, 4)),
            writeFullBox("stsc", 0, 0, u32(2, 1, 1, 1, 2, 3, 1)),
            writeFullBox("stco", 0, 0, u32(2, 100, 200)),
          ),
        ),
      ),
    ),
  );
  return joinBytes([writeBox("ftyp", zeros(8)), movie]);
}
const edit = (version: number, ...entries: Uint8Array[]) =>
  writeBox("edts", writeFullBox("elst", version, 0, u32(entries.length), ...entries));

test.each([
  ["no edit list: the first picture shown is the start", undefined, 0],
  ["one that begins later in the track", edit(0, u32(4004, 2002, 65536)), -1001 / 30000],
  [
    "an empty stretch first, which the track waits for",
    edit(0, u32(300, -1, 65536), u32(0, 1001, 65536)),
    0.5,
  ],
  ["the same in large numbers", edit(1, u64(300), u32(-1, -1, 65536), u64(0, 1001), u32(65536)), 0.5],
])("%s", async (_name, edits, first) => {
  const { info } = await read(film({ edits }));
  expect(info!.video!.pts[0]).toBeCloseTo(first, 9);
  expect(info!.video!.duration).toBeCloseTo(first + 4004 / 30000, 9);
  expect(info!.video!.fps).toBe(29.97);
  expect([...info!.video!.offsets]).toEqual([100, 200, 205, 210]);
});

test("phone clips tell how they were held, and short sizes are read", async () => {
  const upright = await read(film({ matrix: [0, 0x10000, 0, -0x10000, 0] }));
  expect(upright.info!.video!.rotation).toBe(90);
  const sizes = writeFullBox("stz2", 0, 0, u32(4, 4), u8(0x5a, 0x12));
  expect([...(await read(film({ sizes }))).info!.video!.sizes]).toEqual([5, 10, 1, 2]);
});

test("what is no film gives nothing, without reading on", async () => {
  const broken = film({ sizes: writeFullBox("stsz", 0, 0, u32(0, 1_000_000)) });
  const cases: [Uint8Array<ArrayBuffer>, number?][] = [
    [joinBytes([u32(16), u8(0x89, 0x50, 0x4e, 0x47), zeros(8)])],
    [joinBytes([u32(300 * 2 ** 20), Buffer.from("moov"), zeros(8)]), 2 ** 30],
    [film({ handler: "text" })],
    [broken],
    [film().slice(0, 300)],
  ];
  for (const [file, size] of cases) expect((await read(file, size)).info).toBe(null);
  expect((await read(cases[0][0])).asked).toHaveLength(1);
});

test("codecs are named as the platform's decoders know them", () => {
  const hevc = [1, 1, 0x60, 0, 0, 0, 0xb0, 0, 0, 0, 0, 0, 93];
  const cases: [string, number[] | undefined, string][] = [
    ["avc1", [1, 0x64, 0, 0x28], "avc1.640028"],
    ["hvc1", hevc, "hvc1.1.6.L93.B0"],
    ["av01", [0x81, 0x08, 0x0c], "av01.0.08M.08"],
    ["av01", [0x81, 0x2d, 0xe0], "av01.1.13H.12"],
    ["vp09", [1, 0, 0, 0, 0, 31, 0x80], "vp09.00.31.08"],
    ["mp4a", [0x11, 0x90], "mp4a.40.2"],
    ["mp4a", undefined, "mp4a.40.2"],
    ["Opus", undefined, "opus"],
  ];
  for (const [type, config, name] of cases) expect(mp4CodecString(type, config && u8(...config))).toBe(name);
  const nested = u8(0, 0, 0, 0, 3, 0x80, 0x80, 25, 0, 1, 0, 4, 17, ...zeros(13), 5, 2, 0x12, 0x10);
  expect(readEsdsConfig(nested)).toEqual(u8(0x12, 0x10));
});
