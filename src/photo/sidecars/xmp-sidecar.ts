import { isRecord } from "../../base/field.ts";
import { xmlText } from "../../base/xml-text.ts";
import type { PhotoEdits } from "../edits/photo-edits.ts";
import { readEdits } from "../edits/read-edits.ts";
import { type ColourLabel, colourLabels, type PhotoRecord } from "../library/photo-record.ts";
import {
  readCameraRawSettings,
  readNumber,
  writeCameraRawSettings,
  writeCurves,
} from "./camera-raw-settings.ts";

const rdf = "http://www.w3.org/1999/02/22-rdf-syntax-ns#";
const namespaces = {
  xmp: "http://ns.adobe.com/xap/1.0/",
  crs: "http://ns.adobe.com/camera-raw-settings/1.0/",
  dc: "http://purl.org/dc/elements/1.1/",
  vemble: "urn:vemble:photo",
};

/** Only what the sidecar says something about */
export interface SidecarSettings {
  readonly rating?: number;
  readonly flag?: "pick" | "reject";
  readonly label?: ColourLabel;
  readonly keywords?: readonly string[];
  readonly caption?: string;
  readonly edits?: PhotoEdits;
}

/**
 * What was done to a photo, twice: as settings that other photo programs know, and complete as our own record, which
 * wins when we read it back.
 */
export function writeXmpSidecar(photo: PhotoRecord): string {
  const { edits, flag, rating, keywords, caption } = photo;
  const own = JSON.stringify({ edits: edits ?? null, flag, caption: caption ?? null });
  const stars = flag === "reject" ? -1 : rating;
  const label = colourLabels.find(({ id }) => id === photo.label);
  const attributes = [
    ...writeCameraRawSettings(edits?.adjustments, edits?.crop).map(
      ([name, value]) => [`crs:${name}`, value] as const,
    ),
    ...(stars ? [["xmp:Rating", String(stars)] as const] : []),
    ...(label ? [["xmp:Label", label.name] as const] : []),
  ];
  const declarations = Object.entries(namespaces).map(([prefix, uri]) => `xmlns:${prefix}="${uri}"`);
  const items = (texts: readonly string[]): string =>
    texts.map((text) => `<rdf:li>${xmlText(text)}</rdf:li>`).join("");
  const lines = [
    '<x:xmpmeta xmlns:x="adobe:ns:meta/" x:xmptk="Vemble">',
    ` <rdf:RDF xmlns:rdf="${rdf}">`,
    '  <rdf:Description rdf:about=""',
    `    ${declarations.join(" ")}`,
    ...attributes.map(([name, value]) => `    ${name}="${xmlText(value)}"`),
    `    vemble:Edits="${xmlText(own)}">`,
    ...writeCurves(edits?.adjustments?.curves).map(
      ([name, points]) => `   <crs:${name}><rdf:Seq>${items(points)}</rdf:Seq></crs:${name}>`,
    ),
    ...(keywords.length ? [`   <dc:subject><rdf:Bag>${items(keywords)}</rdf:Bag></dc:subject>`] : []),
    ...(caption
      ? [
          `   <dc:description><rdf:Alt><rdf:li xml:lang="x-default">${xmlText(caption)}</rdf:li></rdf:Alt></dc:description>`,
        ]
      : []),
    "  </rdf:Description>",
    " </rdf:RDF>",
    "</x:xmpmeta>",
  ];
  return `${lines.join("\n")}\n`;
}

/** Null when the text is no XML. */
export function readXmpSidecar(text: string): SidecarSettings | null {
  const file = new DOMParser().parseFromString(text, "application/xml");
  if (file.getElementsByTagName("parsererror").length) return null;
  const values = new Map<string, string>();
  // Simple values may stand as attributes or as elements of their own.
  for (const description of file.getElementsByTagNameNS(rdf, "Description")) {
    for (const { name, value } of description.attributes) values.set(name, value);
    for (const child of description.children)
      if (!child.childElementCount) values.set(child.nodeName, child.textContent ?? "");
  }
  const listOf = (name: string): string[] =>
    [...file.getElementsByTagName(name)].flatMap((list) =>
      [...list.getElementsByTagNameNS(rdf, "li")].map((item) => item.textContent ?? ""),
    );

  const rating = readNumber(values.get("xmp:Rating"));
  const label = colourLabels.find(({ id }) => id === values.get("xmp:Label")?.toLowerCase());
  const keywords = listOf("dc:subject").flatMap((word) => word.trim().toLowerCase() || []);
  const [caption] = listOf("dc:description");
  const general: SidecarSettings = {
    ...(rating !== undefined &&
      (rating < 0 ? { flag: "reject" } : { rating: Math.min(5, Math.round(rating)) })),
    ...(label && { label: label.id }),
    ...(keywords.length && { keywords }),
    ...(caption && { caption }),
  };
  const own = readOwn(values.get("vemble:Edits"));
  if (own) return { ...general, ...own };
  const edits = readCameraRawSettings(values, listOf);
  return edits ? { ...general, edits: readEdits(edits)! } : general;
}

function readOwn(text: string | undefined): SidecarSettings | null {
  if (!text) return null;
  let own: unknown;
  try {
    own = JSON.parse(text);
  } catch {
    return null;
  }
  if (!isRecord(own)) return null;
  const edits = readEdits(own.edits);
  return {
    ...(edits && { edits }),
    ...((own.flag === "pick" || own.flag === "reject") && { flag: own.flag }),
    ...(typeof own.caption === "string" && own.caption && { caption: own.caption }),
  };
}
