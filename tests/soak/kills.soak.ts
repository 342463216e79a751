import {
  cpSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  watch,
  writeFileSync,
} from "node:fs";
import { basename, join } from "node:path";
import { seededRandom } from "../../src/base/random.ts";
import { makeDesign } from "../hand/new-design.ts";
import { openStudio, type Studio, until } from "../hand/studio.ts";
import { now, timeStood } from "./clock.ts";
import { closeSpares, copiesOf, restoreAll } from "./design-crafts.ts";
import { startAgain } from "./start-again.ts";

/** Older work, in milliseconds before the kill, may never be lost. */
const mayBeLost = 5000;
/** Seconds between safety copies: what the studio begins with, and shorter for more kills while one is written */
const pauses = [4, 2];

/** What a design held for a while: so many rectangles, since then */
interface Moment {
  readonly count: number;
  readonly time: number;
}

/** One design of the hand, made of rectangles: each is an edit, and so is each step back and forth. */
interface Work {
  readonly title: string;
  /** All that it has been since the last start, the present last */
  moments: readonly Moment[];
  /** Steps that can be taken back, and back again */
  steps: number;
  undone: number;
  /** The steps at which it equals its file; null when undo and redo can't lead there */
  savedSteps: number | null;
  /** Its moment that the studio called saved, and the one that it was saving when it was killed */
  saved: Moment | null;
  saving: Moment | null;
  /** Where it lies after the kill */
  place: "copy" | "file" | "nowhere";
}

const heldBy = ({ moments }: Work): number => moments.at(-1)!.count;

/** Kills the studio a thousand times, in several windows at once, while somebody draws and saves in it. */
export default async function kills({ count = 1000, windows = 4, seed = 1 }): Promise<boolean> {
  const begin = Date.now();
  const tally = { kills: 0, copies: 0, files: 0, oldestLost: 0, faults: 0, lostByDriver: 0 };
  const report = () => {
    const minutes = ((Date.now() - begin) / 60_000).toFixed(1);
    const lost = (tally.oldestLost / 1000).toFixed(1);
    console.log(
      `${tally.kills} kills in ${minutes} min: ${tally.copies} safety copies and ${tally.files} files read, ` +
        `the oldest work lost was ${lost} s old, ${tally.faults} faults, ${tally.lostByDriver} starts repeated for the driver`,
    );
  };
  const timer = setInterval(report, 60_000);
  await Promise.all(
    Array.from({ length: windows }, async (_, place) => {
      while (tally.kills < count) await live(seed + place, count, tally);
    }),
  );
  clearInterval(timer);
  report();
  return tally.faults === 0;
}

type Tally = Record<"kills" | "copies" | "files" | "oldestLost" | "faults" | "lostByDriver", number>;

/** The life of one home folder, through many kills, until a fault or the last kill. */
async function live(seed: number, count: number, tally: Tally): Promise<void> {
  const random = seededRandom(seed + tally.kills);
  const autosave = pauses[Math.floor(random() * pauses.length)];
  const studio = await openStudio({
    complaints: /./,
    width: 1280,
    height: 800,
    prefs: { autosave, reduceMotion: true },
  });
  const fault = (text: string) => {
    tally.faults++;
    console.log(`! window ${seed}, after kill ${tally.kills}: ${text}`);
    keepEvidence(studio, `pictures/kills/${seed}-${tally.kills}`, text, works);
  };
  mkdirSync(copiesOf(studio), { recursive: true });
  let works: Work[] = [];
  let read = 0;
  const stood = timeStood();
  try {
    while (tally.kills < count) {
      const killed = await workUntilKilled(studio, works, random);
      tally.kills++;
      keepDisk(studio, beforeRestart(studio));
      works = lookAtDisk(studio, works, killed, tally, fault);
      // Full pages make room, so that first starts are tried as well.
      if (works.some((work) => heldBy(work) >= places)) {
        for (const folder of [copiesOf(studio), documentsOf(studio)]) {
          for (const name of readdirSync(folder)) rmSync(join(folder, name), { recursive: true });
        }
        works = [];
      }
      tally.lostByDriver += await startAgain(studio);
      await bringBack(studio, works);
      for (const text of studio.log.slice(read)) if (/error|couldn't/i.test(text)) fault(text);
      read = studio.log.length;
    }
  } catch (error) {
    if (timeStood() > stood) return;
    fault([String(error), ...studio.log.slice(read)].join("\n"));
    await studio.screenshot(`pictures/kills/${seed}-${tally.kills}/window.png`).catch(() => undefined);
  } finally {
    await studio.close();
  }
}

const beforeRestart = (studio: Studio) => join(studio.home, "Before the restart");

function keepDisk(studio: Studio, folder: string): void {
  rmSync(folder, { recursive: true, force: true });
  for (const from of [copiesOf(studio), documentsOf(studio)])
    cpSync(from, join(folder, basename(from)), { recursive: true, preserveTimestamps: true });
}

/** What is needed to judge a fault: the files as the last kill left them and as they are now, and what was drawn */
function keepEvidence(studio: Studio, folder: string, text: string, works: readonly Work[]): void {
  const story = [text, JSON.stringify(works, null, 1), ...studio.log].join("\n\n");
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, "fault.txt"), story);
  try {
    keepDisk(studio, join(folder, "now"));
    cpSync(beforeRestart(studio), join(folder, "after the kill"), {
      recursive: true,
      preserveTimestamps: true,
    });
  } catch {
    // Before the first kill, or a running studio took a file away meanwhile.
  }
}

/** Draws and saves, and is killed at any time, while a safety copy is written, or just after Save. */
async function workUntilKilled(studio: Studio, works: Work[], random: () => number): Promise<number> {
  const when = (["any time", "copying", "saving"] as const)[Math.floor(random() * 3)];
  let killed = 0;
  let fall: () => void = () => undefined;
  const kill = new Promise<void>((resolve) => {
    fall = resolve;
  });
  const soon = (most: number) => setTimeout(fall, random() * most);
  const watchers = (
    when === "copying" ? [copiesOf(studio)] : when === "saving" ? [documentsOf(studio)] : []
  ).map((folder) => watch(folder, () => soon(random() < 0.5 ? 12 : 150)));
  // A first save asks for the file, which takes its time on a busy machine.
  const latest = { "any time": 300 + random() ** 2 * 7000, copying: 9000, saving: 20_000 }[when];
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** Counts from the first edit, or a busy machine is killed before there is anything to lose. */
  const begin = () => {
    timer ??= setTimeout(fall, latest);
  };
  if (random() < 0.1) begin();
  const working = (async () => {
    try {
      for (;;) {
        if (works.length < 2 && random() < 0.5) await startWork(studio, works);
        const work = await pickWork(studio, works, random);
        if (!work) continue;
        for (let edits = 1 + random() * 3; edits > 0 && heldBy(work) < places; edits--) {
          const [back, forth] = [random() < 0.25 && work.steps > 0, random() < 0.6 && work.undone > 0];
          await (back || forth ? step(studio, work, back ? -1 : 1) : draw(studio, work));
          begin();
        }
        if (when === "saving" || random() < 0.1) {
          const early = when === "saving" && random() < 0.5;
          await save(studio, work, () => early && soon(150));
        }
        if (works.length && works.every((work) => heldBy(work) >= places)) return begin();
      }
    } catch (error) {
      if (!killed) throw error;
    }
  })();
  await Promise.race([kill, working.then(() => kill)]);
  killed = now();
  await studio.kill();
  clearTimeout(timer);
  for (const watcher of watchers) watcher.close();
  await working;
  return killed;
}

/** A design as it is opened: nothing can be taken back. */
const fresh = (count: number, time: number): Pick<Work, "moments" | "steps" | "undone" | "saving"> => ({
  moments: [{ count, time }],
  steps: 0,
  undone: 0,
  saving: null,
});

async function startWork(studio: Studio, works: Work[]): Promise<void> {
  const title = ["Anna", "Bruno"].find((name) => works.every((work) => work.title !== name))!;
  await makeDesign(studio);
  const field = studio.page.getByLabel("Design title");
  // Until its first copy the design is as new as its title.
  works.push({ title, ...fresh(0, now()), saved: null, savedSteps: null, place: "nowhere" });
  await field.fill(title);
  await studio.key("Enter");
}

async function pickWork(studio: Studio, works: readonly Work[], random: () => number): Promise<Work | null> {
  const work = works[Math.floor(random() * works.length)];
  if (work) await studio.find(work.title, "tab").click();
  return work ?? null;
}

const columns = 8;
const places = 40;

async function draw(studio: Studio, work: Work): Promise<void> {
  const page = (await studio.page.locator(".vm3-page").first().boundingBox())!;
  const count = heldBy(work);
  const [column, row] = [count % columns, Math.floor(count / columns)];
  const at = (x: number, y: number) =>
    [page.x + (x / columns) * page.width, page.y + (y / (places / columns)) * page.height] as const;
  await studio.take("Shapes");
  await studio.drag([at(column + 0.2, row + 0.5), at(column + 0.7, row + 0.9)], { steps: 2 });
  await holds(studio, work, count + 1);
  if (work.undone && (work.savedSteps ?? 0) > work.steps) work.savedSteps = null;
  work.steps += 1;
  work.undone = 0;
}

/** Takes an edit back, or back again. */
async function step(studio: Studio, work: Work, way: 1 | -1): Promise<void> {
  await studio.key(way < 0 ? "Control+Z" : "Control+Shift+Z");
  await holds(studio, work, heldBy(work) + way);
  work.steps += way;
  work.undone -= way;
}

/** Counts from the press: the studio knew it then. */
async function holds(studio: Studio, work: Work, count: number): Promise<void> {
  const time = now();
  await until(async () => (await layersShown(studio)) === count, 10);
  work.moments = [...work.moments, { count, time }];
}

/** Calls `begun` when the studio has been told to write. */
async function save(studio: Studio, work: Work, begun: () => void): Promise<void> {
  work.saving = work.moments.at(-1)!;
  await studio.key("Control+S");
  if (work.saved === null && !existsSync(fileOf(studio, work))) await studio.chooseFile(fileOf(studio, work));
  begun();
  await studio.page.locator(".vemble-title small").getByText("Saved", { exact: true }).waitFor();
  work.saved = work.saving;
  work.savedSteps = work.steps;
  work.saving = null;
}

const documentsOf = (studio: Studio) => join(studio.home, "Documents");
const fileOf = (studio: Studio, { title }: Work) => join(documentsOf(studio), `${title}.vemble`);

/** Every file must be whole, and what is offered at the next start must hold all but the last seconds. */
function lookAtDisk(
  studio: Studio,
  works: readonly Work[],
  killed: number,
  tally: Tally,
  fault: (text: string) => void,
): Work[] {
  const read = (path: string): { title: string; count: number; time: number } | null => {
    try {
      const { project, document } = JSON.parse(readFileSync(path, "utf8"));
      const count = document.artboards[0].layers.length;
      return { title: project.title, count, time: statSync(path).mtimeMs };
    } catch (error) {
      fault(`${path} isn't whole: ${error}`);
      return null;
    }
  };
  const folder = copiesOf(studio);
  const names = readdirSync(folder).filter((name) => name.endsWith(".vemble"));
  const copies = names
    .map((name) => read(join(folder, name)))
    .sort((a, b) => (b?.time ?? 0) - (a?.time ?? 0));
  tally.copies += copies.length;
  return works.flatMap((work) => {
    const path = fileOf(studio, work);
    const file = existsSync(path) ? read(path) : null;
    if (file) tally.files++;
    if (file && file.count !== work.saved?.count && file.count !== work.saving?.count) {
      fault(
        `${work.title} holds ${file.count} rectangles, not ${work.saved?.count} or ${work.saving?.count}`,
      );
    }
    const copy = copies.find((one) => one?.title === work.title);
    // The newer of both shows, and nobody is asked to know which one that is.
    const found = copy && file ? (file.time > copy.time ? file : copy) : (copy ?? file);
    const count = found?.count ?? 0;
    const back = work.moments.findLastIndex((moment) => moment.count === count);
    const next = work.moments[back + 1];
    // What came after it and is neither in the copy nor in the file; an edit may have been under way as well.
    const lost = back >= 0 && next ? killed - next.time : 0;
    tally.oldestLost = Math.max(tally.oldestLost, lost);
    if (lost > mayBeLost)
      fault(`${work.title} comes back without work ${lost} ms old (${count}, not ${heldBy(work)})`);
    if (work.saved && back >= 0 && back < work.moments.indexOf(work.saved))
      fault(`${work.title} comes back with ${count} rectangles, older than its file of ${work.saved.count}`);
    const rested = killed - work.moments.at(-1)!.time > 1000;
    if (rested && work.savedSteps === work.steps && !work.saving && count !== work.saved?.count)
      fault(`${work.title} was as in its file, and comes back with ${count} rectangles`);
    if (!found) return [];
    const place = found === copy ? "copy" : "file";
    const present = fresh(count, killed);
    const saved = file && { count: file.count, time: killed };
    return [{ ...work, ...present, saved, savedSteps: place === "file" ? 0 : null, place }];
  });
}

/** As the layers panel counts them */
const layersShown = async (studio: Studio): Promise<number> =>
  Number(await studio.page.locator(".vm3-layer-board.active small").textContent());

/** Everything offered must open, with all that its copy holds. */
async function bringBack(studio: Studio, works: readonly Work[]): Promise<void> {
  await restoreAll(studio);
  for (const work of works) {
    if (work.place === "file") {
      await studio.key("Control+O");
      await studio.chooseFile(fileOf(studio, work));
    }
    await studio.find(work.title, "tab").click();
    await until(async () => (await layersShown(studio)) === heldBy(work));
  }
  await closeSpares(studio);
}
