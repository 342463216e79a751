import { createHash } from "node:crypto";
import { gunzipSync, gzipSync } from "node:zlib";

/** A stretch of a release file, known by its content */
export interface Block {
  readonly key: string;
  readonly start: number;
  readonly end: number;
}

/** How a part of the new file comes about: by copying it from the old one, or by fetching it */
export interface UpdateStep {
  readonly kind: "copy" | "fetch";
  /** Where it lies: in the old file for copies, in the new one for what is fetched */
  readonly start: number;
  readonly end: number;
  /** Where it belongs in the new file */
  readonly to: number;
}

export interface UpdatePlan {
  readonly steps: readonly UpdateStep[];
  readonly size: number;
  readonly fetched: number;
}

interface BlockMapFile {
  readonly offset?: number;
  readonly checksums: readonly string[];
  readonly sizes: readonly number[];
}

/** Bytes that a map may unpack to: a release of a gigabyte has some thousand blocks. */
const largestMap = 64e6;

export function readBlockMap(packed: Uint8Array): readonly Block[] {
  const text = gunzipSync(packed, { maxOutputLength: largestMap }).toString();
  const { files } = JSON.parse(text) as { files: readonly BlockMapFile[] };
  return files.flatMap(({ offset = 0, checksums, sizes }) => {
    let start = offset;
    return checksums.map((checksum, place) => {
      const block = { key: `${checksum}:${sizes[place]}`, start, end: start + sizes[place] };
      start = block.end;
      return block;
    });
  });
}

/** Unchanged blocks are copied, the others fetched; neighbours join. */
export function planUpdate(before: readonly Block[], after: readonly Block[]): UpdatePlan {
  const known = new Map<string, Block>();
  for (const block of before) if (!known.has(block.key)) known.set(block.key, block);
  const steps: UpdateStep[] = [];
  for (const { key, start, end } of after) {
    const old = known.get(key);
    const step: UpdateStep = old
      ? { kind: "copy", start: old.start, end: old.end, to: start }
      : { kind: "fetch", start, end, to: start };
    const last = steps.at(-1);
    const joins =
      last?.kind === step.kind && last.end === step.start && last.to + last.end - last.start === step.to;
    if (joins) steps[steps.length - 1] = { ...last, end: step.end };
    else steps.push(step);
  }
  return {
    steps,
    size: after.reduce((most, { end }) => Math.max(most, end), 0),
    fetched: steps.reduce((sum, { kind, start, end }) => (kind === "fetch" ? sum + end - start : sum), 0),
  };
}

/** Bytes; between them a block ends after some 64 KB */
const [smallest, largest] = [16_384, 262_144];

/** A number for each byte, the same on every computer */
const gear = Uint32Array.from({ length: 256 }, (_, byte) =>
  createHash("sha256").update(Uint8Array.of(byte)).digest().readUInt32LE(),
);

/**
 * The map of a release. Its blocks end where the content says so: what is inserted near the start moves all that follows,
 * and still changes only the blocks around it.
 */
export function writeBlockMap(content: Uint8Array): Buffer {
  const checksums: string[] = [];
  const sizes: number[] = [];
  let start = 0;
  let sum = 0;
  const cut = (end: number) => {
    checksums.push(createHash("sha256").update(content.subarray(start, end)).digest("base64").slice(0, 24));
    sizes.push(end - start);
    start = end;
    sum = 0;
  };
  for (let at = 0; at < content.length; at++) {
    sum = ((sum << 1) + gear[content[at]]) >>> 0;
    const length = at + 1 - start;
    if (length >= largest || (length >= smallest && sum >>> 16 === 1)) cut(at + 1);
  }
  if (start < content.length) cut(content.length);
  return gzipSync(JSON.stringify({ files: [{ checksums, sizes }] }));
}
