/*
 * Plays a person's mouse, wheel and keyboard on the mounted timeline, then compares the film, the
 * selection, the undo names and the view with what they should be. Before a test runs, `open`
 * builds a new editor on the same short film and the zoom is set to 2 pixels a frame, which `at`
 * counts on when it turns a track and a frame into a point on the page. The gestures in `rows` go
 * through `pull` twice: once let go, once taken back or broken off. Where a test changes state in
 * code, `settled` gives the page time to show it before the next point is measured.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import { hand, held } from "../../../../tests/page/hand.ts";
import { named, show } from "../../../../tests/page/show.tsx";
import "../../../kit/icons/app-icons.ts";
import { EFFECTS } from "../../model/catalogs/effects.ts";
import { addTrack, setTransition } from "../../model/operations/changes.ts";
import { addClip } from "../../model/operations/placing.ts";
import { setClipSpeed } from "../../model/operations/timing.ts";
import { type KivoClip, newClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { bars, sampleFilm, voice } from "../../model/sample-film.ts";
import { TITLES } from "../../model/templates/titles.ts";
import { listenToKivoKeys } from "../commands/keys.ts";
import { EditorScope, type TimelineTool } from "../editor/context.ts";
import { createEditor, type LivingEditor } from "../editor/create-editor.ts";
import { dragTypes } from "./drag-types.ts";
import { KivoTimeline } from "./kivo-timeline.tsx";
import { boardOf } from "./view/board.ts";
import { layRows } from "./view/geometry.ts";

/**
 * Both are replaced before each test, so the helpers below are functions that read them when
 * called and hold no old film.
 */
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

/**
 * Mounts the timeline in a room of fixed size, 1000 pixels wide and 420 high. Tests that pull to
 * the right edge or look at the scroll position count on these numbers.
 */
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
  // The keys are let go before the editor is disposed, so that no key reaches an editor that is
  // gone.
  onTestFinished(() => {
    stop();
    editor.dispose();
  });
}

/**
 * Real time, not a fake clock: rendering and the work the browser does between frames have to take
 * place.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve, 50));

// Keys still held from the test before are released first. The second wait lets the clips take
// their places at the new zoom; without it a press could be aimed at the old ones.
beforeEach(async () => {
  hand.hold(held.none);
  open(film);
  await settled();
  boardOf(editor).setZoom(zoom);
  await settled();
});

/** A point over a track, `down` from the top of its row */
function at(track: string, frame: number, down = 8) {
  // Measured anew at each call, because the rectangle moves when the lanes are scrolled.
  const lanes = place.querySelector(".lanes")!.getBoundingClientRect();
  // Tracks without clips have a row too, as V3 does at the start. A name that no track bears
  // throws at `row.y`.
  const row = layRows(editor.history.doc.tracks).list.find((each) => each.track.name === track)!;
  // Goes by the constant `zoom`, not by the zoom of the view: once a test has changed that,
  // `frame` is merely half the distance in pixels.
  return { x: Math.round(lanes.left + frame * zoom), y: Math.round(lanes.top + row.y + down) };
}

/**
 * Looked up again at each call, as an edit replaces the record; undefined once the clip is
 * deleted.
 */
const clip = (id: string): KivoClip | undefined => editor.history.doc.clips.find((each) => each.id === id);
/**
 * Names of the steps that can be undone, oldest first. An empty list means that the history has
 * seen no edit.
 */
const steps = () => editor.history.names().past;

/**
 * One gesture of the hand and what it has to leave behind. Both table tests below run through the
 * same entries, so a new one is tried for release, for the way back and for Escape.
 */
interface Row {
  readonly does: string;
  readonly tool?: TimelineTool;
  readonly keys?: number;
  /**
   * `down` chooses the part of the clip that is grabbed: 4 finds the fade handle at the top, 25 an
   * edge, 45 a keyframe; left out, it is the 8 of `at`.
   */
  readonly from: readonly [track: string, frame: number, down?: number];
  /** Frames, and pixels down */
  readonly by: readonly [frames: number, down: number];
  /**
   * A function, because the table is built before an editor exists.
   */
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
    // Title is 100 frames long and lands at 10. Cover is split there, and what lies behind the
    // split moves on by 100: the rest of cover to 110, talk from 60 to 160.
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
    // The edge moves by the distance pulled and doesn't jump to the pointer: grabbed at 159,
    // pulled by -30, it goes from 160 to 130, not to 129.
    gives: () => [tracks().V1, tracks().A1],
    is: ["cover 0-60, talk 60-130 @60", "talk 60-130 @60"],
    step: "Trim",
  },
  {
    does: "trims alone with Alt where nothing touches",
    keys: held.alt,
    from: ["V1", 159, 25],
    by: [-30, 0],
    // The same pull as before, but the sound keeps its end at 160. Nothing touches talk there, so
    // Alt has no cut to roll.
    gives: () => [tracks().V1, tracks().A1],
    is: ["cover 0-60, talk 60-130 @60", "talk 60-160 @60"],
    step: "Trim",
  },
  {
    does: "rolls a cut with Alt",
    keys: held.alt,
    from: ["V1", 61, 25],
    by: [20, 0],
    // The cut goes from 60 to 80. Cover grows by what talk loses, talk starts 20 frames later in
    // its media, and its end stays at 160.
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
    // Pulling 30 frames to the right takes one second off `in`, for picture and sound alike: 2
    // becomes 1. The playhead, at 0 before, ends on 60, the first frame of the clip.
    gives: () => [clip("talk")!.in, clip("voice")!.in, editor.player.playhead.frame],
    is: [1, 1, 60],
    step: "Slip",
  },
  {
    does: "fades in",
    from: ["V1", 62, 4],
    by: [25, 0],
    // The fade was 0 and takes the distance pulled, 25, although the pointer ends 27 frames behind
    // the start of the clip.
    gives: () => clip("talk")!.fadeIn,
    is: 25,
    step: "Fade",
  },
  {
    does: "moves a keyframe no further than to its neighbour",
    from: ["V2", 140, 45],
    by: [100, 0],
    // Keyframes count from the start of their clip: frame 140 is 40 in title, which starts at 100.
    // Pulled by 100, it stops at 59, one frame before its neighbour at 60.
    gives: () => clip("title")!.keys.opacity!.map(({ f }) => f),
    is: [20, 59, 60],
    step: "Move keyframe",
  },
];

/** Pulls in small steps, as a hand does, and waits until the last one is shown. */
async function pull(row: Row): Promise<void> {
  // Snapping is off so that the result depends on the distance alone and not on edges that happen
  // to be near.
  editor.state.patch({ tool: row.tool ?? "select", snapping: false });
  if (row.step === "Move keyframe") editor.select(["title"]);
  await settled();
  // The keys stay down beyond this function, until after the release, since a gesture may look at
  // them up to its end.
  hand.hold(row.keys ?? held.none);
  await hand.press(at(...row.from));
  // Frames are turned into pixels, while the way down is in pixels already: [-90, 60] becomes -180
  // and 60.
  await hand.dragBy(row.by[0] * zoom, row.by[1]);
  await settled();
}

// However many moves the pull was made of, the history must hold one step. Undoing it has to bring
// back the very same project object, not just an equal one.
test.each(rows)("the hand $does, in one step", async (row) => {
  await pull(row);
  await hand.release();
  expect(row.gives()).toEqual(row.is);
  expect(steps()).toEqual([row.step]);
  editor.history.undo();
  expect(editor.history.doc).toBe(film);
});

// Two ways to give up: the hand returns to where it began and lets go, or Escape comes in the
// middle. Either must leave the same project object and an empty history, so the second pull can
// start from the untouched film.
test.each(rows)("Escape and the way back leave nothing behind when the hand $does", async (row) => {
  await pull(row);
  await hand.dragBy(-row.by[0] * zoom, -row.by[1]);
  await settled();
  await hand.release();
  expect([editor.history.doc === film, steps()]).toEqual([true, []]);
  await pull(row);
  // Sent while the button is still down. The move and the release that follow belong to a gesture
  // that has ended and must not start it again.
  window.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape", code: "Escape", cancelable: true }));
  await hand.dragBy(10, 0);
  await hand.release();
  expect([editor.history.doc === film, steps()]).toEqual([true, []]);
});

/**
 * Sorted, since a set keeps the order in which the clips were chosen, which doesn't matter here.
 */
const selected = () => [...editor.state.get().selection].sort();

test("a drag takes the whole selection along, a click keeps one clip of it, with Ctrl all others", async () => {
  editor.select(["talk", "voice", "title"]);
  hand.hold(held.control);
  // Talk and voice are linked: one Ctrl-click takes both out of the selection, the next puts both
  // back.
  await hand.click(at("V1", 110));
  expect(selected()).toEqual(["title"]);
  await hand.click(at("V1", 110));
  expect(selected()).toEqual(["talk", "title", "voice"]);
  await hand.press(at("V1", 110));
  // 400 pixels are 200 frames, so title goes from 100 to 300. Ctrl is still held, and yet a drag
  // must not take the pressed clip out of the selection as a click does.
  await hand.dragBy(400, 0);
  await hand.release();
  expect([selected(), tracks().V2, steps()]).toEqual([
    ["talk", "title", "voice"],
    "title 300-400",
    ["Move clips"],
  ]);
  hand.hold(held.none);
  // Title lies at 300-400 now. Without Ctrl, a click on one of several selected clips keeps that
  // one alone.
  await hand.click(at("V2", 350));
  expect(selected()).toEqual(["title"]);
});

test("a double-click on a clip opens what it is made of", async () => {
  await hand.doubleClick(at("V2", 150, 30));
  expect([selected(), editor.state.get().inspectorTab]).toEqual([["title"], "content"]);
});

// Snapping is left as it starts out here, for the first cut depends on it.
test("the blade cuts a pair under the pointer, at the playhead when that is near", async () => {
  editor.state.patch({ tool: "blade" });
  editor.player.seek(100);
  await settled();
  // Two frames, or 4 pixels, from the playhead at 100: the cut falls on 100, through picture and
  // sound.
  await hand.click(at("V1", 102, 30));
  expect([tracks().V1, tracks().A1]).toEqual([
    "cover 0-60, talk 60-100 @60, talk 100-160 @100",
    "talk 60-100 @60, talk 100-160 @100",
  ]);
  // 80 frames away from the playhead the cut falls under the pointer itself, and title, linked to
  // nothing, is cut alone.
  await hand.click(at("V2", 180, 30));
  expect([tracks().V2, steps()]).toEqual(["title 100-180, title 180-200", ["Blade", "Blade"]]);
});

test("hand and zoom tool leave clips alone", async () => {
  const { view, setZoom } = boardOf(editor);
  // `at` still counts 2 pixels a frame, so the points below lie over other frames than they name.
  // It doesn't matter, as the tools mustn't touch the clips wherever they are pressed.
  setZoom(8);
  editor.state.patch({ tool: "hand" });
  await settled();
  await hand.press(at("V1", 90));
  await hand.dragBy(-100, 0);
  await hand.release();
  // Pulling the lanes 100 pixels to the left scrolls the view by as many to the right.
  expect(view.get().x).toBe(100);
  editor.state.patch({ tool: "zoom" });
  await hand.click(at("V1", 100));
  // One click multiplies the zoom by 1.6: 8 becomes 12.8.
  expect(view.get().ppf).toBeCloseTo(12.8);
  expect([editor.history.doc === film, selected()]).toEqual([true, []]);
});

test("a locked track keeps its clips, and takes none", async () => {
  // Answers with a change for `editor.change`. It copies the track that gets locked and passes the
  // others on as they are.
  const lock = (name: string) => (project: KivoProject) => ({
    ...project,
    tracks: project.tracks.map((track) => (track.name === name ? { ...track, locked: true } : track)),
  });
  editor.change(lock("V1"));
  // Taken after the lock, then compared after three attempts: pulling a clip out of the locked
  // track, moving one into it from above, and dropping media on it.
  const before = tracks();
  await hand.press(at("V1", 110));
  await hand.dragBy(100, 0);
  await hand.release();
  await hand.press(at("V2", 150));
  await hand.dragBy(0, 60);
  await hand.release();
  drag("drop", "V1", 300, dragTypes.media, "talk");
  expect([tracks(), place.querySelector(".kv-landing")]).toEqual([before, null]);
});

/** What the browser reports while something from a bin is over the lanes */
function drag(type: "dragover" | "drop", track: string, frame: number, kind: string, id: string): void {
  // The point must lie within the window, because outside it `elementFromPoint` answers null and
  // the dispatch throws.
  const { x, y } = at(track, frame);
  const dataTransfer = new DataTransfer();
  dataTransfer.setData(kind, id);
  const place = { clientX: x, clientY: y, bubbles: true, cancelable: true };
  // Sent to whatever lies on top at that point, clip or bare lane. It has to bubble, since the
  // lanes around it are what listens.
  document.elementFromPoint(x, y)!.dispatchEvent(new DragEvent(type, { ...place, dataTransfer }));
}

// Six drops and four steps: the transition too far from a cut and the effect on a sound must leave
// no step behind.
test("media, titles, transitions and effects land where they are dropped", async () => {
  drag("dragover", "V3", 300, dragTypes.media, "talk");
  await settled();
  expect(place.querySelector<HTMLElement>(".kv-landing")!.style.left).toBe(`${300 * zoom}px`);
  drag("drop", "V3", 298, dragTypes.media, "talk");
  // The sound takes the audio track next to the pictures. What snaps is the edge: 298 is near no other.
  expect([tracks().V3, tracks().A1]).toEqual(["talk 298-598 @0", "talk 60-160 @60, talk 298-598 @0"]);
  // Frame 91 is 31 frames from the cut at 60, and nothing happens. Frame 90 is 30 away, 60 pixels
  // at this zoom, and the cut takes the transition.
  drag("drop", "V1", 62 + 29, dragTypes.transition, "cross");
  expect(clip("talk")!.transIn).toBeUndefined();
  drag("drop", "V1", 60 + 30, dragTypes.transition, "cross");
  // A transition is kept by the clip behind the cut, which is why the selected transition goes by
  // the id of talk, too.
  expect(clip("talk")!.transIn).toEqual({ type: "cross", length: 30 });
  expect(editor.state.get().selectedTransition).toBe("talk");
  drag("drop", "A2", 300, dragTypes.effect, EFFECTS[0]!.id);
  // Near its end, too, where a clip would catch hold of the edge
  drag("drop", "V2", 198, dragTypes.effect, EFFECTS[0]!.id);
  // Music is sound and takes no effect. Title takes it and becomes the selection.
  expect([clip("music")!.effects, clip("title")!.effects.map(({ type }) => type), selected()]).toEqual([
    [],
    [EFFECTS[0]!.id],
    ["title"],
  ]);
  drag("drop", "V1", 400, dragTypes.title, TITLES[0]!.id);
  expect(steps()).toEqual([
    "Add talk.mp4",
    "Add transition",
    `Add ${EFFECTS[0]!.name}`,
    `Add ${TITLES[0]!.name}`,
  ]);
});

// Transition and clip edge share the same place on the lanes, and the height of the press decides
// which one is grabbed: 10 pixels down the transition, 45 the edge.
test("a cut under a transition can still be trimmed below its middle", async () => {
  editor.change((project) => setTransition(project, "talk", { type: "cross", length: 40 }));
  editor.state.patch({ snapping: false });
  await settled();
  await hand.press(at("V1", 79.5, 10));
  await hand.dragBy(-10, 0);
  await hand.release();
  // Forty frames around the cut at 60 reach from 40 to 80. The right end is pulled in by 10
  // pixels, or 5 frames, and the left end follows: 40 - 2 × 5 = 30.
  expect(clip("talk")!.transIn!.length).toBe(30);
  await hand.press(at("V1", 61, 45));
  await hand.dragBy(20, 0);
  await hand.release();
  // 20 pixels are 10 frames: talk now starts at 70, while cover stays at 60 and a gap opens.
  expect(tracks().V1).toBe("cover 0-60, talk 70-160 @70");
});

test("a slowed clip lies below the next one, as in the film", async () => {
  // Cover is selected on purpose: being selected must not lift it above talk.
  editor.select(["cover"]);
  editor.change((project) => setClipSpeed(project, new Set(["cover"]), 0.5));
  await settled();
  const { x, y } = at("V1", 90);
  // Frame 90 belongs to both clips once cover is slowed. The browser names the topmost element
  // there, which has to be talk.
  expect(document.elementFromPoint(x, y)!.closest<HTMLElement>("[data-clip]")!.dataset.clip).toBe("talk");
});

test("a clip goes from the first minute to the fifth in one go", async () => {
  await hand.press(at("V2", 150));
  const { x, y } = at("V2", 150);
  await hand.move({ x: x + 40, y }, 1);
  await hand.move({ x: 990, y }, 1);
  // No move is sent meanwhile: the pointer rests near the right edge, and the timeline must go on
  // by itself. 8000 frames at 30 a second are 4 minutes 26 seconds. Should it stand still, the
  // time limit of the test ends the wait.
  while (clip("title")!.start < 8000) await settled();
  // Back in the middle, away from the edge, before the button is released.
  await hand.move({ x: 600, y }, 1);
  await hand.release();
  // The long way is still one step, and title, fourth in the film, hasn't changed its track.
  expect([steps(), clip("title")!.track]).toEqual([["Move clips"], film.clips[3]!.track]);
  editor.history.undo();
  expect(editor.history.doc).toBe(film);
}, 30_000);

test("at 29.97 a film laid behind a still touches it, and takes a transition", async () => {
  // The new project is empty and has another frame rate, so the zoom is set again once it is
  // shown.
  editor.history.reset(sampleFilm([], 29.97));
  await settled();
  boardOf(editor).setZoom(zoom);
  await settled();
  drag("drop", "V1", 0, dragTypes.media, "cover");
  // The still ends at 149.85, a little over one frame before 151, or about 2 pixels. The film has
  // to snap to that fractional edge and not to a whole frame near it.
  drag("drop", "V1", 151, dragTypes.media, "talk");
  drag("drop", "V1", 150, dragTypes.transition, "cross");
  const [still, behind] = editor.history.doc.clips;
  // Five seconds at 29.97 are 149.85 frames. Length and start must be exactly equal, for the
  // smallest gap would leave no cut to put a transition on.
  expect([still!.length, behind!.start, behind!.transIn]).toEqual([
    149.85,
    149.85,
    { type: "cross", length: 30 },
  ]);
});

test("the wheel zooms by notches, a pinch as far as the fingers go, and both keep the frame in place", async () => {
  const { view } = boardOf(editor);
  // Measured once, before zooming: afterwards the lanes are scrolled, and their left edge is no
  // longer that of the visible part.
  const { x: left } = place.querySelector(".lanes")!.getBoundingClientRect();
  const turn = (deltaY: number) =>
    place.querySelector(".lanes")!.dispatchEvent(
      new WheelEvent("wheel", {
        deltaY,
        ctrlKey: true,
        clientX: left + 200,
        bubbles: true,
        cancelable: true,
      }),
    );
  turn(-120);
  turn(-120);
  // A notch multiplies by 1.15, so two give 2 × 1.3225 = 2.645 pixels a frame.
  expect(view.get().ppf).toBeCloseTo(zoom * 1.15 ** 2);
  // At 2 pixels a frame, the pointer 200 pixels in stands on frame 100, and it must still do so
  // after zooming.
  expect((view.get().x + 200) / view.get().ppf).toBeCloseTo(100);
  turn(120);
  turn(120);
  // A pause between the notches and the pinch, so that the small turns below don't come as part of
  // the same movement.
  await new Promise((resolve) => setTimeout(resolve, 300));
  // What a pinch to double size sends
  for (let event = 0; event < 32; event++) turn(-2.166);
  // 32 × 2.166 is about 69.3, and the natural logarithm of 2 is 0.693: the zoom grows with the
  // exponent of the way turned, divided by 100.
  expect(view.get().ppf / zoom).toBeCloseTo(2, 1);
  expect((view.get().x + 200) / view.get().ppf).toBeCloseTo(100);
});

test("the ruler takes the playhead along, and the lanes follow it when it jumps", async () => {
  const ruler = place.querySelector(".time")!.getBoundingClientRect();
  const on = (frame: number) => ({ x: Math.round(ruler.left + frame * zoom), y: ruler.top + 6 });
  await hand.press(on(50));
  await hand.dragBy(60, 0);
  await hand.release();
  // Pressed at 50 and pulled 60 pixels, or 30 frames.
  expect(editor.player.playhead.frame).toBe(80);
  await hand.doubleClick(on(120));
  const [marker] = editor.history.doc.markers;
  expect(marker).toMatchObject({ frame: 120, name: "Marker 1" });
  await settled();
  hand.hold(held.alt);
  await hand.click(place.querySelector(".flag")!);
  // Two steps in all: moving the playhead before them was no edit.
  expect([editor.history.doc.markers, steps()]).toEqual([[], ["Add marker", "Remove marker"]]);
  editor.player.seek(900);
  await settled();
  // After a jump the playhead stands 60 pixels from the left edge: 900 × 2 - 60 = 1740.
  expect(place.querySelector(".kv-tracks")!.scrollLeft).toBe(900 * zoom - 60);
});

test("another page in the middle of a drag keeps what was done so far", async () => {
  editor.state.patch({ snapping: false });
  await hand.press(at("V2", 150));
  await hand.dragBy(100, 0);
  await settled();
  // The timeline is taken away while the button is down. That ends the gesture, and what it has
  // done by then becomes the step.
  editor.timeline.set(null);
  await hand.dragBy(100, 0);
  await hand.release();
  // The first 100 pixels, 50 frames, count; the second 100 come too late.
  expect([tracks().V2, steps()]).toEqual(["title 150-250", ["Move clips"]]);
  // The answer true shows that the broken-off drag no longer stands in the way of later changes.
  expect(await editor.changeLater((project) => ({ ...project, name: "Later" }))).toBe(true);
});

/** Opens the menu of a clip, and answers with its entries. */
async function menuOf(track: string, frame: number): Promise<ReadonlyMap<string, HTMLButtonElement>> {
  const { x, y } = at(track, frame);
  const where = { clientX: x, clientY: y, bubbles: true, cancelable: true };
  document.elementFromPoint(x, y)!.dispatchEvent(new MouseEvent("contextmenu", where));
  await settled();
  // Looked for in the whole document, as the menu needn't be inside the timeline's own element.
  const entries = document.querySelectorAll<HTMLButtonElement>("[role=menuitem]");
  // By label, in the order shown. The test below compares that order, too.
  return new Map([...entries].map((entry) => [entry.querySelector("span")!.textContent, entry]));
}

test("the menu of a clip offers what can be done with it", async () => {
  editor.player.seek(60);
  const open = await menuOf("V1", 110);
  // A right click on a clip outside the selection selects it first, with its linked sound.
  expect(selected()).toEqual(["talk", "voice"]);
  // First the entries that can be chosen, then those that are disabled.
  const [some, none] = [false, true].map((off) =>
    [...open].filter(([, { disabled }]) => disabled === off).map(([label]) => label),
  );
  // The playhead stands on the clip's first frame: there is nothing to split, but a frame to freeze.
  expect(none).toEqual(["Split at playhead"]);
  expect(some).toEqual([
    ...["Speed 50%", "Speed 200%", "Reverse", "Freeze frame at playhead", "Add cross dissolve"],
    ...["Disable clip", "Unlink audio and video", "Duplicate", "Close gap before"],
    ...["Red", "Orange", "Yellow", "Green", "Blue", "Purple", "Delete", "Ripple delete"],
  ]);
  open.get("Red")!.click();
  editor.select(["title", "talk"]);
  // Title is part of the selection, so the menu acts on both clips. Each switches its own label:
  // title had none and turns red, talk was red and loses it, voice isn't selected and stays red.
  (await menuOf("V2", 180)).get("Red")!.click();
  expect([clip("title")!.label, clip("talk")!.label, clip("voice")!.label]).toEqual([
    "red",
    undefined,
    "red",
  ]);
  (await menuOf("V2", 180)).get("Delete")!.click();
  // A track without clips is missing from `tracks()`, hence undefined for V2.
  expect([tracks().V2, tracks().V1, selected()]).toEqual([undefined, "cover 0-60", []]);
});

test("a track is renamed, made higher and listened to at its head", async () => {
  // Kept through the renaming: it must remain the same element, for its text no longer contains A1
  // afterwards.
  const head = [...place.querySelectorAll<HTMLElement>(".kv-head")].find((each) =>
    each.textContent!.includes("A1"),
  )!;
  await hand.doubleClick(head.querySelector(".name")!);
  await settled();
  // Blanks alone are no new name, so Enter leaves no step.
  await userEvent.type(named("Track name", head), "   {Enter}");
  expect(steps()).toEqual([]);
  await hand.doubleClick(head.querySelector(".name")!);
  await settled();
  await userEvent.fill(named("Track name", head), " Voice ");
  await userEvent.keyboard("{Enter}");
  await hand.press(head.querySelector(".resize")!);
  await hand.dragBy(0, 300);
  await hand.release();
  await hand.click(named("Solo", head));
  const track = editor.history.doc.tracks.find(({ name }) => name === "Voice")!;
  // The blanks around the name are gone, and the height stops at 200 although the hand went down
  // 300 pixels.
  expect([track.height, track.solo, steps()]).toEqual([200, true, ["Rename track", "Track height", "Solo"]]);
  await settled();
  // Music lies on A2, and while another sound track is solo it isn't heard.
  expect(place.querySelector("[data-clip=music]")!.className).toContain("dim");
});

test("Tab finds the next head also when its track is scrolled far away", async () => {
  const more = Array.from({ length: 30 });
  editor.change(
    (project) => more.reduce<KivoProject>((all) => addTrack(all, "video"), project),
    "Add tracks",
  );
  await settled();
  const [first, second] = layRows(editor.history.doc.tracks).list.map(({ track }) => track.name);
  // Name of the track whose head holds the focus, or undefined where the focus is elsewhere.
  const focused = () => document.activeElement?.closest(".kv-head")?.querySelector(".name")?.textContent;
  place.querySelector<HTMLElement>(".kv-head .lock")!.focus();
  expect(focused()).toBe(first);
  // Both heads are now far above the visible part. The focused one and its neighbour must still be
  // there, or Tab would have nowhere to go on from.
  place.querySelector(".kv-tracks")!.scrollTo(0, 1500);
  await settled();
  await userEvent.keyboard("{Tab}");
  expect(focused()).toBe(second);
});

test("what was just laid into the film comes into view, also on a track far below", async () => {
  const tracks = Array.from({ length: 30 });
  // Filled in within the change, because the clip can be made only once the new track has an id.
  let id = "";
  editor.change((project) => {
    const film = tracks.reduce<KivoProject>((all) => addTrack(all, "audio"), project);
    // On the lowest of the added tracks, and at 900 frames 1800 pixels in, so the view has to move
    // both ways.
    const rain = newClip("audio", film.tracks.at(-1)!.id, 900, 100);
    id = rain.id;
    return addClip(film, rain);
  }, "Add rain");
  editor.selectNew([id]);
  await settled();
  const lanes = place.querySelector(".kv-tracks")!.getBoundingClientRect();
  const clip = place.querySelector(`[data-clip=${id}]`)!.getBoundingClientRect();
  expect(clip.bottom).toBeLessThanOrEqual(lanes.bottom);
  expect(clip.left).toBeLessThan(lanes.right);
});

test("where Tab has led to the tracks, the arrows choose clips; after a press they move the playhead", async () => {
  // Selection and playhead in one string, so that each check also shows which of the two stayed
  // put.
  const arrow = async (way: string) => {
    await userEvent.keyboard(`{Arrow${way}}`);
    return [...selected(), editor.player.playhead.frame].join(" ");
  };
  // A key pressed beforehand makes the browser treat the focus that follows as coming from the
  // keyboard. Otherwise the lanes, which ask for `:focus-visible`, would give it up at once.
  await userEvent.keyboard("{Shift}");
  named("Clips", place).focus();
  expect(await arrow("Right")).toBe("cover 0");
  // Linked clips count as one stop.
  expect(await arrow("Right")).toBe("talk voice 0");
  expect(await arrow("Up")).toBe("title 0");
  expect(await arrow("Down")).toBe("talk voice 0");
  await hand.click(place.querySelector("[data-clip=cover]")!);
  // The press took the focus from the lanes, so the same arrow now moves the playhead from 0 to 1
  // and leaves the selection alone.
  expect(await arrow("Right")).toBe("cover 1");
});
