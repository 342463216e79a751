/*
 * Lets the user shift hue, saturation and luminance of one colour band at a time and draw a curve
 * for each channel. Which band and channel are shown is local state; the values themselves belong
 * to the owner and arrive as props. Changes leave as functions from old adjustments to new ones,
 * built with withAdjustments, which fills in the defaults first. That way an edit touches one band
 * or one channel and keeps the others.
 */
import { memo, useState } from "react";
import { defaultAdjustments, hslBands } from "../../design/adjustments.ts";
import type { Adjustments, BandShift, ColourBand, Curves, Point } from "../../design/records/index.ts";
import { Button, chipStyle, PanelSection, SegmentedControl, Slider } from "../../kit/index.ts";
import { type AdjustmentsProps, withAdjustments } from "./adjustment-edits.ts";
import { CurveEditor } from "./curve-editor.tsx";
import "./photo.css";

/**
 * The type demands a colour for each band, but the order of the buttons comes from hslBands.
 */
const bandColours: Readonly<Record<ColourBand, string>> = {
  red: "#e5484d",
  orange: "#f08a3c",
  yellow: "#ecc93f",
  green: "#55b36a",
  aqua: "#43b9b4",
  blue: "#4a7fe0",
  purple: "#8a63d8",
  magenta: "#d456a8",
};

const shifts = [
  { key: "h", label: "Hue" },
  { key: "s", label: "Saturation" },
  { key: "l", label: "Luminance" },
] as const;

const channels = [
  { value: "rgb", label: "RGB" },
  { value: "r", label: "Red" },
  { value: "g", label: "Green" },
  { value: "b", label: "Blue" },
] as const;

/**
 * Stands in for what a band has not set, both for showing and for editing.
 */
const still: BandShift = { h: 0, s: 0, l: 0 };

/**
 * Takes only the two parts it shows and not the whole adjustments. Since memo compares props one
 * by one, a change elsewhere in the adjustments needn't draw this again, as long as the callbacks
 * stay the same too.
 */
interface ColourMixerProps extends Omit<AdjustmentsProps, "adjustments"> {
  readonly hsl: Adjustments["hsl"];
  readonly curves: Curves | undefined;
}

/** Changes single colours of a photo, and its tones by hand. */
export const ColourMixerAndCurves = memo(function ColourMixerAndCurves(props: ColourMixerProps) {
  // What remains after the named props are the gesture calls, passed on to the sliders and the
  // curve.
  const { hsl: bands, curves: drawn, onEdit, ...gesture } = props;
  const [band, setBand] = useState<ColourBand>("red");
  const [channel, setChannel] = useState<keyof Curves>("rgb");
  const shift = { ...still, ...bands?.[band] };
  // Reads the band from the adjustments being edited, not from the props. With red at { h: 10 }, a
  // patch of { s: 20 } gives { h: 10, s: 20, l: 0 }, and the other bands stay as they are.
  const setShift = (patch: Partial<BandShift>) =>
    onEdit(
      withAdjustments(({ hsl }) => ({ hsl: { ...hsl, [band]: { ...still, ...hsl?.[band], ...patch } } })),
    );
  const setCurve = (points: readonly Point[] | undefined) =>
    onEdit(
      withAdjustments(({ curves }) => {
        // Taking the channel out first lets a reset leave no key behind, instead of one that holds
        // undefined.
        const { [channel]: _, ...others } = curves ?? {};
        return { curves: points ? { ...others, [channel]: points } : others };
      }),
    );
  // "Reset curve" clears the chosen channel alone. "Reset everything" passes defaultAdjustments
  // itself as the edit, so it resets the layer's adjustments beyond the mixer and the curves as
  // well.
  return (
    <>
      <PanelSection id="photo-mixer" title="Colour mixer">
        <div className="vm3-bands" role="group" aria-label="Colour" data-arrows>
          {hslBands.map((name) => (
            <button
              type="button"
              key={name}
              className={`band-${name} ${name === band ? "active" : ""}`}
              style={chipStyle(bandColours[name])}
              title={name}
              aria-label={name}
              aria-pressed={name === band}
              onClick={() => setBand(name)}
            />
          ))}
        </div>
        <div className="vm3-two">
          {shifts.map(({ key, label }) => (
            <Slider
              key={key}
              label={label}
              min={-100}
              max={100}
              centre={0}
              value={shift[key]}
              onChange={(value) => setShift({ [key]: value })}
              {...gesture}
            />
          ))}
        </div>
      </PanelSection>
      <PanelSection id="photo-curves" title="Curves">
        <SegmentedControl label="Curve channel" value={channel} options={channels} onChange={setChannel} />
        <CurveEditor points={drawn?.[channel]} channel={channel} onChange={setCurve} {...gesture} />
        <div className="vm3-chips">
          <Button kind="quiet" onClick={() => setCurve(undefined)}>
            Reset curve
          </Button>
          <Button kind="quiet" onClick={() => onEdit(defaultAdjustments)}>
            Reset everything
          </Button>
        </div>
      </PanelSection>
    </>
  );
});
