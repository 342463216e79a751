/*
 * Offers the ways to write the design out, as one row of buttons under another. The first goes to
 * the ordinary save, the others come from the copyFormats list and go to saveCopyAs, so a new
 * entry in that list gets its button without a change here. Each choice closes the dialog before
 * its work starts.
 */
import { copyFormats } from "../../formats/copy-formats.ts";
import { Icon, Modal } from "../../kit/index.ts";
import type { DialogProps } from "../../panels/dialogs.ts";
import { save } from "../commands/save.ts";
import { saveCopyAs } from "../commands/save-copy.ts";
import { useWorkspace } from "../workspace.ts";
import "./dialogs.css";

/** The design's own format first, which alone keeps everything; then copies for other programs. */
export function SaveAs({ onClose }: DialogProps) {
  const workspace = useWorkspace();
  // Read without subscribing, so a change of title alone doesn't redraw the heading.
  const { title } = workspace.editor.state.get();
  // The work must not need this component, because closing comes first. It uses only the workspace
  // and the format it has captured.
  const after = (run: () => void) => () => {
    onClose();
    run();
  };
  return (
    <Modal title="Save as" eyebrow={title} className="vemble-save-as" onClose={onClose}>
      <FormatButton
        ending="vemble"
        label="Vemble design"
        note="Everything stays editable — artboards, effects, photo edits, live text."
        first
        onClick={after(() => save(workspace, true))}
      />
      <h3>Save a copy for other apps</h3>
      {copyFormats.map((format) => (
        <FormatButton
          key={format.id}
          ending={format.id}
          label={format.label}
          note={format.note}
          onClick={after(() => void saveCopyAs(workspace, format))}
        />
      ))}
      <p>
        Pictures (PNG, JPG, WebP) and print PDFs live in Export. A copy never replaces your design: Save keeps
        saving the .vemble.
      </p>
    </Modal>
  );
}

interface FormatButtonProps {
  /**
   * Shown behind a dot; for copies it is the format's id.
   */
  readonly ending: string;
  readonly label: string;
  readonly note: string;
  /** Has the focus when the dialog opens */
  readonly first?: boolean;
  readonly onClick: () => void;
}

function FormatButton({ ending, label, note, first, onClick }: FormatButtonProps) {
  // React would write `false` out as data-focus="false", and a selector for the bare attribute
  // would match it; undefined leaves the attribute off.
  return (
    <button type="button" className="format" data-focus={first || undefined} onClick={onClick}>
      <code>.{ending}</code>
      <span>
        <b>{label}</b>
        <small>{note}</small>
      </span>
      <Icon name="chevron" size={16} />
    </button>
  );
}
