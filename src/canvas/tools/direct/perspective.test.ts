import { expect, test } from "vitest";
import { designFromArtboards } from "../../../design/document.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { layerPointMapping } from "../../../design/layer-space.ts";
import type { Layer } from "../../../design/records/index.ts";
import type { Board, Gesture, Press } from "../../board/types.ts";
import { createEditor } from "../../editor/editor.ts";
import { newSession } from "../../editor/session.ts";
import { perspectiveCorner } from "./perspective.tsx";

test.each<[string, Partial<Layer>]>([
  ["straight", {}],
  ["turned and mirrored", { rotation: 30, flipX: true }],
])("a corner of a %s picture goes where the pointer is, and the box with it", (_how, fields) => {
  const picture = createLayer("image", { x: 20, y: 30, w: 40, h: 30, ...fields });
  const page = { name: "Page", width: 1000, height: 800, background: "#ffffff", layers: [picture] };
  const editor = createEditor({
    initial: designFromArtboards([page]),
    session: newSession(),
    notify: () => undefined,
  });
  const layer = () => editor.history.doc.artboards[0].layers[0];
  const corners = () => {
    const { toWorld } = layerPointMapping(editor.history.doc.artboards[0], layer());
    return (layer().quad ?? [0, 1, 2, 3].map((at) => ({ x: at % 3 ? 100 : 0, y: at > 1 ? 100 : 0 }))).map(
      toWorld,
    );
  };
  const before = corners();
  const board = {
    editor,
    editable: layer,
    activeBoard: () => editor.history.doc.artboards[0],
    doc: () => editor.history.doc,
  } as unknown as Board;
  const point = { x: before[1].x + 180, y: before[1].y - 90 };
  const gesture = perspectiveCorner(board, { grabbed: () => "1" } as unknown as Press) as Gesture;
  gesture.move!({ point } as Press);
  gesture.release!({ point } as Press);
  const expected = before.with(1, point);
  corners().forEach(({ x, y }, at) => {
    expect(Math.hypot(x - expected[at].x, y - expected[at].y)).toBeLessThan(1);
  });
  const reach = layer().quad!.flatMap(({ x, y }) => [x, y]);
  expect([Math.min(...reach), Math.max(...reach)]).toEqual([0, 100]);
});
