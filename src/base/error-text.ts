/** The failure's own sentence, or the fallback when it has none. */
export function errorText(error: unknown, fallback: string): string {
  const message = error instanceof Error ? error.message : typeof error === "string" ? error : "";
  return message.trim() || fallback;
}

/** Work that was ended on purpose fails like this; the user needs no sentence about it. */
export const wasStopped = (error: unknown): boolean => error instanceof Error && error.name === "AbortError";
