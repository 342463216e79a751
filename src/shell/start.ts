import { desktop } from "../bridge/desktop.ts";
import { installWindowEdges } from "../bridge/window-frame.ts";
import { readPreferences } from "./preferences.ts";
import { shell } from "./shell.ts";
import { openPaths } from "./tabs/open.ts";
import { readRecent } from "./tabs/recent.ts";

/** Only asks, so the host hears at once that the page is ready; its answers may come in any order. */
export function startShell(): void {
  const host = desktop();
  void host.info().then((info) => shell.patch({ info, fullscreen: info.fullscreen }));
  void readRecent();
  void readPreferences();
  host.onFullscreen((fullscreen) => shell.patch({ fullscreen }));
  host.onFocus((focused) => shell.patch({ focused }));
  host.onOpenPaths((paths) => void openPaths(paths));
  host.onCloseRequest(() => host.approveClose());
  host.ready();
  installWindowEdges();
}
