const starts: readonly (readonly [type: string, offset: number, text: string])[] = [
  ["image/png", 0, "\x89PNG"],
  ["image/jpeg", 0, "\xff\xd8\xff"],
  ["image/gif", 0, "GIF8"],
  ["image/webp", 8, "WEBP"],
  ["image/avif", 4, "ftypavi"],
  ["image/bmp", 0, "BM"],
];

/** The type that a picture's own bytes tell, whatever its name or sender says; null when they don't tell. */
export function sniffPictureType(bytes: Uint8Array): string | null {
  const head = String.fromCharCode(...bytes.subarray(0, 1024));
  const known = starts.find(([, offset, text]) => head.startsWith(text, offset));
  return known?.[0] ?? (/<(?:\w+:)?svg[\s>]/.test(head) ? "image/svg+xml" : null);
}
