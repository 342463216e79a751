/*
 * Collects a name, a note and the series choice, and passes them with the current document to the
 * shell's onSaveTemplate. The dialog closes as soon as saving has begun; success or failure is
 * told later through the editor's notices.
 */
import { useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { Button, CheckBox, Modal, ProFooter, TextField } from "../../kit/index.ts";
import type { DialogProps } from "../../panels/dialogs.ts";
import { useWorkspace } from "../workspace.ts";
import "./dialogs.css";

/** Makes the design a template of the user's own. */
export function TemplateDialog({ onClose }: DialogProps) {
  const { editor, callbacks } = useWorkspace();
  // Only the starting value: a later change of the title doesn't overwrite what has been typed.
  const [name, setName] = useState(() => editor.state.get().title);
  const [note, setNote] = useState("");
  const [series, setSeries] = useState(true);
  const save = () => {
    // A name of spaces alone counts as empty, by the same test that disables the button.
    if (!name.trim()) return;
    // Callbacks and document are both fetched at this moment, so the template holds the design as
    // it is when saved, not as it was at opening.
    callbacks()
      .onSaveTemplate(editor.state.get().doc, name.trim(), note.trim(), series)
      .then(
        () => editor.notify("Saved to My templates"),
        (error) => editor.notify(errorText(error, "The template couldn't be saved.")),
      );
    // Runs without waiting for the promise. After a failure the user has to open the dialog and
    // type the name and note again.
    onClose();
  };
  return (
    <Modal title="Save as my template" eyebrow="SERIES & REPEATS" onClose={onClose}>
      <form
        className="vemble-template-form"
        onSubmit={(event) => {
          // Otherwise the browser would submit the form itself and load a page.
          event.preventDefault();
          save();
        }}
      >
        <p>
          Start future designs from this one — perfect for every book in a series, or a weekly post. Smart
          book blocks swap to the new book in one click.
        </p>
        <TextField label="Name" value={name} onChange={setName} data-focus />
        <TextField
          label="Note"
          showLabel
          placeholder="e.g. Moonlit Archive series covers"
          value={note}
          onChange={setNote}
        />
        <CheckBox
          label="Series template (shown first when you start a new design)"
          checked={series}
          onChange={setSeries}
        />
        <ProFooter>
          <Button onClick={onClose}>Cancel</Button>
          <Button kind="primary" submit disabled={!name.trim()}>
            Save template
          </Button>
        </ProFooter>
      </form>
    </Modal>
  );
}
