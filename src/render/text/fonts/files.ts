import { type FontFiles, filesOfFamily } from "./catalogue.ts";
import { type FontSubset, subsetRanges } from "./subsets.ts";

export interface FontFile {
  readonly weight: number;
  readonly italic: boolean;
  readonly subset: FontSubset;
  readonly url: string;
}

export const fontSlug = (family: string): string => family.toLowerCase().replace(/[^a-z0-9]+/g, "-");

/** Every file that the studio has of a family. */
export async function fontFilesOf(family: string): Promise<FontFile[]> {
  const files = filesOfFamily(family);
  if (!files) return [];
  const url = await fontAddresses();
  return facesOf(files).map((face) => ({ ...face, url: url(fileName(fontSlug(family), face)) }));
}

const facesOf = ({ weights, italic, subsets }: FontFiles): Omit<FontFile, "url">[] =>
  [false, ...(italic ? [true] : [])].flatMap((italic) =>
    weights.flatMap((weight) => subsets.map((subset) => ({ weight, italic, subset }))),
  );

const fileName = (slug: string, { weight, italic, subset }: Omit<FontFile, "url">): string =>
  `${slug}/files/${slug}-${subset}-${weight}-${italic ? "italic" : "normal"}.woff2`;

/** The subsets that a text needs, each once. */
export function subsetsOf(text: string, offered: readonly FontSubset[]): FontSubset[] {
  const points = new Set(Array.from(text, (letter) => letter.codePointAt(0)!));
  return offered.filter((subset) => [...points].some((point) => isInSubset(point, subset)));
}

export const isInSubset = (point: number, subset: FontSubset): boolean =>
  rangesOf(subset).some(([from, to]) => point >= from && point <= to);

const ranges = new Map<FontSubset, [number, number][]>();

function rangesOf(subset: FontSubset): [number, number][] {
  let known = ranges.get(subset);
  if (!known) {
    known = subsetRanges[subset].split(",").map((range) => {
      const [from, to = from] = range.slice(2).split("-");
      return [Number.parseInt(from!, 16), Number.parseInt(to!, 16)];
    });
    ranges.set(subset, known);
  }
  return known;
}

/** The built page finds its files under hashed names; while developing they lie where they were installed. */
async function fontAddresses(): Promise<(name: string) => string> {
  if (import.meta.env.DEV) return (name) => `${import.meta.env.BASE_URL}node_modules/@fontsource/${name}`;
  const { builtFontFiles } = await import("./built-files.ts");
  return (name) => builtFontFiles[`/node_modules/@fontsource/${name}`] ?? "";
}
