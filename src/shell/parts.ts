import { shellDialogs } from "./dialogs/registry.ts";
import { later } from "./later.tsx";
import { shell } from "./shell.ts";
import { fetchDesignFiles } from "./tabs/design-files.ts";

export const designView = later(async () => {
  // Whoever can change a design must be able to save it, whatever becomes of the files on the disk.
  const [{ DesignView }] = await Promise.all([import("./design-view.tsx"), fetchDesignFiles()]);
  return DesignView;
});

/** Milliseconds after which nothing that was fetched is being compiled any more */
const settled = 3000;

/** What compiling all of it has left behind: the browser itself would keep that until more memory is asked for. */
function giveBackMemory(): void {
  // Whoever works already isn't held up.
  if (shell.get().active !== "home") return;
  const { gc } = globalThis as { gc?(how: Readonly<Record<string, string>>): Promise<void> };
  void gc?.({ type: "major", execution: "async", flavor: "last-resort" });
}

/**
 * Once the home screen is seen, all else is fetched while nobody waits: the first design opens at once. Any earlier it
 * would hold up the first picture.
 */
export function fetchPartsAhead(): void {
  const fetchAll = async () => {
    await designView.fetch();
    for (const dialog of Object.values(shellDialogs)) await dialog.fetch();
    setTimeout(() => requestIdleCallback(giveBackMemory), settled);
  };
  const seen = new PerformanceObserver((paints) => {
    if (!paints.getEntriesByName("first-contentful-paint").length) return;
    seen.disconnect();
    requestIdleCallback(() => void fetchAll().catch(console.error));
  });
  seen.observe({ type: "paint", buffered: true });
}
