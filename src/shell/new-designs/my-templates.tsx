/*
 * Reads the user's saved templates from the local store and shows them as tiles that open a design
 * or delete the template. The hook holds the list and its reader; the component gets both as props
 * and calls the reader again after a deletion, so the tiles follow the store and not a local edit
 * of the list. A failed read or deletion ends in a notice.
 */
import { type CSSProperties, useCallback, useEffect, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { activeArtboard } from "../../design/document.ts";
import { confirmAction, IconButton, notify } from "../../kit/index.ts";
import { deleteVembleTemplate, listVembleTemplates, type TemplateRecord } from "../../store/local-store.ts";
import { openDesignTab } from "../tabs/tabs.ts";

export const myTemplates = "My templates";

interface MyTemplatesList {
  readonly list: readonly TemplateRecord[];
  readonly read: () => Promise<void>;
}

export function useMyTemplates(): MyTemplatesList {
  const [list, setList] = useState<readonly TemplateRecord[]>([]);
  // The empty dependency list keeps this the same function across renders. With a new one each
  // time, the effect below would read again after every render, and each result would cause the
  // next. The sort is stable, so records of equal `series` keep the order in which the store gave
  // them.
  const read = useCallback(
    () =>
      listVembleTemplates().then(
        (found) => setList(found.toSorted((a, b) => Number(b.series) - Number(a.series))),
        (error: unknown) => notify(errorText(error, "Your templates couldn't be read.")),
      ),
    [],
  );
  useEffect(() => void read(), [read]);
  return { list, read };
}

interface MyTemplatesProps extends MyTemplatesList {
  /** The last one was deleted. */
  readonly onNone: () => void;
  readonly leave: (action: () => void) => void;
}

/** What the user saved as templates: those of a series, then the newest */
export function MyTemplates({ list, read, onNone, leave }: MyTemplatesProps) {
  const remove = async ({ id, name }: TemplateRecord) => {
    const sure = await confirmAction({
      title: `Delete the template “${name}”?`,
      text: "Designs made from it stay.",
      action: "Delete",
      danger: true,
    });
    if (!sure) return;
    const isGone = await deleteVembleTemplate(id).then(
      () => true,
      (error: unknown) => notify(errorText(error, `“${name}” couldn't be deleted.`)),
    );
    // Runs after a failed deletion too, so that the tiles show what the store really holds.
    await read();
    // `list` is still that of the render in which the button was clicked and counts the deleted
    // template: a length of 1 means that none is left.
    if (isGone && list.length === 1) onNone();
  };
  return (
    <div className="vd-templates">
      {list.map((template) => {
        const { id, name, note, document, thumbnailDataURL } = template;
        const { width, height } = activeArtboard(document);
        return (
          <div key={id} className={width > height ? "own wide" : "own"}>
            <button
              type="button"
              onClick={() => leave(() => void openDesignTab({ doc: document, title: name, templateID: id }))}
            >
              <span className="picture">
                <span style={{ "--ratio": width / height } as CSSProperties}>
                  {thumbnailDataURL && <img src={thumbnailDataURL} alt="" />}
                </span>
              </span>
              <b>{name}</b>
              <small>{note}</small>
            </button>
            <IconButton small icon="trash" label={`Delete ${name}`} onClick={() => void remove(template)} />
          </div>
        );
      })}
    </div>
  );
}
