import type { CSSProperties } from "react";
import { frameAspect } from "../../../model/records/index.ts";
import { useEditorState, useScene } from "../context.ts";
import "./frame-guide.css";

/** The edge of the shot while one looks through a camera; what lies outside is darkened. */
export function FrameGuide() {
  const looking = useEditorState((state) => state.looking);
  const [name, format] = useScene((scene) => {
    const camera = scene.cameras.find(({ id }) => id === looking);
    return [camera?.name, camera?.frameFormat] as const;
  });
  if (!format) return null;
  return (
    <div className="bv-guide">
      <div style={{ "--aspect": frameAspect(format) } as CSSProperties}>
        <b>{name}</b>
        <i />
        <i />
        <i />
        <i />
      </div>
    </div>
  );
}
