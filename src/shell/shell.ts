import { isMac } from "../base/platform.ts";
import { createStore } from "../base/store.ts";
import type { AppInfo, DesktopPrefs, RecentEntry } from "../bridge/records.ts";
import { useSlice } from "../kit/index.ts";
import type { DesignTab } from "./tabs/design-tab.ts";

/** What the screen shows. The designs themselves change with every frame of a drag and are kept beside it. */
export interface ShellState {
  /** Null until the host has answered */
  readonly info: AppInfo | null;
  readonly fullscreen: boolean;
  readonly focused: boolean;
  /** The open apps, in the order of their table */
  readonly apps: readonly AppTab[];
  /** In opening order */
  readonly tabs: readonly DesignTab[];
  /** "home", or the id of an app or of a tab */
  readonly active: string;
  /** Newest first */
  readonly recent: readonly RecentEntry[];
  readonly prefs: DesktopPrefs;
  readonly dialog: OpenShellDialog | null;
  /** Files are being dragged over the window. */
  readonly dropping: boolean;
  /** Where the last safety copy went: its usual place, one that stands in for it, or nowhere */
  readonly copies: "usual" | "elsewhere" | "nowhere";
}

/** An app that is open, in front or hidden */
export interface AppTab {
  readonly id: string;
  /** What is open in it, else the app's name */
  readonly title: string;
  readonly dirty: boolean;
}

/** At most one is open. */
export interface OpenShellDialog {
  /** A key of `dialogs/registry.ts` */
  readonly id: string;
  readonly detail?: unknown;
}

export interface ShellDialogProps {
  /** What it was opened for */
  readonly detail: unknown;
  readonly onClose: () => void;
}

export const shell = createStore<ShellState>({
  info: null,
  fullscreen: false,
  focused: true,
  apps: [],
  tabs: [],
  active: "home",
  recent: [],
  prefs: {},
  dialog: null,
  dropping: false,
  copies: "usual",
});

/** Draws the component again only when the picked value changes. */
export const useShell = <Slice>(pick: (state: ShellState) => Slice): Slice => useSlice(shell, pick);

export const openShellDialog = (id: string, detail?: unknown): void =>
  shell.patch({ dialog: { id, detail } });
export const closeShellDialog = (): void => shell.patch({ dialog: null });

export const platformOf = ({ info }: ShellState): string => info?.platform ?? (isMac ? "darwin" : "web");
