import { useId, useMemo, useRef, useState, useSyncExternalStore } from "react";
import { errorText } from "../../base/error-text.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { troubleText } from "../../design/design-summary.ts";
import { ownPages } from "../../design/own-pages.ts";
import type { Design } from "../../design/records/index.ts";
import { downloadFiles } from "../../formats/export/deliver.ts";
import { exportArtboards, exportCredits } from "../../formats/export/export-artboards.ts";
import type { ExportOptions, ExportPlanEntry, ExportRow } from "../../formats/export/job.ts";
import { planExportFiles } from "../../formats/export/plan.ts";
import { exportFormat } from "../../formats/export/rows.ts";
import { Button, CheckBox, Modal, notify, ProFooter, SegmentedControl, TextField } from "../../kit/index.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { fineCopiesUnderWay } from "../../render/library-art/fine-copies.ts";
import { ArtboardChoice, AssetChoice } from "./choices.tsx";
import { FormatRows } from "./format-rows.tsx";
import { readExportRows, storeExportRows } from "./stored-rows.ts";
import "./export.css";

interface ExportDialogProps {
  readonly doc: Design;
  readonly title: string;
  readonly images: ImageCache;
  readonly onClose: () => void;
  /** Posts an artboard; without it there is no such button. */
  readonly onSchedule?: (artboardID: string) => void;
}

const noMarks: NonNullable<Design["exportAssets"]> = [];

interface Progress {
  readonly done: number;
  readonly total: number;
  readonly label: string;
}

/** The dialog as the editor opens it. */
export function EditorExportDialog({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const doc = useEditorState((state) => state.doc);
  const title = useEditorState((state) => state.title);
  const schedule = (artboardID: string) =>
    editor.openDialog("plimsa", { boards: [artboardID], when: "schedule" });
  return (
    <ExportDialog
      doc={doc}
      title={title}
      images={editor.images}
      onClose={onClose}
      onSchedule={editor.requests.hasDialog?.("plimsa") ? schedule : undefined}
    />
  );
}

export function ExportDialog({ doc, title, images, onClose, onSchedule }: ExportDialogProps) {
  const marks = doc.exportAssets ?? noMarks;
  const [scope, setScope] = useState<"artboards" | "assets">("artboards");
  const [boards, setBoards] = useState(() => ownPages(doc.artboards).map(({ id }) => id));
  const [assets, setAssets] = useState(() => marks.map(({ layerID }) => layerID));
  const [rows, setRows] = useState(readExportRows);
  const [prefix, setPrefix] = useState(title);
  const [numbered, setNumbered] = useState(boards.length > 1);
  const [cropMarks, setCropMarks] = useState(false);
  const [onePDF, setOnePDF] = useState(true);
  const [credits, setCredits] = useState(true);
  const [progress, setProgress] = useState<Progress | null>(null);
  const stop = useRef(new AbortController());
  // Another design that opens meanwhile takes the dialog away, too: only who closes it wants no files.
  const close = () => {
    stop.current.abort();
    onClose();
  };

  const chosen = useMemo(
    () => ({
      boards: scope === "artboards" ? boards : [],
      assets: scope === "assets" ? marks.filter(({ layerID }) => assets.includes(layerID)) : [],
    }),
    [scope, boards, assets, marks],
  );
  const options: ExportOptions = {
    ...chosen,
    rows,
    prefix,
    numbered,
    pdf: { onePDF, cropMarks },
    credits,
  };
  const plan = planExportFiles(doc, options);
  const hasPages = rows.some(({ format }) => exportFormat(format).pages);
  const lines = useMemo(() => exportCredits(doc, chosen), [doc, chosen]);

  const changeRows = (next: readonly ExportRow[]) => {
    setRows(next);
    storeExportRows(next);
  };

  async function runExport() {
    const troubled = new Set<string>();
    setProgress({ done: 0, total: plan.length, label: "Starting" });
    try {
      const files = await exportArtboards(doc, options, images, {
        signal: stop.current.signal,
        onProgress: (done, total, label) => setProgress({ done, total, label }),
        onProblem: ({ layerID }) => troubled.add(layerID),
      });
      const saved = await downloadFiles(files, prefix || title || "vemble");
      if (saved === null) return;
      const what = files.length === 1 ? saved : `${files.length} files`;
      const trouble = troubled.size ? `. ${troubleText(doc, troubled)}` : "";
      notify(`Exported ${what}${trouble}`, troubled.size ? undefined : "success");
      onClose();
    } catch (error) {
      if (!stop.current.signal.aborted) notify(errorText(error, "Vemble couldn't export that."), "error");
    } finally {
      setProgress(null);
    }
  }

  return (
    <Modal title="Export" eyebrow="EXPORT FOR SCREENS & PRINT" wide className="vm3-export" onClose={close}>
      <div className="vm3-export-body">
        <section>
          <SegmentedControl
            label="Export"
            value={scope}
            options={[
              { value: "artboards", label: `Artboards · ${doc.artboards.length}` },
              { value: "assets", label: `Assets · ${marks.length}` },
            ]}
            onChange={setScope}
          />
          {scope === "artboards" ? (
            <ArtboardChoice doc={doc} images={images} chosen={boards} onChange={setBoards} />
          ) : (
            <AssetChoice doc={doc} chosen={assets} onChange={setAssets} />
          )}
        </section>
        <section>
          <h3>Formats</h3>
          <FormatRows
            rows={rows}
            onChange={changeRows}
            printable={doc.artboards.some(({ print }) => print)}
            onPrint={() => setCropMarks(true)}
            clear={
              scope === "artboards" &&
              boards.length > 0 &&
              doc.artboards.every(({ id, transparent }) => transparent || !boards.includes(id))
            }
          />
          {hasPages && (
            <div className="vm3-export-pdf">
              {scope === "assets" ? (
                <small>A PDF holds whole artboards. Assets come in the other formats.</small>
              ) : (
                <>
                  <CheckBox label="All artboards in one PDF" checked={onePDF} onChange={setOnePDF} />
                  <CheckBox
                    label="Crop marks (print artboards)"
                    checked={cropMarks}
                    onChange={setCropMarks}
                  />
                  <small>
                    Print artboards export at their own size and dpi, bleed included. Screen artboards use the
                    size you pick above.
                  </small>
                </>
              )}
            </div>
          )}
          <h3>Names</h3>
          <div className="vm3-row vm3-export-prefix">
            <span>Prefix</span>
            <TextField label="Prefix" placeholder="Optional" value={prefix} onChange={setPrefix} />
          </div>
          <CheckBox label="Number artboards in order (carousels)" checked={numbered} onChange={setNumbered} />
          {lines.length > 0 && (
            <Credits lines={lines.map(({ text }) => text)} included={credits} onInclude={setCredits} />
          )}
          <PlannedFiles plan={plan} />
        </section>
      </div>
      <ProFooter>
        {progress ? (
          <ProgressLine {...progress} />
        ) : (
          <small>No watermark · made on this device · full resolution</small>
        )}
        {onSchedule && (
          <Button
            disabled={!options.boards.length || !!progress}
            onClick={() => onSchedule(options.boards[0])}
          >
            Schedule first artboard
          </Button>
        )}
        <Button kind="primary" icon="export" disabled={!plan.length || !!progress} onClick={runExport}>
          {plan.length === 1 ? "Export 1 file" : `Export ${plan.length} files`}
        </Button>
      </ProFooter>
    </Modal>
  );
}

interface CreditsProps {
  readonly lines: readonly string[];
  readonly included: boolean;
  readonly onInclude: (included: boolean) => void;
}

function Credits({ lines, included, onInclude }: CreditsProps) {
  const copy = async () => {
    await navigator.clipboard.writeText(lines.join("\n"));
    notify("Credits copied — paste them into your caption.");
  };
  return (
    <>
      <div className="vm3-row">
        <CheckBox label="Include credits.txt" checked={included} onChange={onInclude} />
        <Button kind="quiet" icon="copy" onClick={copy}>
          Copy credits
        </Button>
      </div>
      <ul>
        {lines.map((line) => (
          <li key={line}>{line}</li>
        ))}
      </ul>
    </>
  );
}

/** Names shown; a long export says how many follow. */
const listed = 40;

function PlannedFiles({ plan }: { readonly plan: readonly ExportPlanEntry[] }) {
  const heading = useId();
  return (
    <>
      <h3 id={heading}>
        Files <small>{plan.length}</small>
      </h3>
      <ol className="vm3-export-files" aria-labelledby={heading}>
        {plan.slice(0, listed).map(({ name, width, height }) => (
          <li key={name}>
            <span>{name}</span>
            <small>{width ? `${width} × ${height}` : "trimmed"}</small>
          </li>
        ))}
        {plan.length > listed && <li>…and {plan.length - listed} more</li>}
      </ol>
    </>
  );
}

function ProgressLine({ done, total, label }: Progress) {
  const copies = useSyncExternalStore(fineCopiesUnderWay.subscribe, fineCopiesUnderWay.get);
  return (
    <label className="vm3-export-progress">
      <progress value={done} max={total} />
      {Math.floor(done)} / {total} · {copies ? "Drawing fine copies of your art" : label}
    </label>
  );
}
