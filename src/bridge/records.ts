/** The plain records that cross between page and host. */

export interface FileFilter {
  readonly name: string;
  /** Lower case, without the point */
  readonly endings: readonly string[];
}

export interface AppInfo {
  /** "darwin" on macOS, "win32" on Windows, "linux"; "web" or "darwin" in a plain browser */
  readonly platform: string;
  readonly version: string;
  /** Version of the browser engine that shows the window; absent in a plain browser */
  readonly engine?: string;
  /** Web origin of the Plimsa service */
  readonly plimsaOrigin: string;
  /** Folders, each with its separator, whose files go by themselves, such as those from which mails are opened */
  readonly passingFolders: readonly string[];
  readonly fullscreen: boolean;
  readonly dark: boolean;
}

export interface MediaRecord {
  /** Absolute; empty in a plain browser, which never tells it */
  readonly path: string;
  readonly name: string;
  /** Bytes */
  readonly size: number;
  /** Milliseconds since 1970 */
  readonly modified: number;
}

export interface FileRecord extends MediaRecord {
  /** Read from the disk only as far as it is used */
  readonly data: Blob;
}

/** Bytes of a file, without the one at `end` */
export interface ByteRange {
  readonly start: number;
  readonly end: number;
}

/** What tells whether bytes are the same */
export interface ByteSums {
  /** As in ZIP archives */
  readonly crc: number;
  /** SHA-256 in hexadecimal digits */
  readonly digest: string;
}

/** Parts of a file from this size on are summed up by the host; smaller ones are read as soon as asked for. */
export const worthSumming = 2 ** 20;

/** What files are written from. A blob's bytes never pass through the page's own memory. */
export type FileContent = string | Uint8Array | Blob;

/** New content for a file, of which parts lie on the disk already and needn't travel from the page once more */
export interface ChangedFile {
  readonly data: Blob;
  /** Path of the file that holds them; when absent it is the old version of the same one */
  readonly of?: string;
  /** In their order */
  readonly kept: readonly KeptPart[];
}

/** Its place in the new content */
export interface KeptPart extends ByteRange {
  /** Where it begins in the old file */
  readonly from: number;
  /** Its checksum as in ZIP archives: the old file may have been changed by others. */
  readonly crc: number;
}

export interface SaveResult {
  readonly path: string;
  readonly name: string;
}

export type DialogKind = "open" | "images" | "vemble";

export interface OpenDialogOptions {
  /** "Open" when absent */
  readonly title?: string;
  readonly multiple?: boolean;
  /** Which endings the dialog offers; "open" (all of them) when absent */
  readonly kind?: DialogKind;
  /** Offered beside all of them */
  readonly more?: readonly FileFilter[];
  /** Large designs, and what can't be read, come without their data: `lendFile` gives them, or says why not. */
  readonly lend?: boolean;
}

export interface SaveFileOptions {
  /** Write there, without a dialog. Only paths that the user chose, dropped or opened are accepted. */
  readonly filePath?: string;
  /** "Untitled.vemble" when absent */
  readonly suggestedName?: string;
  readonly data: FileContent | ChangedFile;
  /** "vemble" when absent */
  readonly kind?: DialogKind;
  /** "Save" when absent */
  readonly title?: string;
  /** The dialog starts in the folder of this file, else in the user's documents. */
  readonly beside?: string | null;
}

export interface ExportFileOptions {
  readonly suggestedName?: string;
  readonly data: FileContent;
  /** Without the point; else the ending of the suggested name, else "png" */
  readonly extension?: string;
}

export interface NamedBytes {
  readonly name: string;
  readonly bytes: Uint8Array | Blob;
}

export interface ConfirmOptions {
  readonly message: string;
  readonly detail?: string;
  readonly buttons: readonly string[];
  /** Answered when the question is dismissed; 1 when absent */
  readonly cancelId?: number;
  /** The button that Enter presses; 0 when absent */
  readonly defaultId?: number;
}

/** What the page wants to find again with a safety copy; kept beside it by the host. */
export interface SafetyCopyAbout {
  readonly title?: string;
  /** The file that the design was opened from or saved to */
  readonly filePath?: string | null;
  /** That file as the studio last read or wrote it */
  readonly file?: Pick<MediaRecord, "size" | "modified">;
}

export interface AutosaveEntry extends SafetyCopyAbout {
  readonly id: string;
  /** The copy as it was written, to be read as a project file */
  readonly text: Blob;
  /** Milliseconds since 1970 */
  readonly modified: number;
  /** The design's file has been written since: by the studio just before it ended, or by somebody else. */
  readonly fileIsNewer?: boolean;
}

export interface StorageReport {
  readonly userData: string;
  readonly scratch: string;
  /** A scratch folder was chosen */
  readonly custom: boolean;
  /** All sizes in bytes */
  readonly autosaveBytes: number;
  readonly cacheBytes: number;
  readonly appBytes: number;
  readonly free: number | null;
  readonly total: number | null;
  readonly gpu: string;
}

export interface RecentEntry {
  readonly path: string;
  readonly title?: string;
  readonly thumb?: string | null;
  readonly openedAt?: number;
}

/** One record for host and page; the host reads only the members named here and keeps all others. */
export interface DesktopPrefs {
  /** False switches hardware acceleration off, from the next start */
  readonly gpu?: boolean;
  /** Scratch folder; the user-data folder when empty or absent */
  readonly scratch?: string | null;
  /** Size of the interface, 0.8 to 1.4 */
  readonly uiScale?: number;
  readonly watchFolder?: string | null;
  readonly autoUpdate?: boolean;
  readonly updateChannel?: string;
  readonly [key: string]: unknown;
}

export interface PrefsOutcome {
  /** The scratch folder changed and the safety copies now lie in the new one */
  readonly copiesMoved: boolean;
}

export type NativeMenuItem =
  | "divider"
  | {
      readonly type?: "separator";
      readonly label?: string;
      readonly id?: string;
      readonly role?: string;
      /** Absent means true */
      readonly enabled?: boolean;
      /** Absent: a plain item */
      readonly checked?: boolean;
      /** "Shift+CmdOrCtrl+S" */
      readonly accelerator?: string;
      /** False: the shortcut is only shown */
      readonly registerAccelerator?: boolean;
      readonly submenu?: readonly NativeMenuItem[];
    };

export interface NativeMenu {
  readonly label: string;
  readonly items: readonly NativeMenuItem[];
}

export interface NativeMenuTab {
  readonly id: string;
  readonly title: string;
  readonly active: boolean;
}

export interface NativeMenuModel {
  readonly menus: readonly NativeMenu[];
  readonly tabs: readonly NativeMenuTab[];
}

/**
 * Why the host asks before the window goes. On "close" the page asks about unsaved work; on "relaunch" it only
 * writes its safety copies, since the window comes back with them. Both end in `approveClose` or `cancelClose`.
 */
export type CloseReason = "close" | "relaunch";

export type WindowEdge = "n" | "ne" | "e" | "se" | "s" | "sw" | "w" | "nw";

export interface FrameState {
  /** Or in full screen */
  readonly maximized: boolean;
}

/** One step of a drag on the title bar ("move") or on an edge; distances in screen points since its start. */
export interface FrameDrag {
  readonly grip: "move" | WindowEdge;
  readonly phase: "start" | "move" | "end";
  /** Where along the title bar it was taken, 0 to 1: a maximised window shrinks to its own size under the pointer */
  readonly along: number;
  readonly dx: number;
  readonly dy: number;
}

export interface UpdateState {
  readonly status:
    | "idle"
    | "checking"
    | "current"
    | "available"
    | "downloading"
    | "ready"
    | "installing"
    | "error"
    | "dev";
  readonly current: string;
  readonly latest: string | null;
  readonly notes: readonly string[];
  readonly date: string | null;
  readonly size: number | null;
  readonly download: { readonly bytes: number; readonly full: number } | null;
  /** 0 to 1 */
  readonly progress: number | null;
  readonly error: string | null;
  readonly checkedAt: number | null;
  readonly auto: boolean;
  readonly channel: "stable" | "beta";
  readonly page: string;
  readonly platform: string;
}

export interface SceneEntry {
  readonly id: string;
  readonly title: string;
  readonly path: string;
  readonly thumb: string | null;
  readonly modified: number;
  readonly size: number;
}

/** A dialog that the page draws for the host: a question, a choice of files, or only a lock on the page. */
export type DrawnDialog =
  | ({ readonly id: string; readonly kind: "ask" } & ConfirmOptions)
  | { readonly id: string; readonly kind: "lock" }
  | {
      readonly id: string;
      readonly kind: "open" | "save" | "folder";
      readonly title: string;
      readonly folder: string;
      /** The proposed name of a file to save */
      readonly name?: string;
      readonly button: string;
      readonly multiple: boolean;
      readonly filters: readonly { readonly name: string; readonly endings: readonly string[] }[];
    };

/** The pressed button of a question; the chosen paths, none when cancelled */
export type DrawnAnswer = number | readonly string[];

export interface FolderListing {
  readonly path: string;
  /** Null at the top */
  readonly parent: string | null;
  readonly entries: readonly {
    readonly name: string;
    readonly path: string;
    readonly isFolder: boolean;
  }[];
}
