import { BeyondData, type ByteReader } from "./byte-reader.ts";

/** What a document says of itself besides its layers */
export interface PhotoshopResources {
  /** Pixels an inch */
  readonly resolution?: number;
  /** What its colours mean: an ICC profile */
  readonly profile?: Uint8Array;
}

const resources = { resolution: 1005, profile: 1039 } as const;

/** As many as can be read: a document opens without them as well. */
export function readResources(reader: ByteReader): PhotoshopResources {
  const found = new Map<number, Uint8Array>();
  try {
    while (reader.at < reader.bytes.length) {
      reader.skip(4);
      const id = reader.u16();
      reader.pascal(2);
      const length = reader.u32();
      found.set(id, reader.take(length));
      if (length % 2) reader.skip(1);
    }
  } catch (error) {
    if (!(error instanceof BeyondData)) throw error;
  }
  const size = found.get(resources.resolution);
  const profile = found.get(resources.profile);
  // Sixteen bits before the point and sixteen behind it
  const resolution =
    size && size.length >= 4 ? ((size[0]! << 8) | size[1]!) + ((size[2]! << 8) | size[3]!) / 65_536 : 0;
  return { ...(resolution && { resolution }), ...(profile && { profile }) };
}
