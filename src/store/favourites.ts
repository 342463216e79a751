/*
 * Holds the favourite colours and fonts together with the brand kits in one store that components
 * can subscribe to. The first `get` in a browser fills it at once from stored JSON, with no kits,
 * and starts loading those from the local database. Toggling changes the store first and then
 * writes only colours and fonts back, as the kits have their home in the database.
 */
import { useSyncExternalStore } from "react";
import { createStore, type ReadableStore } from "../base/store.ts";
import { readStoredJson, writeStoredJson } from "../base/stored-json.ts";
import type { BrandKit } from "../design/records/index.ts";

export interface Favourites {
  /** "#rrggbb" in lower case, newest first, like the fonts */
  readonly colours: readonly string[];
  readonly fonts: readonly string[];
  readonly kits: readonly Pick<BrandKit, "id" | "name" | "colours" | "fonts">[];
}

const storageKey = "vemble-favourites-v1";
const most = 40;
const nothing: Favourites = { colours: [], fonts: [], kits: [] };

const store = createStore<Favourites | null>(null);

/** The user's favourite colours and fonts, kept on this computer, and the brand kits of the local store. */
export const favourites: ReadableStore<Favourites> = {
  get() {
    // Without a window neither storage nor the database is touched.
    if (typeof window === "undefined") return nothing;
    if (!store.get()) {
      store.set(readStored());
      void loadFavouriteBrandKits();
    }
    return store.get()!;
  },
  subscribe: store.subscribe,
};

export const useFavourites = (): Favourites => useSyncExternalStore(favourites.subscribe, favourites.get);

export function toggleFavouriteColour(colour: string): void {
  if (isColour(colour)) toggle("colours", colour.toLowerCase());
}

export const toggleFavouriteFont = (family: string): void => toggle("fonts", family);

/** Called once by itself, and by whoever changes the brand kits. */
export async function loadFavouriteBrandKits(): Promise<void> {
  try {
    const { listVembleBrandKits } = await import("./local-store.ts");
    const kits = (await listVembleBrandKits()).map(({ id, name, colours, fonts }) => ({
      id,
      name,
      colours,
      fonts,
    }));
    // Read only after the awaits, so that a colour toggled while the kits were loading isn't
    // overwritten.
    store.set({ ...favourites.get(), kits });
  } catch {
    // Without the local store the kits stay as they were.
  }
}

function toggle(list: "colours" | "fonts", value: string): void {
  const now = favourites.get();
  const others = now[list].filter((other) => other !== value);
  // A shorter list means that the value was there and is now out. Otherwise it goes in front: with
  // 40 entries a new one makes 41, and the last is cut off.
  const next = others.length < now[list].length ? others : [value, ...others].slice(0, most);
  store.set({ ...now, [list]: next });
  const { colours, fonts } = favourites.get();
  writeStoredJson(storageKey, { colours, fonts });
}

/**
 * Entries of the wrong type or form are dropped one by one. Colours end in lower case because
 * `toggle` compares texts exactly.
 */
function readStored(): Favourites {
  const stored = readStoredJson<{ colours?: unknown; fonts?: unknown }>(storageKey, {});
  const texts = (list: unknown): string[] =>
    Array.isArray(list) ? list.filter((entry) => typeof entry === "string") : [];
  return {
    colours: texts(stored.colours)
      .filter(isColour)
      .map((colour) => colour.toLowerCase())
      .slice(0, most),
    fonts: texts(stored.fonts).slice(0, most),
    kits: [],
  };
}

const isColour = (text: string): boolean => /^#[0-9a-f]{6}$/i.test(text);
