import { existsSync } from "node:fs";
import { join } from "node:path";
import { newClip } from "../../src/kivo/model/records/clip.ts";
import type { MediaItem } from "../../src/kivo/model/records/media.ts";
import { createProject, type KivoProject } from "../../src/kivo/model/records/project.ts";
import type { Figure } from "../bench/figure.ts";
import { openFilm } from "../hand/open-film.ts";
import { openStudio, type Studio } from "../hand/studio.ts";
import { makeFilm } from "../media/films.ts";

const rounds = 7;

/** Footage under two titles, and one more clip to be moved about behind the part that is exported */
async function titledFilm(): Promise<KivoProject> {
  const path = await makeFilm("hd.mp4");
  const media: MediaItem = {
    ...{ id: "film", path, name: "hd.mp4", kind: "video", size: 1, modified: 1 },
    ...{ duration: 4, width: 1920, height: 1080, fps: 30, hasAudio: false },
  };
  const project = createProject("Trailer", 1920, 1080, 30);
  const [top, middle, bottom] = project.tracks;
  return {
    ...project,
    media: [media],
    clips: [
      newClip("video", bottom!.id, 0, 100, { media: media.id }),
      newClip("text", middle!.id, 0, 100, { name: "First" }),
      newClip("text", top!.id, 0, 100, { name: "Second" }),
    ],
  };
}

async function exportTo(studio: Studio, name: string, cut: () => Promise<void>): Promise<number> {
  const path = join(studio.home, "Documents", name);
  await studio.press(studio.page.getByRole("tab", { name: "Deliver" }));
  await studio.press("Render");
  await studio.chooseFile(path);
  const start = performance.now();
  await studio.press(studio.page.getByRole("tab", { name: "Edit" }));
  let time = 0;
  const watch = setInterval(() => {
    if (!time && existsSync(path)) time = performance.now() - start;
  }, 10);
  while (!time) await cut();
  clearInterval(watch);
  return time;
}

/** What a hand does while it cuts: a clip goes to and fro, the playhead runs over the film. */
async function cutOn({ page }: Studio): Promise<void> {
  const title = (await page.locator(".kv-clip", { hasText: "Second" }).boundingBox())!;
  const ruler = (await page.locator("[data-ruler]").boundingBox())!;
  const pull = async (x: number, y: number, way: number) => {
    await page.mouse.move(x, y);
    await page.mouse.down();
    for (let step = 1; step <= 20; step++) {
      await page.mouse.move(x + (way * step) / 20, y);
      await page.waitForTimeout(16);
    }
    await page.mouse.up();
    await page.waitForTimeout(200);
  };
  await pull(title.x + title.width / 2, title.y + title.height / 2, 60);
  await page.keyboard.press("Control+Z");
  await pull(ruler.x + 20, ruler.y + ruler.height / 2, title.width / 2);
}

/** The same film in turns, so that whatever else the machine does slows both */
async function inTurns(): Promise<{ alone: number; cutting: number }> {
  const studio = await openStudio();
  try {
    await openFilm(studio, await titledFilm());
    const rest = () => studio.page.waitForTimeout(20);
    await exportTo(studio, "first.mp4", rest);
    const [alone, cutting]: [number[], number[]] = [[], []];
    for (let round = 0; round < rounds; round++) {
      alone.push(await exportTo(studio, `alone ${round}.mp4`, rest));
      cutting.push(await exportTo(studio, `cutting ${round}.mp4`, () => cutOn(studio)));
    }
    const middle = (times: number[]) => times.sort((a, b) => a - b)[rounds >> 1]!;
    if (process.env.SHOW) console.log(alone, cutting);
    return { alone: middle(alone), cutting: middle(cutting) };
  } finally {
    await studio.close();
  }
}

let measured: ReturnType<typeof inTurns> | undefined;

export default [
  {
    name: "Export: while somebody cuts, 1.1 times as long as alone",
    limit: async () => 1.1 * (await (measured ??= inTurns())).alone,
    measure: async () => (await (measured ??= inTurns())).cutting,
  },
] satisfies readonly Figure[];
