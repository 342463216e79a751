import { execFile } from "node:child_process";
import { randomUUID } from "node:crypto";
import { mkdir, readFile, rename, rm, stat, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { promisify } from "node:util";

const run = promisify(execFile);

/** Twelve stripes, black or white, that spell the number of the frame: its lowest bit stands at the left. */
const stripes = "geq=lum='235*mod(floor(N/pow(2,floor(X*12/W))),2)':cb=128:cr=128";
/** A click of three milliseconds at each full second */
const click = "0.8*lt(mod(t,1),0.003)";

const picture = (seconds: number, { rate = "30", size = "384x216", filter = stripes } = {}) => [
  "-f",
  "lavfi",
  "-i",
  `color=black:size=${size}:rate=${rate}:duration=${seconds},format=yuv420p,${filter}`,
];
const sound = (seconds: number, channels = [click, click], layout = "stereo") => [
  "-f",
  "lavfi",
  "-i",
  `aevalsrc='${channels.join("|")}':c=${layout}:s=48000:d=${seconds}`,
];
const h264 = ["-c:v", "libx264", "-preset", "ultrafast", "-bf", "3", "-g", "30"];
const aac = ["-c:a", "aac", "-b:a", "128k"];
const lost = ["-bsf:a", "noise=drop='between(pts*tb,1.2,1.7)'"];

/** Films for tests, made by `ffmpeg` when first asked for */
const films = {
  "plain.mp4": [...picture(3), ...sound(3), ...h264, ...aac],
  // Its key pictures are followed by some that also need those before.
  "open.mp4": [...picture(3), ...h264, "-x264-params", "open-gop=1"],
  "ntsc.mp4": [...picture(3, { rate: "30000/1001" }), ...h264],
  "upright.mp4": [...picture(1), ...h264],
  "uneven.mp4": [
    ...picture(3, { filter: `${stripes},select='not(mod(n\\,7)*mod(n\\,5))'` }),
    "-vsync",
    "vfr",
    ...h264,
  ],
  "fragments.mp4": [...picture(3), ...sound(3), ...h264, ...aac, "-movflags", "frag_keyframe+empty_moov"],
  "film.mkv": [...picture(3), ...sound(3), ...h264, ...aac],
  // Half a second of their sound got lost.
  "lost.mp4": [...picture(3), ...sound(3), ...h264, ...aac, ...lost],
  "lost.mkv": [...picture(3), ...sound(3), ...h264, ...aac, ...lost],
  "mp3.mp4": [...sound(3), "-c:a", "libmp3lame"],
  "opus.mp4": [...sound(3), "-c:a", "libopus"],
  // Its tables count each moment of the sound, as those of many cameras do: more than we read ourselves.
  "plain-sound.mov": [
    ...[...picture(1), "-f", "lavfi", "-i", "anullsrc=r=192000:cl=mono:d=23"],
    ...[...h264, "-c:a", "pcm_u8"],
  ],
  // A page of a talk, and the next one for its last two seconds
  "pages.mkv": [
    ...picture(3, { filter: `${stripes},select='not(mod(n\\,30))*lt(n\\,60)'` }),
    ...sound(3),
    ...["-vsync", "vfr", ...h264, ...aac],
  ],
  // A recording to a pipe never learns its length.
  "recording.webm": [
    ...picture(3),
    ...sound(3),
    "-c:v",
    "libvpx",
    "-deadline",
    "realtime",
    "-cpu-used",
    "8",
    "-g",
    "30",
    "-b:v",
    "1M",
    "-c:a",
    "libopus",
    "-live",
    "1",
  ],
  // Its lowest quarter is transparent.
  "overlay.webm": [
    ...picture(3, { filter: `format=yuva420p,${stripes}:a='255*lt(Y,162)'` }),
    ...["-c:v", "libvpx-vp9", "-deadline", "realtime", "-cpu-used", "8", "-g", "30"],
  ],
  "film.hevc.mp4": [...picture(1), "-c:v", "libx265", "-tag:v", "hvc1"],
  "red.mp4": [...picture(1, { filter: "geq=lum=82:cb=90:cr=240" }), ...h264],
  "mono.m4a": [...sound(3, [click], "mono"), ...aac],
  // The click is in the centre alone.
  "around.m4a": [...sound(3, ["0", "0", click, "0", "0", "0"], "5.1"), ...aac],
  "tone.m4a": [...sound(12, ["0.5*sin(440*2*PI*t)", "0.5*sin(330*2*PI*t)"]), ...aac],
  "tone.opus": [...sound(12, ["0.5*sin(440*2*PI*t)", "0.5*sin(330*2*PI*t)"]), "-c:a", "libopus"],
  "tone.webm": [...sound(12, ["0.5*sin(440*2*PI*t)", "0.5*sin(330*2*PI*t)"]), "-c:a", "libopus"],
  "click.mp3": [...sound(3), "-c:a", "libmp3lame"],
  "click.wav": [...sound(3)],
  "click.aiff": [...sound(3)],
  "click.caf": [...sound(3), "-c:a", "pcm_s24le"],
  // For speeds
  "ten-minutes.m4a": [...sound(600, ["0.5*sin(440*2*PI*t)*sin(t)", "0.5*sin(330*2*PI*t)"]), ...aac],
  "hour.m4a": [...["-f", "lavfi", "-i", "sine=frequency=440:sample_rate=44100:duration=3600"], ...aac],
  "hd.mp4": [...["-f", "lavfi", "-i", "testsrc2=size=1920x1080:rate=30:duration=10"], ...h264, "-b:v", "8M"],
  // As cameras write them: a picture that needs no others every two seconds
  "camera.mp4": [
    ...["-f", "lavfi", "-i", "testsrc2=size=1920x1080:rate=30:duration=20"],
    ...["-c:v", "libx264", "-preset", "ultrafast", "-bf", "2", "-g", "60", "-b:v", "8M"],
  ],
  // So large that a decoder works on many pictures at once
  "large.mp4": [...["-f", "lavfi", "-i", "testsrc2=size=3840x2160:rate=30:duration=3"], ...h264, "-g", "60"],
} satisfies Record<string, readonly string[]>;

export type FilmName = keyof typeof films;

const folder = join(import.meta.dirname, "../../.build/films");

/** Several tests may ask for a film at a time. */
const making = new Map<FilmName, Promise<string>>();

/** Where the film lies */
export function makeFilm(name: FilmName): Promise<string> {
  const known = making.get(name);
  if (known !== undefined) return known;
  const made = make(name);
  making.set(name, made);
  return made;
}

async function make(name: FilmName): Promise<string> {
  const path = join(folder, name);
  if (await stat(path).catch(() => null)) return path;
  await mkdir(folder, { recursive: true });
  const draft = join(folder, `${process.pid}-${name}`);
  await run("ffmpeg", ["-v", "error", "-y", ...films[name], draft]);
  if (name === "upright.mp4") await turn(draft);
  await rename(draft, path);
  return path;
}

/** Writes into the track's header that the camera was held upright. */
async function turn(path: string): Promise<void> {
  const file = await readFile(path);
  const matrix = file.indexOf("tkhd") + 4 + 40;
  for (const [index, value] of [0, 0x10000, 0, -0x10000, 0].entries())
    file.writeInt32BE(value, matrix + index * 4);
  await writeFile(path, file);
}

/** A PNG of what `ffmpeg` shows at a time */
export async function frameOf(name: FilmName, seconds: number): Promise<Buffer> {
  const seek = ["-v", "error", "-i", await makeFilm(name), "-ss", String(Math.max(0, seconds - 0.002))];
  const wanted = [...seek, "-frames:v", "1", "-f", "image2pipe", "-c:v", "png", "-"];
  return (await run("ffmpeg", wanted, { encoding: "buffer", maxBuffer: 2 ** 26 })).stdout;
}

export interface Judgement {
  /** What `ffmpeg` complains of while it decodes the whole film */
  readonly complaints: string;
  readonly streams: readonly {
    codec_name: string;
    nb_frames: string;
    start_time: string;
    duration: string;
  }[];
  /** Red, green and blue in the middle of the first picture */
  readonly colour: readonly number[];
}

/** What another program makes of a film of ours */
export async function judgeFilm(film: Uint8Array): Promise<Judgement> {
  await mkdir(folder, { recursive: true });
  const path = join(folder, `judged-${randomUUID()}.mp4`);
  await writeFile(path, film);
  const decoded = await run("ffmpeg", ["-v", "warning", "-i", path, "-f", "null", "-"]);
  const entries = "stream=codec_name,nb_frames,start_time,duration";
  const probed = await run("ffprobe", ["-v", "error", "-show_entries", entries, "-of", "json", path]);
  const middle = "crop=2:2:iw/2:ih/2,scale=1:1,format=rgb24";
  const pixel = ["-v", "error", "-i", path, "-frames:v", "1", "-vf", middle, "-f", "rawvideo", "-"];
  const { stdout } = await run("ffmpeg", pixel, { encoding: "buffer" });
  await rm(path);
  return { complaints: decoded.stderr, streams: JSON.parse(probed.stdout).streams, colour: [...stdout] };
}
