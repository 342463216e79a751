import { createContext, useContext } from "react";
import type { Store } from "../base/store.ts";
import type { Editor } from "../canvas/editor/editor.ts";
import type { ColumnControl } from "./column/column-layout.ts";
import type { CommandMemory } from "./commands/memory.ts";
import type { EditorCallbacks, EditorHost } from "./editor-host.ts";

/** What every command gets: the open design's editor and the studio around it. */
export interface Workspace {
  readonly editor: Editor;
  readonly host: EditorHost;
  readonly column: ColumnControl;
  readonly memory: Store<CommandMemory>;
  /** The newest ones: they change with every rendering of the shell */
  callbacks(): EditorCallbacks;
}

export const WorkspaceContext = createContext<Workspace | null>(null);

export function useWorkspace(): Workspace {
  const workspace = useContext(WorkspaceContext);
  if (!workspace) throw new Error("This component belongs inside a workspace.");
  return workspace;
}
