export interface TraceOptions {
  /** Black and white, one shape in the average colour, or several colours */
  readonly mode: "bw" | "silhouette" | "color";
  /** 2..32 */
  readonly colors: number;
  /** Pixels darker than this are ink; 10..250 */
  readonly threshold: number;
  /** 0..100 */
  readonly detail: number;
  /** Smallest area that is kept, in square pixels of the traced picture */
  readonly noise: number;
  /** 0..100 */
  readonly smooth: number;
  /** Leaves the lightest colour out when it is nearly white */
  readonly ignoreWhite: boolean;
}

export const traceDefaults: TraceOptions = {
  mode: "color",
  colors: 6,
  threshold: 128,
  detail: 65,
  noise: 10,
  smooth: 50,
  ignoreWhite: false,
};

export interface TracePreset {
  readonly id: string;
  readonly label: string;
  readonly note: string;
  /** Over the defaults */
  readonly options: Partial<TraceOptions>;
}

export const tracePresets: readonly TracePreset[] = [
  {
    id: "bw",
    label: "Black & white",
    note: "Logos, ink drawings, scans",
    options: { mode: "bw", threshold: 128, detail: 60, noise: 8, smooth: 50, ignoreWhite: true },
  },
  {
    id: "silhouette",
    label: "Silhouette",
    note: "One solid shape",
    options: { mode: "silhouette", threshold: 200, detail: 45, noise: 30, smooth: 60, ignoreWhite: true },
  },
  {
    id: "c3",
    label: "3 colours",
    note: "Bold, poster-like",
    options: { mode: "color", colors: 3, detail: 55, noise: 16, smooth: 55 },
  },
  {
    id: "c6",
    label: "6 colours",
    note: "Flat illustration",
    options: { mode: "color", colors: 6, detail: 65, noise: 10, smooth: 50 },
  },
  {
    id: "c16",
    label: "16 colours",
    note: "Detailed art",
    options: { mode: "color", colors: 16, detail: 75, noise: 6, smooth: 40 },
  },
  {
    id: "photo",
    label: "Photo",
    note: "Painterly, lots of shapes",
    options: { mode: "color", colors: 28, detail: 85, noise: 4, smooth: 30 },
  },
];
