import type { CameraFacts } from "../../formats/camera-raw/camera-facts.ts";
import type { PhotoEdits } from "../edits/photo-edits.ts";

/** The display names stand in sidecars. */
export const colourLabels = [
  { id: "red", name: "Red", swatch: "#e5484d", key: "6" },
  { id: "yellow", name: "Yellow", swatch: "#f2c94c", key: "7" },
  { id: "green", name: "Green", swatch: "#46a758", key: "8" },
  { id: "blue", name: "Blue", swatch: "#3e8ef7", key: "9" },
  { id: "purple", name: "Purple", swatch: "#8e4ec6", key: null },
] as const;

export type ColourLabel = (typeof colourLabels)[number]["id"];

export interface PhotoRecord {
  readonly id: string;
  /** The file's name, with its ending */
  readonly name: string;
  /** Times are in milliseconds since 1970. */
  readonly added: number;
  readonly taken?: number;
  /** Bytes of the file that was imported, which of camera RAW isn't the one that is kept */
  readonly size: number;
  /** Upright */
  readonly width: number;
  readonly height: number;
  /** Type of the kept file */
  readonly mime: string;
  readonly raw?: true;
  /** The RAW picture is the preview that lay in its file. */
  readonly rawPreview?: true;
  /** Address of a JPEG that is at most 360 pixels long; a data URL where no host keeps it */
  readonly thumb: string;
  /** 0..5 */
  readonly rating: number;
  readonly flag: "pick" | "reject" | null;
  readonly label: ColourLabel | null;
  /** Lower case, each once */
  readonly keywords: readonly string[];
  readonly collections: readonly string[];
  readonly exif: CameraFacts;
  /** Absent for a photo as it was taken */
  readonly edits?: PhotoEdits;
  readonly caption?: string;
}

export type PhotoPatch = { readonly [Key in keyof PhotoRecord]?: PhotoRecord[Key] | undefined };

export interface PhotoCollection {
  readonly id: string;
  readonly name: string;
  readonly created: number;
}
