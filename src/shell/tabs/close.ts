import { desktop } from "../../bridge/desktop.ts";
import { dropCopy } from "./safety-copies.ts";
import { saveDesignTab } from "./save.ts";
import { activate, findTab, liveDesign, removeTab } from "./tabs.ts";

const saveOrNot = { buttons: ["Save", "Don't Save", "Cancel"], cancelId: 2, defaultId: 0 };

/** Asks about unsaved work; answers whether the tab is gone. */
export async function closeDesignTab(id: string): Promise<boolean> {
  const tab = findTab(id);
  if (tab?.dirty) {
    activate(id);
    const answer = await desktop().confirm({
      ...saveOrNot,
      message: `Save changes to “${liveDesign(id).title}”?`,
      detail: "If you don't save, your changes since the last save will be lost.",
    });
    if (answer === 2 || (answer === 0 && !(await saveDesignTab(id)))) return false;
  }
  removeTab(id);
  await dropCopy(id);
  return true;
}
