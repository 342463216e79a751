import { Activity } from "react";
import { openClips } from "../commands/reach.ts";
import { useEditorState, useKivo, useProject } from "../editor/context.ts";
import { leadingClip } from "../editor/selection.ts";
import { GraphEditor } from "../graph/graph-editor.tsx";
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
        <TracksOrGraph />
      </section>
    </BoardScope>
  );
}

/** The graph editor stands in place of the tracks for as long as a clip is selected that may be changed. */
function TracksOrGraph() {
  const selection = useEditorState(({ graphOpen, selection: clips }) => (graphOpen ? clips : null));
  const clip = useProject(
    (project) => selection && leadingClip({ ...project, clips: openClips(project) }, selection),
  );
  return (
    <>
      <Activity mode={clip ? "hidden" : "visible"}>
        <Tracks />
      </Activity>
      {clip && <GraphEditor clip={clip} />}
    </>
  );
}
