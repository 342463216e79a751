/*
 * Edits the colour grade of a photo through four wheels, two sliders and a row of presets. The
 * controls show the grade passed in, and their changes go to the host as edits, which come back as
 * a new grade. Wheels and sliders merge their part into the grade, while a preset or Neutral
 * replaces it whole.
 */
import { memo } from "react";
import type { Adjustments, ColourGrade, GradeWheel } from "../../design/records/index.ts";
import { Button, PanelSection, Slider } from "../../kit/index.ts";
import { colourGradePresets } from "../../photo/presets/photo-presets.ts";
import { signedText } from "../../pickers/parts/texts.ts";
import { ColourWheel } from "./colour-wheel.tsx";
import { adjusting, type StudioHost } from "./studio-photo.ts";

/**
 * The keys are those under which a grade keeps its wheels.
 */
const wheels = [
  ["shadows", "Shadows"],
  ["mids", "Midtones"],
  ["highlights", "Highlights"],
  ["global", "Global"],
] as const;

interface ColourGradingProps {
  readonly grade: Adjustments["grade"];
  readonly host: StudioHost;
}

/** Tints dark, middle and light tones apart. */
export const ColourGrading = memo(function ColourGrading({ grade, host }: ColourGradingProps) {
  // Merges into the grade that the edit is handed, not into the one last drawn, so parts set
  // meanwhile aren't lost. A balance of 10 put on { blending: 70 } gives both. The merge is one
  // level deep: a wheel replaces its predecessor entirely, so ColourWheel has to send hue,
  // strength and luminance together.
  const patch = (change: ColourGrade) =>
    host.edit(adjusting(({ grade: own }) => ({ grade: { ...own, ...change } })));
  return (
    <PanelSection id="photo-grading" title="Colour grading" defaultOpen={false}>
      <div className="vm3-wheels">
        {wheels.map(([key, label]) => (
          <ColourWheel
            key={key}
            label={label}
            value={grade?.[key]}
            onChange={(wheel) => patch({ [key]: wheel })}
            {...host.gesture}
          />
        ))}
      </div>
      <Slider
        label="Blending"
        min={0}
        max={100}
        reset={50}
        value={grade?.blending ?? 50}
        onChange={(blending) => patch({ blending })}
        {...host.gesture}
      />
      <Slider
        label="Balance"
        min={-100}
        max={100}
        centre={0}
        format={signedText}
        value={grade?.balance ?? 0}
        onChange={(balance) => patch({ balance })}
        {...host.gesture}
      />
      <div className="vm3-grades">
        {colourGradePresets.map(({ name, grade: preset }) => (
          <Button
            key={name}
            kind="quiet"
            title={name}
            onClick={() => host.edit(adjusting({ grade: preset }))}
          >
            <i
              style={{
                background: `linear-gradient(90deg, ${tint(preset.shadows)}, ${tint(preset.highlights)})`,
              }}
            />
            {name}
          </Button>
        ))}
        <Button kind="quiet" onClick={() => host.edit(adjusting({ grade: undefined }))}>
          <i />
          Neutral
        </Button>
      </div>
    </PanelSection>
  );
});

/**
 * Used for the two ends of a preset's swatch. A missing wheel gives hsl(30 30% 55%), and { h: 200,
 * s: 40 } gives hsl(200 70% 55%); the added 30 keeps weak tints visible.
 */
const tint = ({ h = 30, s = 0 }: GradeWheel = {}): string => `hsl(${h} ${30 + s}% 55%)`;
