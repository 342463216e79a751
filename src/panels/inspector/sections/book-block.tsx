import { singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditorState } from "../../../canvas/editor/use-editor.ts";
import { Select, TextField } from "../../../kit/index.ts";
import { type InspectorSection, isText } from "../section.ts";
import { bookFieldPatch, bookFieldsFor } from "../tables.ts";
import { useLayers } from "../use-layers.ts";

const dates = ["countdown", "release"];

export const bookBlockSection: InspectorSection = {
  id: "bind",
  title: "Smart book block",
  shows: ({ single }) => single?.kind === "text",
  opens: ({ single }) => single?.bind !== undefined,
  Body: BookBlock,
};

/** Dates need no book; what else a block shows can be seen and unlinked. */
function BookBlock() {
  const { values, set } = useLayers(isText, { bind: undefined });
  const { bind } = values;
  const release = useEditorState(
    (state) => state.doc.books?.[singleLayer(state)?.bind?.bookID ?? ""]?.release ?? "",
  );
  const offered = bookFieldsFor("text").filter(({ id }) => !id || dates.includes(id) || id === bind?.field);
  return (
    <>
      <div className="vm3-two">
        <Select
          label="Shows"
          value={bind?.field ?? ""}
          options={offered.map(({ id, label }) => ({ value: id, label }))}
          onChange={(field) => set((layer) => bookFieldPatch(layer, field))}
        />
        {bind && dates.includes(bind.field) && (
          <TextField
            label="Date"
            type="date"
            value={bind.date ?? release}
            onChange={(date) => set((layer) => (layer.bind ? { bind: { ...layer.bind, date } } : {}))}
          />
        )}
      </div>
      <p className="vm3-hint">Linked layers update themselves: countdowns count down on their own.</p>
    </>
  );
}
