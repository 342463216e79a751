import type { Design } from "../../design/records/index.ts";
import { type FontUse, waitForFonts } from "./fonts/faces.ts";
import { fontGeneration } from "./fonts/font-changes.ts";
import { fontUsesOf } from "./fonts/font-uses.ts";
import { startText } from "./start.ts";

/**
 * A design whose texts are measured while it is made: when its fonts come only then, it is made anew. Those that are
 * named beforehand are waited for first.
 */
export async function withFonts(
  make: () => Design | Promise<Design>,
  expected: readonly FontUse[] = [],
): Promise<Design> {
  await startText();
  await waitForFonts(expected);
  const measuredBy = fontGeneration();
  const draft = await make();
  await waitForFonts(
    draft.artboards.flatMap(({ layers }) => layers.flatMap((layer) => fontUsesOf(layer, { design: draft }))),
  );
  return fontGeneration() === measuredBy ? draft : make();
}
