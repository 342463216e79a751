const latin1 = (bytes: Uint8Array): string => new TextDecoder("latin1").decode(bytes);

/** The pictures of phones, which no browser decodes. Some files only carry their name. */
export const isHeif = (bytes: Uint8Array): boolean =>
  /^ftyp(?:he[iv]|mif1|msf1)/.test(latin1(bytes.subarray(4, 12)));

const viewOf = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);

/** The contents of the boxes of this name that lie side by side in these bytes */
function boxes(bytes: Uint8Array, name: string): readonly Uint8Array[] {
  const data = viewOf(bytes);
  const found: Uint8Array[] = [];
  for (let at = 0; at + 8 <= bytes.length; ) {
    const size = data.getUint32(at);
    // 1 stands for a length that needs more room, 0 for the rest of the file: both only of pixels.
    if (size < 8 || at + size > bytes.length) break;
    if (latin1(bytes.subarray(at + 4, at + 8)) === name) found.push(bytes.subarray(at + 8, at + size));
    at += size;
  }
  return found;
}

const metaOf = (bytes: Uint8Array): Uint8Array => boxes(bytes, "meta")[0]?.subarray(4) ?? new Uint8Array();

/** Reads numbers one after another. */
function reader(bytes: Uint8Array) {
  const data = viewOf(bytes);
  let at = 0;
  return (size: number): number => {
    at += size;
    if (size === 8) return Number(data.getBigUint64(at - 8));
    if (size === 4) return data.getUint32(at - 4);
    if (size === 2) return data.getUint16(at - 2);
    return size ? data.getUint8(at - 1) : 0;
  };
}

/** Where the camera's data begin; null when the phone wrote none */
export function exifOfHeif(bytes: Uint8Array): number | null {
  try {
    const meta = metaOf(bytes);
    const [info] = boxes(meta, "iinf");
    const [places] = boxes(meta, "iloc");
    const item =
      info && boxes(info.subarray(info[0] ? 8 : 6), "infe").find((each) => typeOf(each) === "Exif");
    const start = item && places && placeOf(places, idOf(item));
    return start ? start + 4 + viewOf(bytes).getUint32(start) : null;
  } catch (error) {
    if (error instanceof RangeError) return null;
    throw error;
  }
}

const idOf = (item: Uint8Array): number =>
  item[0] === 3 ? viewOf(item).getUint32(4) : viewOf(item).getUint16(4);
const typeOf = (item: Uint8Array): string => latin1(item.subarray(...(item[0] === 3 ? [10, 14] : [8, 12])));

/** Where the file holds an item */
function placeOf(places: Uint8Array, wanted: number): number | null {
  const read = reader(places);
  const version = read(1);
  read(1);
  read(2);
  const [sizes, more] = [read(1), read(1)];
  const wide = version < 2 ? 2 : 4;
  for (let left = read(wide); left > 0; left--) {
    const id = read(wide);
    const isInFile = !version || read(2) % 16 === 0;
    read(2);
    const base = read(more >> 4);
    const pieces = Array.from({ length: read(2) }, () => {
      if (version) read(more & 15);
      const start = read(sizes >> 4);
      read(sizes & 15);
      return base + start;
    });
    if (id === wanted) return isInFile ? (pieces[0] ?? null) : null;
  }
  return null;
}

export interface HeifColour {
  /** As the phone wrote it */
  readonly profile?: Uint8Array;
  /** Display P3, by its number */
  readonly isWide?: boolean;
}

export function colourOfHeif(bytes: Uint8Array): HeifColour {
  const [properties = new Uint8Array()] = boxes(metaOf(bytes), "iprp");
  const [list = new Uint8Array()] = boxes(properties, "ipco");
  const colours = boxes(list, "colr").map((each) => ({ kind: latin1(each.subarray(0, 4)), each }));
  const profile = colours.find(({ kind }) => kind === "prof" || kind === "rICC");
  if (profile) return { profile: profile.each.slice(4) };
  return { isWide: colours.some(({ kind, each }) => kind === "nclx" && viewOf(each).getUint16(4) === 12) };
}
