import { isPictureDataURL } from "../../base/data-url.ts";
import { longestPageSide } from "../../design/page-side.ts";
import { deepest, isPlainRecord, isUnsafeKey } from "./plain-data.ts";
import { refuse } from "./project-error.ts";

export const projectLimits = {
  embeddedAssetBytes: 400 * 2 ** 20,
  embeddedAssets: 3000,
  artboards: 1000,
  layersPerArtboard: 10_000,
  totalLayers: 100_000,
  canvasDimension: longestPageSide,
  jsonDepth: deepest,
  textLength: 30_000_000,
  listLength: 10_000,
  /** Lists of points: a long stroke, a trace, an imported map */
  pointListLength: 1_000_000,
} as const;

const pointLists = new Set(["points", "nodes", "contours"]);

/** Refuses what no design holds and what could harm the studio. Pictures count against their own limit. */
export function checkProjectData(value: unknown, depth = 0, key = ""): void {
  if (depth > projectLimits.jsonDepth) refuse("This project is nested too deeply.");
  if (value === null || value === undefined || typeof value === "boolean") return;
  if (typeof value === "number") {
    if (!Number.isFinite(value)) refuse("This project contains an invalid number.");
  } else if (typeof value === "string") {
    if (value.length > projectLimits.textLength && !isPictureDataURL(value))
      refuse("This project contains an oversized value.");
  } else if (Array.isArray(value)) {
    const longest = pointLists.has(key) ? projectLimits.pointListLength : projectLimits.listLength;
    if (value.length > longest) refuse("This project contains an oversized list.");
    for (const element of value) checkProjectData(element, depth + 1);
  } else if (isPlainRecord(value)) {
    for (const name of Object.keys(value)) {
      if (isUnsafeKey(name)) refuse("This project contains an unsafe property.");
      checkProjectData(value[name], depth + 1, name);
    }
  } else refuse("This project contains unsupported data.");
}

export function checkDocumentLimits(document: unknown): void {
  const artboards = listOf(document, "artboards");
  if (artboards.length > projectLimits.artboards) refuse("This project has more than 1000 artboards.");
  let total = 0;
  for (const artboard of artboards) {
    if (!isPlainRecord(artboard)) refuse("This project contains an invalid artboard.");
    const layers = listOf(artboard, "layers").length;
    if (layers > projectLimits.layersPerArtboard) refuse("An artboard contains too many layers.");
    for (const side of [artboard.width, artboard.height].map(Number))
      if (!(side >= 1 && side <= projectLimits.canvasDimension))
        refuse("This project contains an invalid canvas size.");
    total += layers;
  }
  if (total > projectLimits.totalLayers) refuse("This project contains too many layers.");
}

function listOf(record: unknown, key: string): readonly unknown[] {
  const value = isPlainRecord(record) ? record[key] : null;
  return Array.isArray(value) ? value : [];
}
