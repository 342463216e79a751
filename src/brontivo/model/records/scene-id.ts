export const newSceneId = (): string => crypto.randomUUID().toUpperCase();

const prime = 0x100000001b3n;
const golden = 0x9e3779b97f4a7c15n;

/**
 * The same id for the same text, in every scene and on every machine: stored scenes name what comes with the studio
 * by it, so it may never change.
 */
export function nameToUuid(text: string): string {
  let low = 0xcbf29ce484222325n;
  let high = 0x84222325cbf29ce4n;
  for (const byte of new TextEncoder().encode(text)) {
    low = BigInt.asUintN(64, (low ^ BigInt(byte)) * prime);
    high = BigInt.asUintN(64, (high ^ BigInt(byte)) * prime + golden);
  }
  const bytes = new Uint8Array(16);
  const view = new DataView(bytes.buffer);
  view.setBigUint64(0, low, true);
  view.setBigUint64(8, high, true);
  bytes[6] = (bytes[6]! & 0x0f) | 0x40;
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  const digits = Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("");
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})(.{12})$/, "$1-$2-$3-$4-$5").toUpperCase();
}
