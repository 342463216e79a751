import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { makeDesign } from "../hand/new-design.ts";
import type { Studio } from "../hand/studio.ts";
import { type Door, type GivenFile, giveFiles, type Outcome } from "./give-files.ts";

interface Way {
  /** Brings the studio where such files are wanted. */
  ready(studio: Studio): Promise<void>;
  give(studio: Studio, files: readonly GivenFile[]): Promise<Outcome[]>;
}

const by =
  (door: Door): Way["give"] =>
  (studio, files) =>
    giveFiles(studio, door, files);

/** The one step that a file may have left */
const undo = '[aria-label^="Undo"]';

/** A new design with a picture and some words, which takes pictures, tables, brushes and fonts */
async function openBench(studio: Studio, panel?: "Photo" | "Paint"): Promise<void> {
  await makeDesign(studio);
  const photo = join(studio.home, "Pictures/bench.png");
  await studio.screenshot(photo);
  await studio.drop([photo], studio.page.locator(".vm3-page"));
  await studio.page.getByRole("treeitem").filter({ hasText: "bench.png" }).waitFor();
  if (panel) await studio.press(panel);
}

export type WayIn = "home" | "board" | "table" | "brush" | "font" | "film" | "darkroom";

/** Every door through which files of the user's come into the studio */
export const waysIn: Readonly<Record<WayIn, Way>> = {
  home: {
    ready: (studio) => studio.press("Home"),
    give: by({
      place: "body",
      taken: ".vm3-page, .kv-tracks, .bv-canvas, .vd-failed",
      away: ".vd-tab:has([aria-selected=true]) [aria-label^=Close]",
    }),
  },
  board: {
    ready: (studio) => openBench(studio),
    give: by({ place: ".vm3-viewport", taken: "[role=treeitem]", away: undo }),
  },
  table: {
    ready: (studio) => openBench(studio, "Photo"),
    give: by({ place: 'input[accept=".cube"]', taken: ".none" }),
  },
  brush: {
    ready: (studio) => openBench(studio, "Paint"),
    give: by({ place: 'input[accept*=".brushset"]', taken: ".none" }),
  },
  font: {
    async ready(studio) {
      await openBench(studio);
      await studio.take("Text");
      const [x, y] = await studio.point(studio.page.locator(".vm3-page"), [0.5, 0.1]);
      await studio.drag([
        [x - 100, y],
        [x + 100, y + 40],
      ]);
      await studio.type("Words");
      await studio.key("Escape");
      await studio.page
        .getByRole("button", { name: /^Font: / })
        .first()
        .click();
    },
    give: by({ place: 'input[accept*=".woff2"]', taken: ".none" }),
  },
  darkroom: {
    async ready(studio) {
      const photo = join(studio.home, "Pictures/bench.png");
      await studio.screenshot(photo);
      await studio.press("Darkroom");
      await studio.drop([photo], studio.page.locator(".darkroom"));
      await studio.page.locator(".cell").first().waitFor();
    },
    // A sidecar says something of the photo of its name.
    give: (studio, files) =>
      giveFiles(
        studio,
        { place: ".darkroom", taken: ".none" },
        files.map((file) => (file.name.endsWith(".xmp") ? { ...file, name: "bench.xmp" } : file)),
      ),
  },
  film: {
    async ready(studio) {
      await studio.press("Home");
      await studio.press("Vemble's Kivo");
      await studio.press(studio.page.getByRole("button", { name: "New project" }));
      await studio.page.locator(".kv-tracks").waitFor();
    },
    give: giveMedia,
  },
};

/** A film only knows where its media lies, so these come from the disk. */
async function giveMedia(studio: Studio, files: readonly GivenFile[]): Promise<Outcome[]> {
  const { page } = studio;
  const outcomes: Outcome[] = [];
  for (const { name, bytes } of files) {
    const path = join(studio.home, "Documents", name);
    writeFileSync(path, bytes);
    const before = await page.locator(".kv-clip").count();
    // A sentence about the file before stays for some seconds.
    await page.evaluate(() => {
      for (const toast of document.querySelectorAll<HTMLElement>(".vm3-toast")) toast.dataset.old = "";
    });
    await studio.drop([path], page.locator(".kv-tracks"));
    await page.waitForFunction(
      (count) =>
        document.querySelectorAll(".kv-clip").length > count ||
        document.querySelector(".vm3-toast:not(.busy, [data-old])"),
      before,
    );
    const taken = (await page.locator(".kv-clip").count()) > before;
    // Its pictures and sounds are read while it plays.
    await studio.key("Space");
    await page.waitForTimeout(400);
    await studio.key("Space");
    const broken = (await page.getByText("can't be shown").allTextContents())[0];
    outcomes.push({ taken, fault: broken ?? null });
    if (broken) break;
    if (taken) await studio.key("Control+Z");
  }
  return outcomes;
}
