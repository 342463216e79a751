import { createStore } from "../../base/store.ts";
import { account } from "../../service/account.ts";
import { plimsaApi } from "../../service/api/plimsa-api.ts";
import type { ShelfBook } from "../../service/api/records.ts";
import { type Failure, failureOf } from "../../service/api/request.ts";

interface Shelves {
  /** Null until they have arrived */
  readonly books: readonly ShelfBook[] | null;
  readonly failure: Failure | null;
}

const unread: Shelves = { books: null, failure: null };

/** The user's own books, as the service has them */
export const shelves = createStore<Shelves>(unread);

let readFor: string | null = null;

/** Somebody else's books, and none that couldn't be had, are asked for anew. */
export async function readShelves(again = false): Promise<void> {
  const { handle } = account.get();
  if (!again && readFor === handle && shelves.get().books) return;
  readFor = handle;
  shelves.set(unread);
  try {
    const { books } = await plimsaApi.profileLibrary("me");
    if (readFor === handle) shelves.set({ books, failure: null });
  } catch (error) {
    const failure = failureOf(error, "Your Plimsa library couldn't be loaded.");
    if (readFor === handle) shelves.set({ books: null, failure });
  }
}

/** The panel is open to choose the book of linked layers. */
export const choosingBook = createStore(false);
