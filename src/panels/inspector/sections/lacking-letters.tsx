import { useEffect, useMemo, useState } from "react";
import { selectedLayers } from "../../../canvas/editor/selectors.ts";
import { useEditorState } from "../../../canvas/editor/use-editor.ts";
import type { Design, Layer } from "../../../design/records/index.ts";
import { boundText } from "../../../design/text/bound-text.ts";
import { layerRuns } from "../../../design/text/runs.ts";
import { lettersOf } from "../../../design/text/words.ts";
import { applyTextTransform } from "../../../render/text/content.ts";
import { lettersLackingIn } from "../../../render/text/outline/load-font.ts";
import { isText } from "../section.ts";

const mostNamed = 8;

/** Says under the font's field which letters of the selected text another font has to draw. */
export function LackingLetters() {
  const layer = useEditorState((state) => selectedLayers(state).find(isText));
  const books = useEditorState((state) => state.doc.books);
  const letters = useMemo(() => (layer ? unusualLetters(layer, books) : ""), [layer, books]);
  const { fontFamily = "Inter", fontWeight = 400, fontStyle } = layer ?? {};
  const [lacking, setLacking] = useState<readonly string[]>([]);
  useEffect(() => {
    let left = false;
    const look = letters
      ? lettersLackingIn(fontFamily, fontWeight, fontStyle === "italic", letters)
      : Promise.resolve([]);
    void look.then((found) => left || setLacking(found));
    return () => {
      left = true;
    };
  }, [letters, fontFamily, fontWeight, fontStyle]);
  if (!lacking.length) return null;
  const named = lacking.slice(0, mostNamed).join(" ") + (lacking.length > mostNamed ? " …" : "");
  return (
    <p className="vm3-hint" role="status">
      {`${fontFamily} has no ${named} — another font draws ${lacking.length > 1 ? "them" : "it"}.`}
    </p>
  );
}

/** Each letter once that is set in the layer's own font, but for those that every font has */
function unusualLetters(layer: Layer, books: Design["books"]): string {
  const runs = layer.bind ? [{ text: boundText(layer, books ? { books } : {}) }] : layerRuns(layer);
  const own = runs.flatMap((run) => ("fontFamily" in run && run.fontFamily ? [] : run.text)).join("");
  return [...new Set(lettersOf(applyTextTransform(layer, own)))].join("").replace(/[\0-~](?!\p{M})/gu, "");
}
