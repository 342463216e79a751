/** Kinds of H.264 units that hold a piece of a picture */
const [firstPiece, lastPiece] = [1, 5];

/**
 * Whether no other picture of an H.264 film is made from this one: a decoder on its way to a later one may leave it
 * out. `description` is the film's, which tells how lengths are written.
 */
export function isNeedless(picture: Uint8Array, description: Uint8Array): boolean {
  const lengthBytes = (description[4] & 3) + 1;
  for (let at = 0; at + lengthBytes < picture.length; ) {
    let length = 0;
    for (const end = at + lengthBytes; at < end; at++) length = length * 256 + picture[at];
    const head = picture[at];
    const kind = head & 31;
    if (kind >= firstPiece && kind <= lastPiece) return (head & 0b1100000) === 0;
    at += length;
  }
  return false;
}
