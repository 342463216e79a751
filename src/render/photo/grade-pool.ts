import { giveMemory, takeMemory } from "../../base/spare-memory.ts";
import type { PixelPicture } from "../../design/records/index.ts";
import { packMasks } from "./brush-mask.ts";
import type { GradeAnswer, GradeJob } from "./grade-job.ts";
import { type GradeRecipe, recipeReach } from "./grade-recipe.ts";

/** A picture whose rows can be read band by band: by `read` on the page, or from the frame by the workers. */
export type PixelSource = { readonly width: number; readonly height: number } & (
  | {
      /** Writes all rows from `top` on that have room. */
      readonly read: (top: number, into: Uint8ClampedArray) => void;
      readonly frame?: undefined;
    }
  | { readonly frame: VideoFrame; readonly read?: undefined }
);

export const sourceOf = ({ data, width, height }: PixelPicture): PixelSource => ({
  width,
  height,
  read: (top, into) => into.set(data.subarray(top * width * 4, top * width * 4 + into.length)),
});

interface Waiting {
  readonly job: () => Omit<GradeJob, "id">;
  readonly signal: AbortSignal;
  resolve(data: ArrayBuffer): void;
  reject(error: unknown): void;
}

interface Member {
  readonly worker: Worker;
  busy: { id: number; waiting: Waiting; timer: ReturnType<typeof setTimeout> } | null;
}

const mostWorkers = 5;
/** About what a worker grades in a few hundredths of a second: small enough to drop a grade that is outdated. */
const bandPixels = 1_500_000;
/** A worker that is silent for so long has died without an error event. */
const patience = 60_000;

let members: Member[] | null = null;
let off = false;
let lastID = 0;
let queue: Waiting[] = [];

/** Starts the workers ahead of the first grade. */
export async function loadGradeWorkerSource(): Promise<void> {
  gradeWorkers();
}

/** The workers, or null once they have failed: then the page grades by itself for as long as it lives. */
export function gradeWorkers(): readonly Worker[] | null {
  if (off) return null;
  if (!members) {
    try {
      const count = Math.max(1, Math.min(mostWorkers, (navigator.hardwareConcurrency || 4) - 1));
      members = Array.from({ length: count }, startMember);
    } catch {
      turnOff("no workers");
      return null;
    }
  }
  return members.map(({ worker }) => worker);
}

export const gradeWorkersReady = (): boolean => gradeWorkers() !== null;

/**
 * Grades a picture in bands over all workers and hands over each band, with its first row, as soon as it is
 * done; `releaseBand` takes its memory back. Fails as a whole when a band fails or the signal is aborted. Urgent grades go before all that wait.
 */
export async function gradeInBands(
  { width, height, read, frame: picture }: PixelSource,
  recipe: GradeRecipe,
  take: (band: PixelPicture, top: number) => void,
  { signal: wanted, urgent = false }: { signal?: AbortSignal | undefined; urgent?: boolean } = {},
): Promise<void> {
  const count = gradeWorkers()?.length;
  if (!count) throw new Error("no workers");
  const { adjustments } = recipe;
  const sent = adjustments ? { ...recipe, adjustments: packMasks(adjustments) } : recipe;
  const reach = Math.ceil(recipeReach(recipe, width, height));
  // Margins are read twice, so a band is at least three times as high as they are.
  const share = Math.min(bandPixels, (width * height) / count);
  const rows = Math.max(Math.ceil(share / width), 3 * reach, 1);
  const bands = Math.ceil(height / Math.min(height, rows));
  const step = Math.ceil(height / bands);
  const starts = Array.from({ length: bands }, (_, band) => band * step).filter((top) => top < height);
  // When one band fails, those that still wait are not needed any more.
  const failed = new AbortController();
  const signal = AbortSignal.any(wanted ? [wanted, failed.signal] : [failed.signal]);
  await Promise.all(
    starts.map(async (top) => {
      const bottom = Math.min(height, top + step);
      const [first, last] = [Math.max(0, top - reach), Math.min(height, bottom + reach)];
      const buffer = await enqueue(
        () => {
          const bytes = (last - first) * width * 4;
          const data = takeMemory(bytes);
          read?.(first, new Uint8ClampedArray(data, 0, bytes));
          const wanted = { from: top - first, to: bottom - first };
          const frame = { top: first, height, wanted };
          return { data, picture: picture?.clone(), width, height: last - first, recipe: sent, frame };
        },
        signal,
        urgent,
      );
      const graded = new Uint8ClampedArray(buffer, (top - first) * width * 4, (bottom - top) * width * 4);
      take({ data: graded, width, height: bottom - top }, top);
    }),
  ).catch((error) => {
    failed.abort();
    throw error;
  });
}

/** When the band's pixels are where they belong */
export const releaseBand = ({ data }: PixelPicture): void => giveMemory(data.buffer as ArrayBuffer);

function enqueue(job: Waiting["job"], signal: AbortSignal, urgent: boolean): Promise<ArrayBuffer> {
  return new Promise((resolve, reject) => {
    const waiting = { job, signal, resolve, reject };
    if (urgent) queue.unshift(waiting);
    else queue.push(waiting);
    handOut();
  });
}

function handOut(): void {
  for (const member of members ?? []) {
    if (member.busy) continue;
    const waiting = nextWaiting();
    if (!waiting) return;
    const id = ++lastID;
    try {
      const job = { id, ...waiting.job() };
      member.worker.postMessage(job, job.picture ? [job.data, job.picture] : [job.data]);
      member.busy = { id, waiting, timer: setTimeout(() => turnOff("grading failed"), patience) };
    } catch (error) {
      // A picture that can't be read, for want of memory or because it comes from elsewhere
      waiting.reject(error);
    }
  }
}

function nextWaiting(): Waiting | undefined {
  let waiting = queue.shift();
  while (waiting?.signal.aborted) {
    waiting.reject(new Error("outdated"));
    waiting = queue.shift();
  }
  return waiting;
}

function startMember(): Member {
  const worker = new Worker(new URL("./grade-worker.ts", import.meta.url), { type: "module" });
  const member: Member = { worker, busy: null };
  worker.addEventListener("message", ({ data: answer }: MessageEvent<GradeAnswer>) => {
    if (member.busy?.id !== answer.id) return;
    const { waiting, timer } = member.busy;
    clearTimeout(timer);
    member.busy = null;
    handOut();
    if ("data" in answer) waiting.resolve(answer.data);
    else waiting.reject(new Error(answer.error || "grading failed"));
  });
  worker.addEventListener("error", () => turnOff("grading failed"));
  worker.addEventListener("messageerror", () => turnOff("grading failed"));
  return member;
}

/** Fails everything that waits for a worker, so that nothing hangs and the page takes over. */
function turnOff(reason: string): void {
  off = true;
  const waiting = [...(members ?? []).flatMap(({ busy }) => (busy ? [busy.waiting] : [])), ...queue];
  for (const { worker, busy } of members ?? []) {
    clearTimeout(busy?.timer);
    worker.terminate();
  }
  members = null;
  queue = [];
  for (const { reject } of waiting) reject(new Error(reason));
}
