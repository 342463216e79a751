import { createStore } from "../../base/store.ts";
import { desktop } from "../../bridge/desktop.ts";
import type { UpdateState } from "../../bridge/records.ts";
import { readPreferences, setPrefs } from "../preferences.ts";
import { openShellDialog, shell } from "../shell.ts";
import { appHandle } from "../tabs/app-tabs.ts";
import { copyAllNow } from "../tabs/safety-copies.ts";

/** Null until the host has told, and in a plain browser for good */
export const updates = createStore<{ readonly state: UpdateState | null }>({ state: null });

/** Asks the host for the state of updates and follows it. */
export function followUpdates(): void {
  const { updates: host, onFocus, info } = desktop();
  if (!host) return;
  const ask = () =>
    void host.state().then(
      (state) => updates.set({ state }),
      () => undefined,
    );
  ask();
  let isInstalling = false;
  host.onState((state) => {
    updates.set({ state });
    // "Don't Save" had thrown the safety copies away, and now everything is still open.
    if (isInstalling && state.status === "error") void keepOpenWork();
    isInstalling = state.status === "installing";
  });
  onFocus((focused) => focused && ask());
  void Promise.all([info(), readPreferences()]).then(([{ version }, { lastSeenVersion }]) => {
    if (lastSeenVersion === version) return;
    // A first start has nothing to compare with.
    if (lastSeenVersion) showWhenFree(version);
    void setPrefs({ lastSeenVersion: version });
  });
}

async function keepOpenWork(): Promise<void> {
  await copyAllNow();
  for (const { id, dirty } of shell.get().apps) if (dirty) await appHandle(id)?.keep?.();
}

/** What's new waits for whatever else has to be answered first. */
function showWhenFree(version: string): void {
  const free = () => shell.get().dialog === null;
  const show = () => openShellDialog("whats-new", version);
  // The question about unsaved work comes in these first moments.
  setTimeout(() => {
    if (free()) return show();
    const stop = shell.subscribe(() => {
      if (!free()) return;
      stop();
      show();
    });
  }, 1000);
}

export const showWhatsNew = (): void => {
  const version = shell.get().info?.version;
  if (version) openShellDialog("whats-new", version);
};
