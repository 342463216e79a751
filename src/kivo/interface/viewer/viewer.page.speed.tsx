import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import type { Figure } from "../../../../tests/bench/figure.ts";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import "../../../kit/icons/app-icons.ts";
import { sampleFilm } from "../../model/sample-film.ts";
import { EditorScope } from "../editor/context.ts";
import { createEditor } from "../editor/create-editor.ts";
import { Viewer } from "./viewer.tsx";

const moves = 60;

/** The longest time from a move of the hand to the handles standing there, in a film of 500 clips */
async function followHandles(): Promise<number> {
  const others = Array.from(
    { length: 499 },
    (_, index) => ["title", "V1", index * 30, index * 30 + 30] as const,
  );
  const project = sampleFilm([["cover", "V2", 0, 90], ...others]);
  const editor = createEditor({ project, path: null, doors: closedDoors });
  editor.select(["cover"]);
  const place = document.createElement("div");
  document.body.append(place);
  const root = createRoot(place);
  flushSync(() =>
    root.render(
      <EditorScope value={editor}>
        <Viewer />
      </EditorScope>,
    ),
  );
  place.querySelector("section")!.style.cssText = "display: flex; flex-direction: column; height: 420px";
  await new Promise((resolve) => setTimeout(resolve, 500));
  const { left, top } = place.querySelector(".picture")!.getBoundingClientRect();
  const point = (type: string, x: number) =>
    new PointerEvent(type, { bubbles: true, clientX: left + x, clientY: top + 90, pointerId: 1, button: 0 });
  const pivot = () => place.querySelector(".pivot")!.getAttribute("transform");
  place.querySelector(".body")!.dispatchEvent(point("pointerdown", 40));
  let longest = 0;
  for (let move = 1; move <= moves; move++) {
    const before = pivot();
    const start = performance.now();
    window.dispatchEvent(point("pointermove", 80 + 3 * move));
    // What React does on an event is done before the next task.
    await Promise.resolve();
    if (pivot() === before) throw new Error("The handles didn't follow.");
    if (move > 5) longest = Math.max(longest, performance.now() - start);
    await new Promise(requestAnimationFrame);
  }
  window.dispatchEvent(point("pointerup", 90));
  root.unmount();
  place.remove();
  editor.dispose();
  return longest;
}

const figures: Figure[] = [
  { name: "handles follow the hand in the same frame", limit: 16, measure: followHandles },
];

export default figures;
