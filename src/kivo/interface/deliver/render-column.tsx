/*
 * Shows the render from start to result: the newest picture, the estimate, the button that starts
 * or cancels, and what was saved or went wrong. The run itself lives in the delivery's state,
 * which this column only reads, so leaving the page doesn't end it. Settings come in from the page
 * and go to delivery.start with their name cleaned for the disk.
 */
import type { CSSProperties } from "react";
import { isMac } from "../../../base/platform.ts";
import { desktop } from "../../../bridge/desktop.ts";
import { Button, Icon, PanelSection, useSlice } from "../../../kit/index.ts";
import type { ExportProgress, ExportSettings } from "../../engine/export/settings.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { useKivo } from "../editor/context.ts";
import { clipsShowingMattes, estimatedSize, exportName, type PresetID } from "./presets.ts";
import { useCanEncode } from "./use-can-encode.ts";

interface RenderColumnProps {
  readonly project: KivoProject;
  readonly preset: PresetID;
  readonly settings: ExportSettings;
}

/** The picture as it renders, how far it is, and what has come of it */
export function RenderColumn({ project, preset, settings }: RenderColumnProps) {
  // Its cancel method goes to the button unbound, which works because it uses a variable of
  // createDelivery and no "this".
  const { delivery } = useKivo();
  // The preview outlasts its run, as only the next start clears it. "Done!" therefore appears only
  // when a saved export left no picture, as one of sound alone may.
  const { running, preview, saved, error } = useSlice(delivery.state, (state) => state);
  // Only a plain false blocks the button below; any other answer leaves it usable.
  const canEncode = useCanEncode(settings);
  // While an export runs, its own settings are shown, so choosing another preset meanwhile doesn't
  // alter the size and format told for it.
  const shown = running?.settings ?? settings;
  const { codec, width, height, fps, from, to } = shown;
  // The warning concerns the next render, so it is left out while one runs.
  const mattes = running ? [] : clipsShowingMattes(project, from, to);
  return (
    <section className="render vm3-scroller" aria-label="Render">
      <div className="proof">
        {preview ? (
          <img src={preview} alt="" />
        ) : (
          <>
            <Icon name="deliver" size={16} />
            <span>{saved ? "Done!" : "The picture appears here as it renders."}</span>
          </>
        )}
      </div>
      <p className="line">
        <b>{estimatedSize(shown, project.fps)}</b>
        <span>{codec === "wav" ? "48 kHz stereo" : `${width} × ${height} · ${fps} fps`}</span>
      </p>
      {running ? (
        <>
          <Progress progress={running.progress} />
          <Button onClick={delivery.cancel}>Cancel</Button>
        </>
      ) : (
        <Button
          kind="primary"
          icon="deliver"
          disabled={canEncode === false || to <= from}
          onClick={() => void delivery.start({ ...settings, name: exportName(settings.name) }, preset)}
        >
          Render
        </Button>
      )}
      {mattes.length > 0 && (
        <p role="status">
          {mattes.map(({ name }) => `“${name}”`).join(", ")} still{" "}
          {mattes.length === 1 ? "shows its" : "show their"} highlight or matte, and will in the file, too.
        </p>
      )}
      {saved && (
        <section className="result" aria-label="Saved">
          <h2>Saved</h2>
          <p className="path">{saved.path}</p>
          {saved.lacks.length > 0 && (
            <ul className="wrong">
              {saved.lacks.map((sentence) => (
                <li key={sentence}>{sentence}</li>
              ))}
            </ul>
          )}
          <Button icon="folder" onClick={() => void desktop().reveal(saved.path)}>
            {isMac ? "Show in Finder" : "Show in Explorer"}
          </Button>
        </section>
      )}
      {error && (
        <section className="result" role="alert" aria-label="Export stopped">
          <h2>Export stopped</h2>
          <p className="wrong">{error}</p>
        </section>
      )}
      <PanelSection title="Tips" id="kivo-deliver-tips" defaultOpen={false}>
        <ul>
          <li>Exports decode your original footage frame by frame, so they're sharper than the preview.</li>
          <li>Set in and out (I / O) to export just a scene.</li>
          <li>H.264 plays everywhere; HEVC is half the size for the same quality.</li>
        </ul>
      </PanelSection>
    </section>
  );
}

/**
 * Shows the bar, the phase and, once a speed is known, the time left. The percentage is told only
 * while rendering; other phases get an ellipsis.
 */
function Progress({ progress }: { readonly progress: ExportProgress | null }) {
  // A run starts with null for its progress, until the export first reports.
  const { phase, frame, total, fps, eta, slow } = progress ?? nothingYet;
  // A total of 0 would make this NaN, so it counts as 0%. Frame 45 of 180 gives 25%.
  const percent = total ? Math.round((frame / total) * 100) : 0;
  return (
    <>
      <div
        className="progress"
        role="progressbar"
        aria-label={phase}
        aria-valuenow={percent}
        style={{ "--done": `${percent}%` } as CSSProperties}
      />
      <p className="line">
        <b>{phase === "Rendering" ? `${phase} · ${percent}%` : `${phase}…`}</b>
        <span>{fps > 0 && `${fps.toFixed(1)} fps · ${Math.ceil(eta)} s left`}</span>
      </p>
      {slow && <p>{slow}</p>}
    </>
  );
}

/**
 * Stands in before the first report. Its fps of 0 hides the speed and the time left, which would
 * mean nothing yet.
 */
const nothingYet: ExportProgress = { phase: "Preparing", frame: 0, total: 0, fps: 0, eta: 0 };
