/** Text of keys and what they are called differ. */
export const isMac = typeof navigator !== "undefined" && /mac|iphone|ipad/i.test(navigator.platform ?? "");

/** Comes before a letter: "⌘K", "Ctrl+K" */
export const commandKey = isMac ? "⌘" : "Ctrl+";

export const altKey = isMac ? "⌥" : "Alt";

/** Shortcuts are written with ⌘; this is how they read on this machine. */
export const keysHere = (shortcut: string): string => shortcut.replace("⌘", commandKey);
