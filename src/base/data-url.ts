/** Newer engines have these built in, several times as fast as any code of ours. */
interface NativeBase64 {
  toBase64?(): string;
}
const nativeDecode = (Uint8Array as unknown as { fromBase64?(text: string): Uint8Array<ArrayBuffer> })
  .fromBase64;

/** A multiple of 3, so that no block but the last ends in padding and the texts simply join. */
const blockBytes = 3 * 8192;

export function bytesToBase64(bytes: Uint8Array): string {
  const native = (bytes as NativeBase64).toBase64;
  if (native) return native.call(bytes);
  let text = "";
  for (let start = 0; start < bytes.length; start += blockBytes)
    text += btoa(String.fromCharCode(...bytes.subarray(start, start + blockBytes)));
  return text;
}

/** Throws on a text that is not base64. */
export function base64ToBytes(text: string): Uint8Array<ArrayBuffer> {
  if (nativeDecode) return nativeDecode.call(Uint8Array, text);
  const binary = atob(text);
  const bytes = new Uint8Array(binary.length);
  for (let index = 0; index < binary.length; index++) bytes[index] = binary.charCodeAt(index);
  return bytes;
}

export const isPictureDataURL = (value: unknown): value is string =>
  typeof value === "string" && value.startsWith("data:image/");

export function bytesToDataURL(bytes: Uint8Array, mime: string): string {
  return `data:${mime};base64,${bytesToBase64(bytes)}`;
}

/** Throws when the payload can't be decoded. */
export function dataURLToBytes(url: string): Uint8Array<ArrayBuffer> {
  const comma = url.indexOf(",");
  const payload = url.slice(comma + 1);
  return url.slice(0, comma).includes(";base64")
    ? base64ToBytes(payload)
    : new TextEncoder().encode(decodeURIComponent(payload));
}

export function dataURLMime(url: string): string {
  return /^data:([^;,]+)/.exec(url.slice(0, 200))?.[1].toLowerCase() ?? "application/octet-stream";
}

export async function blobToDataURL(blob: Blob): Promise<string> {
  return bytesToDataURL(new Uint8Array(await blob.arrayBuffer()), blob.type || "application/octet-stream");
}
