/*
 * Shows the kit's controls as three samples: a sheet with a table of states beside opened menus, a
 * popover and toasts; a question; and the controls of films. The table calls each entry of `rows`
 * once per column, and the cell's class from `marks` stands for the hand. Those classes take
 * effect because `drawHandStates` copies the page's style rules with `:hover` and its like
 * rewritten to match them. Menus and popover are opened by clicks from effects after mounting.
 * Small local states hold many of the values, so those controls can also be tried by hand.
 */
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from "react";
import type { Sample } from "../../tests/sheet/sample.ts";
import { QuestionDialog } from "./dialogs/questions.tsx";
import { type Toast, ToastList } from "./dialogs/toasts.tsx";
import {
  Button,
  CheckBox,
  ColourField,
  Icon,
  IconButton,
  KeyframedSlider,
  Knob,
  LevelMeter,
  MenuBar,
  type MenuItem,
  NumberField,
  Plot,
  Popover,
  SegmentedControl,
  Select,
  Slider,
  Switch,
  Tabs,
  TextField,
} from "./index.ts";
import "./icons/app-icons.ts";
import "./controls.sheet.css";

/** Every control in every state: the states that only a hand can bring are drawn by the same rules. */
const samples: Sample[] = [
  { name: "Controls", render: () => <Sheet /> },
  { name: "Question", render: () => <QuestionDialog question={closing} reply={nothing} /> },
  { name: "Controls of films and scenes", render: () => <FilmControls /> },
];

/**
 * The `render` functions read constants that are set further down, such as `closing`, so they may
 * run only after the whole module has been evaluated.
 */
export default samples;

const nothing = () => {};
/**
 * The order matters: `marks` runs parallel to it, and the cells in `rows` go by the index, 2 for
 * "Pressed or on" and 3 for "Focus". A new state needs its place in both lists, and `colSpan` and
 * the five starts of "Slider with a centre" have to follow.
 */
const states = ["Rest", "Hover", "Pressed or on", "Focus", "Disabled"] as const;
/**
 * Rest needs no class, and "Disabled" has none because it reaches the control as a property
 * instead.
 */
const marks = ["", "state-hover", "state-active", "state-focus", ""];

function Sheet() {
  // A layout effect runs when the markup is in the page but not yet painted, so the first picture
  // already has the states.
  useLayoutEffect(drawHandStates, []);
  return (
    <div className="control-sheet">
      <div>
        <States />
        <Accents />
      </div>
      <div className="open">
        <OpenMenus />
        <OpenPopover />
        <ToastList toasts={toasts} />
      </div>
    </div>
  );
}

/** As wide as an inspector */
function FilmControls() {
  const [value, setValue] = useState(0.4);
  // A point's index serves as its id. When the plot reports "1", `old.with(1, to)` puts the moved
  // point in the second place of a new array, so React sees a change.
  const [points, setPoints] = useState([
    { x: 0, y: 0 },
    { x: 0.4, y: 0.6 },
    { x: 1, y: 1 },
  ]);
  // Spread into every slider and knob below, so moving one moves them all. The range from -1 to 1
  // with its reset at 0 leaves room on both sides of the starting 0.4.
  const line = { min: -1, max: 1, reset: 0, value, onChange: setValue };
  // Each slider with keys adds its own `state` to these, so that "none", "has" and "on" are seen
  // below each other.
  const key = { onClick: nothing, onPrevious: nothing, onNext: nothing };
  return (
    <div className="film-controls">
      <div>
        <KeyframedSlider label="Position X" {...line} keys={{ ...key, state: "none" }} />
        <KeyframedSlider label="Scale" {...line} unit="×" keys={{ ...key, state: "has" }} />
        <KeyframedSlider label="Rotation" {...line} digits={1} unit="°" keys={{ ...key, state: "on" }} />
        <KeyframedSlider label="Hue" {...line} gradient="linear-gradient(90deg, var(--spectrum))" />
        <KeyframedSlider label="Pan" {...line} disabled />
        <div className="vm3-row">
          <Icon name="minus" size={16} />
          <Slider label="Zoom" bare step={0.01} {...line} />
          <Icon name="plus" size={16} />
        </div>
      </div>
      <div className="vm3-row">
        <Knob label="Low dB" bipolar digits={1} {...line} />
        <Knob label="Threshold" unit=" dB" digits={1} {...line} />
        <Knob label="Ceiling" disabled {...line} />
        <LevelMeter read={() => 0.1} wake={asleep} />
        <LevelMeter read={() => [0.5, 0.9]} wake={asleep} stereo />
      </div>
      <div className="plot">
        <Plot
          label="Curve"
          x={unit}
          y={unit}
          curves={[
            { id: "before", at: (x) => x, look: "dashed" },
            { id: "after", at: (x) => x ** 0.6, fillTo: 0 },
          ]}
          points={points.map((point, at) => ({ ...point, id: String(at), label: `Point ${at + 1}` }))}
          needle={0.7}
          onPress={(_, point) =>
            point === undefined
              ? undefined
              : { move: (to) => setPoints((old) => old.with(Number(point), to)) }
          }
        />
      </div>
    </div>
  );
}

/**
 * Both axes run from 0 to 1. The curves stay within that, since `x ** 0.6` also leads from 0 to 1.
 */
const unit = [0, 1] as const;
/**
 * Never calls whatever it is given, and returns a function that does nothing. The meters' `read`
 * gives fixed numbers, so there is no change to tell them of.
 */
const asleep = () => nothing;

function States() {
  // Has to be one of the labels in lower case, as `named` makes the values; with another text no
  // tab would be selected.
  const [tab, setTab] = useState("properties");
  const [place, setPlace] = useState("centre");
  return (
    <table className="states">
      <thead>
        <tr>
          <th />
          {states.map((state) => (
            <th key={state}>{state}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {Object.entries(rows).map(([name, cell]) => (
          <tr key={name}>
            <th>{name}</th>
            {states.map((state, index) => (
              <td key={state} className={marks[index]}>
                {cell(state === "Disabled", index)}
              </td>
            ))}
          </tr>
        ))}
        <tr>
          <th>Tabs</th>
          <td colSpan={5}>
            <Tabs
              label="Panels"
              value={tab}
              onChange={setTab}
              options={named("Properties", "Adjustments", "History")}
            >
              <IconButton icon="chevron-down" label="Fold" small size={16} />
            </Tabs>
          </td>
        </tr>
        <tr>
          <th>Segments</th>
          <td colSpan={5}>
            <SegmentedControl
              label="Stroke position"
              value={place}
              onChange={setPlace}
              options={named("Outside", "Centre", "Inside")}
            />
          </td>
        </tr>
      </tbody>
    </table>
  );
}

/**
 * "Centre" becomes the value "centre" with the label "Centre". The pasteboards in `Accents` take
 * their attribute from it too.
 */
const named = (...labels: string[]) => labels.map((label) => ({ value: label.toLowerCase(), label }));

/**
 * The key is the heading of the row, and rows appear in the order written here. `States` calls
 * these as plain functions, not as components, so they must not use hooks themselves; a cell that
 * needs a state wraps its control in `Held`.
 */
const rows: Record<string, (disabled: boolean, index: number) => ReactNode> = {
  Primary: (disabled) => (
    <Button kind="primary" disabled={disabled}>
      Create
    </Button>
  ),
  Button: (disabled) => <Button disabled={disabled}>Cancel</Button>,
  Destructive: (disabled) => (
    <Button kind="danger" disabled={disabled}>
      Delete
    </Button>
  ),
  Quiet: (disabled) => (
    <Button kind="quiet" icon="save" disabled={disabled}>
      Save as
    </Button>
  ),
  // In the column "Pressed or on" the class draws the press, while `active` shows the toggle as
  // on.
  Icon: (disabled, index) => (
    <IconButton icon="flip-h" label="Flip horizontally" disabled={disabled} active={index === 2} />
  ),
  Number: (disabled) => (
    <Held start={860}>
      {(value, set) => <NumberField label="W" suffix="px" value={value} onChange={set} disabled={disabled} />}
    </Held>
  ),
  "Number, mixed": (disabled) => (
    <NumberField label="Size" mixed suffix="px" value={24} onChange={nothing} disabled={disabled} />
  ),
  Slider: (disabled) => (
    <Held start={64}>
      {(value, set) => (
        <Slider
          label="Opacity"
          min={0}
          max={100}
          format={(shown) => `${shown}%`}
          value={value}
          onChange={set}
          disabled={disabled}
        />
      )}
    </Held>
  ),
  "Slider with a centre": (disabled, index) => (
    <Held start={[30, -45, 70, 15, 30][index]}>
      {(value, set) => (
        <Slider
          label="Bend"
          min={-100}
          max={100}
          centre={0}
          value={value}
          onChange={set}
          disabled={disabled}
        />
      )}
    </Held>
  ),
  Colour: (disabled) => (
    <Held start="#efa98f">
      {(value, set) => <ColourField label="Fill" value={value} onChange={set} disabled={disabled} />}
    </Held>
  ),
  "No colour": (disabled) => (
    <Held start="none">
      {(value, set) => (
        <ColourField label="Line" allowNone value={value} onChange={set} disabled={disabled} />
      )}
    </Held>
  ),
  // Columns 2 and 3 hold a text; the others are empty and show the placeholder, the disabled one
  // included.
  Text: (disabled, index) => (
    <Held start={index === 2 || index === 3 ? "lantern" : ""}>
      {(value, set) => (
        <TextField
          label="Find a layer"
          icon="search"
          placeholder="Find a layer"
          value={value}
          onChange={set}
          disabled={disabled}
        />
      )}
    </Held>
  ),
  Picker: (disabled) => (
    <Held start="normal">
      {(value, set) => (
        <Select
          label="Mode"
          value={value}
          options={named("Normal", "Screen")}
          onChange={set}
          disabled={disabled}
        />
      )}
    </Held>
  ),
  "Check box": (disabled, index) => (
    <Held start={index > 1}>
      {(value, set) => <CheckBox label="Smart guides" checked={value} onChange={set} disabled={disabled} />}
    </Held>
  ),
  // Off in the first two columns, on from index 2, so the disabled switch is drawn as on.
  Switch: (disabled, index) => (
    <Held start={index > 1}>
      {(value, set) => <Switch label="Live" checked={value} onChange={set} disabled={disabled} />}
    </Held>
  ),
};

interface HeldProps<Value> {
  /**
   * Counts only when the control first appears; a later change of it doesn't reach the state.
   */
  readonly start: Value;
  readonly children: (value: Value, set: (value: Value) => void) => ReactNode;
}

/**
 * Keeps a value for one control and hands it, with its setter, to the function given as its child.
 * Each cell has its own, so dragging one slider leaves the other columns alone.
 */
function Held<Value>({ start, children }: HeldProps<Value>) {
  const [value, setValue] = useState(start);
  return children(value, setValue);
}

function Accents() {
  // The keys go into `data-accent`; the texts are only headings.
  const accents = { lilac: "Lilac", pink: "Shell pink", mint: "Sea glass", gold: "Lamplight" };
  return (
    <div className="accents">
      {Object.entries(accents).map(([accent, name]) => (
        <div key={accent} data-accent={accent}>
          <b>{name}</b>
          <Button kind="primary" icon="export">
            Export
          </Button>
          <div className="state-focus">
            <Slider label="Size" min={0} max={100} value={40} onChange={nothing} />
          </div>
        </div>
      ))}
      {named("Night", "Grey", "Light").map(({ value, label }) => (
        <figure key={value} data-pasteboard={value}>
          {label}
        </figure>
      ))}
    </div>
  );
}

/**
 * All four menus of the bar share this list. Its entries cover submenus, dividers, shortcuts and
 * the dangerous, disabled and checked looks; none carries an action.
 */
const layerMenu: readonly MenuItem[] = [
  { label: "New", items: [{ label: "Layer" }] },
  { label: "Duplicate layer" },
  { label: "Delete layer", danger: true },
  "divider",
  {
    label: "Layer style",
    items: [
      { label: "Blending options…" },
      { label: "Drop shadow…" },
      { label: "Outer glow…" },
      "divider",
      { label: "Copy layer style" },
      { label: "Paste layer style", disabled: true },
    ],
  },
  { label: "Layer mask", items: [{ label: "Reveal all" }] },
  "divider",
  { label: "Create clipping mask", shortcut: "Alt+Ctrl+G", checked: true },
  { label: "Release clipping mask", shortcut: "Alt+Ctrl+7" },
  "divider",
  { label: "Group layers" },
  { label: "Ungroup layers", shortcut: "Shift+Ctrl+G", disabled: true },
  { label: "Lock layers", shortcut: "Ctrl+/" },
];

function OpenMenus() {
  const bar = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // Compares the whole text, so "Layer" doesn't hit "Layer style" or "Layer mask". Where no
    // button matches, nothing is clicked.
    const press = (text: string) =>
      [...bar.current!.querySelectorAll("button")].find((button) => button.textContent === text)?.click();
    press("Layer");
    // The entry is in the page only after React has rendered the menu that the first click opened,
    // so this click waits for a later task.
    setTimeout(() => press("Layer style"));
  }, []);
  const menus = ["Edit", "Layer", "Select", "Object"].map((label) => ({ label, items: layerMenu }));
  return (
    <div ref={bar}>
      <MenuBar menus={menus} />
    </div>
  );
}

function OpenPopover() {
  const place = useRef<HTMLDivElement>(null);
  // Once, after mounting: the first button inside is taken for the one that opens the popover.
  useEffect(() => place.current!.querySelector("button")!.click(), []);
  return (
    <div ref={place} className="open-popover">
      <Popover label="Soft ink" icon="brush">
        {() => (
          <>
            <Slider
              label="Size"
              min={1}
              max={100}
              value={24}
              format={(px) => `${px} px`}
              onChange={nothing}
            />
            <Slider label="Hardness" min={0} max={100} value={60} onChange={nothing} />
            <Slider label="Tilt" min={-45} max={45} centre={0} value={-12} onChange={nothing} />
          </>
        )}
      </Popover>
    </div>
  );
}

/**
 * The first has no tone and shows the plain look; the others go through success, error and busy.
 */
const toasts: readonly Toast[] = [
  { id: 1, text: "Opened “The Glasshouse at Merrowick”" },
  { id: 2, text: "Exported 3 artboards to Pictures", tone: "success" },
  { id: 3, text: "Couldn’t save: the disk is full", tone: "error" },
  { id: 4, text: "Opening harbour.jpg…", tone: "busy" },
];

/**
 * `as const` keeps "danger" and "primary" as exact types; otherwise they would widen to `string`.
 */
const closing = {
  eyebrow: "Papermoth, issue 12",
  title: "Save before closing?",
  text: "The last save was 14 minutes ago. Without saving, the new centre spread is lost.",
  answers: [
    { value: "close", label: "Close anyway", kind: "danger" },
    { value: "save", label: "Save", kind: "primary" },
  ],
} as const;

/** Copies every rule about the hand, so that `state-hover` around a control draws it as hovered. */
function drawHandStates(): void {
  // Takes the sheets as they are at this moment; styles added later get no copies. Reading
  // `cssRules` throws for a sheet from another origin, so the styles must come from the page's
  // own.
  const rules = [...document.styleSheets].flatMap((sheet) => [...sheet.cssRules]).map((rule) => rule.cssText);
  const style = document.createElement("style");
  // `.vm3-button:hover` becomes `.vm3-button:is(.state-hover *)`, which matches a button anywhere
  // inside a cell of that class. `:focus-within` has to be replaced first, because the next
  // pattern would take its `:focus` and leave `-within` behind. Plain focus is limited to buttons,
  // inputs and selects, or everything around them in the cell could match as well. Media and font
  // rules are left out whole.
  style.textContent = rules
    .filter((rule) => /:(hover|active|focus)/.test(rule) && !/^@(media|font-face)/.test(rule))
    .map((rule) =>
      rule
        .replace(/:focus-within/g, ":is(.state-focus *)")
        .replace(/:focus(-visible)?/g, ":is(.state-focus :is(button, input, select))")
        .replace(/:(hover|active)/g, ":is(.state-$1 *)"),
    )
    .join("\n");
  // At the end of the head, a copy wins over an earlier rule of equal weight; `:is(.state-hover
  // *)` weighs the same as `:hover`.
  document.head.append(style);
}
