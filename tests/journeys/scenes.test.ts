import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { join } from "node:path";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import {
  newScene,
  newSceneObject,
  type SceneDocument,
  type Vector,
} from "../../src/brontivo/model/records/index.ts";
import { writeScene } from "../../src/brontivo/model/scene-file.ts";
import { decodePng } from "../golden/png.ts";
import { openStudio, type Studio, until } from "../hand/studio.ts";
import { judgeFilm } from "../media/films.ts";

let studio: Studio;
beforeAll(async () => {
  studio = await openStudio();
  await studio.press("Brontivo");
});
beforeEach(async () => {
  // One that failed may have stopped inside a scene.
  await home().or(studio.page.locator(".bv-canvas")).first().waitFor();
  if (await home().isHidden()) await leave();
});
afterAll(() => studio.close());

const library = () => join(studio.home, "Documents/Brontivo");
const files = () => readdirSync(join(library(), "Scenes")).filter((name) => name.endsWith(".bvscene"));
const stored = (title: string): SceneDocument =>
  JSON.parse(
    readFileSync(join(library(), "Scenes", files().find((name) => name.startsWith(title))!), "utf8"),
  );
const home = () => studio.page.locator(".bv-home");
const leave = async () => {
  await studio.press("Back to your scenes");
  await home().waitFor();
};
const openCard = async (title: string) => {
  await studio.page.locator(".bv-scene", { hasText: title }).locator(".open").click();
  await studio.page.getByText("Placement").or(studio.page.getByText("Saved")).first().waitFor();
};

test("a scene saves itself, and opens as it was left", async () => {
  await studio.press("New scene");
  await studio.press("Furniture");
  await studio.press("Chair");
  await studio.press("Front");
  await until(() => files().length === 1 && stored("Untitled scene").objects.length === 1);
  await leave();
  const left = stored("Untitled scene");
  expect(JSON.parse(left.extensions["vemble.view"]!).yaw).toBeCloseTo(0);
  await studio.page.locator(".bv-scene img").waitFor();
  await openCard("Untitled scene");
  await studio.page
    .getByRole("button", { name: "Front" })
    .and(studio.page.locator("[aria-pressed=true]"))
    .waitFor();
  await leave();
  expect(stored("Untitled scene")).toEqual(left);
});

test("a drag is one undo step, and Escape takes it back", async () => {
  await openCard("Untitled scene");
  await studio.press("Furniture");
  await studio.press("Barrel");
  await studio.press("Fit");
  await studio.press("3D");
  const place = () => studio.page.getByLabel("Position X").inputValue();
  const first = await place();
  const canvas = studio.page.locator(".bv-canvas");
  // The view is on its way for a moment.
  await studio.page.waitForTimeout(800);
  await studio.key("f");
  await studio.page.waitForTimeout(800);
  const [x, y] = await studio.point(canvas);
  const { mouse } = studio.page;
  const drag = async () => {
    await mouse.move(x, y);
    await mouse.down();
    for (let step = 1; step <= 5; step++) await mouse.move(x + step * 20, y);
  };
  await drag();
  await mouse.up();
  const moved = await place();
  expect(moved).not.toBe(first);
  await studio.key("Control+Z");
  expect(await place()).toBe(first);
  await studio.key("Control+Shift+Z");
  expect(await place()).toBe(moved);
  await studio.key("Control+Z");
  await drag();
  await studio.key("Escape");
  await mouse.up();
  expect(await place()).toBe(first);
  await studio.key("Control+Shift+Z");
  expect(await place()).toBe(moved);
  await studio.key("Control+Z");
  // What was selected last may be gone.
  await studio.press("Sofa");
  await studio.key("Control+A");
  await studio.key("Control+Z");
  await drag();
  await mouse.up();
  expect(await place()).not.toBe(first);
  await leave();
});

test("clicks lay a table, and who is put on a chair sits at it", async () => {
  const { page } = studio;
  const card = (name: string) => page.getByTitle(`Add ${name}`);
  await studio.press("New scene");
  await page.getByLabel("Scene title").first().fill("Supper");
  await studio.press("Furniture");
  await card("Table").click();
  await card("Chair").click();
  await card("Chair").click();
  await studio.press("Props");
  await card("Mug").click();
  await studio.press("Characters");
  await page.getByRole("region", { name: "Objects" }).getByRole("button", { name: "Chair" }).first().click();
  await studio.key("f");
  // The view is on its way for a moment.
  await page.waitForTimeout(800);
  const [x, y] = await studio.point(card("Hero"));
  const [onX, onY] = await studio.point(page.locator(".bv-canvas"));
  await page.mouse.move(x, y);
  await page.mouse.down();
  for (const part of [0.05, 0.3, 0.7, 1])
    await page.mouse.move(x + (onX - x) * part, y + (onY - y) * part, { steps: 3 });
  await page.mouse.up();
  await card("Noble").click();
  await leave();
  const [table, chair, other, mug, hero, noble] = stored("Supper").objects;
  expect(mug!.transform.position.y).toBeCloseTo(0.75, 1);
  expect(hero!.character!.pose).toBe("sit");
  expect(hero!.transform.rotation.y).toBe(chair!.transform.rotation.y);
  expect(noble!.character!.pose).toBe("sit");
  expect(noble!.transform.rotation.y).toBe(other!.transform.rotation.y);
  expect(table!.transform.position.y).toBe(0);
});

test("people come in side by side, and stand on every hill that comes under them", async () => {
  const { page } = studio;
  await studio.press("New scene");
  await page.getByLabel("Scene title").first().fill("Hill");
  // Two landscapes left to chance may be equally high where the people stand.
  const chance = (value: number) =>
    studio.evaluate((same) => {
      Math.random = () => same;
    }, value);
  await chance(0.3);
  for (const name of ["Hero", "Noble", "Mage"]) await page.getByTitle(`Add ${name}`).click();
  await studio.press("Landscapes & water");
  await page.getByTitle("Add Hills").click();
  const isSaved = () => files().some((name) => name.startsWith("Hill"));
  const height = () => (isSaved() ? stored("Hill").objects[0]!.transform.position.y : 0);
  await until(() => height() > 0.5);
  const first = height();
  await chance(0.7);
  await studio.press("New landscape");
  await until(() => Math.abs(height() - first) > 0.01);
  await studio.key("Control+Z");
  await until(() => height() === first);
  await studio.press("Sculpt");
  await studio.press("Raise");
  const [x, y] = await studio.point(page.locator(".bv-canvas"));
  await studio.drag([
    [x - 20, y],
    [x + 20, y],
    [x - 10, y + 5],
  ]);
  await until(() => height() > first + 0.05);
  await studio.key("Escape");
  await studio.key("Control+Z");
  await until(() => height() === first);
  await studio.key("Control+Z");
  await leave();
  const places = stored("Hill").objects.map(({ transform }) => transform.position);
  expect(places.map(({ y }) => y)).toEqual([0, 0, 0]);
  const [hero, noble, mage] = places as [Vector, Vector, Vector];
  for (const [one, other] of [
    [hero, noble],
    [noble, mage],
    [mage, hero],
  ] as const)
    expect(Math.hypot(one.x - other.x, one.z - other.z)).toBeGreaterThan(0.5);
});

test("a scene leaves as a film of all its pictures, and nothing is left of one that was stopped", async () => {
  const { page } = studio;
  const scene = { ...newScene("Short"), objects: [newSceneObject("Chair", "bv.starter.chair", "furniture")] };
  const short = { ...scene, animation: { ...scene.animation, duration: 1 } };
  writeFileSync(join(library(), "Scenes/Short.bvscene"), writeScene(short));
  await studio.evaluate(() => window.dispatchEvent(new Event("focus")));
  await openCard("Short");
  await studio.press("Export");
  const sheet = page.getByRole("dialog", { name: "Export" });
  await sheet.getByRole("tab", { name: "Video" }).click();
  await sheet.getByLabel("Size").selectOption("720p");
  await sheet.getByText("24 fps").click();
  const films = join(studio.home, "Downloads");
  const start = async (name: string) => {
    await sheet.getByRole("button", { name: "Export…" }).click();
    await studio.chooseFile(join(films, name));
    await sheet.getByText(/^Frame \d+ of 24/).waitFor();
  };
  await start("stopped.mp4");
  await sheet.getByRole("button", { name: "Stop" }).click();
  await sheet.getByRole("button", { name: "Cancel" }).waitFor();
  expect(readdirSync(films)).toEqual([]);

  await start("short.mp4");
  await sheet.waitFor({ state: "detached" });
  const { complaints, streams } = await judgeFilm(readFileSync(join(films, "short.mp4")));
  expect(complaints).toBe("");
  expect(streams).toMatchObject([{ codec_name: "h264", nb_frames: "24" }]);
  await leave();
});

test("what this version can't fully read opens as a copy, and its file stays", async () => {
  const chair = newSceneObject("Chair", "bv.starter.chair", "furniture");
  const text = writeScene({ ...newScene("Later"), objects: [chair] }).replace(
    /"schemaVersion": \d+/,
    '"schemaVersion": 99',
  );
  writeFileSync(join(library(), "Scenes/Later.bvscene"), text);
  await studio.evaluate(() => window.dispatchEvent(new Event("focus")));
  await openCard("Later");
  await until(() => files().some((name) => name.startsWith("Later (copy)")));
  expect(readFileSync(join(library(), "Scenes/Later.bvscene"), "utf8")).toBe(text);
  await leave();
});

test("who can't save stays with her scene until there is a place for it", async () => {
  await openCard("Later (copy)");
  renameSync(library(), `${library()} away`);
  writeFileSync(library(), "in the way");
  await studio.press("Furniture");
  await studio.press("Table");
  await studio.press("Back to your scenes");
  await studio.page.getByText("“Later (copy)” isn't saved").waitFor();
  await studio.press("Cancel");
  expect(existsSync(join(library(), "Scenes"))).toBe(false);
  rmSync(library());
  renameSync(`${library()} away`, library());
  mkdirSync(join(library(), "Scenes"), { recursive: true });
  await leave();
  expect(stored("Later (copy)").objects).toHaveLength(2);
});

test("a scene that is opened first of all shows its rocks before the sea", async () => {
  const fresh = await openStudio();
  try {
    const file = join(fresh.home, "Documents/Stage.bvscene");
    copyFileSync("examples/Saltmoth stage.bvscene", file);
    await fresh.startSecond([file]);
    await fresh.page.locator(".bv-canvas").waitFor();
    // Rocks are darker than sea and sky behind them.
    const isRock = async () => {
      const { width, data } = decodePng(await fresh.screenshot());
      const [rock, sea] = [980, 1240].map((x) => data[4 * (640 * width + x)]!);
      return rock! < sea! - 25;
    };
    await fresh.page.waitForTimeout(2500);
    await until(isRock, 20);
  } finally {
    await fresh.close();
  }
});
