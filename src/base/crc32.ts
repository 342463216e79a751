let tables: Int32Array | null = null;

/** The checksum of ZIP. `before` is the sum of what precedes these bytes, for reading in pieces. */
export function crc32(bytes: Uint8Array, before = 0): number {
  const table = (tables ??= buildTables());
  const eights = bytes.length - (bytes.length % 8);
  let sum = ~before;
  let index = 0;
  for (; index < eights; index += 8) {
    const four =
      sum ^ (bytes[index] | (bytes[index + 1] << 8) | (bytes[index + 2] << 16) | (bytes[index + 3] << 24));
    sum =
      table[1792 + (four & 255)] ^
      table[1536 + ((four >>> 8) & 255)] ^
      table[1280 + ((four >>> 16) & 255)] ^
      table[1024 + (four >>> 24)] ^
      table[768 + bytes[index + 4]] ^
      table[512 + bytes[index + 5]] ^
      table[256 + bytes[index + 6]] ^
      table[bytes[index + 7]];
  }
  for (; index < bytes.length; index++) sum = table[(sum ^ bytes[index]) & 255] ^ (sum >>> 8);
  return ~sum >>> 0;
}

/** Eight tables of 256 entries, so that eight bytes are taken at a time. */
function buildTables(): Int32Array {
  const table = new Int32Array(2048);
  for (let index = 0; index < 256; index++) {
    let sum = index;
    for (let bit = 0; bit < 8; bit++) sum = sum & 1 ? (sum >>> 1) ^ 0xedb88320 : sum >>> 1;
    table[index] = sum;
  }
  for (let index = 256; index < 2048; index++)
    table[index] = (table[index - 256] >>> 8) ^ table[table[index - 256] & 255];
  return table;
}
