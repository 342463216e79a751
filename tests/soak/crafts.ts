/*
 * Gives the kill test one way to work in very different apps: a craft sets up a document, adds one
 * countable thing per edit, starts writes and finds its work again after a restart. The count read
 * from the window is the only measure of what was kept, so `edit`, `count` and `comeBack` of a
 * craft have to agree on what is counted and where it is shown. Names and places of files lie
 * below the studio's home, where the test later looks for torn ones.
 */
import { existsSync } from "node:fs";
import { join } from "node:path";
import { newClip } from "../../src/kivo/model/records/clip.ts";
import { defaultSolid } from "../../src/kivo/model/records/contents.ts";
import { createProject } from "../../src/kivo/model/records/project.ts";
import { openFilm } from "../hand/open-film.ts";
import { type Studio, until } from "../hand/studio.ts";
import { painting, wrap } from "./design-crafts.ts";

/** What a hand does in one app, so that every edit is one more of something that can be counted */
export interface Craft {
  /** Once, in a new home folder */
  begin(studio: Studio): Promise<void>;
  /**
   * Has to raise `count`, if only a moment later: the kill test waits for that before it goes on.
   */
  edit(studio: Studio): Promise<void>;
  /** Begins a save, an export or an import, and doesn't wait for its end. */
  write(studio: Studio, random: () => number): Promise<void>;
  /** Whether edits go on while it writes */
  readonly writesBehind?: boolean;
  /** As the window shows them */
  count(studio: Studio): Promise<number>;
  /** Opens again what was in hand when the studio was killed. */
  comeBack(studio: Studio): Promise<void>;
}

const film: Craft = {
  async begin(studio) {
    const project = createProject("film", 320, 180, 30);
    // 3000 frames leave plenty of room for markers, of which each edit sets one.
    const clips = [newClip("solid", project.tracks[2]!.id, 0, 3000, { solid: defaultSolid() })];
    await openFilm(studio, { ...project, clips });
  },
  async edit(studio) {
    // One frame further each time, so that every marker gets a frame of its own.
    await studio.key("ArrowRight");
    await studio.key("m");
  },
  writesBehind: true,
  async write(studio, random) {
    if (random() < 0.5) {
      // What came back from a safety copy has no file yet.
      const isNew = await studio.page.getByText("Not saved yet").count();
      await studio.key("Control+S");
      // A film that has a file already is saved without a dialog, so there is nothing to choose.
      if (!isNew) return;
      await studio.chooseFile(join(studio.home, "Documents/film.vemblekivo"));
      await studio.answer("Replace");
      return;
    }
    await studio.press("Export");
    await studio.press("High-quality master Project size · H.264 · 60 Mb/s");
    await studio.press("Render");
    // The time in the name gives each export a new file, so no question about replacing comes up.
    await studio.chooseFile(join(studio.home, "Documents", `${Date.now()}.mp4`));
    // Edits go on while this craft writes, and markers are set and counted on the Edit page.
    await studio.press(studio.page.getByRole("tab", { name: "Edit" }));
    await studio.page.locator(".kv-tracks").waitFor();
  },
  count: (studio) => studio.page.locator("[data-marker]").count(),
  async comeBack(studio) {
    await studio.press("Vemble's Kivo");
    // A banner that comes late moves what is pressed.
    await until(() => !existsSync(join(studio.userData, "Kivo/Autosave.vemblekivo")));
    await studio.page.waitForTimeout(1000);
    // What was saved last has no safety copy.
    await studio.press(studio.page.locator(".kept button:last-child, .projects button").first());
    await studio.page.locator(".kv-tracks").waitFor();
  },
};

const scene: Craft = {
  async begin(studio) {
    await studio.press("Brontivo");
    await studio.press("New scene");
    await studio.press("Furniture");
    await studio.press("Barrel");
    await studio.press("In the scene");
  },
  // Each copy adds a row to the list of the scene, which is what `count` reads.
  edit: (studio) => studio.key("Control+D"),
  async write(studio) {
    await studio.press("Export");
    const sheet = studio.page.getByRole("dialog", { name: "Export" });
    await sheet.getByRole("tab", { name: "Video" }).click();
    await sheet.getByRole("button", { name: "Export…" }).click();
    await studio.chooseFile(join(studio.home, "Downloads/scene.mp4"));
  },
  count: (studio) => studio.page.locator(".bv-row").count(),
  async comeBack(studio) {
    await studio.press("Brontivo");
    await studio.page.locator(".bv-scene .open").first().click();
    await studio.press("In the scene");
    // Copying needs something selected, and the restarted studio has to be ready for the next
    // edit.
    await studio.page.locator(".bv-row").last().click();
  },
};

const photos: Craft = {
  async begin(studio) {
    const files: string[] = [];
    // One window makes up to 22 edits, and each uses up a photo without stars, so 24 are enough.
    for (let number = 0; number < 24; number++) {
      files.push(join(studio.home, "Pictures", `${number}.png`));
      // Another title for each screenshot makes the pictures differ from one another.
      await studio.evaluate((text) => void (document.title = text), `${number}`);
      await studio.screenshot(files.at(-1), studio.page.locator(".vd-title-bar"));
      await studio.page.mouse.move(40 + 20 * number, 20);
    }
    await studio.press("Darkroom");
    await studio.drop(files, studio.page.locator(".darkroom"));
    await until(async () => (await studio.page.locator(".cell").count()) > 20);
  },
  async write(studio, random) {
    // Half of the writes export all photos, the other half bring in six new ones, so that kills
    // hit both directions.
    if (random() < 0.5) {
      await studio.page.locator(".cell").first().click();
      await studio.key("Control+A");
      await studio.press(studio.page.getByRole("button", { name: /^Export (\d+ photos|photo)…$/ }));
      await studio.press(studio.page.getByRole("button", { name: "Export", exact: true }));
      return studio.chooseFile(join(studio.home, "Documents"));
    }
    const files = Array.from({ length: 6 }, (_, at) =>
      join(studio.home, "Pictures", `${Date.now()}-${at}.png`),
    );
    for (const file of files) {
      await studio.page.mouse.move(40 + 100 * Math.random(), 20 + 100 * Math.random());
      await studio.screenshot(file);
    }
    await studio.drop(files, studio.page.locator(".darkroom"));
  },
  async edit(studio) {
    // A rated photo no longer matches, so the next edit moves on to another one.
    await studio.page.locator(".cell:not(:has(.stars .on))").first().click();
    await studio.key("4");
  },
  // Counts photos and not stars: four stars on one photo are one edit.
  count: (studio) => studio.page.locator(".cell:has(.stars .on)").count(),
  async comeBack(studio) {
    await studio.press("Darkroom");
    await studio.press("All photographs");
    await studio.page.locator(".cell").first().waitFor();
  },
};

/**
 * The keys are what `only` is matched against, and their order decides which window gets which
 * craft.
 */
export const crafts: Readonly<Record<string, Craft>> = { film, scene, photos, painting, wrap };
