import { expect, test } from "vitest";
import { designFromArtboards } from "../../../design/document.ts";
import type { PrintSpec } from "../../../design/records/index.ts";
import { createEditor } from "../../editor/editor.ts";
import { newSession } from "../../editor/session.ts";
import { applyCanvasCrop, cropToRatio, keepCropFrame } from "./crop-frame.ts";

test("a ratio keeps the centre and never grows the frame", () => {
  const frame = { boardID: "page", x: 0, y: 0, w: 1200, h: 800 };
  expect(cropToRatio(frame, 1)).toMatchObject({ x: 200, y: 0, w: 800, h: 800 });
  expect(cropToRatio(frame, 16 / 9)).toMatchObject({ x: 0, y: 63, w: 1200, h: 675 });
});

test("the frame begins as the whole page, which is no crop; a smaller one ends the print settings and says so, a larger one finds room", () => {
  const print = { dpi: 300 } as PrintSpec;
  const page = { name: "Page", width: 600, height: 400, background: "#fff" };
  const initial = designFromArtboards([{ ...page, print }, page]);
  const said: string[] = [];
  const editor = createEditor({ initial, session: newSession(), notify: (text) => said.push(text) });
  keepCropFrame(editor);
  const state = editor.state.get;

  editor.setTool("crop-canvas");
  expect(state().canvasCrop).toMatchObject({ x: 0, y: 0, w: 600, h: 400 });
  applyCanvasCrop(editor);
  expect([state().tool, state().canvasCrop, state().canUndo, said.length]).toEqual([
    "select",
    null,
    false,
    0,
  ]);

  editor.setTool("crop-canvas");
  editor.patch({ canvasCrop: { ...state().canvasCrop!, x: 100, w: 300 } });
  applyCanvasCrop(editor);
  expect(state().doc.artboards[0]).toMatchObject({ width: 300, height: 400 });
  expect(state().doc.artboards[0]?.print).toBeUndefined();
  expect([state().canvasCrop, said.length]).toEqual([null, 1]);

  editor.setTool("crop-canvas");
  editor.patch({ canvasCrop: { ...state().canvasCrop!, w: 900 } });
  applyCanvasCrop(editor);
  expect(state().doc.artboards.map(({ x, width }) => [x, width])).toEqual([
    [100, 900],
    [1320, 600],
  ]);
});
