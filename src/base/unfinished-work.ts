/** What closing the window would break off, and how the user is asked about it */
export interface UnfinishedWork {
  readonly message: string;
  readonly detail: string;
  /** The buttons */
  readonly goOn: string;
  readonly stop: string;
}

const running = new Set<UnfinishedWork>();

/** While the work runs, the window closes only after a question. */
export async function askBeforeEnding<Result>(about: UnfinishedWork, work: Promise<Result>): Promise<Result> {
  running.add(about);
  try {
    return await work;
  } finally {
    running.delete(about);
  }
}

export const unfinishedWork: ReadonlySet<UnfinishedWork> = running;
