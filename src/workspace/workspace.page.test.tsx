/*
 * Drives a workspace in a browser page with pointer, wheel and key input, then reads the outcome
 * from three places: the design last handed to onChange, the session's state, and the position or
 * pixels of what is drawn. A session is made outside the component and passed in through the host,
 * so a test can look at the selection, tool and view without asking the interface. Layout and
 * drawing follow rendering with a delay, which is why steps wait for a pause or poll for their
 * result. The last tests call the column layout and the picture command directly.
 */
import { useState } from "react";
import { flushSync } from "react-dom";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { hand } from "../../tests/page/hand.ts";
import { named, show } from "../../tests/page/show.tsx";
import { writeStoredText } from "../base/stored-json.ts";
import { newSession } from "../canvas/editor/session.ts";
import { openKeysInFront } from "../commands/keys/keyboard.ts";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import { updateLayers } from "../design/operations/layers.ts";
import type { Design } from "../design/records/index.ts";
import { refinedMask } from "../photo/cut-out/background-mask.ts";
import { context2D } from "../render/canvas.ts";
import { createColumnLayout, readColumnLayout } from "./column/column-layout.ts";
import { replacePicture } from "./commands/replace-picture.ts";
import { testWorkspace } from "./commands/test-workspace.ts";
import type { EditorCallbacks } from "./editor-host.ts";
import { sampleCover } from "./sample-cover.ts";
import { SampleWorkspace } from "./sample-workspace.tsx";

// The canvas quality and the column's layout are read from localStorage, so a value left by one
// test would change what the next one starts with.
beforeEach(() => localStorage.clear());

/** A workspace in a window of its usual size, and what the shell hears of it. */
function openWorkspace(initial: Design = sampleCover()) {
  const session = newSession();
  // One object is changed in place, so a test that took it at the start still reads the newest
  // design after later edits. Taking doc out of it early would keep the old one.
  const heard = { doc: initial, count: 0 };
  const onChange = (doc: Design) => {
    heard.doc = doc;
    heard.count += 1;
  };
  show(
    <div style={{ width: "100vw", height: "100vh" }}>
      <SampleWorkspace initial={initial} host={{ session }} onChange={onChange} />
    </div>,
  );
  return { session, heard };
}

/** The shell's inputs change with every save, and now and then another tab shows. */
function SavedTab({ onSaveVersion }: Pick<EditorCallbacks, "onSaveVersion">) {
  const [saves, setSaves] = useState(0);
  const [opened] = useState(sampleCover);
  // A different design from the one opened first. From the second save on it comes with a new key,
  // so React discards the workspace and mounts another, while the host and its session stay the
  // same.
  const [edited] = useState({ ...opened, rulerGuides: { x: [5], y: [] } });
  const [host] = useState(() => ({ session: newSession() }));
  return (
    <>
      <button type="button" onClick={() => setSaves(saves + 1)}>
        Save
      </button>
      <SampleWorkspace
        key={saves > 1 ? "again" : "first"}
        initial={saves > 1 ? edited : opened}
        host={host}
        status={`Saved ${saves}`}
        onSaveVersion={onSaveVersion}
      />
    </>
  );
}

const settled = () => new Promise((resolve) => setTimeout(resolve, 80));

test("a guide is pulled out of a ruler and pushed back into it", async () => {
  const { session, heard } = openWorkspace();
  await settled();
  const ruler = document.querySelector(".vm3-ruler.top")!;
  const start = ruler.getBoundingClientRect();
  // The point lies 300 pixels along the ruler and 10 into it. A press and release there without
  // any movement must leave rulerGuides undefined, not merely empty.
  const from = { x: start.left + 300, y: start.top + 10 };
  await hand.press(from);
  await hand.release();
  expect(heard.doc.rulerGuides).toBeUndefined();

  await hand.press(from);
  await hand.dragBy(0, 200);
  await hand.release();
  const { zoom, y } = session.view!;
  const stage = document.querySelector(".vemble-stage")!.getBoundingClientRect();
  // Turns the pointer's place in the window into page units: take off the stage's top and the
  // view's offset, then divide by the zoom. With the pointer at 210, the stage at 0, an offset of
  // 56 and a zoom of 0.25, the guide lies at 616.
  const at = Math.round((from.y + 200 - stage.top - y) / zoom);
  expect(heard.doc.rulerGuides).toEqual({ x: [], y: [at] });
  // The whole drag counts as one step to undo, however many moves it consisted of.
  expect(session.past).toHaveLength(1);

  // Takes hold of the guide where it was dropped and carries it back the same way, so the pointer
  // ends on the ruler. What remains is a pair of empty lists.
  await hand.press({ x: from.x, y: from.y + 200 });
  await hand.dragBy(0, -200);
  await hand.release();
  expect(heard.doc.rulerGuides).toEqual({ x: [], y: [] });
});

test("Escape leaves an entered group selected, and what is open in front keeps its keys", async () => {
  const [page] = sampleCover().artboards;
  const group = createLayer("group", { id: "group" });
  const square = createLayer("shape", { x: 0, y: 0, w: 100, h: 100, parent: "group" });
  const { session } = openWorkspace({ ...sampleCover(), artboards: [{ ...page!, layers: [group, square] }] });
  await settled();
  // The element matters: a key bubbles up from where it is dispatched, so one sent to the dialog
  // passes through the dialog first, while one sent to the body never does.
  const press = (key: string, on: Element = document.body) =>
    on.dispatchEvent(new KeyboardEvent("keydown", { key, code: key, bubbles: true, cancelable: true }));
  await hand.doubleClick(document.querySelector(".vm3-page")!);
  expect(session.sel!.ids).toEqual([square.id]);
  press("Escape");
  expect(session.sel!.ids).toEqual(["group"]);

  named("Crop").click();
  // Asked straight after the click, before the dialog is waited for: the keys have to be claimed
  // already while it is still on its way.
  expect(openKeysInFront()).toBe(true);
  await expect.poll(() => document.querySelector("[role=dialog]")).not.toBeNull();
  press("Enter", document.querySelector("[role=dialog]")!);
  // Enter belonged to the dialog, so the crop tool must still be the active one.
  expect(session.tool).toBe("crop-canvas");
});

test("a typed colour is for the selected layer, not for the one that is pressed next", async () => {
  // Positions are percentages of a page 1000 wide, so the layers cover 0 to 400 and 600 to 1000.
  // Pressing at 200 meets the first, at 800 the second.
  const layers = [0, 60].map((x) =>
    createLayer("shape", { id: `at-${x}`, x, y: 0, w: 40, h: 100, background: "#222222" }),
  );
  const { session, heard } = openWorkspace(
    designFromArtboards([{ name: "Page", width: 1000, height: 1000, background: "#ffffff", layers }]),
  );
  await settled();
  const press = async (x: number) => {
    const stage = document.querySelector(".vemble-stage")!.getBoundingClientRect();
    // The view is read anew for each press, because an offset or zoom kept from before would miss
    // the layer if the page has moved since.
    const view = session.view!;
    await hand.click({ x: stage.left + view.x + x * view.zoom, y: stage.top + view.y + 300 * view.zoom });
    await settled();
  };
  await press(200);
  named<HTMLInputElement>("H value").select();
  // insertText replaces the selected text and fires input events as typing does; setting the
  // field's value from a script would fire none. Hue alone can't change a grey, so the saturation
  // is typed as well.
  document.execCommand("insertText", false, "200");
  named<HTMLInputElement>("S value").select();
  document.execCommand("insertText", false, "100");
  // No Enter was pressed, so the saturation field still holds its typed text when the other layer
  // is pressed. Whatever is taken over at that moment has to go to the first layer.
  await press(800);
  const [first, second] = heard.doc.artboards[0]!.layers.map(({ background }) => background);
  expect(first).not.toBe("#222222");
  expect(second).toBe("#222222");
});

test("options that find no room stand behind More", async () => {
  openWorkspace();
  await settled();
  named("Paint bucket").click();
  const line = document.querySelector<HTMLElement>(".vemble-scope-line")!;
  const more = () => line.querySelector<HTMLElement>(".vemble-scope-more button");
  const last = () => [...line.querySelectorAll("label")].at(-1)!.getBoundingClientRect().bottom;
  // Options without room wrap onto a further row, so the last label then ends below the line's own
  // lower edge. After the click on More the line has to reach down far enough to include it.
  const hidden = () => last() > line.getBoundingClientRect().bottom;
  line.style.width = "500px";
  await expect.poll(more).not.toBeNull();
  expect(hidden()).toBe(true);
  await hand.click(more()!);
  expect(hidden()).toBe(false);
  line.style.width = "2000px";
  await expect.poll(more).toBeNull();
});

test("the page is fitted into what the bars leave free, once for each tab", async () => {
  const { session } = openWorkspace();
  await settled();
  const free = document.querySelector(".vemble-stage-free")!.getBoundingClientRect();
  const stage = document.querySelector(".vemble-stage")!.getBoundingClientRect();
  const { y, zoom } = session.view!;
  expect(y).toBeCloseTo(free.top - stage.top + 56, 0);
  // The page is 2560 high and keeps 56 pixels free above and below, 112 together. A free height of
  // 752 would thus give 640 / 2560, a zoom of 0.25.
  expect(2560 * zoom).toBeCloseTo(free.height - 112, 0);
});

test("the page stays in the middle when a panel opens beside it", async () => {
  openWorkspace();
  await settled();
  const middle = (selector: string) => {
    const { left, width } = document.querySelector(selector)!.getBoundingClientRect();
    return Math.round(left + width / 2);
  };
  const before = middle(".vemble-stage-free");
  named("Logo").click();
  // The free area must first have moved by a clear distance; otherwise the comparison below could
  // succeed before the panel has taken any room.
  await expect.poll(() => middle(".vemble-stage-free")).toBeGreaterThan(before + 50);
  await expect.poll(() => Math.abs(middle(".vm3-page") - middle(".vemble-stage-free"))).toBeLessThan(2);
});

test("at their actual size, large pages are drawn pixel for pixel", async () => {
  const [page] = sampleCover().artboards;
  openWorkspace({ ...sampleCover(), artboards: [{ ...page!, width: 2550, height: 3300 }] });
  await settled();
  const key = { key: "1", code: "Digit1", ctrlKey: true, bubbles: true };
  document.body.dispatchEvent(new KeyboardEvent("keydown", key));
  const drawn = () => {
    const canvases = [...document.querySelectorAll<HTMLCanvasElement>(".vm3-page canvas")];
    return canvases.some(
      (canvas) => canvas.width > 100 && Math.abs(canvas.width - canvas.getBoundingClientRect().width) < 0.01,
    );
  };
  await expect.poll(drawn).toBe(true);
});

test("a canvas quality that is chosen in the settings is seen at once", async () => {
  vi.stubGlobal("devicePixelRatio", 2);
  onTestFinished(() => void vi.unstubAllGlobals());
  writeStoredText("vemble-quality", "fast");
  openWorkspace();
  const pixels = () => {
    const canvas = document.querySelector<HTMLCanvasElement>(".vm3-page canvas");
    // Canvas pixels for each CSS pixel: 800 across a width of 400 gives 2. Until a canvas exists
    // this is null, and polling goes on.
    return canvas && Math.round(canvas.width / canvas.getBoundingClientRect().width);
  };
  await expect.poll(pixels).toBe(1);
  await settled();
  writeStoredText("vemble-quality", "best");
  await expect.poll(pixels).toBe(2);
});

test("pages and rulers come back by themselves when the browser loses what their canvases hold", async () => {
  openWorkspace();
  // Looked up afresh at each call, so canvases that were replaced in the meantime are found as
  // well.
  const canvases = () => [...document.querySelectorAll<HTMLCanvasElement>(".vemble-stage canvas")];
  const areDrawn = () =>
    canvases().length > 2 &&
    canvases().every((canvas) => {
      const { data } = context2D(canvas).getImageData(0, 0, canvas.width, canvas.height);
      return data.some((value) => value > 0);
    });
  await expect.poll(areDrawn).toBe(true);
  for (const event of ["contextlost", "contextrestored"]) {
    await settled();
    for (const canvas of canvases()) {
      // A real loss can't be ordered here, so each canvas is emptied by hand and told with the
      // browser's event. Emptying it again before contextrestored discards anything drawn after
      // contextlost.
      context2D(canvas).reset();
      canvas.dispatchEvent(new Event(event));
    }
  }
  // Proves that the canvases really were emptied; without it, the poll below would also pass if
  // nothing had been lost.
  expect(areDrawn()).toBe(false);
  await expect.poll(areDrawn).toBe(true);
});

test("pages that touch meet on a whole pixel, so that no line shines through", async () => {
  const [page] = sampleCover().artboards;
  // Each page begins where the one before ends: 0, 1081, 2162. At a zoom of 0.3 the first seam
  // would fall on 324.3, between two pixels, unless it is rounded.
  const joined = [0, 1, 2].map((place) => ({ ...page!, id: `p${place}`, x: 1081 * place, width: 1081 }));
  openWorkspace({ ...sampleCover(), artboards: joined });
  const edges = () =>
    [...document.querySelectorAll(".vm3-page")].flatMap((element) => {
      const { left, right } = element.getBoundingClientRect();
      return [left, right].map((edge) => Number(edge.toFixed(2)));
    });
  await expect.poll(() => edges().every(Number.isInteger)).toBe(true);
  // The edges come as left and right of each page in turn. Skipping the first leaves two pairs,
  // each a right edge and the left edge of the next page.
  const [, first, second, third, fourth] = edges();
  expect([first, third]).toEqual([second, fourth]);

  // On the way of a zoom, too
  const board = document.querySelector(".vm3-viewport")!;
  for (const deltaY of [-37, -53, 41]) {
    const wheel = { deltaY, clientX: 700, clientY: 400, ctrlKey: true, bubbles: true, cancelable: true };
    const before = edges();
    board.dispatchEvent(new WheelEvent("wheel", wheel));
    // Checked right after the event without polling, so a seam that is put right only some frames
    // later fails.
    expect(edges()).not.toEqual(before);
    expect(edges().every(Number.isInteger)).toBe(true);
  }
});

test("the first properties that are drawn offer the dialogs already", () => {
  openWorkspace();
  // Nothing is awaited before this, so the button has to be there in the first rendering.
  expect(named("Resize to formats")).toBeDefined();
});

test("another persona keeps a tool that it has, and opens its panel", async () => {
  const { session } = openWorkspace();
  const seen = [];
  for (const [tool, persona] of [
    ["Pen", "Photo"],
    ["Brush", "Paint"],
    ["Pencil", "Logo"],
    ["Artboards", "Layout"],
  ] as const) {
    // Each round goes back to Design first, as the persona and tool of the round before are still
    // in the session. Photo doesn't keep the pen and falls back to select; the other three keep
    // their tool.
    named("Design").click();
    await settled();
    named(tool).click();
    named(persona).click();
    seen.push([session.tool, session.panel]);
  }
  expect(seen).toEqual([
    ["select", "photo"],
    ["brush", "design"],
    ["pencil", "design"],
    ["artboard", "boards"],
  ]);
});

test("a version is kept every ten minutes while somebody works, and none without a change", () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  try {
    const kept: string[] = [];
    const onSaveVersion = async (_: Design, name: string) => void kept.push(name);
    show(<SavedTab onSaveVersion={onSaveVersion} />);
    vi.advanceTimersByTime(1_200_000);
    expect(kept).toEqual([]);
    for (let saves = 0; saves < 3; saves += 1) {
      // flushSync renders the new inputs before the clock moves on. The changed design arrives
      // with the second click, 500 seconds before the loop ends, so one version by then means that
      // neither saves nor the new mount may start the ten minutes again.
      flushSync(() => named("Save").click());
      vi.advanceTimersByTime(250_000);
    }
    expect(kept).toEqual(["Automatic"]);
    vi.advanceTimersByTime(1_200_000);
    expect(kept).toEqual(["Automatic"]);
  } finally {
    vi.useRealTimers();
  }
});

test.each([
  [{}, { width: 300, dockShare: 0.45, dockOpen: true, colourGroup: "color" }],
  [
    { width: "560", split: "0.9", open: "0", group: "none" },
    { width: 560, dockShare: 0.45, dockOpen: false, colourGroup: "none" },
  ],
  [
    { width: "561", split: "0.6", group: "swatches" },
    { width: 300, dockShare: 0.6, dockOpen: true, colourGroup: "swatches" },
  ],
])("the column's layout is read from %o", (stored: Record<string, string>, layout) => {
  // Names that a row leaves out are not stored at all, which tests the defaults. A width of 560 is
  // accepted and 561 falls back to 300; a split of 0.6 is accepted and 0.9 falls back to 0.45.
  const keys = { width: "panel-width", split: "layers-split", open: "layers-open", group: "colour-group" };
  for (const [name, key] of Object.entries(keys)) {
    if (stored[name] !== undefined) localStorage.setItem(`vemble-${key}`, stored[name]);
  }
  expect(readColumnLayout()).toMatchObject(layout);
});

test("a low window folds the colours, and keeps what is opened there apart", () => {
  const column = createColumnLayout();
  const shown = () => column.store.get().colourGroup;
  column.setLow(true);
  expect(shown()).toBe("none");
  // Chosen while the window is low, so it counts for low windows alone: the tall one still shows
  // "color" afterwards, and the next low one "swatches" again.
  column.set({ colourGroup: "swatches" });
  column.setLow(false);
  expect(shown()).toBe("color");
  column.setLow(true);
  expect(shown()).toBe("swatches");
});

test("another picture keeps the frame, and what was done while it was read stays", async () => {
  const photo = createLayer("image", {
    id: "photo",
    src: "picture:old",
    crop: { x: 1, y: 2, zoom: 3 },
    bind: { bookID: "book", field: "cover" },
    mask: refinedMask("picture:outline of the old"),
    smart: { boardID: "other" },
  });
  const { workspace, editor, said, select } = testWorkspace([photo]);
  select("photo");
  const canvas = Object.assign(document.createElement("canvas"), { width: 4, height: 2 });
  const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
  const reading = replacePicture(workspace, new File([picture!], "shore.png", { type: "image/png" }));
  // The command is still reading the file when this edit lands. If it wrote back the layer as it
  // was at the start, x would lose its 30.
  editor.commit(updateLayers(editor.history.doc, "page", ["photo"], { x: 30 }));
  await reading;
  const { assets, artboards } = editor.history.doc;
  const layer = artboards[0].layers[0];
  expect(layer).toMatchObject({ x: 30, crop: { x: 1, y: 2, zoom: 3 } });
  // What belonged to the old picture goes, its source, binding, mask and smart link, while the
  // layer now points to an asset named after the file.
  expect([layer.src, layer.bind, layer.mask, layer.smart, assets[layer.assetID!]?.metadata?.name]).toEqual([
    undefined,
    undefined,
    undefined,
    undefined,
    "shore.png",
  ]);

  await replacePicture(workspace, new File(["no picture"], "notes.png", { type: "image/png" }));
  // The very same object, not just an equal one: a file that can't be read leaves the assets
  // untouched.
  expect(editor.history.doc.assets).toBe(assets);
  expect(said).toEqual([
    "Picture replaced — same frame, crop and effects.",
    "notes.png couldn't be read as a picture.",
  ]);
});
