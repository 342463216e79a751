/** A line of a `.cube` file: a word in capitals with what follows it, or a colour of the table, whose word is empty */
type TakeCubeLine = (word: string, rest: string) => void;

/** Walks over what a `.cube` file says, without its notes. Tables have up to two million lines. */
export function eachCubeLine(text: string, take: TakeCubeLine): void {
  for (let start = 0; start < text.length; ) {
    let end = text.indexOf("\n", start);
    if (end < 0) end = text.length;
    const line = text.slice(start, end).trim();
    start = end + 1;
    if (!line || line.startsWith("#")) continue;
    const word = /^[a-z_]\S*/i.exec(line)?.[0] ?? "";
    take(word.toUpperCase(), line.slice(word.length).trim());
  }
}

export const cubeNumbers = (rest: string): number[] => rest.split(/\s+/).map(Number);
