import { useKivo } from "../editor/context.ts";
import { Tracks } from "./tracks.tsx";
import { BoardScope, boardOf } from "./view/board.ts";

/** The tracks with their tools */
export function KivoTimeline() {
  const board = boardOf(useKivo());
  return (
    <BoardScope value={board}>
      <section aria-label="Timeline">
        <Tracks />
      </section>
    </BoardScope>
  );
}
