/*
 * Lays out the canvas settings as rows that each read and write one preference by its name. There
 * is no draft and no save step: a change goes straight to setCanvasPrefs, and the rows get their
 * values back through useCanvasPrefs. The three row components below differ in the type of value
 * they accept, and the types stop a row from naming a preference of another kind. Some notes and
 * the resolution row depend on the current settings.
 */
import {
  type CanvasPrefs,
  resetCanvasPrefs,
  setCanvasPrefs,
  useCanvasPrefs,
} from "../../canvas/editor/canvas-preferences.ts";
import { Button, PrefChoice, PrefRow, Slider, Switch } from "../../kit/index.ts";
import "./canvas-preferences.css";

/** How wheel, trackpad and keys move around the canvas, how things snap, and what rulers show. */
export function CanvasPreferences({ mac }: { readonly mac: boolean }) {
  // Needed here only for what crosses rows: the wheel's note, which describes the current choice,
  // and the screen resolution, which is hidden while the ruler unit is px.
  const prefs = useCanvasPrefs();
  const key = mac ? "⌘" : "Ctrl";
  return (
    <div className="vm3-canvas-prefs">
      <h4>Scroll wheel & trackpad</h4>
      <Choice
        name="wheel"
        title="Mouse scroll wheel"
        note={
          prefs.wheel === "zoom"
            ? `Zooms at the pointer. Hold ${key} or Alt to scroll; Shift scrolls sideways.`
            : `Scrolls the canvas. Hold ${key} or Alt to zoom; Shift scrolls sideways.`
        }
        options={[
          ["zoom", "Zooms"],
          ["scroll", "Scrolls"],
        ]}
      />
      <Choice
        name="trackpad"
        title="Two-finger trackpad swipe"
        note="Pinch always zooms."
        options={[
          ["pan", "Moves the canvas"],
          ["zoom", "Zooms"],
        ]}
      />
      <Range name="zoomSpeed" title="Zoom speed" range={[0.4, 2.5, 0.1]} format={times} />
      <Range name="scrollSpeed" title="Scroll speed" range={[0.4, 3, 0.1]} format={times} />
      <Flag
        name="zoomToCursor"
        title="Zoom towards the pointer"
        note="Off zooms around the middle of the window."
      />
      <Flag name="invertZoom" title="Reverse zoom direction" note="Wheel up zooms out instead of in." />
      <Flag
        name="smoothZoom"
        title="Animated zoom"
        note={`Smooth steps for ${key}+, ${key}− and the zoom buttons.`}
      />
      <Flag
        name="middlePan"
        title="Middle mouse button pans"
        note="Space-drag and the Hand tool (H) always pan."
      />

      <h4>Moving & snapping</h4>
      <Range name="nudge" title="Arrow keys nudge by" range={[0.1, 10, 0.1]} format={pixels} />
      <Range name="bigNudge" title="Shift + arrow keys nudge by" range={[1, 100, 1]} format={pixels} />
      <Range
        name="snapDistance"
        title="Snap distance"
        note="How close something has to be before it snaps to guides, grids and other objects."
        range={[2, 20, 1]}
        format={pixels}
      />
      <Choice
        name="handles"
        title="Selection handles"
        options={[
          ["small", "Small"],
          ["medium", "Medium"],
          ["large", "Large"],
        ]}
      />

      <h4>Rulers & display</h4>
      <Choice
        name="units"
        title="Ruler units"
        note="Print artboards measure at their own resolution."
        options={(["px", "pt", "in", "mm", "cm"] as const).map((unit) => [unit, unit])}
      />
      {prefs.units !== "px" && (
        <Choice
          name="dpi"
          title="Screen resolution"
          note="Pixels per inch for artboards that aren't print pages."
          options={[72, 96, 150, 300].map((dpi) => [dpi, `${dpi} ppi`])}
        />
      )}
      <Choice
        name="scrollbars"
        title="Scroll bars"
        options={[
          ["auto", "When needed"],
          ["always", "Always"],
          ["hidden", "Hidden"],
        ]}
      />
      <Flag name="boardNames" title="Artboard names above artboards" label="Artboard names" />

      <footer>
        <Button onClick={resetCanvasPrefs}>Restore defaults</Button>
        <small>Saved on this device.</small>
      </footer>
    </div>
  );
}

/**
 * Keeps one decimal even for whole numbers, so 1 reads "1.0×" and the text doesn't change length
 * as the slider moves through it.
 */
const times = (value: number) => `${value.toFixed(1)}×`;
/**
 * Rounds to tenths to hide what floating-point steps leave behind: 0.30000000000000004 reads "0.3
 * px". Whole numbers stay without a decimal, as in "10 px".
 */
const pixels = (value: number) => `${Math.round(value * 10) / 10} px`;

/** The settings whose values are of one type */
type KeysOf<Type> = {
  /**
   * Keys whose value doesn't fit become never and vanish from the union. KeysOf<boolean> thus
   * contains zoomToCursor but not nudge.
   */
  [Key in keyof CanvasPrefs]: CanvasPrefs[Key] extends Type ? Key : never;
}[keyof CanvasPrefs];

interface RowProps<Key extends keyof CanvasPrefs> {
  readonly name: Key;
  readonly title: string;
  readonly note?: string;
}

/**
 * Ties the options to the named preference: the values offered for dpi must be numbers that dpi
 * accepts, and those for units must be its unit names. A misspelt value fails to compile.
 */
interface ChoiceProps<Key extends KeysOf<string | number>> extends RowProps<Key> {
  readonly options: readonly (readonly [CanvasPrefs[Key], string])[];
}

/**
 * A row that offers a fixed set of values. The name is taken out of the props and the rest is
 * passed on, so title, note and options reach PrefChoice unchanged. The patch holds this one key
 * only.
 */
const Choice = <Key extends KeysOf<string | number>>({ name, ...row }: ChoiceProps<Key>) => (
  <PrefChoice
    {...row}
    value={useCanvasPrefs()[name]}
    onChange={(value) => setCanvasPrefs({ [name]: value })}
  />
);

/**
 * An on/off row. The title is the visible text, while the switch's own label is hidden and repeats
 * the title unless a shorter one is given, as for the artboard names.
 */
const Flag = ({
  name,
  title,
  note,
  label = title,
}: RowProps<KeysOf<boolean>> & { readonly label?: string }) => (
  <PrefRow title={title} note={note}>
    <Switch
      hideLabel
      label={label}
      checked={useCanvasPrefs()[name]}
      onChange={(on) => setCanvasPrefs({ [name]: on })}
    />
  </PrefRow>
);

interface RangeProps extends RowProps<KeysOf<number>> {
  /**
   * The slider's limits and step in the preference's own unit: [0.4, 2.5, 0.1] runs from 0.4 to
   * 2.5 in tenths.
   */
  readonly range: readonly [min: number, max: number, step: number];
  format(value: number): string;
}

/**
 * A slider row for a number. It calls a hook, so it has to be rendered as a component and not
 * called as a plain function.
 */
const Range = ({ name, title, note, range: [min, max, step], format }: RangeProps) => (
  <PrefRow title={title} note={note}>
    <Slider
      hideLabel
      label={title}
      value={useCanvasPrefs()[name]}
      {...{ min, max, step, format }}
      onChange={(value) => setCanvasPrefs({ [name]: value })}
    />
  </PrefRow>
);
