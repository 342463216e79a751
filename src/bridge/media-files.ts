export type MediaKind = "video" | "audio" | "image";

/** Content types by ending, in the order in which the kinds are told apart. */
const types: Readonly<Record<MediaKind, Readonly<Record<string, string>>>> = {
  video: {
    mp4: "video/mp4",
    m4v: "video/mp4",
    mov: "video/quicktime",
    webm: "video/webm",
    mkv: "video/x-matroska",
  },
  audio: {
    mp3: "audio/mpeg",
    wav: "audio/wav",
    aac: "audio/aac",
    m4a: "audio/mp4",
    flac: "audio/flac",
    ogg: "audio/ogg",
    oga: "audio/ogg",
    opus: "audio/ogg",
    aif: "audio/aiff",
    aiff: "audio/aiff",
    caf: "audio/x-caf",
  },
  image: {
    png: "image/png",
    jpg: "image/jpeg",
    jpeg: "image/jpeg",
    webp: "image/webp",
    gif: "image/gif",
    bmp: "image/bmp",
    avif: "image/avif",
    svg: "image/svg+xml",
  },
};

const kinds = Object.keys(types) as readonly MediaKind[];

/** Endings of one kind, lower case, without the point */
export const mediaEndings = (kind: MediaKind): readonly string[] => Object.keys(types[kind]);

const endingOf = (name: string): string => /\.([^./\\]+)$/.exec(name)?.[1].toLowerCase() ?? "";

/** What a film can hold of such a file, or null when nothing */
export const mediaKindOf = (name: string): MediaKind | null =>
  kinds.find((kind) => Object.hasOwn(types[kind], endingOf(name))) ?? null;

export const mediaTypeOf = (name: string): string =>
  types[mediaKindOf(name) ?? "video"][endingOf(name)] ?? "application/octet-stream";

/** Where the page's own server hands out media as they lie on the disk */
export const mediaRoute = "/kivo-media/";

/** The address of a file for fetch, pictures and media elements, in the page and in its workers */
export const mediaUrl = (path: string): string => mediaRoute + encodedPath(path);

/** A path as the last piece of an address */
export function encodedPath(path: string): string {
  let text = "";
  for (const byte of new TextEncoder().encode(path)) text += String.fromCharCode(byte);
  return btoa(text).replaceAll("+", "-").replaceAll("/", "_").replace(/=+$/, "");
}

/** The path that was encoded so; null when there is none */
export function decodedPath(encoded: string): string | null {
  try {
    const text = atob(decodeURIComponent(encoded).replaceAll("-", "+").replaceAll("_", "/"));
    return new TextDecoder("utf-8", { fatal: true }).decode(
      Uint8Array.from(text, (each) => each.charCodeAt(0)),
    );
  } catch {
    return null;
  }
}
