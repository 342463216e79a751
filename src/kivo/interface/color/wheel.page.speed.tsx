/*
 * Times how long the colour page takes from a move of a wheel's puck to the finished picture, and
 * how long a picture takes without the drag. Both are timed in turn, once for each move, so that
 * they meet the same conditions. The median of the drags is returned, while the other median is
 * left in bare, where the limit reads it. The measuring must therefore be over before the limit is
 * asked for.
 */
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import type { Figure } from "../../../../tests/bench/figure.ts";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import "../../../kit/icons/app-icons.ts";
import { newClip } from "../../model/records/clip.ts";
import { createProject } from "../../model/records/project.ts";
import { EditorScope } from "../editor/context.ts";
import { createEditor } from "../editor/create-editor.ts";
import { ColorPage } from "./color-page.tsx";

const moves = 40;
let bare = 0;

/**
 * Of an even count this is the upper of the two in the middle: 40 times give index 20 of the
 * sorted copy.
 */
const middleOf = (times: readonly number[]): number => times.toSorted((a, b) => a - b)[times.length >> 1]!;

/** Milliseconds from a move of the puck to the finished picture, and what the same picture takes by itself */
async function dragWheel(): Promise<number> {
  const project = createProject("Speed", 1920, 1080, 30);
  const track = project.tracks.find(({ name }) => name === "V1")!.id;
  const clips = Array.from({ length: 60 }, (_, at) =>
    newClip("adjustment", track, at * 30, 30, { name: `Clip ${at}` }),
  );
  const ground = newClip("solid", project.tracks.findLast(({ kind }) => kind === "video")!.id, 0, 30);
  const editor = createEditor({
    project: { ...project, clips: [ground, ...clips] },
    path: null,
    doors: closedDoors,
  });
  const { player } = editor;
  const place = document.createElement("div");
  place.style.cssText = "display: flex; width: 1600px; height: 900px";
  document.body.append(place);
  const root = createRoot(place);
  flushSync(() =>
    root.render(
      <EditorScope value={editor}>
        <ColorPage />
      </EditorScope>,
    ),
  );
  await new Promise((resolve) => setTimeout(resolve, 500));

  const tell = player.onStats;
  /** Until the next picture is finished */
  const drawn = () =>
    new Promise<void>((resolve) => {
      // Each call replaces the handler of the call before, but passes the stats to the first one,
      // so handlers do not pile up.
      player.onStats = (stats) => {
        tell(stats);
        resolve();
      };
    });
  const pad = place.querySelector(".pad")!;
  const point = (type: string, x: number) =>
    new PointerEvent(type, { bubbles: true, clientX: x, clientY: 90, pointerId: 1, button: 0 });
  // The real method throws for a pointer that is not active, and an event made by hand has none.
  pad.setPointerCapture = () => {};
  pad.dispatchEvent(point("pointerdown", 0));
  const [dragged, alone]: [number[], number[]] = [[], []];
  for (let move = 1; move <= moves; move += 1) {
    // Both begin with a frame of the screen, as events do.
    await new Promise(requestAnimationFrame);
    let start = performance.now();
    // Listens before the move is sent, or a picture finished at once would be missed.
    let finished = drawn();
    pad.dispatchEvent(point("pointermove", move));
    await finished;
    dragged.push(performance.now() - start);

    await new Promise(requestAnimationFrame);
    const graded = editor.history.doc;
    // Set on the player and not in the history, so this picture is drawn without an edit.
    player.override = {
      ...graded,
      clips: graded.clips.map((clip) =>
        clip.grade
          ? {
              ...clip,
              grade: { ...clip.grade, nodes: clip.grade.nodes.map((node) => ({ ...node, tint: 0.1 })) },
            }
          : clip,
      ),
    };
    start = performance.now();
    finished = drawn();
    player.invalidate();
    await finished;
    alone.push(performance.now() - start);
    player.override = null;
  }
  window.dispatchEvent(point("pointerup", 0));
  root.unmount();
  place.remove();
  editor.dispose();
  bare = middleOf(alone);
  return middleOf(dragged);
}

/**
 * A function, because bare is 0 until the measuring is done. If the picture alone takes 10 ms, the
 * drag may take 12.
 */
const figures: Figure[] = [
  { name: "a dragged wheel, beside its picture alone", limit: () => 1.2 * bare, measure: dragWheel },
];

export default figures;
