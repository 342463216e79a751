/*
 * Prepares a picture for the mask dialog and applies what comes back. The layer, document and
 * board are kept from the first render, the picture is drawn once with and once without its mask,
 * and edgeSource joins the two into what the dialog works on. Until then the source is null.
 */
import { useEffect, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { layerDisplayName } from "../../design/design-summary.ts";
import type { DialogProps } from "../../panels/dialogs.ts";
import { useClosing } from "../../panels/large-tool/use-closing.ts";
import { SelectMaskDialog } from "../../panels/select-mask/select-mask-dialog.tsx";
import { type EdgeSource, edgeSource, longestMask } from "../../photo/cut-out/refine-mask.ts";
import { framedPicture } from "../commands/pixel-tools/picture-pixels.ts";
import { applyRefinedEdge } from "../commands/pixel-tools/refine-edge.ts";
import { selectionOf, single } from "../commands/selection.ts";
import { useWorkspace } from "../workspace.ts";

/** Refines the mask of the picture that is selected when it opens. */
export function SelectMask({ onClose }: DialogProps) {
  const workspace = useWorkspace();
  const { editor } = workspace;
  // The dialog leaves through `close`, and `signal` goes along with the work of applying; the
  // effect's early exits call onClose directly.
  const { close, signal } = useClosing(onClose);
  const [layer] = useState(() => single(workspace));
  const [{ doc, board }] = useState(() => selectionOf(editor));
  const [source, setSource] = useState<EdgeSource | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the picture as it is when the tool opens
  useEffect(() => {
    // Without a single fitting layer there is nothing to refine, so the dialog goes at once.
    if (!layer) return onClose();
    // A copy with its mask unset, which shows the colours that the mask hides; the layer itself
    // stays as it is.
    const bare = patchRecord(layer, { mask: undefined });
    // Both drawings share the longestMask limit. Their order matters, as the result is taken apart
    // as colour first, masked second. One failure is enough to notify and close.
    Promise.all(
      [bare, layer].map((each) => framedPicture(doc, board, each, editor.images, longestMask)),
    ).then(
      ([colour, masked]) => setSource(edgeSource(colour, masked)),
      (error) => {
        editor.notify(errorText(error, "That picture couldn't be read."));
        onClose();
      },
    );
  }, []);
  return (
    <SelectMaskDialog
      name={layer ? layer.name || layerDisplayName(layer, doc.assets) : ""}
      page={board.transparent ? "#ffffff" : board.background || "#ffffff"}
      source={source}
      onClose={close}
      onApply={(work) => applyRefinedEdge(workspace, board.id, layer!.id, source!, work, signal)}
    />
  );
}
