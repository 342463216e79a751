import {
  existsSync,
  mkdirSync,
  readdirSync,
  renameSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from "node:fs";
import { join } from "node:path";
import { Readable } from "node:stream";
import { expect, test, vi } from "vitest";
import { rememberChosen } from "../files/chosen-files.ts";
import { createJsonStore } from "../files/json-store.ts";
import { PageBlob } from "../files/page-blob.ts";
import { testFolder } from "../test-folder.ts";
import { preferenceHandlers, readPreferences, scratchOf } from "./preferences.ts";
import { safetyCopies } from "./safety-copies.ts";

/** While set, listing this folder waits for its disk. */
const hanging = vi.hoisted(() => ({ folder: "", disk: Promise.resolve() }));
vi.mock(import("node:fs/promises"), async (load) => {
  const real = await load();
  const readdir = async (path: string) => {
    if (path === hanging.folder) await hanging.disk;
    return real.readdir(path);
  };
  return { ...real, readdir: readdir as typeof real.readdir };
});

const at = testFolder();

async function setUp() {
  const own = at("own");
  const disk = at("disk");
  mkdirSync(disk);
  const json = createJsonStore(own);
  const scratch = { root: null as string | null };
  const foundLate = vi.fn();
  const copies = safetyCopies(own, json, () => scratch.root, foundLate, at("refuge"));
  const chosen = rememberChosen(json);
  const prefs = preferenceHandlers({
    json,
    copies,
    chosen,
    scratch,
    setScale: () => undefined,
    setUpdates: () => undefined,
  });
  const listed = async () => {
    const entries = await copies.list();
    return Promise.all(entries.map(async ({ id, title, text }) => [id, title, await text.text()]));
  };
  return { own, disk, copies, chosen, prefs, listed, foundLate };
}

test("a copy comes back with its title, an id that could be a path writes nothing", async () => {
  const { own, copies, listed } = await setUp();
  for (const id of ["abc", "../../evil", "with space", "Ab_9-"])
    await copies.write(id, "text", { title: "Moth" });
  expect(await listed()).toEqual([["Ab_9-", "Moth", "text"]]);
  expect(readdirSync(join(own, "Autosave")).sort()).toEqual(["Ab_9-.about.json", "Ab_9-.vemble"]);
  expect(await copies.setAside("Ab_9-")).toContain("Unreadable");
  expect(await listed()).toEqual([]);
});

test("a file that a cloud has brought since is newer than the copy, whatever its clock said", async () => {
  const { copies } = await setUp();
  const filePath = at("cover.vemble");
  writeFileSync(filePath, "as it was opened");
  const { size, mtimeMs: modified } = statSync(filePath);
  await copies.write("one-design", "copy", { filePath, file: { size, modified } });
  const isNewer = async () => (await copies.list()).map(({ fileIsNewer }) => fileIsNewer);
  expect(await isNewer()).toEqual([false]);
  writeFileSync(filePath, "from elsewhere");
  utimesSync(filePath, 1e9, 1e9);
  expect(await isNewer()).toEqual([true]);
});

test("a copy that couldn't be renewed doesn't pass for one of the file that was saved since", async () => {
  const { copies } = await setUp();
  const filePath = at("cover.vemble");
  const save = (text: string) => {
    writeFileSync(filePath, text);
    const { size, mtimeMs: modified } = statSync(filePath);
    return { filePath, file: { size, modified } };
  };
  await copies.write("one-design", "old copy", save("opened"));
  const broken = new PageBlob(9, async () => Readable.from([]));
  await expect(copies.write("one-design", broken, save("saved since"))).rejects.toThrow();
  expect((await copies.list()).map(({ fileIsNewer }) => fileIsNewer)).toEqual([true]);
});

test("one unreadable copy hides none of the others", async () => {
  const { own, copies, listed } = await setUp();
  await copies.write("good", "text");
  mkdirSync(join(own, "Autosave/folder.vemble"));
  expect(await listed()).toEqual([["good", undefined, "text"]]);
});

test("where the studio's own folder takes nothing, another one does, and the next start looks there", async () => {
  const { own, copies, listed } = await setUp();
  expect(await copies.write("one-design", "1", { title: "Moth" })).toBe(true);
  rmSync(join(own, "Autosave"), { recursive: true });
  writeFileSync(join(own, "Autosave"), "no folder any more");
  expect(await copies.write("one-design", "2", { title: "Moth" })).toBe(false);
  expect(await listed()).toEqual([["one-design", "Moth", "2"]]);
});

test("copies follow the scratch folder, and none is lost when its disk goes away", async () => {
  const { disk, copies, chosen, prefs, listed } = await setUp();
  await copies.write("one-design", "1");
  await expect(prefs.set({ scratch: disk })).rejects.toThrow("Choose the scratch folder");
  chosen.add(disk);
  const noFolder = at("taken");
  writeFileSync(noFolder, "");
  chosen.add(noFolder);
  await expect(prefs.set({ scratch: noFolder })).rejects.toThrow("can't write into that folder");
  expect(await prefs.set({ scratch: disk })).toEqual({ copiesMoved: true });
  expect(existsSync(join(disk, "Vemble Scratch/Autosave/one-design.vemble"))).toBe(true);
  expect(await prefs.set({ scratch: disk })).toEqual({ copiesMoved: false });

  rmSync(disk, { recursive: true });
  writeFileSync(disk, "no folder any more");
  await copies.write("one-design", "2");
  await copies.write("two-design", "new");
  expect((await listed()).sort()).toEqual([
    ["one-design", undefined, "2"],
    ["two-design", undefined, "new"],
  ]);
  await copies.remove("one-design");
  expect(await prefs.set({ scratch: null })).toEqual({ copiesMoved: false });
  expect(await listed()).toEqual([["two-design", undefined, "new"]]);
});

test("copies in a chosen scratch folder are offered though the preferences that named it are damaged", async () => {
  const { own, disk, copies, chosen, prefs } = await setUp();
  chosen.add(disk);
  await prefs.set({ scratch: disk });
  await copies.write("one-design", "1");
  writeFileSync(join(own, "prefs.json"), "{ damag");
  const next = createJsonStore(own);
  const scratch = scratchOf(readPreferences(next));
  const found = await safetyCopies(own, next, () => scratch, vi.fn(), at("refuge")).list();
  expect(found.map(({ id }) => id)).toEqual(["one-design"]);
});

test("copies on a disk that was away when another folder was chosen are offered when it is back", async () => {
  const { disk, copies, chosen, prefs, listed } = await setUp();
  chosen.add(disk);
  await prefs.set({ scratch: disk });
  await copies.write("one-design", "1");
  renameSync(disk, `${disk}-unplugged`);
  await prefs.set({ scratch: null });
  expect(await listed()).toEqual([]);
  renameSync(`${disk}-unplugged`, disk);
  expect(await listed()).toEqual([["one-design", undefined, "1"]]);
});

test("copies on a disk that hangs hold up no others, and are told of when it answers", async () => {
  const { own, disk, copies, chosen, prefs, listed, foundLate } = await setUp();
  await copies.write("one-design", "1");
  chosen.add(disk);
  await prefs.set({ scratch: disk });
  await copies.write("two-design", "2");
  renameSync(
    join(disk, "Vemble Scratch/Autosave/one-design.vemble"),
    join(own, "Autosave/one-design.vemble"),
  );
  let answer = () => {};
  hanging.folder = join(disk, "Vemble Scratch/Autosave");
  hanging.disk = new Promise((resolve) => {
    answer = resolve;
  });
  expect(await listed()).toEqual([["one-design", undefined, "1"]]);
  expect(foundLate).not.toHaveBeenCalled();
  answer();
  await vi.waitFor(() => expect(foundLate).toHaveBeenCalledOnce());
  expect((await listed()).map(([id]) => id).sort()).toEqual(["one-design", "two-design"]);
});
