import { beforeEach, expect, onTestFinished, test } from "vitest";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import { hand, held } from "../../../../tests/page/hand.ts";
import { show } from "../../../../tests/page/show.tsx";
import "../../../kit/icons/app-icons.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { bars, sampleFilm, voice } from "../../model/sample-film.ts";
import { listenToKivoKeys } from "../commands/keys.ts";
import { EditorScope, type TimelineTool } from "../editor/context.ts";
import { createEditor, type LivingEditor } from "../editor/create-editor.ts";
import { KivoTimeline } from "./kivo-timeline.tsx";
import { boardOf } from "./view/board.ts";
import { layRows } from "./view/geometry.ts";

let editor: LivingEditor;
let place: HTMLElement;

/** Pixels for a frame */
const zoom = 2;

/** A linked pair between a picture and another one behind a gap, with a title above */
const film = sampleFilm([
  ["cover", "V1", 0, 60],
  ["talk", "V1", 60, 160, { link: "pair", in: 2 }],
  voice(60, 160, { in: 2 }),
  ["title", "V2", 100, 200, { keys: { opacity: [20, 40, 60].map((f) => ({ f, v: 1, ease: "linear" })) } }],
  ["music", "A2", 250, 400],
]);

function open(project: KivoProject): void {
  editor = createEditor({ project, path: null, doors: closedDoors });
  place = show(
    <EditorScope value={editor}>
      <KivoTimeline />
    </EditorScope>,
  );
  place.style.cssText = "width: 1000px; padding: 0";
  place.querySelector("section")!.style.cssText = "display: flex; flex-direction: column; height: 420px";
  const stop = listenToKivoKeys(editor);
  onTestFinished(() => {
    stop();
    editor.dispose();
  });
}

const settled = () => new Promise((resolve) => setTimeout(resolve, 50));

beforeEach(async () => {
  hand.hold(held.none);
  open(film);
  await settled();
  boardOf(editor).setZoom(zoom);
  await settled();
});

/** A point over a track, `down` from the top of its row */
function at(track: string, frame: number, down = 8) {
  const lanes = place.querySelector(".lanes")!.getBoundingClientRect();
  const row = layRows(editor.history.doc.tracks).list.find((each) => each.track.name === track)!;
  return { x: Math.round(lanes.left + frame * zoom), y: Math.round(lanes.top + row.y + down) };
}

const clip = (id: string): KivoClip | undefined => editor.history.doc.clips.find((each) => each.id === id);
const steps = () => editor.history.names().past;

interface Row {
  readonly does: string;
  readonly tool?: TimelineTool;
  readonly keys?: number;
  readonly from: readonly [track: string, frame: number, down?: number];
  /** Frames, and pixels down */
  readonly by: readonly [frames: number, down: number];
  readonly gives: () => unknown;
  readonly is: unknown;
  readonly step: string;
}

const tracks = () => bars(editor.history.doc);
const rows: readonly Row[] = [
  {
    does: "moves a picture with its sound",
    from: ["V1", 110],
    by: [200, 0],
    gives: tracks,
    is: {
      V2: "title 100-200",
      V1: "cover 0-60, talk 260-360 @60",
      A1: "talk 260-360 @60",
      A2: "music 250-400 @0",
    },
    step: "Move clips",
  },
  {
    does: "moves the sound down while its picture goes up",
    from: ["A1", 110],
    by: [200, 60],
    gives: tracks,
    is: {
      V2: "title 100-200, talk 260-360 @60",
      V1: "cover 0-60",
      A2: "music 250-260 @0, talk 260-360 @60, music 360-400 @110",
    },
    step: "Move clips",
  },
  {
    does: "inserts with Ctrl",
    keys: held.control,
    from: ["V2", 150],
    by: [-90, 60],
    gives: () => tracks().V1,
    is: "cover 0-10, title 10-110, cover 110-160, talk 160-260 @60",
    step: "Move clips",
  },
  {
    does: "copies with Alt",
    keys: held.alt,
    from: ["V2", 150],
    by: [0, -60],
    gives: tracks,
    is: {
      V3: "title 100-200",
      V2: "title 100-200",
      V1: "cover 0-60, talk 60-160 @60",
      A1: "talk 60-160 @60",
      A2: "music 250-400 @0",
    },
    step: "Duplicate clips",
  },
  {
    does: "trims an edge with the linked sound",
    from: ["V1", 159, 25],
    by: [-30, 0],
    gives: () => [tracks().V1, tracks().A1],
    is: ["cover 0-60, talk 60-130 @60", "talk 60-130 @60"],
    step: "Trim",
  },
  {
    does: "trims alone with Alt where nothing touches",
    keys: held.alt,
    from: ["V1", 159, 25],
    by: [-30, 0],
    gives: () => [tracks().V1, tracks().A1],
    is: ["cover 0-60, talk 60-130 @60", "talk 60-160 @60"],
    step: "Trim",
  },
  {
    does: "rolls a cut with Alt",
    keys: held.alt,
    from: ["V1", 61, 25],
    by: [20, 0],
    gives: () => tracks().V1,
    is: "cover 0-80, talk 80-160 @80",
    step: "Roll edit",
  },
  {
    does: "leaves no gap with the trim tool",
    tool: "trim",
    from: ["V1", 59, 25],
    by: [-20, 0],
    gives: () => [tracks().V1, tracks().A1],
    is: ["cover 0-40, talk 40-140 @60", "talk 40-140 @60"],
    step: "Ripple trim",
  },
  {
    does: "slips to earlier pictures when pulled to the right",
    tool: "slip",
    from: ["V1", 110],
    by: [30, 0],
    gives: () => [clip("talk")!.in, clip("voice")!.in, editor.player.playhead.frame],
    is: [1, 1, 60],
    step: "Slip",
  },
  {
    does: "fades in",
    from: ["V1", 62, 4],
    by: [25, 0],
    gives: () => clip("talk")!.fadeIn,
    is: 25,
    step: "Fade",
  },
  {
    does: "moves a keyframe no further than to its neighbour",
    from: ["V2", 140, 45],
    by: [100, 0],
    gives: () => clip("title")!.keys.opacity!.map(({ f }) => f),
    is: [20, 59, 60],
    step: "Move keyframe",
  },
];

/** Pulls in small steps, as a hand does, and waits until the last one is shown. */
async function pull(row: Row): Promise<void> {
  editor.state.patch({ tool: row.tool ?? "select", snapping: false });
  if (row.step === "Move keyframe") editor.select(["title"]);
  await settled();
  hand.hold(row.keys ?? held.none);
  await hand.press(at(...row.from));
  await hand.dragBy(row.by[0] * zoom, row.by[1]);
  await settled();
}

test.each(rows)("the hand $does, in one step", async (row) => {
  await pull(row);
  await hand.release();
  expect(row.gives()).toEqual(row.is);
  expect(steps()).toEqual([row.step]);
  editor.history.undo();
  expect(editor.history.doc).toBe(film);
});

test.each(rows)("Escape and the way back leave nothing behind when the hand $does", async (row) => {
  await pull(row);
  await hand.dragBy(-row.by[0] * zoom, -row.by[1]);
  await settled();
  await hand.release();
  expect([editor.history.doc === film, steps()]).toEqual([true, []]);
  await pull(row);
  window.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape", code: "Escape", cancelable: true }));
  await hand.dragBy(10, 0);
  await hand.release();
  expect([editor.history.doc === film, steps()]).toEqual([true, []]);
});
