/*
 * Lays out the Color page around one grading object, which its parts reach through GradingScope.
 * On opening, a paused player is moved to the clip in work if the playhead is not on it. KeepNode
 * draws nothing, but copies the node in work into the editor's state, where parts outside this
 * page can read it.
 */
import { useEffect, useState } from "react";
import { isThereAt } from "../../model/operations/edges.ts";
import { useKivo } from "../editor/context.ts";
import { middleOf } from "../editor/graded-clip.ts";
import { PartGuard } from "../frame/part-guard.tsx";
import { Viewer } from "../viewer/viewer.tsx";
import { ClipStrip } from "./clip-strip.tsx";
import { createGrading, GradingScope, useGraded } from "./grading.ts";
import { GallerySection } from "./looks/gallery-section.tsx";
import { LooksSection } from "./looks/looks-section.tsx";
import { NodeGraph } from "./nodes/node-graph.tsx";
import { ScopesPanel } from "./scopes/scopes-panel.tsx";
import { ToolsArea } from "./tools/tools-area.tsx";
import "./color-page.css";

/** Looks, picture, nodes, grading tools and scopes */
export function ColorPage() {
  const editor = useKivo();
  // Made once by the initialiser. A new one on a later render would forget the clip that a running
  // gesture holds.
  const [grading] = useState(() => createGrading(editor));
  // Does its work on leaving the page, when window editing must not stay switched on.
  useEffect(() => () => editor.state.patch({ editsWindow: false }), [editor]);
  useEffect(() => {
    // A selected clip elsewhere in the film would be graded unseen.
    const { clip } = grading.graded.get();
    const { frame, playing } = editor.player.playhead;
    if (clip && !playing && !isThereAt(clip, frame)) editor.player.seek(middleOf(clip));
  }, [editor, grading]);
  return (
    <GradingScope value={grading}>
      <main className="kv-color-page">
        <ClipStrip />
        <section className="looks vm3-scroller" aria-label="Looks">
          <LooksSection />
          <GallerySection />
        </section>
        <PartGuard name="The picture">
          <Viewer compact />
        </PartGuard>
        <PartGuard name="The node graph">
          <NodeGraph />
        </PartGuard>
        <PartGuard name="The grading tools">
          <ToolsArea />
        </PartGuard>
        <PartGuard name="The scopes">
          <ScopesPanel />
        </PartGuard>
        <KeepNode />
      </main>
    </GradingScope>
  );
}

/** The viewer's handles ask which node is in hand. */
function KeepNode() {
  const { state } = useKivo();
  // Null while the clip has no grade, since the node of a blank grade is not in the document yet.
  const id = useGraded(({ clip, node }) => (clip?.grade ? node.id : null));
  useEffect(() => {
    // Also replaces a selected id that this grade does not contain by the node actually in use.
    if (id !== null) state.patch({ selectedNode: id });
  }, [state, id]);
  return null;
}
