import { useEffect, useRef, useState } from "react";
import { errorText } from "../../../../base/error-text.ts";
import { isMac } from "../../../../base/platform.ts";
import { TobbelMascot } from "../../../../kit/mascots/tobbel.tsx";
import { useEditor } from "../context.ts";
import { linkStage, type StageLink } from "./stage-link.ts";
import "./stage-view.css";

export function StageView({ active }: { readonly active: boolean }) {
  const editor = useEditor();
  const host = useRef<HTMLDivElement>(null);
  const overlay = useRef<HTMLCanvasElement>(null);
  const [link, setLink] = useState<StageLink | null>(null);
  const [complaint, setComplaint] = useState("");

  useEffect(() => {
    try {
      const made = linkStage(editor, host.current!, overlay.current!);
      setLink(made);
      return made.dispose;
    } catch (error) {
      setComplaint(errorText(error, "3D couldn't start on this computer."));
    }
  }, [editor]);

  return (
    <section className="bv-stage" aria-label="Stage" ref={host} data-resting={active ? undefined : true}>
      <canvas className="bv-marks" ref={overlay} />
      {complaint && (
        <div className="bv-missing" role="alert">
          <TobbelMascot size={96} />
          <b>3D isn't available</b>
          <p>{complaint}</p>
        </div>
      )}
      {link && <StageHints />}
    </section>
  );
}

const orbitHint = isMac
  ? "Right-drag or ⌥-drag to orbit · two-finger swipe orbits · pinch zooms · ⇧ pans"
  : "Right-drag or Alt-drag to orbit · middle-drag or Shift+right-drag pans · wheel zooms";

const StageHints = () => (
  <div className="bv-hints">
    <p>{orbitHint} · hold right mouse + WASD to fly · F frames</p>
  </div>
);
