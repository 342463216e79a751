import { roundTo } from "../../base/maths.ts";
import type { CameraFacts } from "../library/photo-record.ts";

/** What cameras write stands near the beginning of a file, of any kind. */
const headBytes = 2 ** 20;

/** What the camera wrote into a picture's file; nothing of it when there is none or it can't be read */
export async function readCameraFacts(file: Blob): Promise<CameraFacts> {
  const head = await file.slice(0, headBytes).arrayBuffer();
  const start = startOfFacts(head);
  return start === null ? {} : factsIn(new DataView(head, start));
}

/** Camera RAW is built like these data; other pictures hold them as a piece. */
function startOfFacts(head: ArrayBuffer): number | null {
  const text = new TextDecoder("latin1").decode(head);
  if (/^(?:II|MM)/.test(text)) return 0;
  const piece = /(?:Exif\0\0|eXIf)(?=II\*\0|MM\0\*)/.exec(text);
  return piece && piece.index + piece[0].length;
}

const tags = {
  make: 0x10f,
  model: 0x110,
  orientation: 0x112,
  details: 0x8769,
  exposure: 0x829a,
  aperture: 0x829d,
  iso: 0x8827,
  taken: 0x9003,
  focal: 0x920a,
  width: 0xa002,
  height: 0xa003,
  lens: 0xa434,
} as const;

type Values = ReadonlyMap<number, string | number>;

function factsIn(data: DataView): CameraFacts {
  if (data.byteLength < 8) return {};
  const little = data.getUint8(0) === 0x49;
  const main = readDirectory(data, data.getUint32(4, little), little);
  const details = readDirectory(data, Number(main.get(tags.details) ?? 0), little);
  const text = (values: Values, tag: number) => String(values.get(tag) ?? "") || undefined;
  const amount = (values: Values, tag: number) => Number(values.get(tag)) || undefined;
  const [exposure, aperture, focal] = [tags.exposure, tags.aperture, tags.focal].map((tag) =>
    amount(details, tag),
  );
  const facts: { [Key in keyof CameraFacts]: CameraFacts[Key] | undefined } = {
    make: text(main, tags.make),
    model: text(main, tags.model),
    lens: text(details, tags.lens),
    focal: focal && Math.round(focal),
    aperture: aperture && roundTo(aperture, 1),
    shutter: exposure && (exposure < 1 ? `1/${Math.round(1 / exposure)}` : `${roundTo(exposure, 1)}s`),
    iso: amount(details, tags.iso),
    taken: text(details, tags.taken),
    orientation: amount(main, tags.orientation),
    width: amount(details, tags.width),
    height: amount(details, tags.height),
  } as CameraFacts;
  return Object.fromEntries(Object.entries(facts).filter(([, value]) => value !== undefined));
}

/** Bytes of a value by the number of its type */
const sizes = [0, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8];

/** The first value of each entry. What lies beyond the data is left out. */
function readDirectory(data: DataView, at: number, little: boolean): Values {
  const values = new Map<number, string | number>();
  if (at < 8 || at + 2 > data.byteLength) return values;
  const count = data.getUint16(at, little);
  for (let entry = at + 2; entry < at + 2 + 12 * count && entry + 12 <= data.byteLength; entry += 12) {
    const type = data.getUint16(entry + 2, little);
    const length = data.getUint32(entry + 4, little) * (sizes[type] ?? 0);
    const place = length <= 4 ? entry + 8 : data.getUint32(entry + 8, little);
    if (!length || place + length > data.byteLength) continue;
    const value = readValue(data, { type, place, length, little });
    if (value !== null) values.set(data.getUint16(entry, little), value);
  }
  return values;
}

interface ValuePlace {
  readonly type: number;
  readonly place: number;
  readonly length: number;
  readonly little: boolean;
}

function readValue(data: DataView, { type, place, length, little }: ValuePlace): string | number | null {
  if (type === 2) {
    const bytes = new Uint8Array(data.buffer, data.byteOffset + place, length);
    return new TextDecoder().decode(bytes).split("\0")[0].trim();
  }
  if (type === 3) return data.getUint16(place, little);
  if (type === 4) return data.getUint32(place, little);
  if (type === 5) return data.getUint32(place, little) / data.getUint32(place + 4, little);
  return null;
}

/**
 * The camera's date and time as milliseconds in the time of this place; nothing when it is none, as of a camera whose
 * clock was never set.
 */
export function parseExifDateTime(text = ""): number | undefined {
  const found = /^(\d{4}):(\d\d):(\d\d)[ T](\d\d):(\d\d):(\d\d)/.exec(text);
  if (!found) return undefined;
  const [year, month, day, hour, minute, second] = found.slice(1).map(Number);
  if (!year || !month || !day) return undefined;
  return new Date(year, month - 1, day, hour, minute, second).getTime();
}

/** "Halden 61 · 24 mm ƒ/2.8 · 24 mm · ƒ/8 · 1/15 · ISO 200", of what is known */
export function cameraCaption({ make, model, lens, focal, aperture, shutter, iso }: CameraFacts): string {
  const [brand = ""] = make?.split(" ") ?? [];
  const named = model?.toLowerCase().startsWith(brand.toLowerCase());
  return [
    named ? model : [make, model].filter(Boolean).join(" "),
    lens,
    focal && `${focal} mm`,
    aperture && `ƒ/${aperture}`,
    shutter,
    iso && `ISO ${iso}`,
  ]
    .filter(Boolean)
    .join(" · ");
}
