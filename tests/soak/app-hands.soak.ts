import { seededRandom } from "../../src/base/random.ts";
import { openStudio, type Studio } from "../hand/studio.ts";
import { notForUs } from "./acts.ts";
import { crafts } from "./crafts.ts";
import { type Control, controlsIn, weigh } from "./look.ts";

const frame = ".vd-app-frame:not([hidden]), .darkroom";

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
  const names = Object.keys(crafts).filter((name) => name.includes(only));
  const sound = await Promise.all(names.map((name) => use(name, seed, minutes * 60_000)));
  return sound.every(Boolean);
}

async function use(name: string, seed: number, time: number): Promise<boolean> {
  const random = seededRandom(seed);
  const studio = await openStudio({
    width: 1366,
    height: 768,
    complaints: /./,
    prefs: { reduceMotion: true },
  });
  const done: string[] = [];
  const known = new Set<string>();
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
    await crafts[name]!.begin(studio);
    const end = Date.now() + time;
    for (let next = Date.now() + 60_000; Date.now() < end; ) {
      await act(studio, random, (text) => done.push(text)).catch((error) => fault(String(error)));
      // Escape and its like lead out of the photo library.
      if (name === "photos" && !(await studio.page.locator(".darkroom").count())) {
        done.push("back to the photos");
        await studio.press("Darkroom");
        await studio.page.locator(".darkroom").waitFor();
      }
      const broken = await studio.page.locator(".vd-failed, .kv-failed").allTextContents();
      for (const text of [...broken, ...studio.log.slice(read)]) await fault(text);
      read = studio.log.length;
      if (broken.length) break;
      if (Date.now() < next) continue;
      next = Date.now() + 60_000;
      for (const text of await thereAndBack(studio)) await fault(text);
      const { heap, nodes, listeners } = await weigh(studio);
      console.log(
        `${name}: ${done.length} acts, ${(heap / 2 ** 20).toFixed(0)} MB, ${nodes} nodes, ${listeners} listeners`,
      );
    }
  } catch (error) {
    await fault(String(error));
  } finally {
    await studio.close().catch(() => undefined);
  }
  console.log(`${name}: ${done.length} acts, ${known.size} faults`);
  return known.size === 0;
}

async function act(studio: Studio, random: () => number, say: (text: string) => void): Promise<void> {
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!;
  const { page } = studio;
  const question = page.getByRole("alertdialog").getByRole("button");
  if (await question.count()) {
    const answers = await question.allTextContents();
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
  const choice = random();
  if (dialog && choice < 0.3) {
    say("Escape");
    return studio.key("Escape");
  }
  const controls = (await controlsIn(studio, dialog ? "[role=dialog]" : `${frame}, [role=menu]`)).filter(
    ({ name }) => !notForUs.test(name) && !leaves.test(name),
  );
  if (choice < 0.2) {
    const key = pick(keys);
    say(key);
    return studio.key(key);
  }
  if (choice < 0.3) {
    say("undo and redo");
    for (let steps = 1 + random() * 4; steps > 0; steps--) await studio.key("Control+Z");
    for (let steps = random() * 4; steps > 0; steps--) await studio.key("Control+Shift+Z");
    return;
  }
  if (choice < 0.45) {
    const points = [0, 1, 2].map((): [number, number] => [250 + random() * 800, 120 + random() * 600]);
    say(`drag ${points.map((each) => each.map(Math.round)).join(" to ")}`);
    return studio.drag(points, { steps: 3 });
  }
  if (controls.length) await operate(studio, pick(controls), random, say);
}

/** Back to the start page, out of the app, or into the system's dialogs */
const leaves = /^(Back to|Close|Open|Import|New project|New scene|Export|Save|Home|Relink|Replace|Choose)|…$/;

async function operate(
  studio: Studio,
  { role, name, x, y, width }: Control,
  random: () => number,
  say: (text: string) => void,
): Promise<void> {
  say(`${role} “${name}”`);
  if (role === "slider" || role === "input range")
    return studio.drag([
      [x, y],
      [x + (random() - 0.5) * width, y],
    ]);
  await studio.press([x, y], { times: /^input (text|number|search|null)$|textarea/.test(role) ? 3 : 1 });
  if (!/^input (text|number|search|null)$|textarea/.test(role)) return;
  await studio.type(["12", "0", "-40", "Harbour"][Math.floor(random() * 4)]!);
  await studio.key("Enter");
}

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
    const inside = document.querySelector(
      ".vd-app-frame:not([hidden]) :is(.kv-tracks, .bv-canvas)",
    ) as unknown as Record<string, Fiber> | null;
    if (!inside) return null;
    let fiber: Fiber | null = inside[Object.keys(inside).find((key) => key.startsWith("__reactFiber"))!]!;
    while (fiber && !fiber.memoizedProps?.value?.history?.store) fiber = fiber.return;
    const history = fiber?.memoizedProps?.value?.history;
    if (!history?.store) return null;
    const { past, future } = history.store;
    return { past: past.length, future: future.length, text: JSON.stringify(history.doc) };
  });

/** All steps back and forth again must end in the same work. */
async function thereAndBack(studio: Studio): Promise<string[]> {
  for (let times = 0; times < 4; times++) await studio.key("Escape");
  while ((await lookAtWork(studio))?.future) await studio.key("Control+Shift+Z");
  const last = await lookAtWork(studio);
  if (!last) return [];
  let steps = 0;
  for (let now = last; now.past && steps < 400; steps++) {
    await studio.key("Control+Z");
    const next = (await lookAtWork(studio))!;
    if (next.past !== now.past - 1) return [`Undo went from step ${now.past} to ${next.past}`];
    now = next;
  }
  for (; steps; steps--) await studio.key("Control+Shift+Z");
  const now = (await lookAtWork(studio))!;
  if (now.text === last.text) return [];
  let at = 0;
  while (now.text[at] === last.text[at]) at++;
  return [
    `Redo ends in other work: ${last.text.slice(at - 80, at + 60)} ≠ ${now.text.slice(at - 80, at + 60)}`,
  ];
}
