import { describeMenu, type MenuNode, menuTree } from "../bridge/menu-tree.ts";
import type { NativeMenuModel } from "../bridge/records.ts";

interface Surroundings {
  readonly platform: string;
  readonly development: boolean;
  /** Writes every new menu to the log */
  readonly dump: boolean;
}

/** Keeps the whole menu bar: the page's last model, the recent files and what the host adds. */
export function createMenu({ platform, development, dump }: Surroundings) {
  let model: Partial<NativeMenuModel> = {};
  let recent: readonly string[] = [];
  let tree: readonly MenuNode[] = [];
  let timer: NodeJS.Timeout | undefined;

  function build(): void {
    tree = menuTree(model, { platform, recent, development });
    if (dump) for (const menu of tree) console.log(`[menu] ${describeMenu(menu)}`);
  }

  return {
    /** Members of the model replace those of the one before; several changes in a row build the menu once. */
    set(change: Partial<NativeMenuModel>): void {
      model = { ...model, ...change };
      clearTimeout(timer);
      timer = setTimeout(build, 60);
    },
    setRecent(paths: readonly string[]): void {
      recent = paths;
      build();
    },
    get tree() {
      return tree;
    },
  };
}
