import { isMac } from "../../../../base/platform.ts";

const orbitHint = isMac
  ? "Right-drag or ⌥-drag to orbit · two-finger swipe orbits · pinch zooms · ⇧ pans"
  : "Right-drag or Alt-drag to orbit · middle-drag or Shift+right-drag pans · wheel zooms";

/** What the hand can do at the moment */
export const StageHints = () => (
  <div className="bv-hints">
    <p>{orbitHint} · hold right mouse + WASD to fly · F frames</p>
  </div>
);
