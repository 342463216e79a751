import { useEditorState } from "../../canvas/editor/use-editor.ts";
import { ToolTitle } from "../../canvas/tools/bar-parts.tsx";
import { type ScopeBar, toolBars } from "../../canvas/tools/scope-bars.ts";
import { useNarrowWindow } from "../narrow-window.ts";
import { combineBar } from "./combine-bar.tsx";
import { groupBar, repositionBar, smartObjectBar } from "./editing-bars.tsx";
import "./scope-line.css";

/** From the left: what is being edited, the tool's options, what can be done with the selection. */
const bars: readonly ScopeBar[] = [smartObjectBar, groupBar, repositionBar, ...toolBars, combineBar];

/** Always there, so that the board never moves under the hand. */
export function ScopeLine() {
  const shown = useEditorState((state) => bars.filter((bar) => bar.shows(state)));
  const narrow = useNarrowWindow();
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
