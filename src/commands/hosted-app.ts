import type { Ref } from "react";
import type { Design } from "../design/records/index.ts";
import type { Menu } from "./menu-item.ts";

/** What an app beside the designs gets from the shell. It stays mounted while other tabs show. */
export interface HostedAppProps {
  /** Gives the shell its hands on the app: pass it to `useImperativeHandle`. */
  readonly ref: Ref<HostedAppHandle>;
  /** The app is what shows. Else it hears no key and draws nothing. */
  readonly active: boolean;
  readonly mac: boolean;
  /** The name of what is open in it, and whether that has unsaved changes: for the tab and the window */
  onTitle(title: string, dirty: boolean): void;
  /** After every change; the menus are only worked out when they are needed. Without any, those of home show. */
  onMenus(menus: () => readonly Menu[]): void;
  /** Opens the studio's form for what went wrong, or is missed. */
  onReport(): void;
}

export interface HostedAppHandle {
  /** Is something open in it that would be lost? */
  dirty(): boolean;
  /** For the question about it */
  title(): string;
  /** While something is made that closing would break off: asks about it. True when it may end, or nothing is. */
  mayEndWork?(): Promise<boolean>;
  /** False when the user cancelled or it failed; the app says why. True when nothing is open. */
  save(): Promise<boolean>;
  /** The user wants the changes gone, with their safety copy. */
  discard(): unknown;
  /** Writes the safety copy that the next start offers, for who doesn't want to be asked and before a restart */
  keep?(): Promise<boolean>;
  /** Gives back all memory that holds what can be made again: the app has been hidden for a while. */
  rest?(): void;
  /** Opens a file of its own kind: given on the command line, by double-click, dropped or chosen */
  open?(file: HostedFile): unknown;
  /** Makes something of its own from an open design. */
  takeDesign?(design: HandedDesign): unknown;
}

export interface HandedDesign {
  readonly doc: Design;
  readonly title: string;
}

export interface HostedFile {
  /** Null when only its content is known */
  readonly path: string | null;
  readonly name: string;
  readonly data: Blob;
  /** When the file on the disk was last changed, as the host says it */
  readonly modified?: number;
}
