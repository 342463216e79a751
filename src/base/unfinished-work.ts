/** What closing the window would break off, and how the user is asked about it */
export interface UnfinishedWork {
  readonly message: string;
  readonly detail: string;
  /** The buttons */
  readonly goOn: string;
  readonly stop: string;
  /** It stands in a dialog that goes with its tab: until that is closed, no other tab comes to the front. */
  readonly holdsTab?: true;
}

const running = new Set<UnfinishedWork>();

/** The window closes only after a question until the call that this gives. */
export function addUnfinished(about: UnfinishedWork): () => void {
  running.add(about);
  return () => void running.delete(about);
}

/** While the work runs, the window closes only after a question. */
export async function askBeforeEnding<Result>(about: UnfinishedWork, work: Promise<Result>): Promise<Result> {
  const end = addUnfinished(about);
  try {
    return await work;
  } finally {
    end();
  }
}

export const unfinishedWork: ReadonlySet<UnfinishedWork> = running;
