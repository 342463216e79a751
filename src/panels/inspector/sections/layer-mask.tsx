import { singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditorState } from "../../../canvas/editor/use-editor.ts";
import { MaskTools } from "../../mask/mask-tools.tsx";
import type { InspectorSection } from "../section.ts";
import { ToolChips } from "./tool-chips.tsx";

export const layerMaskSection: InspectorSection = {
  id: "layer-mask",
  title: "Layer mask",
  shows: ({ single, asIs }) =>
    single !== undefined && single.kind !== "adjust" && (single.kind !== "image" || !!single.paint) && !asIs,
  opens: ({ single }) => single?.mask !== undefined,
  Body: Mask,
};

const tools = [
  { id: "mask-erase", icon: "eraser", label: "Erase" },
  { id: "mask-restore", icon: "restore", label: "Restore" },
  { id: "lasso", icon: "lasso", label: "Lasso" },
] as const;

function Mask() {
  const group = useEditorState((state) => singleLayer(state)?.kind === "group");
  return (
    <>
      <ToolChips tools={tools} />
      <MaskTools />
      <p className="vm3-hint">
        {`Hide parts of this ${group ? "group" : "layer"} without deleting anything: paint with Erase (E), bring it back with Restore, draw round areas with the Lasso, or fade it out. Masks stay editable.`}
      </p>
    </>
  );
}
