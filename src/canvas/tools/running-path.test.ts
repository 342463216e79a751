import { expect, test } from "vitest";
import { designFromArtboards } from "../../design/document.ts";
import type { Board } from "../board/types.ts";
import { createEditor } from "../editor/editor.ts";
import { newSession } from "../editor/session.ts";
import { finishPath } from "./running-path.ts";

test.each([
  [false, "#eaa6c4", { fill: "none", stroke: "#2a222d", strokeWidth: 1 }],
  [true, "none", { fill: "none", stroke: "#2a222d", strokeWidth: 1 }],
  [true, "#eaa6c4", { fill: "#eaa6c4", stroke: "none", strokeWidth: 0 }],
])("a path drawn without a stroke can be seen (closed: %s, fill: %s)", (closed, fill, expected) => {
  const page = { name: "Page", width: 1000, height: 800, background: "#ffffff" };
  const editor = createEditor({
    initial: designFromArtboards([page]),
    session: newSession(),
    notify: () => undefined,
  });
  editor.patch({ options: { ...editor.state.get().options, stroke: "none", strokeWidth: 0, fill } });
  const board = { editor, doc: () => editor.history.doc } as unknown as Board;
  const corners = [
    { x: 100, y: 100 },
    { x: 300, y: 100 },
    { x: 200, y: 300 },
  ];
  finishPath(board, corners, closed, "Path");
  expect(editor.history.doc.artboards[0].layers).toMatchObject([expected]);
});
