/**
 * Where a layer stands. A camera clip uses the same record: it pans by `rotY`, tilts by `rotX`, rolls by `rotation`
 * and zooms by `scale`.
 */
export interface ClipTransform {
  /** Pixels from the middle of the frame to the layer's anchor, right and down */
  readonly x: number;
  readonly y: number;
  readonly scale: number;
  readonly scaleX: number;
  readonly scaleY: number;
  /** Degrees, clockwise on screen */
  readonly rotation: number;
  readonly rotX: number;
  readonly rotY: number;
  /** Pixels towards the viewer */
  readonly z: number;
  /** The point that sits at (x, y) and about which the layer turns, in pixels from the layer's middle */
  readonly anchorX: number;
  readonly anchorY: number;
  readonly opacity: number;
  /** Fractions of the layer cut away at each side */
  readonly cropL: number;
  readonly cropT: number;
  readonly cropR: number;
  readonly cropB: number;
  readonly flipH: boolean;
  readonly flipV: boolean;
}

export function createTransform(): ClipTransform {
  return {
    x: 0,
    y: 0,
    scale: 1,
    scaleX: 1,
    scaleY: 1,
    rotation: 0,
    rotX: 0,
    rotY: 0,
    z: 0,
    anchorX: 0,
    anchorY: 0,
    opacity: 1,
    cropL: 0,
    cropT: 0,
    cropR: 0,
    cropB: 0,
    flipH: false,
    flipV: false,
  };
}

/** The fields that keyframes may move */
const keyframedTransformFields = [
  "x",
  "y",
  "scale",
  "scaleX",
  "scaleY",
  "rotation",
  "rotX",
  "rotY",
  "z",
  "opacity",
  "cropL",
  "cropT",
  "cropR",
  "cropB",
] as const satisfies readonly (keyof ClipTransform)[];

export type KeyframedTransformField = (typeof keyframedTransformFields)[number];

export const isTransformPath = (path: string): path is KeyframedTransformField =>
  (keyframedTransformFields as readonly string[]).includes(path);
