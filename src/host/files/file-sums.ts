import { webcrypto } from "node:crypto";
import { type FileHandle, open } from "node:fs/promises";
import { crc32 } from "node:zlib";
import type { ByteRange, ByteSums } from "../../bridge/records.ts";

/** Parts in memory at a time: their sums are worked out beside each other. */
const sideBySide = 3;

/** Sums over parts of a file; null when it isn't the one of that time (milliseconds since 1970). */
export async function fileSums(
  path: string,
  modified: number,
  parts: readonly ByteRange[],
): Promise<readonly ByteSums[] | null> {
  const file = await open(path, "r");
  try {
    const isSame = async () => (await file.stat()).mtimeMs === modified;
    if (!(await isSame())) return null;
    const sums: ByteSums[] = [];
    const waiting = [...parts.entries()];
    const work = async () => {
      for (let next = waiting.shift(); next; next = waiting.shift())
        sums[next[0]] = await sumsOf(file, next[1]);
    };
    await Promise.all(Array.from({ length: sideBySide }, work));
    return (await isSame()) ? sums : null;
  } finally {
    await file.close();
  }
}

async function sumsOf(file: FileHandle, { start, end }: ByteRange): Promise<ByteSums> {
  const bytes = Buffer.allocUnsafe(end - start);
  for (let read = 0; read < bytes.length; ) {
    const { bytesRead } = await file.read(bytes, read, bytes.length - read, start + read);
    if (!bytesRead) throw new Error("The file is shorter than it was.");
    read += bytesRead;
  }
  const digest = Buffer.from(await webcrypto.subtle.digest("SHA-256", bytes)).toString("hex");
  return { crc: crc32(bytes), digest };
}
