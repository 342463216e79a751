import { createStore } from "../../base/store.ts";

/**
 * Print copies of the library's art, three times as large as those that come with the studio. They are drawn when
 * they are first wanted, and the host keeps them.
 */

/** The host's answer when the library has another picture of that name by now: the older one stays as it is. */
const drawnAnew = 410;

/** How many are being drawn right now */
export const fineCopiesUnderWay = createStore(0);

const wanted = new Map<string, Promise<void>>();
const failed = new Set<string>();

/** Whether the copy at this address should exist but couldn't be made, or still isn't */
export const lacksFineCopy = (address: string): boolean => failed.has(address) || wanted.has(address);

/** Settles when the host has the copy, or can't have it; never fails. */
export function fineCopy(address: string): Promise<void> {
  const running = wanted.get(address);
  if (running !== undefined) return running;
  failed.delete(address);
  const making = make(address)
    .catch(() => void failed.add(address))
    .finally(() => wanted.delete(address));
  wanted.set(address, making);
  return making;
}

async function make(address: string): Promise<void> {
  const { ok, status } = await fetch(address, { method: "HEAD", cache: "no-store" });
  if (ok || status === drawnAnew) return;
  const { drawFineCopy } = await import("./draw-fine-copy.ts");
  fineCopiesUnderWay.set((count) => count + 1);
  try {
    const picture = await drawFineCopy(address);
    if (!picture) return;
    const answer = await fetch(address, { method: "PUT", body: picture });
    if (!answer.ok) throw new Error("The host couldn't keep the copy.");
  } finally {
    fineCopiesUnderWay.set((count) => count - 1);
  }
}
