/**
 * Letters whose accents are signs of their own, and Korean ones in their parts: some systems write names so. Fonts, the
 * files of fonts and whoever searches know them as one sign.
 */
export const lettersInParts = /\P{M}\p{M}+|[\u1100-\u11ff]{2,}/gu;

export const joinedLetter = (parts: string): string => parts.normalize("NFC");
