import { useEditorState } from "../../editor/use-editor.ts";
import { BarTitle, BrushSize } from "../bar-parts.tsx";

const kinds = {
  linear: ["gradient", "Linear mask"],
  radial: ["ellipse", "Radial mask"],
  brush: ["brush", "Brush mask"],
} as const;

export function LocalBar() {
  const kind = useEditorState((state) => state.localKind);
  const [icon, label] = kinds[kind];
  return (
    <>
      <BarTitle icon={icon}>{label}</BarTitle>
      {kind === "brush" && <BrushSize />}
    </>
  );
}
