import { errorText } from "../../../base/error-text.ts";
import { newID } from "../../../base/id.ts";
import { layerActions } from "../../../panels/layers/layer-actions.ts";
import { encodePicture } from "../../../store/encode-picture.ts";
import { pictures } from "../../../store/pictures.ts";
import type { Workspace } from "../../workspace.ts";
import { renderLayers } from "../pixels/render-layers.ts";
import { addUploads } from "../place/place-files.ts";
import { selectionOf } from "../selection.ts";
import {
  fullLayersText,
  isLayersText,
  markOfText,
  readLayersText,
  shortLayersText,
} from "./clipboard-text.ts";
import { clipOfSelection, type LayerClip, pasteLayers } from "./layer-clip.ts";
import { pasteText } from "./paste-text.ts";
import { type ClipboardContent, readClipboard, writeClipboard, writeInEvent } from "./system-clipboard.ts";

/** The last copy of this page, for all of its designs */
interface Copied {
  /** Also written beside it, so that what other programs copy later is told from it */
  readonly mark: string;
  readonly layers: LayerClip;
  /** The system's clipboard still holds what was there before. */
  writing: boolean;
}

let copied: Copied | null = null;

pictures.addHolder(function* () {
  if (copied) yield copied.layers;
});

/** Takes the selected layers. Within a copy event they are on the clipboard at once. */
export function copy(workspace: Workspace, event?: ClipboardEvent): boolean {
  const { editor } = workspace;
  const layers = clipOfSelection(editor);
  if (!layers) return false;
  const mine: Copied = { mark: newID(), layers, writing: !event };
  copied = mine;
  if (event) writeInEvent(event, mine.mark, shortLayersText(layers, mine.mark));
  const { doc, board, ids } = selectionOf(editor);
  const drawn = renderLayers(doc, board, ids, editor.images, "layers");
  const picture = drawn.then(({ canvas }) => encodePicture(canvas));
  const text = fullLayersText(layers, mine.mark);
  void writeClipboard(mine.mark, { text, picture }).then(() => {
    mine.writing = false;
  });
  return true;
}

export function cut(workspace: Workspace, event?: ClipboardEvent): boolean {
  if (!copy(workspace, event)) return false;
  layerActions(workspace.editor).remove();
  return true;
}

/** For commands: the paste key brings its event along. */
export const pasteFromSystem = async (workspace: Workspace): Promise<void> => {
  await paste(workspace, copied?.writing ? nothing : await readClipboard());
};

const nothing: ClipboardContent = { types: [], text: "", pictures: [], mark: "" };

/** True when there is something for the design in it. */
export const isPasteable = ({ text, pictures: files }: ClipboardContent): boolean =>
  copied !== null || files.length > 0 || text.trim() !== "";

/** Layers before pictures, pictures before text: a copied layer has all three. */
export async function paste(workspace: Workspace, content: ClipboardContent): Promise<void> {
  const { editor } = workspace;
  const { text, pictures: files } = content;
  const isOurs = copied && [content.mark, markOfText(text)].includes(copied.mark);
  if (copied && (isOurs || copied.writing || (!text && !files.length))) {
    pasteLayers(editor, copied.layers);
  } else if (isLayersText(text)) {
    try {
      pasteLayers(editor, await readLayersText(text));
    } catch (error) {
      editor.notify(errorText(error, "Those layers couldn't be pasted."));
    }
  } else if (files.length) await addUploads(workspace, files);
  else if (text.trim()) pasteText(editor, text);
}
