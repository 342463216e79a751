import type { Editor } from "../canvas/editor/editor.ts";
import type { EditorCallbacks, EditorHost } from "./editor-host.ts";

/** What every command gets: the open design's editor and the studio around it. */
export interface Workspace {
  readonly editor: Editor;
  readonly host: EditorHost;
  /** The newest ones: they change with every rendering of the shell */
  callbacks(): EditorCallbacks;
}
