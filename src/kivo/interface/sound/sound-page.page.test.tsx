/*
 * Drives the whole sound page with a real pointer, inside an editor on a sample film, and reads
 * the outcome from the film's history, the page and spies on the audio. Each test gets a new
 * editor and page of a fixed size, since the way of a fader depends on the height. Where something
 * must not happen there is nothing to poll for, so those tests wait a fixed time and then look.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import { hand, held } from "../../../../tests/page/hand.ts";
import { named, show } from "../../../../tests/page/show.tsx";
import "../../../kit/icons/app-icons.ts";
import { updateClip, updateTrack } from "../../model/operations/changes.ts";
import { sampleFilm } from "../../model/sample-film.ts";
import { EditorScope } from "../editor/context.ts";
import { createEditor, type LivingEditor } from "../editor/create-editor.ts";
import { SoundPage } from "./sound-page.tsx";

let editor: LivingEditor;
let place: HTMLElement;

beforeEach(async () => {
  editor = createEditor({ project: sampleFilm([]), path: null, doors: closedDoors });
  place = show(
    <EditorScope value={editor}>
      <SoundPage />
    </EditorScope>,
  );
  // The test for resizing counts on these 700 px as its starting height.
  place.style.cssText = "display: flex; width: 1200px; height: 700px";
  onTestFinished(() => editor.dispose());
  await hand.hold(held.none);
});

const master = () => editor.history.doc.master;
const steps = () => editor.history.names().past;

test("a fader follows the hand in one step, and catches at 0 dB", async () => {
  const fader = named("Master fader");
  // A drag moves the cap by its share of this way, so the distances below are taken from it and
  // not written as pixels.
  const way = fader.querySelector("hr")!.getBoundingClientRect().height;
  await hand.press(fader.querySelector("i")!);
  await hand.dragBy(0, Math.round(way / 4));
  // A quarter of the way from 0 dB
  expect(Math.abs(master().volume + 12.3)).toBeLessThan(0.5);
  await hand.release();
  await hand.press(fader.querySelector("i")!);
  // One pixel short of the way back, so the fader has to catch. On a way of 200 px a pixel is
  // about 0.25 dB here, which is within the 0.4 dB that count as 0.
  await hand.dragBy(0, 1 - Math.round(way / 4));
  await hand.release();
  // It is there already.
  fader.dispatchEvent(new MouseEvent("dblclick", { bubbles: true }));
  // Two drags make two steps, however many moves each had; the double-click at 0 dB adds none.
  expect([master().volume, steps()]).toEqual([0, ["Master fader", "Master fader"]]);
});

test("faders grow and shrink with the window", async () => {
  const height = () => named("Master fader").clientHeight;
  const before = height();
  place.style.height = "900px";
  // All of the added height has to go to the fader, not just a part.
  await expect.poll(height).toBe(before + 200);
  await expect.poll(() => document.querySelector(".master canvas")!.clientHeight).toBeGreaterThan(before);
  place.style.height = "700px";
  await expect.poll(height).toBe(before);
});

test("an effect's name in a strip shows its settings and switches nothing", async () => {
  const before = editor.history.doc;
  await hand.click(document.querySelectorAll(".strip.master .inserts button")[2]!);
  await expect.poll(() => document.querySelector("aside header b")?.textContent).toBe("Master bus");
  expect(named("Threshold").closest(".vm3-section")!.textContent).toContain("Compressor");
  // The very same object, so not even an equal copy was committed.
  expect(editor.history.doc).toBe(before);
});

test("a sound that is made for a preview stays silent when its panel is gone", async () => {
  const audition = vi.spyOn(editor.player.audio, "audition");
  // Calls with null only stop a sound, so they aren't counted.
  const heard = () => audition.mock.calls.filter(([audio]) => audio).length;
  await hand.click(named("Sound designer"));
  await hand.click(named("Swipe"));
  named("Preview").click();
  await expect.poll(heard).toBe(1);
  // Its sound is still being made when the next click replaces the panel.
  named("Preview").click();
  named("Loudness").click();
  await new Promise((resolve) => setTimeout(resolve, 500));
  // The second sound never came, and the last call is the silence that the closing panel asked
  // for.
  expect([heard(), audition.mock.lastCall]).toEqual([1, [null]]);
});

test("music dips where the voice is by then, and stays as it is on locked tracks", async () => {
  const film = sampleFilm([
    ["talk", "A1", 100, 130],
    ["music", "A2", 0, 600],
  ]);
  editor.history.commit(film);
  // Ten seconds at a steady half of full level, so the voice has no pauses.
  const loud = { sampleRate: 48_000, channels: [new Float32Array(480_000).fill(0.5)] };
  vi.spyOn(editor.sounds, "ensure").mockImplementation(async ({ id }) => {
    // Moves the voice while its sound is being fetched, as an edit during the wait would. The
    // check for 100 makes it happen once.
    if (id === "talk" && editor.history.doc.clips[0]!.start === 100)
      editor.change((project) => updateClip(project, "talk", { start: 300 }));
    return loud;
  });
  const dips = () => editor.history.doc.clips[1]!.keys["volume"]?.map(({ f }) => f);
  await hand.click(named("Auto-duck"));
  await hand.click(named("Duck the music"));
  // The voice now fills 300 to 330: the dip begins 8 frames before it and is over 18 frames after
  // it. Keys around 100 would mean that the old place was used.
  await expect.poll(dips).toEqual([292, 300, 330, 348]);
  // Takes the dips away again, so that the locked track is tried without them.
  editor.history.undo();
  editor.change((project) => updateTrack(project, project.clips[1]!.track, { locked: true }));
  const locked = editor.history.doc;
  await hand.click(named("Duck the music"));
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(editor.history.doc).toBe(locked);
});
