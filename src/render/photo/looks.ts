/*
 * Keeps a fixed table of ready-made moods and works the one a photo names into ordinary numbers.
 * expandLook finds the look by id, scales its deltas by the record's amount and adds them to the
 * photo's own settings, then sets the look's colour wash and grey. The record passed in is never
 * written to: a new one comes back, or the same object when there is no look to apply.
 */
import type { Adjustments } from "../../design/records/index.ts";

/**
 * The same names stand again in the members list, since a type leaves nothing to loop over at run
 * time. A name added only here could be used in a delta, yet expandLook would pass over it.
 */
type LookMember =
  | "exposure"
  | "contrast"
  | "saturation"
  | "temperature"
  | "tint"
  | "vibrance"
  | "highlights"
  | "shadows"
  | "fade"
  | "vignette"
  | "grain"
  | "clarity";

export interface PhotoLook {
  readonly id: string;
  readonly name: string;
  /** Added to the photo's own settings */
  readonly delta: Readonly<Partial<Record<LookMember, number>>>;
  /** Red, green, blue 0..255 and strength 0..1 */
  readonly wash?: readonly [number, number, number, number];
  readonly blackAndWhite?: boolean;
}

/**
 * Without a wash or blackAndWhite the look has no such key at all, rather than one set to
 * undefined or false.
 */
const look = (
  id: string,
  name: string,
  delta: PhotoLook["delta"],
  wash?: PhotoLook["wash"],
  blackAndWhite = false,
): PhotoLook => ({ id, name, delta, ...(wash && { wash }), ...(blackAndWhite && { blackAndWhite }) });

/** One-click moods in the order of the look strip; the first is the picture as it is. */
export const photoLooks: readonly PhotoLook[] = [
  look("none", "Original", {}),
  look(
    "parchment",
    "Parchment",
    { temperature: 30, fade: 28, contrast: -8, saturation: -12 },
    [244, 226, 196, 0.12],
  ),
  look(
    "golden",
    "Golden hour",
    { temperature: 45, contrast: 12, saturation: 14, exposure: 4 },
    [255, 196, 120, 0.08],
  ),
  look(
    "moonlit",
    "Moonlit",
    { temperature: -40, saturation: -28, contrast: 8, exposure: -6 },
    [120, 140, 200, 0.1],
  ),
  look(
    "library",
    "Old library",
    { temperature: 20, fade: 18, contrast: 10, vignette: 40 },
    [150, 105, 60, 0.16],
    true,
  ),
  look("noir", "Noir", { contrast: 34, vignette: 35, grain: 18 }, undefined, true),
  look("bloom", "Bloom", { exposure: 10, contrast: -14, saturation: 6, fade: 14 }, [255, 182, 206, 0.12]),
  look("vivid", "Vivid", { contrast: 18, saturation: 32, clarity: 12 }),
  look("film", "Faded film", { fade: 34, contrast: -10, saturation: -16, grain: 22, temperature: 8 }),
  look(
    "ink",
    "Midnight ink",
    { exposure: -10, contrast: 16, saturation: -18, vignette: 30 },
    [30, 80, 90, 0.18],
  ),
  look(
    "academia",
    "Dark academia",
    { exposure: -18, contrast: 18, saturation: -30, temperature: 24, vignette: 26, clarity: 10 },
    [92, 62, 38, 0.1],
  ),
  look(
    "cottage",
    "Cottagecore",
    { exposure: 6, contrast: -6, saturation: -6, temperature: 14, fade: 12, highlights: -12 },
    [214, 230, 196, 0.08],
  ),
  look(
    "polaroid",
    "Instant photo",
    { exposure: 4, contrast: -10, saturation: -8, temperature: 12, fade: 22, vignette: 18 },
    [236, 214, 168, 0.1],
  ),
  look(
    "bleached",
    "Sun-bleached",
    { exposure: 14, contrast: -16, saturation: -34, fade: 26, highlights: -10 },
    [250, 240, 222, 0.1],
  ),
  look("tealorange", "Teal & amber", { contrast: 16, saturation: 12, clarity: 10 }, [30, 110, 120, 0.08]),
  look(
    "velvet",
    "Velvet",
    { exposure: -8, contrast: 20, saturation: 18, vignette: 30, temperature: 10 },
    [120, 20, 60, 0.12],
  ),
  look(
    "frost",
    "Frost",
    { exposure: 8, temperature: -36, saturation: -20, fade: 16, highlights: 8 },
    [210, 230, 250, 0.12],
  ),
  look(
    "rose",
    "Rosé",
    { exposure: 6, contrast: -4, saturation: 4, tint: 14, fade: 10 },
    [250, 196, 206, 0.14],
  ),
  look(
    "letter",
    "Love letter",
    { temperature: 34, saturation: -40, contrast: 6, fade: 18, grain: 14, vignette: 22 },
    [190, 140, 90, 0.14],
    true,
  ),
  look(
    "matcha",
    "Matcha",
    { temperature: 4, tint: -14, saturation: -10, fade: 14, exposure: 4 },
    [190, 214, 160, 0.12],
  ),
  look(
    "lavender",
    "Lavender haze",
    { exposure: 6, temperature: -10, tint: 18, fade: 18, contrast: -8 },
    [204, 186, 236, 0.16],
  ),
  look(
    "neon",
    "Neon night",
    { exposure: -10, contrast: 26, saturation: 40, vibrance: 30, vignette: 26 },
    [70, 20, 120, 0.12],
  ),
  look(
    "autumn",
    "Autumn",
    { temperature: 40, saturation: 16, contrast: 10, highlights: -8 },
    [190, 90, 30, 0.1],
  ),
  look("riso", "Zine", { contrast: 30, saturation: -100, grain: 34, fade: 8 }, [255, 79, 139, 0.18], true),
];

const members: readonly LookMember[] = [
  "exposure",
  "contrast",
  "saturation",
  "temperature",
  "tint",
  "vibrance",
  "highlights",
  "shadows",
  "fade",
  "vignette",
  "grain",
  "clarity",
];

/** The record with its look worked into the plain settings. */
export function expandLook(adjustments: Adjustments): Adjustments {
  const found = photoLooks.find(({ id }) => id === adjustments.look);
  // A missing or unknown id finds nothing, and the photo then keeps its own wash too.
  if (!found || found.id === "none") return adjustments;
  // A percentage, not clamped here; a missing amount counts as the full 100.
  const strength = (adjustments.lookAmount ?? 100) / 100;
  const settings = members.map((member) => {
    // Contrast and saturation rest at 100, the others at 0. Noir at an amount of 50 turns an unset
    // contrast into 100 + 34 * 0.5 = 117 and an unset vignette into 17.5.
    const neutral = member === "contrast" || member === "saturation" ? 100 : 0;
    return [member, (adjustments[member] ?? neutral) + (found.delta[member] ?? 0) * strength];
  });
  // Under a look the photo's own wash is dropped, even where the look brings none, as with Noir.
  const { wash: _, ...own } = adjustments;
  // Later spreads win over the photo's own values. Of a wash only the strength is scaled: 0.14 at
  // an amount of 50 becomes 0.07. The larger grey counts, so at 50 an own grayscale of 70 stays
  // and one of 20 rises to 50. The look's id stays in the result, so expanding that again would
  // add the deltas twice.
  return {
    ...own,
    ...Object.fromEntries(settings),
    ...(found.wash && { wash: [...found.wash.slice(0, 3), found.wash[3] * strength] }),
    ...(found.blackAndWhite && { grayscale: Math.max(adjustments.grayscale ?? 0, strength * 100) }),
  };
}
