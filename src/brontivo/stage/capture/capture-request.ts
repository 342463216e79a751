import type { QualityName } from "../../model/quality.ts";
import type { SceneCamera } from "../../model/records/index.ts";
import type { OrbitState } from "../orbit.ts";
import type { SceneNews } from "./scene-news.ts";

export type Eye =
  | { readonly camera: SceneCamera }
  /** `field`: vertical degrees, 50 when absent */
  | { readonly orbit: OrbitState; readonly field?: number }
  /** Somewhat from the right and from above, with this object filling the picture */
  | { readonly around: string };

export interface CaptureWish {
  readonly width: number;
  readonly height: number;
  readonly eye: Eye;
  /** Seconds of the scene */
  readonly time: number;
  /** The view's: captures are one tier finer. */
  readonly tier: QualityName;
  /** Frames that make up the picture; 32 for the finest */
  readonly samples: number;
  readonly type: "image/png" | "image/jpeg" | "image/webp";
}

export interface CaptureRequest {
  readonly news: SceneNews;
  /** Absent while more news follow */
  readonly wish?: CaptureWish;
  /** Gets the share that is drawn, from 0 to 1, now and then */
  readonly reports?: MessagePort;
}

export type CaptureAnswer = Blob | undefined;
