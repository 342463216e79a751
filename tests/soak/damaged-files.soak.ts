import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { extname, join } from "node:path";
import { seededRandom } from "../../src/base/random.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

type Random = () => number;

/** Milliseconds that the window may stand still over a file */
const longest = 10_000;

/** Whole files to damage: the project's own examples, and the sample files beside it where they are there */
const folders = ["examples", "../shared/samples/odd", "../shared/samples/broken", "pictures/whole"];
const largest = 6 * 2 ** 20;

const wholeFiles = (only = ""): { name: string; bytes: Buffer }[] =>
  folders
    .filter((folder) => existsSync(folder))
    .flatMap((folder) => readdirSync(folder).map((name) => ({ name, path: join(folder, name) })))
    .filter(({ name }) => extname(name) && !/\.(c|md|json)$/.test(name) && name.includes(only))
    .map(({ name, path }) => ({ name, bytes: readFileSync(path) }))
    .filter(({ bytes }) => bytes.length < largest);

/** Opens files of which a field or some bytes were changed, as a user's files are opened. */
export default async function damagedFiles({
  count = 10_000,
  windows = 4,
  seed = 1,
  only = "",
}): Promise<boolean> {
  const files = wholeFiles(only);
  let tried = 0;
  let faults = 0;
  let opened = 0;
  const begin = Date.now();
  const timer = setInterval(() => console.log(`${tried} files, ${faults} faults`), 60_000);
  await Promise.all(
    Array.from({ length: windows }, async (_, place) => {
      const random = seededRandom(seed + place);
      let studio: Studio | null = null;
      while (tried < count) {
        studio ??= await openStudio({ width: 1280, height: 800, prefs: { reduceMotion: true } });
        const number = tried++;
        const whole = files[Math.floor(random() * files.length)]!;
        const name = `${number}${extname(whole.name)}`;
        const path = join(studio.home, "Documents", name);
        const bytes = damaged(whole.bytes, random);
        writeFileSync(path, bytes);
        const fault = await tryFile(studio, path, () => opened++);
        if (!fault) continue;
        faults++;
        mkdirSync("pictures/damaged", { recursive: true });
        writeFileSync(`pictures/damaged/${name}`, bytes);
        console.log(`! ${name}, from ${whole.name}: ${fault}`);
        await studio.close().catch(() => undefined);
        studio = null;
      }
      await studio?.close();
    }),
  );
  clearInterval(timer);
  console.log(
    `${tried} files in ${((Date.now() - begin) / 60_000).toFixed(1)} min: ${opened} opened, the others refused, ${faults} faults`,
  );
  return faults === 0;
}

/** What went wrong, or nothing. A file may be refused, but by a sentence. */
async function tryFile(studio: Studio, path: string, onOpened: () => void): Promise<string | null> {
  const { page } = studio;
  const late = new Promise<string>((resolve) =>
    setTimeout(() => resolve("the window stands still"), longest),
  );
  const trying = async (): Promise<string | null> => {
    await studio.press("Home");
    const tabs = page.locator('[role="tablist"] [role="tab"]');
    const before = await tabs.count();
    // What an earlier file had to say counts no more.
    await page.evaluate(() => {
      for (const toast of document.querySelectorAll<HTMLElement>(".vm3-toast")) toast.dataset.old = "";
    });
    await studio.drop([path], [600, 400]);
    await page.waitForFunction((count) => {
      const toasts = [...document.querySelectorAll(".vm3-toast:not([data-old])")].map(
        ({ textContent }) => textContent ?? "",
      );
      const opened = document.querySelectorAll('[role="tablist"] [role="tab"]').length > count;
      return !toasts.some((text) => text.startsWith("Opening")) && (opened || toasts.length > 0);
    }, before);
    await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve, { timeout: 5000 })));
    const broken = await page.getByText("can't be shown").count();
    if ((await tabs.count()) > before) {
      onOpened();
      await studio.key("Control+W");
    }
    if (await page.getByRole("button", { name: "Don't Save" }).count()) await studio.press("Don't Save");
    return broken ? "opened, and then it couldn't be shown" : null;
  };
  return Promise.race([trying().catch((error) => String(error).split("\n")[0]!), late]);
}

const nasty = [
  null,
  "weird",
  "",
  0,
  -1,
  1e9,
  1e300,
  [],
  {},
  true,
  "url(https://127.0.0.1:9/)",
  [null],
  { x: "y" },
];

function damaged(bytes: Buffer, random: Random): Buffer {
  const isText = bytes[0] === 0x7b;
  if (isText && random() < 0.8) {
    const value = JSON.parse(bytes.toString("utf8"));
    for (let change = 0; change <= random() * 2; change++) changeField(value, random);
    return Buffer.from(JSON.stringify(value));
  }
  const copy = Buffer.from(
    bytes.subarray(0, random() < 0.2 ? Math.floor(random() * bytes.length) : undefined),
  );
  for (let change = 0; change <= random() * 6; change++)
    copy[Math.floor(random() * copy.length)] = Math.floor(random() * 256);
  return copy;
}

/** Walks to some field of the document and puts something else there. */
function changeField(root: unknown, random: Random): void {
  let owner = root as Record<string, unknown>;
  for (;;) {
    const keys = Object.keys(owner);
    if (!keys.length) return;
    const key = keys[Math.floor(random() * keys.length)]!;
    const member = owner[key];
    const isDeep = typeof member === "object" && member !== null && Object.keys(member).length > 0;
    if (isDeep && random() < 0.93) {
      owner = member as Record<string, unknown>;
      continue;
    }
    owner[key] = nasty[Math.floor(random() * nasty.length)];
    return;
  }
}
