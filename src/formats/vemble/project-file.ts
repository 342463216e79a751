/** What stands in a .vemble file, in the order of its keys. */
export interface VembleProjectFile {
  readonly signature: typeof projectSignature;
  readonly formatVersion: typeof currentFormat;
  readonly application: "Vemble";
  /** ISO 8601 in universal time */
  readonly createdAt: string;
  readonly updatedAt: string;
  readonly project: ProjectHeader;
  readonly document: unknown;
  readonly assets: readonly ProjectAsset[];
}

export interface ProjectHeader {
  readonly title: string;
  /** The template that the design was started from */
  readonly templateID: string;
  /** The size preset's id */
  readonly preset: string;
}

export interface ProjectAsset {
  readonly id: string;
  readonly name: string;
  readonly mime: string;
  readonly bytes: number;
  /** A data URL; empty inside a package */
  readonly data: string;
  readonly metadata?: Readonly<Record<string, unknown>>;
  /** Packages only: the name of the entry that holds the picture */
  readonly file?: string;
}

export const projectSignature = "MV-VEMBLE-PROJECT";
export const currentFormat = 1;
export const assetReferencePrefix = "vemble-asset://";
export const defaultTemplate = "free-blank";
export const defaultPreset = "instagram-portrait";

/** Only these members of a document name pictures that the file keeps in its list of assets. */
export const isPictureMember = (key: string): boolean => key === "src" || key === "processedSrc";

export const longestName = 160;

export function cleanTitle(text: string): string {
  return text.trim().slice(0, longestName) || "Untitled design";
}
