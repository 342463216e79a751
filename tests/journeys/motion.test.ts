import { readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import type { KivoKeyframe } from "../../src/kivo/model/records/keyframe.ts";
import { createProject, type KivoProject } from "../../src/kivo/model/records/project.ts";
import { openFilm } from "../hand/open-film.ts";
import { openStudio } from "../hand/studio.ts";

test("a title moves from diamond to diamond along a curve that is shaped by hand", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const { page } = studio;
  await openFilm(studio, createProject("Eased", 1280, 720, 30));
  const inspector = page.getByRole("region", { name: "Inspector" });
  const positionX = inspector.locator(".vm3-keyed", { hasText: "Position X" });
  const set = async (value: number) => {
    await positionX.getByRole("textbox").click();
    await studio.key("Control+A");
    await studio.type(String(value));
    await studio.key("Enter");
  };
  const shown = async () => Number(await positionX.getByRole("textbox").inputValue());
  const move = async (key: string, times: number) => {
    for (let time = 0; time < times; time++) await studio.key(key);
  };
  const undone = async () => {
    await studio.key("Control+Z");
    return page.locator(".vm3-toast").last().textContent();
  };
  const keys = async (): Promise<Record<string, readonly KivoKeyframe[]>> => {
    await studio.key("Control+S");
    await page.locator("small[role=status]", { hasText: /^Saved$/ }).waitFor();
    const path = join(studio.home, "Documents", "Eased.vemblekivo");
    return (JSON.parse(readFileSync(path, "utf8")) as KivoProject).clips[0]!.keys;
  };

  await studio.press("Titles & graphics");
  await page.locator(".kv-tile", { hasText: /^Text$/ }).click();
  await inspector.getByRole("tab", { name: "Video" }).click();
  await set(-300);
  await positionX.getByRole("button", { name: "Keyframe", exact: true }).click();
  await move("Shift+ArrowRight", 2);
  await set(300);
  await move("Shift+ArrowLeft", 1);
  expect(await shown()).toBe(0);

  await studio.press(studio.find("Graph", "button"));
  await studio.press("Position X -300.00 @ 0");
  const [x, y] = await studio.point("Position X: handle after 0");
  await studio.drag([
    [x, y],
    [x, y - 80],
  ]);
  // The playhead still stands in the middle of the stretch.
  expect(await shown()).toBeGreaterThan(50);
  expect(await undone()).toContain("Undid shape curve");
  expect(await shown()).toBe(0);
  expect(await undone()).toContain("Undid change");

  await inspector.getByRole("tab", { name: "Motion" }).click();
  await inspector.getByRole("button", { name: "Pop in" }).click();
  await studio.press("Scale 1.00 @ 15");
  await studio.key("F9");
  expect((await keys())["scale"]![0]).toMatchObject({ f: 0, ease: "bezier", bz: [0.33, 0, 0.67, 1] });
});
