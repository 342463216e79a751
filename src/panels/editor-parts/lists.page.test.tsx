import { beforeEach, expect, test } from "vitest";
import { showInEditor } from "../../../tests/page/editor.tsx";
import { named } from "../../../tests/page/show.tsx";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { LayerPatch } from "../../design/records/index.ts";
import { Inspector } from "../inspector/inspector.tsx";

beforeEach(() => localStorage.clear());

const frame = () => new Promise((resolve) => setTimeout(resolve, 30));

async function select(fields: LayerPatch) {
  const layer = createLayer("shape", { id: "it", ...fields });
  const doc = designFromArtboards([
    { name: "Page", width: 800, height: 800, background: "#fff", layers: [layer] },
  ]);
  const { editor } = showInEditor(<Inspector />, doc);
  editor.setSel({ boardID: doc.activeArtboardID, ids: ["it"], board: false });
  await frame();
  const press = async (...names: string[]) => {
    for (const name of names) {
      named(name).click();
      await frame();
    }
  };
  return { press, layer: () => editor.history.doc.layers[0] };
}

test("a mask gives back its fades before its strokes, and can be cleared while it only inverts", async () => {
  const stroke = { points: [], size: 9, opacity: 1, hardness: 50, mode: "erase" } as const;
  const { press, layer } = await select({ mask: { strokes: [stroke, stroke], ops: [] } });
  await press("Fade out towards the top");
  const invert = async () => {
    document.querySelectorAll<HTMLElement>(".vm3-check input")[1].click();
    await frame();
  };
  const faded = layer().mask!;
  await invert();
  expect(layer().mask).toMatchObject({ invert: true, ops: [{ mode: "restore" }] });
  await invert();
  expect(layer().mask).toEqual({ ...faded, invert: false });
  const left = () => [layer().mask!.ops.length, layer().mask!.strokes.length];
  expect(left()).toEqual([1, 2]);
  await press("Undo last");
  expect(left()).toEqual([0, 2]);
  await press("Undo last", "Undo last");
  expect(left()).toEqual([0, 0]);
  expect(named<HTMLButtonElement>("Undo last").disabled).toBe(true);
  await invert();
  expect(layer().mask).toMatchObject({ enabled: true, invert: true });
  await press("Clear mask");
  expect(layer()).not.toHaveProperty("mask");
});

test("fills and strokes change places and keep what the panel doesn't show; an empty list is none", async () => {
  const gradient = { type: "linear", angle: 0, stops: [] } as const;
  const { press, layer } = await select({
    appearance: [
      { id: "a", kind: "fill", position: "below", color: "#111111", gradient },
      { id: "b", kind: "stroke", position: "below", color: "#222222", width: 3, dash: [2] },
    ],
  });
  await press("Move down", "Hide", "Inside");
  expect(layer().appearance).toEqual([
    {
      id: "b",
      kind: "stroke",
      position: "below",
      color: "#222222",
      width: 3,
      dash: [2],
      on: false,
      align: "inside",
    },
    { id: "a", kind: "fill", position: "below", color: "#111111", gradient },
  ]);
  const field = document.querySelectorAll<HTMLInputElement>(".vm3-stacked .vm3-hex")[1]!;
  field.focus();
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(field, "#c94a70");
  field.dispatchEvent(new Event("input", { bubbles: true }));
  field.blur();
  await frame();
  expect(layer().appearance![1]).toMatchObject({ id: "a", color: "#c94a70", gradient: null });
  await press("Remove", "Remove");
  expect(layer()).not.toHaveProperty("appearance");
});

test("filters are picked, put in order, and leave nothing behind", async () => {
  const { press, layer } = await select({});
  await press("Filters", "Add a filter", "Invert", "Add a filter", "Pixelate", "Move down");
  expect(layer().filters!.map(({ kind }) => kind)).toEqual(["pixelate", "invert"]);
  await press("Remove Pixelate", "Remove Invert");
  expect(layer()).not.toHaveProperty("filters");
});
