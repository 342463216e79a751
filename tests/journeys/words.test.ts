import { expect, onTestFinished, test } from "vitest";
import { seededRandom } from "../../src/base/random.ts";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

async function openText(): Promise<{ studio: Studio; words: () => Promise<string> }> {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  await makeDesign(studio);
  await studio.take("Text");
  await studio.press([800, 500]);
  const field = studio.page.getByLabel("Edit text");
  await field.waitFor();
  return { studio, words: () => field.inputValue() };
}

const undoButton = (studio: Studio) =>
  studio.page.locator(".vemble-top-bar").getByRole("button", { name: "Undo" });

test("button, menu and key take back the same single step, in the text and after it", async () => {
  const { studio, words } = await openText();
  await studio.key("Control+A");
  await studio.type("Salt");
  await studio.key("Enter");
  await studio.type("moth");
  await undoButton(studio).click();
  expect(await words()).toBe("Salt\n");
  await studio.key("Control+Z");
  expect(await words()).toBe("Salt");
  await studio.key("Control+Shift+Z");
  await studio.key("Control+A");
  await studio.type("sea");
  await studio.key("Escape");
  const name = () => studio.page.getByRole("treeitem").nth(1).innerText();
  await expect.poll(name).toContain("sea");
  await studio.key("Control+Z");
  await expect.poll(name).toContain("Salt");
  await studio.key("Control+Shift+Z");
  await expect.poll(name).toContain("sea");
});

test("whatever is typed, cut, pasted and taken back, the words are those of a plain text", async () => {
  const { studio, words } = await openText();
  const random = seededRandom(7);
  const pick = <Item>(items: readonly Item[]): Item => items[Math.floor(random() * items.length)]!;
  await studio.key("Control+A");
  await studio.type("Saltmoth");
  /** What stood before each step, as the steps are undone */
  const states: string[] = [];
  for (let act = 0; act < 25; act++) {
    states.push(await words());
    const before = states.at(-1)!;
    const way = pick(["type", "cut and paste", "delete", "undo and redo"]);
    if (way === "type") {
      await studio.key(pick(["Home", "End", "Control+A"]));
      await studio.type(pick(["sea", "a", "the last light"]));
    } else if (way === "cut and paste") {
      await studio.key("Control+A");
      await studio.page.evaluate(() => document.execCommand("cut"));
      await studio.key("Control+V");
      await expect.poll(words).toBe(before);
    } else if (way === "delete") {
      await studio.key("End");
      for (let letter = 0; letter < 3; letter++) await studio.key("Backspace");
      expect(await words()).toBe(before.slice(0, -3));
    } else {
      await undoButton(studio).click();
      const undone = await words();
      await studio.key("Control+Shift+Z");
      expect([await words(), undone === before]).toEqual([before, false]);
    }
    await studio.page.waitForTimeout(30);
  }
});
