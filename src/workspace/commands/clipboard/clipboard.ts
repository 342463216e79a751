import { errorText } from "../../../base/error-text.ts";
import { newID } from "../../../base/id.ts";
import { unlocked } from "../../../canvas/editor/unlocked.ts";
import { originsOf } from "../../../design/art-origins.ts";
import { withClipped } from "../../../design/clipping-sets.ts";
import { commonBounds, rotatedBounds } from "../../../design/geometry.ts";
import { findLayers, withDescendants } from "../../../design/operations/find.ts";
import { removeLayers } from "../../../design/operations/layers.ts";
import { layerBox } from "../../../render/artboard/layer-box.ts";
import { encodePicture } from "../../../store/encode-picture.ts";
import { pictures } from "../../../store/pictures.ts";
import type { Workspace } from "../../workspace.ts";
import { handsFree } from "../late.ts";
import { erasePixelSelection, selectionOnBoard } from "../pixels/pixel-commands.ts";
import { renderLayers } from "../pixels/render-layers.ts";
import { selectedPixels, wholePixelsOf } from "../pixels/selected-pixels.ts";
import { addUploads } from "../place/place-files.ts";
import { selectionOf, selectLayers } from "../selection.ts";
import { fullLayersText, lacksPictures, readLayersText, shortLayersText, wordsOf } from "./clipboard-text.ts";
import { clipOfSelection, type LayerClip, pasteLayers } from "./layer-clip.ts";
import { pasteText } from "./paste-text.ts";
import { clipOfPixels, type PixelClip, pastePixels } from "./pixel-clip.ts";
import {
  type ClipboardContent,
  readClipboard,
  readCopiedLayers,
  writeClipboard,
  writeInEvent,
} from "./system-clipboard.ts";

/** The last copy of this page, for all of its designs */
interface Copied {
  /** Also written beside it, so that what other programs copy later is told from it */
  readonly mark: string;
  /** The words that other programs get of it */
  readonly text: string;
  readonly layers?: LayerClip;
  readonly pixels?: Promise<PixelClip>;
  /** The system's clipboard still holds what was there before. */
  writing: boolean;
}

let copied: Copied | null = null;
let copiedPixels: PixelClip | null = null;

pictures.addHolder(function* () {
  if (copied?.layers) yield copied.layers;
  if (copiedPixels) yield copiedPixels;
});

/** Takes the selected pixels, else the selected layers. Within a copy event they are on the clipboard at once. */
export function copy(workspace: Workspace, event?: ClipboardEvent): boolean {
  return selectionOnBoard(workspace.editor)
    ? copyPixels(workspace, false, event)
    : copyLayers(workspace, event);
}

/** Pixels of a pixel selection are taken off their layer, layers out of the design. */
export function cut(workspace: Workspace, event?: ClipboardEvent): boolean {
  const { editor } = workspace;
  if (selectionOnBoard(editor)) {
    copyPixels(workspace, false, event);
    // They are drawn from the design as it was.
    const { layers } = selectionOf(editor);
    if (layers.length) void erasePixelSelection(workspace, layers);
    return true;
  }
  if (!copyLayers(workspace, event)) return false;
  const { doc, board, ids } = selectionOf(editor);
  const free = unlocked(editor, withClipped(board.layers, ids), "delete it");
  if (free.length) {
    editor.commit(removeLayers(doc, board.id, free));
    selectLayers(
      editor,
      board.id,
      ids.filter((id) => !free.includes(id)),
    );
  }
  return true;
}

function copyLayers({ editor }: Workspace, event?: ClipboardEvent): boolean {
  const layers = clipOfSelection(editor);
  if (!layers) return false;
  const mark = newID();
  const { doc, board, ids } = selectionOf(editor);
  const text = wordsOf(layers, doc);
  if (event) writeInEvent(event, mark, text, shortLayersText(layers));
  const drawn = renderLayers(doc, board, withClipped(board.layers, ids), editor.images, "layers", 1);
  const picture = drawn.then(({ canvas }) => encodePicture(canvas));
  remember({ mark, text, layers, writing: !event }, { picture, text, layers: fullLayersText(layers) });
  return true;
}

/** What the selected layers show inside the pixel selection, or with `merged` all layers. */
export function copyPixels({ editor }: Workspace, merged: boolean, event?: ClipboardEvent): boolean {
  const selection = selectionOnBoard(editor);
  const { doc, board, ids } = selectionOf(editor);
  if (!selection) return false;
  if (!merged && !ids.length) {
    event?.preventDefault();
    editor.notify("Pick the layer to copy from.");
    return true;
  }
  const mark = newID();
  if (event) writeInEvent(event, mark);
  const sources = merged ? board.layers.map(({ id }) => id) : ids;
  const layers = findLayers(board.layers, withDescendants(board.layers, sources));
  const origins = originsOf(doc, layers);
  const area = wholePixelsOf(selection, board);
  const licenceLocked = layers.some(
    (layer) => layer.licenceLocked && commonBounds(rotatedBounds(layerBox(layer, board)), area),
  );
  const pixels = selectedPixels(doc, board, sources, editor.images, selection, { scale: 1 }).then((drawn) =>
    clipOfPixels(drawn, origins, licenceLocked),
  );
  const picture = pixels.then(({ src }) => pictures.blob(src));
  remember({ mark, text: "", pixels, writing: !event }, { picture });
  pixels.then(
    (clip) => {
      copiedPixels = clip;
      editor.notify(merged ? "Copied merged" : "Copied");
    },
    (error) => editor.notify(errorText(error, "Those pixels couldn't be copied.")),
  );
  return true;
}

function remember(mine: Copied, content: Parameters<typeof writeClipboard>[1]): void {
  copied = mine;
  copiedPixels = null;
  void writeClipboard(mine.mark, content).then(() => {
    mine.writing = false;
  });
}

/** For commands: the paste key brings its event along. */
export const pasteFromSystem = async (workspace: Workspace): Promise<void> => {
  await paste(workspace, copied?.writing ? nothing : await readClipboard());
};

const nothing: ClipboardContent = { types: [], text: "", pictures: [], mark: "", layers: "" };

/** True when there is something for the design in it. */
export const isPasteable = ({ text, pictures: files }: ClipboardContent): boolean =>
  copied !== null || files.length > 0 || text.trim() !== "";

/** Our own copy while it is the newest, then layers before pictures and pictures before text: a copied layer has all three. */
export async function paste(workspace: Workspace, content: ClipboardContent): Promise<void> {
  const { editor } = workspace;
  const { text, pictures: files } = content;
  const ours = copied && (await isOurs(copied, content)) ? copied : null;
  const foreign = ours ? "" : content.layers || (await readCopiedLayers());
  if (ours) {
    const { layers } = ours;
    const pixels = layers ? null : await ours.pixels!;
    if (!(await handsFree(workspace))) return;
    if (layers) pasteLayers(editor, layers);
    else pastePixels(editor, pixels!);
  } else if (foreign) {
    try {
      const layers = await readLayersText(foreign);
      if (!(await handsFree(workspace))) return;
      pasteLayers(editor, layers);
      if (lacksPictures(layers))
        editor.notify(
          "Their pictures were too large for the clipboard. Place the saved design to get them too.",
        );
    } catch (error) {
      editor.notify(errorText(error, "Those layers couldn't be pasted."));
    }
  } else if (files.length) await addUploads(workspace, files);
  else if (text.trim()) await pasteText(editor, text);
}

/** Does the system's clipboard still hold what that copy wrote? */
async function isOurs({ mark, text, writing }: Copied, content: ClipboardContent): Promise<boolean> {
  const { types } = content;
  // An empty clipboard is one that the system didn't let us write or read.
  if (writing || content.mark === mark || !types.length) return true;
  if (content.mark || content.text.replaceAll("\r\n", "\n") !== text) return false;
  // A paste event doesn't tell the mark that lies beside a picture.
  const system = await readClipboard();
  return system.mark === mark || (text !== "" && !system.types.length);
}
