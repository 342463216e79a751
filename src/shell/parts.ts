import { shellDialogs } from "./dialogs/registry.ts";
import { later } from "./later.tsx";
import { fetchDesignFiles } from "./tabs/design-files.ts";

export const designView = later(async () => {
  // Whoever can change a design must be able to save it, whatever becomes of the files on the disk.
  const [{ DesignView }] = await Promise.all([import("./design-view.tsx"), fetchDesignFiles()]);
  return DesignView;
});

/**
 * Once the home screen is seen, all else is fetched while nobody waits: the first design opens at once. Any earlier it
 * would hold up the first picture.
 */
export function fetchPartsAhead(): void {
  const fetchAll = async () => {
    await designView.fetch();
    for (const dialog of Object.values(shellDialogs)) await dialog.fetch();
  };
  const seen = new PerformanceObserver((paints) => {
    if (!paints.getEntriesByName("first-contentful-paint").length) return;
    seen.disconnect();
    requestIdleCallback(() => void fetchAll().catch(console.error));
  });
  seen.observe({ type: "paint", buffered: true });
}
