import { beforeEach, expect, onTestFinished, test } from "vitest";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import { hand, held } from "../../../../tests/page/hand.ts";
import { show } from "../../../../tests/page/show.tsx";
import "../../../kit/icons/app-icons.ts";
import { type FramePoint, layerToFrame } from "../../engine/geometry/layer-geometry.ts";
import { type KivoClip, newClip } from "../../model/records/clip.ts";
import { defaultShape } from "../../model/records/contents.ts";
import { createGradeNode } from "../../model/records/grade.ts";
import { createMask } from "../../model/records/look.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { createTransform } from "../../model/records/transform.ts";
import { sampleFilm, voice } from "../../model/sample-film.ts";
import { EditorScope } from "../editor/context.ts";
import { createEditor, type LivingEditor } from "../editor/create-editor.ts";
import { fitPicture } from "./stage.tsx";
import { Viewer } from "./viewer.tsx";

let editor: LivingEditor;
let place: HTMLElement;

const settled = () => new Promise((resolve) => setTimeout(resolve, 50));
const turned = (change: Partial<KivoClip["transform"]>) => ({
  transform: { ...createTransform(), ...change },
});

async function open(project: KivoProject, selection: readonly string[], compact = false): Promise<void> {
  editor = createEditor({ project, path: null, doors: closedDoors });
  editor.select(selection);
  place = show(
    <EditorScope value={editor}>
      <Viewer compact={compact} />
    </EditorScope>,
  );
  place.style.cssText = "width: 800px; padding: 0";
  place.querySelector("section")!.style.cssText = "display: flex; flex-direction: column; height: 420px";
  onTestFinished(() => editor.dispose());
  await settled();
}

beforeEach(() => hand.hold(held.none));

const clip = (id: string): KivoClip => editor.history.doc.clips.find((each) => each.id === id)!;
const steps = () => editor.history.names().past;
const picture = () => place.querySelector(".picture")!.getBoundingClientRect();
/** Pixels of the film for each one of the page */
const perPixel = () => editor.history.doc.width / picture().width;

/** By fractions of the picture */
const at = (x: number, y: number) => {
  const { left, top, width, height } = picture();
  return { x: Math.round(left + x * width), y: Math.round(top + y * height) };
};

const seen = (id: string, points: readonly FramePoint[]) =>
  layerToFrame(editor.history.doc, clip(id), 0, points).map((point) => point.map(Math.round));

const pivotOf = (id: string): FramePoint => {
  const { anchorX, anchorY } = clip(id).transform;
  return layerToFrame(editor.history.doc, clip(id), 0, [[anchorX, anchorY]])[0];
};

test("the picture stands in the middle, as large as the stage allows", () => {
  expect(fitPicture(1016, 800, 16 / 9)).toEqual({ w: 1000, h: 562, left: 8, top: 119 });
  expect(fitPicture(1016, 800, 9 / 16)).toEqual({ w: 441, h: 784, left: 288, top: 8 });
  expect(fitPicture(20, 20, 16 / 9)).toMatchObject({ w: 40, h: 24 });
});

test.each<[string, Partial<KivoClip>, Partial<KivoClip>]>([
  ["by itself", turned({ x: 300, scale: 0.3 }), {}],
  ["from a turned and scaled null", { parent: "null", ...turned({ x: 90, scale: 0.4 }) }, {}],
  ["far away and tilted", turned({ x: 600, y: 190, z: -700, rotY: 30, rotX: 20, scale: 0.6 }), {}],
  ["below a turned camera", turned({ x: 300, y: 90, z: 100, scale: 0.3 }), { kind: "camera" }],
])("a clip hanging %s stays under the hand", async (_, fields, other) => {
  const around = turned({ x: 200, y: -90, rotation: 40, scale: 1.7 });
  await open(
    sampleFilm([
      ["cover", "V2", 0, 90, fields],
      ["null", "V3", 0, 90, { kind: "null", ...around, ...other }],
    ]),
    ["cover"],
  );
  const from = pivotOf("cover");
  const grip = { x: from[0] / perPixel(), y: from[1] / perPixel() };
  const middle = at(0.5, 0.5);
  await hand.press({ x: Math.round(middle.x + grip.x + 12), y: Math.round(middle.y + grip.y + 12) });
  await hand.dragBy(-60, 45);
  await hand.release();
  const [x, y] = pivotOf("cover");
  expect(x - from[0]).toBeCloseTo(-60 * perPixel(), -0.5);
  expect(y - from[1]).toBeCloseTo(45 * perPixel(), -0.5);
  expect(steps()).toEqual(["Transform"]);
});

test("the pivot moves and the picture stays, with all its keyframes and children", async () => {
  const x = [
    { f: 0, v: 100, ease: "linear" },
    { f: 60, v: 500, ease: "linear" },
  ] as const;
  const fields = turned({ x: 100, scale: 0.5, rotation: 30, rotY: 40 });
  const child = { ...turned({ x: 50, y: 90 }), parent: "cover" };
  await open(
    sampleFilm([
      ["cover", "V2", 0, 90, { ...fields, keys: { x } }],
      ["title", "V3", 0, 90, child],
    ]),
    ["cover"],
  );
  const corners = [
    [-960, -540],
    [960, 540],
  ] as const;
  const both = () => ["cover", "title"].flatMap((id) => seen(id, corners));
  const before = both();
  await hand.press(place.querySelector(".pivot")!);
  await hand.dragBy(40, 25);
  await hand.release();
  expect(clip("cover").transform.anchorX).not.toBe(0);
  for (const [index, point] of both().entries())
    for (const axis of [0, 1]) expect(Math.abs(point[axis] - before[index][axis])).toBeLessThan(3);
  const [first, last] = clip("cover").keys.x;
  expect(last.v - first.v).toBeCloseTo(400);
});

test("a drag snaps to the middle, keeps to one way with Shift, and writes keyframes where there are some", async () => {
  const y = [{ f: 30, v: 100, ease: "linear" }] as const;
  const fields = { ...turned({ x: 300, y: 100, scale: 0.3 }), keys: { y } };
  await open(sampleFilm([["cover", "V2", 0, 90, fields]]), ["cover"]);
  await hand.press(at(0.5 + 380 / 1920, 0.5 + 110 / 1080));
  await hand.dragBy(Math.round(-290 / perPixel()), 30);
  await hand.release();
  expect(clip("cover").transform.x).toBe(0);
  expect(clip("cover").keys.y.map(({ f }) => f)).toEqual([0, 30]);
  const before = clip("cover");
  await hand.press(at(0.55, 0.5 + 150 / 1080));
  await hand.dragBy(80, 20, true);
  await hand.release();
  expect(clip("cover").keys.y[0].v).toBe(before.keys.y[0].v);
  expect(clip("cover").transform.x).toBeGreaterThan(100);
});

test("a click selects what is seen there, and small things in front can be dragged off a selected picture", async () => {
  await open(
    sampleFilm([
      ["talk", "V1", 0, 90, { link: "pair" }],
      voice(0, 90),
      ["cover", "V2", 0, 90, turned({ x: 400, scale: 0.2 })],
    ]),
    [],
  );
  await hand.click(at(0.2, 0.2));
  expect([...editor.state.get().selection].sort()).toEqual(["talk", "voice"]);
  expect(place.querySelector(".pivot")).not.toBe(null);
  await hand.press(at(0.5 + 400 / 1920, 0.5));
  await hand.dragBy(0, 60);
  await hand.release();
  expect([...editor.state.get().selection]).toEqual(["cover"]);
  expect(clip("cover").transform.y).toBeGreaterThan(50);
  expect(clip("talk").transform.y).toBe(0);
});

test("a click goes through the holes of a picture in front", async () => {
  const ring = { ...defaultShape("ring"), w: 900, h: 900 };
  const shape = { kind: "shape", shape: ring } as const;
  await open(
    sampleFilm([
      ["talk", "V1", 0, 90],
      ["ring", "V2", 0, 90, shape],
    ]),
    [],
  );
  await hand.click(at(0.45, 0.5));
  expect([...editor.state.get().selection]).toEqual(["talk"]);
  await hand.click(at(0.5 - 443 / 1920, 0.5));
  expect([...editor.state.get().selection]).toEqual(["ring"]);
});

test("masks are drawn on a film with sound, a step for each point, and end with its selection", async () => {
  const pen = { ...createMask("bezier"), id: "pen" };
  const oval = { ...createMask("ellipse"), id: "oval", rot: 30 };
  await open(
    sampleFilm([
      ["talk", "V1", 0, 90, { link: "pair", masks: [pen, oval], ...turned({ flipH: true }) }],
      voice(0, 90),
    ]),
    ["talk", "voice"],
  );
  editor.state.patch({ editedMask: "pen" });
  await settled();
  for (const [x, y] of [
    [0.2, 0.2],
    [0.8, 0.2],
    [0.8, 0.8],
    [0.5, 0.9],
    [0.2, 0.8],
  ])
    await hand.click(at(x, y));
  expect(steps()).toHaveLength(5);
  // A mirrored picture takes its masks along.
  expect(clip("talk").masks[0].points[0][0]).toBeCloseTo(0.8, 1);
  await hand.doubleClick(place.querySelectorAll(".handle.move")[1]);
  expect(clip("talk").masks[0].points).toHaveLength(4);

  editor.state.patch({ editedMask: "oval" });
  await settled();
  const size = () => clip("talk").masks[1].w;
  const before = size();
  await hand.press(place.querySelector(".handle.nwse")!);
  await hand.dragBy(2, 0);
  await hand.dragBy(20, 0);
  await hand.release();
  // The handle stands on the turned corner: it takes the size up from there, without a jump.
  expect(Math.abs(size() - before)).toBeLessThan(0.12);

  editor.state.patch({ eyedropper: () => undefined });
  editor.select([]);
  await settled();
  expect(editor.state.get()).toMatchObject({ editedMask: null, eyedropper: null });
});

test("a waiting colour picker gets the colour of the next press", async () => {
  const project = sampleFilm([]);
  const solid = { color: "#3366cc", color2: "", gradient: "none", angle: 0 } as const;
  const ground = newClip("solid", project.tracks[2].id, 0, 90, { id: "ground", solid });
  await open({ ...project, clips: [ground] }, ["ground"]);
  let picked: readonly number[] = [];
  editor.state.patch({
    eyedropper: (colour) => {
      picked = colour.map((value) => Math.round(value * 255));
    },
  });
  await settled();
  await hand.click(at(0.4, 0.4));
  expect(picked).toEqual([0x33, 0x66, 0xcc]);
  expect(editor.state.get().eyedropper).toBe(null);
});

test("on the Color page the window is that of the clip that is graded there, selected or not", async () => {
  const node = createGradeNode();
  const window = { ...node.window, type: "circle", rot: 90, w: 0.4, h: 0.2 } as const;
  const grade = { nodes: [{ ...node, window }], output: node.id };
  await open(sampleFilm([["cover", "V1", 0, 90, { grade }]]), [], true);
  expect(place.querySelector(".pivot")).toBe(null);
  editor.state.patch({ page: "color", selectedNode: node.id, editsWindow: true });
  await settled();
  const now = () => clip("cover").grade!.nodes[0].window;
  // Turned by a quarter, it is as high as it was wide.
  const { width, height } = place.querySelector(".shape")!.getBoundingClientRect();
  expect(height / width).toBeCloseTo((0.4 * 16) / (0.2 * 9), 1);
  await hand.press(place.querySelector(".handle.move")!);
  await hand.dragBy(Math.round(picture().width / 4), 0);
  await hand.release();
  expect(now().cx).toBeCloseTo(0.75, 1);
  expect(steps()).toEqual(["Move window"]);
});

test("the timecode takes the playhead where it shows, and nowhere when nothing was typed", async () => {
  await open(sampleFilm([["title", "V1", 0, 200]], 29.97), []);
  editor.player.seek(1800);
  const type = async (text: string | null) => {
    place.querySelector<HTMLElement>("[title='Click to type a timecode']")!.click();
    await settled();
    const field = place.querySelector<HTMLInputElement>("[aria-label=Timecode]")!;
    if (text !== null) field.value = text;
    field.blur();
    await settled();
    return editor.player.playhead.frame;
  };
  await settled();
  expect([await type(null), await type("00:10:00;00")]).toEqual([1800, 17_982]);
});
