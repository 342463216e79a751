import { extname } from "node:path";

/** A text as a file name that every system takes. */
export function safeName(text: string): string {
  const clean = String(text)
    // biome-ignore lint/suspicious/noControlCharactersInRegex: those are what must go
    .replace(/[\\/:*?"<>|\u0000-\u001f]/g, "-")
    .replace(/^\.+/, "");
  if (clean.length <= 180) return clean || "file";
  const ending = extname(clean).slice(0, 20);
  return clean.slice(0, 180 - ending.length) + ending;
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
