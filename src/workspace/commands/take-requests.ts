import { applyColour } from "../../canvas/editor/colours.ts";
import type { EditorRequests } from "../../canvas/editor/requests.ts";
import { choosingBook } from "../../library/books/shelves.ts";
import { placeElement } from "../../library/elements/place-element.ts";
import { hasService } from "../../service/api/request.ts";
import { hasDialog } from "../dialogs/open-dialog.tsx";
import type { Workspace } from "../workspace.ts";
import { deleteBoard } from "./artboards.ts";
import { livePaint } from "./fill/live-paint.ts";
import { paintBucket } from "./fill/paint-bucket.ts";
import { arrived } from "./late.ts";
import { convertTextToOutlines } from "./outlines.ts";
import { hideColour } from "./pixel-tools/hide-colour.ts";
import { removeStroke } from "./pixel-tools/remove-stroke.ts";
import { rasterizeSelected } from "./pixels/merge.ts";
import { maskFromSelection, pixelGradient } from "./pixels/pixel-commands.ts";
import { placeFiles } from "./place/place-files.ts";
import { placePictures } from "./place/place-picture.ts";
import { removeBackground } from "./remove-background.ts";
import { replacePicture } from "./replace-picture.ts";
import { editContents } from "./smart-object.ts";

/** Answers what the board and the panels ask for, from their first drawing on: they leave out what nobody answers. */
export function takeRequests(workspace: Workspace): void {
  Object.assign(workspace.editor.requests, answersOf(workspace));
}

const answersOf = (workspace: Workspace): EditorRequests => {
  const { editor, memory } = workspace;
  return {
    hasDialog,
    arrived: (name) => arrived(workspace, name),
    transformed: (lastTransform) => memory.patch({ lastTransform }),
    canvasFill: (tool, point, boardID, { alt }) => {
      const board = editor.history.doc.artboards.find(({ id }) => id === boardID);
      if (!board) return;
      const at = { x: point.x - board.x, y: point.y - board.y };
      const colour = editor.state.get().options[alt ? "stroke" : "fill"];
      if (tool === "bucket") void paintBucket(workspace, board, at, colour);
      else livePaint(editor, board, at, colour, alt);
    },
    pixelGradient: (_boardID, layerID, from, to, alt) =>
      void pixelGradient(workspace, layerID, from, to, alt),
    hideColour: (hiding) => hideColour(workspace, hiding),
    removeStroke: (stroke) => removeStroke(workspace, stroke),
    maskSelection: () => void maskFromSelection(editor),
    placeAsset: (asset, options) => void placePictures(workspace, [{ asset, options }]),
    dropElement: (id, point) => void placeElement(editor, id, { at: point }),
    dropFiles: (files, point) => void placeFiles(workspace, files, point),
    ...(hasService() && {
      chooseBook: () => {
        editor.patch({ sidePanel: "books" });
        choosingBook.set(true);
      },
    }),
    openDesign: (design, title) => workspace.callbacks().onOpenDesign(design, title),
    rasterize: () => void rasterizeSelected(workspace),
    editContents: (layerID) => editContents(editor, layerID),
    deleteArtboard: (id) => void deleteBoard(editor, id),
    outlineText: () => void convertTextToOutlines(workspace),
    removeBackground: (refine) => removeBackground(workspace, refine),
    replacePicture: (file) => void replacePicture(workspace, file),
    /** The eyedropper's colour becomes the one of new shapes, and the selection's. */
    pickColour: (colour, second) => {
      const slot = second ? "stroke" : "fill";
      editor.setOption(slot, colour);
      applyColour(editor, slot, colour);
      editor.notify(`${second ? "Background" : "Foreground"} colour ${colour}`);
    },
  };
};
