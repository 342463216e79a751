const sequenceHeader = 1;

/**
 * The record that players of AV1 want before the first picture, made from the first key picture, since the encoder
 * gives none. For what we encode: 8 bits, colours at half the size.
 */
export function av1Record(packet: Uint8Array): Uint8Array | undefined {
  for (let at = 0; at < packet.length; ) {
    const start = at;
    const head = packet[at++];
    if (head & 4) at++;
    let length = packet.length - at;
    if (head & 2) {
      length = 0;
      for (let shift = 0; shift < 56; shift += 7) {
        const byte = packet[at++];
        length += (byte & 127) * 2 ** shift;
        if (byte < 128) break;
      }
    }
    const end = at + length;
    if (((head >> 3) & 15) === sequenceHeader) {
      const { profile, level, tier } = readLevel(packet.subarray(at, end));
      return Uint8Array.of(
        0x81,
        (profile << 5) | level,
        (tier << 7) | 0b1100,
        0,
        ...packet.subarray(start, end),
      );
    }
    at = end;
  }
  return undefined;
}

function readLevel(bytes: Uint8Array): { profile: number; level: number; tier: number } {
  let at = 0;
  const read = (bits: number): number => {
    let value = 0;
    for (let bit = 0; bit < bits; bit++, at++) value = value * 2 + ((bytes[at >> 3] >> (7 - (at & 7))) & 1);
    return value;
  };
  const profile = read(3);
  read(1);
  if (read(1)) return { profile, level: read(5), tier: 0 };
  // Encoders that tell the length of each picture here would need more reading: the level asked for will do.
  if (read(1)) return { profile, level: 8, tier: 0 };
  read(1 + 5 + 12);
  const level = read(5);
  return { profile, level, tier: level > 7 ? read(1) : 0 };
}
