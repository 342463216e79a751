import {
  chmodSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from "node:fs";
import { open } from "node:fs/promises";
import { Readable } from "node:stream";
import { setTimeout as sleep } from "node:timers/promises";
import { expect, test, vi } from "vitest";
import { crc32 } from "../../base/crc32.ts";
import { testFolder } from "../test-folder.ts";
import { atomicWrite, removeFile, removeLeftovers } from "./atomic-write.ts";
import { createJsonStore } from "./json-store.ts";
import { PageBlob } from "./page-blob.ts";
import { takeName } from "./take-name.ts";

const at = testFolder();

test("writes and removals of one file happen in the order they were asked for", async () => {
  const texts = Array.from({ length: 20 }, (_, index) => String(index).repeat(100_000 - index * 5000));
  await Promise.all(texts.map((text) => atomicWrite(at("a"), text)));
  expect(readFileSync(at("a"), "utf8")).toBe(texts.at(-1));
  await Promise.all([atomicWrite(at("a"), "late"), removeFile(at("a"))]);
  expect(readdirSync(at())).toEqual([]);
});

test("a name that fills what the disk allows can be written", async () => {
  const name = `${"本".repeat(80)}.vemble`;
  await atomicWrite(at(name), "x");
  expect(readdirSync(at())).toEqual([name]);
});

test("a failed write leaves the old file whole and says what to do", async () => {
  mkdirSync(at("folder"));
  await expect(atomicWrite(at("folder"), "x")).rejects.toThrow("“folder” is a folder. Choose another name.");
  await expect(atomicWrite(at("gone/a.vemble"), "x")).rejects.toThrow("The folder of “a.vemble” is gone.");
  expect(existsSync(at("gone"))).toBe(false);
  expect(readdirSync(at())).toEqual(["folder"]);
  if (process.getuid?.() === 0) return;
  writeFileSync(at("locked"), "old");
  chmodSync(at("locked"), 0o400);
  await expect(atomicWrite(at("locked"), "x")).rejects.toThrow("You aren't allowed to change “locked”.");
  expect(readFileSync(at("locked"), "utf8")).toBe("old");
});

test("a disk that has no permissions of its own, such as a shared one, takes a file again and again", async () => {
  await atomicWrite(at("a"), "old");
  const file = await open(at("a"));
  const refused = Object.assign(new Error("fchmod"), { code: "EPERM" });
  vi.spyOn(Object.getPrototypeOf(file), "chmod").mockRejectedValueOnce(refused);
  await file.close();
  await atomicWrite(at("a"), "new");
  expect(readFileSync(at("a"), "utf8")).toBe("new");
});

test("a finished file that finds no place at first isn't lost", async () => {
  writeFileSync(at("new"), "new");
  const taking = takeName(at("new"), at("share/a"));
  await sleep(100);
  mkdirSync(at("share"));
  await taking;
  expect(readFileSync(at("share/a"), "utf8")).toBe("new");
});

/** Forty megabytes of which no two places are alike, as the page sends them */
const whole = Buffer.from(Uint32Array.from({ length: 10_000_000 }, (_, index) => index).buffer);
const fromPage = (asked: number[], missing = 0) =>
  new PageBlob(whole.length, async (parts) => {
    const bytes = Buffer.concat(parts.map(({ start, end }) => whole.subarray(start, end)));
    asked.push(bytes.length);
    const cuts = [0, 70_000, 9_000_000, bytes.length - missing];
    return Readable.from(cuts.slice(1).map((end, index) => bytes.subarray(cuts[index], end)));
  });

test("what the page sends side by side becomes one file, and one that breaks off on its way replaces nothing", async () => {
  const asked: number[] = [];
  await atomicWrite(at("a"), fromPage(asked));
  expect([asked.length, readFileSync(at("a")).equals(whole)]).toEqual([3, true]);
  await expect(atomicWrite(at("a"), fromPage([], 1))).rejects.toThrow("closed before the file was whole");
  expect([readdirSync(at()), statSync(at("a")).size]).toEqual([["a"], whole.length]);
});

test("what the old file still holds comes from there, and what others changed in it from the page", async () => {
  const kept = [
    [1000, 20_000_000, 0],
    [20_000_040, 39_000_000, 19_999_000],
  ].map(([start, end, from]) => ({ start, end, from, crc: crc32(whole.subarray(start, end)) }));
  const old = () => Buffer.concat(kept.map(({ start, end }) => whole.subarray(start, end)));
  const saved = async (file: Buffer | null) => {
    rmSync(at("a"), { force: true });
    if (file) writeFileSync(at("a"), file);
    const asked: number[] = [];
    await atomicWrite(at("a"), { data: fromPage(asked), kept });
    expect(readFileSync(at("a")).equals(whole)).toBe(true);
    return asked.reduce((sum, size) => sum + size, 0);
  };
  const rest = 1000 + 40 + 1_000_000;
  expect(await saved(old())).toBe(rest);
  const changed = old();
  changed[5] ^= 1;
  expect(await saved(changed)).toBe(rest + 19_999_000);
  expect(await saved(old().subarray(0, -9))).toBe(rest + 18_999_960);
  expect(await saved(null)).toBe(whole.length);
});

test("a picture is copied from another file that holds it", async () => {
  writeFileSync(at("design"), Buffer.concat([Buffer.from("head"), whole]));
  const kept = [{ start: 0, end: whole.length, from: 4, crc: crc32(whole) }];
  const asked: number[] = [];
  await atomicWrite(at("picture"), { data: fromPage(asked), of: at("design"), kept });
  expect([asked, readFileSync(at("picture")).equals(whole)]).toEqual([[], true]);
});

test("only what dead processes left behind is removed, and nothing that another computer still writes", async () => {
  const elsewhere = [1, 2].map((count) => `.vemble-tmp-999999999-x.another-${count}`);
  const dead = [".vemble-tmp-999999999-x-1", elsewhere[0]!];
  const names = [elsewhere[1]!, `.vemble-tmp-${process.ppid}-x-1`, "a.vemble"];
  for (const name of [...dead, ...names]) writeFileSync(at(name), "");
  utimesSync(at(elsewhere[0]!), 1e9, 1e9);
  await removeLeftovers([at(), at("missing")]);
  expect(readdirSync(at()).sort()).toEqual(names.sort());
});

test("settings that can't be read are kept aside when new ones are written", async () => {
  const json = createJsonStore(at());
  writeFileSync(at("prefs.json"), '{"uiScale": 1.2, "theme');
  expect(json.read("prefs.json", {})).toEqual({});
  await json.write("prefs.json", { uiScale: 1 });
  expect(json.read("prefs.json", {})).toEqual({ uiScale: 1 });
  const kept = readdirSync(at()).find((name) => name.startsWith("prefs.json.unreadable"));
  expect(readFileSync(at(kept!), "utf8")).toContain("1.2");
});
