import type { JpegSetup } from "./jpeg-band.ts";
import { huffmanTables } from "./jpeg-codes.ts";

const marker = { quantisation: 0xdb, frame: 0xc0, codes: 0xc4, restart: 0xdd, scan: 0xda } as const;

/**
 * What the browser writes at the head of a JPEG of this quality: its colour profile, how coarsely it rounds and
 * whether it halves the colours. So large pictures come out like small ones.
 */
export async function readJpegSetup(quality: number): Promise<JpegSetup> {
  const canvas = new OffscreenCanvas(16, 16);
  canvas.getContext("2d")!.fillRect(0, 0, 16, 16);
  const blob = await canvas.convertToBlob({ type: "image/jpeg", quality });
  const bytes = new Uint8Array(await blob.arrayBuffer());
  const view = new DataView(bytes.buffer);
  const kept: Uint8Array[] = [];
  const steps: number[][] = [];
  let halved = false;
  for (let at = 2; bytes[at + 1] !== marker.scan; ) {
    const kind = bytes[at + 1];
    const end = at + 2 + view.getUint16(at + 2);
    const isAbout = kind >= 0xe0 && kind <= 0xef;
    if (isAbout || kind === marker.quantisation) kept.push(bytes.slice(at, end));
    if (kind === marker.quantisation)
      for (let table = at + 4; table < end; table += 65)
        steps[bytes[table]] = [...bytes.subarray(table + 1, table + 65)];
    // The brightness's own share, in halves of a byte: 2 by 2 for each value of colour
    if (kind === marker.frame) halved = bytes[at + 11] === 0x22;
    at = end;
  }
  return { about: new Blob(kept as BlobPart[]), brightness: steps[0], colour: steps[1], halved };
}

export function jpegHead(width: number, height: number, { about, halved }: JpegSetup): Blob {
  const block = halved ? 16 : 8;
  const components = [1, 2, 3].flatMap((id) => [id, id === 1 && halved ? 0x22 : 0x11, id === 1 ? 0 : 1]);
  const codes = huffmanTables.flatMap(({ place, counts, values }) => [place, ...counts, ...values]);
  return new Blob([
    new Uint8Array([0xff, 0xd8]),
    about,
    segment(marker.frame, [8, ...two(height), ...two(width), 3, ...components]),
    segment(marker.codes, codes),
    segment(marker.restart, two(Math.ceil(width / block))),
    segment(marker.scan, [3, 1, 0x00, 2, 0x11, 3, 0x11, 0, 63, 0]),
  ]);
}

export const jpegTail = new Uint8Array([0xff, 0xd9]);

const segment = (kind: number, content: readonly number[]): Uint8Array<ArrayBuffer> =>
  new Uint8Array([0xff, kind, ...two(content.length + 2), ...content]);

const two = (value: number): [number, number] => [value >> 8, value & 255];
