import type { RecentEntry } from "../../bridge/records.ts";
import type { JsonStore } from "../files/json-store.ts";

const file = "recent.json";
const most = 30;

/** The page's list of recent designs; the menu shows their paths. */
export function recentHandlers(json: JsonStore, showInMenu: (paths: readonly string[]) => void) {
  const sound = (list: readonly RecentEntry[]) =>
    list.filter((entry) => typeof entry?.path === "string" && entry.path).slice(0, most);
  const get = () => sound(json.read<readonly RecentEntry[]>(file, []));
  const show = (list: readonly RecentEntry[]) => showInMenu(list.map(({ path }) => path));
  show(get());
  return {
    get,
    async set(list: readonly RecentEntry[]): Promise<readonly RecentEntry[]> {
      const kept = sound(Array.isArray(list) ? list : []);
      await json.write(file, kept);
      show(kept);
      return kept;
    },
  };
}
