import { roundTo } from "../../base/maths.ts";
import {
  inchesToUnit,
  printPixelSize,
  printSpecLabel,
  spineFitsText,
  spineWidth,
} from "../../design/sizes/print-geometry.ts";
import { printProducts, trimSizes } from "../../design/sizes/print-tables.ts";
import { Button, NumberField, ProFooter, SegmentedControl, Select } from "../../kit/index.ts";
import { SizeCard, SizeCards } from "../size-card/size-card.tsx";
import { CoverWrapDiagram } from "./cover-wrap-diagram.tsx";
import { type PrintChoice, printRequest, printSpecFor, type WantedSize } from "./size-request.ts";

interface PrintPageProps {
  readonly choice: PrintChoice;
  readonly onChange: (choice: PrintChoice) => void;
  readonly onCreate: (size: WantedSize) => void;
}

/** Book covers with back and spine, and printed pieces with their bleed. */
export function PrintPage({ choice, onChange, onCreate }: PrintPageProps) {
  const set = (part: Partial<PrintChoice>) => onChange({ ...choice, ...part });
  return (
    <>
      <div className="body">
        <SegmentedControl
          label="Print"
          value={choice.kind}
          options={[
            { value: "cover-wrap", label: "Book cover wrap" },
            { value: "page", label: "Bookmarks, cards & posters" },
          ]}
          onChange={(kind) => set({ kind })}
        />
        {choice.kind === "cover-wrap" ? (
          <CoverWrap choice={choice} set={set} />
        ) : (
          <SizeCards>
            {printProducts.map(({ id, name, w, h, unit }) => (
              <SizeCard
                key={id}
                shape={{ width: w, height: h }}
                name={name}
                note={`${w} × ${h} ${unit} + bleed`}
                chosen={id === choice.product}
                onPress={() => set({ product: id })}
              />
            ))}
          </SizeCards>
        )}
      </div>
      <ProFooter>
        <small>{printSpecLabel(printSpecFor(choice))}</small>
        <Button kind="primary" onClick={() => onCreate(printRequest(choice))}>
          Create
        </Button>
      </ProFooter>
    </>
  );
}

interface CoverWrapProps {
  readonly choice: PrintChoice;
  readonly set: (part: Partial<PrintChoice>) => void;
}

function CoverWrap({ choice, set }: CoverWrapProps) {
  const { trim, pages, paper, printer, binding, dpi } = choice;
  const spec = printSpecFor(choice);
  const { width, height } = printPixelSize(spec);
  const spine = inchesToUnit(spineWidth(pages, paper, printer, binding), spec.unit);
  return (
    <div className="wrap">
      <div className="fields">
        <Select
          label="Trim size"
          showLabel
          value={trim}
          options={trimSizes.map(({ id, name }) => ({ value: id, label: name }))}
          onChange={(value) => set({ trim: value })}
        />
        <NumberField
          label="Pages"
          min={1}
          max={1500}
          value={pages}
          onChange={(value) => set({ pages: value })}
        />
        <Select
          label="Paper"
          showLabel
          value={paper}
          options={[
            { value: "cream", label: "Cream" },
            { value: "white", label: "White" },
            { value: "colour", label: "Premium colour" },
          ]}
          onChange={(value) => set({ paper: value })}
        />
        <Select
          label="Printer"
          showLabel
          value={printer}
          options={[
            { value: "kdp", label: "Amazon KDP" },
            { value: "ingram", label: "IngramSpark (check their template)" },
          ]}
          onChange={(value) => set({ printer: value })}
        />
        <Select
          label="Binding"
          showLabel
          value={binding}
          options={[
            { value: "paperback", label: "Paperback" },
            { value: "hardcover", label: "Hardcover case laminate" },
          ]}
          onChange={(value) => set({ binding: value })}
        />
        <Select
          label="Resolution"
          showLabel
          value={`${dpi}`}
          options={[
            { value: "300", label: "300 dpi (print)" },
            { value: "150", label: "150 dpi (proof)" },
          ]}
          onChange={(value) => set({ dpi: Number(value) })}
        />
      </div>
      <section className="summary">
        <CoverWrapDiagram spec={spec} />
        <p>
          <b>
            Spine {roundTo(spine, spec.unit === "mm" ? 1 : 3)} {spec.unit}
          </b>{" "}
          · {width} × {height} px
        </p>
        {!spineFitsText(pages) && (
          <p className="warning">Under 80 pages: KDP won't print text on the spine.</p>
        )}
        <small>
          Bleed, trim, safe zones, spine folds and the barcode box are drawn as guides. Export → Print PDF
          writes the exact page size with crop marks.
        </small>
      </section>
    </div>
  );
}
