import { patchRecord } from "../../base/patch-record.ts";
import type { Filter, Layer, LocalAdjustment } from "../../design/records/index.ts";
import type { GestureCalls } from "../../kit/index.ts";
import type { PhotoEdits } from "../../photo/edits/photo-edits.ts";
import type { LookEdits } from "../../photo/presets/photo-presets.ts";
import type { DecodedPicture } from "../../store/pictures.ts";
import { withAdjustments } from "./adjustment-edits.ts";

/** The photo that the panel shows and edits */
export interface StudioPhoto extends Pick<Layer, "adjustments" | "filters"> {
  /** Null until it has loaded */
  readonly picture: DecodedPicture | null;
  /** Artboard pixels that the whole picture takes across: sizes of edits are meant in them. */
  readonly width: number;
  /** The mask whose settings are shown */
  readonly activeLocal: string | null;
}

/** What a change does to a photo. Inside a gesture it is given the edits that the gesture began with each time. */
export type LookEdit = (edits: LookEdits) => LookEdits;

export type DrawnKind = Exclude<LocalAdjustment["kind"], "sky">;

/** The panel reports, and whoever shows it changes the photo. Keep the record: the panel compares it. */
export interface StudioHost {
  readonly gesture: Required<GestureCalls>;
  /** Shown live inside a gesture, else a step of its own */
  edit(change: LookEdit): void;
  /** The photo as it is drawn, with its retouching */
  layer(): Layer | null;
  paste(edits: PhotoEdits): void;
  chooseLocal(local: LocalAdjustment | null): void;
  /** The next drag on the photo draws a mask. */
  startLocal(kind: DrawnKind): void;
  showOriginal(on: boolean): void;
  openCurves(): void;
}

export const adjusting =
  (change: Parameters<typeof withAdjustments>[0]): LookEdit =>
  (edits) =>
    patchRecord<LookEdits>(edits, { adjustments: withAdjustments(change)(edits.adjustments) });

export const filtering =
  (change: (filters: readonly Filter[]) => readonly Filter[]): LookEdit =>
  (edits) => {
    const filters = change(edits.filters ?? []);
    return patchRecord<LookEdits>(edits, { filters: filters.length ? filters : undefined });
  };
