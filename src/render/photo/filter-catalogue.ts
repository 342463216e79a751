/*
 * Describes the picture filters on offer and makes new ones from those descriptions. Each
 * catalogue entry holds a name, a group, the settings that apply to the kind and their starting
 * values. Small helpers write the settings, and their results are spread into the entry, so a
 * setting that a kind lacks is simply absent. A new filter takes only its starting values and
 * colours from the entry, while labels and ranges stay in the catalogue. The checks at the end
 * decide whether a filter has any effect to draw.
 */
import { newID } from "../../base/id.ts";
import type { Filter, FilterKind } from "../../design/records/index.ts";

export type FilterGroup = "Print" | "Paint & draw" | "Retro & glitch" | "Colour" | "Camera";

export interface FilterSetting {
  /**
   * Matches the field of `defaults` that holds this setting's starting value.
   */
  readonly key: "size" | "angle";
  readonly label: string;
  readonly min: number;
  readonly max: number;
  readonly unit?: string;
}

/**
 * A kind has a control only for the optional fields present here: `invert` has none of them,
 * `halftone` has them all.
 */
export interface FilterInfo {
  readonly kind: FilterKind;
  readonly name: string;
  readonly group: FilterGroup;
  readonly note: string;
  /**
   * What the number means depends on the kind: pixels for `pixelate`, a percentage for
   * `threshold`, a count of levels for `posterize`.
   */
  readonly size?: FilterSetting;
  readonly angle?: FilterSetting;
  /**
   * Runs parallel to `colourLabels`: the label at an index names the colour at the same index.
   * Their order is also the order in which a new filter stores its colours.
   */
  readonly colours?: readonly string[];
  readonly colourLabels?: readonly string[];
  readonly modes?: readonly { readonly value: string; readonly label: string }[];
  /**
   * Values given here should lie within the ranges above, and a mode should be one of `modes`; the
   * types check neither.
   */
  readonly defaults: {
    readonly amount: number;
    readonly size?: number;
    readonly angle?: number;
    readonly mode?: string;
  };
}

/**
 * Every `FilterGroup` should be listed, but the type only rejects unknown names and doesn't notice
 * a missing one.
 */
export const filterCategories: readonly FilterGroup[] = [
  "Print",
  "Paint & draw",
  "Retro & glitch",
  "Colour",
  "Camera",
];

/**
 * The unit key is left out altogether when there is none, as for `posterize` and `dust`. `as
 * const` keeps the key as the literal "size", which `FilterSetting` demands.
 */
const size = (label: string, min: number, max: number, unit?: string) => ({
  size: { key: "size", label, min, max, ...(unit && { unit }) } as const,
});
/**
 * Angles start at 0 and are in degrees; only the upper end differs between kinds.
 */
const angle = (label: string, max: number) => ({
  angle: { key: "angle", label, min: 0, max, unit: "°" } as const,
});
/**
 * Splits one record into two lists. Both follow the record's key order, which keeps them in step.
 * Labels that look like whole numbers would be moved to the front, so the order written would be
 * lost.
 */
const colours = (labelled: Readonly<Record<string, string>>) => ({
  colours: Object.values(labelled),
  colourLabels: Object.keys(labelled),
});
/**
 * Takes stored value to shown label, the other way round from `colours`, where the label is the
 * key.
 */
const modes = (labelled: Readonly<Record<string, string>>) => ({
  modes: Object.entries(labelled).map(([value, label]) => ({ value, label })),
});

/**
 * `halftone` has to stay first, because `filterInfo` falls back to the first entry. Entries of a
 * group don't all stand together: `lut` comes last, after the Camera kinds, yet belongs to Colour.
 * So grouping has to go by the `group` field and not by position. `lut` sets no default mode, and
 * `lutForFilter` takes "portra" when it gets neither a mode nor a stored table.
 */
export const filterCatalogue: readonly FilterInfo[] = [
  {
    kind: "halftone",
    name: "Halftone",
    group: "Print",
    note: "Comic-book dots",
    ...size("Dot size", 3, 60, "px"),
    ...angle("Screen angle", 90),
    ...colours({ Ink: "#1d1a22", Paper: "#fbf6ea" }),
    ...modes({ ink: "One ink", colour: "Full colour" }),
    defaults: { amount: 100, size: 10, angle: 45, mode: "ink" },
  },
  {
    kind: "risograph",
    name: "Risograph",
    group: "Print",
    note: "Two inks, grain and a slightly off print",
    ...size("Misprint", 0, 24, "px"),
    ...colours({ "Ink 1": "#ff4f8b", "Ink 2": "#2b59c3" }),
    defaults: { amount: 100, size: 6 },
  },
  {
    kind: "threshold",
    name: "Photocopy",
    group: "Print",
    note: "Hard black and paper, with toner speckle",
    ...size("Cut-off", 5, 95, "%"),
    ...colours({ Toner: "#141216", Paper: "#f4efe4" }),
    defaults: { amount: 100, size: 50 },
  },
  {
    kind: "dither",
    name: "Dither",
    group: "Retro & glitch",
    note: "Old-screen pixel shading",
    ...size("Pixel size", 1, 12, "px"),
    ...colours({ Dark: "#0f380f", Light: "#9bbc0f" }),
    ...modes({ two: "2 tones", four: "4 tones" }),
    defaults: { amount: 100, size: 3, mode: "four" },
  },
  {
    kind: "pixelate",
    name: "Pixelate",
    group: "Retro & glitch",
    note: "Chunky pixel blocks",
    ...size("Block size", 2, 80, "px"),
    defaults: { amount: 100, size: 14 },
  },
  {
    kind: "glitch",
    name: "Glitch",
    group: "Retro & glitch",
    note: "Torn scanlines and split colour",
    ...size("Tear size", 2, 120, "px"),
    defaults: { amount: 60, size: 30 },
  },
  {
    kind: "chromatic",
    name: "Colour fringe",
    group: "Retro & glitch",
    note: "Red and blue drift apart at the edges",
    ...size("Spread", 1, 40, "px"),
    defaults: { amount: 100, size: 8 },
  },
  {
    kind: "scanlines",
    name: "Scanlines",
    group: "Retro & glitch",
    note: "An old telly or arcade screen",
    ...size("Line gap", 2, 20, "px"),
    defaults: { amount: 55, size: 4 },
  },
  {
    kind: "oilPaint",
    name: "Oil paint",
    group: "Paint & draw",
    note: "Smooth daubs that keep the edges",
    ...size("Brush size", 2, 24, "px"),
    defaults: { amount: 100, size: 8 },
  },
  {
    kind: "watercolour",
    name: "Watercolour",
    group: "Paint & draw",
    note: "Soft washes, dark pooled edges, paper",
    ...size("Wash size", 2, 24, "px"),
    defaults: { amount: 100, size: 7 },
  },
  {
    kind: "sketch",
    name: "Pencil sketch",
    group: "Paint & draw",
    note: "A graphite drawing of the picture",
    ...size("Line softness", 1, 30, "px"),
    defaults: { amount: 100, size: 8 },
  },
  {
    kind: "inkEdges",
    name: "Ink outline",
    group: "Paint & draw",
    note: "Inked lines along the edges",
    ...size("Line weight", 1, 8, "px"),
    ...colours({ Ink: "#1d1a22" }),
    ...modes({ over: "Over the picture", paper: "On paper" }),
    defaults: { amount: 100, size: 2, mode: "over" },
  },
  {
    kind: "emboss",
    name: "Emboss",
    group: "Paint & draw",
    note: "Pressed into paper or metal",
    ...angle("Light from", 360),
    defaults: { amount: 80, angle: 135 },
  },
  {
    kind: "duotone",
    name: "Duotone",
    group: "Colour",
    note: "Shadows in one colour, lights in another",
    ...colours({ Shadows: "#2a1530", Lights: "#f2c46d" }),
    defaults: { amount: 100 },
  },
  {
    kind: "gradientMap",
    name: "Gradient map",
    group: "Colour",
    note: "Three colours from dark to light",
    ...colours({ Dark: "#1b2f33", Middle: "#c94a70", Light: "#fff1c9" }),
    defaults: { amount: 100 },
  },
  {
    kind: "posterize",
    name: "Posterize",
    group: "Colour",
    note: "Flat bands of colour, screen-print style",
    ...size("Levels", 2, 12),
    defaults: { amount: 100, size: 4 },
  },
  { kind: "invert", name: "Invert", group: "Colour", note: "A negative", defaults: { amount: 100 } },
  {
    kind: "motionBlur",
    name: "Motion blur",
    group: "Camera",
    note: "Streaks, as if it rushed past",
    ...size("Length", 2, 120, "px"),
    ...angle("Direction", 180),
    defaults: { amount: 100, size: 30, angle: 0 },
  },
  {
    kind: "tiltShift",
    name: "Tilt-shift",
    group: "Camera",
    note: "A miniature world: sharp band, blurred edges",
    ...size("Sharp band", 5, 80, "%"),
    defaults: { amount: 100, size: 30 },
  },
  {
    kind: "lightLeak",
    name: "Light leak",
    group: "Camera",
    note: "Warm film burns at the edge",
    ...angle("From", 360),
    ...colours({ Burn: "#ff7a3c", Glow: "#ffd36b" }),
    defaults: { amount: 70, angle: 30 },
  },
  {
    kind: "dust",
    name: "Dust & scratches",
    group: "Camera",
    note: "Old film specks and hairline scratches",
    ...size("Amount of dust", 1, 100),
    defaults: { amount: 70, size: 40 },
  },
  {
    kind: "mirror",
    name: "Mirror",
    group: "Camera",
    note: "Reflect one half onto the other",
    ...modes({ left: "Left → right", top: "Top → bottom", four: "Kaleidoscope" }),
    defaults: { amount: 100, mode: "left" },
  },
  {
    kind: "lut",
    name: "LUT colour grade",
    group: "Colour",
    note: "Film and cinema looks, or your own .cube file",
    defaults: { amount: 100 },
  },
];

/** The entry of a kind; halftone for a kind that is unknown. */
export function filterInfo(kind: string): FilterInfo {
  return filterCatalogue.find((info) => info.kind === kind) ?? filterCatalogue[0];
}

/**
 * The defaults are spread flat into the filter, so `dither` starts with amount 100, size 3 and
 * mode "four". Colours are copied, because the catalogue's own array would otherwise be shared by
 * every filter of the kind. Kinds without colours get no `colours` key.
 */
export function createFilter(kind: FilterKind): Filter {
  const { defaults, colours } = filterInfo(kind);
  return { id: newID(), kind, on: true, ...defaults, ...(colours && { colours: [...colours] }) };
}

/**
 * A filter without an `on` value counts as on; only an explicit false turns it off. An amount of 0
 * makes it inactive even when it is on.
 */
export const isActiveFilter = ({ on, amount }: Filter): boolean => on !== false && amount > 0;

/**
 * A missing list and an empty one both give false, as does a list where each filter is off or at
 * 0.
 */
export function hasActiveFilters(filters: readonly Filter[] | undefined): boolean {
  return filters?.some(isActiveFilter) ?? false;
}
