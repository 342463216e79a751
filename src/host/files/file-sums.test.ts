import { createHash } from "node:crypto";
import { appendFileSync, statSync, writeFileSync } from "node:fs";
import { expect, test } from "vitest";
import { crc32 } from "../../base/crc32.ts";
import { testFolder } from "../test-folder.ts";
import { fileSums, sumAhead } from "./file-sums.ts";

const at = testFolder();

/** A ZIP archive of these entries, without names, and where their bytes lie in it */
function packed(entries: readonly Uint8Array[]) {
  const files: Uint8Array[] = [];
  const directory: Buffer[] = [];
  const parts: { start: number; end: number }[] = [];
  let place = 0;
  for (const bytes of entries) {
    const local = Buffer.alloc(30);
    local.writeUInt32LE(0x04034b50);
    const header = Buffer.alloc(46);
    header.writeUInt32LE(0x02014b50);
    header.writeUInt32LE(bytes.length, 20);
    header.writeUInt32LE(place, 42);
    parts.push({ start: place + 30, end: place + 30 + bytes.length });
    place += 30 + bytes.length;
    files.push(local, bytes);
    directory.push(header);
  }
  const end = Buffer.alloc(22);
  end.writeUInt32LE(0x06054b50);
  end.writeUInt16LE(entries.length, 10);
  end.writeUInt32LE(place, 16);
  return { file: Buffer.concat([...files, ...directory, end]), parts };
}

test("sums are those of the bytes, begun ahead or not, and none of a file that has changed since", async () => {
  const path = at("a.vemble");
  const entries = [20, 2 ** 21, 2 ** 24].map((size, value) => new Uint8Array(size).fill(value));
  const { file, parts } = packed(entries);
  writeFileSync(path, file);
  const { mtimeMs } = statSync(path);
  const expected = entries.map((bytes) => ({
    crc: crc32(bytes),
    digest: createHash("sha256").update(bytes).digest("hex"),
  }));
  sumAhead(path, mtimeMs);
  expect(await fileSums(path, mtimeMs, parts)).toEqual(expected);
  expect(await fileSums(path, mtimeMs, parts)).toEqual(expected);
  sumAhead(path, mtimeMs);
  appendFileSync(path, "more");
  expect(await fileSums(path, mtimeMs - 1, parts)).toBeNull();
});
