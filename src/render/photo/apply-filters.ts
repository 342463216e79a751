/*
 * Runs a list of filters over a picture in place and tells how far each one looks beyond the part
 * it is asked for. A lookup table is applied directly; the other kinds have a rule that fills a
 * separate result, which is then mixed into the picture by the filter's amount. Whoever cuts a
 * picture into bands needs `filterReach` to agree with the rules: too small a reach gives seams
 * between bands.
 */
import { clamp } from "../../base/maths.ts";
import type { Filter, FilterKind, PixelPicture } from "../../design/records/index.ts";
import { applyLut, lutForFilter } from "./colour-table.ts";
import { filterInfo, isActiveFilter } from "./filter-catalogue.ts";
import { dustAndScratches, lightLeak, mirror, motionBlur, tiltShift } from "./filters/camera.ts";
import { colourRamp, invert, posterize } from "./filters/colour.ts";
import { type FilterRule, filterWork } from "./filters/filter-work.ts";
import { colourFringe, pixelate, scanlines, tornLines } from "./filters/glitch.ts";
import { emboss, inkOutline, oilPaint, pencilSketch, watercolour } from "./filters/paint.ts";
import { dither, halftone, photocopy, risograph } from "./filters/print.ts";
import type { Frame } from "./grade-plan.ts";

/**
 * The type demands a rule for each kind but `lut`, so a new kind doesn't compile without one. Some
 * kinds share a rule.
 */
const rules: Readonly<Record<Exclude<FilterKind, "lut">, FilterRule>> = {
  halftone,
  risograph,
  threshold: photocopy,
  dither,
  pixelate,
  glitch: tornLines,
  chromatic: colourFringe,
  scanlines,
  oilPaint,
  watercolour,
  sketch: pencilSketch,
  inkEdges: inkOutline,
  emboss,
  duotone: colourRamp,
  gradientMap: colourRamp,
  posterize,
  invert,
  motionBlur,
  tiltShift,
  lightLeak,
  dust: dustAndScratches,
  mirror,
};

/** Runs the active filters in order, each on what the one before left. `scale`: picture pixels per artboard pixel. */
export function applyFilters(
  picture: PixelPicture,
  filters: readonly Filter[],
  scale = 1,
  frame: Frame = { top: 0, height: picture.height },
): void {
  for (const filter of filters)
    if (isActiveFilter(filter)) applyFilter(picture, filter, Math.max(0.05, scale), frame);
}

export function applyFilter(
  picture: PixelPicture,
  filter: Filter,
  scale: number,
  frame: Frame = { top: 0, height: picture.height },
): void {
  if (filter.kind === "lut") {
    // Without a table the picture stays as it is.
    const lut = lutForFilter(filter.mode, filter.cube);
    if (lut) applyLut(picture, lut, filter.amount);
    return;
  }
  const rule = rules[filter.kind];
  if (!rule) return;
  const work = filterWork(picture, filter, scale, frame);
  rule(work);
  const { data } = picture;
  // At amount 50 a channel of 100 with a result of 200 becomes 150. Full strength copies the
  // result with its alpha; below that only the colours of pixels that aren't fully transparent are
  // mixed.
  const strength = clamp(filter.amount / 100, 0, 1);
  if (strength === 1) data.set(work.result);
  else
    for (let at = 0; at < data.length; at += 4)
      if (data[at + 3])
        for (let k = at; k < at + 3; k++) data[k] = data[k] + (work.result[k] - data[k]) * strength;
}

/**
 * Rows above and below a band that change what the filter makes of the band, or columns left and right of a part;
 * infinite when all of them do.
 */
export function filterReach(
  filter: Filter,
  width: number,
  height: number,
  wantedScale: number,
  along: "rows" | "columns" = "rows",
): number {
  if (!isActiveFilter(filter)) return 0;
  // The same lower limit as in `applyFilters`, so that the reach fits the size that is really
  // used.
  const scale = Math.max(0.05, wantedScale);
  // Size 9 at scale 2 gives 19, and tiny sizes still give 3. The reach may be a fraction, as it
  // isn't rounded here.
  const size = Math.max(2, (filter.size ?? filterInfo(filter.kind).defaults.size ?? 10) * scale) + 1;
  switch (filter.kind) {
    case "halftone":
      return 2 * size;
    case "watercolour":
      return 2 * size + 2;
    case "inkEdges":
      return size + scale + 3;
    case "emboss":
      return scale + 1;
    case "tiltShift":
      return 0.012 * Math.min(width, height) + 3;
    case "mirror":
      // "four" needs everything both ways. "top" reflects across rows, so it is infinite along
      // rows and 0 along columns; for other modes it is the reverse.
      return filter.mode === "four" || (filter.mode === "top") === (along === "rows")
        ? Number.POSITIVE_INFINITY
        : 0;
    case "glitch":
      // Rows are taken as independent of each other here; only columns need a margin.
      return along === "rows" ? 0 : 2 * size;
    case "risograph":
    case "dither":
    case "pixelate":
    case "chromatic":
    case "oilPaint":
    case "sketch":
    case "motionBlur":
      return size;
    // A new kind that reads its neighbours needs a case above, or it ends up here with no reach at
    // all.
    default:
      return 0;
  }
}
