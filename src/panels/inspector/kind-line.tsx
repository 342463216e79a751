import { useEditorState } from "../../canvas/editor/use-editor.ts";
import type { LayerKind } from "../../design/records/index.ts";
import { type Inspected, inspected } from "./section.ts";

/** Says in one line what is selected. */
export function KindLine() {
  const [glyph, label] = useEditorState((state) => kindOf(inspected(state)));
  return (
    <p className="vm3-kind-line">
      <i aria-hidden="true">{glyph}</i>
      {label}
    </p>
  );
}

const kinds: Readonly<Record<LayerKind, readonly [glyph: string, label: string]>> = {
  text: ["T", "Type layer"],
  image: ["▣", "Picture"],
  shape: ["◆", "Shape layer"],
  vector: ["✎", "Path"],
  group: ["▤", "Group"],
  adjust: ["◐", "Adjustment layer"],
  brush: ["✎", "Brush stroke"],
};

export function kindOf({ layers, lead }: Pick<Inspected, "layers" | "lead">): readonly [string, string] {
  if (!lead) return ["▭", "Artboard"];
  if (layers.length > 1) return ["⧉", `${layers.length} layers`];
  if (lead.paint) return ["▦", "Pixel layer"];
  return kinds[lead.kind] ?? ["▢", "Layer"];
}
