/*
 * Keeps the tool and view options as one flat record that survives a restart. Reading starts from
 * the defaults and lays the stored record over them, so an option added since the last write still
 * gets a value. Writing hands over a whole record under the same key.
 */
import { readStoredJson, writeStoredJson } from "../../base/stored-json.ts";
import type { ShapeKind } from "../../design/records/index.ts";

/** One flat record of tool and view options, shared by all open designs and kept on the computer. */
export interface ToolOptionSet {
  readonly snap: boolean;
  readonly shape: ShapeKind;
  /** Foreground colour, or "none" */
  readonly fill: string;
  readonly stroke: string;
  readonly strokeWidth: number;
  readonly brushKind: string;
  readonly brushID: string;
  /** Diameter in artboard pixels, within `brushSizes` */
  readonly brushSize: number;
  readonly brushHardness: number;
  readonly tolerance: number;
  readonly contiguous: boolean;
  readonly feather: number;
  readonly lassoMode: "erase" | "restore" | "keep";
  readonly safeArea: boolean;
  readonly printGuides: boolean;
  readonly bezier: boolean;
  readonly outlines: boolean;
  readonly rulers: boolean;
  readonly showGuides: boolean;
  readonly lockGuides: boolean;
  readonly grid: boolean;
  readonly gridSize: number;
  readonly gridEvery: number;
  readonly gridRows: number;
  readonly gridCols: number;
  readonly gridCells: boolean;
  readonly gridGutter: number;
  readonly pencilFidelity: number;
  readonly pencilEdit: boolean;
  readonly pencilClose: boolean;
  readonly shadeMode: "shade" | "light";
  readonly shadeColour: string;
  readonly lightColour: string;
  readonly shadeOpacity: number;
  readonly bucketTolerance: number;
  readonly bucketContiguous: boolean;
  readonly bucketSample: "all" | "layer";
  readonly bucketGrow: number;
  readonly bucketUnder: boolean;
  /** Percent; absent means the brush's own */
  readonly brushOpacity?: number;
  readonly brushFlow?: number;
  /** Absent counts as on */
  readonly smartGuides?: boolean;
  /**
   * Like the other optional fields, it has no entry in the defaults, so it stays undefined until a
   * value is stored, and readers must handle that.
   */
  readonly marqueeShape?: "rect" | "ellipse";
  readonly autoSelect?: boolean;
  readonly showTransform?: boolean;
  readonly builderColour?: "artwork" | "fill";
  readonly proof?: string;
  readonly gamutWarning?: boolean;
}

/** Large pages need large brushes. */
export const brushSizes = { min: 1, max: 1000 } as const;

/**
 * A required option without a value here doesn't compile. The fill is also a mark: `inkOn` takes a
 * fill equal to it as not chosen yet, so changing it changes which colour counts as unchosen.
 */
export const toolOptionDefaults: ToolOptionSet = {
  snap: true,
  shape: "rect",
  fill: "#eaa6c4",
  stroke: "#2a222d",
  strokeWidth: 6,
  brushKind: "round",
  brushID: "b-ink",
  brushSize: 24,
  brushHardness: 60,
  tolerance: 22,
  contiguous: true,
  feather: 2,
  lassoMode: "erase",
  safeArea: false,
  printGuides: true,
  bezier: false,
  outlines: false,
  rulers: true,
  showGuides: true,
  lockGuides: false,
  grid: false,
  gridSize: 20,
  gridEvery: 4,
  gridRows: 4,
  gridCols: 4,
  gridCells: false,
  gridGutter: 0,
  pencilFidelity: 3,
  pencilEdit: true,
  pencilClose: true,
  shadeMode: "shade",
  shadeColour: "#3b2a5c",
  lightColour: "#fff4d6",
  shadeOpacity: 40,
  bucketTolerance: 32,
  bucketContiguous: true,
  bucketSample: "all",
  bucketGrow: 2,
  bucketUnder: true,
};

/**
 * Reading and writing must share this key; under another one, options already stored are no longer
 * found and the defaults return.
 */
const storageKey = "plimsa-vemble-tool-options-v1";

/**
 * The later spread wins: a stored `{ brushSize: 80 }` gives size 80 and keeps hardness 60. A
 * shallow merge is enough because no option is a nested record.
 */
export const readToolOptions = (): ToolOptionSet => ({
  ...toolOptionDefaults,
  ...readStoredJson<Partial<ToolOptionSet>>(storageKey, {}),
});

/**
 * Takes the full record, defaults included, so a default changed later doesn't replace a value
 * already stored.
 */
export const storeToolOptions = (options: ToolOptionSet): boolean => writeStoredJson(storageKey, options);
