import type {
  AppInfo,
  AutosaveEntry,
  ByteRange,
  ByteSums,
  ChangedFile,
  CloseReason,
  ConfirmOptions,
  DesktopPrefs,
  DrawnAnswer,
  DrawnDialog,
  ExportFileOptions,
  FileContent,
  FileRecord,
  FolderListing,
  FrameDrag,
  FrameState,
  MediaRecord,
  NamedBytes,
  NativeMenuModel,
  OpenDialogOptions,
  PrefsOutcome,
  RecentEntry,
  SafetyCopyAbout,
  SaveFileOptions,
  SaveResult,
  SceneEntry,
  StorageReport,
  UpdateState,
} from "./records.ts";

/** What both ends say to each other: a member of the page's bridge object, its channel, its kind and its types. */
export interface Channel<Kind extends ChannelKind, Call> {
  readonly kind: Kind;
  readonly name: string;
  /** Only for the types */
  readonly call?: Call;
}

/**
 * - request: the page asks, the host answers; a failing handler rejects the call with its own sentence.
 * - notice: the page tells, nothing comes back.
 * - event: the host tells; the page registers a callback and gets the call that removes it.
 */
export type ChannelKind = "request" | "notice" | "event";

const request = <Call>(name: string): Channel<"request", Call> => ({ kind: "request", name });
const notice = <Call>(name: string): Channel<"notice", Call> => ({ kind: "notice", name });
const event = <Call>(name: string): Channel<"event", Call> => ({ kind: "event", name });

/** Members that exist in the app window and in a plain browser alike. */
export const commonChannels = {
  info: request<() => AppInfo>("vemble:info"),
  openDialog: request<(options?: OpenDialogOptions) => readonly FileRecord[]>("vemble:open-dialog"),
  readFile: request<(path: string, beginning?: number) => FileRecord>("vemble:read-file"),
  saveFile: request<(options: SaveFileOptions) => SaveResult | null>("vemble:save-file"),
  exportFile: request<(options: ExportFileOptions) => SaveResult | null>("vemble:export-file"),
  reveal: request<(path: string) => void>("vemble:reveal"),
  openExternal: request<(address: string) => void>("vemble:open-external"),
  autosave: {
    /** Answers whether the copy lies in its usual place, not in one that stands in for it. */
    write:
      request<(id: string, content: FileContent | ChangedFile, about?: SafetyCopyAbout) => boolean>(
        "vemble:autosave-write",
      ),
    /** Tells more about a copy that lies there already. */
    describe: request<(id: string, about: SafetyCopyAbout) => void>("vemble:autosave-describe"),
    remove: request<(id: string) => void>("vemble:autosave-remove"),
    /** Those on disks that answer */
    list: request<() => readonly AutosaveEntry[]>("vemble:autosave-list"),
    /** A disk with copies, silent when they were listed, has answered: the list is longer now. */
    onFoundLate: event<() => void>("vemble:autosave-found-late"),
    /** Moves a copy that cannot be read out of the list; answers where it lies now. */
    setAside: request<(id: string) => string | null>("vemble:autosave-set-aside"),
  },
  recent: {
    get: request<() => readonly RecentEntry[]>("vemble:recent-get"),
    set: request<(list: readonly RecentEntry[]) => readonly RecentEntry[]>("vemble:recent-set"),
  },
  prefs: {
    get: request<() => DesktopPrefs>("vemble:prefs-get"),
    set: request<(prefs: DesktopPrefs) => PrefsOutcome>("vemble:prefs-set"),
  },
  setMenu: notice<(model: Partial<NativeMenuModel>) => void>("vemble:set-menu"),
  setEdited: notice<(edited: boolean) => void>("vemble:set-edited"),
  setTitle: notice<(title: string, filePath?: string | null) => void>("vemble:set-title"),
  confirm: request<(options: ConfirmOptions) => number>("vemble:confirm"),
  approveClose: notice<() => void>("vemble:close-approved"),
  cancelClose: notice<() => void>("vemble:close-cancelled"),
  /** The page listens, and opens these endings too: those of its apps' files. */
  ready: notice<(endings: readonly string[]) => void>("vemble:ready"),
  storage: request<() => StorageReport>("vemble:storage"),
  chooseFolder: request<(title?: string) => string | null>("vemble:choose-folder"),
  clearCache: request<() => boolean>("vemble:clear-cache"),
  /** Answers the system's error text, empty on success. */
  openFolder: request<(which?: "scratch" | "userData") => string>("vemble:open-folder"),
  relaunch: request<() => void>("vemble:relaunch"),
  onCommand: event<(id: string) => void>("vemble:command"),
  onOpenPaths: event<(paths: readonly string[]) => void>("vemble:open-paths"),
  onFullscreen: event<(fullscreen: boolean) => void>("vemble:fullscreen"),
  onFocus: event<(focused: boolean) => void>("vemble:focus"),
  onCloseRequest: event<(reason: CloseReason) => void>("vemble:close-request"),
} as const;

/** Members that are absent where nobody serves them: test for each before use. */
export const desktopChannels = {
  /** Only asks; `saveFile` may then write there. */
  chooseSaveFile:
    request<(options: Omit<SaveFileOptions, "filePath" | "data">) => SaveResult | null>(
      "vemble:choose-save-file",
    ),
  /** Answers the new folder. `place`, from `chooseSavePlace`, takes files one after another without asking again. */
  saveFiles:
    request<(files: readonly NamedBytes[], folderName?: string, place?: string) => string | null>(
      "vemble:save-files",
    ),
  /** Asks where files will go that are still to be made. */
  chooseSavePlace: request<() => string | null>("vemble:choose-save-place"),
  /** Present when the page draws the window's buttons, title bar and edges itself. */
  frame: {
    close: notice<() => void>("vemble:frame-close"),
    minimize: notice<() => void>("vemble:frame-minimize"),
    toggleMaximize: notice<() => void>("vemble:frame-maximize"),
    /** Use `dragWindow` of `window-frame.ts`, which follows the pointer. */
    drag: notice<(step: FrameDrag) => void>("vemble:frame-drag"),
    state: request<() => FrameState>("vemble:frame-state"),
    onState: event<(state: FrameState) => void>("vemble:frame"),
  },
  /** Asks for a folder and lays it into the page's field for folders that has this id; false when there is none. */
  fillFolderField: request<(id: string, title: string) => boolean>("vemble:fill-folder-field"),
  /** Present where the system develops camera RAW. Answers a JPEG, or null for a file that it doesn't know. */
  decodeRaw: request<(file: Blob, name: string) => Uint8Array<ArrayBuffer> | null>("vemble:decode-raw"),
  /** Sums over parts of a file, which is far quicker than in the page; null when it has changed since that time. */
  fileSums:
    request<(path: string, modified: number, parts: readonly ByteRange[]) => readonly ByteSums[] | null>(
      "vemble:file-sums",
    ),
  watchFolder: request<(folder: string | null) => string | null>("vemble:watch-folder"),
  scanFolder: request<(folder: string) => readonly MediaRecord[]>("vemble:scan-folder"),
  onFolderFiles: event<(files: readonly MediaRecord[]) => void>("vemble:folder-files"),
  /** Files of the studio's own by shelf and name: pictures of its library, second copies of its records */
  library: {
    names: request<(shelf: string) => readonly string[]>("vemble:library-names"),
    read: request<(shelf: string, name: string) => Blob | null>("vemble:library-read"),
    write:
      request<(shelf: string, name: string, content: FileContent | ChangedFile) => void>(
        "vemble:library-write",
      ),
    remove: request<(shelf: string, name: string) => void>("vemble:library-remove"),
  },
  account: {
    signIn: request<() => void>("vemble:sign-in"),
    signOut: request<() => void>("vemble:sign-out"),
    signedIn: request<() => boolean>("vemble:signed-in"),
    closeLogin: notice<() => void>("vemble:close-login"),
  },
  onAccountChanged: event<() => void>("vemble:account-changed"),
  updates: {
    state: request<() => UpdateState>("vemble:update-state"),
    check: request<() => UpdateState>("vemble:update-check"),
    download: request<() => UpdateState>("vemble:update-download"),
    install: request<() => UpdateState>("vemble:update-install"),
    onState: event<(state: UpdateState) => void>("vemble:update"),
  },
  kivo: {
    openMedia:
      request<(options?: { title?: string; single?: boolean; kind?: "lut" }) => readonly MediaRecord[]>(
        "kivo:open-media",
      ),
    stat: request<(paths: readonly string[]) => readonly (MediaRecord | null)[]>("kivo:stat"),
    readText: request<(path: string) => string>("kivo:read-text"),
    openProject: request<() => { path: string; text: string } | null>("kivo:open-project"),
    saveProject:
      request<(options: { filePath?: string; suggestedName?: string; text: string }) => SaveResult | null>(
        "kivo:save-project",
      ),
    autosave: request<(text?: string | Blob | null) => void>("kivo:autosave"),
    autosaveRead: request<() => { text: string; modified: number } | null>("kivo:autosave-read"),
    writeGenerated: request<(name: string, bytes: Uint8Array) => MediaRecord | null>("kivo:write-generated"),
    exportBegin:
      request<
        (options: {
          suggestedName?: string;
          extension?: string;
          folder?: boolean;
        }) => { id: string; path: string } | null
      >("kivo:export-begin"),
    exportWrite:
      request<(id: string, bytes: Uint8Array, position?: number | string) => void>("kivo:export-write"),
    exportEnd: request<(id: string) => string | null>("kivo:export-end"),
    exportAbort: request<(id: string) => void>("kivo:export-abort"),
  },
  brontivo: {
    root: request<() => string>("brontivo:root"),
    list: request<() => readonly SceneEntry[]>("brontivo:list"),
    read: request<(path: string) => string>("brontivo:read"),
    write:
      request<
        (options: {
          filePath?: string;
          id: string;
          title: string;
          text: string;
          thumb?: Uint8Array;
        }) => SaveResult | null
      >("brontivo:write"),
    remove: request<(path: string) => boolean>("brontivo:delete"),
    openDialog: request<() => { path: string; text: string } | null>("brontivo:open-dialog"),
    saveAs:
      request<(options: { suggestedName?: string; text: string }) => SaveResult | null>("brontivo:save-as"),
    importImage: request<() => readonly { fileName: string; name: string }[]>("brontivo:import-image"),
    writeAsset: request<(folder: string, name: string, bytes: Uint8Array) => string>("brontivo:write-asset"),
    reveal: request<(path?: string) => void>("brontivo:reveal"),
  },
} as const;

/** What the two ends tell each other beside the members of the bridge object. */
export const innerChannels = {
  /** The page holds the file under this token. */
  pathForFile: request<(token: string) => string | null>("vemble:path-for-file"),
  /** Lays the file of a photo or a large design into the field that the page holds under this token; null: not worth it. */
  lendFile: request<(path: string, token: string) => MediaRecord | null>("vemble:lend-file"),
  /** The window may have moved or changed its size. */
  moved: notice<() => void>("vemble:moved"),
  /** The page has put a text into its local storage at this time. */
  stored: notice<(key: string, text: string | null, at: number) => void>("vemble:stored"),
  /** A close request has arrived; nobody listens while the page isn't up yet. */
  closeHeard: notice<(listeners: number) => void>("vemble:close-heard"),
  /** An item of the menu that the host carries out */
  menuItem: notice<(id: string) => void>("vemble:menu-item"),
  onScale: event<(scale: number) => void>("vemble:scale"),
  /** A dialog for the page to draw, or null when the host needs none any more */
  onDialog: event<(dialog: DrawnDialog | null) => void>("vemble:dialog"),
  dialogAnswer: notice<(id: string, answer: DrawnAnswer) => void>("vemble:dialog-answer"),
  /** Only while a dialog for files is open */
  listFolder: request<(path: string) => FolderListing>("vemble:list-folder"),
  makeFolder: request<(path: string) => FolderListing>("vemble:make-folder"),
} as const;

/** The members of a channel table as the page calls them. */
export type PageMembers<Table> = {
  readonly [Name in keyof Table]: Table[Name] extends Channel<infer Kind, infer Call>
    ? Call extends (...values: infer Arguments) => infer Result
      ? Kind extends "request"
        ? (...values: Arguments) => Promise<Result>
        : Kind extends "notice"
          ? (...values: Arguments) => void
          : (listener: Call) => () => void
      : never
    : PageMembers<Table[Name]>;
};

/** The members of a channel table as the host answers them; events have no handler. */
export type HostMembers<Table> = {
  readonly [Name in keyof Table as Table[Name] extends Channel<"event", unknown>
    ? never
    : Name]: Table[Name] extends Channel<infer _Kind, infer Call>
    ? Call extends (...values: infer Arguments) => infer Result
      ? (...values: Arguments) => Result | Promise<Result>
      : never
    : HostMembers<Table[Name]>;
};

/** The bridge object of the page. */
export type VembleDesktop = PageMembers<typeof commonChannels> &
  Partial<PageMembers<typeof desktopChannels>> & {
    /** The true path of a dropped or picked file, or null. It never fails. */
    pathForFile(file: File): Promise<string | null>;
    /**
     * The file of a photo or a large design as it lies on the disk, so that nobody waits for its bytes. It can be read
     * until somebody writes the file. Null for others, which `readFile` gives.
     */
    lendFile?(path: string): Promise<FileRecord | null>;
  };
