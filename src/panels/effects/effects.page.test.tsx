import { beforeEach, expect, test } from "vitest";
import { OpenDialog, showInEditor } from "../../../tests/page/editor.tsx";
import { named } from "../../../tests/page/show.tsx";
import { designFromArtboards } from "../../design/document.ts";
import { defaultDropShadow, defaultOuterGlow } from "../../design/layer-effects.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { Inspector } from "../inspector/inspector.tsx";
import { openLayerStyle } from "../layer-style.ts";

beforeEach(() => localStorage.clear());

const shadow = { ...defaultDropShadow, distance: 30 };

function start(...ids: string[]) {
  const layers = [
    createLayer("shape", { id: "moon", z: 10, effects: { dropShadow: shadow } }),
    createLayer("shape", { id: "sun", z: 20, effects: { outerGlow: defaultOuterGlow } }),
  ];
  const doc = designFromArtboards([{ name: "Page", width: 900, height: 900, background: "#fff", layers }]);
  const shown = showInEditor(
    <>
      <Inspector />
      <OpenDialog />
    </>,
    doc,
  );
  const { editor } = shown;
  editor.setSel({ boardID: doc.activeArtboardID, ids, board: false });
  const effects = (id: string) => editor.history.doc.layers.find((layer) => layer.id === id)!.effects;
  return { editor, effects };
}

const frame = () => new Promise((resolve) => setTimeout(resolve, 40));

function slide(name: string, value: number): void {
  const range = named<HTMLInputElement>(name);
  range.focus();
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")!.set!.call(range, String(value));
  range.dispatchEvent(new Event("input", { bubbles: true }));
}

/** As the browser does: on a button the key is also a click, unless somebody took it. */
function pressEnter(element: HTMLElement): void {
  const press = new KeyboardEvent("keydown", { key: "Enter", bubbles: true, cancelable: true });
  if (element.dispatchEvent(press) && element instanceof HTMLButtonElement) element.click();
}

test("a change to an effect leaves the other effects of all selected layers alone", async () => {
  const { editor, effects } = start("moon", "sun");
  await frame();
  named("Drop shadow settings").click();
  await frame();
  slide("Softness", 5);
  named("Softness").blur();
  expect(effects("moon")).toEqual({ dropShadow: { ...shadow, blur: 5 } });
  expect(effects("sun")!.outerGlow).toBe(defaultOuterGlow);
  expect(editor.history.store.past).toHaveLength(1);

  named("Hide Drop shadow").click();
  await frame();
  expect(effects("moon")!.dropShadow).toEqual({ ...shadow, blur: 5, enabled: false });
});

test("the layer style is one step after OK and none after Cancel", async () => {
  const { editor, effects } = start("moon");
  const { history } = editor;
  const before = history.doc;
  const edit = async () => {
    openLayerStyle(editor, "moon", "bevel");
    await frame();
    expect(effects("moon")!.bevel?.enabled).toBe(true);
    slide("Size", 33);
    await frame();
    named("Blending options").click();
    await frame();
    slide("Fill opacity", 40);
    await frame();
  };

  await edit();
  pressEnter(named("Cancel"));
  await frame();
  expect(editor.state.get().dialog).toBeNull();
  expect(history.doc).toBe(before);
  expect(history.canUndo).toBe(false);

  await edit();
  document.querySelector<HTMLElement>("footer input")!.click();
  await frame();
  expect(editor.state.get().overrides).toHaveProperty("moon");
  pressEnter(named("Fill opacity"));
  await frame();
  expect(editor.state.get()).toMatchObject({ dialog: null, overrides: {} });
  expect(effects("moon")).toMatchObject({ dropShadow: shadow, bevel: { size: 33 } });
  expect(history.store.past).toEqual([before]);
});
