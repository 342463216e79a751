/*
 * Builds one very heavy project file and puts a copy of it into a studio's home. The result stays
 * in .build and is used again, so a change to how it is made shows only once that kept file is
 * deleted. Making it unpacks an example, lays photos over its first artboard and packs the whole
 * again, with the photos supplied by a callback of the encoder.
 */
import { copyFileSync, existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { createLayer } from "../../src/design/layer-factory.ts";
import type { Design } from "../../src/design/records/index.ts";
import { encodeProjectFile } from "../../src/formats/vemble/encode.ts";
import { assetReferencePrefix, type VembleProjectFile } from "../../src/formats/vemble/project-file.ts";
import { makeGrainyPhoto } from "../hand/photo.ts";
import type { Studio } from "../hand/studio.ts";

const photos = 32;
const kept = join(import.meta.dirname, "../../.build/grown.vemble");

/**
 * The largest example, grown to 300 MB by a stack of multiplied photos over its back, among the studio's documents. The
 * one in their middle can be dragged, all else is locked. Made once, which takes a minute.
 */
export async function writeGrown(studio: Studio): Promise<string> {
  if (!existsSync(kept)) {
    mkdirSync(join(kept, ".."), { recursive: true });
    writeFileSync(kept, await makeGrown(studio));
  }
  const path = join(studio.home, "Documents/Grown.vemble");
  copyFileSync(kept, path);
  return path;
}

async function makeGrown(studio: Studio): Promise<Uint8Array> {
  // The example is found from the working directory, unlike the kept file, so this must run from
  // the folder that holds examples.
  const { document, assets } = JSON.parse(
    readFileSync("examples/Saltmoth print wrap.vemble", "utf8"),
  ) as VembleProjectFile;
  const references = new RegExp(`${assetReferencePrefix}(\\w+)`, "g");
  // Assets are put into the design's text in place of their references; an id without an asset
  // throws.
  const inside = JSON.stringify(document).replace(
    references,
    (_, id) => assets.find((asset) => asset.id === id)!.data,
  );
  const design = JSON.parse(inside) as Design;
  // Place 16 gets x 4 + 112 % 12 = 8 and y 8 + 80 % 15 = 13, and alone stays unlocked.
  const stack = Array.from({ length: photos }, (_, place) =>
    createLayer("image", {
      ...{ id: `photo-${place}`, name: `Photo ${place}`, assetID: `photo-${place}`, fit: "cover" },
      ...{ x: 4 + ((place * 7) % 12), y: 8 + ((place * 5) % 15), w: 40, h: 45, z: 10_000 + place },
      ...{ blendMode: "multiply", opacity: 0.12, locked: place !== photos / 2 },
    }),
  );
  // The callback below reads the number back: 16 is padded to 32 digits, and Number makes it 16
  // again.
  const sources = stack.map(({ id }, place) => [id, { id, src: `picture:${`${place}`.padStart(32, "0")}` }]);
  const [wrap, ...others] = design.artboards;
  const layers = [...wrap!.layers.map((layer) => ({ ...layer, locked: true })), ...stack];
  const grown = {
    ...design,
    assets: { ...design.assets, ...Object.fromEntries(sources) },
    artboards: [{ ...wrap!, layers }, ...others],
  };
  const input = { title: "Grown", templateID: "free-blank", preset: "", document: grown };
  const file = await encodeProjectFile(input, async (reference) => {
    const photo = await makeGrainyPhoto(studio, Number(reference.slice("picture:".length)));
    return new Blob([readFileSync(photo)], { type: "image/jpeg" });
  });
  return new Uint8Array(await file.arrayBuffer());
}
