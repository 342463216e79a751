/*
 * Lets several studio windows work side by side, kills each again and again at random moments, and
 * checks what survives. A round in `live` makes edits and notes when each began, perhaps starts a
 * write, kills the process, looks for torn files and starts again on the same home folder. The
 * count shown after the restart, held against the noted moments, tells how old the lost work was.
 * Files have to be examined between kill and restart, while they are as the kill left them.
 */
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { extname, join } from "node:path";
import { seededRandom } from "../../src/base/random.ts";
import { blobCrc32, readStoredZip } from "../../src/formats/vemble/package.ts";
import { openStudio, type Studio, until } from "../hand/studio.ts";
import { now, timeStood } from "./clock.ts";
import { type Craft, crafts } from "./crafts.ts";
import { startAgain } from "./start-again.ts";

/** Older work, in milliseconds before the kill, may never be lost. */
const mayBeLost = 5000;

/** Kills the studio while somebody works in one of the apps, or on what a design holds besides plain layers. */
export default async function appKills({ count = 100, seed = 1, windows = 5, only = "" }): Promise<boolean> {
  const chosen = Object.entries(crafts).filter(([name]) => name.includes(only));
  const results = await Promise.all(
    Array.from({ length: windows }, (_, window) => {
      // Windows take turns at the chosen crafts: with five crafts, windows 0 and 5 both get the
      // first one.
      const [name, craft] = chosen[window % chosen.length];
      // Rounded up, so a few kills more than asked for may happen: 100 over 7 windows makes 15
      // each, 105 in all.
      return live(`${name} ${window}`, craft, Math.ceil(count / windows), seededRandom(seed + window));
    }),
  );
  return results.every(Boolean);
}

async function live(name: string, craft: Craft, count: number, random: () => number): Promise<boolean> {
  let faults = 0;
  let oldest = 0;
  let kills = 0;
  while (kills < count) {
    const studio = await openStudio({
      width: 1280,
      height: 800,
      complaints: /./,
      prefs: { reduceMotion: true },
    }).catch((error) => console.log(`No window: ${String(error).split("\n")[0]}`));
    // A window that didn't open costs no kill; the loop just tries again.
    if (!studio) continue;
    const fault = (text: string) => {
      faults++;
      console.log(`! ${name}, kill ${kills}: ${text}`);
    };
    const stood = timeStood();
    try {
      await craft.begin(studio);
      let wasKept = false;
      // A full window makes room for a new one.
      for (let edits = 0; edits < 20 && kills < count; kills++) {
        const before = await craft.count(studio);
        const moments = [{ count: before, time: now() }];
        if (craft.writesBehind && random() < 0.4) await craft.write(studio, random);
        const end = now() + 500 + random() * 9000;
        while (now() < end && edits < 22) {
          // Taken before the edit, so the age of lost work includes the time the edit itself took.
          const time = now();
          const { count } = moments.at(-1)!;
          await craft.edit(studio);
          await until(async () => (await craft.count(studio)) > count);
          moments.push({ count: await craft.count(studio), time });
          edits++;
          await studio.page.waitForTimeout(random() * 700);
        }
        if (random() < 0.4) {
          await craft.write(studio, random);
          // Squaring favours short waits: a draw of 0.5 gives 750 ms instead of 1500, so many
          // kills hit a write that has just begun.
          await studio.page.waitForTimeout(random() ** 2 * 3000);
        }
        const killed = now();
        await studio.kill();
        const torn = await unfinished(studio);
        if (torn) fault(torn);
        await startAgain(studio);
        // Nothing was there long enough to be kept for certain.
        const first = before ? moments[0] : moments[1];
        // Leaving here skips `kills++`, so this kill isn't counted and a new window begins. Once
        // work has come back in this window, the way out is closed, and everything has to return
        // every time.
        if (!wasKept && killed - (first?.time ?? killed) < mayBeLost) break;
        await craft.comeBack(studio);
        wasKept = true;
        await studio.page.waitForTimeout(500);
        const parts = () => filesBelow(studio.home).filter((path) => /\.(kivo-)?part$|vemble-tmp/.test(path));
        const left = parts();
        // What is being written just now will be gone.
        if (left.length) await studio.page.waitForTimeout(5000);
        // Only a path seen both before and after the wait is a fault; a part that appeared
        // meanwhile belongs to a newer write.
        const stay = parts().filter((path) => left.includes(path));
        if (stay.length) fault(`Parts of files stay: ${stay}`);
        const back = await craft.count(studio);
        // The first moment with a higher count than came back is the oldest lost edit. If 7 came
        // back and the moments hold 5, 6, 7, 8 and 9, the edit that led to 8 decides: begun 3200
        // ms before the kill, it is within the limit.
        const next = moments.find((moment) => moment.count > back);
        const lost = next ? killed - next.time : 0;
        oldest = Math.max(oldest, lost);
        if (lost > mayBeLost)
          fault(`${back} of ${moments.at(-1)!.count} came back, without work ${lost} ms old`);
      }
    } catch (error) {
      // An error after the clock stood still may be due to the pause, so the round is repeated in
      // a new window and no fault is counted.
      if (timeStood() > stood) continue;
      fault(String(error).slice(0, 300));
      console.log(filesBelow(studio.home).join("\n"), studio.log.slice(-8).join("\n"));
      await studio.screenshot(`pictures/kills/${name}-${kills}.png`).catch(() => undefined);
      // The loop's own `kills++` is skipped by an error; without this one, a craft that fails each
      // time would run forever.
      kills++;
    } finally {
      await studio.close().catch(() => undefined);
    }
    console.log(`${name}: ${kills} kills, the oldest work lost was ${oldest} ms old, ${faults} faults`);
  }
  return faults === 0;
}

/** Every file must be whole, whenever the process ended. */
async function unfinished({ home }: Studio): Promise<string | undefined> {
  for (const path of filesBelow(home)) {
    const ending = extname(path).slice(1);
    // An ending without a check gives undefined and passes. The checks are async, so even a parse
    // error becomes a rejection, which counts as not whole.
    const isWhole = await wholeness[ending]?.(readFileSync(path)).catch(() => false);
    if (isWhole === false) return `${path} isn't whole`;
  }
  return undefined;
}

const isRecord = async (bytes: Buffer) => !!JSON.parse(bytes.toString());
/** What comes last in such files */
const endsWith = (text: string) => async (bytes: Buffer) => bytes.subarray(-64).includes(text);

const wholeness: Readonly<Record<string, (bytes: Buffer) => Promise<boolean>>> = {
  bvscene: isRecord,
  vemblekivo: isRecord,
  async vemble(bytes) {
    // 0x7b is "{": such a file is plain JSON and no archive.
    if (bytes[0] === 0x7b) return isRecord(bytes);
    const entries = await readStoredZip(new Blob([new Uint8Array(bytes)]));
    const sums = [...entries.values()].map(async ({ data, crc }) => (await blobCrc32(data)) === crc);
    return entries.has("project.json") && !(await Promise.all(sums)).includes(false);
  },
  // The "moov" box holds the index of an MP4, without which its frames can't be found.
  mp4: async (bytes) => bytes.includes("moov"),
  png: endsWith("IEND"),
  pdf: endsWith("%%EOF"),
  // A JPEG ends with the marker FF D9.
  jpg: async (bytes) => bytes.at(-2) === 0xff && bytes.at(-1) === 0xd9,
};

/** The browser's own files change while they are listed. */
const filesBelow = (home: string): readonly string[] =>
  ["Documents", "Downloads", ".config/Vemble/Kivo", ".config/Vemble/Autosave"]
    .map((folder) => join(home, folder))
    .filter((folder) => existsSync(folder))
    .flatMap((folder) =>
      readdirSync(folder, { recursive: true, withFileTypes: true })
        .filter((entry) => entry.isFile())
        .map((entry) => join(entry.parentPath, entry.name)),
    );
