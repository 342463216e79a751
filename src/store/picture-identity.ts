import type { PictureRef } from "../design/records/index.ts";
import { referencePrefix } from "./picture-references.ts";

/** Equal bytes give the same reference, in every session and on every computer. */
export async function pictureIdentity(bytes: ArrayBuffer | Uint8Array<ArrayBuffer>): Promise<PictureRef> {
  const digest = new Uint8Array(await crypto.subtle.digest("SHA-256", bytes), 0, 16);
  return identityOfDigest([...digest].map((byte) => byte.toString(16).padStart(2, "0")).join(""));
}

/** The same from the hexadecimal digits of a SHA-256 */
export const identityOfDigest = (digits: string): PictureRef => referencePrefix + digits.slice(0, 32);
