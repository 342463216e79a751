/*
 * Offers coarse steps of development for all targets at once. A button hands adjust a function
 * from a photo's present adjustments to the few values that change, adjusted merges these into the
 * edits, and library.changeEdits stores the result. The look that is displayed comes from the one
 * photo passed in, though a new choice reaches all targets.
 */
import { defaultAdjustments } from "../../design/adjustments.ts";
import type { Adjustments } from "../../design/records/index.ts";
import { IconButton, Select } from "../../kit/index.ts";
import type { PhotoEdits } from "../../photo/edits/photo-edits.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { photoLooks } from "../../render/photo/looks.ts";
import { copyEdits, pasteEdits, resetEdits } from "./photo-acts.ts";
import { useLibrary } from "./use-library.ts";

/**
 * Each step is added to or taken from the adjustment named by its key. The literal types kept by
 * "as const" let that key index Adjustments.
 */
const steps = [
  { label: "Exposure", key: "exposure", step: 10 },
  { label: "Contrast", key: "contrast", step: 8 },
  { label: "Warmth", key: "temperature", step: 10 },
  { label: "Vibrance", key: "vibrance", step: 10 },
] as const;

const looks = photoLooks.map(({ id, name }) => ({ value: id, label: name }));

/**
 * Later spreads win: defaults, then the photo's own values, then the change. With exposure 20 and
 * contrast 8, one plus on exposure gives 30 and leaves contrast at 8. Other edits, such as a crop,
 * are carried over.
 */
const adjusted = (
  { edits }: PhotoRecord,
  change: (adjustments: Adjustments) => Partial<Adjustments>,
): PhotoEdits => {
  // A photo without edits starts from the defaults, so the change has values to count from.
  const adjustments = { ...defaultAdjustments(), ...edits?.adjustments };
  return { ...edits, adjustments: { ...adjustments, ...change(adjustments) } };
};

/** Develops all targets a little without opening them. Every press is one step for Undo. */
export function QuickDevelop({ photo }: { readonly photo: PhotoRecord }) {
  const library = useLibrary();
  // The change gets each photo's own values, so differences survive: exposures of 0 and 30 become
  // 10 and 40.
  const adjust = (change: (adjustments: Adjustments) => Partial<Adjustments>) =>
    void library.changeEdits(library.targets(), (each) => adjusted(each, change));
  return (
    <>
      <h2>Quick develop</h2>
      <Select
        showLabel
        label="Look"
        value={photo.edits?.adjustments?.look ?? "none"}
        options={looks}
        onChange={(look) => adjust(() => ({ look, lookAmount: 100 }))}
      />
      <div className="steps">
        {steps.map(({ label, key, step }) => (
          <span key={key} className="stepper">
            <span>{label}</span>
            <IconButton
              small
              icon="minus"
              size={14}
              label={`${label} −`}
              onClick={() => adjust((own) => ({ [key]: (own[key] ?? 0) - step }))}
            />
            <IconButton
              small
              icon="plus"
              size={14}
              label={`${label} +`}
              onClick={() => adjust((own) => ({ [key]: (own[key] ?? 0) + step }))}
            />
          </span>
        ))}
      </div>
      <div className="acts">
        <button type="button" onClick={() => adjust(() => ({ grayscale: 100 }))}>
          Black & white
        </button>
        <button type="button" onClick={() => copyEdits(photo)}>
          Copy edits
        </button>
        <button type="button" onClick={() => void pasteEdits(library)}>
          Paste edits
        </button>
        <button type="button" onClick={() => void resetEdits(library)}>
          Reset
        </button>
      </div>
    </>
  );
}
