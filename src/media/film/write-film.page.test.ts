import { expect, test } from "vitest";
import { judge, memoryFile, served } from "../../../tests/media/page.ts";
import { VideoTrackDecoder } from "../pictures/track-decoder.ts";
import { decodeAudioTrack } from "../sound/open-sound.ts";
import type { FilmCodec } from "./encoder-config.ts";
import { type Film, timeBase, writeFilm } from "./write-film.ts";

const orange = [230, 120, 40];

/** An orange film, in which each picture has its number as grey in the upper half, and a click in the middle of each second */
function film(codec: FilmCodec, changes: Partial<Film> = {}): Film {
  const [width, height] = [640, 360];
  const data = new Uint8Array(width * height * 4);
  return {
    ...{ codec, width, height, fps: 30, mbps: 4, count: 75 },
    picture(index) {
      for (let at = 0; at < data.length; at += 4) {
        const colour = at < data.length / 4 ? [index * 3, index * 3, index * 3] : orange;
        data.set(colour, at);
      }
      return { data, width, height };
    },
    sound: {
      kbps: 192,
      stretches: (async function* () {
        for (let second = 0; second < 2.5; second += 0.5) {
          const left = new Float32Array(24_000);
          if (!Number.isInteger(second)) left.fill(0.8, 0, 150);
          yield { sampleRate: 48_000, channels: [left, left] };
        }
      })(),
    },
    ...changes,
  };
}

async function make(made: Film, signal?: AbortSignal): Promise<Uint8Array<ArrayBuffer>> {
  const file = memoryFile();
  await writeFilm(made, file.write, signal);
  return file.bytes;
}

test.each(["h264", "av1"] as const)(
  "a film in %s plays elsewhere, and is read back picture by picture",
  async (codec) => {
    const file = await make(film(codec));
    const { complaints, streams, colour } = await judge(file);
    expect(complaints).toBe("");
    expect(streams.map((stream) => stream.codec_name)).toEqual([codec, "aac"]);
    expect(streams[0]).toMatchObject({ nb_frames: "75", start_time: "0.000000", duration: "2.500000" });
    expect(Number(streams[1].start_time)).toBe(0);
    for (const [index, value] of orange.entries()) expect(Math.abs(colour[index] - value)).toBeLessThan(8);

    await served(file, async (url) => {
      const decoder = (await VideoTrackDecoder.open(url))!;
      for (const index of [0, 50, 74, 61]) {
        const frame = (await decoder.frameAt(index / 30))!;
        const context = new OffscreenCanvas(640, 360).getContext("2d")!;
        context.drawImage(frame, 0, 0);
        frame.close();
        const [grey, middle] = [20, 300].map((y) => context.getImageData(320, y, 1, 1).data);
        expect(Math.abs(grey[0] - index * 3)).toBeLessThan(3);
        for (const [channel, value] of orange.entries())
          expect(Math.abs(middle[channel] - value)).toBeLessThan(8);
      }
      const sound = (await decodeAudioTrack(url))!;
      for (const second of [0.5, 1.5]) {
        const from = Math.round((second - 0.4) * 48_000);
        const heard = sound.channels[0].subarray(from).findIndex((sample) => Math.abs(sample) > 0.4);
        expect(Math.abs(from + heard - second * 48_000)).toBeLessThan(24);
      }
    });
  },
);

test("rates of television keep their exact time", () => {
  const rates = [23.976, 24, 25, 29.97, 59.94, 60].map((fps) => Object.values(timeBase(fps)));
  expect(rates).toEqual([
    ...[
      [24000, 1001],
      [24000, 1000],
      [25000, 1000],
      [30000, 1001],
      [60000, 1001],
    ],
    [60000, 1000],
  ]);
});

test("what can't be made, a full disk and a stop end the film with their reason", async () => {
  await expect(make(film("hevc"))).rejects.toThrow("This computer can't encode HEVC at 640 × 360. Try H.264");
  const full = writeFilm(film("h264"), () => Promise.reject(new Error("The disk is full.")));
  await expect(full).rejects.toThrow("The disk is full.");
  const stop = new AbortController();
  let asked = 0;
  const { picture } = film("h264");
  const stopped = film("h264", {
    sound: undefined,
    picture(index, seconds) {
      asked = index;
      if (index === 5) stop.abort();
      return picture(index, seconds);
    },
  });
  await expect(make(stopped, stop.signal)).rejects.toThrow();
  expect(asked).toBe(5);
});
