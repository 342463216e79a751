/*
 * Marks a single layer for export by keeping a list of marks on the document, each naming a layer
 * and its board. The checkbox reads that list, and a change commits a new document with the mark
 * added or removed.
 */
import { activeBoard, singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import type { Design, Layer } from "../../../design/records/index.ts";
import { CheckBox } from "../../../kit/index.ts";
import type { InspectorSection } from "../section.ts";

export const exportMarkSection: InspectorSection = {
  id: "export-mark",
  title: "Export",
  shows: ({ single }) => single !== undefined && single.kind !== "adjust",
  // Unlike sections that open when they hold something, this one declines even for a marked layer.
  opens: () => false,
  Body: ExportMark,
};

function ExportMark() {
  const editor = useEditor();
  const marked = useEditorState(
    (state) => state.doc.exportAssets?.some((mark) => mark.layerID === singleLayer(state)?.id) ?? false,
  );
  const change = (on: boolean) => {
    const state = editor.state.get();
    const layer = singleLayer(state);
    if (layer) editor.commit(withExportMark(state.doc, activeBoard(state).id, layer, on));
  };
  return (
    <>
      <CheckBox label="Mark for asset export" checked={marked} onChange={change} />
      <p className="vm3-hint">
        Marked layers appear under Assets in the Export window, trimmed to their own edges.
      </p>
    </>
  );
}

function withExportMark(doc: Design, boardID: string, layer: Layer, on: boolean): Design {
  // Any earlier mark of this layer is dropped first, so switching on twice leaves one entry, now
  // last and with a fresh name.
  const others = (doc.exportAssets ?? []).filter((mark) => mark.layerID !== layer.id);
  // Empty strings fall through as well as missing ones: an unnamed text of 50 characters gives its
  // first 30, and a layer with neither name nor text becomes “asset”.
  const name = layer.name || layer.text?.slice(0, 30) || "asset";
  return { ...doc, exportAssets: on ? [...others, { layerID: layer.id, boardID, name }] : others };
}
