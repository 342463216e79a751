/*
 * Writes a finished code into the document as one commit, then selects it and tells the user. It
 * updates the code that was edited if that is still on its page, and otherwise inserts a new one
 * at the given box.
 */
import { newID } from "../../base/id.ts";
import type { Editor } from "../../canvas/editor/editor.ts";
import { findArtboard } from "../../design/operations/find.ts";
import { insertLayers } from "../../design/operations/layers.ts";
import { buildQrLayers, updateQrCode } from "../../design/qr/code-layers.ts";
import type { QrSpec } from "../../design/qr/spec.ts";
import type { CodePlace } from "./code-place.ts";

/** Lays the code into the newest design, or renews the one that was edited. */
export function placeQrCode(
  editor: Editor,
  { board: { id: boardID }, group, box }: CodePlace,
  spec: QrSpec,
): void {
  // Starts from the present document, not the one held in the place, so changes made since then
  // are kept. If the page has gone, nothing happens.
  let { doc } = editor.history;
  const board = findArtboard(doc, boardID);
  if (!board) return;
  let assetID: string | undefined;
  if (spec.logo) {
    const { src } = spec.logo;
    // A fresh ID each time, so a new logo never replaces the asset of another code.
    assetID = `qr-logo:${newID()}`;
    const metadata = { provider: "upload", assetID, name: "QR logo", assetType: "image" } as const;
    doc = { ...doc, assets: { ...doc.assets, [assetID]: { id: assetID, src, metadata } } };
  }
  const edited = group && board.layers.some(({ id }) => id === group.id);
  let selected = group?.id;
  if (edited) doc = updateQrCode(doc, boardID, group.id, spec, assetID);
  else {
    // The box is in document coordinates, layers in the page's: with the page at 1000, a box at
    // 1300 goes to 300.
    const made = buildQrLayers(spec, board, { x: box.x - board.x, y: box.y - board.y, size: box.w }, assetID);
    doc = insertLayers(doc, boardID, [made.group, ...made.parts]);
    selected = made.group.id;
  }
  editor.commit(doc);
  editor.setSel({ boardID, ids: [selected!], board: false });
  editor.notify(
    edited
      ? "QR code updated."
      : "QR code added — select it any time to edit. Test it with your phone before printing.",
  );
}
