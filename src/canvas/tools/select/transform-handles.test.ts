import { expect, test } from "vitest";
import { createStore } from "../../../base/store.ts";
import { designFromArtboards } from "../../../design/document.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import type { Layer } from "../../../design/records/index.ts";
import type { Board, Gesture, Press } from "../../board/types.ts";
import { createEditor } from "../../editor/editor.ts";
import type { TransformReport } from "../../editor/requests.ts";
import { newSession } from "../../editor/session.ts";
import { transformHandle } from "./transform-handles.ts";

test.each([0, 45])("what is repeated later is how much a layer turned by %s° has grown", (rotation) => {
  const layer = createLayer("shape", { x: 40, y: 40, w: 20, h: 20, rotation });
  const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers: [layer] };
  const editor = createEditor({
    initial: designFromArtboards([page]),
    session: newSession(),
    notify: () => undefined,
  });
  const reports: TransformReport[] = [];
  editor.requests.transformed = (report) => reports.push(report);
  const now = () => editor.history.doc.artboards[0];
  const board = {
    editor,
    state: createStore({}),
    activeBoard: now,
    selected: (): readonly Layer[] => now().layers,
  } as unknown as Board;
  const drag = (x: number, y: number) => {
    const at = (point: { x: number; y: number }) => ({ point, grabbed: () => "se" }) as unknown as Press;
    const gesture = transformHandle(board, at({ x: 0, y: 0 })) as Gesture;
    gesture.move!(at({ x, y }));
    gesture.release!(at({ x, y }));
  };
  drag(0, 0);
  expect(reports).toEqual([]);
  const before = now().layers[0].w;
  drag(60, 60);
  const grown = now().layers[0].w / before;
  expect(grown).toBeGreaterThan(1.1);
  expect(reports).toEqual([
    { kind: "scale", sx: expect.closeTo(grown), sy: expect.closeTo(grown), copy: false },
  ]);
});
