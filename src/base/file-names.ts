/** Lower case, without the point; a name without a point is all ending. */
export const fileExtension = (name: string): string => name.slice(name.lastIndexOf(".") + 1).toLowerCase();

export function titleFromFileName(name: string): string {
  return name.replace(/\.[a-z0-9]+$/i, "") || "Untitled design";
}

/** A title as a file may be called; the host shortens it, and mends names that a system keeps for itself. */
export const titleAsFileName = (title: string, usual: string): string =>
  // biome-ignore lint/suspicious/noControlCharactersInRegex: no system takes them
  title.replace(/[\\/:*?"<>|\u0000-\u001f]+/g, "-").trim() || usual;

/** Of a path of any system */
export const fileNameOf = (path: string): string => path.split(/[\\/]/).at(-1)!;

/** For file names that are safe everywhere: plain letters, digits and hyphens. */
export function slugifyName(text: string, fallback = "vemble"): string {
  const slug = text
    .normalize("NFKD")
    // Latin letters lose their accents, all others stay as they are written.
    .replace(/([a-z])\p{M}+/giu, "$1")
    .normalize("NFC")
    .replace(/[^\p{L}\p{M}\p{N}_\s-]/gu, "")
    .trim()
    .replace(/[\s_]+/g, "-")
    .replace(/-+/g, "-")
    .toLowerCase()
    .slice(0, 80);
  return /[\p{L}\p{N}]/u.test(slug) ? slug : fallback;
}
