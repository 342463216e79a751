/**
 * The passes of a picture, each reading what the last one drew. Software that plays a graphics card stands still for whoever
 * reads an unfinished picture, and the page's frames with it: who has time waits between two steps.
 */
export type Steps<Result = void> = Generator<void, Result>;

export function atOnce<Result>(steps: Steps<Result>): Result {
  for (;;) {
    const { done, value } = steps.next();
    if (done) return value;
  }
}

/** `finished` is waited for between two steps; the last one may still be under way afterwards. */
export async function oneByOne<Result>(steps: Steps<Result>, finished: () => Promise<void>): Promise<Result> {
  for (;;) {
    const { done, value } = steps.next();
    if (done) return value;
    await finished();
  }
}
