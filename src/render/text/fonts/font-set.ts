/** The faces that the page draws with, or those of a worker, which has its own */
export const fontSet = (): FontFaceSet | undefined =>
  globalThis.document?.fonts ?? (globalThis as { fonts?: FontFaceSet }).fonts;
