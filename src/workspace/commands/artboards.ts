import type { Editor } from "../../canvas/editor/editor.ts";
import { arrangePages, layoutArtboardsInRows, layoutArtboardsStrip } from "../../design/artboard-layout.ts";
import { syncActiveArtboard } from "../../design/document.ts";
import {
  addArtboard,
  duplicateArtboard,
  fitArtboardToContent,
  removeArtboard,
} from "../../design/operations/artboards.ts";
import { findArtboard } from "../../design/operations/find.ts";
import { ownPages } from "../../design/own-pages.ts";
import { askForText, confirmAction } from "../../kit/index.ts";
import { selectBoard, selectionOf, selectLayers } from "./selection.ts";
import { flattenAll, smartObjectsOf } from "./smart-object.ts";
import { fitEverything } from "./view.ts";

/** As large as the active one */
export function addBeside(editor: Editor): string {
  const { doc, board } = selectionOf(editor);
  const added = addArtboard(doc, board, { width: board.width, height: board.height });
  editor.commit(added.doc);
  return added.id;
}

export function duplicateBoard(editor: Editor): void {
  const { doc, boardID } = selectionOf(editor);
  const copy = duplicateArtboard(doc, boardID);
  editor.commit(copy.doc);
  selectBoard(editor, copy.id);
}

/** Else the one that is worked on */
export async function deleteBoard(editor: Editor, id = selectionOf(editor).boardID): Promise<void> {
  const board = findArtboard(editor.history.doc, id);
  if (!board) return;
  const title = `Delete “${board.name}” and everything on it?`;
  const { length } = smartObjectsOf(editor.history.doc, id);
  const who = length > 1 ? `${length} smart objects show` : "A smart object shows";
  const text = `${who} this artboard. What can be seen of it there stays as a plain picture.`;
  if (!(await confirmAction({ title, action: "Delete", danger: true, ...(length > 0 && { text }) }))) return;
  const flat = await flattenAll(editor, smartObjectsOf(editor.history.doc, id));
  const doc = removeArtboard(flat(editor.history.doc), id);
  editor.commit(doc);
  selectLayers(editor, doc.activeArtboardID, []);
}

export function fitBoardToArt(editor: Editor): void {
  const { doc, boardID } = selectionOf(editor);
  editor.commit(fitArtboardToContent(doc, boardID));
}

export async function rearrangeBoards(editor: Editor): Promise<void> {
  const count = ownPages(editor.history.doc.artboards).length;
  const answer = await askForText({
    title: "How many artboards per row?",
    label: "Artboards per row",
    value: String(Math.min(5, count)),
    action: "Rearrange",
  });
  const columns = Math.round(Number(answer));
  if (!(columns > 0)) return;
  const { doc } = editor.history;
  const artboards = arrangePages(doc.artboards, (pages) => layoutArtboardsInRows(pages, columns));
  editor.commit(syncActiveArtboard({ ...doc, artboards }));
  fitEverything(editor);
}

export function joinAsCarousel(editor: Editor): void {
  const { doc } = editor.history;
  editor.commit(
    syncActiveArtboard({
      ...doc,
      artboards: arrangePages(doc.artboards, layoutArtboardsStrip),
      carousel: { ...doc.carousel, enabled: true, continuity: true, sharedBackground: false },
    }),
  );
  editor.notify("Artboards now touch — art can run across them, and each exports as its own slide.");
  fitEverything(editor);
}
