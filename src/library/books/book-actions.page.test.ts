import { expect, test } from "vitest";
import { createEditor } from "../../canvas/editor/editor.ts";
import { newSession } from "../../canvas/editor/session.ts";
import { designFromArtboards } from "../../design/document.ts";
import { bookAction } from "./book-actions.ts";

test("a book that is laid in again without a connection keeps the cover that its layers show", async () => {
  const page = designFromArtboards([{ name: "Page", width: 500, height: 500, background: "#ffffff" }]);
  const known = { id: "b", title: "Salt", author: "A", cover: "picture:cover", release: "2027-03-01" };
  const initial = { ...page, books: { b: known } };
  const editor = createEditor({ initial, session: newSession(), notify: () => undefined });
  await bookAction(editor, { id: "b", title: "Salt and Ash", author: "A" }, "block-cover");
  expect(editor.history.doc.books).toEqual({ b: { ...known, title: "Salt and Ash" } });
});
