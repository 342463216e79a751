import { isDesktopHost } from "../bridge/desktop.ts";

/** The desktop build holds large files in memory and takes more kinds of picture. */
export const isDesktopBuild = isDesktopHost();

const mebibyte = 2 ** 20;

/** Bytes */
export const pictureSizeLimits: { readonly picture: number; readonly logo: number; readonly font: number } =
  isDesktopBuild
    ? { picture: 360 * mebibyte, logo: 360 * mebibyte, font: 200 * mebibyte }
    : { picture: 12_000_000, logo: 3_000_000, font: 15 * mebibyte };

const everywhere = ["image/jpeg", "image/png", "image/webp", "image/svg+xml"];
const onDesktop = ["image/gif", "image/bmp", "image/avif"];
const accepted = isDesktopBuild ? [...everywhere, ...onDesktop] : everywhere;

/** Matches a whole MIME type. */
export const acceptedPictureTypes = new RegExp(`^(?:${accepted.join("|").replace("+", "\\+")})$`);

/** For file pickers */
export const pictureAcceptAttribute = accepted.join(",");

/** For people */
export const acceptedPictureLabel = isDesktopBuild
  ? "PNG, JPG, WebP, SVG, GIF, BMP or AVIF"
  : "PNG, JPG, WebP or SVG";

/** For files that arrive without a type */
export const pictureTypesByExtension: Readonly<Record<string, string>> = {
  png: "image/png",
  jpg: "image/jpeg",
  jpeg: "image/jpeg",
  webp: "image/webp",
  svg: "image/svg+xml",
  gif: "image/gif",
  bmp: "image/bmp",
  avif: "image/avif",
};

export function formatByteSize(bytes: number): string {
  return bytes >= 1e9 ? `${(bytes / 1e9).toFixed(1)} GB` : `${Math.round(bytes / mebibyte)} MB`;
}

export function pictureTooLargeMessage(name: string, limit: number): string {
  const size = formatByteSize(limit);
  return isDesktopBuild
    ? `${name} is over ${size} — too big to hold in memory as one picture. Open it in Darkroom (on the Home screen) and export a smaller copy.`
    : `${name} is larger than ${size}. The desktop app has no such limit.`;
}

/** Gives a file without a type the one of its extension. */
export function withPictureMimeType(file: File): File {
  if (file.type) return file;
  const extension = /\.([^.]*)$/.exec(file.name)?.[1].toLowerCase() ?? "";
  if (!Object.hasOwn(pictureTypesByExtension, extension)) return file;
  return new File([file], file.name, {
    type: pictureTypesByExtension[extension],
    lastModified: file.lastModified,
  });
}

export const isAcceptedPicture = (file: File): boolean =>
  acceptedPictureTypes.test(withPictureMimeType(file).type);
