/** A zero-width joiner makes a letter that stands alone take the form it has within its word. */
export const joiner = "\u200d";
const joins = /\p{Script=Arabic}/u;
const joinsNoFurther = /[\u0621-\u0625\u0627\u0629\u062f-\u0632\u0648\u0649\u0671\u0688\u0691\u0698\u06d2]/;

const lastLetter = (text: string): string => text.replace(/\p{M}+$/u, "").at(-1) ?? "";

/** Whether the last letter has the form that leads on to what comes after it */
export function joinsOn(text: string, after = ""): boolean {
  const last = lastLetter(text);
  return joins.test(last) && joins.test(after.charAt(0)) && !joinsNoFurther.test(last);
}

/** Arabic letters that are drawn by themselves, as they look between their neighbours */
export const inWord = (letters: string, before = "", after = ""): string =>
  (joinsOn(before, letters) ? joiner : "") + letters + (joinsOn(letters, after) ? joiner : "");
