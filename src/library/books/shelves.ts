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

/** What is known of them stays until the answer is there, unless it is somebody else's. */
export async function readShelves(anew = false): Promise<void> {
  const { handle } = account.get();
  if (anew || readFor !== handle) shelves.set(unread);
  readFor = handle;
  try {
    const { books } = await plimsaApi.profileLibrary("me");
    if (readFor === handle) shelves.set({ books, failure: null });
  } catch (error) {
    const failure = failureOf(error, "Your Plimsa library couldn't be loaded.");
    if (readFor === handle && !shelves.get().books) shelves.set({ books: null, failure });
  }
}

/** The panel is open to choose the book of linked layers. */
export const choosingBook = createStore(false);
