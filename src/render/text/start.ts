import { setTextMeasurer } from "../../design/operations/text-reflow.ts";
import { loadStoredFontFiles } from "./fonts/computer-font-files.ts";
import { injectWebFonts } from "./fonts/faces.ts";
import { measureTextLayer } from "./layout.ts";

/** What the page does for its texts before it shows the first of them. */
export async function startText(): Promise<void> {
  setTextMeasurer(measureTextLayer);
  await Promise.all([injectWebFonts(), loadStoredFontFiles()]);
}
