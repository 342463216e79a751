import type { Workspace } from "../workspace.ts";

/** What a tool has begun belongs into the file. */
export function save({ editor, callbacks }: Workspace, as = false): void {
  editor.state.get().unfinished?.finish();
  if (as) callbacks().onSaveFile(true);
  else callbacks().onSaveNow();
}
