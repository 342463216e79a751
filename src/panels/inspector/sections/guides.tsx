import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import { OptionBox } from "../../../canvas/tools/bar-parts.tsx";
import { CheckBox } from "../../../kit/index.ts";
import type { InspectorSection } from "../section.ts";

export const guidesSection: InspectorSection = {
  id: "guides",
  title: "Guides",
  shows: ({ lead }) => !lead,
  opens: () => false,
  Body: Guides,
};

function Guides() {
  const editor = useEditor();
  const numbers = useEditorState((state) => state.doc.carousel.pageNumbers);
  const setNumbers = (pageNumbers: boolean) => {
    const { doc } = editor.state.get();
    editor.commit({ ...doc, carousel: { ...doc.carousel, pageNumbers } });
  };
  return (
    <div className="vm3-stack">
      <OptionBox option="safeArea" label="Safe area" />
      <OptionBox option="printGuides" label="Print guides (trim, spine, barcode)" />
      <OptionBox option="snap" label="Snap to edges and centres" />
      <CheckBox label="Page numbers (shown and exported)" checked={numbers} onChange={setNumbers} />
    </div>
  );
}
