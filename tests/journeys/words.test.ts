import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { seededRandom } from "../../src/base/random.ts";
import { designFromArtboards } from "../../src/design/document.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import { makeDesign } from "../hand/new-design.ts";
import { openDesign } from "../hand/open-design.ts";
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

test("a colour that is dragged for some words is one step", async () => {
  const { studio, words } = await openText();
  await studio.type("Salt");
  await studio.key("Enter");
  await studio.key("Control+A");
  await studio.press("Colour of the selected words");
  const square = (await studio.page.locator(".vmcp-square").boundingBox())!;
  await studio.drag([5, 20, 40, 60, 80].map((way) => [square.x + way, square.y + way]));
  await studio.press("Done");
  await studio.key("Control+Z");
  expect(await words()).toBe("Salt\n");
  await studio.key("Control+Z");
  expect(await words()).toBe("Salt");
});

test("words of several sizes can all get the size that is shown", async () => {
  const { studio } = await openText();
  const size = studio.page.getByLabel("Size of the selected words");
  const resize = async (pixels: string) => {
    await studio.press(size);
    await studio.type(pixels);
    await studio.key("Enter");
    await studio.page.locator(".vm3-text-editor:focus").waitFor({ state: "attached" });
  };
  await studio.type("Salt moth");
  await studio.key("Control+Shift+ArrowLeft");
  const usual = await size.inputValue();
  await resize("80");
  await studio.key("Control+A");
  expect(await size.inputValue()).toBe(usual);
  await resize(usual);
  await studio.key("End");
  await studio.key("Control+Shift+ArrowLeft");
  expect(await size.inputValue()).toBe(usual);
});

test("whoever types over a countdown hears how to see those words", async () => {
  const studio = await openStudio();
  onTestFinished(() => studio.close());
  const bind = { bookID: "", field: "countdown", date: "2020-01-01" };
  const text = createLayer("text", { text: "Soon", bind, w: 100, h: 100, x: 0, y: 0, fontSize: 200 });
  const page = { name: "Page", width: 800, height: 800, background: "#ffffff", layers: [text] };
  await openDesign(studio, designFromArtboards([page]));
  await studio.press(await studio.point(studio.page.locator(".vm3-page"), [0.3, 0.15]), { times: 2 });
  await studio.type("Now");
  await studio.key("Escape");
  await studio.page.getByText("This text goes on showing its date.").first().waitFor();
});

test("the first save asks for a name, and one goes on typing where one was", async () => {
  const { studio, words } = await openText();
  await studio.key("Control+A");
  await studio.type("Salt");
  await studio.key("Control+S");
  await studio.chooseFile(join(studio.home, "Documents/cover.vemble"));
  await studio.page.getByText("Saved “cover.vemble”").first().waitFor();
  await studio.type("moth");
  expect(await words()).toBe("Saltmoth");
});

test("whatever is done in three texts, by key, menu or button, the words are those of plain strings", async () => {
  const { studio } = await openText();
  const random = seededRandom(7);
  const pick = <Item>(items: readonly Item[]): Item => items[Math.floor(random() * items.length)]!;
  const fromMenu = async (name: string) => {
    await studio.find("Edit", "button").click();
    await studio.page.getByRole("menuitem", { name: new RegExp(`^${name}`) }).click();
  };
  const ways = (key: string, name: string) => [() => studio.key(key), () => fromMenu(name)];
  const undo = [...ways("Control+Z", "Undo"), () => undoButton(studio).click()];
  const redo = ways("Control+Shift+Z", "Redo");
  /** All letters at once: on a busy machine the pauses between them would make steps of their own. */
  const write = (words: string) => studio.page.keyboard.insertText(words);
  const heights = [300, 500, 700];
  const open = async (text: number) => {
    await studio.press([608, heights[text]! + 12], { times: 2 });
    await studio.page.getByLabel("Edit text").waitFor();
  };

  await studio.key("Escape");
  await studio.key("Delete");
  for (const height of heights) {
    await studio.take("Text");
    await studio.press([600, height]);
    await write("salt");
    await studio.key("Escape");
  }
  /** The words of all three after each step, and where in them we are */
  const states = [["salt", "salt", "salt"]];
  let at = 0;
  const shown = async () =>
    (await studio.page.getByRole("treeitem").allInnerTexts())
      .slice(1)
      .map((row) => row.replace(/^Aa\s*/i, "").trim())
      .reverse();
  const isRight = () => expect.poll(shown).toEqual(states[at]!.map((words) => words || "Text"));
  const step = (text: number, words: string) => {
    states.splice(at + 1, states.length, states[at]!.with(text, words));
    at += 1;
  };

  for (let act = 0; act < 20; act++) {
    const text = pick([0, 1, 2]);
    const before = states[at]![text]!;
    const what = pick(["type", "type", "delete", "style", "cut and paste", "undo", "undo"]);
    const steps = Math.min(at, pick([1, 2, 3]));
    if (what !== "undo" || random() < 0.5) await open(text);
    if (what === "type") {
      const typed = pick(["sea", "a", "moth"]);
      const place = pick(["Home", "End", "Control+A"]);
      await studio.key(place);
      await write(typed);
      step(text, { Home: typed + before, End: before + typed, "Control+A": typed }[place]!);
    } else if (what === "delete" && before.length > 2) {
      await studio.key("End");
      for (let letter = 0; letter < 2; letter++) await studio.key("Shift+ArrowLeft");
      await studio.key("Delete");
      step(text, before.slice(0, -2));
    } else if (what === "style") {
      await studio.key("Control+A");
      await studio.key("Control+B");
      step(text, before);
    } else if (what === "cut and paste") {
      await studio.key("Control+A");
      await pick(ways("Control+X", "Cut"))();
      step(text, "");
      await isRight();
      await pick(ways("Control+V", "Paste"))();
      step(text, before);
    } else if (what === "undo") {
      for (let back = 0; back < steps; back++) {
        await pick(undo)();
        at -= 1;
        await isRight();
      }
      const stays = random() < 0.3 && !states[at]!.includes("");
      for (let forth = 0; forth < (stays ? 0 : steps); forth++) {
        await pick(redo)();
        at += 1;
        await isRight();
      }
    }
    await isRight();
    await studio.key("Escape");
  }
});
