import { expect, test } from "vitest";
import { showInEditor } from "../../../tests/page/editor.tsx";
import { named } from "../../../tests/page/show.tsx";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Layer } from "../../design/records/index.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { pictures } from "../../store/pictures.ts";
import { withFilmLook } from "./colour-tables.tsx";
import { PhotoPanel } from "./photo-panel.tsx";

function showPhoto(fields: Partial<Layer> = {}) {
  const photo = createCanvas(60, 40);
  const context = context2D(photo);
  for (let x = 0; x < 60; x++) {
    context.fillStyle = `rgb(${20 + x} ${15 + x} ${10 + x})`;
    context.fillRect(x, 0, 1, 40);
  }
  const layer = createLayer("image", {
    id: "photo",
    src: pictures.addCanvas(photo),
    w: 50,
    h: 50,
    ...fields,
  });
  const page = { name: "Page", width: 600, height: 400, background: "#ffffff", layers: [layer] };
  const initial = designFromArtboards([page]);
  const shown = showInEditor(<PhotoPanel />, initial);
  shown.editor.setSel({ boardID: initial.activeArtboardID, ids: ["photo"], board: false });
  return { ...shown, layer: () => shown.editor.history.doc.artboards[0]!.layers[0]! };
}

test("automatic tone lights a dark photo, and a second press changes nothing", async () => {
  const { editor, layer } = showPhoto({ adjustments: { temperature: 12 } });
  await expect.poll(() => named<HTMLButtonElement>("Auto").disabled).toBe(false);
  named("Auto").click();
  const first = layer().adjustments!;
  expect(first).toMatchObject({ temperature: 12, vibrance: 12 });
  expect(first.exposure).toBeGreaterThan(20);
  named("Auto").click();
  expect(layer().adjustments).toEqual(first);
  named("Reset all").click();
  expect(layer().adjustments).toMatchObject({ temperature: 0, exposure: 0 });
  editor.history.undo();
  expect(layer().adjustments).toEqual(first);
});

test("a film look takes the place of the present table and keeps its intensity", () => {
  const blur = { id: "a", kind: "invert", amount: 20 } as const;
  const own = { id: "b", kind: "lut", amount: 40, cube: "2:AAAA", lutName: "Dusk" } as const;
  const looked = withFilmLook("noir")({ filters: [own, blur] });
  expect(looked.filters).toMatchObject([blur, { kind: "lut", mode: "noir", amount: 40 }]);
  expect(looked.filters![1]).not.toHaveProperty("cube");
  const next = withFilmLook("gold")(looked);
  expect(next.filters![1]).toEqual({ ...looked.filters![1], mode: "gold" });
});

test("art that is to be used as it is offers no edits", async () => {
  showPhoto({ licenceLocked: true });
  await expect.poll(() => document.body.textContent).toContain("The artist shared this to use as-is");
  expect(() => named("Auto")).toThrow();
});
