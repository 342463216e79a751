/*
 * Edits the fill or the stroke, whichever is active, through a square, a hue strip, sliders, a hex
 * field and rows of swatches. These controls share the state of useEditedColour: pick reports live
 * colours during a gesture, and done reports the last one again as final and stores it among the
 * recent ones. A swatch or a colour from the screen goes through take, which makes a finished
 * change in one step. The colour is kept as HSV between edits, because the owner's hex text can't
 * hold the hue of a grey.
 */
import { type CSSProperties, type ReactNode, useRef, useState } from "react";
import { type Hsv, hexToHsv, hsvToHex, keepHue, readColourText } from "../../base/colour.ts";
import { readStoredText, writeStoredText } from "../../base/stored-json.ts";
import { IconButton, isNoColour, NumberField, SegmentedControl } from "../../kit/index.ts";
import { type ColourChannel, type ColourMode, channelsOf, colourModes } from "./colour-modes.ts";
import { ColourSquare, HueStrip } from "./colour-square.tsx";
import { defaultSwatches } from "./default-swatches.ts";
import { usePickFromScreen } from "./eyedropper.ts";
import { type ColourTarget, FillStrokeSwatches } from "./fill-stroke-swatches.tsx";
import { panelRecent } from "./recent-colours.ts";
import { SwatchRow } from "./swatch-row.tsx";
import "./colour-panel.css";

interface ColourPanelProps {
  readonly fill: string;
  readonly stroke: string;
  readonly active: ColourTarget;
  readonly onActive: (target: ColourTarget) => void;
  /** `live` while a gesture is under way; its last colour comes once more without. */
  readonly onChange: (target: ColourTarget, colour: string, live?: boolean) => void;
  readonly onSwap: () => void;
  readonly onDefault: () => void;
  readonly onClose: () => void;
  readonly designColours: readonly string[];
  readonly brand?: readonly string[];
  /** What the colours go to: a layer's name, "3 layers" */
  readonly targetLabel: string;
  /** Absent: floating with everything. "swatches": only the rows. Else docked without them. */
  readonly part?: string;
}

const modeKey = "vemble-colour-mode";

/** Edits the active one of the two current colours. */
export function ColourPanel(props: ColourPanelProps) {
  const { active, onChange, designColours, brand = [], targetLabel, part } = props;
  // The target's name is also the name of the prop that holds its colour, so the two have to stay
  // in step.
  const current = props[active];
  // Switching between fill and stroke changes `current`, which the hook takes over like any other
  // colour from outside.
  const edit = useEditedColour(current, (colour, live) => onChange(active, colour, live));
  const [mode, setMode] = useState(storedMode);
  const pickFromScreen = usePickFromScreen();

  const swatches = (
    <div className="vm3-colour-swatches">
      {(
        [
          ["Brand", brand],
          ["In this design", designColours.slice(0, part === "swatches" ? 20 : 14)],
          ["Recent", edit.recent],
          ["Swatches", defaultSwatches],
        ] as const
      ).map(([caption, colours]) => (
        <SwatchRow
          key={caption}
          className="vm3-crow"
          caption={caption}
          colours={colours}
          current={current}
          onPick={edit.take}
        />
      ))}
    </div>
  );
  // This return has to stay below the hooks, since React needs the same hooks to run on each
  // render.
  if (part === "swatches")
    return (
      <section className="vm3-colour-panel docked" aria-label="Swatches">
        {swatches}
      </section>
    );

  return (
    <section
      className={`vm3-colour-panel ${part ? "docked" : "floating"}`}
      role={part ? undefined : "dialog"}
      aria-label="Colour"
    >
      <header>
        <FillStrokeSwatches
          compact
          fill={props.fill}
          stroke={props.stroke}
          active={active}
          onActive={props.onActive}
          onSwap={props.onSwap}
          onDefault={props.onDefault}
        />
        <p>
          <b>{active === "fill" ? "Fill" : "Stroke"}</b>
          <span>{targetLabel}</span>
        </p>
        <button
          type="button"
          className={`vm3-icon-button small vm3-cnone ${isNoColour(current) ? "on active" : ""}`}
          title="No colour ( / )"
          aria-label="No colour"
          aria-pressed={isNoColour(current)}
          onClick={() => onChange(active, "none")}
        >
          <i />
        </button>
        <IconButton
          small
          icon="eyedropper"
          label="Eyedropper"
          title="Eyedropper — pick any colour on screen"
          onClick={async () => {
            const colour = await pickFromScreen();
            // With no colour picked, the current one stays and nothing is reported.
            if (colour) edit.take(colour);
          }}
        />
        {!part && (
          <IconButton
            small
            icon="close"
            label="Close colour panel"
            title="Close (F6)"
            onClick={props.onClose}
          />
        )}
      </header>
      <ColourSquare colour={edit.colour} onPick={edit.pick} onDone={edit.done} />
      <HueStrip colour={edit.colour} onPick={edit.pick} onDone={edit.done} />
      <div className="vm3-csliders">
        {channelsOf(mode, edit.colour).map((channel) => (
          <ChannelSlider key={channel.caption} channel={channel} onPick={edit.pick} onDone={edit.done} />
        ))}
      </div>
      <footer>
        <ModeTabs
          mode={mode}
          onChange={(next) => {
            setMode(next);
            writeStoredText(modeKey, next);
          }}
        />
        <HexEntry colour={hsvToHex(edit.colour)} onTyped={edit.pickText} onDone={edit.done} />
      </footer>
      {!part && swatches}
    </section>
  );
}

/**
 * Stored text counts only if it is one of the known modes; anything else, or nothing stored, gives
 * "hsb".
 */
const storedMode = (): ColourMode => colourModes.find((mode) => mode === readStoredText(modeKey)) ?? "hsb";

/** The colour under the hand. It keeps its hue on greys and follows the owner whenever no gesture is open. */
function useEditedColour(current: string, report: (colour: string, live: boolean) => void) {
  // "No colour" has no HSV form, so editing starts from white. Lower case is for the text
  // comparisons below.
  const wanted = isNoColour(current) ? "#ffffff" : current.toLowerCase();
  const [colour, setColour] = useState(() => hexToHsv(wanted));
  // The owner's colour that was last looked at, so that a change from outside can be told from a
  // mere render.
  const [seen, setSeen] = useState(wanted);
  const [recent, setRecent] = useState(panelRecent.read);
  // The newest colour of an open gesture, null between gestures. It is a ref because done may run
  // in the same event as the change, before the new state has been rendered.
  const held = useRef<Hsv | null>(null);

  // Setting state while rendering makes React render again at once, and updating `seen` stops that
  // from looping. During a gesture the check is put off, so a colour sent back by the owner can't
  // pull the slider from under the hand.
  if (seen !== wanted && !held.current) {
    setSeen(wanted);
    // If the owner sends back the same hex, the finer HSV stays. With h 210, s 0.5 and v 0 the hex
    // is #000000; reading that again would lose both hue and saturation.
    if (hsvToHex(colour) !== wanted) setColour(keepHue(hexToHsv(wanted), colour));
  }

  const pick = (next: Hsv) => {
    held.current = next;
    setColour(next);
    report(hsvToHex(next), true);
  };
  const done = () => {
    // Pointer up, key up and blur may all follow one gesture. The first closes it, and the others
    // find nothing held, so the final report and the recent entry come once.
    if (!held.current) return;
    const hex = hsvToHex(held.current);
    // Cleared before the report, so the hook is open again to whatever the owner sends back.
    held.current = null;
    report(hex, false);
    panelRecent.push(hex);
    setRecent(panelRecent.read());
  };
  // The held colour comes first because it may be newer than the rendered state.
  const pickText = (hex: string) => pick(keepHue(hexToHsv(hex), held.current ?? colour));
  return {
    colour,
    recent,
    pick,
    pickText,
    done,
    /** A finished choice, such as a swatch */
    take(hex: string) {
      // Set here and not through pick, so the owner gets the final report without a live one
      // before it.
      held.current = keepHue(hexToHsv(hex), colour);
      setColour(held.current);
      done();
    },
  };
}

interface ChannelSliderProps {
  readonly channel: ColourChannel;
  readonly onPick: (colour: Hsv) => void;
  readonly onDone: () => void;
}

function ChannelSlider({ channel, onPick, onDone }: ChannelSliderProps) {
  // The slider and the number field both show a rounded value, but the colour is only remade when
  // one of them changes. A saturation of 0.456 reads as 46 and stays 0.456 until then.
  const { caption, max, unit, value, track, make } = channel;
  return (
    <div className="vm3-cslider" style={{ "--track": `linear-gradient(90deg, ${track})` } as CSSProperties}>
      <span>{caption}</span>
      <input
        type="range"
        aria-label={caption}
        min={0}
        max={max}
        value={Math.round(value)}
        onChange={(event) => onPick(make(Number(event.currentTarget.value)))}
        onPointerUp={onDone}
        onKeyUp={onDone}
        onBlur={onDone}
      />
      <NumberField
        label={`${caption} value`}
        caption=""
        min={0}
        max={max}
        suffix={unit}
        value={Math.round(value)}
        onChange={(next) => onPick(make(next))}
        onEnd={onDone}
      />
    </div>
  );
}

function ModeTabs({ mode, onChange }: { mode: ColourMode; onChange: (mode: ColourMode) => void }): ReactNode {
  return (
    <div className="vm3-cmodes">
      <SegmentedControl
        label="Colour sliders"
        value={mode}
        onChange={onChange}
        options={colourModes.map((value) => ({ value, label: value.toUpperCase() }))}
      />
    </div>
  );
}

interface HexEntryProps {
  readonly colour: string;
  readonly onTyped: (colour: string) => void;
  readonly onDone: () => void;
}

/** Three or six digits count at once; whatever is pasted in another form becomes hex first. */
function HexEntry({ colour, onTyped, onDone }: HexEntryProps) {
  // Null while nothing is being typed: the field then shows the colour itself. Otherwise it holds
  // the digits typed, so a half-finished entry such as "12" isn't overwritten by a render.
  const [typed, setTyped] = useState<string | null>(null);
  // The colour at the moment of focus, for Escape to go back to.
  const before = useRef(colour);
  const type = (text: string) => {
    // Text with a bracket, such as rgb(255, 136, 0), is read as a colour first. Other text only
    // loses what isn't a hex digit: "#ff8800" becomes "ff8800".
    const pasted = text.includes("(") ? readColourText(text) : null;
    const digits = (pasted ?? text).replace(/[^0-9a-f]/gi, "").slice(0, 6);
    setTyped(digits);
    // Typing ff8800 reports twice, as #ff8 and then as #ff8800. With four or five digits the last
    // report stands.
    if (digits.length === 3 || digits.length === 6) onTyped(`#${digits}`);
  };
  return (
    <label className="vm3-chex">
      #
      <input
        aria-label="Hex colour"
        spellCheck={false}
        autoComplete="off"
        data-editing={typed === null ? undefined : true}
        value={typed ?? colour.slice(1)}
        onFocus={(event) => {
          before.current = colour;
          event.currentTarget.select();
        }}
        onChange={(event) => type(event.currentTarget.value)}
        onBlur={() => {
          // Enter and Escape end up here too, through blur(), so the gesture is closed in one
          // place.
          setTyped(null);
          onDone();
        }}
        onKeyDown={(event) => {
          if (event.key === "Escape" && typed !== null) {
            // Escape undoes the typing and is kept from handlers further up. With nothing typed it
            // goes on to them untouched.
            event.stopPropagation();
            // Picks the old colour as one more live change; the blur that follows makes it final.
            onTyped(before.current);
          } else if (event.key !== "Enter") return;
          event.currentTarget.blur();
        }}
      />
    </label>
  );
}
