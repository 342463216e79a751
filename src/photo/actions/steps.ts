/*
 * Defines which steps an action can hold, with the fields, usual values and description of each
 * kind. The field table drives the types: step types are its keys, and a step is one entry's
 * fields plus an id and its type. The table of kinds must cover the same keys, so a new kind needs
 * an entry in both. Creating a step fills gaps from the usual values, and describing one looks up
 * its type. Ratio names are worked out here as well, from a list of common ratios with a numeric
 * fallback.
 */
import { counted } from "../../base/counted.ts";
import { newID } from "../../base/id.ts";
import type { Adjustments, Filter } from "../../design/records/index.ts";
import { photoLooks } from "../../render/photo/looks.ts";

export type WatermarkPosition = "br" | "bl" | "tr" | "tl" | "c";

interface StepFields {
  "photo-edits": { readonly adjustments: Adjustments; readonly filters?: readonly Filter[] };
  look: { readonly look: string; readonly amount: number };
  grayscale: object;
  "remove-bg": object;
  /** Width by height */
  "crop-ratio": { readonly ratio: number; readonly label: string };
  /**
   * `size` is in pixels and applies to the side that `mode` names.
   */
  resize: { readonly mode: "long-edge" | "width" | "height"; readonly size: number };
  /** `size`: percent of the shorter side */
  border: { readonly size: number; readonly color: string };
  /** `size`: percent of the page's width */
  watermark: {
    readonly text: string;
    readonly position: WatermarkPosition;
    readonly size: number;
    readonly opacity: number;
    readonly color: string;
    readonly font: string;
  };
  flip: { readonly axis: "x" | "y" };
  /** `longEdge`: pixels, 0 for the full size */
  export: {
    readonly format: "jpg" | "png" | "webp";
    readonly quality: number;
    readonly longEdge: number;
    readonly suffix: string;
  };
}

export type StepType = keyof StepFields;
export type StepOf<Type extends StepType> = StepFields[Type] & { readonly id: string; readonly type: Type };
/**
 * A union of one member per step type, so checking `type` narrows a step to its own fields.
 */
export type ActionStep = { readonly [Type in StepType]: StepOf<Type> }[StepType];

export interface Action {
  readonly id: string;
  readonly name: string;
  readonly builtIn?: true;
  readonly steps: readonly ActionStep[];
}

/**
 * `usual` must be complete, because new steps take from it whatever their caller leaves out.
 */
interface StepKind<Type extends StepType> {
  readonly name: string;
  readonly usual: StepFields[Type];
  readonly describe: (step: StepFields[Type]) => string;
}

export const resizeModes = { "long-edge": "Long edge", width: "Width", height: "Height" } as const;

const positionNames: Readonly<Record<WatermarkPosition, string>> = {
  br: "bottom right",
  bl: "bottom left",
  tr: "top right",
  tl: "top left",
  c: "centre",
};

/** Everything that an action can do, in the order in which it is offered */
export const stepKinds: { readonly [Type in StepType]: StepKind<Type> } = {
  "photo-edits": {
    name: "Photo edits",
    usual: { adjustments: { exposure: 10, contrast: 110, vibrance: 15 } },
    describe: ({ adjustments, filters }) => {
      // Local adjustments are not counted, just as running the step does not apply them.
      const count = Object.keys(adjustments).filter((key) => key !== "locals").length;
      return [
        counted(count, "adjustment"),
        ...(filters?.length ? [counted(filters.length, "filter")] : []),
      ].join(" · ");
    },
  },
  look: {
    name: "Apply a look",
    usual: { look: photoLooks[1]?.id ?? "none", amount: 100 },
    // A look that is no longer in the list is shown by its id.
    describe: ({ look, amount }) => `${photoLooks.find(({ id }) => id === look)?.name ?? look} at ${amount}%`,
  },
  grayscale: { name: "Black & white", usual: {}, describe: () => "Every photo in black & white" },
  "remove-bg": {
    name: "Remove background",
    usual: {},
    describe: () => "Cut every photo out of its background",
  },
  "crop-ratio": {
    name: "Crop to a ratio",
    usual: { ratio: 1, label: "1:1" },
    // Only the label is shown, while running the step uses `ratio`, so the two must be changed
    // together.
    describe: ({ label }) => `${label} from the centre`,
  },
  resize: {
    name: "Resize",
    usual: { mode: "long-edge", size: 2048 },
    describe: ({ mode, size }) => `${resizeModes[mode]} ${size} px`,
  },
  border: {
    name: "Add a border",
    usual: { size: 4, color: "#ffffff" },
    describe: ({ size, color }) => `${size}% ${color}`,
  },
  watermark: {
    name: "Watermark",
    usual: {
      text: "© Your name",
      position: "br",
      size: 3.2,
      opacity: 0.75,
      color: "#ffffff",
      font: "Inter",
    },
    describe: ({ text, position }) => `“${text}” · ${positionNames[position]}`,
  },
  flip: {
    name: "Flip",
    usual: { axis: "x" },
    describe: ({ axis }) => (axis === "x" ? "Horizontally" : "Vertically"),
  },
  export: {
    name: "Export",
    usual: { format: "jpg", quality: 90, longEdge: 0, suffix: "" },
    // PNG is described without its quality, and a long edge of 0 reads as full size. The usual
    // values give “JPG 90% · full size”.
    describe: ({ format, quality, longEdge, suffix }) =>
      [
        `${format.toUpperCase()}${format === "png" ? "" : ` ${quality}%`}`,
        longEdge ? `${longEdge} px` : "full size",
        ...(suffix ? [`“${suffix}”`] : []),
      ].join(" · "),
  },
};

/**
 * Object keys keep the order in which they were written, so this list follows the order of the
 * table above.
 */
export const stepTypes = Object.keys(stepKinds) as StepType[];

/**
 * The merge is shallow: a given `adjustments` replaces the usual one whole, so passing only an
 * exposure leaves no contrast or vibrance behind. A field passed as undefined also overrides its
 * usual value. Each call makes a new id, unless the fields bring one.
 */
export const newActionStep = <Type extends StepType>(
  type: Type,
  fields: Partial<StepFields[Type]> = {},
): StepOf<Type> => ({ id: newID(), type, ...stepKinds[type].usual, ...fields }) as StepOf<Type>;

/**
 * The cast is needed because TypeScript cannot tie the entry looked up to the type of this step.
 */
export const describeActionStep = (step: ActionStep): string =>
  (stepKinds[step.type] as StepKind<StepType>).describe(step);

export const commonRatios: readonly (readonly [label: string, ratio: number])[] = [
  "1:1",
  "4:5",
  "5:4",
  "3:2",
  "2:3",
  "16:9",
  "9:16",
  "4:3",
  "3:4",
].map((label) => {
  // The number comes from the label itself, so the two cannot drift apart: “16:9” gives 1.778.
  const [width, height] = label.split(":").map(Number);
  return [label, width / height] as const;
});

export function ratioLabel(ratio: number): string {
  // The listed ratios lie more than 0.02 apart, so at most one can match within this tolerance.
  // 1.779 is thus named 16:9.
  const common = commonRatios.find(([, value]) => Math.abs(value - ratio) < 0.01);
  if (common) return common[0];
  const short = (value: number) => String(Math.round(value * 100) / 100);
  // The shorter side is written as 1, with at most two decimals for the other: 1.85 gives
  // “1.85:1”, and 0.5 gives “1:2”.
  return ratio >= 1 ? `${short(ratio)}:1` : `1:${short(1 / ratio)}`;
}
