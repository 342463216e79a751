import { mkdirSync, mkdtempSync, renameSync, rmSync, statSync, utimesSync, writeFileSync } from "node:fs";
import { chmod } from "node:fs/promises";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { setTimeout as pause } from "node:timers/promises";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { watchedFolder } from "./watched-folder.ts";

let home = "";
let told: string[] = [];
const pace = { look: 20, rest: 100 };
const folder = watchedFolder((files) => told.push(...files.map(({ name, size }) => `${name} ${size}`)), pace);

beforeEach(() => {
  home = mkdtempSync(join(tmpdir(), "vemble-watch-"));
  told = [];
});
afterEach(() => {
  folder.watchFolder(null);
  rmSync(home, { recursive: true, force: true });
});

const at = (name: string) => join(home, "card", name);
function put(name: string, bytes = 3): string {
  mkdirSync(dirname(at(name)), { recursive: true });
  writeFileSync(at(name), Buffer.alloc(bytes, 1));
  return at(name);
}
const hear = (...files: string[]) =>
  vi.waitFor(() => expect([...told].sort()).toEqual(files), { timeout: 5000, interval: 20 });

async function follow(): Promise<void> {
  folder.watchFolder(join(home, "card"));
  await pause(5 * pace.look);
}

test("new photos are told of once, when they are whole", async () => {
  const old = put("old.jpg");
  await follow();
  for (const name of ["IMG_1.CR3", "deep/er/IMG_2.jpg", ".hidden.jpg", "notes.txt"]) put(name);
  put("empty.jpg", 0);
  // The copier takes the room for the whole file first.
  const slow = put("slow.jpg", 9);
  for (let piece = 0; piece < 8; piece++) {
    await pause(pace.rest / 2);
    utimesSync(slow, new Date(), new Date(Date.now() + piece));
    expect(told).not.toContain("slow.jpg 9");
  }
  await hear("IMG_1.CR3 3", "IMG_2.jpg 3", "slow.jpg 9");
  await Promise.all([old, slow].map((path) => chmod(path, 0o600)));
  put("IMG_1.CR3", 4);
  await hear("IMG_1.CR3 3", "IMG_1.CR3 4", "IMG_2.jpg 3", "slow.jpg 9");
});

test("a card that comes back brings only what is new on it", async () => {
  put("a.jpg");
  await follow();
  put("b.jpg");
  await hear("b.jpg 3");
  renameSync(join(home, "card"), join(home, "away"));
  // Its place may stay, empty.
  mkdirSync(join(home, "card"));
  await pause(5 * pace.look);
  rmSync(join(home, "card"), { recursive: true });
  await pause(5 * pace.look);
  writeFileSync(join(home, "away", "c.jpg"), "new");
  renameSync(join(home, "away"), join(home, "card"));
  await hear("b.jpg 3", "c.jpg 3");
  put("d.jpg");
  await hear("b.jpg 3", "c.jpg 3", "d.jpg 3");
});

test("a listing holds photos down to the fourth folder", async () => {
  const names = ["a.jpg", "1/b.heic", "1/2/3/4/c.nef", "1/2/3/4/5/d.jpg", "1/e.raw", ".trash/f.jpg"];
  for (const name of names) put(name);
  const found = await folder.scanFolder(join(home, "card"));
  expect(found.map(({ name }) => name)).toEqual(["a.jpg", "b.heic", "c.nef"]);
  expect(found[0]).toEqual({
    path: at("a.jpg"),
    name: "a.jpg",
    size: 3,
    modified: statSync(at("a.jpg")).mtimeMs,
  });
  expect(await folder.scanFolder(null)).toEqual([]);
});
