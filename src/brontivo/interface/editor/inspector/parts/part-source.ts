import { useMemo } from "react";
import { readColourText } from "../../../../../base/colour.ts";
import type { RowSource, RowValue } from "../../../../../pickers/rows/row.ts";
import { fieldOf, withField } from "../../../../model/operations/part-fields.ts";
import { changePart, type PartName, type Parts, partOf } from "../../../../model/operations/parts.ts";
import { holdLand } from "../../adding/onto-land.ts";
import { type EditorContext, useEditor } from "../../context.ts";

/** Switches that stand for a field being there at all, with what it begins as */
const presences: Readonly<Record<string, { readonly field: string; readonly first: unknown }>> = {
  warm: { field: "temperature", first: 3200 },
  ownFog: { field: "fogHex", first: "C9D6E2" },
};

const isColour = (field: string): boolean => /Hex\d?$/.test(field);

/** The fields of one part of the scene, as they are at the playhead. Records write colours without "#". */
export function usePartSource(name: PartName, id?: string): RowSource {
  const editor = useEditor();
  return useMemo(() => partSource(editor, name, id), [editor, name, id]);
}

function partSource(editor: EditorContext, name: PartName, id?: string): RowSource {
  const land = name === "terrain" && id ? holdLand(editor) : undefined;
  return {
    changes: editor.shown,
    read(field) {
      const part = partOf(editor.shown.get(), name, id);
      const presence = presences[field];
      if (!part || presence) return part && fieldOf(part, presence!.field) !== undefined;
      const value = fieldOf(part, field) as RowValue | undefined;
      return isColour(field) && value !== undefined ? `#${String(value).toLowerCase()}` : value;
    },
    write(field, value, label) {
      const presence = presences[field];
      if (presence) return set(presence.field, value ? presence.first : undefined, label);
      if (!isColour(field)) return set(field, value, label);
      const colour = readColourText(String(value));
      if (colour) set(field, colour.slice(1).toUpperCase(), label);
    },
    gesture: land?.gesture ?? editor.gesture,
  };
  function set(field: string, value: unknown, label: string): void {
    const edit = () => editPart(editor, name, id, (part) => withField(name, part, field, value), label);
    if (land) land.change(edit);
    else edit();
  }
}

/** One undo step. What plays stops: keys would else land wherever the playhead is by then. */
export function editPart<Name extends PartName>(
  editor: EditorContext,
  name: Name,
  id: string | undefined,
  change: (part: Parts[Name]) => Parts[Name],
  label: string,
): void {
  if (editor.state.get().playing) editor.state.patch({ playing: false });
  const time = editor.playhead.get();
  editor.change((scene) => changePart(scene, name, id, change, time), label);
}
