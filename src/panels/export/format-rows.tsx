/*
 * Edits the list of formats to export, without holding any state of its own. A FormatRow reports
 * just the fields that a control touched; FormatRows merges them into that row through a helper
 * that keeps suffix and size in step with the format, and hands a new array to onChange. The
 * buttons below the list either append a row or put a whole new list in its place.
 */
import type { ExportRow } from "../../formats/export/job.ts";
import {
  exportFormat,
  exportFormats,
  exportScales,
  newExportRow,
  scaleSuffix,
} from "../../formats/export/rows.ts";
import { Button, CheckBox, IconButton, NumberField, Select, TextField } from "../../kit/index.ts";

interface FormatRowsProps {
  readonly rows: readonly ExportRow[];
  readonly onChange: (rows: readonly ExportRow[]) => void;
  /** Some artboard has a print set-up */
  readonly printable: boolean;
  readonly onPrint: () => void;
  /** What is exported has no background anyway */
  readonly clear: boolean;
}

/** The name of a print file goes with the format that it was for. */
function changed(row: ExportRow, patch: Partial<ExportRow>): ExportRow {
  // Only an untouched "-print" is cleared; a suffix that the user typed stays when the format
  // changes.
  const leavesPrint = patch.format && patch.format !== "pdf" && row.suffix === printSuffix;
  // Vector formats show no size choice, so an earlier one must not linger unseen: a row of 2048 px
  // with "-2048w" goes back to scale 1, no width and the suffix of that scale.
  const noSize = patch.format && exportFormat(patch.format).vector;
  // Later spreads win: the size reset overrides the cleared suffix, and what the user chose comes
  // last.
  return { ...row, ...(leavesPrint && { suffix: "" }), ...(noSize && sizeOf("1x")), ...patch };
}

const printSuffix = "-print";

export function FormatRows({ rows, onChange, printable, onPrint, clear }: FormatRowsProps) {
  // Replaces all rows by a single PDF row before onPrint is called; other formats in the list are
  // dropped.
  const printPDF = () => {
    onChange([{ ...newExportRow("pdf"), suffix: printSuffix }]);
    onPrint();
  };
  return (
    <>
      <ul className={`vm3-export-rows ${rows.length > 1 ? "several" : ""}`}>
        {rows.map((row) => (
          <li key={row.id}>
            <FormatRow
              row={row}
              clear={clear}
              onChange={(patch) =>
                onChange(rows.map((other) => (other === row ? changed(row, patch) : other)))
              }
            />
            {rows.length > 1 && (
              <IconButton
                small
                icon="close"
                label="Remove format"
                onClick={() => onChange(rows.filter((other) => other !== row))}
              />
            )}
          </li>
        ))}
      </ul>
      <div className="vm3-row">
        <Button kind="quiet" icon="plus" onClick={() => onChange([...rows, newExportRow("png", 2)])}>
          Add size or format
        </Button>
        <Button
          kind="quiet"
          onClick={() => onChange([newExportRow(), newExportRow("png", 2), newExportRow("webp")])}
        >
          Social set
        </Button>
        {printable && (
          <Button
            kind="quiet"
            title="In RGB, with crop marks. For CMYK take File › Print PDF (CMYK, PDF/X-1a)…"
            onClick={printPDF}
          >
            Print PDF
          </Button>
        )}
      </div>
    </>
  );
}

const widths = [1080, 2048, 600];
const formatOptions = exportFormats.map(({ id, label }) => ({ value: id, label }));
/**
 * The last letter tells the two kinds apart when sizeOf reads a value back: "2x" is a scale,
 * "1080w" a width in pixels.
 */
const sizeOptions = [
  ...exportScales.map((scale) => ({ value: `${scale}x`, label: `${scale}×` })),
  ...widths.map((width) => ({ value: `${width}w`, label: `${width} px wide` })),
];

/**
 * parseFloat stops at the letter, so "2048w" gives width 2048 and suffix "-2048w". A scale has to
 * clear the width, since the size choice shows the width whenever there is one. Either choice
 * overwrites a suffix typed before.
 */
function sizeOf(choice: string): Pick<ExportRow, "suffix"> & Partial<ExportRow> {
  const number = Number.parseFloat(choice);
  if (choice.endsWith("w")) return { width: number, suffix: `-${number}w` };
  return { scale: number, width: undefined, suffix: scaleSuffix(number) };
}

interface FormatRowProps {
  readonly row: ExportRow;
  readonly clear: boolean;
  readonly onChange: (patch: Partial<ExportRow>) => void;
}

/**
 * Which controls appear depends on the format's vector, quality and transparent flags. The suffix
 * loses each character other than ASCII letters, digits and _ @ . - while it is typed, so "my
 * file/2" becomes "myfile2". With clear set, the background box is ticked and locked, but the
 * row's own value stays as it was.
 */
function FormatRow({ row, clear, onChange }: FormatRowProps) {
  const format = exportFormat(row.format);
  return (
    <>
      <Select
        label="Format"
        value={row.format}
        options={formatOptions}
        onChange={(id) => onChange({ format: id })}
      />
      {!format.vector && (
        <Select
          label="Size"
          value={row.width ? `${row.width}w` : `${row.scale}x`}
          options={sizeOptions}
          onChange={(choice) => onChange(sizeOf(choice))}
        />
      )}
      <TextField
        label="File name suffix"
        hideLabel
        placeholder="suffix"
        value={row.suffix}
        onChange={(text) => onChange({ suffix: text.replace(/[^\w@.-]/g, "") })}
      />
      {format.quality && (
        <NumberField
          label="Quality"
          value={row.quality}
          min={40}
          max={100}
          onChange={(quality) => onChange({ quality })}
        />
      )}
      {format.transparent && (
        <CheckBox
          label="No background"
          checked={clear || row.transparent}
          disabled={clear}
          onChange={(transparent) => onChange({ transparent })}
        />
      )}
    </>
  );
}
