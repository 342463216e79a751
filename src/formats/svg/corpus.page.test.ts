import { expect, test } from "vitest";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { decodeBlob } from "../../store/decode-blob.ts";
import { readSvg } from "./read-svg.ts";

const files = import.meta.glob<string>(["../../../../shared/corpora/svg/**/*.{svg,png}", "!**/*#*"], {
  query: "?url",
  import: "default",
});

/** The share of pixels that may differ */
const mostOff = 0.005;

/** Milliseconds, on a busy machine too */
const patience = { timeout: 1_800_000 };

/**
 * Real drawings beside the pictures that they should give, drawn as layers and by the browser alone, in one run:
 * VITE_CORPUS=svg npm test -- src/formats/svg/corpus
 */
test.skipIf(import.meta.env.VITE_CORPUS !== "svg")("real drawings open as they look", patience, async () => {
  const tally = { files: 0, right: 0, rightInBrowser: 0, asInBrowser: 0, editable: 0 };
  const worst: string[] = [];
  for (const path of Object.keys(files).filter((each) => each.endsWith(".svg"))) {
    const name = path.split("corpora/svg/")[1]!;
    const load = async (each: string) => (await fetch(await files[each]!())).blob();
    const file = new Blob([await load(path)], { type: "image/svg+xml" });
    const wanted = await createImageBitmap(await load(path.replace(/svg$/, "png")));
    const { width, height } = wanted;
    const pixels = (picture: CanvasImageSource | null) => pixelsOf(picture, width, height);
    const right = pixels(wanted);
    const theirs = pixels(await decodeBlob(file).catch(() => null));
    const { drawn, isEditable, problem } = await asLayers(name, file, width);
    const own = pixels(drawn);
    const isRight = differing(own, right) <= mostOff;
    const isRightThere = differing(theirs, right) <= mostOff;
    tally.files++;
    if (isRight) tally.right++;
    if (isRightThere) tally.rightInBrowser++;
    if (differing(own, theirs) <= mostOff) tally.asInBrowser++;
    if (isRight && isEditable) tally.editable++;
    if (isRightThere && !isRight) worst.push(`${name} ${problem}`);
  }
  console.log(JSON.stringify(tally), `\nright in the browser alone:\n${worst.join("\n")}`);
  expect(tally.right).toBeGreaterThanOrEqual(tally.rightInBrowser);
  expect(tally.editable / tally.files).toBeGreaterThanOrEqual(0.47);
});

async function asLayers(name: string, file: Blob, width: number) {
  try {
    const { doc } = await readSvg(name, file);
    const board = doc.artboards[0]!;
    const drawn = await renderArtboard(doc, board, new ImageCache(), { scale: width / board.width });
    return { drawn, isEditable: !board.layers.some(({ kind }) => kind === "image"), problem: "" };
  } catch (error) {
    return { drawn: null, isEditable: false, problem: (error as Error).message };
  }
}

/** On white */
function pixelsOf(picture: CanvasImageSource | null, width: number, height: number): Uint8ClampedArray {
  const context = new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true })!;
  context.fillStyle = "#ffffff";
  context.fillRect(0, 0, width, height);
  if (picture) context.drawImage(picture, 0, 0, width, height);
  return context.getImageData(0, 0, width, height).data;
}

function differing(a: Uint8ClampedArray, b: Uint8ClampedArray): number {
  let off = 0;
  for (let at = 0; at < a.length; at += 4)
    if ([0, 1, 2].some((channel) => Math.abs(a[at + channel]! - b[at + channel]!) > 40)) off++;
  return off / (a.length / 4);
}
