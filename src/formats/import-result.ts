import type { Design } from "../design/records/index.ts";

/** What every reader gives, whatever the kind of file. */
export interface ImportResult {
  readonly doc: Design;
  readonly title: string;
  /** For the user, in order */
  readonly warnings: readonly string[];
  /** The workspace that suits the file; a project keeps its own */
  readonly persona?: "design" | "photo" | "paint";
  /** The file may be saved back in place */
  readonly fromVemble: boolean;
  readonly templateID?: string;
  readonly preset?: string;
  /** Settles when nothing of it has to be read from the disk any more, and fails when that was changed before. */
  readonly kept?: Promise<unknown>;
}
