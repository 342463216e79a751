import type { Design } from "../design/records/index.ts";
import { notify } from "../kit/index.ts";
import { bundledFamilies } from "../render/text/fonts/catalogue.ts";
import { standInFor, waitForFonts } from "../render/text/fonts/faces.ts";
import { fontUsesOf } from "../render/text/fonts/font-uses.ts";
import { startText } from "../render/text/start.ts";

/** Families that the user has been told of in this run */
const told = new Set<string>();

/** Says once for each family of the design that this computer can't show it, and what stands in. */
export async function tellMissingFonts(design: Design, warnings: readonly string[]): Promise<void> {
  const uses = design.artboards.flatMap(({ layers }) =>
    layers.flatMap((layer) => fontUsesOf(layer, { design })),
  );
  await startText();
  const late = await waitForFonts(uses);
  const replaced = uses.flatMap(({ fontFamily = "" }) => (standInFor(fontFamily) ? fontFamily : []));
  const missing = new Set([...replaced, ...late.filter((family) => !bundledFamilies.includes(family))]);
  const sentences = [...missing]
    .filter((family) => !told.has(family) && !warnings.some((warning) => warning.includes(`“${family}”`)))
    .map((family) => {
      told.add(family);
      return `“${family}” isn't on this computer: ${standInFor(family) ?? "another font"} stands in for it.`;
    });
  if (sentences.length) notify(sentences.join(" "));
}
