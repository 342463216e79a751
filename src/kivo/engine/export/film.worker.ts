import { createAllowance } from "../../../base/queue.ts";
import { answerRequests } from "../../../base/worker-pool.ts";
import { writeThrough } from "../../../media/film/export-file.ts";
import { writeFilm } from "../../../media/film/write-film.ts";
import type { PcmAudio } from "../../../media/sound/pcm.ts";
import { waitForFonts } from "../../../render/text/fonts/faces.ts";
import { startText } from "../../../render/text/start.ts";
import type { KivoProject } from "../../model/records/project.ts";
import type { LutTable, PixelBytes } from "../pictures.ts";
import { encodeWav } from "../sound/tools/wav.ts";
import { FilmPainter } from "./film-painter.ts";
import { FilmSources } from "./film-sources.ts";
import { askForPictures } from "./page-pictures.ts";
import { createReporter } from "./reporter.ts";
import { type ExportSettings, frameOfPicture, pictureCount } from "./settings.ts";

export interface FilmTask {
  readonly project: KivoProject;
  readonly settings: ExportSettings;
  readonly sound: PcmAudio | null;
  readonly luts: ReadonlyMap<string, LutTable>;
  /** To the file */
  readonly writes: MessagePort;
  /** Gets the progress */
  readonly reports: MessagePort;
  /** Gives pictures that only the page can read */
  readonly pictures: MessagePort;
}

const ready = startText();

/** Answers with what the film lacks, a sentence each. */
answerRequests<FilmTask, readonly string[]>(async (task) => {
  const { project, settings, sound } = task;
  const write = writeThrough(task.writes);
  const tell = createReporter(task.reports, pictureCount(settings, project));
  if (settings.codec === "wav") {
    await write(encodeWav(sound!));
    return [];
  }
  await ready;
  const fonts = await waitForFonts(fontsOf(project));
  const sources = new FilmSources(project, task.luts, askForPictures(task.pictures), "pixels");
  const painter = new FilmPainter(project, sources, settings.width, settings.height);
  try {
    await sources.load();
    const paint = async (index: number): Promise<PixelBytes> => {
      const frame = frameOfPicture(index, settings, project);
      await sources.prepare(frame);
      const picture = painter.paint(frame);
      await tell.rendered(index + 1, picture, sources.slow);
      return picture;
    };
    let mute = false;
    if (settings.codec === "png")
      await writePictures(settings, pictureCount(settings, project), paint, write);
    else {
      const made = await writeFilm(
        {
          ...settings,
          codec: settings.codec,
          count: pictureCount(settings, project),
          picture: paint,
          ...(sound && { sound: { kbps: settings.audioKbps, stretches: stretchesOf(sound, tell.heard) } }),
        },
        write,
      );
      mute = sound !== null && !made.sound;
    }
    return [
      ...[...sources.missing].map((name) => `“${name}” can't be read, so its picture is missing.`),
      ...fonts.map((font) => `The font “${font}” isn't on this computer, so another one stands in for it.`),
      ...(mute ? ["This computer can't encode sound, so the film is silent."] : []),
    ];
  } finally {
    sources.dispose();
    painter.dispose();
  }
});

const fontsOf = ({ clips }: KivoProject) =>
  clips.flatMap(({ text, enabled }) =>
    text && enabled
      ? [
          {
            fontFamily: text.font,
            fontWeight: text.weight,
            ...(text.italic && { fontStyle: "italic" as const }),
            text: text.upper ? text.text.toUpperCase() : text.text,
          },
        ]
      : [],
  );

/** Seconds of sound that are encoded between two reports */
const stretch = 10;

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
  paint: (index: number) => Promise<PixelBytes>,
  write: (bytes: Uint8Array, place: string) => Promise<void>,
): Promise<void> {
  const allowance = createAllowance(mostPacked);
  const written: Promise<void>[] = [];
  for (let index = 0; index < count; index++) {
    const { data, width, height } = await paint(index);
    const canvas = new OffscreenCanvas(width, height);
    const pixels = new ImageData(new Uint8ClampedArray(data.buffer as ArrayBuffer), width, height);
    canvas.getContext("2d", { willReadFrequently: true })!.putImageData(pixels, 0, 0);
    const place = `${name}_${String(index).padStart(6, "0")}.png`;
    const writing = canvas
      .convertToBlob({ type: "image/png" })
      .then(async (blob) => write(new Uint8Array(await blob.arrayBuffer()), place));
    written.push(allowance.hold(data.length * 2, writing));
    await allowance.room(data.length * 2);
  }
  await Promise.all(written);
}
