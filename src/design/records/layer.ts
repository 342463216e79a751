import type { BrushPoint, BrushPreset } from "./brush.ts";
import type { AppearanceItem, BlendIf, BlendMode, LayerEffects } from "./effects.ts";
import type { LayerMask } from "./mask.ts";
import type { Adjustments, Filter, RetouchStroke } from "./photo.ts";
import type { PictureRef } from "./picture.ts";
import type { BoundText, DropCap, TextPathSettings, TextRun, TextStroke, Typography } from "./text.ts";
import type { Gradient, Point, VectorPath, WidthStop } from "./vector.ts";

export type LayerKind = "text" | "image" | "shape" | "vector" | "brush" | "group" | "adjust";

export type ShapeKind = "rect" | "ellipse" | "polygon" | "star" | "heart" | "arrow" | "bubble" | "line";

interface CommonFields {
  readonly id: string;
  readonly kind: LayerKind;
  /** The box before rotation, in percent of the artboard's width (x, w) and height (y, h) */
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  /** Degrees about the box centre, clockwise on screen */
  readonly rotation: number;
  /** 0..1 */
  readonly opacity: number;
  readonly locked: boolean;
  /** Paint order among siblings: lower values are further back */
  readonly z: number;
  readonly name?: string;
  readonly hidden?: boolean;
  /** The enclosing group's id */
  readonly parent?: string | null;
  readonly blendMode?: BlendMode;
  readonly flipX?: boolean;
  readonly flipY?: boolean;
  /** Colour label of the layers panel */
  readonly label?: string;
  readonly effects?: LayerEffects;
  readonly mask?: LayerMask;
  /** Clipped to the nearest unclipped layer below */
  readonly clip?: boolean;
  /** Shows nothing itself, only shapes what is clipped to it */
  readonly maskOnly?: boolean;
  readonly fillOpacity?: number;
  readonly blendIf?: BlendIf;
  readonly appearance?: readonly AppearanceItem[];
  readonly filters?: readonly Filter[];
  readonly adjustments?: Adjustments;
  readonly retouch?: readonly RetouchStroke[];
  readonly licenceLocked?: boolean;
  readonly lockPosition?: boolean;
  readonly lockPixels?: boolean;
  readonly lockAlpha?: boolean;
  readonly libraryID?: string;
  readonly styleID?: string;
  readonly symbolID?: string;
  readonly qr?: unknown;
  /** Groups: copies of one child are laid out anew whenever it changes */
  readonly repeat?: RepeatSpec;
  readonly repeatCopy?: boolean;
  /** Groups: steps between two shapes are made anew whenever one of them changes */
  readonly blendSpec?: BlendSpec;
  readonly blendStep?: boolean;
  /**
   * Groups: the contents blend with each other only, and lie as one on what is below. False: they never do; absent:
   * only where the group is faded, masked or has effects
   */
  readonly isolated?: boolean;
  /** Groups: folded in the layers panel */
  readonly collapsed?: boolean;
}

interface TextFields {
  readonly text?: string;
  readonly runs?: readonly TextRun[];
  readonly fontFamily?: string;
  /** artboard pixels, as are all lengths of type */
  readonly fontSize?: number;
  readonly fontWeight?: number;
  readonly fontStyle?: string;
  readonly color?: string;
  /** factor of the font size */
  readonly lineHeight?: number;
  readonly letterSpacing?: number;
  readonly paragraphSpacing?: number;
  readonly firstIndent?: number;
  readonly columns?: number;
  readonly columnGap?: number;
  readonly dropCap?: DropCap;
  readonly textAlign?: "left" | "center" | "right" | "justify";
  readonly textSizing?: "fixed" | "auto";
  readonly textFit?: "fill" | "lockup";
  readonly textTransform?: "uppercase" | "lowercase" | "none";
  readonly textDecoration?: string;
  readonly textStroke?: TextStroke;
  readonly textPath?: TextPathSettings;
  readonly typography?: Typography;
  readonly bind?: BoundText;
}

export interface BlendSpec {
  /** The two shapes by their ids */
  readonly a: string;
  readonly b: string;
  readonly steps: number;
  /** As many steps as the colours need */
  readonly smooth?: boolean;
}

/** How the copies of a repeat lie. Lengths in board pixels; what is missing follows the size of what is repeated. */
export interface RepeatSpec {
  readonly type: "radial" | "grid" | "mirror";
  /** The child that is repeated */
  readonly source: string;
  /** With the source */
  readonly count?: number;
  readonly radius?: number;
  readonly cols?: number;
  readonly rows?: number;
  readonly gapX?: number;
  readonly gapY?: number;
  /** Every other row stands half a step aside */
  readonly alternate?: boolean;
  /** "vertical" mirrors left to right */
  readonly axis?: "vertical" | "horizontal";
  readonly gap?: number;
  /** How the whole was turned, mirrored and stretched since */
  readonly lie?: RepeatLie;
}

export interface RepeatLie {
  /** The first column of the map, then the second */
  readonly map: readonly [number, number, number, number];
  /** Degrees, after the mirroring */
  readonly turn: number;
  readonly mirrored: boolean;
}

export interface SmartSource {
  readonly boardID: string;
  /** A panel of a print wrap. Any other artboard is all front, and its spine the strip at its left edge. */
  readonly part?: "front" | "spine";
}

export type PictureFit = "cover" | "contain" | "fill";

/** Position in percent of the picture's slack, zoom factor at least 0.05 */
export interface PictureCrop {
  readonly x: number;
  readonly y: number;
  readonly zoom: number;
}

interface ImageFields {
  readonly assetID?: string;
  readonly src?: PictureRef;
  /** Drawn in place of the asset */
  readonly processedSrc?: PictureRef;
  readonly fit?: PictureFit;
  readonly position?: string;
  readonly crop?: PictureCrop;
  /** A pixel layer: its picture fills the box and can be painted on */
  readonly paint?: boolean;
  /** Shows another artboard, or a part of it, as its picture */
  readonly smart?: SmartSource;
  /** Four corners in percent of the box */
  readonly quad?: readonly Point[];
  readonly backgroundRemoval?: unknown;
}

interface ShapeFields {
  readonly shape?: ShapeKind;
  readonly background?: string;
  /** Percent of half the shorter side; pictures have it too */
  readonly radius?: number;
  readonly sides?: number;
  readonly innerRatio?: number;
  readonly borderColor?: string;
  readonly borderWidth?: number;
}

export interface GeneratedShape {
  readonly kind: string;
  readonly params: Readonly<Record<string, number | boolean | string>>;
}

/** Counts only while `sig` is the signature of the layer's path. */
export interface LiveCorners {
  readonly base: VectorPath;
  readonly radii: readonly number[];
  readonly sig: string;
}

interface VectorFields {
  readonly path?: VectorPath;
  readonly fill?: string;
  readonly fillGradient?: Gradient | null;
  readonly stroke?: string;
  /** artboard pixels */
  readonly strokeWidth?: number;
  readonly dash?: readonly number[];
  readonly lineCap?: "butt" | "round" | "square";
  readonly lineJoin?: "miter" | "round" | "bevel";
  /** How many times as long as the line is wide a pointed corner may be, else it is cut off; 10 when absent */
  readonly miterLimit?: number;
  /** Where the stroke of a closed path lies; in the middle of its edge without it */
  readonly strokeAlign?: "inside" | "center" | "outside";
  readonly widthProfile?: readonly WidthStop[];
  readonly closed?: boolean;
  readonly gen?: GeneratedShape;
  /** Made by the blob brush */
  readonly blob?: boolean;
  /** The layer that this one shades */
  readonly shadeOf?: string;
  readonly shadeMode?: "shade" | "light";
  readonly liveCorners?: LiveCorners;
}

export type PlainBrushKind = "round" | "ink" | "highlighter" | "marker" | "pencil" | "soft";

interface BrushFields {
  readonly points?: readonly BrushPoint[];
  readonly brush?: BrushPreset;
  readonly brushKind?: PlainBrushKind;
  readonly seed?: number;
}

/** One record for all seven kinds; which fields a kind reads is told by the group that holds them. */
export interface Layer
  extends CommonFields,
    TextFields,
    ImageFields,
    ShapeFields,
    VectorFields,
    BrushFields {}

/** A key that is present without a value removes the field. */
export type LayerPatch = { readonly [Key in keyof Layer]?: Layer[Key] | undefined };
