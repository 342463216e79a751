/*
 * Draws the buttons for closing, minimising and maximising when desktop() gives a frame, and an
 * empty, hidden span when it gives none.
 */
import { useEffect, useState } from "react";
import { desktop } from "../../bridge/desktop.ts";
import { IconButton } from "../../kit/index.ts";
import "./window-buttons.css";

/** Where the system draws no frame; elsewhere its own buttons lie over the empty space. */
export function WindowButtons() {
  const { frame } = desktop();
  const [maximized, setMaximized] = useState(false);
  useEffect(() => {
    // Asks for the state at the start; onState below reports later changes, and what it returns is
    // the effect's cleanup. A frame with a new identity would subscribe anew.
    void frame?.state().then((state) => setMaximized(state.maximized));
    return frame?.onState((state) => setMaximized(state.maximized));
  }, [frame]);
  if (!frame) return <span className="vd-window-space" aria-hidden="true" />;
  return (
    <span className="vd-window-buttons">
      <IconButton small icon="close" size={14} label="Close window" onClick={() => frame.close()} />
      <IconButton small icon="minimise" size={14} label="Minimise" onClick={() => frame.minimize()} />
      <IconButton
        small
        icon="maximise"
        size={14}
        label={maximized ? "Restore size" : "Maximise"}
        onClick={() => frame.toggleMaximize()}
      />
    </span>
  );
}
