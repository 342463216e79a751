/*
 * Measures how fast the inspector and the timeline respond in a real page: opening a tab, moving
 * the playhead and dragging a keyframe. Each measurement opens its own editor on the one shared
 * element, does its work synchronously so that the clock covers it, and closes again. The list at
 * the end pairs each with its limit.
 */
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { type Figure, medianTime } from "../../../../tests/bench/figure.ts";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import "../../../kit/icons/app-icons.ts";
import "../../../kit/tokens.css";
import { createEffect, EFFECTS } from "../../model/catalogs/effects.ts";
import { updateClip } from "../../model/operations/changes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { defaultText } from "../../model/records/contents.ts";
import type { KivoKeyframe } from "../../model/records/keyframe.ts";
import { createMask } from "../../model/records/look.ts";
import { sampleFilm } from "../../model/sample-film.ts";
import { EditorScope } from "../editor/context.ts";
import { createEditor } from "../editor/create-editor.ts";
import { KivoTimeline } from "../timeline/kivo-timeline.tsx";
import { ClipInspector } from "./clip-inspector.tsx";

/**
 * All measurements render into this element, so each must close its root before the next one
 * opens. The fixed width keeps the layout alike between runs.
 */
const place = document.createElement("div");
place.style.cssText = "width: 1200px";
document.body.append(place);

/**
 * Spreads the keyframes evenly and switches between 0 and 100: 4 over 3000 frames lie at 0, 750,
 * 1500 and 2250. The count must not exceed the length, or two would share a frame.
 */
const waves = (count: number, length: number): readonly KivoKeyframe[] =>
  Array.from({ length: count }, (_, at) => ({
    f: Math.floor((at * length) / count),
    v: (at % 2) * 100,
    ease: "inout",
  }));

/** Inspector and timeline of a film with a title that moves */
async function open(fields: Partial<KivoClip>) {
  const film = sampleFilm([["one", "V1", 0, 3000]]);
  // The given fields come last, so they may also replace the default text.
  const project = updateClip(film, film.clips[0]!.id, { text: defaultText(), ...fields });
  const editor = createEditor({ project, path: null, doors: closedDoors });
  editor.select([project.clips[0]!.id]);
  const root = createRoot(place);
  // Rendered at once, because the sections have to exist when they are styled just below.
  flushSync(() =>
    root.render(
      <EditorScope value={editor}>
        <ClipInspector />
        <KivoTimeline />
      </EditorScope>,
    ),
  );
  place.querySelectorAll("section").forEach((section) => {
    section.style.cssText = "display: flex; flex-direction: column; height: 400px";
  });
  await new Promise((resolve) => setTimeout(resolve, 100));
  return {
    editor,
    close() {
      // The components go first, so that none of them still uses the editor when it is disposed.
      root.unmount();
      editor.dispose();
    },
  };
}

const keys = { x: waves(4, 3000), y: waves(4, 3000), scale: waves(4, 3000), opacity: waves(4, 3000) };

/** The slowest tab, from the click until it is laid out */
async function tabTime(): Promise<number> {
  const masks = [createMask("rect")];
  const { editor, close } = await open({ keys, masks, effects: EFFECTS.slice(0, 3).map(createEffect) });
  const slowest: number[] = [];
  for (const inspectorTab of ["content", "video", "motion", "effects", "masks"]) {
    // Eleven runs for each tab; after sorting, index 5 is the median, which a single slow run
    // can't shift much.
    const times = Array.from({ length: 11 }, () => {
      // Clearing the selection and choosing the tab happen before the clock starts, so only the
      // selection that brings up the tab is timed.
      flushSync(() => editor.select([]));
      flushSync(() => editor.state.patch({ inspectorTab }));
      const start = performance.now();
      flushSync(() => editor.select(["one"]));
      // Reading the height forces the browser to lay out the page now, within the measured time.
      void place.offsetHeight;
      return performance.now() - start;
    });
    slowest.push(times.toSorted((a, b) => a - b)[5]!);
  }
  close();
  console.log(slowest.join(" "));
  // The highest of the five medians counts, so one slow tab can't hide behind quick ones.
  return Math.max(...slowest);
}

/** One picture of the film goes by */
async function playTime(): Promise<number> {
  const { editor, close } = await open({ keys });
  editor.state.patch({ inspectorTab: "video" });
  // Lets the switch to the video tab settle outside the measured time.
  await new Promise((resolve) => setTimeout(resolve, 100));
  let frame = 0;
  const time = await medianTime(() => {
    // Every run moves on to another frame; setting the same one again might leave nothing to draw.
    frame += 1;
    flushSync(() => editor.player.playhead.set(frame));
  }, 101);
  close();
  return time;
}

/** One move of the pointer that pulls a key among 2,000 */
async function pullTime(): Promise<number> {
  // Two properties with 1,000 keyframes each, one on every third frame.
  const { editor, close } = await open({ keys: { x: waves(1000, 3000), y: waves(1000, 3000) } });
  flushSync(() => editor.state.patch({ graphOpen: true }));
  await new Promise((resolve) => setTimeout(resolve, 300));
  const plot = place.querySelector<SVGElement>(".vm3-plot")!;
  // The events are made by script and belong to no active pointer, for which the browser's own
  // method would throw.
  plot.setPointerCapture = () => undefined;
  const point = plot.querySelectorAll("[data-point]")[1500]!;
  // Measured once: later moves count from where the point lay at the press.
  const { left, top } = point.getBoundingClientRect();
  const send = (type: string, up: number) =>
    (type === "pointerdown" ? point : plot).dispatchEvent(
      new PointerEvent(type, { bubbles: true, clientX: left + 6, clientY: top + 6 - up, pointerId: 1 }),
    );
  send("pointerdown", 0);
  await new Promise((resolve) => setTimeout(resolve, 100));
  let up = 0;
  const before = editor.history.doc;
  const time = await medianTime(() => {
    up += 1;
    flushSync(() => send("pointermove", up));
    void place.offsetHeight;
  }, 31);
  // A drag that misses the key would look very fast, so an unchanged document fails the
  // measurement.
  if (editor.history.doc === before) throw new Error("The key stays where it is.");
  send("pointerup", up);
  close();
  return time;
}

const figures: readonly Figure[] = [
  { name: "a tab of the inspector opens", limit: 30, measure: tabTime },
  { name: "a picture goes by with a moving clip selected", limit: 4, measure: playTime },
  { name: "a keyframe among 2,000 follows the pointer", limit: 16, measure: pullTime },
];

export default figures;
