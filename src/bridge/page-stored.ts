import { type StoredText, storedEvent } from "../base/stored-json.ts";
import type { StoredTexts } from "./wire.ts";

/** Holds when the newest text was stored. */
const clock = "vemble-stored-at";
/** Characters. A few presets with colour tables of their own come to a million; the host gives all of it to each start. */
const longest = 2_000_000;

/**
 * The browser writes local storage down minutes late, and a power cut takes all that it has in hand until then: the
 * user's presets, actions and keys. So the host keeps a copy, and a page that finds older texts takes it.
 */
export function keepStoredTexts(
  { at, texts }: StoredTexts,
  keep: (key: string, text: string | null, at: number) => void,
) {
  try {
    if (at > Number(localStorage.getItem(clock)))
      for (const [key, text] of Object.entries(texts)) localStorage.setItem(key, text);
  } catch {
    // Empty pages have no storage.
  }
  addEventListener(storedEvent, (event) => {
    const { key, text } = (event as CustomEvent<StoredText>).detail;
    const now = Date.now();
    localStorage.setItem(clock, String(now));
    // What the host can't keep it must forget: its older text would come back in place of this one.
    keep(key, text.length > longest ? null : text, now);
  });
}
