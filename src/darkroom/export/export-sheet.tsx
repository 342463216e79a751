/*
 * Lets the user choose a preset, an action and a watermark, then exports the library's target
 * photos. Two states steer the sheet: `running` holds the progress and blocks closing and a second
 * start, `result` holds the closing text. While both are null, the sheet waits for Export. The
 * photos are gathered when Export is pressed, and the chosen settings are handed over at that
 * moment.
 */
import { useState } from "react";
import { counted } from "../../base/counted.ts";
import { errorText } from "../../base/error-text.ts";
import { askBeforeEnding, type UnfinishedWork } from "../../base/unfinished-work.ts";
import { desktop } from "../../bridge/desktop.ts";
import { Button, Modal, Select, TextField } from "../../kit/index.ts";
import { loadUserActions, readyMadeActions } from "../../photo/actions/stored-actions.ts";
import { useLibrary, useLibraryState } from "../library/use-library.ts";
import { exportPhotos } from "./export-photos.ts";
import { exportPresets } from "./export-presets.ts";
import "./export-sheet.css";

interface Running {
  readonly done: number;
  readonly total: number;
  readonly label: string;
}

/**
 * The texts for askBeforeEnding, which is given the export's promise along with them.
 */
const aboutExport: UnfinishedWork = {
  message: "Photos are still being exported.",
  detail: "If you leave now, the rest of them isn't written.",
  goOn: "Keep exporting",
  stop: "Stop the export",
};

export function ExportSheet() {
  const library = useLibrary();
  const count = useLibraryState((state) => library.targets(state).length);
  // Read once when the sheet mounts; the user's own actions stand before the ready-made ones.
  const [actions] = useState(() => [...loadUserActions(), ...readyMadeActions]);
  const [preset, setPreset] = useState(exportPresets[0]);
  // The empty id stands for "None" in the list of actions.
  const [actionID, setActionID] = useState("");
  const [watermark, setWatermark] = useState("");
  const [running, setRunning] = useState<Running | null>(null);
  const [result, setResult] = useState<string | null>(null);
  // Does nothing while an export runs. The modal's own closing comes through here too, so it is
  // held back as well as the button.
  const close = () => running || library.state.patch({ exporting: false });

  const run = async () => {
    // The set is matched by identity, so the targets must be the very records that the library's
    // state holds.
    const chosen = new Set(library.targets());
    // As they lie in the library, so that photos of one name keep their numbers
    const photos = library.state.get().photos.filter((photo) => chosen.has(photo));
    const onProgress = (done: number, total: number, label: string) => setRunning({ done, total, label });
    // Sets `running` before the first await, so the buttons are disabled and the progress is there
    // even while the output place is still being chosen.
    onProgress(0, photos.length, "");
    // With "None" chosen, no id matches and the action is undefined, which exportPhotos takes as
    // no steps before its own.
    const action = actions.find(({ id }) => id === actionID);
    try {
      const exporting = exportPhotos({ photos, preset, action, watermark, onProgress });
      // Null means that no place was chosen: the result stays null and Export can be pressed
      // again. Any text turns Cancel into Done and takes the Export button away.
      setResult(await askBeforeEnding(aboutExport, exporting));
    } catch (error) {
      // A failure is a result too, so it is shown in the same place and also ends with Done.
      setResult(errorText(error, "Those photos couldn't be exported."));
    }
    // Reached after success, a cancelled choice and a failure alike; without it the sheet could no
    // longer be closed.
    setRunning(null);
  };

  return (
    <Modal title="Export photos" onClose={close} bare className="export-sheet">
      <h2>Export {counted(count, "photo")}</h2>
      <div className="presets" role="group" aria-label="Preset" data-arrows>
        {exportPresets.map((each) => (
          <button
            type="button"
            key={each.id}
            aria-pressed={each === preset}
            disabled={running !== null}
            onClick={() => setPreset(each)}
          >
            <b>{each.label}</b>
            <small>{each.note}</small>
          </button>
        ))}
      </div>
      <Select
        showLabel
        label="Run an action first"
        value={actionID}
        options={[
          { value: "", label: "None" },
          ...actions.map(({ id, name }) => ({ value: id, label: name })),
        ]}
        onChange={setActionID}
      />
      <TextField
        showLabel
        label="Watermark (optional)"
        placeholder="© Your name"
        value={watermark}
        onChange={setWatermark}
      />
      {running ? (
        <label className="progress">
          <progress value={running.done} max={running.total} />
          {running.label}
        </label>
      ) : (
        <p role="status">
          {result ??
            `Each photo is exported with its edits. ${desktop().saveFiles ? "You'll choose a folder." : "They download as one zip."}`}
        </p>
      )}
      <footer>
        <span className="vm3-grow" />
        <Button disabled={running !== null} onClick={close}>
          {result === null ? "Cancel" : "Done"}
        </Button>
        {result === null && (
          <Button kind="primary" disabled={running !== null} onClick={() => void run()}>
            Export
          </Button>
        )}
      </footer>
    </Modal>
  );
}
