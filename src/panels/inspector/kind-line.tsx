import { useEditorState } from "../../canvas/editor/use-editor.ts";
import type { LayerKind } from "../../design/records/index.ts";
import { Icon, type IconName } from "../../kit/index.ts";
import { type Inspected, inspected } from "./section.ts";

/** Says in one line what is selected. */
export function KindLine() {
  const [icon, label] = useEditorState((state) => kindOf(inspected(state)));
  return (
    <p className="vm3-kind-line">
      <Icon name={icon} size={15} />
      {label}
    </p>
  );
}

type Kind = readonly [icon: IconName, label: string];

const kinds: Readonly<Record<LayerKind, Kind>> = {
  text: ["text", "Type layer"],
  image: ["image", "Picture"],
  shape: ["shape", "Shape layer"],
  vector: ["pen", "Path"],
  group: ["group", "Group"],
  adjust: ["adjust", "Adjustment layer"],
  brush: ["brush", "Brush stroke"],
};

export function kindOf({ layers, lead }: Pick<Inspected, "layers" | "lead">): Kind {
  if (!lead) return ["artboard", "Artboard"];
  if (layers.length > 1) return ["layers", `${layers.length} layers`];
  if (lead.paint) return ["image", "Pixel layer"];
  return kinds[lead.kind] ?? ["shape", "Layer"];
}
