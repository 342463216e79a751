import { expect, test } from "vitest";
import { OpenDialog, showInEditor } from "../../../tests/page/editor.tsx";
import { named } from "../../../tests/page/show.tsx";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";

const pink = "#e8b4a0";

const design = {
  ...designFromArtboards([
    {
      name: "Page",
      width: 900,
      height: 900,
      background: pink,
      layers: [
        createLayer("shape", { id: "moon", background: pink }),
        createLayer("shape", { id: "night", background: "#000000" }),
      ],
    },
  ]),
  colorSwatches: [{ id: "s", name: "Moon", color: pink, global: true }],
};

const frame = () => new Promise((resolve) => setTimeout(resolve, 40));

function pick(field: string, colour: string): void {
  const input = named<HTMLInputElement>(field);
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(input, colour);
  input.dispatchEvent(new Event("input", { bubbles: true }));
}

test("a global swatch takes its art along, and leaves alone the colours that a drag passes by", async () => {
  const { editor } = showInEditor(<OpenDialog />, design);
  const { history } = editor;
  const colours = () => [history.doc.background, ...history.doc.layers.map((layer) => layer.background)];
  editor.openDialog("swatches");
  await frame();
  named("Moon").click();
  await frame();
  for (const colour of ["#804020", "#000000", "#3060c0"]) {
    pick("Colour", colour);
    await frame();
    expect(colours()).toEqual([colour, colour, "#000000"]);
  }
  named("Colour").dispatchEvent(new Event("change"));
  expect(history.doc.colorSwatches).toMatchObject([{ id: "s", color: "#3060c0", global: true }]);
  expect(history.store.past).toEqual([design]);
});

test("art keeps the ink that it prints with when the ink gets another colour", async () => {
  const ink = { id: "s", name: "PANTONE 489 C", color: pink, spot: { cmyk: [0, 0.9, 0.2, 0] as const } };
  const { editor } = showInEditor(<OpenDialog />, { ...design, colorSwatches: [ink] });
  editor.openDialog("swatches");
  await frame();
  named("PANTONE 489 C").click();
  await frame();
  named("Preview the mix").click();
  const { colorSwatches, layers } = editor.history.doc;
  expect(colorSwatches![0]!.color).not.toBe(pink);
  expect(layers[0]!.background).toBe(colorSwatches![0]!.color);
});

test("recolouring shows at once, keeps ticked rows, and is one step or none", async () => {
  const { editor, told } = showInEditor(<OpenDialog />, design);
  const { history } = editor;
  const colours = () => history.doc.layers.map((layer) => layer.background);
  const press = async (name: string) => {
    named(name).click();
    await frame();
  };
  const invert = async () => {
    editor.openDialog("recolor");
    await frame();
    await press(`Keep ${pink}`);
    await press("Invert");
    expect(colours()).toEqual([pink, "#ffffff"]);
  };
  await invert();
  await press("Reset");
  expect(colours()).toEqual([pink, "#000000"]);
  await press("Cancel");
  expect([history.doc, history.canUndo]).toEqual([design, false]);

  await invert();
  await press("Recolour");
  expect(history.store.past).toEqual([design]);
  expect([editor.state.get().dialog, told]).toEqual([null, ["Recoloured."]]);
});
