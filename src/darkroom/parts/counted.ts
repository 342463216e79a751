/** "1 photo", "12 photos" */
export const counted = (count: number, word: string): string => `${count} ${word}${count === 1 ? "" : "s"}`;
