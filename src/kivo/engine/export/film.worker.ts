/*
 * Makes one export per request in a worker: a WAV file, numbered PNG pictures or an encoded film.
 * For pictures, paintAhead joins FilmSources, which fetches them, to FilmPainter, which draws
 * them, and the writer pulls each one through next. Bytes leave by one port and progress by
 * another, while the answer lists what was lacking. Where a graphics card draws, a short trial
 * first settles which way the pictures take.
 */
import { createAllowance } from "../../../base/queue.ts";
import { answerRequests } from "../../../base/worker-pool.ts";
import { writeThrough } from "../../../media/film/export-file.ts";
import { writeFilm } from "../../../media/film/write-film.ts";
import type { PcmAudio } from "../../../media/sound/pcm.ts";
import { waitForFonts } from "../../../render/text/fonts/faces.ts";
import { startText } from "../../../render/text/start.ts";
import { encodePicture } from "../../../store/encode-picture.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { LutTable } from "../pictures.ts";
import { shownWords } from "../rasters/text/title-layout.ts";
import { wavHead, wavSamples } from "../sound/tools/wav.ts";
import { FilmPainter, imageOf, type PaintedPicture } from "./film-painter.ts";
import { FilmSources, type PictureWay } from "./film-sources.ts";
import { askForPictures } from "./page-pictures.ts";
import { paintAhead } from "./paint-ahead.ts";
import { createReporter } from "./reporter.ts";
import { type ExportSettings, frameOfPicture, pictureCount } from "./settings.ts";

/**
 * The ports have to be transferred with the message, as they can't be cloned.
 */
export interface FilmTask {
  readonly project: KivoProject;
  readonly settings: ExportSettings;
  /**
   * Must be there for "wav", with at least one channel. Otherwise null means a film without sound.
   */
  readonly sound: PcmAudio | null;
  readonly luts: ReadonlyMap<string, LutTable>;
  /** Whether a graphics card draws; undefined where nobody has asked it yet */
  readonly hasCard: boolean | undefined;
  /** To the file */
  readonly writes: MessagePort;
  /** Gets the progress */
  readonly reports: MessagePort;
  /** Gives pictures that only the page can read */
  readonly pictures: MessagePort;
}

/**
 * Started once, when the worker loads; each task with pictures waits for it.
 */
const ready = startText();

/** Answers with what the film lacks, a sentence each. */
answerRequests<FilmTask, readonly string[]>(async (task) => {
  const { project, settings, sound } = task;
  const write = writeThrough(task.writes);
  const tell = createReporter(task.reports, pictureCount(settings, project));
  if (settings.codec === "wav") {
    const { sampleRate, channels } = sound!;
    // The head is written first and takes its length from the first channel. The samples follow in
    // order, as no place is given.
    await write(wavHead(sampleRate, channels.length, channels[0].length));
    for await (const piece of stretchesOf(sound!, tell.heard)) await write(wavSamples(piece.channels));
    return [];
  }
  await ready;
  const fonts = await waitForFonts(fontsOf(project));
  const sources = new FilmSources(project, task.luts, askForPictures(task.pictures));
  const { width, height } = settings;
  const painter = new FilmPainter(project, sources, width, height, task.hasCard);
  const count = pictureCount(settings, project);
  // Serves the trials as well, which therefore don't count as progress.
  const paint = <Result>(pictures: number, use: (next: () => Promise<PaintedPicture>) => Promise<Result>) =>
    paintAhead(sources, painter, pictures, (index) => frameOfPicture(index, settings, project), use);
  const paintAndTell = <Result>(use: (next: () => Promise<PaintedPicture>) => Promise<Result>) =>
    paint(count, (next) => {
      let done = 0;
      return use(async () => {
        const picture = await next();
        await tell.rendered(++done, picture, sources.slow);
        return picture;
      });
    });
  try {
    await sources.load();
    let isMute = false;
    if (settings.codec === "png") await paintAndTell((next) => writePictures(settings, count, next, write));
    else {
      // The codec is repeated because its type is narrowed here, while the spread alone would
      // still allow "png" and "wav".
      const film = { ...settings, codec: settings.codec, count };
      if (painter.hasCard)
        sources.way = painter.way = await quickerWay(async (way) => {
          // Sources and painter have to change together. The winner is set again afterwards, since
          // the last trial is always "memory".
          sources.way = painter.way = way;
          const few = Math.min(count, triedPictures);
          await paint(few, (picture) => writeFilm({ ...film, count: few, picture }, nowhere));
        });
      // The generator does nothing until writeFilm asks for its first piece.
      const heard = sound && { kbps: settings.audioKbps, stretches: stretchesOf(sound, tell.heard) };
      const made = await paintAndTell((picture) =>
        writeFilm({ ...film, picture, ...(heard && { sound: heard }) }, write),
      );
      isMute = sound !== null && !made.sound;
    }
    return [
      ...[...sources.missing].map((name) => `“${name}” can't be read, so its picture is missing.`),
      ...fonts.map((font) => `The font “${font}” isn't on this computer, so another one stands in for it.`),
      ...(isMute ? ["This computer can't encode sound, so the film is silent."] : []),
    ];
  } finally {
    // Runs after a failure too, so that frames and decoders still held are closed.
    sources.dispose();
    painter.dispose();
  }
});

/**
 * Pictures in each of the three trials; a shorter film uses all that it has.
 */
const triedPictures = 10;
const nowhere = async () => undefined;

/** Makes the beginning of the film in both ways. */
async function quickerWay(make: (way: PictureWay) => Promise<void>): Promise<PictureWay> {
  try {
    // The very first pictures wait for files and programs.
    await make("card");
    // With 400 ms for the card and 300 ms for memory, memory wins. A tie goes to the card.
    const started = performance.now();
    await make("card");
    const half = performance.now();
    await make("memory");
    return performance.now() - half < half - started ? "memory" : "card";
  } catch {
    // Some encoders take no pictures from the card.
    return "memory";
  }
}

/**
 * Disabled clips are left out, so their fonts are neither awaited nor told.
 */
const fontsOf = ({ clips }: KivoProject) =>
  clips.flatMap(({ text, enabled }) =>
    text && enabled
      ? [
          {
            fontFamily: text.font,
            fontWeight: text.weight,
            ...(text.italic && { fontStyle: "italic" as const }),
            text: shownWords(text),
          },
        ]
      : [],
  );

/** Seconds of sound that are encoded between two reports */
const stretch = 10;

/**
 * Gives views into the samples, not copies. At 48,000 a second, 25 s give pieces of 10, 10 and 5
 * s, told as 0, 0.4 and 0.8. Empty sound gives none.
 */
async function* stretchesOf({ sampleRate, channels }: PcmAudio, heard: (share: number) => void) {
  const { length } = channels[0];
  for (let start = 0; start < length; start += stretch * sampleRate) {
    heard(start / length);
    yield { sampleRate, channels: channels.map((all) => all.subarray(start, start + stretch * sampleRate)) };
  }
}

/** Bytes of pictures that are packed side by side */
const mostPacked = 2 ** 28;

/** "name_000000.png" and so on */
async function writePictures(
  { name }: ExportSettings,
  count: number,
  next: () => Promise<PaintedPicture>,
  write: (bytes: Uint8Array, place: string) => Promise<void>,
): Promise<void> {
  const allowance = createAllowance(mostPacked);
  const written: Promise<void>[] = [];
  let failure: unknown;
  for (let index = 0; index < count; index++) {
    const picture = await next();
    // The bitmap is a copy of its own. The painter writes over its memory while earlier pictures
    // are still being packed.
    const bitmap = await createImageBitmap(imageOf(picture));
    // A picture of 1920 × 1080 weighs 16,588,800, so about 16 fit into mostPacked.
    const weight = picture.width * picture.height * 8;
    const place = `${name}_${String(index).padStart(6, "0")}.png`;
    // A failure is kept instead of thrown, since nobody awaits this promise yet. The loop throws
    // the first one after a later picture.
    const writing = encodePicture(bitmap)
      .then(async (blob) => write(new Uint8Array(await blob.arrayBuffer()), place))
      .catch((error) => {
        failure ??= error;
      });
    written.push(allowance.hold(weight, writing));
    await allowance.room(weight);
    if (failure) throw failure;
  }
  await Promise.all(written);
  // The last pictures may fail after the loop's own check.
  if (failure) throw failure;
}
