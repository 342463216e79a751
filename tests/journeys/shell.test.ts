import { execFileSync } from "node:child_process";
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { afterEach, expect, test } from "vitest";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio, type Studio, type StudioSetup } from "../hand/studio.ts";
import { lookAtDesign, weigh } from "../soak/look.ts";

let studio: Studio;
let disk: string | undefined;
afterEach(async () => {
  if (disk) {
    await studio.kill();
    execFileSync("umount", [disk]);
    disk = undefined;
  }
  await studio.close();
});

const soon = expect.poll;

const open = async (setup?: StudioSetup) => {
  studio = await openStudio(setup);
};

async function newDesign(title: string): Promise<void> {
  await makeDesign(studio);
  await titleField().fill(title);
  await studio.key("Enter");
}

/** Rectangles beside one another, each an undo step */
async function draw(from = 0, count = 1): Promise<void> {
  for (let place = from; place < from + count; place++) {
    await studio.take("Shapes");
    await studio.drag([
      [420 + 60 * place, 300],
      [460 + 60 * place, 360],
    ]);
  }
}

const titleField = () => studio.page.getByLabel("Design title");
const status = () => studio.page.locator(".vemble-title small").textContent();
const tabs = () => studio.page.locator(".vd-tab [role=tab]").allTextContents();
const layers = () => studio.find("Rectangle", "treeitem").count();
const documents = (name: string) => join(studio.home, "Documents", name);
const inFile = (path: string) => {
  const { project, document } = JSON.parse(readFileSync(path, "utf8"));
  return { title: project.title, layers: document.artboards[0].layers.length };
};
const copies = () => {
  const folder = join(studio.userData, "Autosave");
  return existsSync(folder) ? readdirSync(folder).filter((name) => name.endsWith(".vemble")) : [];
};

test("steady work comes back after a power cut, with its file", async () => {
  await open({ prefs: { autosave: 2 } });
  await newDesign("Untitled design");
  await studio.key("Control+S");
  await studio.chooseFile(documents("Cover.vemble"));
  await soon(status).toBe("Saved");
  expect([await tabs(), await titleField().inputValue()]).toEqual([["Cover"], "Cover"]);

  // Never two seconds without a change
  for (let place = 0; place < 6; place++) {
    await draw(place);
    await studio.page.waitForTimeout(500);
  }
  await studio.kill();
  expect(inFile(documents("Cover.vemble"))).toEqual({ title: "Cover", layers: 0 });

  await studio.start();
  await studio.press("Discard");
  await studio.page.getByRole("alertdialog").waitFor();
  // Takes back the question, not what lies under it.
  await studio.key("Escape");
  await studio.press("Restore it");
  await soon(status).toBe("Edited");
  expect(await layers()).toBeGreaterThan(2);
  await studio.key("Control+S");
  await soon(status).toBe("Saved");
  expect(inFile(documents("Cover.vemble"))).toEqual({ title: "Cover", layers: await layers() });
  await soon(copies).toEqual([]);
});

test("a tab comes back with its view, its selection and its undo steps", async () => {
  await open();
  await newDesign("A");
  await draw(0, 2);
  await studio.press("Zoom in");
  await soon(() => studio.page.getByTitle("Fit artboard").textContent()).not.toBe("67%");
  await studio.page.waitForTimeout(300);
  const zoom = await studio.page.getByTitle("Fit artboard").textContent();
  await newDesign("B");
  await draw();
  await studio.key("Control+Tab");
  expect(await studio.page.locator(".vd-home").getAttribute("aria-pressed")).toBe("true");
  await studio.press("A");
  expect(await studio.page.getByTitle("Fit artboard").textContent()).toBe(zoom);
  await studio.page.getByText("1 selected").waitFor();
  await studio.key("Control+Z");
  await soon(layers).toBe(1);
  await studio.key("Control+Shift+Z");
  await soon(layers).toBe(2);
});

test("what stands half typed is saved with the design, and still there after a look at another tab", async () => {
  await open();
  await newDesign("A");
  await draw();
  const width = studio.page.getByRole("textbox", { name: "W", exact: true });
  await width.click();
  await studio.type("540");
  await studio.key("Control+S");
  await studio.chooseFile(documents("A.vemble"));
  await soon(status).toBe("Saved");
  const layer = () => JSON.parse(readFileSync(documents("A.vemble"), "utf8")).document.artboards[0].layers[0];
  expect(layer().w).toBe(50);
  await studio.find("Rectangle", "treeitem").locator("span.name").dblclick();
  await studio.type("Moon");
  await studio.key("Control+S");
  await soon(() => layer().name).toBe("Moon");

  await width.click();
  await studio.type("270");
  await studio.key("Control+Tab");
  await studio.press("A");
  await soon(() => width.inputValue()).toBe("270");
});

test("designs that were closed leave nothing in the page", async () => {
  await open({ prefs: { confirmClose: false } });
  const workAndClose = async (times: number) => {
    for (let time = 0; time < times; time++) {
      await newDesign("A");
      await draw(0, 2);
      await studio.take("Paint bucket");
      await studio.press([500, 700]);
      await soon(() => studio.find("Paint fill", "treeitem").count()).toBe(1);
      await studio.take("Brush");
      await studio.drag([
        [420, 500],
        [600, 560],
      ]);
      await lookAtDesign(studio);
      // It waits for a press anywhere on the screen.
      await studio.press(studio.find("Eyedropper").last());
      await studio.press("Close A");
      await studio.page.locator(".vd-home-screen").waitFor();
    }
    return weigh(studio);
  };
  const before = await workAndClose(1);
  const after = await workAndClose(2);
  expect(after.designs).toBe(0);
  // A single workspace has hundreds of both.
  expect(after.nodes - before.nodes).toBeLessThan(60);
  expect(after.listeners - before.listeners).toBeLessThan(60);
});

test("two unsaved designs: Cancel keeps both, Save All keeps them in files, and they open again", async () => {
  await open();
  await newDesign("A");
  await draw();
  await newDesign("B");
  await draw(0, 2);
  await studio.press("Close window");
  expect(await studio.answer("Cancel")).toContain("You have 2 designs with unsaved changes.");
  await studio.press("Close window");
  await studio.answer("Save All");
  await studio.chooseFile(documents("A.vemble"));
  await studio.chooseFile(null);
  await soon(status).toBe("Not saved yet");
  expect(await tabs()).toEqual(["A", "B"]);

  await studio.press("Close window");
  expect(await studio.answer("Save")).toContain("Save changes to “B” before closing?");
  await studio.chooseFile(documents("B.vemble"));
  await studio.ended();
  expect([inFile(documents("A.vemble")), inFile(documents("B.vemble"))]).toEqual([
    { title: "A", layers: 1 },
    { title: "B", layers: 2 },
  ]);
  await studio.start();
  await soon(tabs).toEqual(["A", "B"]);
  expect(await status()).toBe("Saved");
});

test("who doesn't want to be asked finds the work at the next start; Don't Save throws it away", async () => {
  await open({ prefs: { confirmClose: false } });
  await newDesign("A");
  await draw();
  await studio.press("Close window");
  await studio.ended();
  await studio.start();
  await studio.press("Restore it");
  await soon(layers).toBe(1);
  await studio.press("Settings");
  // Keys of the menu don't reach what lies under a dialog.
  await studio.key("Control+W");
  await studio.press("Ask before closing unsaved designs");
  await studio.key("Escape");
  await studio.press("Close window");
  await studio.answer("Don't Save");
  await studio.ended();
  expect(copies()).toEqual([]);
});

test("preferences act at once, and after a restart", async () => {
  await open();
  await studio.press("Settings");
  await studio.press("Appearance");
  await studio.press("Large");
  // Everything moves to its new place before the next press.
  await soon(() => studio.evaluate(() => document.documentElement.style.zoom)).toBe("1.1");
  for (const choice of ["Sea glass", "Light", "Reduce motion"]) await studio.press(choice);
  await studio.press("Performance");
  for (const choice of ["Best", "200", "Huge"]) await studio.press(choice);
  const marks = () =>
    studio.evaluate(() => [
      document.documentElement.dataset.accent,
      document.documentElement.dataset.pasteboard,
      document.documentElement.classList.contains("calm"),
      Number(document.documentElement.style.zoom),
      ...["quality", "history-limit", "cache-mp"].map((key) => localStorage.getItem(`vemble-${key}`)),
    ]);
  const chosen = ["mint", "light", true, 1.1, "best", "200", "320"];
  await soon(marks).toEqual(chosen);
  const stored = () => JSON.parse(readFileSync(join(studio.userData, "prefs.json"), "utf8"));
  await soon(stored).toMatchObject({ accent: "mint", cache: 320 });
  await studio.kill();
  await studio.start();
  await soon(marks).toEqual(chosen);
});

test("a full disk leaves the old file whole and says what to do", async (context) => {
  await open();
  const stick = documents("Stick");
  mkdirSync(stick);
  try {
    execFileSync("mount", ["-t", "tmpfs", "-o", "size=64k", "none", stick], { stdio: "ignore" });
  } catch {
    return context.skip("Only who may mount can make a full disk.");
  }
  disk = stick;
  const design = join(stick, "A.vemble");
  await newDesign("A");
  await studio.key("Control+S");
  await studio.chooseFile(design);
  await soon(status).toBe("Saved");
  const filler = join(stick, "filler");
  try {
    writeFileSync(filler, Buffer.alloc(2 ** 17));
  } catch {}
  await draw();
  await studio.key("Control+S");
  await studio.page.getByText("The disk is full, so “A.vemble” wasn't saved.").waitFor();
  expect([await status(), inFile(design).layers]).toEqual(["Edited", 0]);
  rmSync(filler);
  await studio.key("Control+S");
  await soon(status).toBe("Saved");
  expect(inFile(design).layers).toBe(1);
});

test("a page that was seen whole stays whole in a larger interface, and is as before after it", async () => {
  await open();
  await makeDesign(studio, 1200, 1500);
  const heights = async () => {
    const [page, stage] = await Promise.all(
      [".vm3-page", ".vemble-stage-free"].map((each) => studio.page.locator(each).first().boundingBox()),
    );
    return { page: Math.round(page!.height), room: Math.round(stage!.height) };
  };
  const before = await heights();
  await studio.press("Settings");
  await studio.press("Appearance");
  await studio.page.getByText("Larger", { exact: true }).click();
  await soon(async () => (await heights()).room).toBeLessThan(before.room);
  await soon(async () => {
    const { page, room } = await heights();
    return page < room && page > 0.7 * room;
  }).toBe(true);
  await studio.page.getByText("Standard", { exact: true }).click();
  await soon(heights).toEqual(before);
});
