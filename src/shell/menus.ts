import { desktop, isDesktopHost } from "../bridge/desktop.ts";
import { editTargets } from "../commands/edit-target.ts";
import type { Menu } from "../commands/menu-item.ts";
import { resolveMenuCommand, toNativeMenus } from "../commands/native-menu.ts";
import { finishTyping, isModalOpen } from "../kit/index.ts";
import { shellDialogs } from "./dialogs/registry.ts";
import { homeMenus } from "./home/home-menus.ts";
import { openShellDialog, shell } from "./shell.ts";
import { appHandle } from "./tabs/app-tabs.ts";
import { shownTitle } from "./tabs/design-tab.ts";
import { openFromDialog } from "./tabs/open.ts";
import { clearRecent } from "./tabs/recent.ts";
import { activate } from "./tabs/tabs.ts";
import { showWhatsNew } from "./updates/follow-updates.ts";

/** Milliseconds without a change before the host rebuilds the menu */
const quiet = 90;

const dialogOpener = (id: string) => (shellDialogs[id] ? () => openShellDialog(id) : undefined);

const atHome = homeMenus({
  newDesign: () => openShellDialog("new"),
  open: () => void openFromDialog(),
  importFile: () => void openFromDialog("import"),
  darkroom: () => openShellDialog("darkroom"),
  palette: dialogOpener("palette"),
  ...(isDesktopHost() && { whatsNew: showWhatsNew }),
  report: dialogOpener("report"),
  shortcuts: dialogOpener("shortcuts"),
});

/** What each app, and the design that shows, has offered last; home's menus serve all others. */
const offered = new Map<string, () => readonly Menu[]>();
/** Those that the ids of the last sent model belong to */
let current = atHome;
let sent = "";
let timer: ReturnType<typeof setTimeout> | undefined;

/** The last press with Ctrl or Cmd. The event itself would keep the element that had the focus. */
let pressed: KeyboardEventInit | null = null;
/** One that came while the app in front was being fetched */
let early: KeyboardEventInit | null = null;

/** The menus of an app or a tab have changed, or may have. They show while it is in front. */
export function offerMenus(owner: string, menus: () => readonly Menu[]): void {
  const { apps, active } = shell.get();
  if (owner !== active && !apps.some(({ id }) => id === owner)) return;
  offered.set(owner, menus);
  if (owner !== active) return;
  sendSoon();
  if (early) pressAgain(early);
  early = null;
}

/** The app couldn't start: there is nothing else that the menus could be for. */
export function offerHomeMenus(owner: string): void {
  early = null;
  offerMenus(owner, () => atHome);
}

/** Once the app listens: that begins right after its menus have come. */
const pressAgain = (press: KeyboardEventInit): unknown =>
  setTimeout(() => document.body.dispatchEvent(new KeyboardEvent("keydown", press)));

function sendSoon(): void {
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
  const { apps, tabs, active } = shell.get();
  current = offered.get(active)?.() ?? atHome;
  const model = {
    menus: toNativeMenus(current),
    tabs: [...apps, ...tabs].map(({ id, title, dirty }) => ({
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
  let { apps, tabs, active } = shell.get();
  sendSoon();
  shell.subscribe(() => {
    const now = shell.get();
    if (now.apps === apps && now.tabs === tabs && now.active === active) return;
    if (now.active !== active) early = null;
    ({ apps, tabs, active } = now);
    // Only the design that shows has a workspace. The menus of another would keep the whole of it.
    for (const owner of offered.keys())
      if (owner !== active && !apps.some(({ id }) => id === owner)) offered.delete(owner);
    sendSoon();
  });
  editTargets.subscribe(sendSoon);
  const refresh = (event: KeyboardEvent) => {
    const { key, code, ctrlKey, metaKey, altKey, shiftKey } = event;
    if (!ctrlKey && !metaKey) return;
    pressed = { key, code, ctrlKey, metaKey, altKey, shiftKey, bubbles: true, cancelable: true };
    // A key pressed right after a change must find the menu as it is now.
    if (timer) send();
  };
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
  if (!id.startsWith("text:")) finishTyping();
  const own = dialogOpen ? undefined : ownCommand(id);
  if (!own && isAppComing()) early = pressed;
  else (own ?? resolveMenuCommand(current, id, dialogOpen))?.();
}

/** While an app is being fetched home's menus still stand there, but a key that is pressed then is meant for the app. */
function isAppComing(): boolean {
  const { apps, active } = shell.get();
  return apps.some(({ id }) => id === active) && !offered.has(active) && !appHandle(active);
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
