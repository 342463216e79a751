import { desktop } from "../bridge/desktop.ts";
import { editTargets } from "../commands/edit-target.ts";
import type { Menu } from "../commands/menu-item.ts";
import { resolveMenuCommand, toNativeMenus } from "../commands/native-menu.ts";
import { isModalOpen } from "../kit/index.ts";
import { shellDialogs } from "./dialogs/registry.ts";
import { homeMenus } from "./home/home-menus.ts";
import { openShellDialog, shell } from "./shell.ts";
import { shownTitle } from "./tabs/design-tab.ts";
import { openFromDialog } from "./tabs/open.ts";
import { clearRecent } from "./tabs/recent.ts";
import { activate } from "./tabs/tabs.ts";

/** Milliseconds without a change before the host rebuilds the menu */
const quiet = 90;

const dialogOpener = (id: string) => (shellDialogs[id] ? () => openShellDialog(id) : undefined);

const atHome = homeMenus({
  newDesign: () => openShellDialog("new"),
  open: () => void openFromDialog(),
  importFile: () => void openFromDialog("import"),
  palette: dialogOpener("palette"),
  report: dialogOpener("report"),
  shortcuts: dialogOpener("shortcuts"),
});

let build: () => readonly Menu[] = () => atHome;
/** Those that the ids of the last sent model belong to */
let current = atHome;
let sent = "";
let timer: ReturnType<typeof setTimeout> | undefined;

/** The menus of what is shown have changed, or may have. */
export function offerMenus(menus: () => readonly Menu[]): void {
  build = menus;
  clearTimeout(timer);
  timer = setTimeout(send, quiet);
}

/** While the hand drags something nobody looks at the menu, and every frame counts. */
let held = false;

function send(): void {
  clearTimeout(timer);
  if (held) {
    timer = setTimeout(send, quiet);
    return;
  }
  timer = undefined;
  const { tabs, active } = shell.get();
  current = build();
  const model = {
    menus: toNativeMenus(current),
    tabs: tabs.map(({ id, title, dirty }) => ({
      id,
      title: `${dirty ? "• " : ""}${shownTitle(title)}`,
      active: id === active,
    })),
  };
  const text = JSON.stringify(model);
  if (text === sent) return;
  sent = text;
  desktop().setMenu(model);
}

export function startMenus(): void {
  let { tabs, active } = shell.get();
  offerMenus(build);
  shell.subscribe(() => {
    const now = shell.get();
    if (now.tabs === tabs && now.active === active) return;
    ({ tabs, active } = now);
    // A design's workspace offers its own.
    offerMenus(active === "home" ? () => atHome : build);
  });
  editTargets.subscribe(() => offerMenus(build));
  // A key pressed right after a change must find the menu as it is now.
  const refresh = ({ ctrlKey, metaKey }: KeyboardEvent) => timer && (ctrlKey || metaKey) && send();
  window.addEventListener("keydown", refresh, true);
  for (const [name, down] of [
    ["pointerdown", true],
    ["pointerup", false],
    ["pointercancel", false],
    ["blur", false],
  ] as const)
    window.addEventListener(name, () => (held = down), true);
  desktop().onCommand(run);
}

function run(id: string): void {
  const dialogOpen = isModalOpen();
  const command = (!dialogOpen && ownCommand(id)) || resolveMenuCommand(current, id, dialogOpen);
  command?.();
}

const tabID = "app:tab:";

/** Items that the host adds to the menu */
function ownCommand(id: string): (() => void) | undefined {
  if (id.startsWith(tabID)) return () => activate(id.slice(tabID.length));
  if (id === "app:clear-recent") return () => void clearRecent();
  if (id === "app:about") return () => openShellDialog("about");
  if (id === "app:settings") return () => openShellDialog("settings");
  return undefined;
}
