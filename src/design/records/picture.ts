/**
 * Names a picture without holding its bytes: "picture:" and an id of the picture store, the address of
 * built-in art, or a data URL in designs that were just read and not yet taken in.
 */
export type PictureRef = string;

export type LicenceCode = "free" | "credit" | "noncommercial" | "plimsa" | "noderivs" | "showcase";

/** Somebody's work that went into a picture or a stroke, with what its licence and its credit need */
export interface AssetOrigin {
  /** Of the asset that it was, or "brush:" and the shared brush's id */
  readonly id: string;
  readonly provider: "pexels" | "commons";
  readonly name?: string;
  readonly photographer?: string;
  readonly sourceURL?: string;
  readonly licence?: LicenceCode;
  readonly creator?: string;
  readonly creatorHandle?: string;
}

export interface AssetMetadata {
  readonly provider?: "upload" | "pexels" | "commons" | "vemble" | "library";
  readonly assetID?: string;
  readonly name?: string;
  readonly assetType?: "image" | "photo" | "svg";
  /** pixels */
  readonly width?: number;
  readonly height?: number;
  readonly photographer?: string;
  readonly sourceURL?: string;
  readonly licence?: LicenceCode;
  /** Of built-in art */
  readonly license?: "CC0" | "Plimsa" | "Pexels";
  /** The page of a stock photo's photographer, and the picture that was taken */
  readonly attributionURL?: string;
  readonly selectedAssetURL?: string;
  readonly creator?: string;
  readonly creatorHandle?: string;
  /** Of a picture that the studio made of others: whose works are in it */
  readonly origins?: readonly AssetOrigin[];
}

export interface Asset {
  readonly id?: string;
  readonly src: PictureRef;
  readonly metadata?: AssetMetadata;
}
