import type { KivoProject } from "../../model/records/project.ts";
import type { KivoEditor } from "./context.ts";

/**
 * For a step that has moved the playhead: who takes it back finds the playhead where it was, unless it has been moved
 * since. `before` and `from` are film and frame before the step.
 */
export function returnWithUndo({ history, player }: KivoEditor, before: KivoProject, from: number): void {
  const [after, shown] = [history.doc, player.playhead.frame];
  const stop = history.subscribe(() => {
    if (history.doc === after) return;
    stop();
    if (history.doc === before && player.playhead.frame === shown) player.seek(from);
  });
}
