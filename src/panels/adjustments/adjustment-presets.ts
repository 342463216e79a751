import type { Adjustments } from "../../design/records/index.ts";

export interface AdjustmentPreset {
  readonly name: string;
  /** Laid over neutral adjustments */
  readonly values: Partial<Adjustments>;
  /** The drawing, on a grid of 20 */
  readonly lines: string;
  readonly solid?: string;
}

const circle = "M10 3.5a6.5 6.5 0 1 0 0 13a6.5 6.5 0 1 0 0-13z";

export const adjustmentPresets: readonly AdjustmentPreset[] = [
  {
    name: "Brightness/Contrast",
    values: {},
    lines:
      "M10 6.5a3.5 3.5 0 1 0 0 7a3.5 3.5 0 1 0 0-7zM10 2v2M10 16v2M2 10h2M16 10h2M4.3 4.3l1.4 1.4M14.3 14.3l1.4 1.4M4.3 15.7l1.4-1.4M14.3 5.7l1.4-1.4",
    solid: "M10 6.5a3.5 3.5 0 0 1 0 7z",
  },
  { name: "Levels", values: {}, lines: "M3 16.5h14M5 14v-3M7.5 14V8M10 14V4M12.5 14V7M15 14v-4" },
  { name: "Curves", values: {}, lines: "M3.5 3.5h13v13h-13zM3.5 16.5C9 16.5 11 3.5 16.5 3.5" },
  { name: "Exposure", values: {}, lines: "M3.5 3.5h13v13h-13zM16.5 3.5l-13 13M6 7h3M7.5 5.5v3M11.5 13h3" },
  { name: "Vibrance", values: {}, lines: "M3.5 4.5h13L10 16z", solid: "M6.8 10.3h6.4L10 16z" },
  {
    name: "Hue/Saturation",
    values: {},
    lines: "M3.5 4.5h13v3h-13zM3.5 12.5h13v3h-13zM7 4.5v3M13 12.5v3",
    solid: "M3.5 12.5H13v3H3.5z",
  },
  {
    name: "Colour balance",
    values: {},
    lines:
      "M10 3.5v13M6.5 16.5h7M4 5.5h12M4 5.5L2 11h4zM16 5.5L14 11h4zM2 11a2 2 0 0 0 4 0M14 11a2 2 0 0 0 4 0",
  },
  { name: "Black & white", values: { grayscale: 100 }, lines: circle, solid: "M10 3.5a6.5 6.5 0 0 1 0 13z" },
  {
    name: "Photo filter",
    values: { temperature: 30 },
    lines: `${circle}M10 6.5a3.5 3.5 0 1 0 0 7a3.5 3.5 0 1 0 0-7z`,
  },
  {
    name: "Colour mixer",
    values: {},
    lines:
      "M10 3a4 4 0 1 0 0 8a4 4 0 1 0 0-8zM7 8.5a4 4 0 1 0 0 8a4 4 0 1 0 0-8zM13 8.5a4 4 0 1 0 0 8a4 4 0 1 0 0-8z",
  },
  {
    name: "Sepia",
    values: { sepia: 70 },
    lines: "M3.5 3.5h13v13h-13zM3.5 14l4-5 3 3.5 2.5-2.5 3.5 4M13 7h.01",
  },
  {
    name: "Vignette",
    values: { vignette: 45 },
    lines:
      "M3.5 4.5h13v11h-13zM10 6.5c-2.8 0-4.5 1.5-4.5 3.5s1.7 3.5 4.5 3.5 4.5-1.5 4.5-3.5-1.7-3.5-4.5-3.5z",
  },
];
