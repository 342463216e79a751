import { expect, test } from "vitest";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { decodeBlob } from "../../store/decode-blob.ts";
import { readSvg } from "./read-svg.ts";

const files = import.meta.glob<string>(["../../../../shared/corpora/svg/**/*.svg", "!**/*#*"], {
  query: "?url",
  import: "default",
});

/** Real drawings beside what the browser makes of them: VITE_CORPUS=svg npm test -- src/formats/svg/corpus */
test.skipIf(import.meta.env.VITE_CORPUS !== "svg")("real drawings open as they look", async () => {
  const tally = { right: 0, editable: 0, wrong: 0, refused: 0, unseen: 0 };
  const worst: string[] = [];
  for (const [path, address] of Object.entries(files)) {
    const name = path.split("/").at(-1)!;
    const file = new Blob([await (await fetch(await address())).blob()], { type: "image/svg+xml" });
    const theirs = await decodeBlob(file).catch(() => null);
    if (!theirs) {
      tally.unseen++;
      continue;
    }
    try {
      const { doc } = await readSvg(name, file);
      const [board] = doc.artboards;
      const scale = Math.min(1, 480 / Math.max(board!.width, board!.height));
      const ours = await renderArtboard(doc, board!, new ImageCache(), { scale });
      const share = differing(ours, theirs);
      if (share > 0.005) {
        tally.wrong++;
        worst.push(`${name} ${(100 * share).toFixed(1)} %`);
      } else {
        tally.right++;
        if (!board!.layers.some(({ kind }) => kind === "image")) tally.editable++;
      }
    } catch (error) {
      tally.refused++;
      worst.push(`${name} ${(error as Error).message}`);
    }
  }
  console.log(JSON.stringify(tally), `\n${worst.slice(0, 60).join("\n")}`);
  const seen = tally.right + tally.wrong + tally.refused;
  expect(tally.right / seen).toBeGreaterThan(0.8);
});

function differing(ours: HTMLCanvasElement | OffscreenCanvas, theirs: CanvasImageSource): number {
  const { width, height } = ours;
  const context = new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true })!;
  const read = (picture: CanvasImageSource) => {
    context.fillStyle = "#ffffff";
    context.fillRect(0, 0, width, height);
    context.drawImage(picture, 0, 0, width, height);
    return context.getImageData(0, 0, width, height).data;
  };
  const [a, b] = [read(ours), read(theirs)];
  let off = 0;
  for (let at = 0; at < a.length; at += 4)
    if ([0, 1, 2].some((channel) => Math.abs(a[at + channel]! - b[at + channel]!) > 40)) off++;
  return off / (a.length / 4);
}
