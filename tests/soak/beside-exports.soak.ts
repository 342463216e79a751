/*
 * Compares how the board looks and how long its frames take with and without a large export
 * running. `work` is the one script of hand movements, and takes two hooks: `step` wraps a stretch
 * of movement, `look` marks a moment worth a picture. `timeHand` fills in the first and
 * `watchHand` the second, so measuring and taking pictures don't disturb each other. Each runs
 * once alone and once beside the export; only differing pictures make the test fail, while the
 * times are just printed.
 */
import { execFileSync } from "node:child_process";
import { copyFileSync, mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { newClip } from "../../src/kivo/model/records/clip.ts";
import type { MediaItem } from "../../src/kivo/model/records/media.ts";
import { createProject } from "../../src/kivo/model/records/project.ts";
import { compare } from "../golden/golden.ts";
import { decodePng, encodePng, type Pixels } from "../golden/png.ts";
import { pauses, share } from "../hand/frames.ts";
import { openFilm } from "../hand/open-film.ts";
import { openStudio, type Studio } from "../hand/studio.ts";
import { makeFilm } from "../media/films.ts";
import { writeGrown } from "./grown-design.ts";

/** Share of the board that may look different beside an export */
const mostDifferent = 0.003;
/** On its way a picture may be more or less sharp already: pieces of so many pixels are compared then, a few may differ. */
const piece = 32;
const mostPieces = 0.05;

const exportsOf: Readonly<Record<string, (studio: Studio) => Promise<void>>> = {
  film: exportFilm,
  scene: exportScene,
};

/**
 * A hand drags a photo through a stack of multiplied ones and zooms from the whole board to a letter and back, first
 * alone, then beside each large export. Says how long the frames took, and fails where the screen showed something else.
 */
export default async function besideExports({ only = "" }): Promise<boolean> {
  let isSame = true;
  for (const [name, begin] of Object.entries(exportsOf)) {
    // An empty `only` matches every name.
    if (!new RegExp(only).test(name)) continue;
    const studio = await openStudio();
    try {
      await studio.startSecond([await writeGrown(studio)]);
      await studio.page.locator(".vm3-page canvas").first().waitFor();
      await studio.page.waitForTimeout(6000);
      await timeHand(studio, "alone");
      const alone = await watchHand(studio);
      await begin(studio);
      // The export has brought its own document to the front; opening the same design again
      // returns to its tab, while the export goes on behind it.
      await studio.startSecond([join(studio.home, "Documents/Grown.vemble")]);
      await studio.page.getByRole("tab", { name: "Grown", selected: true }).waitFor();
      await studio.page.waitForTimeout(4000);
      await timeHand(studio, `beside a ${name}`);
      if (!compareAll(name, alone, await watchHand(studio))) isSame = false;
    } finally {
      // Each export gets a new window, so nothing left of the first weighs on the pictures taken
      // alone for the second.
      await studio.close();
    }
  }
  return isSame;
}

type Step = (name: string, work: () => Promise<void>) => Promise<void>;
type Look = (name: string, isResting?: boolean) => Promise<void>;

/**
 * Has to leave the board as it found it, because it runs four times in one window: the drag is
 * undone, and the zoom goes out by as many turns as it went in.
 */
async function work(studio: Studio, step: Step, look: Look): Promise<void> {
  const { mouse } = studio.page;
  const pause = (time: number) => studio.page.waitForTimeout(time);
  await studio.key("Escape");
  await studio.key("Control+0");
  await pause(2000);
  await look("whole board", true);
  const page = (await studio.page.locator(".vm3-page").first().boundingBox())!;
  // Turns shares of the page into points on the screen. The box was measured with the whole board
  // in view, so these points are right only until the zoom begins.
  const at = (x: number, y: number) => [page.x + page.width * x, page.y + page.height * y] as const;

  await mouse.move(...at(0.28, 0.3));
  await pause(400);
  await step("drag", async () => {
    await mouse.down();
    for (let move = 1; move <= 240; move++) {
      // The place depends on the number of the move and not on the time, so a slow run is
      // photographed at the same places as a fast one. Move 80 lies at 0.28 + 0.08 · sin 4, about
      // 0.22 of the width.
      await mouse.move(...at(0.28 + 0.08 * Math.sin(move / 20), 0.3 + 0.1 * Math.sin(move / 33)));
      await pause(12);
      if (move % 80 === 0) await look(`drag, move ${move}`);
    }
    await mouse.up();
  });
  await pause(1500);
  await look("dropped", true);
  await studio.key("Control+Z");
  await pause(500);

  const letterOfTitle = at(0.62, 0.09);
  await mouse.move(...letterOfTitle);
  await pause(300);
  for (const [way, by] of [
    ["in", -120],
    ["out", 120],
  ] as const) {
    await step(`zoom ${way}`, async () => {
      for (let turn = 1; turn <= 25; turn++) {
        await mouse.wheel(0, by);
        await pause(30);
        // About halfway through the 25 turns, while the board is still changing.
        if (turn === 12) await look(`zooming ${way}`);
      }
    });
    // Gives the board time to become sharp again, as the next picture is compared pixel by pixel.
    await pause(2500);
    await look(`zoomed ${way}`, true);
  }
}

async function timeHand(studio: Studio, name: string): Promise<void> {
  const step: Step = async (what, act) => {
    const times = await pauses(studio, act);
    // The shares 0.5, 0.95 and 1 of the frame times give the median, the 95th percentile and the
    // maximum.
    const [half, most, longest] = [0.5, 0.95, 1].map((part) => share(times, part).toFixed(0));
    console.log(
      `  ${what} ${name}: half of the frames ${half} ms, 95 % ${most} ms, the longest ${longest} ms`,
    );
  };
  // Looks do nothing here, since grabbing the screen within a step would lengthen the very frames
  // being measured.
  await work(studio, step, async () => undefined);
}

interface Seen {
  readonly picture: Pixels;
  readonly isResting: boolean;
}

async function watchHand(studio: Studio): Promise<ReadonlyMap<string, Seen>> {
  const seen = new Map<string, Seen>();
  await work(
    studio,
    (_, act) => act(),
    async (name, isResting = false) => {
      // What was dragged follows a few frames later.
      await studio.page.waitForTimeout(150);
      // Names are the keys by which both runs are matched, so each look in `work` needs a name of
      // its own; a second one would replace the first.
      seen.set(name, { picture: await lookAt(studio, isResting ? 1 : piece), isResting });
    },
  );
  return seen;
}

/** The board as the screen shows it, whatever the browser would say */
async function lookAt(studio: Studio, piece: number): Promise<Pixels> {
  // The box is used as a position on the display, which holds only while the page starts at the
  // display's corner and one CSS pixel is one pixel of the screen.
  const { x, y, width, height } = (await studio.page.locator(".vm3-viewport").boundingBox())!;
  const area = ["-video_size", `${Math.floor(width)}x${Math.floor(height)}`, "-draw_mouse", "0"];
  const from = ["-i", `${studio.display}+${Math.ceil(x)},${Math.ceil(y)}`, "-frames:v", "1"];
  // Averages squares of `piece` pixels into one: an area 1280 wide becomes 40 wide at 32, and
  // keeps its size at 1.
  const scale = ["-vf", `scale=iw/${piece}:-1:flags=area`];
  const png = ["-f", "image2pipe", "-c:v", "png", "-pix_fmt", "rgb24", "-"];
  // Node stops a child whose output exceeds 1 MiB unless told otherwise; a PNG of the whole board
  // may well be larger.
  const options = { maxBuffer: 2 ** 26 };
  return decodePng(
    execFileSync("ffmpeg", ["-v", "error", "-f", "x11grab", ...area, ...from, ...scale, ...png], options),
  );
}

function compareAll(name: string, alone: ReadonlyMap<string, Seen>, beside: ReadonlyMap<string, Seen>) {
  let isSame = true;
  for (const [what, { picture, isResting }] of beside) {
    const difference = compare(alone.get(what)!.picture, picture);
    // At rest 0.3 % of the pixels may differ, on the way 5 % of the pieces: 50 of 1000.
    if (difference.share <= (isResting ? mostDifferent : mostPieces)) continue;
    isSame = false;
    const file = `pictures/beside-exports/${name}, ${what}.png`;
    mkdirSync("pictures/beside-exports", { recursive: true });
    writeFileSync(file, encodePng(difference.picture));
    console.log(
      `! ${what} beside a ${name}: ${(100 * difference.share).toFixed(2)} % look different, ${file}`,
    );
  }
  return isSame;
}

/** 20 seconds in 4K, which only a graphics card, or what stands in for one, can put together */
async function exportFilm(studio: Studio): Promise<void> {
  const media: MediaItem = {
    ...{ id: "film", path: await makeFilm("camera.mp4"), name: "camera.mp4", kind: "video" },
    ...{ size: 1, modified: 1, duration: 20, width: 1920, height: 1080, fps: 30, hasAudio: false },
  };
  const project = createProject("Trailer", 3840, 2160, 30);
  const [top, middle, bottom] = project.tracks;
  // 600 frames at 30 a second are the 20 seconds. Two texts lie over the video, one of them
  // blended with it, so every frame has to be composed of several layers.
  const clips = [
    newClip("video", bottom!.id, 0, 600, { media: media.id }),
    newClip("text", middle!.id, 0, 600, { name: "First", blend: "screen" }),
    newClip("text", top!.id, 0, 600, { name: "Second" }),
  ];
  await openFilm(studio, { ...project, media: [media], clips });
  await studio.press(studio.page.getByRole("tab", { name: "Deliver" }));
  await studio.press(studio.page.getByRole("button", { name: /^YouTube 4K/ }));
  await studio.press("Render");
  await studio.chooseFile(join(studio.home, "Documents/film.mp4"));
}

async function exportScene(studio: Studio): Promise<void> {
  const scene = join(studio.home, "Documents/scene.bvscene");
  // The studio gets a copy, so the example itself stays untouched.
  copyFileSync("examples/The tenth window.bvscene", scene);
  await studio.startSecond([scene]);
  await studio.page.locator(".bv-view").waitFor();
  await studio.press("Export");
  const sheet = studio.page.getByRole("dialog", { name: "Export" });
  await sheet.getByRole("tab", { name: "Video" }).click();
  await sheet.getByLabel("Size").selectOption("4K");
  await sheet.getByRole("button", { name: "Export…" }).click();
  await studio.chooseFile(join(studio.home, "Documents/scene.mp4"));
  // Returns once frames are being counted, not when the export is done: the hand has to work
  // beside it.
  await sheet.getByText(/^Frame \d+ of/).waitFor();
}
