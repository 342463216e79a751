import { once } from "node:events";
import { type FileHandle, open } from "node:fs/promises";
import { Worker } from "node:worker_threads";
import {
  findZipDirectory,
  readZipDirectory,
  zipBytes,
  zipDataStart,
  zipTailBytes,
} from "../../base/zip-directory.ts";
import { type ByteRange, type ByteSums, worthSumming } from "../../bridge/records.ts";
import { lengthOf } from "./byte-shares.ts";
import { summing, sumsOf } from "./sum-worker.js";

const mostThreads = 3;
/** Bytes that are summed sooner than a thread has started */
const quick = 2 ** 24;

type Sums = ReadonlyMap<string, ByteSums>;

const nameOf = ({ start, end }: ByteRange): string => `${start}-${end}`;

/** Sums of packages that the page was just given, until it asks for them */
const ahead = new Map<string, Promise<Sums | null>>();
const mostAhead = 4;

/** Begins with the sums over a package's pictures, for which the page can ask only when it has the whole file. */
export function sumAhead(path: string, modified: number): void {
  if (ahead.size >= mostAhead) ahead.delete(ahead.keys().next().value!);
  const sums = unlessChanged(path, modified, async (file) => sumsOver(file, await picturesOf(file)));
  ahead.set(
    `${modified} ${path}`,
    sums.catch(() => null),
  );
}

/** Sums over parts of a file; null when it isn't the one of that time (milliseconds since 1970). */
export async function fileSums(
  path: string,
  modified: number,
  parts: readonly ByteRange[],
): Promise<readonly ByteSums[] | null> {
  const name = `${modified} ${path}`;
  const known = (await ahead.get(name)) ?? new Map();
  ahead.delete(name);
  const unknown = parts.filter((part) => !known.has(nameOf(part)));
  const sums = await unlessChanged(path, modified, (file) => sumsOver(file, unknown));
  return sums && parts.map((part) => known.get(nameOf(part)) ?? sums.get(nameOf(part))!);
}

async function unlessChanged(
  path: string,
  modified: number,
  work: (file: FileHandle) => Promise<Sums>,
): Promise<Sums | null> {
  const file = await open(path, "r");
  try {
    const isSame = async () => (await file.stat()).mtimeMs === modified;
    if (!(await isSame())) return null;
    const sums = await work(file);
    return (await isSame()) ? sums : null;
  } finally {
    await file.close();
  }
}

async function sumsOver({ fd }: FileHandle, parts: readonly ByteRange[]): Promise<Sums> {
  if (lengthOf(parts) <= quick) return new Map(parts.map((part) => [nameOf(part), sumsOf(fd, part)]));
  const sums = new Map<string, ByteSums>();
  const waiting = [...parts];
  const work = async () => {
    const thread = new Worker(new URL("./sum-worker.js", import.meta.url), { workerData: summing });
    try {
      for (let part = waiting.shift(); part; part = waiting.shift()) {
        thread.postMessage({ file: fd, part });
        const [answer] = await once(thread, "message");
        sums.set(nameOf(part), answer);
      }
    } finally {
      await thread.terminate();
    }
  };
  await Promise.all(Array.from({ length: Math.min(mostThreads, parts.length) }, work));
  return sums;
}

async function readPart(file: FileHandle, { start, end }: ByteRange): Promise<Buffer> {
  const bytes = Buffer.allocUnsafe(end - start);
  for (let read = 0; read < bytes.length; ) {
    const { bytesRead } = await file.read(bytes, read, bytes.length - read, start + read);
    if (!bytesRead) throw new Error("The file is shorter than it was.");
    read += bytesRead;
  }
  return bytes;
}

/** The places of a package's large entries; none in what is no package or a damaged one, which the page will judge. */
async function picturesOf(file: FileHandle): Promise<ByteRange[]> {
  const { size } = await file.stat();
  const viewOf = async (start: number, end: number) => {
    const { buffer, byteOffset, byteLength } = await readPart(file, { start, end: Math.min(end, size) });
    return new DataView(buffer, byteOffset, byteLength);
  };
  const tailStart = Math.max(0, size - zipTailBytes);
  const directory = findZipDirectory(await viewOf(tailStart, size));
  if (!directory || directory.start > tailStart + directory.end) return [];
  const headers = readZipDirectory(await viewOf(directory.start, tailStart + directory.end), directory.count);
  const parts: ByteRange[] = [];
  for (const { size: bytes, offset } of headers ?? []) {
    if (bytes < worthSumming || offset + zipBytes.local > directory.start) continue;
    const start = zipDataStart(await viewOf(offset, offset + zipBytes.local), offset);
    if (start && start + bytes <= directory.start) parts.push({ start, end: start + bytes });
  }
  return parts;
}
