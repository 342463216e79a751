import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { compare } from "../golden/golden.ts";
import { decodePng, encodePng } from "../golden/png.ts";
import { memoryByProcess, ownMemory, studioMemory } from "../hand/memory.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio, type Studio, until } from "../hand/studio.ts";
import { act, answerDialog, chanceFrom, newDesign, type Table } from "./acts.ts";
import { memoryAfterClosing, mostLeft } from "./close-tabs.ts";
import {
  difference,
  leaveOutlines,
  leftovers,
  lookAtDesign,
  openDesign,
  watchForHanging,
  weigh,
} from "./look.ts";

/**
 * A random but sensible hand: it draws, styles, undoes, opens and saves for minutes. The log must stay empty, undo
 * must bring back every moment as it was, and the memory must be level from round to round.
 */
export default async function randomHand({ minutes = 5, seed = 1, windows = 1 }): Promise<boolean> {
  const sound = await Promise.all(
    Array.from({ length: windows }, (_, place) => use(seed + place, minutes * 60_000)),
  );
  return sound.every(Boolean);
}

const roundTime = 120_000;
const passing = 21_000;
/** Pictures, each after 1.5 s, in which a busy machine has to get the page sharp */
const sharpening = 8;

async function use(seed: number, time: number): Promise<boolean> {
  const studio = await openStudio({ complaints: /./, prefs: { history: 1000 } });
  const done: string[] = [];
  let faults = 0;
  let count = 0;
  let read = 0;
  let said = 0;
  const fault = async (text: string) => {
    faults++;
    console.log(`! seed ${seed}, act ${count}: ${text}\n    after ${done.slice(-8).join(" · ")}`);
    await studio.screenshot(`pictures/hand-${seed}-${faults}.png`).catch(() => undefined);
  };
  const table: Table = {
    studio,
    chance: chanceFrom(seed),
    photos: await makePhotos(studio),
    say: (text) => void done.push(text),
  };
  await answerChoosers(studio, table.photos[1]);
  const hanging = await watchForHanging(studio);
  const end = Date.now() + time;
  const weights: string[] = [];
  try {
    const [empty, emptyParts] = [ownMemory(studio), memoryByProcess(studio)];
    while (Date.now() < end && faults < 12) {
      const roundEnd = Math.min(end, Date.now() + roundTime);
      const moments: Moments = new Map();
      await newDesign(table);
      while (Date.now() < roundEnd && faults < 12) {
        count++;
        const begin = performance.now();
        try {
          await act(table);
        } catch (error) {
          if (!(await isInTheWay(studio))) await fault(String(error).slice(0, 300));
        }
        const seconds = (performance.now() - begin) / 1000;
        if (seconds > 10) table.say(`(${seconds.toFixed(0)} s)`);
        await remember(studio, moments, done.slice(said).join(" · ")).catch(() => undefined);
        said = done.length;
        for (const text of studio.log.slice(read)) if (!text.startsWith("[save-files]")) await fault(text);
        read = studio.log.length;
        const hung = await hanging().catch(() => 0);
        if (hung) await fault(`The page hung for ${(hung / 1000).toFixed(0)} s`);
      }
      const problems = await undoAndRedoAll(table, moments).catch(async (error) =>
        (await isInTheWay(studio)) ? [] : [String(error).slice(0, 300)],
      );
      for (const problem of problems) await fault(problem);
      await closeAll(table);
      // What is kept for the next stroke goes by itself when there is none.
      await studio.page.waitForTimeout(passing);
      const { heap, nodes, listeners, designs } = await weigh(studio);
      weights.push(
        `${(heap / 2 ** 20).toFixed(1)} MB ${nodes} nodes ${listeners} listeners ${designs} closed designs, the studio takes ${studioMemory(studio).toFixed(0)} MB`,
      );
      console.log(`seed ${seed}: ${count} acts, ${weights.at(-1)}`);
      if (process.env.SOAK_TALK) console.log([done.join(" · "), ...(await leftovers(studio))].join("\n    "));
    }
    const left = (await memoryAfterClosing(studio)) - empty;
    console.log(
      `seed ${seed}: closed, it takes ${left.toFixed(0)} MB more than at its start\n    ${emptyParts}\n    ${memoryByProcess(studio)}`,
    );
    if (left > mostLeft) await fault(`Closing leaves ${left.toFixed(0)} MB behind`);
  } catch (error) {
    await fault(`The try ended: ${String(error).slice(0, 300)}`);
  } finally {
    await studio.close();
  }
  return faults === 0;
}

/** A dialog for files comes when the files are ready, at times under the hand; a design closes once it is saved. */
async function isInTheWay({ page }: Studio): Promise<boolean> {
  const dialogs = await page.locator("dialog[open], [role=dialog], [role=alertdialog]").count();
  return dialogs > 0 || !(await page.locator(".vemble-editor").count());
}

/** Tab by tab: the print of each state by the number of steps before it, and that number when last looked at */
type Moments = Map<number, { readonly prints: Map<number, number>; at: number; readonly trail: string[] }>;

/** `done`: what was done since the last time */
async function remember(studio: Studio, moments: Moments, done = ""): Promise<void> {
  // What a dialog tries out may yet be taken back, and other steps come in its place.
  if (await isInTheWay(studio)) return;
  const now = await lookAtDesign(studio);
  if (!now) return;
  const tab = moments.get(now.id) ?? { prints: new Map<number, number>(), at: 0, trail: [] };
  tab.trail.push(`${now.past} (${now.future} undone) ${now.print} after ${done}`);
  moments.set(now.id, tab);
  // What was done since may have gone another way than the steps known from before.
  for (const step of tab.prints.keys()) if (step > Math.min(tab.at, now.past)) tab.prints.delete(step);
  tab.prints.set(now.past, now.print);
  tab.at = now.past;
}

/** Back to the first step and forth again: each moment as it was, and at the end the same picture. */
async function undoAndRedoAll(table: Table, moments: Moments, mayRepeat = 2): Promise<string[]> {
  const { studio } = table;
  const problems: string[] = [];
  await clearTheWay(table);
  if (!(await studio.page.locator(".vemble-editor").count())) return problems;
  for (let times = 0; times < 3; times++) await studio.key("Escape");
  await studio.take("Select");
  // Undo would only drop what is still being removed.
  await until(async () => !(await studio.page.getByText(/^Removing —/).count()), 60);
  await redoAll(table);
  await leaveOutlines(studio);
  await fitAll(studio);
  let picture = await pictureOf(studio);
  for (let times = 0; times < sharpening; times++) {
    const next = await pictureOf(studio);
    if (next.equals(picture)) break;
    picture = next;
  }
  // By now the photos that were dropped last have come.
  await remember(studio, moments);
  const last = (await lookAtDesign(studio))!;
  const steps = moments.get(last.id)!.prints;
  for (let now = last; now.past; ) {
    await studio.key("Control+Z");
    const next = (await lookAtDesign(studio))!;
    if (next.past === now.past && (await clearTheWay(table))) continue;
    // Work that takes its time, such as letters that become outlines, was done only now, and is a step of its own.
    if (next.past === now.past && next.print !== now.print && mayRepeat)
      return undoAndRedoAll(table, moments, mayRepeat - 1);
    if (next.past !== now.past - 1) problems.push(`Undo went from step ${now.past} to ${next.past}`);
    const then = steps.get(next.past);
    if (then !== undefined && then !== next.print) {
      const where = await difference(studio, [then, next.print]);
      const near = moments
        .get(last.id)!
        .trail.filter((line) => Math.abs(Number(line.split(" ")[0]) - next.past) < 4);
      const way = near.slice(-30).join("\n      ");
      problems.push(`Undo to step ${next.past} gives ${next.print}, another design: ${where}\n      ${way}`);
    }
    if (next.past >= now.past) return problems;
    now = next;
  }
  await redoAll(table);
  if ((await lookAtDesign(studio))!.print !== last.print) problems.push("Redo ends in another design");
  await fitAll(studio);
  let after = compare(decodePng(picture), decodePng(await pictureOf(studio)));
  for (let times = 0; after.share > 0.001 && times < sharpening; times++)
    after = compare(decodePng(picture), decodePng(await pictureOf(studio)));
  if (after.share > 0.001) {
    const name = `pictures/redone-${Date.now()}`;
    mkdirSync("pictures", { recursive: true });
    writeFileSync(`${name}.png`, encodePng(after.picture));
    writeFileSync(`${name}.json`, await openDesign(studio));
    problems.push(
      `After undo and redo ${(after.share * 100).toFixed(2)} % of the picture differs: ${name}.png`,
    );
  }
  table.say(`undo and redo of ${last.past} steps`);
  return problems.slice(0, 3);
}

async function redoAll(table: Table): Promise<void> {
  while ((await lookAtDesign(table.studio))!.future) {
    await clearTheWay(table);
    await table.studio.key("Control+Shift+Z");
  }
}

/** Files that were asked for before may be ready only now, and their dialog takes the keys. */
async function clearTheWay(table: Table): Promise<boolean> {
  const wasInTheWay = await isInTheWay(table.studio);
  while (await answerDialog(table));
  return wasInTheWay;
}

/** Steps on a page out of sight move the view. */
async function fitAll({ key, page }: Studio): Promise<void> {
  await key("Control+Alt+0");
  await page.mouse.move(2, 2);
}

/** What is in sight, without marks and without the line above that tells where one is */
async function pictureOf(studio: Studio): Promise<Buffer> {
  const style = await studio.page.addStyleTag({
    content: ".vm3-overlay, .vm3-toasts, .vemble-scope-line { visibility: hidden }",
  });
  await studio.page.waitForTimeout(1500);
  const picture = await studio.screenshot(undefined, studio.page.locator(".vm3-viewport"));
  await style.evaluate((element) => (element as Element).remove());
  // Or the driver holds it for good.
  await style.dispose();
  return picture;
}

/** So that only what nobody needs any more can weigh on the memory */
async function closeAll(table: Table): Promise<void> {
  const { studio } = table;
  const { page } = studio;
  while (await page.locator(".vd-tab").count()) {
    // One for files may have come late.
    while (await answerDialog(table));
    const before = await page.locator(".vd-tab").count();
    await page.locator(".vd-tab button").nth(1).click();
    const question = page.getByRole("alertdialog").getByRole("button", { name: "Don't Save" });
    await until(async () => {
      if (await question.count()) await question.click();
      return (await page.locator(".vd-tab").count()) < before;
    });
  }
}

/** Gives every field that asks for a file this one. */
async function answerChoosers(studio: Studio, file: string): Promise<void> {
  // The driver's own way never lets go of the field, and with it of the design that asked.
  const devtools = await studio.page.context().newCDPSession(studio.page);
  await devtools.send("Page.enable");
  await devtools.send("Page.setInterceptFileChooserDialog", { enabled: true });
  devtools.on("Page.fileChooserOpened", ({ backendNodeId }) => {
    if (!backendNodeId) return;
    devtools.send("DOM.setFileInputFiles", { files: [file], backendNodeId }).catch(() => undefined);
  });
}

/** A camera's photograph, a smaller one and a drawing, made by the page itself */
async function makePhotos(studio: Studio): Promise<string[]> {
  const texts = await studio.evaluate(async () => {
    const made: string[] = [];
    for (const [width, height, type] of [
      [2400, 1600, "image/jpeg"],
      [900, 1200, "image/png"],
    ] as const) {
      const canvas = new OffscreenCanvas(width, height);
      const context = canvas.getContext("2d")!;
      for (let patch = 0; patch < 900; patch++) {
        context.fillStyle = `hsl(${(patch * 37) % 360} 60% ${20 + (patch % 60)}%)`;
        context.beginPath();
        context.arc((patch * 977) % width, (patch * 331) % height, 90, 0, 7);
        context.fill();
      }
      const bytes = new Uint8Array(await (await canvas.convertToBlob({ type })).arrayBuffer());
      made.push(btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join("")));
    }
    return made;
  });
  const files = texts.map((text, place) => {
    const file = join(studio.home, "Pictures", place ? "moon.png" : "sea.jpg");
    writeFileSync(file, Buffer.from(text, "base64"));
    return file;
  });
  return [await makePhoto(studio), ...files];
}
