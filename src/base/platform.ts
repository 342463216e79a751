/** Known at once, before the host has told its platform. */
export const isMac = /mac|iphone|ipad/i.test(globalThis.navigator?.platform ?? "");
export const isWindows = /^win/i.test(globalThis.navigator?.platform ?? "");

export const altKey = isMac ? "⌥" : "Alt";

/** How keys read on this machine: "⇧⌘S" or "Ctrl+Shift+S", "⇧" or "Shift". They are always written in the form with ⌘. */
export const keysText = (keys: string): string =>
  isMac
    ? keys
    : keys
        .replace("⌘", "Ctrl+")
        .replace("⌥", "Alt+")
        .replace("⇧", "Shift+")
        .replace("⌫", "Backspace")
        .replace(/^((?:Alt\+|Shift\+)+)Ctrl\+/, "Ctrl+$1")
        .replace(/^([A-Z][a-z]+)\+$/, "$1");
