import type { Design, PixelSelection, Selection, View } from "../../design/records/index.ts";
import type { PanelID, PersonaID } from "./personas.ts";
import type { SmartObjectEdit } from "./requests.ts";
import type { ToolID } from "./tool-list.ts";

/**
 * What a tab keeps of its editor while another tab shows. The history and the workspace write into this very
 * record, the one exception to records that never change.
 */
export interface EditorSession {
  /** Oldest first */
  past: readonly Design[];
  /** Nearest first */
  future: readonly Design[];
  persona?: PersonaID;
  view?: View;
  sel?: Selection;
  panel?: PanelID;
  tool?: ToolID;
  recording?: Design | null;
  pixelSel?: PixelSelection | null;
  lastPixelSel?: PixelSelection | null;
  smartEdit?: SmartObjectEdit | null;
}

export const newSession = (persona?: PersonaID): EditorSession => ({ past: [], future: [], persona });
