/*
 * Runs bookAction against a real editor with the network cut off, held back or answering with
 * drawn pictures. Each test then reads the document in the editor's history, since that is where
 * books, links and cover assets end up.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { createEditor } from "../../canvas/editor/editor.ts";
import { newSession } from "../../canvas/editor/session.ts";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { bookAction } from "./book-actions.ts";

test("a book that is laid in again without a connection keeps the cover that its layers show", async () => {
  const page = designFromArtboards([{ name: "Page", width: 500, height: 500, background: "#ffffff" }]);
  // The release day is only in the design's own record, not in the shelf book passed below, so the
  // result also shows that laying a book in again carries it over.
  const known = { id: "b", title: "Salt", author: "A", cover: "picture:cover", release: "2027-03-01" };
  const initial = { ...page, books: { b: known } };
  const editor = createEditor({ initial, session: newSession(), notify: () => undefined });
  await bookAction(editor, { id: "b", title: "Salt and Ash", author: "A" }, "block-cover");
  expect(editor.history.doc.books).toEqual({ b: { ...known, title: "Salt and Ash" } });
});

test("a book is linked to what was selected when it was chosen, however long its cover takes", async () => {
  const answers: (() => void)[] = [];
  // Each request hangs until the test calls its entry in answers, which then makes it fail. That
  // leaves time to change the selection while the cover is still awaited.
  vi.stubGlobal("fetch", () => new Promise((_, reject) => answers.push(() => reject(new Error("gone")))));
  onTestFinished(() => void vi.unstubAllGlobals());
  const text = (id: string) => createLayer("text", { id, text: id, bind: { bookID: "old", field: "title" } });
  const page = { name: "Page", width: 500, height: 500, background: "#ffffff" };
  const initial = designFromArtboards([{ ...page, layers: [text("one"), text("two")] }]);
  const editor = createEditor({ initial, session: newSession(), notify: () => undefined });
  const [{ id: boardID }] = initial.artboards;
  editor.setSel({ boardID, ids: ["one"], board: false });
  const linking = bookAction(editor, { id: "salt", title: "Salt", author: "A" }, "bind");
  // bookAction has already read the selection by now, as it does so before its first await, so
  // this change must not reach the link.
  editor.setSel({ boardID, ids: ["two"], board: false });
  answers[0]();
  await linking;
  expect(editor.history.doc.artboards[0].layers.map(({ bind }) => bind?.bookID)).toEqual(["salt", "old"]);
});

test("the new cover of a book leaves the old one on the page as it was", async () => {
  onTestFinished(() => void vi.unstubAllGlobals());
  const initial = designFromArtboards([{ name: "Page", width: 500, height: 500, background: "#ffffff" }]);
  const editor = createEditor({ initial, session: newSession(), notify: () => undefined });
  // The second cover differs from the first, and the third repeats the second.
  for (const width of [20, 30, 30]) {
    const canvas = new OffscreenCanvas(width, 30);
    canvas.getContext("2d")!.fillRect(0, 0, width, 30);
    const cover = await canvas.convertToBlob();
    vi.stubGlobal("fetch", async () => new Response(cover));
    await bookAction(editor, { id: "salt", title: "Salt", author: "A" }, "cover");
  }
  const { artboards, assets } = editor.history.doc;
  const shown = artboards[0].layers.map(({ assetID }) => assets[assetID!].src);
  // Three layers but two pictures: the first layer still shows the cover 20 pixels wide, the later
  // two share the other.
  expect(shown).toHaveLength(3);
  expect(new Set(shown).size).toBe(2);
});
