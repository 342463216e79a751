import { expect, test } from "vitest";
import { paintedCanvas } from "../../../../tests/page/painted-canvas.ts";
import { designFromArtboards } from "../../../design/document.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import type { LayerPatch } from "../../../design/records/index.ts";
import { pictures } from "../../../store/pictures.ts";
import { createBoard } from "../../board/board.ts";
import type { Gesture, Press } from "../../board/types.ts";
import { createEditor } from "../../editor/editor.ts";
import { newSession } from "../../editor/session.ts";
import { openUnderPointer } from "../select/select.ts";
import { cropDrag } from "./crop.ts";

const size = { width: 200, height: 200, background: "#ffffff" };

function openPicture(fields: LayerPatch) {
  const layer = createLayer("image", { id: "it", x: 0, y: 0, w: 50, h: 50, ...fields });
  const design = designFromArtboards([
    { ...size, name: "Page", layers: [layer] },
    { ...size, name: "Wide", width: 400, layers: [] },
  ]);
  const [page, wide] = design.artboards;
  const shown = {
    ...page!,
    layers: page!.layers.map((it) => (it.smart ? { ...it, smart: { boardID: wide!.id } } : it)),
  };
  const initial = { ...design, artboards: [shown, wide!] };
  const editor = createEditor({ initial, session: newSession(), notify: () => undefined });
  const board = createBoard(editor, []);
  const at = (x: number, y: number) =>
    ({ point: { x: page!.x + x, y: page!.y + y }, grabbed: () => null }) as unknown as Press;
  openUnderPointer(board, at(50, 50));
  const { cropID } = editor.state.get();
  const gesture = cropDrag(board, at(50, 50)) as Gesture | undefined;
  gesture?.move?.(at(75, 50));
  gesture?.release?.(at(75, 50));
  return { cropID, crop: editor.history.doc.artboards[0]!.layers[0]!.crop };
}

test("a double-click lets pictures and smart objects be moved in their frames, not pixels to be painted on", () => {
  const src = pictures.addCanvas(paintedCanvas(200, 100, "#000000"));
  expect(openPicture({ src })).toMatchObject({ cropID: "it", crop: { x: 25 } });
  expect(openPicture({ smart: { boardID: "" } })).toMatchObject({ cropID: "it", crop: { x: 25 } });
  expect(openPicture({ src, paint: true })).toEqual({ cropID: null, crop: undefined });
});
