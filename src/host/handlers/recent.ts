import type { RecentEntry } from "../../bridge/records.ts";
import type { JsonStore } from "../files/json-store.ts";

const file = "recent.json";
const most = 30;

/** The page's list of recent designs; the menu shows their paths. */
export function recentHandlers(json: JsonStore, showInMenu: (paths: readonly string[]) => void) {
  const show = (list: readonly RecentEntry[]) => showInMenu(list.map(({ path }) => path));
  show(json.read<readonly RecentEntry[]>(file, []));
  return {
    get: () => json.read<readonly RecentEntry[]>(file, []),
    async set(list: readonly RecentEntry[]): Promise<readonly RecentEntry[]> {
      const entries = Array.isArray(list) ? (list as readonly RecentEntry[]) : [];
      const kept = entries.filter((entry) => typeof entry?.path === "string" && entry.path).slice(0, most);
      await json.write(file, kept);
      show(kept);
      return kept;
    },
  };
}
