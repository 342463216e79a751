/*
 * Tests the keyboard commands on a living editor, by sending key events to the window and reading
 * back the project, the playhead, the marks and the state. Each test starts with a fresh sample
 * film and its own key listener, and most of them seek or select before they press. The expected
 * frames follow from the film laid out before each test, unless a test changes it first.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import { clipEnd } from "../../model/records/clip.ts";
import { bars, sampleFilm } from "../../model/sample-film.ts";
import type { PageID } from "../editor/context.ts";
import { createEditor, type LivingEditor } from "../editor/create-editor.ts";
import { listenToKivoKeys } from "./keys.ts";

let editor: LivingEditor;

/** Two films that touch, one of them over a title, and music on a track that the tests lock */
beforeEach(() => {
  const project = sampleFilm([
    ["talk", "V1", 0, 100],
    ["cover", "V1", 100, 200],
    ["title", "V2", 40, 90],
    ["music", "A2", 0, 300],
  ]);
  const tracks = project.tracks.map((track) => (track.name === "A2" ? { ...track, locked: true } : track));
  editor = createEditor({ project: { ...project, tracks }, path: null, doors: closedDoors });
  const stop = listenToKivoKeys(editor);
  // A listener left behind would go on hearing the keys of later tests.
  onTestFinished(() => {
    stop();
    editor.dispose();
  });
});

const codes: Readonly<Record<string, string>> = { " ": "Space", "?": "Slash" };

/** "Control+Shift+z": the key as the keyboard types it. Answers whether the browser may do something else with it. */
function press(chord: string, more: KeyboardEventInit = {}): boolean {
  // Reversed, the key comes first and the rest are the modifiers: "Control+Shift+z" gives "z" with
  // Shift and Control held.
  const [key, ...held] = chord.split("+").reverse() as [string, ...string[]];
  // A letter such as "z" becomes "KeyZ", while names such as "Delete" serve as their own code.
  const code = codes[key] ?? (/^[a-z]$/i.test(key) ? `Key${key.toUpperCase()}` : key);
  // The answer is false once a listener has prevented the default, which works only on a
  // cancelable event. What is in more comes last and can replace the code.
  return window.dispatchEvent(
    new KeyboardEvent("keydown", {
      key,
      code: /^\d$/.test(key) ? `Digit${key}` : code,
      ctrlKey: held.includes("Control"),
      shiftKey: held.includes("Shift"),
      altKey: held.includes("Alt"),
      cancelable: true,
      ...more,
    }),
  );
}
const release = (key: string) =>
  window.dispatchEvent(new KeyboardEvent("keyup", { key, code: `Key${key.toUpperCase()}` }));

const film = () => bars(editor.history.doc);
const frame = () => editor.player.playhead.frame;
const marks = () => [editor.history.doc.inPoint, editor.history.doc.outPoint];

test("clips are split, deleted and closed up, and nothing touches a locked track", () => {
  const before = film();
  editor.player.seek(50);
  press("Control+k");
  expect(Object.values(film()).join(" ")).toContain("talk 0-50");
  expect(film()["A2"]).toBe(before["A2"]);
  press("Control+z");
  expect(film()).toEqual(before);

  press("Control+a");
  press("Delete");
  // Select all took the music, too, but its track is locked.
  expect(Object.keys(film())).toEqual(["A2"]);
  press("Control+z");

  editor.select(["talk"]);
  press("Shift+Backspace");
  // The 100 frames of the talk are gone, so the cover moves from 100-200 to 0-100.
  expect(film()["V1"]).toMatch(/^cover 0-100/);
});

test("once a transition is undone, Delete means the selected clip again", () => {
  editor.select(["cover"]);
  press("Control+t");
  expect(editor.state.get().selectedTransition).toBe("cover");
  press("Control+z");
  // If the undone transition still counted as selected, this press would be spent on it and the
  // cover would stay.
  press("Delete");
  expect(film()["V1"]).toMatch(/^talk 0-100 @0$/);
});

test("Q and W cut the picture under the playhead, or what is selected there, and not the music laid before it", () => {
  // Turned round and unlocked, the music is the first clip in the list, so simply taking the first
  // one under the playhead would cut it.
  editor.change((project) => ({
    ...project,
    tracks: project.tracks.map((track) => ({ ...track, locked: false })),
    clips: project.clips.toReversed().filter(({ id }) => id !== "title"),
  }));
  editor.player.seek(150);
  const { A2 } = film();
  press("q");
  expect([film()["V1"], film()["A2"]]).toEqual([expect.stringMatching(/cover 100-150/), A2]);
  // The same picture stays under the playhead, and Undo brings it back to its old place.
  expect(frame()).toBe(100);
  press("Control+z");
  expect(frame()).toBe(150);
  // As after a press beside all clips
  editor.state.patch({ targetTrack: editor.history.doc.tracks.find(({ name }) => name === "V3")!.id });
  press("q");
  expect(film()["V1"]).toMatch(/cover 100-150/);
  press("Control+z");
  editor.state.patch({ targetTrack: null });
  // With no track chosen, the selected clip under the playhead goes before the picture.
  editor.select(["music"]);
  press("w");
  expect(film()["A2"]).toMatch(/^music 0-150/);
});

test("stills that end between two frames are stopped at, followed and cut without a splinter", () => {
  editor.change((project) => ({
    ...project,
    fps: 29.97,
    clips: [0, 1, 2, 3].map((index) => ({
      ...project.clips.find(({ id }) => id === "cover")!,
      id: `still ${index}`,
      start: index * 149.85,
      length: 149.85,
    })),
  }));
  const stops = (key: string) =>
    [1, 2, 3, 4].map(() => {
      press(key);
      return frame();
    });
  // The stills end at 149.85, 299.7, 449.55 and 599.4, and each stop is the next whole frame.
  expect(stops("ArrowDown")).toEqual([150, 300, 450, 600]);
  expect(stops("ArrowUp")).toEqual([450, 300, 150, 0]);
  editor.player.seek(150);
  const before = editor.history.doc;
  // Frame 150 lies 0.15 of a frame into the second still. A cut there would leave a splinter of
  // that length, so all three keys must leave the document alone.
  for (const key of ["q", "w", "Control+k"]) press(key);
  expect(editor.history.doc).toBe(before);
  editor.select(["still 3"]);
  press("Control+c");
  press("End");
  // The last frame that starts before the end at 599.4.
  expect(frame()).toBe(599);
  press("Control+v");
  // The pasted clip is selected, so the dissolve goes to it.
  press("Control+t");
  expect(editor.history.doc.clips.at(-1)!.transIn?.length).toBe(30);
});

test("a selected transition goes before clips do, and only while it is selected", () => {
  editor.player.seek(90);
  press("Control+t");
  const cover = () => editor.history.doc.clips.find(({ id }) => id === "cover");
  expect(cover()?.transIn).toEqual({ type: "cross", length: 30 });
  // Patched directly, the title is selected while the transition stays selected, too. The press
  // must take the transition and leave all four clips.
  editor.state.patch({ selection: new Set(["title"]) });
  press("Backspace");
  expect([cover()?.transIn, editor.history.doc.clips.length]).toEqual([undefined, 4]);
  press("Control+z");
  editor.state.patch({ selectedTransition: "cover" });
  // Selecting through the editor lets go of the transition, so now the title is deleted and the
  // dissolve stays.
  editor.select(["title"]);
  press("Backspace");
  expect([cover()?.transIn?.type, editor.history.doc.clips.length]).toEqual(["cross", 3]);
});

test("what is copied stays on the clipboard as it was, and finds a track when its own is gone", () => {
  editor.select(["title"]);
  press("Control+c");
  press("Delete");
  const [, v2] = editor.history.doc.tracks;
  // The title's own track goes, so the paste has to find another.
  editor.change((project) => ({ ...project, tracks: project.tracks.filter((track) => track !== v2) }));
  editor.player.seek(210);
  press("Control+v");
  const [pasted] = editor.history.doc.clips.filter(({ name }) => name === "title");
  // The title was 50 frames long, from 40 to 90, and keeps that length at 210.
  expect([pasted!.start, clipEnd(pasted!)]).toEqual([210, 260]);
  expect([...editor.state.get().selection]).toEqual([pasted!.id]);
  press("Control+z");
  // Only the paste is undone. The title deleted before it stays away.
  expect(editor.history.doc.clips).toHaveLength(3);
});

test("the newer mark clears the one that it overtakes", () => {
  editor.player.seek(100);
  press("o");
  // The out point lies behind the frame it is set on, so frame 100 is still inside.
  expect(marks()).toEqual([null, 101]);
  editor.player.seek(20);
  press("i");
  expect(marks()).toEqual([20, 101]);
  editor.player.seek(150);
  press("i");
  // An in point at 150 has passed the out point at 101, which is therefore cleared.
  expect(marks()).toEqual([150, null]);
  editor.player.seek(50);
  press("x");
  // The marks go round the talk, although the title lies under the playhead as well.
  expect(marks()).toEqual([0, 100]);
  press("Alt+i");
  expect(marks()).toEqual([null, 100]);
  press("Alt+x");
  expect(marks()).toEqual([null, null]);
});

test("J, K and L shuttle, and step while K is held, also on other keyboards", () => {
  const rates = ["j", "j", "j", "l"].map((key) => {
    press(key);
    return editor.player.shuttleRate;
  });
  // Each J doubles the speed backwards, and L goes straight to 1 forwards rather than slowing down
  // first.
  expect(rates).toEqual([-1, -2, -4, 1]);
  press("l", { repeat: true });
  expect(editor.player.shuttleRate).toBe(1);
  press("k");
  editor.player.seek(40);
  press("l");
  // While K is held a repeated press counts, so the three presses lead from 40 to 43. The last is
  // told by its code alone.
  press("l", { repeat: true });
  press("λ", { code: "KeyL" });
  expect([frame(), editor.player.playing]).toEqual([43, false]);
  // Losing the focus ends the hold on K without a release, so the next L plays and does not step.
  window.dispatchEvent(new Event("blur"));
  press("λ", { code: "KeyL" });
  expect(editor.player.playing).toBe(true);
  press("k");
  release("k");
  press("ArrowDown");
  // The film ran for a moment, so the next stop may be the end of the title or the cut after the
  // talk.
  expect([90, 100]).toContain(frame());
});

const pages: readonly (readonly [page: PageID, key: string])[] = [
  ["color", "Control+d"],
  ["color", "Control+k"],
  ["color", "Delete"],
  ["audio", "Control+v"],
  ["audio", "m"],
  ["deliver", "i"],
  ["deliver", " "],
];

test.each(pages)("on the %s page %s does nothing, not even to the browser", (page, key) => {
  const before = editor.history.doc;
  editor.select(["talk"]);
  editor.state.patch({ page });
  // False means that the default was prevented, so the browser does not act on the key either.
  expect(press(key)).toBe(false);
  expect([editor.history.doc, editor.player.playing]).toEqual([before, false]);
});

test("Escape and Undo take a running drag back, and the hand's rest counts for nothing", () => {
  const before = editor.history.doc;
  const drag = (start: number) =>
    editor.change((project) => ({
      ...project,
      clips: project.clips.map((clip) => (clip.id === "title" ? { ...clip, start } : clip)),
    }));
  for (const key of ["Escape", "Control+z"]) {
    editor.gesture.onStart();
    drag(60);
    drag(70);
    press(key);
    expect(editor.history.doc).toBe(before);
    // The hand still moves after the drag was taken back, and this change must be dropped until
    // the gesture ends.
    drag(80);
    editor.gesture.onEnd();
    // The drag leaves no step in the history.
    expect([editor.history.doc, editor.history.canUndo]).toEqual([before, false]);
  }
});

test("a panel has its keys before the commands", () => {
  const heard: string[] = [];
  const forget = editor.claimKeys((chord) => chord === "I" && heard.push(chord) > 0);
  press("i");
  press("o");
  forget();
  expect([heard, marks()]).toEqual([["I"], [null, 1]]);
});
