import type { PlaceOptions } from "../../design/placed-box.ts";
import type { Asset, Design, MaskMode, Point, Rect } from "../../design/records/index.ts";
import type { ColourCut } from "../../photo/cut-out/colour-cut.ts";
import type { BackgroundRefine } from "../../photo/cut-out/matte.ts";
import type { ToolID } from "./tool-list.ts";

/** Sent once when a gesture ends; "Transform again" repeats it. Board pixels and degrees. */
export type TransformReport =
  | { readonly kind: "move"; readonly dx: number; readonly dy: number; readonly copy: boolean }
  | { readonly kind: "rotate"; readonly angle: number; readonly copy: false }
  | { readonly kind: "scale"; readonly sx: number; readonly sy: number; readonly copy: false };

/** The running crop of an artboard, in its pixels. */
export interface ArtboardCrop extends Rect {
  readonly boardID: string;
}

export interface SmartObjectEdit {
  readonly boardID: string;
  readonly layerID: string;
  /** The artboard that the layer shows */
  readonly contents: string;
}

/** What a piece of art that is dragged out of the library says: its id in the catalogue */
export const elementDragType = "text/vemble-asset";

export type PlacedAsset = Asset & { readonly id: string };

/** A line brushed over a layer, in 0..100 of the layer's own box, its width in percent of the box's */
export interface LayerStroke {
  readonly boardID: string;
  readonly layerID: string;
  readonly points: readonly Point[];
  readonly size: number;
}

/** A colour of a picture that its mask hides, or brings back. What is cut is told in percent of the layer's box. */
export interface ColourHiding {
  readonly boardID: string;
  readonly layerID: string;
  readonly mode: MaskMode;
  readonly cut: ColourCut;
}

export interface Modifiers {
  readonly alt: boolean;
  readonly shift: boolean;
}

/**
 * What the board and the panels ask of the rooms above them. The commands fill these in when the workspace
 * mounts; a request that nobody took is skipped, and a panel leaves out its button.
 */
export interface EditorRequests {
  /**
   * Something was on its way for a while, such as a picture from the service: settles once no gesture would draw over
   * it. False when its design is no longer shown, and nothing of that may be changed; with a name, the user is told.
   */
  arrived?(name?: string): Promise<boolean>;
  canvasFill?(tool: ToolID, point: Point, boardID: string, modifiers: Modifiers): void;
  /** True when the mask was changed */
  hideColour?(hiding: ColourHiding): Promise<boolean>;
  /** Settles when what was painted over is gone, or stays. */
  removeStroke?(stroke: LayerStroke): Promise<void>;
  /** Without a point when they were dropped beside the board */
  dropFiles?(
    files: readonly File[],
    point: Point | null,
    target: { readonly boardID: string; readonly layerID: string } | null,
  ): void;
  /** Lays a picture of the library or of the uploads onto the page. */
  placeAsset?(asset: PlacedAsset, options?: PlaceOptions): void;
  /** A piece of art that was dragged out of the library */
  dropElement?(id: string, point: Point): void;
  /** Opens the user's books, to choose one for the selected layers */
  chooseBook?(): void;
  /** A design from elsewhere, in a tab of its own */
  openDesign?(design: Design, title: string): void;
  contextMenu?(windowPoint: Point): void;
  pixelGradient?(boardID: string, layerID: string, from: Point, to: Point, alt: boolean): void;
  transformed?(report: TransformReport): void;
  pickColour?(colour: string, alt: boolean): void;
  /** Makes one pixel layer of the selection */
  rasterize?(): void;
  /** Opens what a smart object shows; another layer becomes one first */
  editContents?(layerID: string): void;
  outlineText?(): void;
  /** Asks first */
  deleteArtboard?(id: string): void;
  /** Is there such a dialog for `openDialog`? Buttons to dialogs that don't exist are left out. */
  hasDialog?(id: string): boolean;
  /** Makes the pixel selection the mask of the selected layers */
  maskSelection?(): void;
  /** Cuts out the subject of the selected picture. True when the design was changed; a newer call ends an older one. */
  removeBackground?(refine: BackgroundRefine): Promise<boolean>;
  /** The selected pictures keep frame, crop and effects */
  replacePicture?(file: File): void;
}
