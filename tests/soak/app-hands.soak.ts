/*
 * Lets a random hand work with a film, a scene and photos, each in a studio of its own, and
 * answers whether all ran without a fault. `use` measures the empty studio, opens the work and
 * acts until the time is up. After each act it gathers failures, log entries and hangs; once a
 * minute it also tries undo and redo over the whole history and prints the memory. At the end it
 * closes everything and compares the memory with the start. Each fault is reported once, with the
 * acts that led to it.
 */
import { copyFileSync } from "node:fs";
import { join } from "node:path";
import { memoryByProcess, ownMemory, studioMemory } from "../hand/memory.ts";
import { openFilm } from "../hand/open-film.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio, type Studio, until } from "../hand/studio.ts";
import { longFilm } from "../journeys/timeline.speed.ts";
import { type Chance, chanceFrom, notForUs, operate } from "./acts.ts";
import { memoryAfterClosing, mostLeft } from "./close-tabs.ts";
import { crafts } from "./crafts.ts";
import { controlsIn, leftovers, watchForHanging, weigh } from "./look.ts";

/**
 * Only the frame that shows: controls of hidden ones can't be pressed.
 */
const frame = ".vd-app-frame:not([hidden]), .darkroom";

/** What the hand finds: more than the kills need */
const beginnings: Readonly<Record<string, (studio: Studio) => Promise<void>>> = {
  film: async (studio) => openFilm(studio, await longFilm(false)),
  scene: async (studio) => {
    // The hand works on a copy in the studio's home, so the example itself stays as it is.
    const file = join(studio.home, "Documents/Stage.bvscene");
    copyFileSync("examples/Saltmoth stage.bvscene", file);
    await studio.startSecond([file]);
    await studio.page.locator(".bv-canvas").waitFor();
  },
  photos: async (studio) => {
    await makePhoto(studio);
    await crafts.photos!.begin(studio);
    await studio.drop([join(studio.home, "Pictures/photo.jpg")], studio.page.locator(".darkroom"));
  },
};

/** Keys that every app knows, and those of playing, tools and marks */
const keys = [
  ...["ArrowLeft", "ArrowRight", "ArrowUp", "ArrowDown", "Space", "Escape", "Enter", "Tab", "Delete", "Home"],
  ...[
    "Control+D",
    "Control+A",
    "Control+C",
    "Control+V",
    "Control+X",
    "Control+=",
    "Control+-",
    "m",
    "k",
    "i",
  ],
  ...["o", "b", "v", "f", "s", "g", "r", "1", "2", "3", "4", "5", "p", "x", "Shift+1", "Shift+2", "Shift+3"],
];

/**
 * A random hand in each of the apps: nothing may complain or fail to be shown, undo and redo lead to the same work, and
 * the memory stays level. Designs have a try of their own.
 */
export default async function appHands({ minutes = 5, seed = 1, only = "" }): Promise<boolean> {
  const names = Object.keys(beginnings).filter((name) => name.includes(only));
  // They run side by side with the same seed, so all of them together take about as long as one.
  const sound = await Promise.all(names.map((name) => use(name, seed, minutes * 60_000)));
  return sound.every(Boolean);
}

async function use(name: string, seed: number, time: number): Promise<boolean> {
  const chance = chanceFrom(seed);
  // Stands before the `try`: a studio that doesn't open rejects the whole run instead of counting
  // as a fault.
  const studio = await openStudio({
    width: 1366,
    height: 768,
    complaints: /./,
    prefs: { reduceMotion: true },
  });
  // Grows by a line with each thing done. Its length is the count of acts in the reports, and its
  // last eight entries tell what led to a fault.
  const done: string[] = [];
  // Texts of the faults so far. One that comes back each round is reported once, and the size
  // numbers the pictures and decides the result.
  const known = new Set<string>();
  // How much of the studio's log has been gone through
  let read = 0;
  const fault = async (text: string) => {
    if (known.has(text)) return;
    known.add(text);
    console.log(
      `! ${name}, act ${done.length}: ${text.slice(0, 500)}\n    after ${done.slice(-8).join(" · ")}`,
    );
    await studio.screenshot(`pictures/hands/${name}-${known.size}.png`).catch(() => undefined);
  };
  try {
    await studio.page.waitForTimeout(3000);
    // Must come before the work is opened: `empty` is taken off what remains after closing. The
    // parts by process are only printed.
    const [empty, emptyParts] = [ownMemory(studio), memoryByProcess(studio)];
    await beginnings[name]!(studio);
    // Starts once the work is open, so the opening itself doesn't count as hanging.
    const hanging = await watchForHanging(studio);
    const end = Date.now() + time;
    for (let next = Date.now() + 60_000; Date.now() < end; ) {
      // An act that fails is a fault, but the run goes on.
      await act(studio, chance, (text) => done.push(text)).catch((error) => fault(String(error)));
      // Escape and its like lead out of the photo library.
      if (name === "photos" && !(await studio.page.locator(".darkroom").count())) {
        done.push("back to the photos");
        await backToPhotos(studio);
      }
      const broken = await studio.page.locator(".vd-failed, .kv-failed").allTextContents();
      for (const text of [...broken, ...studio.log.slice(read)]) await fault(text);
      read = studio.log.length;
      // A page that can't answer just now counts as not hanging.
      const hung = await hanging().catch(() => 0);
      if (hung) await fault(`The page hung for ${(hung / 1000).toFixed(0)} s`);
      // A part that failed to show would be met again in each round, so the acts end here. The
      // closing and its measure still follow.
      if (broken.length) break;
      // What comes below is done once a minute.
      if (Date.now() < next) continue;
      next = Date.now() + 60_000;
      for (const text of await thereAndBack(studio)) await fault(text);
      const { heap, nodes, listeners } = await weigh(studio);
      console.log(
        `${name}: ${done.length} acts, ${(heap / 2 ** 20).toFixed(0)} MB, ${nodes} nodes, ${listeners} listeners, the studio takes ${studioMemory(studio).toFixed(0)} MB`,
      );
      if (process.env.SOAK_TALK) console.log(["", ...(await leftovers(studio))].join("\n    "));
    }
    // What caches hold goes with the work; what stays has leaked.
    await leaveWindows(studio);
    // With 600 MB at the start and 640 after closing, 40 are left.
    const left = (await memoryAfterClosing(studio)) - empty;
    console.log(
      `${name}: closed, it takes ${left.toFixed(0)} MB more than at its start\n    ${emptyParts}\n    ${memoryByProcess(studio)}`,
    );
    if (left > mostLeft) await fault(`Closing leaves ${left.toFixed(0)} MB behind`);
  } catch (error) {
    // Opening the work, the checks and the closing end up here, unlike a failed act, which the
    // loop has already dealt with.
    await fault(String(error));
  } finally {
    await studio.close().catch(() => undefined);
  }
  console.log(`${name}: ${done.length} acts, ${known.size} faults`);
  return known.size === 0;
}

/** A photo may have been taken to a design, and a menu be open there; one that was still on its way comes in front. */
async function backToPhotos({ page, key, press }: Studio): Promise<void> {
  // Any step that fails answers false, and all begins again from Escape.
  await until(async () => {
    try {
      await key("Escape");
      await page.getByRole("button", { name: "Home", exact: true }).click();
      await press("Darkroom");
      // A short wait, so that a failed try is soon repeated.
      await page.locator(".darkroom").waitFor({ timeout: 5000 });
      return true;
    } catch {
      return false;
    }
  });
}

async function leaveWindows({ page, key }: Studio): Promise<void> {
  const over = page.locator("[role=dialog], [role=alertdialog], .darkroom");
  // Stops after twelve tries, so a window that ignores Escape can't hold up the run.
  for (let times = 0; times < 12 && (await over.count()); times++) await key("Escape");
}

/**
 * One act in an app. Questions and dialogs for files come first, as they lie over everything;
 * after them a single draw decides.
 */
async function act(studio: Studio, chance: Chance, say: (text: string) => void): Promise<void> {
  const { page } = studio;
  const question = page.getByRole("alertdialog").getByRole("button");
  if (await question.count()) {
    const answers = await question.allTextContents();
    // Goes by the order of the buttons: of “Save”, “Don't save” and “Cancel” it takes “Don't
    // save”. If none fits, the first one is pressed.
    const answer = answers.find((text) => /Cancel|Keep|Don't/.test(text)) ?? answers[0]!;
    say(`answer ${answer}`);
    return question.getByText(answer, { exact: true }).click();
  }
  const files = page.getByRole("dialog").filter({ has: page.getByRole("listbox", { name: "Files" }) });
  if (await files.count()) {
    say("no file");
    return studio.chooseFile(null);
  }
  const dialog = await page.locator("[role=dialog]").count();
  // The limits below build on each other. Without a dialog, 15 of 100 draws press a key, 10 undo
  // and redo, 10 drag, 5 use the right button, 5 the wheel, and 55 a control. With a dialog, the
  // first 30 press Escape, and only 5 are left for dragging.
  const choice = chance.number(0, 1);
  if (dialog && choice < 0.3) {
    say("Escape");
    return studio.key("Escape");
  }
  if (choice < 0.15) {
    const key = chance.pick(keys);
    say(key);
    return studio.key(key);
  }
  if (choice < 0.25) {
    say("undo and redo");
    for (let steps = chance.number(1, 5); steps > 0; steps--) await studio.key("Control+Z");
    for (let steps = chance.number(0, 4); steps > 0; steps--) await studio.key("Control+Shift+Z");
    return;
  }
  // Stays clear of the edges of the window, which `use` opens at 1366 by 768.
  const place = (): [number, number] => [
    Math.round(chance.number(250, 1050)),
    Math.round(chance.number(120, 720)),
  ];
  if (choice < 0.35) {
    const places = [place(), place(), place()];
    say(`drag ${places.join(" to ")}`);
    return studio.drag(places, { steps: 3 });
  }
  if (choice < 0.4) {
    const where = place();
    say(`right button at ${where}`);
    return studio.press(where, { button: "right" });
  }
  if (choice < 0.45) {
    say("wheel");
    const way = chance.number(-400, 400);
    return studio.wheel(place(), [0, way], chance.often(0.5) ? ["Control"] : []);
  }
  // While a dialog is open, only its own controls are offered, since it covers the others.
  const controls = (await controlsIn(studio, dialog ? "[role=dialog]" : `${frame}, [role=menu]`)).filter(
    ({ name }) => !notForUs.test(name) && !leaves.test(name),
  );
  if (controls.length) await operate({ studio, chance, say }, chance.pickFresh(controls));
}

/** Back to the start page, out of the app, into the system's dialogs, or to pictures that want a fast graphics card */
const leaves =
  /^(Ultra|Back to|Close|Open|Import|New project|New scene|Export|Save|Home|Relink|Replace|Choose)/;

/**
 * The lengths of the two undo lists, and the work as JSON, so that two moments can be compared as
 * texts.
 */
interface Moment {
  readonly past: number;
  readonly future: number;
  readonly text: string;
}

/** The open work as its editor holds it, read through the page's component tree; null where there is no undo */
const lookAtWork = (studio: Studio): Promise<Moment | null> =>
  studio.evaluate(() => {
    interface Fiber {
      readonly return: Fiber | null;
      readonly memoizedProps?: { readonly value?: { readonly history?: History } };
    }
    interface History {
      readonly doc: object;
      readonly store?: { readonly past: readonly unknown[]; readonly future: readonly unknown[] };
    }
    // This runs in the page, where nothing of this module can be reached. Without tracks or a
    // canvas in the visible frame the answer is null, and `thereAndBack` has nothing to check.
    const inside = document.querySelector(
      ".vd-app-frame:not([hidden]) :is(.kv-tracks, .bv-canvas)",
    ) as unknown as Record<string, Fiber> | null;
    if (!inside) return null;
    // React keeps its node on the element under a key with a random ending, so only the beginning
    // can be looked for.
    let fiber: Fiber | null = inside[Object.keys(inside).find((key) => key.startsWith("__reactFiber"))!]!;
    // Climbs from the element to the nearest component that was given a `value` with a history and
    // its store.
    while (fiber && !fiber.memoizedProps?.value?.history?.store) fiber = fiber.return;
    const history = fiber?.memoizedProps?.value?.history;
    if (!history?.store) return null;
    const { past, future } = history.store;
    return { past: past.length, future: future.length, text: JSON.stringify(history.doc) };
  });

/** All steps back and forth again must end in the same work. */
async function thereAndBack(studio: Studio): Promise<string[]> {
  // Closes menus and fields, which would otherwise take the keys meant for the history.
  for (let times = 0; times < 4; times++) await studio.key("Escape");
  // The hand may have stopped in the middle of the history. Only from its end do as many redos as
  // undos lead back to the same place.
  while ((await lookAtWork(studio))?.future) await studio.key("Control+Shift+Z");
  const last = await lookAtWork(studio);
  if (!last) return [];
  let steps = 0;
  // At most 400 steps, so that a long history doesn't use up the minute.
  for (let now = last; now.past && steps < 400; steps++) {
    await studio.key("Control+Z");
    const next = (await lookAtWork(studio))!;
    // Each undo must take exactly one step off the past: from 12 to 11. Staying at 12 or falling
    // to 10 is a fault.
    if (next.past !== now.past - 1) return [`Undo went from step ${now.past} to ${next.past}`];
    now = next;
  }
  // `steps` holds the number of undos made, also when the limit ended them.
  for (; steps; steps--) await studio.key("Control+Shift+Z");
  const now = (await lookAtWork(studio))!;
  if (now.text === last.text) return [];
  let at = 0;
  // Finds the first difference. It ends for certain, as the texts differ and the shorter one gives
  // undefined past its end.
  while (now.text[at] === last.text[at]) at++;
  return [
    `Redo ends in other work: ${last.text.slice(at - 80, at + 60)} ≠ ${now.text.slice(at - 80, at + 60)}`,
  ];
}
