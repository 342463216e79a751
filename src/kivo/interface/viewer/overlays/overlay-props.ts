import type { Size } from "../../../engine/geometry/layer-geometry.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import type { LayerPlace } from "./layer-place.ts";

/** What lies over a clip's picture */
export interface OverlayProps {
  readonly clip: KivoClip;
  readonly place: LayerPlace;
  /** The one that is seen */
  readonly frame: number;
  readonly box: Size;
}

/** Whether what is dragged stands in the middle of the frame: across, and from top to bottom */
export type Centred = readonly [boolean, boolean];
