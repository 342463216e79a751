import { designFromArtboards } from "../../design/document.ts";
import { createStarterDocument, presetOfTemplate } from "../../design/templates/starter-document.ts";
import { templateCatalog } from "../../design/templates/template-catalog.ts";
import { artNameOf } from "../../design/templates/template-content.ts";
import { layersFromSpecs } from "../../design/templates/template-layers.ts";
import { pageSample } from "../artboard/sample-sheet.ts";
import { artPage } from "./art-page.ts";

/** Pixels of a picture's width: small ones may be enlarged a little, large ones need not fill a printed page. */
const narrowest = 640;
const widest = 1600;

/** Every picture that a template names, as wide as the widest place that shows it */
function usedPictures(): ReadonlyMap<string, number> {
  const widths = new Map<string, number>();
  for (const template of templateCatalog) {
    for (const { width, layers } of createStarterDocument(template, presetOfTemplate(template)).artboards) {
      for (const { src, w } of layers) {
        const name = src && artNameOf(src);
        if (!name) continue;
        const wanted = Math.min(widest, Math.max(narrowest, (w / 100) * width));
        widths.set(name, Math.max(wanted, widths.get(name) ?? 0));
      }
    }
  }
  return widths;
}

/** What `npm run art` writes into files. */
export default [...usedPictures()].map(([name, width]) => {
  const page = artPage(name);
  const make = () => designFromArtboards([{ ...page, layers: layersFromSpecs(page.layers) }]);
  return pageSample(name, make, width / page.width);
});
