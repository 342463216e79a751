import { copyFileSync, mkdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import type { MediaItem } from "../../src/kivo/model/records/media.ts";
import { createProject, type KivoProject } from "../../src/kivo/model/records/project.ts";
import { bars } from "../../src/kivo/model/sample-film.ts";
import { sampleDesign } from "../../src/render/artboard/sample-design.ts";
import { openDesign } from "../hand/open-design.ts";
import { openFilm } from "../hand/open-film.ts";
import { openStudio, until } from "../hand/studio.ts";
import { makeFilm } from "../media/films.ts";

test("footage whose folder has moved is found again, and a marked range of it lands at the playhead", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const { page, home } = studio;
  const [before, after] = [join(home, "Pictures/shoot"), join(home, "Documents/disk/shoot")];
  mkdirSync(after, { recursive: true });
  const names = ["plain.mp4", "red.mp4"] as const;
  for (const name of names) copyFileSync(await makeFilm(name), join(after, name));
  const media = names.map(
    (name): MediaItem => ({
      id: name,
      path: join(before, name),
      name,
      kind: "video",
      size: 1,
      modified: 1,
      duration: 3,
      width: 384,
      height: 216,
      fps: 30,
      hasAudio: name === "plain.mp4",
    }),
  );
  await openFilm(studio, { ...createProject("Range", 640, 360, 30), media });
  await page.getByText("2 files are missing.").waitFor();
  await studio.press("Relink…");
  await studio.chooseFile(join(after, "plain.mp4"));
  await page.getByText("2 files are missing.").waitFor({ state: "detached" });

  const press = async (key: string, times = 1) => {
    for (let time = 0; time < times; time++) await studio.key(key);
  };
  const tile = page.locator(".kv-tile", { hasText: "plain.mp4" });
  await tile.dblclick();
  await page.getByText("Source · plain.mp4").waitFor();
  // The keys are the file's here, and marks are no chords.
  await press("ArrowRight", 10);
  await press("i");
  await press("ArrowRight", 19);
  await press("o");
  await press("Control+i");
  await studio.chooseFile(null);
  await press(",", 2);
  await press("Escape");
  await studio.key("Control+S");
  await page.locator("small[role=status]", { hasText: /^Saved$/ }).waitFor();
  const film: KivoProject = JSON.parse(readFileSync(join(home, "Documents/Range.vemblekivo"), "utf8"));
  const twice = "plain 0-20 @10, plain 20-40 @10";
  expect(bars(film)).toEqual({ V1: twice, A1: twice });
  await page.locator(".kv-transport").getByText("00:00:01:10").first().waitFor();
});

test("a design comes into a film of its own shape, a clip for each layer", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const layers = [
    { name: "Moon", shape: "ellipse" as const },
    { name: "Title", kind: "text" as const, text: "Tide" },
  ];
  await openDesign(studio, sampleDesign(layers, { width: 1080, height: 1350 }), "Tide");
  await studio.press("Animate in Kivo");
  const clips = studio.page.locator(".kv-clip");
  await until(async () => (await clips.count()) === 3);
  expect((await clips.allInnerTexts()).sort()).toEqual(["Background", "Moon", "Title"]);
  await studio.page.getByText("1536 × 1920 · 30 fps").waitFor();
});

test("a film that fills the screen gives it back to dialogs and other tabs", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const { page } = studio;
  await openFilm(studio, createProject("Full", 640, 360, 30));
  const fill = async () => {
    await studio.key("Alt+F");
    await until(() => page.evaluate(() => document.fullscreenElement !== null));
  };
  await fill();
  await studio.key("Shift+?");
  const search = page.getByLabel("Find a command or a shortcut");
  await until(() => search.evaluate((field) => field === document.activeElement));
  await studio.key("Escape");
  await search.waitFor({ state: "detached" });
  await fill();
  await studio.key("Control+Tab");
  await studio.press("Create new");
  await page.getByRole("dialog").waitFor();
});
