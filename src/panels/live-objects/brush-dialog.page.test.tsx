/*
 * Runs the brush dialog in a page twice on one circle, first cancelled and then applied. The
 * second round starts from what the first left, so leftovers of the cancelled one would show in
 * its results.
 */
import { expect, test } from "vitest";
import { OpenDialog, showInEditor } from "../../../tests/page/editor.tsx";
import { named } from "../../../tests/page/show.tsx";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";

test("a brush shows on the board at once, is one undo step, and leaves nothing behind when cancelled", async () => {
  const circle = createLayer("shape", { id: "circle", shape: "ellipse", x: 20, y: 20, w: 60, h: 60 });
  const page = { name: "Page", width: 900, height: 900, background: "#ffffff", layers: [circle] };
  const design = designFromArtboards([page]);
  const { editor } = showInEditor(<OpenDialog />, design);
  const { history } = editor;
  const shown = () => history.doc.artboards[0]!.layers.map(({ name, hidden }) => [name, hidden]);
  // The path stays first but hidden, and the brushed shape follows it.
  const brushed = [
    [circle.name, true],
    [`${circle.name || "Path"} brushed`, false],
  ];
  const open = async () => {
    editor.setSel({ boardID: design.artboards[0]!.id, ids: ["circle"], board: false });
    editor.openDialog("artbrush");
    await expect.poll(() => document.querySelector(".vm3-artbrush")).toBeTruthy();
    named("Leafy vine").click();
  };
  await open();
  // Polled with a long limit, since the board changes only after a pause and the brushing itself.
  await expect.poll(shown, { timeout: 10_000 }).toEqual(brushed);
  named("Cancel").click();
  await expect.poll(() => document.querySelector(".vm3-artbrush")).toBeNull();
  expect([history.doc, history.canUndo]).toEqual([design, false]);
  expect(editor.state.get().sel.ids).toEqual(["circle"]);

  await open();
  named("Apply brush").click();
  await expect.poll(() => editor.state.get().dialog, { timeout: 10_000 }).toBeNull();
  expect(shown()).toEqual(brushed);
  // Only the starting design lies in the past, so neither trial on the board has made a step of
  // its own.
  expect(history.store.past).toEqual([design]);
});
