/*
 * Draws the marks that a running gesture has put into the board's shared state, and nothing for
 * those that are unset. Boxes are placed by the pixels they bring, while the snap is a frame and
 * has to be multiplied by the view's scale.
 */
import { createPortal } from "react-dom";
import { useSlice } from "../../../../kit/index.ts";
import { useBoard, useView } from "../view/board.ts";
import "./hand-marks.css";

/** What a gesture shows over the lanes while it runs */
export function HandMarks() {
  const { snap, band, landing, tip } = useSlice(useBoard().marks, (marks) => marks);
  const ppf = useView((view) => view.ppf);
  const box = (className: string, place: typeof band) =>
    place && (
      <i
        className={className}
        style={{ left: place.x, top: place.y, width: place.width, height: place.height }}
      />
    );
  // The tip goes into the body, so its place isn't counted from the lanes.
  return (
    <>
      {box("kv-landing", landing)}
      {snap !== null && <i className="kv-snap" style={{ left: snap * ppf }} />}
      {box("kv-band", band)}
      {tip &&
        createPortal(
          <output className="kv-tip" style={{ left: tip.x, top: tip.y }}>
            {tip.text}
          </output>,
          document.body,
        )}
    </>
  );
}
