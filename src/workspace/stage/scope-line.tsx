import { useEditorState } from "../../canvas/editor/use-editor.ts";
import { ToolTitle } from "../../canvas/tools/bar-parts.tsx";
import { type ScopeBar, toolBars } from "../../canvas/tools/scope-bars.ts";
import { combineBar } from "./combine-bar.tsx";
import { groupBar, repositionBar, smartObjectBar } from "./editing-bars.tsx";
import "./scope-line.css";

/** From the left: what is being edited, the tool's options, what can be done with the selection. */
const bars: readonly ScopeBar[] = [smartObjectBar, groupBar, repositionBar, ...toolBars, combineBar];

/** With less room (pixels), not all options of a tool fit beside what the selection offers. */
const leastRoom = 790;

/** Always there, so that the board never moves under the hand. */
export function ScopeLine() {
  const shown = useEditorState((state) => bars.filter((bar) => bar.shows(state)));
  const narrow = useEditorState(({ stage }) => stage.w < leastRoom);
  const titled = shown.some((bar) => bar !== combineBar);
  return (
    <div className={`vemble-scope-line ${narrow ? "narrow" : ""}`}>
      {!titled && <ToolTitle />}
      {shown.map(({ id, Bar }) => (
        <Bar key={id} />
      ))}
    </div>
  );
}
