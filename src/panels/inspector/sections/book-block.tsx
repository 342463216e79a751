/*
 * Links a text or picture to a field of a book, and shows which book it is linked to. linkedLayer
 * turns the selection into the one layer whose link is displayed: the layer itself, or for a group
 * a linked child. Field and date are edited through the layer hook and hidden for groups, whereas
 * choosing a book is left to a request of the editor that may be absent. Without that request, the
 * list of fields shrinks to those that work alone or are already in use.
 */
import { singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import type { Design, Layer } from "../../../design/records/index.ts";
import { Button, Icon, Select, TextField } from "../../../kit/index.ts";
import { hasService } from "../../../service/api/request.ts";
import type { InspectorSection } from "../section.ts";
import { bookFieldPatch, bookFieldsFor } from "../tables.ts";
import { useLayers } from "../use-layers.ts";

const dates = ["countdown", "release"];

/** A text or a picture that may show a book; of a block, the first layer in it that does */
function linkedLayer(single: Layer | null | undefined, doc: Design): Layer | undefined {
  // Anything but a group is returned as it is, linked or not, so callers still have to check bind.
  if (single?.kind !== "group") return single ?? undefined;
  // The board is found by object identity, so the group must come from this very document. If no
  // board holds it, the empty list leads to undefined.
  const { layers } = doc.artboards.find((board) => board.layers.includes(single)) ?? { layers: [] };
  // Looks at direct children only, and skips one whose link has no book yet.
  return layers.find(({ parent, bind }) => parent === single.id && bind?.bookID);
}

export const bookBlockSection: InspectorSection = {
  id: "bind",
  title: "Smart book block",
  // A text always qualifies. A picture needs a service, unless it already carries a link, so that
  // existing links stay reachable. A group qualifies only through a linked child.
  shows: ({ single, doc }) =>
    single?.kind === "text" ||
    (single?.kind === "image" && !single.paint && !single.smart && (hasService() || !!single.bind)) ||
    (single?.kind === "group" && linkedLayer(single, doc) !== undefined),
  opens: ({ single, doc }) => linkedLayer(single, doc)?.bind !== undefined,
  Body: BookBlock,
};

/**
 * Groups are left out, so the layer hook has no group to edit here; for a block, the display goes
 * through linkedLayer instead.
 */
const canShowBooks = ({ kind }: Layer): boolean => kind === "text" || kind === "image";

/** What a layer shows of a book, and which book that is */
function BookBlock() {
  const editor = useEditor();
  const { values, set } = useLayers(canShowBooks, { bind: undefined });
  const layer = useEditorState((state) => linkedLayer(singleLayer(state), state.doc));
  const bind = layer?.bind;
  const book = useEditorState((state) => state.doc.books?.[bind?.bookID ?? ""]);
  const { chooseBook } = editor.requests;
  const isBlock = useEditorState((state) => singleLayer(state)?.kind === "group");
  // Comes after all the hooks, so their order is the same in renders with and without a layer.
  if (!layer) return null;
  // Without a service there are no books to choose from; what came with the design stays.
  const offered = bookFieldsFor(layer.kind).filter(
    ({ id }) => chooseBook || !id || dates.includes(id) || id === bind?.field,
  );
  // Dated fields get a date input that prefers the link's own date to the book's release date.
  // Outside a block they hide the row for choosing a book.
  const dated = bind !== undefined && dates.includes(bind.field);
  return (
    <>
      {!isBlock && (
        <div className="vm3-two">
          <Select
            label="Shows"
            value={values.bind?.field ?? ""}
            options={offered.map(({ id, label }) => ({ value: id, label }))}
            onChange={(field) => set((each) => bookFieldPatch(each, field))}
          />
          {dated && (
            <TextField
              label="Date"
              type="date"
              value={bind.date ?? book?.release ?? ""}
              onChange={(date) => set((each) => (each.bind ? { bind: { ...each.bind, date } } : {}))}
            />
          )}
        </div>
      )}
      {bind && chooseBook && (isBlock || !dated) && (
        <div className="vm3-row">
          <Icon name="book" size={16} />
          <span className="vm3-grow">{bind.bookID ? (book?.title ?? "Book") : "No book yet"}</span>
          <Button kind="quiet" onClick={() => chooseBook()}>
            {bind.bookID ? "Swap book" : "Choose book"}
          </Button>
        </div>
      )}
      <p className="vm3-hint">
        {chooseBook
          ? "Linked layers update themselves: swap the book and every linked title, author and cover changes; countdowns count down on their own."
          : "Linked layers update themselves: countdowns count down on their own."}
      </p>
    </>
  );
}
