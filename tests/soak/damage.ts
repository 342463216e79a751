import { type Unzipped, unzipSync, zipSync } from "fflate";

export type Random = () => number;

const pick = <Item>(items: readonly Item[], random: Random): Item =>
  items[Math.floor(random() * items.length)]!;

const wrong = [
  null,
  "weird",
  "",
  0,
  -1,
  1e9,
  1e300,
  [],
  {},
  true,
  "url(https://127.0.0.1:9/)",
  [null],
  { x: "y" },
];
const wrongWords = [
  "0",
  "-1",
  "1e9",
  "1e300",
  "NaN",
  "",
  "weird",
  "url(https://127.0.0.1:9/)",
  "99999999999999999999",
];

/** The same file with a field, a word or some bytes changed; archives are changed inside as well. */
export function damaged(bytes: Uint8Array, random: Random): Uint8Array {
  const isArchive = bytes[0] === 0x50 && bytes[1] === 0x4b;
  if (isArchive && random() < 0.7) {
    const entries = unzipped(bytes);
    const names = Object.keys(entries ?? {});
    if (entries && names.length) {
      const name = pick(names, random);
      return zipSync({ ...entries, [name]: damaged(entries[name]!, random) }, { level: 0 });
    }
  }
  if (bytes[0] === 0x7b && random() < 0.8) {
    const value = JSON.parse(new TextDecoder().decode(bytes));
    for (let change = 0; change <= random() * 2; change++) changeField(value, random);
    return new TextEncoder().encode(JSON.stringify(value));
  }
  if (isText(bytes) && random() < 0.8) return changeWord(bytes, random);
  return changeBytes(bytes, random);
}

function unzipped(bytes: Uint8Array): Unzipped | null {
  try {
    return unzipSync(bytes);
  } catch {
    return null;
  }
}

/** XML, tables and the like */
const isText = (bytes: Uint8Array): boolean =>
  bytes.subarray(0, 500).every((byte) => byte >= 9 && byte < 127);

/** Walks to some field of the document and puts something else there. */
function changeField(root: unknown, random: Random): void {
  let owner = root as Record<string, unknown>;
  for (;;) {
    const keys = Object.keys(owner);
    if (!keys.length) return;
    const key = pick(keys, random);
    const member = owner[key];
    const isDeep = typeof member === "object" && member !== null && Object.keys(member).length > 0;
    if (isDeep && random() < 0.93) {
      owner = member as Record<string, unknown>;
      continue;
    }
    // Its own copy: what is put into it next must not end up in itself.
    owner[key] = structuredClone(pick(wrong, random));
    return;
  }
}

/** Another number, or another text between quotes */
function changeWord(bytes: Uint8Array, random: Random): Uint8Array {
  const text = new TextDecoder().decode(bytes);
  const words = [...text.matchAll(/"[^"]{1,80}"|-?\d+(\.\d+)?/g)];
  if (!words.length) return bytes;
  const { index, 0: word } = pick(words, random);
  const other = pick(wrongWords, random);
  const next = word.startsWith('"') ? `"${other}"` : other;
  return new TextEncoder().encode(text.slice(0, index) + next + text.slice(index + word.length));
}

/** Some bytes anywhere or in the head, where formats say what follows; at times the end is missing. */
function changeBytes(bytes: Uint8Array, random: Random): Uint8Array {
  // Slices of what Node reads share its memory.
  const copy = new Uint8Array(
    random() < 0.15 ? bytes.subarray(0, Math.floor(random() * bytes.length)) : bytes,
  );
  const reach = random() < 0.5 ? copy.length : Math.min(copy.length, 2000);
  for (let change = 0; change <= random() * 6; change++)
    copy[Math.floor(random() * reach)] = pick([0, 1, 127, 255, Math.floor(random() * 256)], random);
  return copy;
}
