import { type FileHandle, open } from "node:fs/promises";
import { crc32 } from "node:zlib";
import type { ByteRange, KeptPart } from "../../bridge/records.ts";
import { shareOut } from "./byte-shares.ts";
import type { PageBlob } from "./page-blob.ts";

/** Bytes that are read or written at a time; each call costs more than the little that comes in one piece. */
const atOnce = 2 ** 22;
const sideBySide = 3;
/** Bytes after which the disk begins to take them, so that little is left to wait for at the end */
const flushed = 2 ** 25;

/**
 * Writes a blob of the page, as much side by side as is quick. Of `kept` the old file gives what it really holds;
 * everything else the page sends.
 */
export async function writePageBlob(
  file: FileHandle,
  blob: PageBlob,
  kept: readonly KeptPart[],
  oldFile: string,
): Promise<void> {
  const target = flushingFile(file);
  const send = (parts: readonly ByteRange[]) =>
    allDone(shareOut(parts).map((share) => writeParts(target, blob.read(share), share)));
  try {
    await allDone([send(partsBetween(kept, blob.size)), copyKept(target, kept, oldFile).then(send)]);
  } finally {
    await target.flushing();
  }
}

type Target = ReturnType<typeof flushingFile>;

function flushingFile(file: FileHandle) {
  let waiting = 0;
  let flush: Promise<void> | null = null;
  let failure: unknown = null;
  return {
    async write(pieces: readonly Uint8Array[], place: number): Promise<void> {
      await writeAll(file, pieces, place);
      for (const { length } of pieces) waiting += length;
      if (flush || waiting < flushed) return;
      waiting = 0;
      flush = file
        .datasync()
        .catch((error) => {
          failure = error;
        })
        .finally(() => {
          flush = null;
        });
    },
    /** The system tells of bytes that the disk didn't take only once: a later flush would know nothing of them. */
    async flushing(): Promise<void> {
      await flush;
      if (failure) throw failure;
    },
  };
}

/** None goes on when it ends: a file must not be closed while somebody still writes into it. */
async function allDone(work: readonly Promise<void>[]): Promise<void> {
  for (const result of await Promise.allSettled(work)) if (result.status === "rejected") throw result.reason;
}

function partsBetween(kept: readonly KeptPart[], size: number): ByteRange[] {
  const parts: ByteRange[] = [];
  let start = 0;
  for (const part of [...kept, { start: size, end: size }]) {
    if (part.start < start || part.end > size) throw new Error("The parts of that file overlap.");
    if (part.start > start) parts.push({ start, end: part.start });
    start = part.end;
  }
  return parts;
}

/** Gives the parts that the old file doesn't hold any more. */
async function copyKept(file: Target, kept: readonly KeptPart[], oldFile: string): Promise<ByteRange[]> {
  const old = kept.length ? await open(oldFile, "r").catch(() => null) : null;
  if (!old) return [...kept];
  const lost: ByteRange[] = [];
  const waiting = [...kept];
  const work = async () => {
    const buffer = Buffer.allocUnsafe(atOnce);
    for (let part = waiting.shift(); part; part = waiting.shift())
      if (!(await copyPart(file, old, part, buffer))) lost.push(part);
  };
  try {
    await allDone(Array.from({ length: Math.min(sideBySide, kept.length) }, work));
  } finally {
    await old.close();
  }
  return lost;
}

async function copyPart(
  file: Target,
  old: FileHandle,
  { start, end, from, crc }: KeptPart,
  buffer: Buffer,
): Promise<boolean> {
  let sum = 0;
  for (let done = 0; done < end - start; ) {
    const wanted = Math.min(buffer.length, end - start - done);
    const read = await old.read(buffer, 0, wanted, from + done).catch(() => null);
    if (!read?.bytesRead) return false;
    const bytes = buffer.subarray(0, read.bytesRead);
    sum = crc32(bytes, sum);
    await file.write([bytes], start + done);
    done += bytes.length;
  }
  return sum === crc;
}

/** Bytes that come one behind the other go to their places in the file. */
async function writeParts(
  file: Target,
  coming: AsyncIterable<Uint8Array>,
  parts: readonly ByteRange[],
): Promise<void> {
  const waiting = [...parts];
  let [place, end] = [0, 0];
  let held: Uint8Array[] = [];
  let size = 0;
  const flush = async () => {
    if (held.length) await file.write(held, place - size);
    held = [];
    size = 0;
  };
  for await (let bytes of coming) {
    while (bytes.length) {
      if (place === end) {
        await flush();
        ({ start: place, end } = waiting.shift()!);
      }
      const fitting = bytes.subarray(0, end - place);
      held.push(fitting);
      size += fitting.length;
      place += fitting.length;
      bytes = bytes.subarray(fitting.length);
      if (size >= atOnce) await flush();
    }
  }
  await flush();
}

/** A disk that is nearly full takes a part and says nothing; the next try then tells why. */
async function writeAll(file: FileHandle, pieces: readonly Uint8Array[], place: number): Promise<void> {
  let { bytesWritten: written } = await file.writev(pieces, place);
  let end = 0;
  for (const piece of pieces) {
    end += piece.length;
    while (written < end) {
      const rest = piece.subarray(piece.length - (end - written));
      written += (await file.write(rest, 0, rest.length, place + written)).bytesWritten;
    }
  }
}
