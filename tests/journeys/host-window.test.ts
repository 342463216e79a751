import { existsSync } from "node:fs";
import { join } from "node:path";
import { afterEach, expect, test } from "vitest";
import { openStudio, type Studio, type StudioSetup, until } from "../hand/studio.ts";

let studio: Studio;
afterEach(() => studio.close());

/** The host alone, under a page that says it is ready and collects what the host tells it. */
async function openHost(setup: StudioSetup = {}): Promise<void> {
  studio = await openStudio({ page: "<input aria-label='Name'><main tabindex='-1'>Page</main>", ...setup });
  await listen();
}

const listen = () =>
  studio.evaluate(() => {
    const desktop = globalThis.vembleDesktop!;
    const heard: unknown[] = [];
    Object.assign(globalThis, { heard });
    desktop.onOpenPaths((paths) => heard.push(paths));
    desktop.onCloseRequest((reason) => heard.push(reason));
    desktop.onCommand((id) => heard.push(id));
    desktop.ready([]);
  });
const heard = () => studio.evaluate(() => (globalThis as unknown as { heard: unknown[] }).heard);

const place = () => studio.evaluate(() => [screenX, screenY, innerWidth, innerHeight]);

test("the window comes back where it was left, and never closes without the page's approval", async () => {
  await openHost({ width: 1200, height: 700 });
  await studio.evaluate(() => {
    const { drag } = globalThis.vembleDesktop!.frame!;
    for (const phase of ["start", "move", "end"] as const)
      drag({ grip: "move", phase, along: 0, dx: 60, dy: 40 });
  });
  await until(async () => (await place())[0] === 60);
  await studio.evaluate(() => {
    const { drag } = globalThis.vembleDesktop!.frame!;
    for (const phase of ["start", "end"] as const) drag({ grip: "se", phase, along: 0, dx: -100, dy: 50 });
  });
  await until(async () => (await place())[2] === 1100);

  const close = () => studio.evaluate(() => globalThis.vembleDesktop!.frame!.close());
  await close();
  await close();
  await until(async () => (await heard()).length > 0);
  expect(await heard()).toEqual(["close"]);
  await studio.evaluate(() => globalThis.vembleDesktop!.cancelClose());
  await close();
  await until(async () => (await heard()).length > 1);
  await studio.evaluate(() => globalThis.vembleDesktop!.approveClose());
  await studio.ended();
  expect(existsSync(join(studio.userData, "Browser/BrowserMetrics"))).toBe(false);

  await studio.start();
  expect(await place()).toEqual([60, 40, 1100, 750]);
});

test("in full screen a drag moves nothing, and the window's buttons lead out of it", async () => {
  await openHost({ width: 1200, height: 700 });
  const isFull = () => studio.evaluate(() => matchMedia("(display-mode: fullscreen)").matches);
  await studio.key("F11");
  await until(isFull);
  await studio.evaluate(() => {
    const { drag, toggleMaximize } = globalThis.vembleDesktop!.frame!;
    for (const phase of ["start", "move", "end"] as const)
      drag({ grip: "move", phase, along: 0, dx: 60, dy: 40 });
    toggleMaximize();
  });
  await until(async () => !(await isFull()));
  expect(await place()).toEqual([0, 0, 1200, 700]);
});

test("files of the first and of a later start reach the page once it is ready, also after a reload", async () => {
  await openHost({ files: ["a cover.vemble", "notes.txt"] });
  const path = (name: string) => join(studio.home, name);
  await until(async () => (await heard()).length);
  await studio.startSecond(["b.PNG", "c.vemble", "--switch"]);
  await until(async () => (await heard()).length > 1);
  expect(await heard()).toEqual([[path("a cover.vemble")], [path("b.PNG"), path("c.vemble")]]);
  // What was opened can be saved in place.
  await studio.evaluate(
    (filePath) => globalThis.vembleDesktop!.saveFile({ filePath, data: "new" }),
    path("c.vemble"),
  );

  await studio.evaluate(() => location.reload());
  await studio.startSecond(["late.vemble"]);
  await until(() => studio.evaluate(() => !("heard" in globalThis) && Boolean(globalThis.vembleDesktop)));
  await listen();
  await until(async () => (await heard()).length);
  expect(await heard()).toEqual([[path("late.vemble")]]);
});

test("a page that has crashed is loaded again", async () => {
  await openHost();
  const devtools = await studio.page.context().newCDPSession(studio.page);
  void devtools.send("Page.crash").catch(() => undefined);
  await studio.reconnect();
  expect(await studio.evaluate(() => "heard" in globalThis)).toBe(false);
});

test("a relaunch lets the page store its work first", async () => {
  await openHost();
  await studio.evaluate(() => globalThis.vembleDesktop!.relaunch());
  await until(async () => (await heard()).length);
  expect(await heard()).toEqual(["relaunch"]);
});

test("shortcuts of the menu act on keys that nobody took, and leave text fields theirs", async () => {
  await openHost();
  await studio.evaluate(() => {
    const item = (id: string, accelerator: string, more = {}) => ({ label: id, id, accelerator, ...more });
    globalThis.vembleDesktop!.setMenu({
      menus: [
        {
          label: "Edit",
          items: [
            item("undo", "CmdOrCtrl+Z"),
            item("save as", "Shift+CmdOrCtrl+S"),
            item("delete", "Backspace"),
            item("merge", "CmdOrCtrl+E", { enabled: false }),
            item("move tool", "V", { registerAccelerator: false }),
            { label: "Copy", role: "copy", accelerator: "CmdOrCtrl+C" },
            item("zoom in", "CmdOrCtrl+Plus"),
            item("taken", "CmdOrCtrl+K"),
          ],
        },
      ],
    });
    window.addEventListener("keydown", (event) => event.key === "k" && event.preventDefault());
  });
  for (const place of ["Name", null]) {
    if (place) await studio.press(place);
    else await studio.press([700, 500]);
    for (const chord of ["Control+z", "Backspace", "Control+e", "v", "Control+c", "Control+k"])
      await studio.key(chord);
    await studio.key("Control+Shift+S");
  }
  await studio.key("Control+=");
  expect(await heard()).toEqual(["save as", "undo", "delete", "save as", "zoom in"]);
});

test("a page that says it is ready as soon as it runs gets the files of the command line", async () => {
  studio = await openStudio({
    files: ["early.vemble"],
    page: `Page<script>
      vembleDesktop.onOpenPaths((paths) => { document.title = paths.join(); });
      vembleDesktop.ready();
    </script>`,
  });
  await expect.poll(() => studio.page.title()).toBe(join(studio.home, "early.vemble"));
});
