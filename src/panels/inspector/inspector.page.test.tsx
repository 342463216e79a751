import { beforeEach, expect, test } from "vitest";
import { showInEditor } from "../../../tests/page/editor.tsx";
import { hand } from "../../../tests/page/hand.ts";
import { named } from "../../../tests/page/show.tsx";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import { Inspector } from "./inspector.tsx";

beforeEach(() => localStorage.clear());

const gradient = {
  type: "linear",
  angle: 0,
  stops: [
    { offset: 0, color: "#000000" },
    { offset: 1, color: "#ffffff" },
  ],
} as const;

function open(...ids: string[]) {
  const layers = [
    createLayer("text", { id: "title", text: "Title", fontSize: 50, color: "#111111", z: 10 }),
    createLayer("shape", { id: "moon", fillGradient: gradient, background: "#222222", z: 20 }),
    createLayer("shape", { id: "sun", background: "#ffdd00", x: 0, w: 10, z: 30 }),
  ];
  const doc = designFromArtboards([{ name: "Page", width: 1000, height: 1000, background: "#fff", layers }]);
  const shown = showInEditor(
    <>
      <Inspector />
      <button
        type="button"
        // As the board does: what is pressed is selected at once.
        onPointerDown={() =>
          shown.editor.setSel({ boardID: doc.artboards[0].id, ids: ["sun"], board: false })
        }
      >
        Sun
      </button>
    </>,
    doc,
  );
  shown.editor.setSel({ boardID: doc.artboards[0].id, ids, board: false });
  const find = (id: string) => shown.editor.history.doc.artboards[0].layers.find((layer) => layer.id === id)!;
  return { ...shown, find };
}

const frame = () => new Promise((resolve) => setTimeout(resolve, 40));

function type(field: HTMLInputElement, text: string): void {
  field.focus();
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(field, text);
  field.dispatchEvent(new Event("input", { bubbles: true }));
}

test("a change goes only to the layers that its section fits", async () => {
  const { editor, find } = open("title", "moon");
  await frame();
  const hex = named<HTMLInputElement>("Colour hex");
  type(hex, "#ff0000");
  hex.blur();
  await frame();
  expect(find("title").color).toBe("#ff0000");
  expect(find("moon").fillGradient).toEqual(gradient);
  expect(editor.history.store.past).toHaveLength(1);
});

test("the first one's colour can be given to all, also in place of a gradient", async () => {
  const { find } = open("sun", "moon");
  await frame();
  const hex = named<HTMLInputElement>("Fill hex");
  type(hex, "#");
  type(hex, "#ffdd00");
  hex.blur();
  await frame();
  expect([find("moon").background, find("moon").fillGradient]).toEqual(["#ffdd00", undefined]);
});

test("letters that fill their box keep their size on a path", async () => {
  const { editor, find } = open("title");
  const { boardID } = editor.state.get().sel;
  const box = { textFit: "fill", w: 80, h: 40 } as const;
  editor.commit(updateLayers(editor.history.doc, boardID, ["title"], box));
  await frame();
  const drawn = Number(named<HTMLInputElement>("Size").value);
  named("Arc").click();
  await frame();
  expect(drawn).toBeGreaterThan(100);
  expect(find("title").fontSize).toBeCloseTo(drawn, -1);
});

test("what was typed stays with its layer when the next press selects another", async () => {
  const { find } = open("moon");
  await frame();
  type(named("W"), "300");
  await hand.click(named("Sun"));
  await frame();
  expect([find("moon").w, find("sun").w]).toEqual([30, 10]);
  expect(named<HTMLInputElement>("W").value).toBe("100");
});

test("lengths may be typed in the units of print", async () => {
  const { find } = open("moon");
  await frame();
  type(named("W"), "2in");
  named("W").blur();
  await frame();
  // At 72 dpi, on a board of 1000 pixels
  expect(find("moon").w).toBeCloseTo(14.4);
});

test("a drag shows live and is one step; dragged back it is none", async () => {
  const { editor, find } = open("moon");
  await frame();
  const label = named("X").parentElement!.querySelector("span")!;
  await hand.press(label);
  await hand.dragBy(30, 0);
  expect(find("moon").x).toBeCloseTo(15);
  await hand.release();
  expect(editor.history.store.past).toHaveLength(1);
  await hand.press(label);
  await hand.dragBy(30, 0);
  await hand.dragBy(-30, 0);
  await hand.release();
  expect(editor.history.store.past).toHaveLength(1);
});

test("a section that was folded stays so for every layer", async () => {
  const { editor } = open("moon");
  await frame();
  named("Shape").click();
  await frame();
  editor.setSel({ ...editor.state.get().sel, ids: ["sun"] });
  await frame();
  expect(named("Shape").ariaExpanded).toBe("false");
});
