import { extname } from "node:path";

/** Linux takes 255 bytes a name, and a number or mark may join it. */
const mostBytes = 220;
const mostCharacters = 180;
/** Windows keeps these for its devices, whatever ending they have. */
const deviceNames = /^(con|prn|aux|nul|com\d|lpt\d)(?=\.|$)/i;

/** A text as a file name that every system takes. */
export function safeName(text: string): string {
  const clean = String(text)
    // biome-ignore lint/suspicious/noControlCharactersInRegex: those are what must go
    .replace(/[\\/:*?"<>|\u0000-\u001f]/g, "-")
    .replace(/^\.+/, "")
    // Windows drops them, and then finds no such file.
    .replace(/[. ]+$/, "")
    .replace(deviceNames, "$1-");
  const ending = extname(clean).slice(0, 20);
  const stem = shortened(clean.slice(0, clean.length - ending.length), {
    characters: mostCharacters - ending.length,
    bytes: mostBytes - Buffer.byteLength(ending),
  });
  return stem + ending || "file";
}

/** Never cut inside a character */
export function shortened(
  text: string,
  most: { readonly characters: number; readonly bytes: number },
): string {
  if (text.length <= most.characters && Buffer.byteLength(text) <= most.bytes) return text;
  let short = "";
  let count = 0;
  for (const { segment } of new Intl.Segmenter().segment(text)) {
    if (++count > most.characters || Buffer.byteLength(short + segment) > most.bytes) break;
    short += segment;
  }
  return short;
}

/** The name, or with a number before its ending when it is taken; letters in either case count as equal. */
export function numberedName(name: string, taken: Set<string>): string {
  const ending = extname(name);
  const stem = name.slice(0, name.length - ending.length);
  let free = name;
  for (let number = 2; taken.has(free.toLowerCase()); number++) free = `${stem} ${number}${ending}`;
  taken.add(free.toLowerCase());
  return free;
}
