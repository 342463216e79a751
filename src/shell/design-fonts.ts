import { injectWebFonts } from "../render/text/fonts/faces.ts";
import { startText } from "../render/text/start.ts";

let isReady = false;

export const haveDesignFonts = (): boolean => isReady;

/** Two thousand faces take 11 MB, so they wait for the first design, and it for them: no text shows in another font. */
export async function startDesignFonts(): Promise<void> {
  if (isReady) return;
  startText().catch(console.error);
  await injectWebFonts().catch(() => undefined);
  isReady = true;
}
