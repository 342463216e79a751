export type PrintUnit = "in" | "mm";

/** The print set-up that an artboard was made for. An "ebook" has its trim in pixels. */
export interface PrintSpec {
  readonly kind: "cover-wrap" | "page" | "ebook";
  readonly unit: PrintUnit;
  readonly dpi: number;
  readonly trimW: number;
  readonly trimH: number;
  readonly bleed: number;
  readonly binding?: "paperback" | "hardcover";
  readonly pages?: number;
  readonly paper?: "cream" | "white" | "colour";
  readonly printer?: "kdp" | "ingram";
  /** A fixed spine width in inches */
  readonly spine?: number;
  readonly cropMarks?: boolean;
}
