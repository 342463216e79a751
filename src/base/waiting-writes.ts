/** What stores its changes a moment later, so that a drag doesn't write a hundred times */
const waiting = new Set<() => Promise<unknown>>();

/** Asks for a last write before the window closes; one that fails keeps it open. Gives the call that ends this. */
export function writeBeforeClosing(write: () => Promise<unknown>): () => void {
  waiting.add(write);
  return () => void waiting.delete(write);
}

export const writeWaiting = (): Promise<unknown> => Promise.all([...waiting].map((write) => write()));
