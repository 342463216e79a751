import type { EditorSession } from "../../canvas/editor/session.ts";
import type { Design } from "../../design/records/index.ts";
import type { ProjectMeta } from "../../formats/vemble/index.ts";

/** One open design. */
export interface DesignTab {
  /** Also the name of its safety copy */
  readonly id: string;
  readonly title: string;
  /** The .vemble file it was opened from or last saved to; null for everything that has none yet */
  readonly filePath: string | null;
  /** Its document or title differs from the file, or from the new design it began as. */
  readonly dirty: boolean;
  /** What was last opened or saved; null for a design that came back from a safety copy */
  readonly saved: TitledDesign | null;
  readonly session: EditorSession;
  readonly meta: ProjectMeta;
}

export interface TitledDesign {
  readonly doc: Design;
  readonly title: string;
}

/** What a design is called wherever its name is read; the title's own field may be empty. */
export const shownTitle = (title = ""): string => title.trim() || "Untitled design";
