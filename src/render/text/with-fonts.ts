import type { Design } from "../../design/records/index.ts";
import { waitForFonts } from "./fonts/faces.ts";
import { fontUsesOf } from "./fonts/font-uses.ts";
import { startText } from "./start.ts";

/** A design whose texts are measured while it is made: once its fonts are there, it is made anew. */
export async function withFonts(make: () => Design): Promise<Design> {
  await startText();
  const draft = make();
  await waitForFonts(
    draft.artboards.flatMap(({ layers }) => layers.flatMap((layer) => fontUsesOf(layer, { design: draft }))),
  );
  return make();
}
