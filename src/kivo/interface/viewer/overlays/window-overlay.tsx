import { radians } from "../../../../base/maths.ts";
import { updateClip } from "../../../model/operations/changes.ts";
import type { GradeNode, GradeWindow } from "../../../model/records/grade.ts";
import { useKivo, useProject } from "../../editor/context.ts";
import { followHand } from "./follow-hand.ts";
import type { OverlayProps } from "./overlay-props.ts";
import { ShapeHandles } from "./shape-handles.tsx";

interface WindowOverlayProps extends OverlayProps {
  readonly node: GradeNode;
}

/** Where the node that is graded works */
export function WindowOverlay({ clip, node, place }: WindowOverlayProps) {
  const editor = useKivo();
  // Windows turn in the frame's shape, also on pictures of another one.
  const aspect = useProject(({ width, height }) => width / height);
  const { window } = node;
  if (window.type === "none") return null;
  const patch = (change: Partial<GradeWindow>) =>
    editor.change(
      (project) =>
        updateClip(project, clip.id, (old) => {
          const nodes = old.grade?.nodes.map((other) =>
            other.id === node.id ? { ...other, window: { ...other.window, ...change } } : other,
          );
          return nodes ? { ...old, grade: { ...old.grade!, nodes } } : old;
        }),
      "Move window",
    );

  if (window.type === "circle" || window.type === "rect")
    return (
      <ShapeHandles
        place={place}
        shape={{ x: window.cx, y: window.cy, w: window.w, h: window.h, rot: window.rot }}
        round={window.type === "circle"}
        aspect={aspect}
        least={0.02}
        onChange={({ x, y, w, h }) =>
          patch({
            ...(x !== undefined && { cx: x }),
            ...(y !== undefined && { cy: y }),
            ...(w !== undefined && { w }),
            ...(h !== undefined && { h }),
          })
        }
      />
    );

  const [cos, sin] = [Math.cos(radians(window.rot)), Math.sin(radians(window.rot))];
  /** A line across the picture, so far below the middle of the window */
  const line = (down: number) => {
    const end = (across: number) => {
      const [right, low] = [across * aspect, down];
      const [u, v] = [(right * cos - low * sin) / aspect, right * sin + low * cos];
      return place.pictureToScreen([window.cx + u, window.cy + v]);
    };
    const [[x1, y1], [x2, y2]] = [end(-1.2), end(1.2)];
    return { x1, y1, x2, y2 };
  };
  const [x, y] = place.pictureToScreen([window.cx, window.cy]);
  return (
    <>
      <line className="outline dashed" {...line(0)} />
      {window.type === "gradient" && (
        <>
          <line className="outline faint" {...line(-window.h / 2)} />
          <line className="outline faint" {...line(window.h / 2)} />
        </>
      )}
      <circle
        className="handle move"
        cx={x}
        cy={y}
        r={6}
        onPointerDown={(event) =>
          followHand(editor, event, {
            move(now) {
              const [cx, cy] = place.screenToPicture(now);
              patch({ cx, cy });
            },
          })
        }
      />
    </>
  );
}
