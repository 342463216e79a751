import type { ConfirmOptions, FileFilter } from "../../bridge/records.ts";

export interface OpenQuestion {
  readonly title: string;
  /** Where the dialog starts */
  readonly folder: string;
  readonly filters: readonly FileFilter[];
  readonly multiple: boolean;
}

export interface SaveQuestion {
  readonly title: string;
  readonly folder: string;
  readonly name: string;
  readonly filters: readonly FileFilter[];
}

export interface FolderQuestion {
  readonly title: string;
  readonly folder: string;
  /** "Choose" when absent */
  readonly button?: string;
}

/** What the host asks the user: by the system's own dialogs or by ones drawn in the page. */
export interface Dialogs {
  /** Absolute paths; none when cancelled */
  open(question: OpenQuestion): Promise<readonly string[]>;
  /** An absolute path that may be written, with its ending; null when cancelled */
  save(question: SaveQuestion): Promise<string | null>;
  folder(question: FolderQuestion): Promise<string | null>;
  /** The index of the pressed button */
  ask(question: ConfirmOptions): Promise<number>;
}
