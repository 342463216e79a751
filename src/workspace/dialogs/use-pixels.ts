import { useEffect, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { layerDisplayName } from "../../design/design-summary.ts";
import type { Pixels } from "../../render/paint/picture-versions.ts";
import { picturePixels } from "../commands/pixel-tools/picture-pixels.ts";
import { selectionOf, single } from "../commands/selection.ts";
import { useWorkspace } from "../workspace.ts";

/** The pixels of the picture that is selected when a tool opens; null until they are there. */
export function usePixels(onClose: () => void) {
  const workspace = useWorkspace();
  const { editor } = workspace;
  const [layer] = useState(() => single(workspace));
  const [{ doc, board }] = useState(() => selectionOf(editor));
  const [picture, setPicture] = useState<Pixels | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the picture as it is when the tool opens
  useEffect(() => {
    if (!layer) return onClose();
    picturePixels(doc, board, layer, editor.images)
      .then((pixels) => setPicture(pixels.picture))
      .catch((error) => {
        editor.notify(errorText(error, "That picture couldn't be read."));
        onClose();
      });
  }, []);
  return {
    layer,
    place: { boardID: board.id, layerID: layer?.id ?? "" },
    name: layer ? layer.name || layerDisplayName(layer, doc.assets) : "",
    /** What see-through parts stand on */
    page: board.transparent ? "#ffffff" : board.background || "#ffffff",
    picture,
  };
}
