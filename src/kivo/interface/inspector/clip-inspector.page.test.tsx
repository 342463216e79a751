/*
 * Works the clip inspector in a real page as a hand would and judges the outcome chiefly by the
 * editor's document and undo history. inspect() builds a film, an editor and the mounted inspector
 * anew for each test, so none sees the edits of another. Where the page must draw first, a test
 * waits with next() before it goes on. change() sets a slider or select so that React takes it for
 * the user's doing.
 */
import { expect, onTestFinished, test } from "vitest";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import { hand } from "../../../../tests/page/hand.ts";
import { named, show } from "../../../../tests/page/show.tsx";
import "../../../kit/icons/app-icons.ts";
import { createEffect, EFFECTS } from "../../model/catalogs/effects.ts";
import { updateClip, updateTrack } from "../../model/operations/changes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { createTitle3D, defaultShape, defaultSolid, defaultText } from "../../model/records/contents.ts";
import { createMask } from "../../model/records/look.ts";
import { defaultParticles } from "../../model/records/particles.ts";
import { sampleFilm } from "../../model/sample-film.ts";
import { EditorScope } from "../editor/context.ts";
import { createEditor } from "../editor/create-editor.ts";
import { ClipInspector } from "./clip-inspector.tsx";

/**
 * The fields go to the first clip alone, before the editor exists, so no undo can take them away.
 * All clips start out selected. clip() asks the history on each call, since a clip kept from
 * before an edit would be stale.
 */
function inspect(
  fields: Partial<KivoClip>,
  clips: Parameters<typeof sampleFilm>[0] = [["one", "V1", 0, 200]],
) {
  const film = sampleFilm(clips);
  const project = updateClip(film, film.clips[0]!.id, fields);
  const editor = createEditor({ project, path: null, doors: closedDoors });
  editor.select(project.clips.map(({ id }) => id));
  const place = show(
    <EditorScope value={editor}>
      <ClipInspector />
    </EditorScope>,
  );
  onTestFinished(() => editor.dispose());
  return { editor, place, clip: () => editor.history.doc.clips[0]! };
}

/**
 * The timer is set from within the frame callback, so it ends after that frame's callbacks, when
 * React has had time to draw an edit.
 */
const next = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

const everyEffect = EFFECTS.map(createEffect);
const masks = [createMask("rect"), createMask("bezier")];

// Documents are compared by identity: a control passes if it puts a new one in place and a single
// undo brings back the very object from before. One that does nothing, or writes two steps, lands
// in dead.
test.each<[string, Partial<KivoClip>]>([
  ["title", { kind: "text", text: { ...defaultText(), bgColor: "#112233" }, anim: motion() }],
  ["shape", { kind: "shape", shape: defaultShape("star") }],
  ["solid", { kind: "solid", solid: { ...defaultSolid(), gradient: "linear" } }],
  ["particles", { kind: "particles", particles: defaultParticles("fireworks") }],
  ["3D title", { kind: "title3d", title3d: createTitle3D() }],
  ["film", { kind: "video", effects: everyEffect, masks }],
  ["camera", { kind: "camera" }],
  ["sound", { kind: "audio" }],
])("every control of a %s changes it, and one undo takes that back", async (_name, fields) => {
  const { editor, place } = inspect(fields);
  const dead: string[] = [];
  let tried = 0;
  const tabs = [...place.querySelectorAll<HTMLElement>('[role="tab"]')].map(({ textContent }) => textContent);
  for (const tab of tabs) {
    [...place.querySelectorAll<HTMLElement>('[role="tab"]')].find((one) => one.textContent === tab)!.click();
    await next();
    for (const head of place.querySelectorAll<HTMLElement>('[aria-expanded="false"]')) head.click();
    await next();
    // A function, as a change and its undo may replace the elements, and a list kept from before
    // would miss the new ones.
    const controls = () =>
      place.querySelectorAll<HTMLInputElement | HTMLSelectElement>('input[type="range"], .vm3-select select');
    // What one of them hides is there anew after the undo.
    for (let number = 0; number < controls().length; number++) {
      const control = controls()[number]!;
      // "Add effect", and a parent where there is nobody else
      if (control instanceof HTMLSelectElement && control.options.length < 2) continue;
      const before = editor.history.doc;
      change(control);
      await next();
      tried++;
      const changed = editor.history.doc !== before;
      if (changed) editor.history.undo();
      await next();
      if (!changed || editor.history.doc !== before)
        dead.push(`${tab}: ${control.getAttribute("aria-label") ?? control.closest("label")?.textContent}`);
    }
  }
  expect(dead).toEqual([]);
  // Without this the test would pass when the selectors find nothing, for then dead is empty too.
  expect(tried).toBeGreaterThan(3);
});

// The press comes at frame 40, and the playhead moves on to 70 in mid-drag. The source holds the
// frame of the press, so both moves write to 40, none to 70, and the whole drag is one step in the
// history.
test("a drag writes one keyframe, where it began, while the film goes on", async () => {
  const key = (f: number) => ({ f, v: 1, ease: "linear" as const });
  const { editor, clip } = inspect({ kind: "video", keys: { opacity: [key(0), key(150)] } });
  editor.player.playhead.set(40);
  await next();
  const { right, top } = document.querySelector('input[aria-label="Opacity"]')!.getBoundingClientRect();
  await hand.press({ x: right - 10, y: top + 12 });
  await hand.dragBy(-20, 0);
  editor.player.playhead.set(70);
  await hand.dragBy(-20, 0);
  await hand.release();
  expect(clip().keys["opacity"]!.map(({ f }) => f)).toEqual([0, 40, 150]);
  expect(clip().keys["opacity"]![1]!.v).toBeLessThan(0.8);
  expect(editor.history.names().past).toEqual(["Change"]);
});

// From 20 the first press reaches 40, and the second stays there because 900 lies past the clip's
// 200 frames. Backwards it reaches 0 and stays, as -10 lies before the start.
test("the arrows beside a number lead to its keyframes, and never out of a trimmed clip", async () => {
  const keys = { opacity: [-10, 0, 40, 900].map((f) => ({ f, v: 1, ease: "linear" as const })) };
  const { editor } = inspect({ kind: "video", keys });
  editor.player.playhead.set(20);
  await next();
  const row = document.querySelector('input[aria-label="Opacity"]')!.closest(".vm3-rows > *")!;
  const press = (label: string) => row.querySelector<HTMLElement>(`[aria-label="${label}"]`)!.click();
  const visited = ["Next keyframe", "Next keyframe", "Previous keyframe", "Previous keyframe"].map(
    (label) => {
      press(label);
      return editor.player.playhead.frame;
    },
  );
  expect(visited).toEqual([40, 40, 0, 0]);
});

test("a motion preset moves all selected layers in one step, but for those of locked tracks", async () => {
  const layers = [
    ["ground", "V1", 0, 200],
    ["title", "V2", 0, 200],
    ["sky", "V3", 0, 200],
  ] as const;
  const { editor, place } = inspect({ kind: "image" }, layers);
  const sky = editor.history.doc.clips[2]!;
  editor.change((project) => updateTrack(project, sky.track, { locked: true }));
  named("Motion").click();
  await next();
  named("Rise up").click();
  expect(editor.history.doc.clips.map(({ keys }) => "y" in keys)).toEqual([true, true, false]);
  // Clears both moved layers at once, while the lock, an earlier step, stays in force for the
  // checks below.
  editor.history.undo();
  expect(editor.history.doc.clips.map(({ keys }) => Object.keys(keys))).toEqual([[], [], []]);
  editor.select([sky.id]);
  await next();
  expect(place.textContent).toContain("Track V3 is locked.");
  expect(named("Rise up").closest("[inert]")).not.toBe(null);
});

// The second clip is selected on pointerdown, before the box would lose the focus by itself. The 2
// must have gone to the first clip by then, so that the scales end as 2 and 1.
test("a typed number stays with its clip when the next press selects another", async () => {
  const { editor, place } = inspect({ kind: "image" }, [
    ["one", "V1", 0, 100],
    ["two", "V1", 100, 100],
  ]);
  const [one, two] = editor.history.doc.clips.map(({ id }) => id);
  editor.select([one!]);
  await next();
  place.querySelector<HTMLInputElement>('input[aria-label="Scale"]:not([type="range"])')!.select();
  document.execCommand("insertText", false, "2");
  const room = document.body.appendChild(document.createElement("div"));
  onTestFinished(() => room.remove());
  room.style.cssText = "position: fixed; inset: auto 0 0 auto; width: 40px; height: 40px";
  // As the timeline does: what is pressed is selected at once.
  room.addEventListener("pointerdown", () => editor.select([two!]));
  await hand.click(room);
  await next();
  expect(editor.history.doc.clips.map(({ transform }) => transform.scale)).toEqual([2, 1]);
});

// The slider goes far to the right and back by the same distance within one drag. If each move
// started from the length the last one left, what rounding took at the short end could not come
// back.
test("a clip has its old length when the speed comes back to where the hand took it", async () => {
  const { editor, clip } = inspect({ kind: "audio", length: 101 });
  named("Speed").click();
  await next();
  const { left, top, width } = document.querySelector('input[aria-label="Speed"]')!.getBoundingClientRect();
  await hand.press({ x: left + Math.round(width * 0.12), y: top + 12 });
  const { length } = clip();
  await hand.dragBy(Math.round(width * 0.8), 0);
  expect(clip().length).toBeLessThan(20);
  await hand.dragBy(-Math.round(width * 0.8), 0);
  expect(clip().length).toBe(length);
  await hand.release();
  expect(editor.history.names().past.length).toBeLessThan(2);
});

/**
 * A function declaration, as the table of cases above calls it before this line is reached.
 */
function motion(): KivoClip["anim"] {
  return { in: "fade", out: "fade", inLen: 15, outLen: 12 };
}

/** Another value, as the browser reports it */
function change(control: HTMLInputElement | HTMLSelectElement): void {
  control.focus();
  const { value } = control;
  // A select needs a second option with a different value, or there is nothing to find. A slider
  // goes to its maximum, or to its minimum if it is there already: on a scale from 0 to 1, 0.4
  // becomes 1 and 1 becomes 0.
  const other =
    control instanceof HTMLSelectElement
      ? [...control.options].find((option) => option.value !== value)!.value
      : Number(value) < Number(control.max)
        ? control.max
        : control.min;
  const prototype = control instanceof HTMLSelectElement ? HTMLSelectElement : HTMLInputElement;
  // React puts a setter of its own on the element to remember the last value. The prototype's
  // setter goes past it; after a plain assignment React would see no difference and drop the
  // event.
  Object.getOwnPropertyDescriptor(prototype.prototype, "value")!.set!.call(control, other);
  if (control instanceof HTMLInputElement) control.dispatchEvent(new Event("input", { bubbles: true }));
  control.dispatchEvent(new Event("change", { bubbles: true }));
  control.blur();
}

// typesInto asks for this clip's words to be focused and selected; otherwise the inserted text
// would not replace "Chapter One" as a whole. The name takes only the first line of what is
// written.
test("whoever wants to write on the picture finds all words selected, and the clip is called by the new ones", async () => {
  const { editor, clip } = inspect({ kind: "text", text: defaultText("Chapter One") });
  editor.state.patch({ inspectorTab: "content", typesInto: clip().id });
  await next();
  document.execCommand("insertText", false, "Salt & Grain\nA novel");
  await next();
  expect([clip().text?.text, clip().name]).toEqual(["Salt & Grain\nA novel", "Salt & Grain"]);
});
