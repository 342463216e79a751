/*
 * Draws the selected art for the warp dialog and applies the chosen warp to the layers. Selection
 * and bounds are kept from the first render, and the drawing is only a preview: applying passes
 * the layer ids, the box and the spec to warpLayers, not the drawn pixels. An empty or too small
 * selection, or a failed drawing, closes the dialog.
 */
import { useEffect, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { withClipped } from "../../design/clipping-sets.ts";
import { withDescendants } from "../../design/operations/find.ts";
import { layersBounds } from "../../design/operations/transform.ts";
import type { DialogProps } from "../../panels/dialogs.ts";
import { useClosing } from "../../panels/large-tool/use-closing.ts";
import { WarpDialog, type WarpMode } from "../../panels/warp/warp-dialog.tsx";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { selectionOf } from "../commands/selection.ts";
import { warpLayers } from "../commands/warp/warp-layers.ts";
import { useWorkspace } from "../workspace.ts";

/** Pixels on the long side of the art in the preview */
const longest = 900;

/** Warps what is selected when it opens; `detail` is the mode that it begins with. */
export function Warp({ detail, onClose }: DialogProps) {
  const workspace = useWorkspace();
  const { editor } = workspace;
  const { close, signal } = useClosing(onClose);
  const [{ doc, board, ids, layers }] = useState(() => selectionOf(editor));
  const [box] = useState(() => layersBounds(board, ids));
  const [art, setArt] = useState<HTMLCanvasElement | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the art as it is when the tool opens
  useEffect(() => {
    // Covers a missing box and one under a unit in either direction, so the division below can't
    // meet zero.
    if (!box || box.w < 1 || box.h < 1) return onClose();
    // Large art shrinks to 900 pixels and small art grows at most twofold. A box of 3000 × 1500
    // gets 0.3 and becomes 900 × 450; one of 200 × 100 would get 4.5, is held at 2 and becomes 400
    // × 200.
    const scale = Math.min(2, longest / Math.max(box.w, box.h));
    // In scaled pixels from the board's corner. At scale 0.3 a height of 1 rounds to 0, so the
    // lower limit of 1 keeps the canvas from being empty.
    const part = {
      x: Math.round((box.x - board.x) * scale),
      y: Math.round((box.y - board.y) * scale),
      w: Math.max(1, Math.round(box.w * scale)),
      h: Math.max(1, Math.round(box.h * scale)),
    };
    // Clipped layers are added first, then descendants, so that those of the clipped layers are
    // drawn as well.
    const only = withDescendants(board.layers, withClipped(board.layers, ids));
    renderArtboard(doc, board, editor.images, { scale, part, beyond: true, only, transparent: true }).then(
      setArt,
      (error) => {
        editor.notify(errorText(error, "That art couldn't be drawn."));
        onClose();
      },
    );
  }, []);
  return (
    <WarpDialog
      name={layers.length === 1 ? layers[0].name || "1 layer" : `${layers.length} layers`}
      page={board.transparent ? "#ffffff" : board.background || "#ffffff"}
      firstMode={(detail as WarpMode | undefined) ?? "style"}
      art={art}
      onClose={close}
      onApply={(spec) => warpLayers(workspace, board.id, ids, box!, spec, { signal })}
    />
  );
}
