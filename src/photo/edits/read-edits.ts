/*
 * Reads edits from an unknown value by a table of fields and their ranges, then tidies them. What
 * is no record, or says nothing, gives undefined.
 */
import { isRecord, needing, number, readFields, record } from "../../base/field.ts";
import { adjustments, filters } from "../../design/fields/photo-fields.ts";
import { type PhotoEdits, tidyEdits } from "./photo-edits.ts";

const share = number(0, 1);

/**
 * Frames may measure above 1, as on a photo on its side.
 */
const fields = {
  adjustments,
  filters,
  crop: needing(
    ["cx", "cy", "w", "h", "angle"],
    record({ cx: share, cy: share, w: number(0.01, 100), h: number(0.01, 100), angle: number(-3600, 3600) }),
  ),
};

/** Edits from a file or from storage, of which nothing is certain */
export function readEdits(value: unknown): PhotoEdits | undefined {
  return isRecord(value) ? tidyEdits(readFields(value, fields) as PhotoEdits) : undefined;
}
