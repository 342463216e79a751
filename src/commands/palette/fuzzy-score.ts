/** Both ways to spell are found, whichever the menus use; their dots count for nothing. */
const spellings = [
  [/…|\.\.\./g, ""],
  [/colour/g, "color"],
  [/centre/g, "center"],
  [/grey/g, "gray"],
] as const;

const plain = (text: string): string =>
  spellings.reduce((spelt, [from, to]) => spelt.replace(from, to), text.toLowerCase());

const isWord = (letter: string | undefined): boolean => letter !== undefined && /\w/.test(letter);

/** Also when the two spell it differently */
export const beginsWith = (text: string, query: string): boolean => plain(text).startsWith(plain(query));

/**
 * How well a text answers what was typed: 0 for not at all. Words may come in any order; within each, letters may be
 * left out, but not swapped.
 */
export function fuzzyScore(query: string, text: string): number {
  const words = query.split(/\s+/).filter(Boolean);
  const inOrder = scoreOf(query, text);
  if (words.length < 2) return inOrder;
  const scores = words.map((word) => scoreOf(word, text));
  if (scores.includes(0)) return inOrder;
  return Math.max(inOrder, scores.reduce((sum, score) => sum + score, 0) / scores.length);
}

function scoreOf(query: string, text: string): number {
  if (!query) return 1;
  const wanted = plain(query);
  const within = plain(text);
  const whole = within.indexOf(wanted);
  if (whole >= 0) return 1000 - whole + (isWord(within[whole - 1]) ? 0 : 200);
  let score = 0;
  let run = 0;
  let from = 0;
  for (const letter of wanted) {
    const found = within.indexOf(letter, from);
    if (found < 0) return 0;
    run = found === from ? run + 1 : 0;
    score += 10 + 6 * run + (isWord(within[found - 1]) ? 0 : 14) - Math.min(8, found - from);
    from = found + letter.length;
  }
  return score;
}
