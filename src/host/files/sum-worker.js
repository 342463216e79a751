// Sums over parts of an open file, here and in threads of their own. Plain JavaScript, since threads begin with a file
// as it lies there.
import { createHash } from "node:crypto";
import { readSync } from "node:fs";
import { parentPort, workerData } from "node:worker_threads";
import { crc32 } from "node:zlib";

/** One for all: touching new memory takes longer than the sums. */
const buffer = Buffer.allocUnsafeSlow(2 ** 20);

/**
 * @param {number} file its descriptor
 * @param {import("../../bridge/records.ts").ByteRange} part
 * @returns {import("../../bridge/records.ts").ByteSums}
 */
export function sumsOf(file, { start, end }) {
  const hash = createHash("sha256");
  let crc = 0;
  for (let place = start; place < end; ) {
    const read = readSync(file, buffer, 0, Math.min(buffer.length, end - place), place);
    if (!read) throw new Error("The file is shorter than it was.");
    const piece = buffer.subarray(0, read);
    hash.update(piece);
    crc = crc32(piece, crc);
    place += read;
  }
  return { crc, digest: hash.digest("hex") };
}

/** What a thread is started with when it shall sum */
export const summing = "summing";

if (workerData === summing)
  parentPort?.on("message", ({ file, part }) => parentPort?.postMessage(sumsOf(file, part)));
