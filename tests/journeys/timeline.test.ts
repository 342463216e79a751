import { readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { placeMedia } from "../../src/kivo/model/operations/placing.ts";
import type { KivoClip } from "../../src/kivo/model/records/clip.ts";
import type { MediaItem } from "../../src/kivo/model/records/media.ts";
import { createProject, type KivoProject } from "../../src/kivo/model/records/project.ts";
import { openFilm } from "../hand/open-film.ts";
import { openStudio } from "../hand/studio.ts";
import { makeFilm } from "../media/films.ts";

/** Picture and sound of each linked pair, which must always be the same */
const pairs = ({ clips }: KivoProject) => {
  const partsOf = ({ start, length, in: from }: KivoClip) => [start, length, Number(from.toFixed(6))];
  const pictures = clips.filter(({ kind }) => kind === "video").sort((a, b) => a.start - b.start);
  return pictures.map((clip) => {
    const voice = clips.find(({ kind, link }) => kind === "audio" && link === clip.link);
    return [partsOf(clip), voice && partsOf(voice)];
  });
};

test("lips and voice agree after a still is dropped between them, and after cut, slip and trim", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const { page } = studio;
  const [path, still] = [await makeFilm("plain.mp4"), await makeFilm("red.mp4")];
  const film = { size: 1, modified: 1, width: 384, height: 216, fps: 30 };
  const media: readonly MediaItem[] = [
    { ...film, id: "talk", path, name: "plain.mp4", kind: "video", duration: 3, hasAudio: true },
    { ...film, id: "still", path: still, name: "red.mp4", kind: "video", duration: 1, hasAudio: false },
  ];
  const empty = { ...createProject("Lips", 640, 360, 30), media };
  const { project } = placeMedia(empty, media[0]!, undefined, 0, { inSec: 0.5, outSec: 2.5 });
  await openFilm(studio, project);
  const saved = async (): Promise<KivoProject> => {
    await studio.key("Control+S");
    await page.locator("small[role=status]", { hasText: /^Saved$/ }).waitFor();
    return JSON.parse(readFileSync(join(studio.home, "Documents", "Lips.vemblekivo"), "utf8"));
  };
  /** The pictures' clips from left to right, as they lie on the screen */
  const boxes = async () => {
    await studio.key("Shift+Z");
    await page.waitForTimeout(200);
    const found = await page.locator(".kv-clip.video").evaluateAll((all) =>
      all.map((clip) => {
        const { x, y, width, height } = clip.getBoundingClientRect();
        return { x, y, width, height };
      }),
    );
    return found.sort((a, b) => a.x - b.x);
  };

  const [whole] = await boxes();
  const lanes = page.locator(".kv-tracks .lanes");
  const corner = (await lanes.boundingBox())!;
  await page.keyboard.down("Control");
  await page
    .locator("[draggable=true]", { hasText: "red.mp4" })
    .dragTo(lanes, { targetPosition: { x: whole!.width / 2, y: whole!.y - corner.y + 20 } });
  await page.keyboard.up("Control");
  const [, , behind] = await boxes();
  await studio.key("b");
  await studio.press([behind!.x + behind!.width / 2, behind!.y + 30]);
  await studio.key("y");
  const slipped = (await boxes())[3]!;
  await studio.drag([
    [slipped.x + slipped.width / 2, slipped.y + 30],
    [slipped.x + slipped.width / 2 + 40, slipped.y + 30],
  ]);
  await studio.key("v");
  const trimmed = (await boxes())[3]!;
  await studio.drag([
    [trimmed.x + trimmed.width - 2, trimmed.y + 40],
    [trimmed.x + trimmed.width - 60, trimmed.y + 40],
  ]);

  const edited = pairs(await saved()).filter(([, voice]) => voice);
  expect(edited).toHaveLength(3);
  for (const [picture, voice] of edited) expect(voice).toEqual(picture);
  const [, , last] = edited;
  expect([last![0]![1]! < 15, last![0]![2]! < 2]).toEqual([true, true]);
  for (let step = 0; step < 4; step++) await studio.key("Control+Z");
  expect((await saved()).clips).toEqual(project.clips);
});
