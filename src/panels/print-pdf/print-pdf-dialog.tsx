import { useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { slugifyName } from "../../base/file-names.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { ownPages } from "../../design/own-pages.ts";
import type { Design } from "../../design/records/index.ts";
import { downloadBlob } from "../../formats/export/deliver.ts";
import { makingFiles } from "../../formats/export/making-files.ts";
import { type PrintPdfSpec, printPdf } from "../../formats/pdf/print-pdf.ts";
import { printConditionById, printConditions } from "../../formats/print-colour/index.ts";
import { Button, CheckBox, Modal, notify, notifyWhile, ProFooter, ProViewSwitch } from "../../kit/index.ts";
import "./print-pdf.css";

/** The dialog as the editor opens it: it closes at once, and the file follows. */
export function PrintPdf({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const doc = useEditorState((state) => state.doc);
  const save = async (spec: PrintPdfSpec) => {
    const { title } = editor.state.get();
    onClose();
    try {
      const { doc: printed } = editor.history;
      const making = makingFiles(printed, printPdf(printed, editor.images, title, spec));
      const { blob, warnings } = await notifyWhile("Separating for print…", making);
      if (!(await downloadBlob(blob, `${slugifyName(title)}-print.pdf`))) return;
      const { doc: newest } = editor.history;
      // A design that names no paper prints on the first: naming that would only mark it as edited.
      if (printConditionById(newest.printProfile).id !== spec.profile) {
        editor.commit({ ...newest, printProfile: spec.profile });
      }
      notify(`Print PDF saved. ${warnings.join(" ")}`);
    } catch (error) {
      notify(errorText(error, "The print PDF couldn't be made."), "error");
    }
  };
  return <PrintPdfDialog doc={doc} onSave={(spec) => void save(spec)} onClose={onClose} />;
}

interface PrintPdfDialogProps {
  readonly doc: Design;
  readonly onSave: (spec: PrintPdfSpec) => void;
  readonly onClose: () => void;
}

export function PrintPdfDialog({ doc, onSave, onClose }: PrintPdfDialogProps) {
  const [spec, setSpec] = useState<PrintPdfSpec>(() => ({
    profile: printConditionById(doc.printProfile).id,
    standard: "x1a",
    marks: doc.artboards.some(({ print }) => print?.cropMarks),
    bleed: true,
    boards: "all",
  }));
  const set = (change: Partial<PrintPdfSpec>) => setSpec((old) => ({ ...old, ...change }));
  const pages = ownPages(doc.artboards).length;
  const spots = doc.colorSwatches?.filter(({ spot }) => spot).length ?? 0;
  return (
    <Modal
      title="Print PDF"
      eyebrow="CMYK, PDF/X-1a and spot inks"
      className="vm3-print-pdf"
      onClose={onClose}
    >
      <div className="body">
        <h3>Paper</h3>
        <div className="papers">
          {printConditions.map(({ id, name, note }) => (
            <button
              type="button"
              key={id}
              aria-pressed={spec.profile === id}
              onClick={() => set({ profile: id })}
            >
              <b>{name}</b>
              <small>{note}</small>
            </button>
          ))}
        </div>
        <h3>Standard</h3>
        <ProViewSwitch
          label="Standard"
          value={spec.standard}
          options={[
            { value: "x1a", label: "PDF/X-1a (most printers, KDP, IngramSpark)" },
            { value: "cmyk", label: "CMYK, keep transparency" },
          ]}
          onChange={(standard) => set({ standard })}
        />
        <p>{hints[spec.standard] + inkHint(spots)}</p>
        <CheckBox label="Crop marks" checked={spec.marks} onChange={(marks) => set({ marks })} />
        <CheckBox
          label="Use the document's bleed (print artboards)"
          checked={spec.bleed}
          onChange={(bleed) => set({ bleed })}
        />
        {pages > 1 && (
          <ProViewSwitch
            label="Artboards"
            value={spec.boards}
            options={[
              { value: "all", label: `All ${pages} artboards` },
              { value: "active", label: "This artboard" },
            ]}
            onChange={(boards) => set({ boards })}
          />
        )}
      </div>
      <ProFooter>
        <Button onClick={onClose}>Cancel</Button>
        <Button kind="primary" icon="export" data-focus onClick={() => onSave(spec)}>
          Save print PDF
        </Button>
      </ProFooter>
    </Modal>
  );
}

const hints: Readonly<Record<PrintPdfSpec["standard"], string>> = {
  x1a: "PDF/X-1a has no transparency, so any page with see-through effects, soft shadows or cut-outs is flattened into one sharp CMYK picture at its print resolution; pages without them stay vector. Text is outlined so no fonts are needed.",
  cmyk: "Keeps vectors and transparency, with every colour converted to CMYK. Use it when your printer asks for PDF/X-4-style files. Text is outlined so no fonts are needed.",
};

function inkHint(spots: number): string {
  if (!spots) return "";
  return spots === 1
    ? " 1 spot colour prints as its own ink."
    : ` ${spots} spot colours print as their own inks.`;
}
