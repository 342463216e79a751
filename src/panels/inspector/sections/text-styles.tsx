import { newID } from "../../../base/id.ts";
import { activeBoard, selectedLayers } from "../../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import { updateLayers } from "../../../design/operations/layers.ts";
import type { Design, Layer, LayerPatch, TextStyle } from "../../../design/records/index.ts";
import { askForText, Button } from "../../../kit/index.ts";
import { isText } from "../section.ts";
import { useLayers } from "../use-layers.ts";

const none: readonly TextStyle[] = [];

/** The design's styles of type: take one, keep one, or renew it wherever it is used. */
export function TextStyles() {
  const editor = useEditor();
  const styles = useEditorState((state) => state.doc.textStyles ?? none);
  const { values, set } = useLayers(isText, { styleID: undefined });
  const current = styles.find(({ id }) => id === values.styleID);

  const save = async () => {
    const lead = selectedLayers(editor.state.get())[0];
    if (!lead) return;
    const usual = (lead.fontSize ?? 48) > 60 ? "Heading" : "Body";
    const name = await askForText({
      title: "Name this text style",
      label: "Name",
      value: usual,
      action: "Save",
    });
    if (!name?.trim()) return;
    const state = editor.state.get();
    editor.commit(withNewStyle(state.doc, activeBoard(state).id, lead.id, name.trim()));
  };
  const renew = () => {
    const { doc } = editor.state.get();
    const lead = selectedLayers(editor.state.get())[0];
    if (!lead || !current) return;
    editor.commit(withStyleOf(doc, lead, current));
    editor.notify(`Updated every “${current.name}” in this design`);
  };
  return (
    <div className="vm3-text-styles">
      <span className="vm3-label">Text styles</span>
      <div>
        {styles.map((style) => (
          <Button
            kind="quiet"
            key={style.id}
            className={style === current ? "active" : ""}
            aria-pressed={style === current}
            style={{ fontFamily: style.fontFamily, fontWeight: style.fontWeight }}
            // A gradient would hide the style's colour.
            onClick={() => set({ ...stylePatch(style), fillGradient: undefined })}
          >
            {style.name}
          </Button>
        ))}
        <Button kind="quiet" icon="plus" onClick={() => void save()}>
          Save as style
        </Button>
        {current && (
          <Button kind="quiet" onClick={renew}>
            Update style everywhere
          </Button>
        )}
      </div>
    </div>
  );
}

/** Dresses a text in the style. One without a case of its own takes the text's capitals back. */
export const stylePatch = ({ id, name: _, ...fields }: TextStyle): LayerPatch =>
  ({ textTransform: undefined, ...fields, styleID: id }) as LayerPatch;

export function withNewStyle(doc: Design, boardID: string, layerID: string, name: string): Design {
  const layer = doc.artboards.flatMap((board) => board.layers).find(({ id }) => id === layerID);
  if (!layer) return doc;
  const style: TextStyle = {
    id: newID(),
    name: name.slice(0, 30),
    fontFamily: layer.fontFamily ?? "Inter",
    fontSize: layer.fontSize ?? 48,
    fontWeight: layer.fontWeight ?? 400,
    fontStyle: layer.fontStyle ?? "normal",
    lineHeight: layer.lineHeight ?? 1.15,
    letterSpacing: layer.letterSpacing ?? 0,
    color: layer.color ?? "#2a222d",
    ...(layer.textTransform && { textTransform: layer.textTransform }),
  };
  const styled = updateLayers(doc, boardID, [layerID], { styleID: style.id });
  return { ...styled, textStyles: [...(doc.textStyles ?? []), style] };
}

/** The style takes the layer's looks, and so does every text of the design that has it. */
export function withStyleOf(doc: Design, layer: Layer, old: TextStyle): Design {
  const style: TextStyle = {
    ...old,
    fontFamily: layer.fontFamily ?? old.fontFamily,
    fontSize: layer.fontSize ?? old.fontSize,
    fontWeight: layer.fontWeight ?? old.fontWeight,
    fontStyle: layer.fontStyle ?? old.fontStyle,
    lineHeight: layer.lineHeight ?? old.lineHeight,
    letterSpacing: layer.letterSpacing ?? 0,
    color: layer.color ?? old.color,
    textTransform: layer.textTransform,
  };
  let next: Design = { ...doc, textStyles: doc.textStyles?.map((one) => (one.id === old.id ? style : one)) };
  for (const board of doc.artboards) {
    const ids = board.layers.flatMap(({ id, styleID }) => (styleID === old.id ? id : []));
    if (ids.length) next = updateLayers(next, board.id, ids, stylePatch(style));
  }
  return next;
}
