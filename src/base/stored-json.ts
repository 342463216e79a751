/** Local storage as JSON; a missing, unreadable or refused value gives the fallback. */
export function readStoredJson<Value>(key: string, fallback: Value): Value {
  try {
    const text = localStorage.getItem(key);
    return text === null ? fallback : ((JSON.parse(text) as Value | null) ?? fallback);
  } catch {
    return fallback;
  }
}

/** Answers whether storage took the value; one that it refuses lives only as long as the page. */
export function writeStoredJson(key: string, value: unknown): boolean {
  return writeStoredText(key, JSON.stringify(value));
}

export function readStoredText(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

/** Told to the whole page with a `StoredText`, so that the host can keep a copy */
export const storedEvent = "vemble-stored";

export interface StoredText {
  readonly key: string;
  readonly text: string;
}

export function writeStoredText(key: string, text: string): boolean {
  try {
    localStorage.setItem(key, text);
    dispatchEvent(new CustomEvent<StoredText>(storedEvent, { detail: { key, text } }));
    return true;
  } catch {
    return false;
  }
}
