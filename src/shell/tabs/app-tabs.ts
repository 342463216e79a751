import type { HostedAppHandle, HostedFile } from "../../commands/hosted-app.ts";
import { appByID, studioApps } from "../apps.ts";
import { type AppTab, shell } from "../shell.ts";
import { activate } from "./tabs.ts";

const handles = new Map<string, HostedAppHandle>();
/** Who waits for an app that is being fetched; without a handle it won't come. */
const awaited = new Map<string, ((handle: HostedAppHandle | null) => void)[]>();

/** Shows the app, fetched when nobody has done so before. Answers once it can be spoken to. */
export function openApp(id: string, behind = false): Promise<HostedAppHandle> {
  const { apps } = shell.get();
  if (!apps.some((app) => app.id === id)) {
    const open: readonly AppTab[] = [...apps, { id, title: appByID(id)!.name, dirty: false }];
    shell.patch({ apps: studioApps.flatMap((row) => open.find((app) => app.id === row.id) ?? []) });
  }
  if (!behind) {
    activate(id);
    // Unsaved work is still to be answered for: a film that was double-clicked after a crash comes right then.
    if (shell.get().dialog?.id !== "restore") shell.patch({ dialog: null });
  }
  const handle = handles.get(id);
  if (handle) return Promise.resolve(handle);
  return new Promise((resolve, reject) => {
    const hear = (come: HostedAppHandle | null) =>
      come ? resolve(come) : reject(new Error(`${appByID(id)!.name} couldn't start.`));
    awaited.set(id, [...(awaited.get(id) ?? []), hear]);
  });
}

export async function openInApp(id: string, file: HostedFile, behind: boolean): Promise<void> {
  const { open } = await openApp(id, behind);
  await open?.(file);
}

/** The app has mounted; null when it is gone. */
export function connectApp(id: string, handle: HostedAppHandle | null): void {
  if (handle) {
    handles.set(id, handle);
    answerWaiting(id, handle);
  } else handles.delete(id);
}

/** It couldn't start, or was closed before it did. */
export const giveUpApp = (id: string): void => answerWaiting(id, null);

function answerWaiting(id: string, handle: HostedAppHandle | null): void {
  for (const hear of awaited.get(id) ?? []) hear(handle);
  awaited.delete(id);
}

export const appHandle = (id: string): HostedAppHandle | undefined => handles.get(id);

export function nameApp(id: string, title: string, dirty: boolean): void {
  const { apps } = shell.get();
  const place = apps.findIndex((app) => app.id === id);
  const app = apps[place];
  if (!app || (app.title === title && app.dirty === dirty)) return;
  shell.patch({ apps: apps.with(place, { id, title, dirty }) });
}

/** Takes the app away without asking. */
export function removeApp(id: string): void {
  const { apps, active, tabs } = shell.get();
  giveUpApp(id);
  shell.patch({
    apps: apps.filter((app) => app.id !== id),
    active: active === id ? (tabs[0]?.id ?? "home") : active,
  });
}
