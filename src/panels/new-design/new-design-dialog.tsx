import { type ReactNode, useState } from "react";
import type { CanvasPreset, SizeSpec } from "../../design/records/index.ts";
import { canvasPresets } from "../../design/sizes/canvas-presets.ts";
import { digitalCoverSizes } from "../../design/sizes/print-tables.ts";
import {
  Button,
  CheckBox,
  ColourField,
  Modal,
  NumberField,
  ProFooter,
  SegmentedControl,
  Select,
} from "../../kit/index.ts";
import { SizeCard, SizeCards } from "../size-card/size-card.tsx";
import { PrintPage } from "./print-page.tsx";
import {
  type CustomChoice,
  customRequest,
  type PrintChoice,
  requestFor,
  type SetOptions,
  type WantedSize,
} from "./size-request.ts";
import "./new-design.css";

export type SizeKind = "screen" | "print" | "ebook" | "custom";

interface NewDesignDialogProps {
  readonly title?: string;
  readonly initialTab?: SizeKind;
  readonly onClose: () => void;
  readonly onCreate: (spec: SizeSpec) => void;
}

const kinds: readonly { value: SizeKind; label: string }[] = [
  { value: "screen", label: "Social & screen" },
  { value: "print", label: "Print" },
  { value: "ebook", label: "eBook & audio" },
  { value: "custom", label: "Custom" },
];

const firstOptions: SetOptions = {
  count: 1,
  carousel: false,
  seamless: false,
  background: "#fffdf8",
  layout: "row",
  columns: 3,
  spacing: 120,
};
const firstPrint: PrintChoice = {
  kind: "cover-wrap",
  trim: "6x9",
  pages: 320,
  paper: "cream",
  printer: "kdp",
  binding: "paperback",
  product: "bookmark",
  dpi: 300,
};
const firstCustom: CustomChoice = { width: 1200, height: 1500, unit: "px", dpi: 300, bleed: 0 };

/** Chooses the size of new artboards, or of a design for print. */
export function NewDesignDialog(props: NewDesignDialogProps) {
  const { title = "New artboard", initialTab = "screen", onClose, onCreate } = props;
  const [kind, setKind] = useState(initialTab);
  const [options, setOptions] = useState(firstOptions);
  const [print, setPrint] = useState(firstPrint);
  const [custom, setCustom] = useState(firstCustom);
  const create = (size: WantedSize, set?: CanvasPreset) => {
    onCreate(requestFor(size, options, set));
    onClose();
  };
  const common = <ArtboardOptions options={options} onChange={setOptions} />;
  return (
    <Modal title={title} eyebrow="SET UP YOUR CANVAS" onClose={onClose} wide className="vm3-new-design">
      <SegmentedControl label="Kind" value={kind} options={kinds} onChange={setKind} />
      {kind === "screen" && <ScreenPage onCreate={create}>{common}</ScreenPage>}
      {kind === "print" && <PrintPage choice={print} onChange={setPrint} onCreate={create} />}
      {kind === "ebook" && (
        <div className="body">
          <SizeCards>
            {digitalCoverSizes.map(({ id, name, w, h }) => (
              <SizeCard
                key={id}
                shape={{ width: w, height: h }}
                name={name}
                note={`RGB · ${w} × ${h}`}
                onPress={() =>
                  create({
                    name: name.replace(/ ·.*/, ""),
                    width: w,
                    height: h,
                    print: { kind: "ebook", unit: "in", dpi: 300, trimW: w, trimH: h, bleed: 0 },
                  })
                }
              />
            ))}
          </SizeCards>
          {common}
        </div>
      )}
      {kind === "custom" && (
        <CustomPage choice={custom} onChange={setCustom} onCreate={create}>
          {common}
        </CustomPage>
      )}
    </Modal>
  );
}

const categories = ["All", "Social", "Reader", "Author", "Book", "Pinterest"] as const;

interface ScreenPageProps {
  readonly onCreate: (size: WantedSize, set?: CanvasPreset) => void;
  readonly children: ReactNode;
}

function ScreenPage({ onCreate, children }: ScreenPageProps) {
  const [category, setCategory] = useState<(typeof categories)[number]>("All");
  const withSets = category === "All" || category === "Social";
  const sizeOf = ({ name, width, height }: CanvasPreset) => ({ name, width, height });
  return (
    <div className="body">
      <SegmentedControl
        label="Category"
        value={category}
        options={categories.map((value) => ({ value, label: value }))}
        onChange={setCategory}
      />
      {withSets && (
        <>
          <h3>Sets of artboards</h3>
          <SizeCards>
            {canvasPresets
              .filter((preset) => preset.artboards)
              .map((preset) => {
                const { id, name, note, artboards = 1, width, height, seamless } = preset;
                const columns = preset.columns ?? Math.min(3, artboards);
                const rows = preset.columns ? Math.ceil(artboards / columns) : 1;
                return (
                  <SizeCard
                    key={id}
                    shape={{ width: width * columns, height: height * rows, cells: columns * rows, columns }}
                    name={name}
                    note={`${artboards} × ${width} × ${height}${seamless ? " · touching" : ""}`}
                    title={note}
                    onPress={() => onCreate(sizeOf(preset), preset)}
                  />
                );
              })}
          </SizeCards>
          <h3>Single artboards</h3>
        </>
      )}
      <SizeCards>
        {canvasPresets
          .filter((preset) => !preset.artboards && (category === "All" || preset.group === category))
          .map((preset) => (
            <SizeCard
              key={preset.id}
              shape={preset}
              name={preset.name}
              note={`${preset.width} × ${preset.height}`}
              onPress={() => onCreate(sizeOf(preset))}
            />
          ))}
      </SizeCards>
      {children}
    </div>
  );
}

interface CustomPageProps {
  readonly choice: CustomChoice;
  readonly onChange: (choice: CustomChoice) => void;
  readonly onCreate: (size: WantedSize) => void;
  readonly children: ReactNode;
}

function CustomPage({ choice, onChange, onCreate, children }: CustomPageProps) {
  const { width, height, unit, dpi, bleed } = choice;
  const set = (part: Partial<CustomChoice>) => onChange({ ...choice, ...part });
  const wanted = customRequest(choice);
  const decimals = unit === "px" ? 0 : unit === "mm" ? 1 : 3;
  return (
    <>
      <div className="body">
        <div className="fields">
          <NumberField
            label="Width"
            min={unit === "px" ? 1 : 0.01}
            precision={decimals}
            value={width}
            onChange={(value) => set({ width: value })}
          />
          <NumberField
            label="Height"
            min={unit === "px" ? 1 : 0.01}
            precision={decimals}
            value={height}
            onChange={(value) => set({ height: value })}
          />
          <Select
            label="Units"
            showLabel
            value={unit}
            options={[
              { value: "px", label: "Pixels" },
              { value: "in", label: "Inches" },
              { value: "mm", label: "Millimetres" },
            ]}
            onChange={(value) => set({ unit: value })}
          />
          {unit !== "px" && (
            <>
              <NumberField
                label="DPI"
                min={72}
                max={600}
                value={dpi}
                onChange={(value) => set({ dpi: value })}
              />
              <NumberField
                label={`Bleed (${unit})`}
                min={0}
                step={unit === "mm" ? 0.5 : 0.025}
                precision={decimals}
                value={bleed}
                onChange={(value) => set({ bleed: value })}
              />
            </>
          )}
          <Button kind="quiet" onClick={() => set({ width: height, height: width })}>
            Swap orientation
          </Button>
        </div>
        {children}
      </div>
      <ProFooter>
        <small>
          {wanted.width} × {wanted.height} px
        </small>
        <Button kind="primary" onClick={() => onCreate(wanted)}>
          Create
        </Button>
      </ProFooter>
    </>
  );
}

interface ArtboardOptionsProps {
  readonly options: SetOptions;
  readonly onChange: (options: SetOptions) => void;
}

function ArtboardOptions({ options, onChange }: ArtboardOptionsProps) {
  const { count, carousel, seamless, background, layout, columns, spacing } = options;
  const set = (part: Partial<SetOptions>) => onChange({ ...options, ...part });
  return (
    <section className="options">
      <div className="fields">
        <NumberField
          label="Artboards"
          min={1}
          max={30}
          value={count}
          onChange={(value) => set({ count: value })}
        />
        {count > 1 && (
          <SegmentedControl
            label="Layout"
            value={layout}
            options={[
              { value: "row", label: "In a row" },
              { value: "grid", label: "Grid" },
            ]}
            onChange={(value) => set({ layout: value })}
          />
        )}
        {count > 1 && layout === "grid" && (
          <NumberField
            label="Columns"
            min={1}
            max={9}
            value={columns}
            onChange={(value) => set({ columns: value })}
          />
        )}
        {count > 1 && (
          <NumberField
            label="Spacing (px)"
            min={0}
            max={2000}
            disabled={seamless}
            value={seamless ? 0 : spacing}
            onChange={(value) => set({ spacing: value })}
          />
        )}
        <ColourField label="Background" value={background} onChange={(value) => set({ background: value })} />
      </div>
      <div className="fields">
        <CheckBox
          label="Carousel (slides)"
          checked={carousel}
          onChange={(value) => set({ carousel: value })}
        />
        <CheckBox
          label="Seamless — slides touch so art can run across them"
          checked={seamless}
          onChange={(value) => set({ seamless: value })}
        />
      </div>
    </section>
  );
}
