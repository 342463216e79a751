/*
 * Writes a photo's rating, label, keywords, caption and edits as an XMP text, and reads such texts
 * from here or from other programs. Reading first collects simple values by name and lists on
 * demand, then looks for our own record among them. With that record, the settings beside it are
 * compared with what we would have written, and only the differences are laid over it. Without it,
 * or when it can't be parsed, the edits are made from the other programs' settings alone.
 */
import { isRecord } from "../../base/field.ts";
import { isAlike } from "../../base/is-alike.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { xmlText } from "../../base/xml-text.ts";
import { defaultAdjustments } from "../../design/adjustments.ts";
import type { Adjustments } from "../../design/records/index.ts";
import type { PhotoEdits } from "../edits/photo-edits.ts";
import { readEdits } from "../edits/read-edits.ts";
import { type ColourLabel, colourLabels, type PhotoRecord } from "../library/photo-record.ts";
import {
  readCameraRawSettings,
  readNumber,
  type SidecarValues,
  writeCameraRawSettings,
  writeCurves,
} from "./camera-raw-settings.ts";

const rdf = "http://www.w3.org/1999/02/22-rdf-syntax-ns#";
/**
 * The reader looks values up by these prefixes, as in "crs:Exposure2012", and not by the
 * addresses, so a renamed prefix would no longer be found.
 */
const namespaces = {
  xmp: "http://ns.adobe.com/xap/1.0/",
  crs: "http://ns.adobe.com/camera-raw-settings/1.0/",
  dc: "http://purl.org/dc/elements/1.1/",
  vemble: "urn:vemble:photo",
};

/** Only what the sidecar says something about */
export interface SidecarSettings {
  readonly rating?: number;
  /**
   * Null takes an earlier flag back; a missing one says nothing about it.
   */
  readonly flag?: PhotoRecord["flag"];
  readonly label?: ColourLabel;
  readonly keywords?: readonly string[];
  readonly caption?: string;
  readonly edits?: PhotoEdits;
}

/**
 * What was done to a photo, twice: as settings that other photo programs know, and complete as our own record, which
 * wins when we read it back, but for what another program has changed since.
 */
export function writeXmpSidecar(photo: PhotoRecord): string {
  const { edits, flag, rating, keywords, caption } = photo;
  // Holds only what the other fields can't give back exactly. Rating, label and keywords are not
  // in it and are read from their XMP fields. Null stands in for undefined, which JSON would drop
  // along with its key.
  const own = JSON.stringify({ edits: edits ?? null, flag, caption: caption ?? null });
  // A rejection is written as -1 in place of the stars; with 0 stars the attribute is left out.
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
  // The parser doesn't throw on broken XML but answers with a document that holds this element.
  if (file.getElementsByTagName("parsererror").length) return null;
  const values = new Map<string, string>();
  // Profiles and masks of other programs hold descriptions of their own, with settings of the same names.
  const descriptions = [...file.getElementsByTagNameNS(rdf, "Description")].filter(
    ({ parentElement }) => !parentElement?.closest("Description"),
  );
  const properties = descriptions.flatMap(({ children }) => [...children]);
  // Simple values may stand as attributes or as elements of their own.
  for (const { attributes } of descriptions)
    for (const { name, value } of attributes) values.set(name, value);
  // Elements come after the attributes and win where both have a name. Those with children are
  // lists or structures, whose joined text would be no value.
  for (const property of properties)
    if (!property.childElementCount) values.set(property.nodeName, property.textContent ?? "");
  // Searches only direct properties of the outer descriptions, so a curve inside a profile isn't
  // taken for the photo's. A name that is absent gives an empty list.
  const listOf: ListOf = (name) =>
    properties
      .filter(({ nodeName }) => nodeName === name)
      .flatMap((list) => [...list.getElementsByTagNameNS(rdf, "li")].map((item) => item.textContent ?? ""));

  const rating = readNumber(values.get("xmp:Rating"));
  // The text is compared with the ids in lower case; a label we don't know is left out.
  const label = colourLabels.find(({ id }) => id === values.get("xmp:Label")?.toLowerCase());
  // Blank words become an empty list, which flatMap drops.
  const keywords = listOf("dc:subject").flatMap((word) => word.trim().toLowerCase() || []);
  const [caption] = listOf("dc:description");
  // A negative rating means rejected and brings no stars; others are rounded and end at 5, so 3.6
  // gives 4 and 7 gives 5. A 0 is kept, as it says something too.
  const general: SidecarSettings = {
    ...(rating !== undefined &&
      (rating < 0 ? { flag: "reject" } : { rating: Math.min(5, Math.round(rating)) })),
    ...(label && { label: label.id }),
    ...(keywords.length && { keywords }),
    ...(caption && { caption }),
  };
  const own = readOwn(values.get("vemble:Edits"));
  // The order matters: flag, caption and edits settled against our record replace the general
  // ones.
  if (own) return { ...general, ...changedSince(own, general, values, listOf) };
  const edits = readCameraRawSettings(values, listOf);
  return edits ? { ...general, edits: readEdits(edits)! } : general;
}

type ListOf = (name: string) => readonly string[];

interface OwnSettings {
  readonly edits: PhotoEdits | undefined;
  readonly flag: PhotoRecord["flag"];
  readonly caption: string | undefined;
}

/**
 * Null means there is no usable record, whether it is missing, broken or no object, and sends the
 * reader to the other programs' settings. The parts are checked one by one, so an unknown flag
 * becomes null without losing the edits.
 */
function readOwn(text: string | undefined): OwnSettings | null {
  if (!text) return null;
  let own: unknown;
  try {
    own = JSON.parse(text);
  } catch {
    return null;
  }
  if (!isRecord(own)) return null;
  return {
    edits: readEdits(own.edits),
    flag: own.flag === "pick" || own.flag === "reject" ? own.flag : null,
    caption: typeof own.caption === "string" && own.caption ? own.caption : undefined,
  };
}

/** Other programs keep our record as it was, and write what they change beside it. */
function changedSince(
  { edits: before, flag, caption = "" }: OwnSettings,
  { rating = 0, flag: rejected, caption: described }: SidecarSettings,
  values: SidecarValues,
  listOf: ListOf,
): SidecarSettings {
  const edits = editedSince(before, values, listOf);
  // We wrote -1 for a rejected photo, so stars in its place were given by another program since. A
  // missing rating or 0 leaves the rejection as it was.
  const isTakenBack = flag === "reject" && rating > 0;
  // A rejection found in the file comes before our own flag, so a picked photo can be rejected
  // elsewhere.
  const judged = isTakenBack ? null : (rejected ?? flag);
  return {
    ...(edits && { edits }),
    ...((judged || isTakenBack) && { flag: judged }),
    ...((described ?? caption) && { caption: described ?? caption }),
  };
}

/**
 * Our edits with those settings that aren't any more what we wrote: values are rounded there, and some clamped. Whoever
 * writes them otherwise one day must tell the files of before by their version.
 */
function editedSince(
  own: PhotoEdits | undefined,
  values: SidecarValues,
  listOf: ListOf,
): PhotoEdits | undefined {
  // Writes our record anew to learn what the file held when it left us.
  const written = new Map(
    writeCameraRawSettings(own?.adjustments, own?.crop).map(([name, value]) => [`crs:${name}`, value]),
  );
  const curves = new Map<string, readonly string[]>(
    writeCurves(own?.adjustments?.curves).map(([name, points]) => [`crs:${name}`, points]),
  );
  // Our own values take the way through text as well. 33.3 is written as "+0.5" and read as about
  // 33.33 on both sides, so the rounding doesn't pass for a change.
  const then = readCameraRawSettings(written, (name) => curves.get(name) ?? [])!;
  // What the file says lies over what we wrote, so a name that another program left out counts as
  // unchanged and not as reset.
  const now = readCameraRawSettings(new Map([...written, ...values]), (name) => {
    const points = listOf(name);
    return points.length ? points : (curves.get(name) ?? []);
  })!;
  // The keys of both sides are needed, as curves, shifts or a grade may exist on one side only.
  const changed = Object.keys({ ...then.adjustments, ...now.adjustments }).filter(
    (key) => !isAlike(then.adjustments[key as "exposure"], now.adjustments[key as "exposure"]),
  );
  const isCutAnew = !isAlike(then.crop, now.crop);
  // Gives back the record itself, with 33.3 and not the rounded 33.33.
  if (!changed.length && !isCutAnew) return own;
  const patch = Object.fromEntries(changed.map((key) => [key, now.adjustments[key as "exposure"]]));
  // Only changed fields come from the file; the others keep their exact values, and so do those
  // that no other program knows.
  const adjustments = changed.length
    ? patchRecord<Adjustments>({ ...defaultAdjustments(), ...own?.adjustments }, patch)
    : own?.adjustments;
  // The crop is replaced as a whole, and when the file now says there is none, ours goes too.
  return readEdits({ ...own, adjustments, crop: isCutAnew ? now.crop : own?.crop });
}
