/*
 * Brings a release into the updates folder and answers its path once its SHA-256 equals the
 * manifest's. A copy that already matches is used as it is. Otherwise a .part file is put together
 * from an older kept release and the stretches that changed; when that can't be done or doesn't
 * match, the whole file is fetched instead. The .part gets its final name only after its checksum
 * was found right, and is then copied as the base for the next update.
 */
import { createHash } from "node:crypto";
import { createReadStream } from "node:fs";
import {
  copyFile,
  type FileHandle,
  mkdir,
  open,
  readdir,
  readFile,
  rename,
  rm,
  stat,
  writeFile,
} from "node:fs/promises";
import { join } from "node:path";
import { pipeline } from "node:stream/promises";
import { planUpdate, readBlockMap, type UpdatePlan, type UpdateStep } from "./block-map.ts";
import {
  type FeedSource,
  feedAddress,
  fetchBytes,
  fetchManifest,
  fetchWhole,
  fileNameOf,
  type UpdateManifest,
} from "./feed.ts";

export interface DownloadPlace extends FeedSource {
  /** Where releases are kept */
  readonly folder: string;
  /** The user's own downloads: the first installer may still lie there. */
  readonly downloads: string;
  /**
   * The release that runs now, not the one to be fetched: it decides which base and which old
   * block map fit.
   */
  readonly version: string;
}

/**
 * expects comes before the first received; after restart it comes again with the size of the whole
 * file.
 */
export interface Progress {
  /** What will be fetched, and how large the release is */
  expects(bytes: number, full: number): void;
  /**
   * The bytes of this piece alone, so the listener has to add them up.
   */
  received(bytes: number): void;
  /** Begins anew, after a smaller update came to nothing */
  restart(): void;
}

interface Base {
  readonly path: string;
  /** As it was called in the feed */
  readonly name: string;
}

/** Stretches fetched side by side */
const lanes = 4;

/** From this part on a whole download is simpler. */
const mostFetched = 0.85;

/**
 * One base for each platform and architecture. The prefix "base-" is what spares it and its record
 * when downloadRelease clears the folder.
 */
const kept = ({ platform, arch }: FeedSource): string =>
  `base-${platform}-${arch}${platform === "darwin" ? ".zip" : ".exe"}`;

/** Answers where the release lies, whole and with the checksum that the feed names. */
export async function downloadRelease(
  place: DownloadPlace,
  manifest: UpdateManifest,
  progress: Progress,
): Promise<string> {
  // The caller must have made sure that the manifest has a file; the updater's download does.
  const file = manifest.file!;
  const name = fileNameOf(file);
  const target = join(place.folder, name);
  const part = `${target}.part`;
  await mkdir(place.folder, { recursive: true });
  // Older releases and broken-off .part files go, so a download is never resumed. The entry with
  // the wanted name stays, for the check that follows.
  for (const entry of await readdir(place.folder))
    if (entry !== name && !entry.startsWith("base-"))
      await rm(join(place.folder, entry), { recursive: true });
  if ((await checksumOf(target)) === file.sha256) return target;

  // Whatever goes wrong here, such as a map that isn't there or a server without ranges, only
  // costs the saving: it counts as false and the whole file is fetched.
  const isSmall = await fetchChanges(place, manifest, part, progress).catch((error) => {
    console.error(`[update] smaller update: ${(error as Error).message}`);
    return false;
  });
  // The copied blocks were matched by their maps alone, so the finished file is checked as a
  // whole.
  if (!isSmall || (await checksumOf(part)) !== file.sha256) {
    await rm(part, { force: true });
    progress.restart();
    progress.expects(file.size, file.size);
    const handle = await open(part, "w");
    try {
      let at = 0;
      await fetchBytes(feedAddress(place.base, file.name), async (bytes) => {
        // Each piece is written at its own position, counted from the start of the file.
        await handle.write(bytes, 0, bytes.length, at);
        at += bytes.length;
        progress.received(bytes.length);
      });
      // The bytes should be on the disk before the file gets its final name.
      await handle.sync();
    } finally {
      await handle.close();
    }
    if ((await checksumOf(part)) !== file.sha256) {
      await rm(part, { force: true });
      throw new Error("the download didn't match its checksum, so it was thrown away");
    }
  }
  await rename(part, target);
  // The release is already in place, so a failed copy only makes the next update larger.
  await keepAsBase(place, manifest, target).catch(() => undefined);
  return target;
}

/** For the next, smaller update */
async function keepAsBase(
  place: DownloadPlace,
  { version, file }: UpdateManifest,
  path: string,
): Promise<void> {
  const base = join(place.folder, kept(place));
  await copyFile(path, base);
  // findBase compares the version with the running one, and the name leads to the old block map.
  await writeFile(`${base}.json`, JSON.stringify({ version, name: file!.name }));
}

/** Puts the new release together from the old one and what has changed. False when there is none, or too much changed. */
async function fetchChanges(
  place: DownloadPlace,
  { file }: UpdateManifest,
  part: string,
  progress: Progress,
): Promise<boolean> {
  const base = await findBase(place);
  if (!base) return false;
  // The old map is asked for below its version, as the plain name may belong to a newer release by
  // now: "2.0.0/Vemble.exe.blockmap".
  const [before, after] = await Promise.all([
    fetchWhole(feedAddress(place.base, `${place.version}/${base.name}.blockmap`)),
    fetchWhole(feedAddress(place.base, file!.blockmap ?? `${file!.name}.blockmap`)),
  ]);
  const plan = planUpdate(readBlockMap(before), readBlockMap(after));
  // Of a 100 MB release, 80 MB to fetch still go stretch by stretch, while 86 MB are given up for
  // a whole download.
  if (plan.fetched > mostFetched * plan.size) return false;
  progress.expects(plan.fetched, plan.size);
  await assemble(plan, base.path, part, feedAddress(place.base, file!.name), progress);
  return true;
}

async function assemble(
  { steps }: UpdatePlan,
  base: string,
  part: string,
  address: URL,
  progress: Progress,
): Promise<void> {
  const [old, made] = await Promise.all([open(base, "r"), open(part, "w")]);
  try {
    // The lanes share this queue. Nothing is awaited between looking and taking, so no stretch is
    // fetched twice, and a lane that finds it empty ends.
    const waiting = steps.filter(({ kind }) => kind === "fetch");
    const fetchOn = async () => {
      for (let step = waiting.shift(); step; step = waiting.shift())
        await fetchStretch(step, address, made, progress);
    };
    // Copies go one after another beside the fetches. Each step has its own range in the new file,
    // so the order of writing doesn't matter.
    const copies = async () => {
      for (const step of steps) if (step.kind === "copy") await copyStretch(step, old, made);
    };
    await Promise.all([copies(), ...Array.from({ length: lanes }, fetchOn)]);
    await made.sync();
  } finally {
    await Promise.all([old.close(), made.close()]);
  }
}

async function fetchStretch(
  { start, end, to }: UpdateStep,
  address: URL,
  made: FileHandle,
  progress: Progress,
): Promise<void> {
  let at = to;
  // A stretch from 100 to 160 with to at 100 must end at exactly 160; its range header asks for
  // bytes 100-159.
  const last = to + end - start;
  await fetchBytes(
    address,
    async (bytes) => {
      // Checked before writing, or an answer that is too long would overwrite the stretch of a
      // neighbour.
      if (at + bytes.length > last) throw new Error("a block came back the wrong size");
      await made.write(bytes, 0, bytes.length, at);
      at += bytes.length;
      progress.received(bytes.length);
    },
    [start, end],
  );
  // Catches the answer that ended too early.
  if (at !== last) throw new Error("a block came back the wrong size");
}

/** Bytes copied at once */
const copyPiece = 1 << 20;

async function copyStretch({ start, end, to }: UpdateStep, old: FileHandle, made: FileHandle): Promise<void> {
  // One buffer serves all pieces, since each write is awaited before the next read.
  const piece = Buffer.allocUnsafe(Math.min(copyPiece, end - start));
  for (let at = start; at < end; ) {
    const { bytesRead } = await old.read(piece, 0, Math.min(piece.length, end - at), at);
    // Nothing read means the end of the file; without this the loop would never finish.
    if (!bytesRead) throw new Error("the kept release is shorter than its map");
    // With start 1000 and to 5000, what was read at 1400 lands at 5400.
    await made.write(piece, 0, bytesRead, to + at - start);
    at += bytesRead;
  }
}

/** The release that runs now, as it was downloaded */
async function findBase(place: DownloadPlace): Promise<Base | null> {
  const { folder, downloads, version, platform, arch } = place;
  const path = join(folder, kept(place));
  // A missing record gives null. One that isn't JSON rejects, which downloadRelease answers with a
  // whole download.
  const record = await readFile(`${path}.json`, "utf8").then(JSON.parse, () => null);
  if (record?.version === version && typeof record.name === "string" && (await isThere(path)))
    return { path, name: record.name };
  if (platform !== "win32") return null;
  const name = `Vemble-Setup-${version}-${arch}.exe`;
  const installer = join(downloads, name);
  if (!(await isThere(installer))) return null;
  // No record vouches for an installer found among the downloads, so it must match the signed
  // manifest of its own version.
  const { file } = await fetchManifest(place, `${version}/manifest.json`);
  return file && (await checksumOf(installer)) === file.sha256 ? { path: installer, name } : null;
}

const isThere = (path: string): Promise<boolean> =>
  stat(path).then(
    (found) => found.isFile(),
    () => false,
  );

/** In hex; null when there is no such file */
export async function checksumOf(path: string): Promise<string | null> {
  if (!(await isThere(path))) return null;
  const hash = createHash("sha256");
  // Read in pieces of 256 KB, so a large release is never held in memory as a whole.
  await pipeline(createReadStream(path, { highWaterMark: 1 << 18 }), hash);
  return hash.digest("hex");
}
