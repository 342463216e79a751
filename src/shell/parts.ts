import { shellDialogs } from "./dialogs/registry.ts";
import { later } from "./later.tsx";
import { fetchDesignFiles } from "./tabs/design-files.ts";

export const designView = later(async () => {
  // Whoever can change a design must be able to save it, whatever becomes of the files on the disk.
  const [{ DesignView }] = await Promise.all([import("./design-view.tsx"), fetchDesignFiles()]);
  return DesignView;
});

/** Once the home screen has been painted, all else is fetched while nobody waits: the first design opens at once. */
export function fetchPartsAhead(): void {
  const fetchAll = async () => {
    await designView.fetch();
    for (const dialog of Object.values(shellDialogs)) await dialog.fetch();
  };
  requestAnimationFrame(() => requestIdleCallback(() => void fetchAll().catch(console.error)));
}
