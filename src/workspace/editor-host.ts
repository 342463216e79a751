import type { NamedBytes } from "../bridge/records.ts";
import type { EditorSession } from "../canvas/editor/session.ts";
import type { Menu, PaletteCommand } from "../commands/menu-item.ts";
import type { Design } from "../design/records/index.ts";
import type { PhotoRecord } from "../photo/library/photo-record.ts";

/** What the shell tells the workspace of the tab it shows, and hears from it. */
export interface EditorCallbacks {
  /** The tab's newest document */
  readonly initial: Design;
  readonly title: string;
  /** Keys the design's saved versions: the file's path, else the tab's id */
  readonly projectID: string;
  /** "Edited", "Not saved yet", "Saved" or "New design" */
  readonly status: string;
  notify(text: string, topic?: string): void;
  /** The tab as it is by now, also while another one shows; undefined once it is closed */
  newest(): { readonly doc: Design; readonly title: string } | undefined;
  /** At mount and after every change of the shown document or the title, live ones included */
  onChange(doc: Design, title: string): void;
  onSaveNow(): void;
  onSaveFile(saveAs: boolean): void;
  onSaveVersion(doc: Design, name: string, auto: boolean): Promise<void>;
  onSaveTemplate(doc: Design, name: string, note: string, series: boolean): Promise<void>;
  onOpenDesign(doc: Design, title: string): void;
  readonly desktop: EditorHost;
}

/** What the workspace may ask of the studio around it. */
export interface EditorHost {
  readonly platform: string;
  readonly session: EditorSession;
  readonly appVersion?: string;
  /** Extra rows of the command palette */
  readonly appCommands: readonly PaletteCommand[];
  /** After every change; the menus are only worked out when they are needed. */
  onMenus(menus: () => readonly Menu[]): void;
  openSettings(section?: string): void;
  importDesign(): void;
  newDesign(): void;
  openDesign(): void;
  /** The studio's photos; `place` lays one into the open design. */
  openDarkroom(place: (photo: PhotoRecord) => Promise<void>): void;
  /** Paths, newest first */
  readonly recentFiles: readonly string[];
  openFile(path: string): void;
  clearRecent(): void;
  closeDesign(): void;
  /** True when a file was written, false when the user cancelled */
  saveCopy(file: {
    readonly name: string;
    readonly bytes: Uint8Array | string | Blob;
    readonly ext: string;
    readonly label?: string;
  }): Promise<boolean>;
  saveFiles?(files: readonly NamedBytes[], folderName: string): Promise<string | null>;
}
