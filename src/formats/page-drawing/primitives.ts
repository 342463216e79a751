import type { BlendMode, PictureRef } from "../../design/records/index.ts";
import type { PixelSize } from "../../store/part-drawn.ts";
import { type DecodedPicture, pictures } from "../../store/pictures.ts";
import type { Matrix, PathSegment } from "../shared/affine.ts";
import type { Paint } from "../shared/paint.ts";

/** What a page paints, lowest first, in pixels of the page: writers of vector files only put it into their words. */
export type Primitive = DrawnPath | PlacedPicture | PaintedGroup;

interface Look {
  /** 0..1 */
  readonly opacity: number;
  readonly blend: BlendMode;
  /** It shows only inside all of them. */
  readonly clips: readonly ClosedPath[];
}

export interface ClosedPath {
  readonly path: readonly PathSegment[];
  readonly rule: CanvasFillRule;
}

export interface DrawnPath extends Look, ClosedPath {
  readonly kind: "path";
  readonly fill?: Paint;
  readonly stroke?: DrawnStroke;
  /** So thin, as letters are, that inks which don't meet exactly would show */
  readonly fine: boolean;
}

export interface DrawnStroke {
  readonly paint: Paint;
  readonly width: number;
  readonly cap: CanvasLineCap;
  readonly join: CanvasLineJoin;
  readonly miterLimit: number;
  readonly dash: readonly number[];
}

export interface PlacedPicture extends Look {
  readonly kind: "picture";
  /** From the unit square, its y growing downwards, to the page */
  readonly matrix: Matrix;
  readonly size: PixelSize;
  /** Photos stay with the store, which decodes them when somebody looks: see `lookAt`. */
  readonly picture: DecodedPicture | PictureRef;
  /** The file that it was decoded from, where it shows just that */
  readonly file?: Blob;
}

/** Gives the picture for as long as `look` takes. */
export const lookAt = <Result>(
  { picture }: PlacedPicture,
  look: (picture: DecodedPicture) => Promise<Result>,
): Promise<Result> => (typeof picture === "string" ? pictures.look(picture, look) : look(picture));

/** Put together on its own, then laid down as one */
export interface PaintedGroup extends Look {
  readonly kind: "group";
  readonly children: readonly Primitive[];
}

export const plainLook: Look = { opacity: 1, blend: "normal", clips: [] };

/** The primitives laid down together: alone or fully opaque they need no group. */
export function together(
  children: readonly Primitive[],
  opacity: number,
  blend: BlendMode,
): readonly Primitive[] {
  if (opacity >= 1 && blend === "normal") return children;
  const [only] = children;
  if (children.length === 1 && only.blend === "normal" && !hasTwoPaints(only))
    return [{ ...only, opacity: only.opacity * opacity, blend }];
  return children.length ? [{ ...plainLook, kind: "group", children, opacity, blend }] : [];
}

const hasTwoPaints = (primitive: Primitive): boolean =>
  primitive.kind === "path" && !!primitive.fill && !!primitive.stroke;

/** Whether what lies below shows through, as far as paths and their paints tell */
export function isSeeThrough(primitive: Primitive): boolean {
  if (primitive.opacity < 1 || primitive.blend !== "normal") return true;
  if (primitive.kind === "group") return primitive.children.some(isSeeThrough);
  const paints = primitive.kind === "path" ? [primitive.fill, primitive.stroke?.paint] : [];
  return hasFadingRamp(primitive) || paints.some((paint) => paint && paint.alpha < 1);
}

/** Whether it has a gradient with see-through colours: "#rrggbbaa" */
export const hasFadingRamp = (primitive: Primitive): boolean =>
  primitive.kind === "path" &&
  [primitive.fill, primitive.stroke?.paint].some(
    (paint) => paint && paint.kind !== "color" && paint.stops.some(({ color }) => color.length > 7),
  );
