/**
 * While an input method composes, Enter takes its word and Escape gives it up. No field, list or dialog hears of such
 * keys: a name would end with its first word, and a search run with half of one.
 */
export function keepComposingKeys(): () => void {
  const pressed = (event: KeyboardEvent) => {
    if (event.isComposing) event.stopPropagation();
  };
  window.addEventListener("keydown", pressed, true);
  return () => window.removeEventListener("keydown", pressed, true);
}
