/**
 * A bitmap turned upright by its camera tag. SVG only decodes through an element, which also shows what can be
 * read of a picture that breaks off.
 */
export async function decodeBlob(blob: Blob): Promise<ImageBitmap | HTMLImageElement> {
  const bitmap = blob.type === "image/svg+xml" ? null : await createImageBitmap(blob).catch(() => null);
  if (bitmap) return bitmap;
  const address = URL.createObjectURL(blob);
  try {
    const image = new Image();
    image.src = address;
    await image.decode();
    return image;
  } finally {
    URL.revokeObjectURL(address);
  }
}
