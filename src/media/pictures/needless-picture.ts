/** Kinds of H.264 units that hold a piece of a picture; the last begins a film anew. */
const [firstPiece, lastPiece] = [1, 5];

/**
 * Whether no other picture of an H.264 film is made from this one: a decoder on its way to a later one may leave it
 * out. `description` is the film's, which tells how lengths are written.
 */
export const isNeedless = (picture: Uint8Array, description: Uint8Array): boolean =>
  (headOf(picture, description) & 0b1100000) === 0;

/** Whether nothing behind this picture of an H.264 film needs what came before it. */
export const beginsAnew = (picture: Uint8Array, description: Uint8Array): boolean =>
  (headOf(picture, description) & 31) === lastPiece;

/** The first byte of the picture's first piece */
function headOf(picture: Uint8Array, description: Uint8Array): number {
  const lengthBytes = (description[4] & 3) + 1;
  for (let at = 0; at + lengthBytes < picture.length; ) {
    let length = 0;
    for (const end = at + lengthBytes; at < end; at++) length = length * 256 + picture[at];
    const head = picture[at];
    const kind = head & 31;
    if (kind >= firstPiece && kind <= lastPiece) return head;
    at += length;
  }
  // Counts as needed, and as no beginning
  return 0b1100000;
}
