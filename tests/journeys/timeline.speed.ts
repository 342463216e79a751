import { addTrack } from "../../src/kivo/model/operations/changes.ts";
import { newClip } from "../../src/kivo/model/records/clip.ts";
import type { MediaItem } from "../../src/kivo/model/records/media.ts";
import { createProject, type KivoProject } from "../../src/kivo/model/records/project.ts";
import { sampleDesign } from "../../src/render/artboard/sample-design.ts";
import type { Figure } from "../bench/figure.ts";
import { frames, longestTask, share } from "../hand/frames.ts";
import { openDesign } from "../hand/open-design.ts";
import { openFilm } from "../hand/open-film.ts";
import { openStudio, type Studio } from "../hand/studio.ts";
import { makeFilm } from "../media/films.ts";

/** Ten minutes in 500 clips on eight tracks, a fifth of them sound; with more tracks it is shorter. */
export async function longFilm(hidden: boolean, trackCount = 8): Promise<KivoProject> {
  const path = await makeFilm("plain.mp4");
  const size = { width: 384, height: 216 };
  const media: MediaItem = {
    ...{ id: "film", path, name: "plain.mp4", kind: "video", size: 1, modified: 1 },
    ...{ duration: 3, ...size, fps: 30, hasAudio: true },
  };
  let empty = createProject("Long film", 640, 360, 30);
  while (empty.tracks.length < trackCount)
    empty = addTrack(empty, empty.tracks.length % 2 ? "audio" : "video");
  const project = { ...empty, tracks: empty.tracks.map((track) => ({ ...track, hidden })) };
  const clips = Array.from({ length: 500 }, (_, index) => {
    const track = project.tracks[index % trackCount]!;
    const start = Math.floor(index / trackCount) * 285;
    const kind = track.kind === "audio" ? "audio" : index % 8 === 3 ? "video" : "text";
    const filmed = kind !== "text" && { media: media.id };
    return newClip(kind, track.id, start, kind === "text" ? 200 : 90, { name: `Clip ${index}`, ...filmed });
  });
  return { ...project, media: [media], clips };
}

async function withFilm(work: (studio: Studio) => Promise<number>, hidden = false): Promise<number> {
  const studio = await openStudio();
  try {
    await openFilm(studio, await longFilm(hidden));
    await studio.page.waitForTimeout(3000);
    return await work(studio);
  } finally {
    await studio.close();
  }
}

interface Played {
  /** Milliseconds of script for each picture of the page */
  readonly script: number;
  /** Changes inside clips */
  readonly redrawn: number;
}

const play = async (studio: Studio): Promise<Played> => {
  const session = await studio.page.context().newCDPSession(studio.page);
  await session.send("Performance.enable");
  const scriptTime = async () => {
    const { metrics } = await session.send("Performance.getMetrics");
    return metrics.find(({ name }) => name === "ScriptDuration")!.value * 1000;
  };
  await studio.key("Space");
  await studio.page.waitForTimeout(1000);
  const before = await scriptTime();
  const seen = await studio.evaluate(async () => {
    let changes = 0;
    const watcher = new MutationObserver((records) => {
      changes += records.filter(({ target }) => (target as Element).closest?.(".kv-clip")).length;
    });
    const lanes = document.querySelector(".kv-tracks .lanes")!;
    watcher.observe(lanes, { subtree: true, childList: true, attributes: true });
    let pictures = 0;
    const end = performance.now() + 4000;
    while (performance.now() < end) {
      await new Promise(requestAnimationFrame);
      pictures += 1;
    }
    watcher.disconnect();
    return { pictures, changes };
  });
  const script = ((await scriptTime()) - before) / seen.pictures;
  return { script, redrawn: seen.changes };
};

/** From the pointer to the finished frame, while 200 selected clips follow it */
const dragMany = async (studio: Studio): Promise<number> => {
  const { page } = studio;
  const lanes = (await page.locator(".kv-tracks .lanes").boundingBox())!;
  const clips = await page.locator(".kv-clip").count();
  if (clips < 500) throw new Error(`Only ${clips} clips show.`);
  const end = (await page
    .locator(".kv-clip.text")
    .evaluateAll((all) => Math.max(...all.map((clip) => clip.getBoundingClientRect().right)))) as number;
  const gap = (await page.locator(".kv-tracks .lane.audio").first().boundingBox())!.y - 4;
  // From the gap between picture and sound, over four fifths of the four tracks above it
  await page.mouse.move(lanes.x + (end - lanes.x) * 0.8, gap);
  await page.mouse.down();
  await page.mouse.move(lanes.x + 1, lanes.y + 4, { steps: 6 });
  await page.mouse.up();
  const selected = await page.locator(".kv-clip.selected").count();
  if (selected < 190) throw new Error(`Only ${selected} clips are selected.`);
  const times = await frames(studio, ["pointermove"], async () => {
    const first = (await page.locator(".kv-clip.text.selected").nth(20).boundingBox())!;
    await page.mouse.move(first.x + first.width / 2, first.y + first.height / 2);
    await page.mouse.down();
    for (let step = 1; step <= 60; step++) {
      await page.mouse.move(first.x + first.width / 2 + step * 3, first.y + first.height / 2);
      await page.waitForTimeout(25);
    }
    await page.mouse.up();
  });
  return share(times, 0.5);
};

/** Forty layers become clips on tracks of their own, in a film that is open already. */
async function bringDesign(): Promise<number> {
  const studio = await openStudio();
  const layers = Array.from({ length: 40 }, (_, index) => ({
    ...{ name: `Layer ${index}`, x: (index * 17) % 60, y: (index * 23) % 60, w: 12, h: 9 },
    background: `hsl(${index * 9} 60% 50%)`,
  }));
  try {
    await openFilm(studio, createProject("Film", 1080, 1350, 30));
    await openDesign(studio, sampleDesign(layers, { width: 1080, height: 1350 }));
    // Looking for things by their names takes the page longer than what is measured.
    const button = await studio.point("Animate in Kivo");
    const longest = await longestTask(studio, async () => {
      await studio.press(button);
      // Nor may it be asked by name whether they are there yet.
      await studio.evaluate(async () => {
        while (!document.querySelector(".kv-clip.selected"))
          await new Promise((resolve) => setTimeout(resolve, 100));
      });
      await studio.page.waitForTimeout(2000);
    });
    await studio.page.getByText("41 selected").waitFor({ timeout: 1000 });
    return longest;
  } finally {
    await studio.close();
  }
}

const figures: Figure[] = [
  {
    name: "Timeline: script for a picture while 500 clips play",
    limit: 4,
    // Hidden, since it isn't about how long a computer without a graphics card draws the film.
    measure: () => withFilm(async (studio) => (await play(studio)).script, true),
  },
  {
    name: "Timeline: changes of clips while they play",
    unit: "changes",
    limit: 0,
    measure: () => withFilm(async (studio) => (await play(studio)).redrawn),
  },
  {
    name: "Timeline: from pointer to paint with 200 clips in hand",
    limit: 16,
    measure: () => withFilm(dragMany),
  },
  { name: "Timeline: longest task while a design brings 40 tracks", limit: 50, measure: bringDesign },
];

export default figures;
