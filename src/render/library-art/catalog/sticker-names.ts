/**
 * Builds the 300 sticker names by joining each of 12 characters with each of 25 moods, as in
 * "ghost-in-love".
 */
const characters = [
  "bee",
  "book",
  "candle",
  "cat",
  "ghost",
  "hedgehog",
  "moon",
  "mug",
  "mushroom",
  "owl",
  "snail",
  "teapot",
];

/**
 * Written with hyphens, because asset-catalog.ts puts the joined name into the file's address.
 */
const moods = [
  "audiobook",
  "book-hug",
  "book-post",
  "celebrating",
  "crying",
  "did-not-finish",
  "fantasy",
  "five-stars",
  "furious",
  "happy",
  "heartbroken",
  "holiday",
  "in-love",
  "laughing",
  "mystery",
  "one-more-chapter",
  "quiet",
  "reading",
  "shocked",
  "shy",
  "sleepy",
  "smug",
  "thank-you",
  "too-many-books",
  "writing",
];

/** Every character in every mood, in ascending order */
export const stickerNames: readonly string[] = characters
  .flatMap((character) => moods.map((mood) => `${character}-${mood}`))
  .sort();
