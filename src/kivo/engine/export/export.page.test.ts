/*
 * Exports small films in a browser and checks what comes out: streams, pictures, sound and the
 * sentences about what is lacking. A made-up desktop bridge keeps written files in memory and
 * notes each begin, end and abort. cutFilm builds the project, run starts its export, and
 * numbersIn reads back which frame of the footage a picture shows, since the stripes spell its
 * number. The last two tests drive FilmSources and FilmPainter directly, where prepare has to come
 * before paint. The bridge answers from module state that beforeEach resets, so these tests can't
 * run side by side.
 */
import { beforeEach, expect, test } from "vitest";
import type { FilmName } from "../../../../tests/media/films.ts";
import { filmRecord, judge, memoryFile, served } from "../../../../tests/media/page.ts";
import { createBrowserFallback } from "../../../bridge/browser-fallback.ts";
import type { VembleDesktop } from "../../../bridge/channels.ts";
import type { MediaRecord } from "../../../bridge/records.ts";
import { VideoTrackDecoder } from "../../../media/pictures/track-decoder.ts";
import { decodeAudioTrack } from "../../../media/sound/open-sound.ts";
import { newClip } from "../../model/records/clip.ts";
import { createGrade } from "../../model/records/grade.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import { createLutStore } from "../luts/lut-store.ts";
import { probeMediaFile } from "../media/probe-media-file.ts";
import { createSoundStore } from "../media/sound-store.ts";
import type { PixelBytes } from "../pictures.ts";
import { exportProject } from "./export-project.ts";
import { FilmPainter } from "./film-painter.ts";
import { FilmSources } from "./film-sources.ts";
import { answerWithPictures, askForPictures } from "./page-pictures.ts";
import type { ExportProgress, ExportSettings } from "./settings.ts";

/** What the host was told, and the files that it wrote */
let told: string[] = [];
/**
 * Pictures of a sequence stand under their own names, a film or a WAV file under "film".
 */
let files = new Map<string, ReturnType<typeof memoryFile>>();
/** By their paths */
let there: Readonly<Record<string, MediaRecord>> = {};
/**
 * The one path that readText can read. A test changes it to make a LUT unreadable.
 */
let lut = "";
beforeEach(() => {
  told = [];
  files = new Map();
  there = {};
  lut = "/red.cube";
});

const fileNamed = (name: string) => {
  const file = files.get(name) ?? memoryFile();
  files.set(name, file);
  return file;
};
globalThis.vembleDesktop = {
  ...createBrowserFallback(),
  kivo: {
    // Answers in the order of the paths, with null for an unknown one, and gives at most 2000
    // answers a call.
    stat: async (paths) => paths.slice(0, 2000).map((path) => there[path] ?? null),
    readText: async (path) => {
      if (path !== lut) throw new Error("It isn't there any more.");
      // Size 2 takes 2 × 2 × 2 = 8 entries. All of them are red, so every colour that goes through
      // the table turns red.
      return `LUT_3D_SIZE 2\n${"1 0 0\n".repeat(8)}`;
    },
    exportBegin: async ({ suggestedName }) => {
      told.push(`begin ${suggestedName}`);
      return { id: "x", path: `/${suggestedName}` };
    },
    // A string names a file of its own; any other place is handed on to the single film.
    exportWrite: async (_id, bytes, place) =>
      typeof place === "string" ? fileNamed(place).write(bytes) : fileNamed("film").write(bytes, place),
    exportEnd: async () => {
      told.push("end");
      return "/done";
    },
    exportAbort: async () => void told.push("abort"),
  } as Partial<VembleDesktop["kivo"]> as VembleDesktop["kivo"],
};

/** The film of stripes and clicks, cut after a second to its frame 60 */
async function cutFilm(width = 384, height = 216): Promise<KivoProject> {
  const project = createProject("Cut", width, height);
  const media = (await probeMediaFile(await filmRecord("plain.mp4" satisfies FilmName)))!;
  const [picture, sound] = [project.tracks[2].id, project.tracks[3].id];
  // Each piece has its start in frames and its entry into the footage in seconds. The second
  // enters at 2 s, which is frame 60 at 30 a second, so frame 47 of the cut shows 60 + 17 = 77.
  const pieces = [
    [0, 0],
    [30, 2],
  ];
  // The clips come as picture, sound, picture, sound. Tests below pick them by that order.
  return {
    ...project,
    media: [media],
    clips: pieces.flatMap(([start, into]) =>
      (["video", "audio"] as const).map((kind) =>
        newClip(kind, kind === "video" ? picture : sound, start, 30, { media: media.id, in: into }),
      ),
    ),
  };
}

const settings: ExportSettings = {
  ...{ name: "Cut", codec: "h264", width: 384, height: 216, fps: 30, mbps: 4 },
  ...{ from: 0, to: 60, audio: true, audioKbps: 192 },
};

/**
 * Nothing keeps the controller, so this signal can't be aborted.
 */
const never = new AbortController().signal;
const run = (
  project: KivoProject,
  changes: Partial<ExportSettings> = {},
  signal = never,
  onReport: (report: ExportProgress) => void = () => {},
  luts = createLutStore(),
) => {
  const reports: ExportProgress[] = [];
  // The work is handed out without being awaited, so that a test can stop it midway or expect it
  // to fail. The reports are complete only once it has settled.
  const work = exportProject(
    project,
    { ...settings, ...changes },
    { sounds: createSoundStore(), luts },
    (report) => {
      reports.push(report);
      onReport(report);
    },
    signal,
  );
  return { reports, work };
};

/** What the stripes spell in a row of pixels */
const numberOf = (row: Uint8Array | Uint8ClampedArray, width: number): number =>
  Array.from({ length: 12 }, (_, bit) => row[4 * Math.round((width * (bit + 0.5)) / 12)] > 128).reduce(
    (sum, on, bit) => sum + (on ? 2 ** bit : 0),
    0,
  );

/** What the stripes of each picture spell, read within a part of its width and height */
async function numbersIn(url: string, times: readonly number[], top = 0, bottom = 1): Promise<number[]> {
  const decoder = (await VideoTrackDecoder.open(url))!;
  const numbers: number[] = [];
  for (const time of times) {
    const frame = (await decoder.frameAt(time))!;
    const [width, height] = [frame.displayWidth, frame.displayHeight];
    const context = new OffscreenCanvas(width, height).getContext("2d")!;
    context.drawImage(frame, 0, 0);
    // An open frame holds on to the decoder's memory, so it is closed as soon as it is drawn.
    frame.close();
    // A single row halfway between top and bottom is enough, as the stripes stand upright. For a
    // height of 384 and the part from 0 to 0.4 it is row 77.
    const { data } = context.getImageData(0, Math.round((height * (top + bottom)) / 2), width, 1);
    numbers.push(numberOf(data, width));
  }
  decoder.close();
  return numbers;
}

test("a cut film becomes a file with every frame and every click in its place", async () => {
  const { reports, work } = run(await cutFilm());
  expect(await work).toEqual({ path: "/done", lacks: [] });
  // A set keeps the order in which values first came, so this checks the order of the phases too.
  expect([...new Set(reports.map(({ phase }) => phase))]).toEqual([
    ...["Preparing", "Mixing sound", "Rendering", "Finishing", "Done"],
  ]);
  expect(reports.some(({ preview }) => preview?.startsWith("data:image/jpeg"))).toBe(true);
  const { complaints, streams } = await judge(files.get("film")!.bytes);
  expect([complaints, ...streams.map(({ codec_name }) => codec_name)]).toEqual(["", "h264", "aac"]);
  expect(streams[0]).toMatchObject({ nb_frames: "60", duration: "2.000000" });
  await served(files.get("film")!.bytes, async (url) => {
    // Both ends, and frames 29 and 30 on either side of the cut, where an error of one frame would
    // show.
    const shown = [0, 12, 29, 30, 47, 59];
    expect(
      await numbersIn(
        url,
        shown.map((frame) => frame / 30),
      ),
    ).toEqual([0, 12, 29, 60, 77, 89]);
    const { channels } = (await decodeAudioTrack(url))!;
    // The search starts half a second in, to pass over the beginning. The second piece starts at
    // sample 48,000, which is 24,000 further on. Without any click the index is -1, and that is
    // too far off as well.
    const click = channels[0].subarray(24_000).findIndex((sample) => Math.abs(sample) > 0.4);
    expect(Math.abs(click - 24_000)).toBeLessThan(48);
  });
});

test("another rate and shape keep the film's speed and form", async () => {
  // From frame 10 to 60 there are 50 frames, or 1.667 s at 30 a second, which makes 100 pictures
  // at 60 a second.
  const { work } = run(await cutFilm(), { fps: 60, width: 216, height: 384, from: 10, audio: false });
  await work;
  const { streams } = await judge(files.get("film")!.bytes);
  expect(streams).toMatchObject([{ nb_frames: "100", duration: "1.666667" }]);
  await served(files.get("film")!.bytes, async (url) => {
    // Two pictures share each frame: 0 and 1 show frame 10, picture 2 shows 11, and picture 99
    // shows frame 59, which is 89 in the footage.
    expect(await numbersIn(url, [0, 1 / 60, 2 / 60, 99 / 60])).toEqual([10, 10, 11, 89]);
    // A wide film in a tall picture is 122 rows high and starts at row 131. Row 77 lies in the bar
    // above it, where black spells 0.
    expect(await numbersIn(url, [0.5], 0, 0.4)).toEqual([0]);
  });
});

test("pictures are numbered from the range's start, and sound alone is a WAV file", async () => {
  await run(await cutFilm(), { codec: "png", from: 28, to: 31 }).work;
  expect(told).toEqual(["begin Cut", "end"]);
  expect([...files.keys()].sort()).toEqual(["Cut_000000.png", "Cut_000001.png", "Cut_000002.png"]);
  const picture = await createImageBitmap(new Blob([files.get("Cut_000002.png")!.bytes]));
  expect([picture.width, picture.height]).toEqual([384, 216]);
  await run(await cutFilm(), { codec: "wav" }).work;
  // The context is only there to decode, so a length of one sample will do.
  const sound = await new OfflineAudioContext(2, 1, 48_000).decodeAudioData(files.get("film")!.bytes.buffer);
  // The first run left two entries in told, so the third belongs to the WAV file.
  expect([told[2], sound.duration, sound.numberOfChannels]).toEqual(["begin Cut.wav", 2, 2]);
});

test("footage isn't written over, a stop leaves nothing, and what is missing is told", async () => {
  const project = await cutFilm();
  const [footage] = project.media;
  // The record at the target's path is the footage's own, which makes both the same file.
  there = { "/Cut.mp4": footage, [footage.path]: footage };
  // The footage comes after 2000 others, as many as stat answers in a call. A check that sent all
  // paths at once in this order would get no answer for it.
  const others = Array.from({ length: 2000 }, (_, at) => ({ ...footage, id: `${at}`, path: `/${at}.mp4` }));
  await expect(run({ ...project, media: [...others, footage] }).work).rejects.toThrow(
    "The film plays “plain.mp4”",
  );
  there = {};
  const stop = new AbortController();
  // Stops at the first report of rendering, when the file has been begun already.
  const stopped = run(project, {}, stop.signal, ({ phase }) => {
    if (phase === "Rendering") stop.abort();
  });
  expect(await stopped.work).toBe(null);
  // The refused export and the stopped one each began a file and gave it up.
  expect(told).toEqual(["begin Cut.mp4", "abort", "begin Cut.mp4", "abort"]);
  // This counts on a browser that has no encoder for HEVC.
  await expect(run(project, { codec: "hevc" }).work).rejects.toThrow("This computer can't encode HEVC");
  // Its sound is told, though another file of the same name can be heard.
  const gone = { ...footage, id: "gone", path: "/gone/plain.mp4" };
  // Places 0 and 1 are the picture and the sound of the first piece. The range from 25 to 35
  // reaches into both pieces, so half of it can still be read.
  const clips = project.clips.map((clip, place) => (place < 2 ? { ...clip, media: gone.id } : clip));
  const lost = { ...project, media: [footage, gone], clips };
  expect((await run(lost, { from: 25, to: 35 }).work)?.lacks).toEqual([
    "The sound of “plain.mp4” can't be read, so it is missing.",
    "“plain.mp4” can't be read, so its picture is missing.",
  ]);
});

test("grades bring the colours of the LUTs that the viewer shows, and one that can't be read is told", async () => {
  const project = await cutFilm();
  const graded = (path: string) => {
    const [node] = createGrade().nodes;
    // This lut hides the module's variable of the same name, which holds a path.
    const lut = { name: path.slice(1), path, size: 2, strength: 1 };
    return { nodes: [{ ...node, lut }], output: node.id };
  };
  // By the place of the clip: the first picture is graded red, its sound not at all, and the
  // second picture gets a LUT that can't be read.
  const grades = [graded("/red.cube"), null, graded("/gone.cube")];
  const clips = project.clips.map((clip, place) => ({
    ...clip,
    ...(grades[place] && { grade: grades[place] }),
  }));
  const luts = createLutStore();
  await luts.load(lut);
  // From here on the red LUT can't be read from its path either, so its colours have to come from
  // the store that was loaded before.
  lut = "/elsewhere.cube";
  const changes = { codec: "png", from: 1, to: 2 } as const;
  const done = await run({ ...project, clips }, changes, never, undefined, luts).work;
  // Only frame 1 is exported, yet the LUT of the clip that starts at frame 30 is told as well.
  expect(done?.lacks).toEqual(["The LUT “gone.cube” can't be read, so its colours are missing."]);
  const context = new OffscreenCanvas(384, 216).getContext("2d")!;
  context.drawImage(await createImageBitmap(new Blob([files.get("Cut_000000.png")!.bytes])), 0, 0);
  const [red, green, blue] = context.getImageData(16, 100, 1, 1).data;
  expect([red > 240, green < 15, blue < 15]).toEqual([true, true, true]);
});

test("what no decoder reads is taken from a player, picture by picture", async () => {
  const project = await cutFilm();
  // One port answers as the page, the other asks on behalf of the sources.
  const { port1, port2 } = new MessageChannel();
  const stop = answerWithPictures(port1);
  const sources = new FilmSources(project, new Map(), askForPictures(port2));
  const painter = new FilmPainter(project, sources, 384, 216);
  const { VideoDecoder } = globalThis;
  // The project was probed before this, so only the reading of pictures has to do without a
  // decoder.
  Object.assign(globalThis, { VideoDecoder: undefined });
  try {
    const numbers: number[] = [];
    for (const frame of [0, 13, 14, 31]) {
      await sources.prepare(frame);
      const picture = (await painter.paint(frame)) as PixelBytes;
      // Skips 100 rows of 384 pixels with 4 bytes each; numberOf then reads the row that follows.
      numbers.push(numberOf(picture.data.subarray(384 * 4 * 100), 384));
    }
    // The names are spread into the list, so a single one in missing would make it too long.
    expect([numbers, ...sources.slow, ...sources.missing]).toEqual([[0, 13, 14, 61], "plain.mp4"]);
  } finally {
    // The global is shared with the tests that follow, so it is put back even after a failure.
    Object.assign(globalThis, { VideoDecoder });
    sources.dispose();
    painter.dispose();
    stop();
  }
});

test("frames look the same whichever way they take through the graphics card", async () => {
  const film = await cutFilm();
  // Over black it changes nothing, but takes several passes.
  const project: KivoProject = { ...film, clips: film.clips.map((clip) => ({ ...clip, blend: "screen" })) };
  const nobody = { still: async () => null, played: async () => null };
  const sources = new FilmSources(project, new Map(), nobody);
  const painter = new FilmPainter(project, sources, 384, 216);
  const rows = { memory: "", card: "" };
  for (const way of ["memory", "card"] as const) {
    // Both must agree, as the sources decide what the painter is given. The way is part of a
    // picture's version, so preparing frame 13 again doesn't reuse the bytes of the first round.
    sources.way = painter.way = way;
    await sources.prepare(13);
    const picture = await painter.paint(13);
    expect("data" in picture).toBe(way === "memory");
    const context = new OffscreenCanvas(384, 216).getContext("2d")!;
    if ("data" in picture)
      context.putImageData(new ImageData(new Uint8ClampedArray(picture.data), 384, 216), 0, 0);
    else context.drawImage(picture, 0, 0);
    const { data } = context.getImageData(0, 100, 384, 1);
    // Reads the middle of each stripe, at pixel 32 × bit + 16. Dividing by 8 keeps small
    // differences between the ways from counting.
    rows[way] = Array.from({ length: 12 }, (_, bit) => Math.round(data[bit * 128 + 64] / 8)).join();
  }
  expect(rows.card).toBe(rows.memory);
  // 13 is 1 + 4 + 8, so the first, third and fourth stripes are bright and the second and fifth
  // are dark.
  expect(rows.card).toMatch(/^3\d,0,3\d,3\d,0/);
  // The way is still "card", so paint checks the card before it asks for any picture. It throws at
  // once instead of giving a rejected promise, and frame 14 needs no prepare.
  painter.compositor.context.gl.getExtension("WEBGL_lose_context")!.loseContext();
  expect(() => painter.paint(14)).toThrow("The graphics card was taken away while the film was rendered.");
  painter.dispose();
  sources.dispose();
});
