/*
 * Shows two canvases of one photo in a dialog, ungraded and graded, with a movable split between
 * them. An effect scales the picture down, has the copy graded and stores both canvases together,
 * so the frame appears only when there are two to compare. The pointer changes nothing but a
 * percentage, passed to the styles as a custom property, so dragging needs no new grading.
 */
import { type CSSProperties, type PointerEvent, useEffect, useRef, useState } from "react";
import { newID } from "../../base/id.ts";
import { clamp } from "../../base/maths.ts";
import type { Layer } from "../../design/records/index.ts";
import { Modal } from "../../kit/index.ts";
import { gradeHere, gradeRequest } from "../../render/photo/grade-request.ts";
import { runGradeJob } from "../../render/photo/graded-picture.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { scalePictureToFit } from "./tones.ts";

/** Pixels on the long side */
const longest = 1800;

interface BeforeAfterDialogProps {
  readonly layer: Layer;
  readonly picture: DecodedPicture;
  /** Artboard pixels that the picture takes across */
  readonly width: number;
  readonly onClose: () => void;
}

/** The photo as it was, and beside a line that can be dragged as it is now */
export function BeforeAfterDialog({ layer, picture, width, onClose }: BeforeAfterDialogProps) {
  const [split, setSplit] = useState(50);
  const [pair, setPair] = useState<readonly HTMLCanvasElement[] | null>(null);
  useEffect(() => {
    const stop = new AbortController();
    // The scaled copy serves both as the picture before and as the source for grading, so the two
    // sides match in size.
    const before = scalePictureToFit(picture, longest);
    const request = gradeRequest(layer, before, newID(), 1, width);
    // If the job fails, the picture is graded by gradeHere instead. If it failed because it was
    // stopped, the plain copy merely fills the place of a result, as the next step drops it.
    void runGradeJob(request, stop.signal)
      .catch(() => (stop.signal.aborted ? before : gradeHere(request)))
      .then((after) => stop.signal.aborted || setPair([after, before]));
    // Runs when the dialog closes or gets another layer, picture or width, so a late result can't
    // replace a newer pair.
    return () => stop.abort();
  }, [layer, picture, width]);
  const follow = ({ currentTarget, clientX, buttons }: PointerEvent<HTMLElement>) => {
    // Moves also arrive from a pointer that merely hovers; with no button down they leave the
    // split alone.
    if (!buttons) return;
    const { left, width: wide } = currentTarget.getBoundingClientRect();
    // In a frame that starts at 100 and is 400 wide, a pointer at 200 gives 25. Beyond the edges
    // it stops at 0 or 100.
    setSplit(clamp(((clientX - left) / wide) * 100, 0, 100));
  };
  return (
    <Modal title="Before & after" eyebrow={layer.name || "Photo"} wide onClose={onClose}>
      <div className="vm3-before-after">
        {pair ? (
          <div
            className="frame"
            style={{ "--split": `${split}%` } as CSSProperties}
            onPointerDown={(event) => {
              // Capture keeps the moves coming to the frame when the pointer leaves it, so a fast
              // drag still reaches the edge.
              event.currentTarget.setPointerCapture(event.pointerId);
              follow(event);
            }}
            onPointerMove={follow}
          >
            {pair.map((canvas, place) => (
              <Picture key={place ? "before" : "after"} canvas={canvas} label={place ? "Before" : "After"} />
            ))}
            <hr />
            <span>Before</span>
            <span>After</span>
          </div>
        ) : (
          <p>Developing…</p>
        )}
      </div>
    </Modal>
  );
}

function Picture({ canvas, label }: { readonly canvas: HTMLCanvasElement; readonly label: string }) {
  const place = useRef<HTMLDivElement>(null);
  // React didn't make this canvas, so it is put into the empty div by hand; replacing the children
  // also takes out the canvas of an earlier pair.
  useEffect(() => place.current!.replaceChildren(canvas), [canvas]);
  return <div className={label.toLowerCase()} ref={place} role="img" aria-label={label} />;
}
