import { useKivo } from "../editor/context.ts";
import { Toolbar } from "./toolbar.tsx";
import { Tracks } from "./tracks.tsx";
import { BoardScope, boardOf } from "./view/board.ts";

/** The tracks with their tools */
export function KivoTimeline() {
  const board = boardOf(useKivo());
  return (
    <BoardScope value={board}>
      <section aria-label="Timeline">
        <Toolbar />
        <Tracks />
      </section>
    </BoardScope>
  );
}
