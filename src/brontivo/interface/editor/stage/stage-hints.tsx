import { isMac } from "../../../../base/platform.ts";
import { IconButton, useSlice } from "../../../../kit/index.ts";
import { useEditor } from "../context.ts";

const orbitHint = isMac
  ? "Right-drag or ⌥-drag to orbit · two-finger swipe orbits · pinch zooms · ⇧ pans"
  : "Right-drag or Alt-drag to orbit · middle-drag or Shift+right-drag pans · wheel zooms";

/** What the hand can do at the moment */
export function StageHints() {
  const editor = useEditor();
  const tool = useSlice(editor.tool, (now) => now);
  const read = () => tool?.hint;
  const hint = useSlice(editor.state, read);
  // Who stands at the playhead may walk a moment later.
  useSlice(editor.shown, read);
  const timeline = useSlice(editor.state, (state) => state.timeline);
  return (
    <div className="bv-hints">
      <p>{hint ?? `${orbitHint} · hold right mouse + WASD to fly · F frames`}</p>
      <IconButton
        icon="chevron-down"
        label={timeline ? "Hide the timeline" : "Show the timeline"}
        onClick={() => editor.state.patch({ timeline: !timeline })}
      />
    </div>
  );
}
