/*
 * Lets the user type any artboard size and makes new designs from it. The whole entry is one
 * object in state: plain fields merge their part into it, while a change of unit passes the whole
 * of it through `inUnit`, since width and height depend on the unit. The submit button shows the
 * size in pixels as it stands, and submitting turns the entry into a size spec that is run once
 * the dialog has closed.
 */
import { type ReactNode, useState } from "react";
import { Button, NumberField, Select, TextField } from "../../kit/index.ts";
import { newFromSizeSpec } from "../tabs/new-designs.ts";
import { type CustomSize, customSizeSpec, inUnit, pixelsOf, type SizeUnit } from "./custom-size.ts";

const units: readonly { value: SizeUnit; label: string }[] = [
  { value: "px", label: "Pixels" },
  { value: "in", label: "Inches" },
  { value: "mm", label: "Millimetres" },
  { value: "cm", label: "Centimetres" },
];
/**
 * The select works with text, so the number in state is turned into a string for it and back with
 * `Number`. A resolution in state should be one of these three, or no option matches.
 */
const resolutions = [
  { value: "72", label: "72 ppi · screen" },
  { value: "150", label: "150 ppi" },
  { value: "300", label: "300 ppi · print" },
];
const backgrounds = [
  { value: "#ffffff", label: "White" },
  { value: "#fffdf8", label: "Paper" },
  { value: "#000000", label: "Black" },
  { value: "#1b1424", label: "Night" },
];

/**
 * Width and height stay text, so that a half-typed number isn't changed under the user's hands.
 * The resolution is set from the start, though its field shows only for units other than pixels: a
 * switch to inches begins at 300 ppi.
 */
const firstSize: CustomSize = {
  width: "1080",
  height: "1350",
  unit: "px",
  resolution: 300,
  count: 1,
  background: "#ffffff",
};

/** Artboards of any size; `leave` closes the dialog and then runs what it is given. */
export function CustomSizeForm({ leave }: { readonly leave: (action: () => void) => void }) {
  const [size, setSize] = useState(firstSize);
  // Merges into the latest state rather than the one of this render, so two changes in a row don't
  // undo each other. The swap passes both sides in one call: 1080 × 1350 becomes 1350 × 1080.
  const change = (part: Partial<CustomSize>) => setSize((old) => ({ ...old, ...part }));
  const { width, height, unit, resolution, count, background } = size;
  // A size in pixels passes no second argument; one in inches, millimetres or centimetres passes
  // "layout".
  const create = () =>
    leave(() => void newFromSizeSpec(customSizeSpec(size), unit === "px" ? undefined : "layout"));
  return (
    <>
      <h3>Any size</h3>
      <form
        className="vd-any-size"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew. Handling
          // the submit event lets Enter in a field create the design just as the button does.
          event.preventDefault();
          create();
        }}
      >
        <Labelled text="Width">
          <TextField
            label="Width"
            hideLabel
            inputMode="decimal"
            value={width}
            onChange={(text) => change({ width: text })}
          />
        </Labelled>
        <button
          type="button"
          className="vm3-icon-button"
          title="Swap width and height"
          aria-label="Swap width and height"
          onClick={() => change({ width: height, height: width })}
        >
          ⇄
        </button>
        <Labelled text="Height">
          <TextField
            label="Height"
            hideLabel
            inputMode="decimal"
            value={height}
            onChange={(text) => change({ height: text })}
          />
        </Labelled>
        <Labelled text="Units">
          <Select
            label="Units"
            value={unit}
            options={units}
            onChange={(next) => setSize((old) => inUnit(old, next))}
          />
        </Labelled>
        {unit !== "px" && (
          <Labelled text="Resolution">
            <Select
              label="Resolution"
              value={`${resolution}`}
              options={resolutions}
              onChange={(next) => change({ resolution: Number(next) })}
            />
          </Labelled>
        )}
        <Labelled text="Artboards">
          <NumberField
            label="Artboards"
            caption=""
            min={1}
            max={100}
            value={count}
            onChange={(next) => change({ count: next })}
          />
        </Labelled>
        <Labelled text="Background">
          <Select
            label="Background"
            value={background}
            options={backgrounds}
            onChange={(next) => change({ background: next })}
          />
        </Labelled>
        <Button kind="primary" submit>
          Create · {pixelsOf(width, size)} × {pixelsOf(height, size)} px
        </Button>
      </form>
    </>
  );
}

/** The field names itself to assistive technology. */
const Labelled = ({ text, children }: { readonly text: string; readonly children: ReactNode }) => (
  <div>
    <small aria-hidden="true">{text}</small>
    {children}
  </div>
);
