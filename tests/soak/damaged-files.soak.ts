import { mkdirSync, writeFileSync } from "node:fs";
import { cpus, loadavg } from "node:os";
import { extname } from "node:path";
import { seededRandom } from "../../src/base/random.ts";
import { openStudio, type Studio } from "../hand/studio.ts";
import { damaged, type Random } from "./damage.ts";
import type { Outcome } from "./give-files.ts";
import { waysIn } from "./ways-in.ts";
import { type WholeFile, wholeFiles } from "./whole-files.ts";

/** Milliseconds that the window may stand still over a file, more where others share the processor */
const longestStill = () => 10_000 * Math.max(1, loadavg()[0]! / cpus().length);
/** Files that one window gets, all in the same way */
const atOnce = 60;

/**
 * Opens files of every kind, of which a field or some bytes were changed, as a user's files are opened: each must open
 * or be refused by a sentence. `only` picks kinds by their ending or by where they are given, such as "film".
 */
export default async function damagedFiles({
  count = 10_000,
  windows = 4,
  seed = 1,
  only = "",
}): Promise<boolean> {
  const files = (await wholeFiles()).filter(
    ({ name, way }) => extname(name).slice(1) === only || way.includes(only),
  );
  console.log(`${files.length} whole files`);
  const tally: Tally = { tried: 0, taken: 0, faults: 0 };
  const begin = Date.now();
  const report = () => {
    const minutes = ((Date.now() - begin) / 60_000).toFixed(1);
    const { tried, taken, faults } = tally;
    console.log(`${tried} files in ${minutes} min: ${taken} taken, the others refused, ${faults} faults`);
  };
  const timer = setInterval(report, 60_000);
  await Promise.all(
    Array.from({ length: windows }, async (_, place) => {
      const random = seededRandom(seed + place);
      while (tally.tried < count) await tryMany(files, random, tally);
    }),
  );
  clearInterval(timer);
  report();
  return tally.faults === 0;
}

type Tally = Record<"tried" | "taken" | "faults", number>;

const pick = <Item>(items: readonly Item[], random: Random) => items[Math.floor(random() * items.length)]!;

/** One window full of damaged files. Kinds have equal chances: hundreds of drawings don't crowd out the few fonts. */
async function tryMany(files: readonly WholeFile[], random: Random, tally: Tally): Promise<void> {
  const kindOf = ({ name, way }: WholeFile) => `${extname(name)} ${way}`;
  const { way } = pick([...new Map(files.map((file) => [kindOf(file), file])).values()], random);
  const given = files.filter((file) => file.way === way);
  const kinds = [...new Set(given.map(kindOf))];
  const batch = Array.from({ length: atOnce }, (_, place) => {
    const kind = pick(kinds, random);
    const whole = pick(
      given.filter((file) => kindOf(file) === kind),
      random,
    );
    const name = `${tally.tried + place} ${way}${extname(whole.name)}`;
    return { name, whole, way, bytes: damaged(whole.bytes, random) };
  });
  const begin = Date.now();
  const outcomes = await tryFiles(batch);
  // On a machine that is busier than patience allows, another window may have more luck.
  if (!outcomes.length) return;
  tally.tried += outcomes.length;
  tally.taken += outcomes.filter(({ taken }) => taken).length;
  const last = batch[outcomes.length - 1];
  if (process.env.SOAK_TALK)
    console.log(
      outcomes.length,
      `by ${way} in ${((Date.now() - begin) / 1000).toFixed()} s, the last`,
      last?.whole.name,
      outcomes.at(-1),
    );
  if (!last || !outcomes.at(-1)!.fault) return;
  // A busy machine is slow now and then, and some files show nothing of their own accord.
  const [sound, again] = await tryFiles([last.whole, last], `pictures/damaged/${last.name}.png`);
  if (sound?.fault || !again?.fault) return;
  tally.faults++;
  mkdirSync("pictures/damaged", { recursive: true });
  writeFileSync(`pictures/damaged/${last.name}`, last.bytes);
  console.log(`! ${last.name}, from ${last.whole.name}: ${again.fault}`);
}

/** What comes of each in a new window, until one is at fault */
async function tryFiles(batch: readonly WholeFile[], picture?: string): Promise<Outcome[]> {
  const { way } = batch[0]!;
  const studio = await openStudio({
    width: 1280,
    height: 800,
    complaints: /./,
    prefs: { reduceMotion: true },
  }).catch((error) => console.log(`No window: ${String(error).split("\n")[0]}`));
  if (!studio) return [];
  const watch = { over: false };
  try {
    const isReady = await waysIn[way].ready(studio).then(
      () => true,
      (error) => console.log(`No window for files by ${way}: ${String(error).split("\n")[0]}`),
    );
    if (!isReady) return [];
    void answerQuestions(studio, watch);
    const done: Outcome[] = [];
    // Few at a time, so that one that hangs the window is known.
    while (done.length < batch.length && !done.at(-1)?.fault) {
      const next = batch.slice(done.length, done.length + 10);
      const outcomes = await Promise.race([waysIn[way].give(studio, next), standsStill(studio, watch)]).catch(
        (error): Outcome[] => [{ taken: false, fault: String(error).split("\n")[0]! }],
      );
      done.push(...outcomes);
    }
    if (picture && done.at(-1)!.fault) await studio.screenshot(picture).catch(() => undefined);
    return done;
  } finally {
    watch.over = true;
    await studio.close().catch(() => undefined);
  }
}

const wait = (time: number) => new Promise<undefined>((resolve) => setTimeout(resolve, time));

/** Settles when the page has not answered for too long. */
async function standsStill(studio: Studio, watch: { readonly over: boolean }): Promise<Outcome[]> {
  while (!watch.over) {
    const answer = await Promise.race([studio.evaluate(() => true), wait(longestStill())]).catch(() => true);
    if (!answer) return [{ taken: false, fault: "the window stands still" }];
    await wait(500);
  }
  return [];
}

/** Nothing of it is to be kept. */
async function answerQuestions(studio: Studio, watch: { readonly over: boolean }): Promise<void> {
  const no = studio.page.getByRole("alertdialog").getByRole("button", { name: /^(Don't Save|Cancel)$/ });
  while (!watch.over) {
    if (await no.count().catch(() => 0))
      await no
        .first()
        .click()
        .catch(() => undefined);
    await wait(60);
  }
}
