import { headingAngle } from "../../../design/fill-gradient.ts";
import { pointDistance, vecAdd, vecSub } from "../../../design/points.ts";
import type { Gradient, GradientStop } from "../../../design/records/index.ts";
import type { Board, Gesture, Press, PressResult } from "../../board/types.ts";
import { chooseColour } from "../choose-colour.ts";
import { type GradientLine, gradientLine, placeOnLine, withEnds } from "./gradient-line.ts";

/** Screen pixels */
const dragSize = 3;
const pullOff = 46;

/** The line, its ends and its stops. */
export function gradientHandle(board: Board, press: Press): PressResult {
  const stop = press.grabbed("data-gstop");
  const end = press.grabbed("data-gend") as "from" | "to" | null;
  if (stop === null && !end && !press.grabbed("data-gline")) return undefined;
  const line = gradientLine(board);
  if (!line) return undefined;
  board.editor.checkpoint();
  if (stop !== null) return moveStop(board, press, line, Number(stop));
  return end ? moveEnd(board, line, end) : moveLine(board, press, line);
}

function moveLine(board: Board, press: Press, line: GradientLine): Gesture {
  const { editor } = board;
  const base = board.doc();
  let moved = false;
  return {
    kind: "gmove",
    move: ({ point }) => {
      moved ||= pointDistance(point, press.point) * editor.state.get().view.zoom >= dragSize;
      if (!moved) return;
      const shift = vecSub(point, press.point);
      const ends = { from: vecAdd(line.from, shift), to: vecAdd(line.to, shift) };
      editor.live(line.withGradient(base, withEnds(line, ends)));
    },
    release: () => editor.commit(board.doc()),
  };
}

function moveEnd(board: Board, line: GradientLine, which: "from" | "to"): Gesture {
  const { editor } = board;
  const base = board.doc();
  return {
    kind: "gend",
    move: ({ point }) => {
      const ends = { from: line.from, to: line.to, [which]: point };
      const angle = headingAngle(ends.from, ends.to);
      editor.live(line.withGradient(base, { ...withEnds(line, ends), angle }));
    },
    release: () => editor.commit(board.doc()),
  };
}

/** Along the line to move it, away from the line to remove it, a click to choose its colour. */
function moveStop(board: Board, press: Press, line: GradientLine, index: number): Gesture {
  const { editor } = board;
  const base = board.doc();
  const { gradient } = line;
  const withStop = (patch: Partial<GradientStop>): Gradient => ({
    ...gradient,
    stops: gradient.stops.map((stop, at) => (at === index ? { ...stop, ...patch } : stop)),
  });
  let moved = false;
  return {
    kind: "gstop",
    move: ({ point, viewport }) => {
      moved ||= pointDistance(viewport, press.viewport) >= dragSize;
      if (!moved) return;
      const { t, distance } = placeOnLine(line, point);
      const away = gradient.stops.length > 2 && distance * editor.state.get().view.zoom > pullOff;
      const stops = gradient.stops.filter((_, at) => at !== index);
      const next = away ? { ...gradient, stops } : withStop({ offset: Math.round(t * 1000) / 1000 });
      editor.live(line.withGradient(base, next));
    },
    release: () => {
      editor.commit(board.doc());
      const stop = gradient.stops[index];
      if (moved || !stop) return;
      chooseColour(board, press.viewport, stop.color, (color) =>
        line.withGradient(board.doc(), withStop({ color })),
      );
    },
  };
}
