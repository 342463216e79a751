import { expect, test } from "vitest";
import { ancestorGroups, layersInPaintOrder } from "../../design/layer-tree.ts";
import type { Design } from "../../design/records/index.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { pictures } from "../../store/pictures.ts";
import { flattenArtboardLayers } from "../flat-layers.ts";
import { importPsd } from "./import-photoshop.ts";
import { readComposite } from "./read-pixels.ts";
import { readStructure } from "./read-structure.ts";
import { writePsd } from "./write-photoshop.ts";

const files = import.meta.glob<string>(
  ["../../../../shared/corpora/psd/**/*.psd", "../../../../shared/corpora/psd/**/*.psb"],
  { query: "?url", import: "default" },
);

/** What a document may hold that Vemble can't show; it says so. */
const strange = /^(?:Adjustment layers|Layer effects|Blend modes|Fills that)/;

/** Real documents beside the merged pictures that they hold: VITE_CORPUS=psd npm test -- src/formats/photoshop/corpus */
test.skipIf(import.meta.env.VITE_CORPUS !== "psd")(
  "real documents open as they look",
  async () => {
    const tally = { refused: 0, unjudged: 0, strange: 0, right: 0, wrong: 0, same: 0, changed: 0 };
    const notes: string[] = [];
    for (const [path, address] of Object.entries(files)) {
      const name = path.split("/psd/").at(-1)!;
      const file = await (await fetch(await address())).blob();
      try {
        const { doc, warnings } = await importPsd(name, file);
        const page = await flattenArtboardLayers(doc, doc.artboards[0]!, new ImageCache(), { clips: true });
        const again = await importPsd(name, await writePsd(page));
        if (treeOf(again.doc) === treeOf(doc)) tally.same++;
        else {
          tally.changed++;
          notes.push(`${name} changed:\n${treeOf(doc)}\n${treeOf(again.doc)}`);
        }
        const theirs = await mergedPicture(file);
        if (!theirs) {
          tally.unjudged++;
          continue;
        }
        const ours = await renderArtboard(doc, doc.artboards[0]!, new ImageCache());
        const error = difference(ours, theirs);
        const lost = warnings.filter((warning) => strange.test(warning));
        if (lost.length) tally.strange++;
        else if (error <= 0.01) tally.right++;
        else tally.wrong++;
        if (error > 0.01) notes.push(`${error.toFixed(3)} ${name} ${lost.join(" ")}`);
      } catch (error) {
        tally.refused++;
        notes.push(`${name}: ${(error as Error).message}`);
      }
    }
    console.log(JSON.stringify(tally), `\n${notes.join("\n")}`);
    expect(tally.right / (tally.right + tally.wrong)).toBeGreaterThan(0.9);
  },
  900_000,
);

/** What of layers and groups has to outlast a journey to Photoshop and back */
const treeOf = ({ layers }: Design): string =>
  layersInPaintOrder(layers)
    .map((layer) => {
      const { name, opacity, blendMode, clip, hidden, isolated, fillOpacity, collapsed } = layer;
      const depth = ancestorGroups(layers, layer).length;
      const isGroup = layer.kind === "group";
      return JSON.stringify({
        depth,
        isGroup,
        name,
        opacity,
        blendMode,
        clip,
        hidden,
        isolated,
        fillOpacity,
        collapsed,
      });
    })
    .join("\n");

/** Null where the program that wrote the file left it white */
async function mergedPicture(file: Blob) {
  const text = new TextDecoder("latin1").decode(await file.slice(0, 2 ** 20).arrayBuffer());
  const version = text.indexOf("8BIM\x04\x21");
  if (version >= 0 && !text.charCodeAt(version + 16)) return null;
  const found = await readComposite(file, await readStructure(file));
  return found && pictures.decode(found.source);
}

/** Mean squared error, 0..1 */
function difference(ours: HTMLCanvasElement, theirs: CanvasImageSource): number {
  const { width, height } = ours;
  const read = (picture: CanvasImageSource) => {
    const context = new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true })!;
    context.fillStyle = "#ffffff";
    context.fillRect(0, 0, width, height);
    context.drawImage(picture, 0, 0, width, height);
    return context.getImageData(0, 0, width, height).data;
  };
  const [a, b] = [read(ours), read(theirs)];
  let sum = 0;
  for (let at = 0; at < a.length; at++) sum += ((a[at]! - b[at]!) / 255) ** 2;
  return sum / (0.75 * a.length);
}
