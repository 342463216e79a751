/*
 * Measures scenes in Brontivo: the time from a set's card to its stage, the longest task while a
 * large scene is saved or a frame captured, and the memory that a long film adds. Each figure has
 * a studio of its own through `inBrontivo`. Where a scene is needed, `openStored` writes it into
 * the studio's home folder and then opens it as a user would. `save` and `capture` are the acts
 * that `longestOnStage` measures once the scene has come to rest.
 */
import { existsSync, mkdirSync, readdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { characterPresets } from "../../src/brontivo/model/catalogs/characters.ts";
import {
  keyframeRecord,
  newScene,
  newSceneObject,
  pathRecord,
  type SceneDocument,
  trackRecord,
  vec3,
} from "../../src/brontivo/model/records/index.ts";
import { writeScene } from "../../src/brontivo/model/scene-file.ts";
import type { Figure } from "../bench/figure.ts";
import { longestTask } from "../hand/frames.ts";
import { studioMemory } from "../hand/memory.ts";
import { openStudio, type Studio, until } from "../hand/studio.ts";

async function inBrontivo(work: (studio: Studio) => Promise<number>): Promise<number> {
  const studio = await openStudio();
  try {
    // The `await` is needed: without it the `finally` would close the studio while the work is
    // still going on.
    return await work(studio);
  } finally {
    await studio.close();
  }
}

/**
 * The file is written before Brontivo is pressed, so it is there when the scenes are listed. The
 * title becomes the file's name and has to be fit for one. The click expects a single scene in the
 * list.
 */
async function openStored(studio: Studio, scene: SceneDocument): Promise<void> {
  const folder = join(studio.home, "Documents/Brontivo/Scenes");
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, `${scene.title}.bvscene`), writeScene(scene));
  await studio.press("Brontivo");
  await studio.page.locator(".bv-scene .open").click();
  await studio.page.getByText("Saved", { exact: true }).waitFor();
}

/** From the press on "Tavern" until its picture is on the screen; somebody has looked at the cards for a moment. */
const timeToStage = (): Promise<number> =>
  inBrontivo(async (studio) => {
    await studio.press("Brontivo");
    await studio.page.waitForTimeout(4000);
    return studio.evaluate(async () => {
      const frame = () => new Promise(requestAnimationFrame);
      // Collected before the clock starts, so the search for the cards is not part of the time.
      const cards = [...document.querySelectorAll<HTMLElement>(".bv-sets button")];
      const start = performance.now();
      cards.find((card) => card.textContent === "Tavern")!.click();
      while (!document.querySelector(".bv-view")) await frame();
      // The view is in the document before its picture has to be. A frame's callback runs ahead of
      // the painting, so the second one comes when the first frame has been dealt with.
      await frame();
      await frame();
      return performance.now() - start;
    });
  });

/** The longest task of the page while something is done with a scene of 2 MB, mostly one long text */
const longestOnStage = (act: (studio: Studio) => Promise<void>): Promise<number> =>
  inBrontivo(async (studio) => {
    // Sixty notes of 5 × 7000 = 35,000 characters make about 2.1 MB. All crates but the first are
    // hidden, so the weight lies in the file and hardly in what the stage draws.
    const objects = Array.from({ length: 60 }, (_, place) => ({
      ...newSceneObject("Crate", "bv.starter.crate", "prop", { note: "long ".repeat(7000) }),
      hidden: place > 0,
    }));
    await openStored(studio, { ...newScene("Long"), objects });
    // Time for the work of opening to end before the measurement begins.
    await studio.page.waitForTimeout(3000);
    return longestTask(studio, () => act(studio));
  });

/** Megabytes that the studio takes more at the end of a film of 1,008 pictures than after the first 200 */
const filmGrowth = (): Promise<number> =>
  inBrontivo(async (studio) => {
    const hero = newSceneObject("Hero", "bv.character", "character", { character: characterPresets[0] });
    const crate = newSceneObject("Crate", "bv.starter.crate", "prop");
    // 42 seconds at the 24 pictures a second chosen below make the 1008 pictures. Hero's path
    // lasts for all of them.
    const path = pathRecord.make({
      subjectID: hero.id,
      points: [vec3(-4, 0, 1), vec3(4, 0, 1)],
      travelDuration: 42,
    });
    // The crate slides from x 0 to 42 / 20 = 2.1 during the same time, so two objects are in
    // motion.
    const keys = [0, 42].map((time) =>
      keyframeRecord.make({ time, transform: { ...crate.transform, position: vec3(time / 20, 0, -1) } }),
    );
    const made = newScene("Long walk");
    await openStored(studio, {
      ...made,
      objects: [hero, crate],
      paths: [path],
      animation: {
        ...made.animation,
        duration: 42,
        tracks: [trackRecord.make({ kind: "object", targetID: crate.id, keys })],
      },
    });
    await studio.press("Export");
    const sheet = studio.page.getByRole("dialog", { name: "Export" });
    await sheet.getByRole("tab", { name: "Video" }).click();
    await sheet.getByLabel("Size").selectOption("720p");
    await sheet.getByText("24 fps").click();
    await sheet.getByRole("button", { name: "Export…" }).click();
    await studio.chooseFile(join(studio.home, "Downloads/walk.mp4"));
    // The highest values of two stretches, pictures 101 to 299 and those after 700. Comparing peak
    // with peak keeps a single low or high moment from passing for growth.
    let [early, late] = [0, 0];
    while (await sheet.isVisible()) {
      // The dialog may close between the look at it and the reading of its text. The empty text
      // then gives picture 0, which counts for neither stretch.
      const shown = await sheet.textContent().catch(() => "");
      const frame = Number(/Frame (\d+) of 1008/.exec(shown ?? "")?.[1] ?? 0);
      const memory = studioMemory(studio);
      if (frame > 100 && frame < 300) early = Math.max(early, memory);
      if (frame > 700) late = Math.max(late, memory);
      await studio.page.waitForTimeout(500);
    }
    // A zero means that no look fell into that stretch. The difference would then be meaningless,
    // and with `late` at zero even negative, which would pass any limit.
    if (!early || !late) throw new Error("The film ended before it was looked at.");
    return late - early;
  });

/**
 * The new title is the edit that sets off the saving. "Edited" has to be seen first: "Saved" still
 * stands there from the opening, and waiting for it alone would end at once.
 */
async function save(studio: Studio): Promise<void> {
  await studio.page.getByLabel("Scene title").first().fill("Longer");
  await studio.key("Enter");
  await studio.page.getByText("Edited", { exact: true }).waitFor();
  await studio.page.getByText("Saved", { exact: true }).waitFor();
}

async function capture(studio: Studio): Promise<void> {
  const frames = join(studio.home, "Documents/Brontivo/Frames");
  await studio.key("Shift+C");
  // The folder may not exist before the first capture, and reading a missing one would throw, so
  // its existence is checked first.
  await until(() => existsSync(frames) && readdirSync(frames).length > 0, 120);
}

export default [
  { name: "Brontivo: from a set's card to its stage", limit: 1000, measure: timeToStage },
  {
    name: "Brontivo: longest task while 2 MB save themselves",
    limit: 50,
    measure: () => longestOnStage(save),
  },
  {
    name: "Brontivo: memory that grows from the 200th to the 1,000th picture of a film",
    unit: "MB",
    limit: 40,
    measure: filmGrowth,
  },
  {
    name: "Brontivo: longest task while a frame is captured",
    limit: 50,
    measure: () => longestOnStage(capture),
  },
] satisfies readonly Figure[];
