import { clamp } from "../../../base/maths.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import { groundUnder, inkOn } from "../../../canvas/editor/ink.ts";
import { newWords } from "../../../canvas/text-editor/new-words.ts";
import { layerRectPx } from "../../../design/geometry.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { insertLayers, updateLayers } from "../../../design/operations/layers.ts";
import { reflowTextLayer } from "../../../design/operations/text-reflow.ts";
import { foreignText } from "../../../design/text/foreign-text.ts";
import { layerRuns, packRuns, runStyleOf } from "../../../design/text/runs.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { selectionOf, selectLayers } from "../selection.ts";

/** Longest side of the drawing that tells what the words will lie on */
const glance = 160;
const mostLetters = 100_000;

/** Fills the selected text layer when nothing was written in it yet, else makes a new one. */
export async function pasteText(editor: Editor, pasted: string): Promise<void> {
  const lines = foreignText(pasted);
  // Never half of a letter that takes two places
  const text = lines.slice(0, mostLetters).replace(/[\uD800-\uDBFF]$/, "");
  const { doc, board, layers } = selectionOf(editor);
  const [layer] = layers;
  const waiting = !layer?.text?.trim() || layer.text === newWords;
  // What a book's words hide would never be seen.
  if (layers.length === 1 && layer?.kind === "text" && !layer.locked && !layer.bind && waiting) {
    const style = runStyleOf(layerRuns(layer)[0] ?? { text: "" });
    const words = { runs: undefined, ...packRuns([{ ...style, text }]) };
    editor.commit(updateLayers(doc, board.id, [layer.id], words));
  } else {
    const place = { x: 10, y: 40, w: 80, h: 10 };
    const scale = Math.min(1, glance / Math.max(board.width, board.height));
    const picture = await renderArtboard(doc, board, editor.images, { scale });
    const made = createLayer("text", {
      name: "Pasted text",
      ...place,
      text,
      fontFamily: "Inter",
      fontSize: Math.round(board.width / 24),
      color: inkOn(groundUnder(board, picture, layerRectPx(board, place)), "none"),
      textSizing: "fixed",
    });
    const set = reflowTextLayer(made, board, doc);
    // A long one begins near the top of the page instead of its middle.
    const layer = { ...set, y: clamp(95 - set.h, 5, set.y) };
    editor.commit(insertLayers(editor.history.doc, board.id, [layer]));
    selectLayers(editor, board.id, [made.id]);
    const { x, y, w, h } = layerRectPx(board, layer);
    editor.bringIntoSight({ x, y, w, h: Math.min(h, board.y + board.height - y) });
  }
  if (lines.length > mostLetters) {
    editor.notify("That text was long: its first 100,000 characters were pasted.");
  }
}
