import { useEditorState } from "../../editor/use-editor.ts";
import { BarTitle } from "../bar-parts.tsx";

const kinds = {
  linear: ["gradient", "Linear mask"],
  radial: ["ellipse", "Radial mask"],
  brush: ["brush", "Brush mask"],
} as const;

export function LocalBar() {
  const [icon, label] = useEditorState((state) => kinds[state.localKind]);
  return <BarTitle icon={icon}>{label}</BarTitle>;
}
