/*
 * Lists the saved versions of a design and lets the user add, restore or delete them. The list is
 * read from the local store under the project id, and read again after each successful save or
 * deletion rather than edited in place. Restoring goes another way: it commits the old document to
 * the editor and closes the dialog.
 */
import { useEffect, useState } from "react";
import { dateAndTime } from "../../base/date-and-time.ts";
import { normalizeDesign } from "../../design/normalize-design.ts";
import { Button, IconButton, Modal, TextField } from "../../kit/index.ts";
import type { DialogProps } from "../../panels/dialogs.ts";
import { deleteVembleVersion, listVembleVersions, type VersionRecord } from "../../store/local-store.ts";
import { useWorkspace } from "../workspace.ts";
import "./dialogs.css";

/** Earlier states of the design, kept by the user and by the studio itself. */
export function VersionsDialog({ onClose }: DialogProps) {
  const { editor, callbacks } = useWorkspace();
  const { projectID, onSaveVersion } = callbacks();
  // Null means not read yet. It keeps the "No versions yet" line from showing before the first
  // read ends, as only a length of 0 brings that up.
  const [versions, setVersions] = useState<readonly VersionRecord[] | null>(null);
  const [name, setName] = useState("");
  // Without a project id the store isn't asked. A failed read gives an empty list too, so `load`
  // doesn't reject because of the store and needs no handler where it is called.
  const load = async () => setVersions(projectID ? await listVembleVersions(projectID).catch(() => []) : []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: read once at opening
  useEffect(() => void load(), [projectID]);

  /** A failure leaves name and list as they are; the store has told the user why. */
  const quietly = (work: Promise<unknown>, then?: () => void) =>
    void work.then(async () => {
      // Runs only after success and before the list is read, so the name field empties without
      // waiting for the store.
      then?.();
      await load();
    }, console.warn);
  const save = () =>
    quietly(onSaveVersion(editor.state.get().doc, name.trim() || "Saved version", false), () => setName(""));
  const restore = (version: VersionRecord) => {
    // A stored document may not match what the editor expects now, so it is normalized before it
    // becomes the current one.
    editor.commit(normalizeDesign(version.document));
    editor.notify(`Restored “${version.name}” — Undo takes you back.`);
    onClose();
  };

  return (
    <Modal title="Version history" eyebrow="EARLIER VERSIONS" onClose={onClose}>
      <form
        className="vemble-version-form"
        onSubmit={(event) => {
          event.preventDefault();
          // Repeats the button's condition, so that a submit by any route does nothing without a
          // project id.
          if (projectID) save();
        }}
      >
        <TextField
          hideLabel
          label="Version name"
          placeholder="Name this version (optional)"
          value={name}
          onChange={setName}
        />
        <Button kind="primary" submit disabled={!projectID}>
          Save version
        </Button>
      </form>
      {!projectID && <p>Versions start once this design has been saved.</p>}
      {projectID && versions?.length === 0 && (
        <p>No versions yet. Vemble keeps one automatically every ten minutes while you work.</p>
      )}
      <ul className="vemble-versions">
        {versions?.map((version) => (
          <li key={version.id}>
            <i>{version.thumbnailDataURL && <img src={version.thumbnailDataURL} alt="" />}</i>
            <p>
              <b>{version.name}</b>
              <small>
                {`${dateAndTime.format(new Date(version.createdAt))} · ${version.auto ? "automatic" : "saved by you"}`}
              </small>
            </p>
            <Button kind="quiet" onClick={() => restore(version)}>
              Restore
            </Button>
            <IconButton
              small
              icon="trash"
              label="Delete version"
              onClick={() => quietly(deleteVembleVersion(version.id))}
            />
          </li>
        ))}
      </ul>
    </Modal>
  );
}
