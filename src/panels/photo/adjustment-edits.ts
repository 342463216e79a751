import { patchRecord } from "../../base/patch-record.ts";
import { defaultAdjustments } from "../../design/adjustments.ts";
import type { Adjustments } from "../../design/records/index.ts";
import type { GestureCalls } from "../../kit/index.ts";

/** What a change does to the adjustments of a layer: other layers keep all that it doesn't touch. */
export type AdjustmentsEdit = (adjustments: Adjustments | undefined) => Adjustments;

export interface AdjustmentsProps extends GestureCalls {
  readonly adjustments: Adjustments | undefined;
  readonly onEdit: (edit: AdjustmentsEdit) => void;
}

type Change = { readonly [Key in keyof Adjustments]?: Adjustments[Key] | undefined };

export const withAdjustments =
  (change: Change | ((adjustments: Adjustments) => Change)): AdjustmentsEdit =>
  (own) => {
    const whole = { ...defaultAdjustments(), ...own };
    return patchRecord<Adjustments>(whole, typeof change === "function" ? change(whole) : change);
  };
