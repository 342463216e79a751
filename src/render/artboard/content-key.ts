import type { Layer } from "../../design/records/index.ts";
import { objectStamp } from "../object-stamp.ts";

/** What may change without the layer itself looking different. */
const outward = new Set<string>([
  "id",
  "x",
  "y",
  "w",
  "h",
  "z",
  "opacity",
  "blendMode",
  "blendIf",
  "name",
  "parent",
  "locked",
  "hidden",
  "label",
  "clip",
  "maskOnly",
  "collapsed",
  "lockPosition",
  "lockPixels",
  "lockAlpha",
  "licenceLocked",
  "libraryID",
  "styleID",
  "symbolID",
  "repeat",
  "repeatCopy",
  "blendSpec",
  "blendStep",
  "shadeOf",
  "shadeMode",
] satisfies (keyof Layer)[]);

const keys = new WeakMap<Layer, string>();

/**
 * Names what a layer looks like apart from its place, size, order and opacity, so that a moved layer keeps the
 * key of its finished picture. Made once for each record, from stamps of what it holds.
 */
export function contentKey(layer: Layer): string {
  let key = keys.get(layer);
  if (key === undefined) {
    const parts: string[] = [];
    for (const [field, value] of Object.entries(layer)) {
      if (value === undefined || outward.has(field)) continue;
      parts.push(`${field}:${typeof value === "object" ? `#${objectStamp(value)}` : value}`);
    }
    keys.set(layer, (key = parts.join("|")));
  }
  return key;
}
