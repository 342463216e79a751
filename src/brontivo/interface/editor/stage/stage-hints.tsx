import { isMac } from "../../../../base/platform.ts";
import { useSlice } from "../../../../kit/index.ts";
import { useEditor } from "../context.ts";

const orbitHint = isMac
  ? "Right-drag or ⌥-drag to orbit · two-finger swipe orbits · pinch zooms · ⇧ pans"
  : "Right-drag or Alt-drag to orbit · middle-drag or Shift+right-drag pans · wheel zooms";

/** What the hand can do at the moment */
export function StageHints() {
  const editor = useEditor();
  const tool = useSlice(editor.tool, (now) => now);
  const hint = useSlice(editor.state, () => tool?.hint);
  return (
    <div className="bv-hints">
      <p>{hint ?? `${orbitHint} · hold right mouse + WASD to fly · F frames`}</p>
    </div>
  );
}
