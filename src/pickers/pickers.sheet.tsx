import { useEffect, useState } from "react";
import type { Sample } from "../../tests/sheet/sample.ts";
import { createStore } from "../base/store.ts";
import type { Gradient } from "../design/records/index.ts";
import "../kit/icons/app-icons.ts";
import { ColourField } from "../kit/index.ts";
import { BlendModePicker } from "./blend-mode-picker/blend-mode-picker.tsx";
import { ColourPanel } from "./colour/colour-panel.tsx";
import { ColourPickerPopover } from "./colour/colour-picker-popover.tsx";
import { editorPickerSwatches } from "./colour/default-swatches.ts";
import type { ColourTarget } from "./colour/fill-stroke-swatches.tsx";
import { FillEditor } from "./fill-editor/fill-editor.tsx";
import { FontPicker } from "./font-picker/font-picker.tsx";
import { type Row, recordSource } from "./rows/row.ts";
import { Rows } from "./rows/rows.tsx";

const designColours = ["#12303a", "#efa98f", "#fff3d8", "#c9764f", "#1f6d63"];

const samples: Sample[] = [
  { name: "Colour panel, docked", render: () => <Colours part="docked" /> },
  { name: "Colour panel, floating", render: () => <Colours /> },
  { name: "Swatches", render: () => <Colours part="swatches" /> },
  { name: "Fill editor", render: () => <Fill /> },
  { name: "Blend modes", render: () => <Blend /> },
  { name: "Fonts", render: () => <Fonts /> },
  { name: "Colour picker", render: () => <Picker /> },
  { name: "Rows of an inspector", render: () => <Inspector /> },
];

export default samples;

function Colours({ part }: { readonly part?: string }) {
  const [colours, setColours] = useState({ fill: "#efa98f", stroke: "none" });
  const [active, setActive] = useState<ColourTarget>("fill");
  return (
    <div style={{ width: "var(--panel)" }}>
      <ColourPanel
        {...colours}
        active={active}
        onActive={setActive}
        onChange={(target, colour) => setColours((old) => ({ ...old, [target]: colour }))}
        onSwap={() => setColours({ fill: colours.stroke, stroke: colours.fill })}
        onDefault={() => setColours({ fill: "#ffffff", stroke: "#000000" })}
        onClose={() => {}}
        designColours={designColours}
        targetLabel="Moon"
        part={part}
      />
    </div>
  );
}

const settings = createStore({
  x: -540,
  scale: 1.024,
  opacity: 0.8,
  easing: "inout",
  colour: "#efa98f",
  glow: true,
  name: "The Glasshouse",
});
type Settings = ReturnType<typeof settings.get>;

const settingRows: readonly Row<keyof Settings>[] = [
  { label: "Position X", field: "x", min: -1280, max: 1280, step: 1, reset: 0, keyed: true },
  { label: "Scale", field: "scale", min: 0, max: 5, step: 0.005, reset: 1, digits: 3, keyed: true },
  { label: "Opacity", field: "opacity", min: 0, max: 100, step: 1, reset: 100, times: 100, unit: "%" },
  {
    kind: "choice",
    label: "Easing",
    field: "easing",
    options: [
      { value: "linear", label: "Linear" },
      { value: "inout", label: "Ease in & out" },
    ],
  },
  { kind: "colour", label: "Colour", field: "colour" },
  { kind: "switch", label: "Glow", field: "glow" },
  { kind: "text", label: "Name", field: "name" },
];

const nothing = () => {};
const settingSource = {
  ...recordSource(settings, (state) => state, settings.patch),
  keys: {
    state: (field: string) => (field === "x" ? ("has" as const) : ("on" as const)),
    toggle: nothing,
    go: nothing,
  },
};

const Inspector = () => (
  <div style={{ width: "var(--clip-inspector)", padding: "0 var(--space-3)" }}>
    <Rows rows={settingRows} source={settingSource} />
  </div>
);

function Fill() {
  const [colour, setColour] = useState("#efa98f");
  const [gradient, setGradient] = useState<Gradient | undefined>({
    type: "linear",
    angle: 148,
    stops: [
      { offset: 0, color: "#fff3d8" },
      { offset: 0.5, color: "#c9764f" },
      { offset: 1, color: "#efa98f" },
    ],
    from: { x: 0, y: 0 },
  });
  return (
    <div style={{ width: "var(--panel)", padding: "0 var(--space-3)" }}>
      <FillEditor
        label="Fill"
        allowNone
        colour={colour}
        gradient={gradient}
        onColour={setColour}
        onGradient={setGradient}
      />
    </div>
  );
}

function Blend() {
  useEffect(() => document.querySelector<HTMLElement>(".vm3-blend button")!.click(), []);
  return (
    <div style={{ width: "var(--menu)", height: "var(--list-high)" }}>
      <BlendModePicker value="screen" onPreview={() => {}} onChange={() => {}} />
    </div>
  );
}

function Picker() {
  const [colour, setColour] = useState("#efa98f");
  useEffect(() => {
    document.querySelector<HTMLElement>("[data-picked] input[type=color]")!.click();
  }, []);
  return (
    <div data-picked style={{ width: "var(--menu)" }}>
      <ColourField label="Fill" allowNone value={colour} onChange={setColour} />
      <ColourPickerPopover
        scope="[data-picked]"
        designColours={designColours}
        swatches={editorPickerSwatches}
      />
    </div>
  );
}

function Fonts() {
  const [family, setFamily] = useState("Playfair Display");
  useEffect(() => document.querySelector<HTMLElement>(".vm3-font button")!.click(), []);
  return (
    <div style={{ width: "var(--panel)", height: "var(--font-list)" }}>
      <FontPicker value={family} onChange={setFamily} used={["Playfair Display", "Lora"]} />
    </div>
  );
}
