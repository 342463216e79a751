import { useEditorState } from "../../canvas/editor/use-editor.ts";
import { stopRecordingCommand } from "../commands/actions.ts";
import { useWorkspace } from "../workspace.ts";
import "./recording-chip.css";

/** Tells that an action is being recorded, and ends it. */
export function RecordingChip() {
  const workspace = useWorkspace();
  const shows = useEditorState((state) => state.recording !== null);
  return (
    shows && (
      <button type="button" className="vm3-record-chip" onClick={() => stopRecordingCommand.run(workspace)}>
        Recording · Stop
      </button>
    )
  );
}
