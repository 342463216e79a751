/*
 * Drives the real Color page in a browser with a simulated hand and checks the outcome in the
 * editor's document, its undo names and the player's override. Before each test a fresh editor
 * with a short film is made and the page is mounted. Several tests move the playhead or press
 * Escape in the middle of an action, to make sure that an edit stays with its clip and that a
 * cancelled one leaves no trace. The last test paints scopes on a canvas of its own and reads
 * single pixels.
 */
import { flushSync } from "react-dom";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { closedDoors } from "../../../../tests/page/closed-doors.ts";
import { hand, held } from "../../../../tests/page/hand.ts";
import { named, show } from "../../../../tests/page/show.tsx";
import { createBrowserFallback } from "../../../bridge/browser-fallback.ts";
import "../../../kit/icons/app-icons.ts";
import type { ClipGrade } from "../../model/records/grade.ts";
import { sampleFilm } from "../../model/sample-film.ts";
import { EditorScope } from "../editor/context.ts";
import { createEditor, type LivingEditor } from "../editor/create-editor.ts";
import { ColorPage } from "./color-page.tsx";
import { createScopePainter } from "./scopes/scope-painter.ts";

let editor: LivingEditor;

const openPage = () =>
  show(
    <EditorScope value={editor}>
      <ColorPage />
    </EditorScope>,
  );

/** Two pictures that follow each other, and music under both */
beforeEach(async () => {
  // The numbers are start and end frame: the first picture covers 0 to 30, the second 30 to 60.
  const project = sampleFilm([
    ["cover", "V1", 0, 30],
    ["cover", "V1", 30, 60, { id: "second" }],
    ["music", "A1", 0, 60],
  ]);
  editor = createEditor({ project, path: null, doors: closedDoors });
  openPage().style.cssText = "display: flex; width: 1280px; height: 760px";
  // Each test gets its own editor, so this one must be disposed of when the test is over.
  onTestFinished(() => editor.dispose());
  await hand.hold(held.none);
  await new Promise((resolve) => setTimeout(resolve, 50));
});

/**
 * Undefined means that the clip has no grade. An id that is not in the film throws instead.
 */
const gradeOf = (id: string): ClipGrade | undefined =>
  editor.history.doc.clips.find((clip) => clip.id === id)!.grade;
/**
 * A function, not a value, so that expect.poll can read the undo names anew.
 */
const steps = () => editor.history.names().past;

test("a wheel changes the clip that it was pressed on, also when the film has gone on to the next", async () => {
  await hand.press(named("Lift"));
  await hand.dragBy(0, -20);
  // Frame 40 lies in the second clip, yet the wheel is still pressed, so the rest of the drag
  // belongs to the first.
  editor.player.seek(40);
  await hand.dragBy(0, -20);
  await hand.release();
  expect(gradeOf("cover")!.nodes[0]!.lift[0]).toBeGreaterThan(0.1);
  expect(gradeOf("second")).toBeUndefined();
  // Both movements and the seek between them make a single undo step.
  expect(steps()).toEqual(["Lift"]);

  // The playhead is still at 40, so this press concerns the second clip.
  await hand.press(named("Gain"));
  await hand.dragBy(15, 0);
  // Escape drops the drag. The movement after it must do nothing, although the button is still
  // down.
  await userEvent.keyboard("{Escape}");
  await hand.dragBy(15, 0);
  await hand.release();
  expect(gradeOf("second")).toBeUndefined();
  expect(steps()).toEqual(["Lift"]);
});

test("a LUT goes to the clip that it was loaded for, also when the film has gone on to the next", async () => {
  const file = { path: "/half.cube", name: "half.cube" };
  const kivo = {
    async openMedia() {
      // Stands for a film that moves on while the file is being chosen: when the file arrives, the
      // playhead is already in the second clip.
      editor.player.seek(40);
      return [file];
    },
    // A table of size 2 needs 2 × 2 × 2 = 8 rows of colour.
    readText: async () => `LUT_3D_SIZE 2\n${"0.5 0.5 0.5\n".repeat(8)}`,
  };
  vi.stubGlobal("vembleDesktop", { ...createBrowserFallback(), kivo });
  onTestFinished(() => void vi.unstubAllGlobals());
  // Rendered at once, because the next line looks for a button that this tab brings.
  flushSync(() => named("LUT & log").click());
  named("Load .cube…").click();
  // Choosing and reading the file are asynchronous, so the step appears some time after the click.
  await expect.poll(steps).toEqual(["Load LUT"]);
  expect(gradeOf("cover")?.nodes[0]?.lut?.path).toBe(file.path);
  expect(gradeOf("second")).toBeUndefined();
});

test("the page opens at the clip that it grades", () => {
  editor.select(["second"]);
  // Mounted a second time on purpose: the page moves the playhead when it mounts, and the one from
  // beforeEach did so before this selection.
  openPage();
  // Halfway between 30 and 60.
  expect(editor.player.playhead.frame).toBe(45);
});

test("a look shows under the pointer, follows Undo, and is a step only when it is taken", async () => {
  const shown = () => editor.player.override?.clips[0]?.grade?.nodes[0]?.label;
  await hand.click(named("Clean pop"));
  await hand.move(named("Moody"));
  await expect.poll(shown).toBe("Moody");
  // Takes back "Clean pop" while the pointer rests on "Moody": the preview must still show a
  // grade, though the document no longer has one.
  editor.history.undo();
  await expect.poll(() => editor.player.override?.clips[0]?.grade).toBeDefined();
  expect([gradeOf("cover"), steps()]).toEqual([undefined, []]);
  // Any place away from the looks would do; leaving them must clear the preview.
  await hand.move(named("Waveform"));
  await expect.poll(() => editor.player.override).toBeNull();
  await hand.click(named("Moody"));
  expect([editor.player.override, steps()]).toEqual([null, ["Look: Moody"]]);
});

test("a node stays under the hand where the graph grows with it", async () => {
  await hand.click(named("+ Serial"));
  // Measured anew on each call, since the graph may be laid out again during the drag.
  const box = () => document.querySelector(".node.active rect")!.getBoundingClientRect();
  const before = box();
  await hand.press({ x: before.left + 30, y: before.top + 40 });
  await hand.dragBy(90, 20);
  // Zero digits allow a deviation of less than half a pixel.
  expect(box().left - before.left).toBeCloseTo(90, 0);
  await hand.dragBy(60, 0);
  // 90 and 60 add up: growth of the graph must not shift the node against the pointer.
  expect(box().left - before.left).toBeCloseTo(150, 0);
  await hand.release();
  expect(steps()).toEqual(["Add serial node", "Move node"]);
});

test("a line that is pulled from node to node or to the output changes the way of the picture", async () => {
  await hand.click(named("+ Serial"));
  const port = (selector: string) => {
    const { left, top, width, height } = document.querySelector(selector)!.getBoundingClientRect();
    return { x: left + width / 2, y: top + height / 2 };
  };
  const pull = async (to: string) => {
    await hand.press(port(".node .out .grip"));
    await hand.move(port(to), 1);
    await hand.release();
  };
  const [first, second] = gradeOf("cover")!.nodes;
  // Until here the added node fed the output; now the first one does.
  await pull(".output .grip");
  expect(gradeOf("cover")!.output).toBe(first!.id);
  // nth-of-type counts all siblings with the same tag, not just nodes, so the 4 depends on what
  // else the graph draws before them. Here it reaches the second node.
  await hand.press(port(".node:nth-of-type(4) .out .grip"));
  await hand.move(port(".node .grip"), 1);
  await hand.release();
  expect(gradeOf("cover")!.nodes[0]!.inputs).toEqual([second!.id]);
  await hand.press(port(".node .out .grip"));
  await hand.move(port(".node:nth-of-type(4) .grip"), 1);
  // Cancels a line that already lies on its goal; the list of steps at the end shows that it was
  // not connected.
  await userEvent.keyboard("{Escape}");
  await hand.release();
  await hand.doubleClick(document.querySelector(".node.active rect")!);
  expect(gradeOf("cover")!.nodes[0]!.enabled).toBe(false);
  expect(steps()).toEqual(["Add serial node", "Connect output", "Connect nodes", "Toggle node"]);
});

test("a copied grade goes to the selected pictures, each with nodes of its own, and never to sound", async () => {
  await hand.click(named("Clean pop"));
  named("Copy").click();
  editor.select(["cover", "second", "music"]);
  // The button becomes usable after a render, which the click has to wait for.
  await expect.poll(() => named<HTMLButtonElement>("Paste").disabled).toBe(false);
  named("Paste").click();
  const [first, second] = [gradeOf("cover")!, gradeOf("second")!];
  expect([first.nodes[0]!.label, second.nodes[0]!.label, gradeOf("music")]).toEqual([
    "Clean pop",
    "Clean pop",
    undefined,
  ]);
  // Differing output ids show that the nodes were made anew for each clip.
  expect(first.output).not.toBe(second.output);
});

test("scopes leave no column out, and show a colour where its sign stands", () => {
  const canvas = document.createElement("canvas");
  canvas.style.cssText = "width: 456px; height: 300px";
  document.body.append(canvas);
  onTestFinished(() => canvas.remove());
  const paint = createScopePainter(canvas);
  // Fills a picture of 320 × 180 with one colour, four bytes to a pixel.
  const picture = (colour: readonly number[]) =>
    Uint8Array.from({ length: 320 * 180 * 4 }, (_, at) => colour[at % 4]!);
  // Takes x and y as fractions of the canvas, from the top left, and judges by the red channel
  // alone.
  const lit = (x: number, y: number) =>
    canvas.getContext("2d")!.getImageData(x * canvas.width, y * canvas.height, 1, 1).data[0]! > 60;

  paint(picture([128, 128, 128, 255]), 320, 180, "waveform");
  // Grey 128 of 255 lies at 0.502 from the bottom, hence 0.498 from the top. The 320 picture
  // columns spread over 456, so drawing one column for each would leave gaps.
  const columns = Array.from({ length: 456 }, (_, x) => lit((x + 0.5) / 456, 0.498));
  expect(columns).not.toContain(false);
  expect([lit(0.5, 0.1), lit(0.5, 0.9)]).toEqual([false, false]);
  // Red lies at the top, a little to the left.
  paint(picture([255, 0, 0, 255]), 320, 180, "vector");
  const [cb, cr] = [-0.1146, 0.5];
  const side = 0.92;
  // Sideways the offset is scaled by 300 / 456, as the plot is measured by the canvas height. Red
  // comes out at about x 0.431, y 0.043.
  expect(lit(0.5 + (cb * side * 300) / 456, 0.5 - cr * side + 0.003)).toBe(true);
});
