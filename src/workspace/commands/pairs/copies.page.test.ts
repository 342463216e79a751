import { expect, test } from "vitest";
import { createLayer } from "../../../design/layer-factory.ts";
import type { Artboard, Design, Layer } from "../../../design/records/index.ts";
import { copyFormats } from "../../../formats/copy-formats.ts";
import { importAnyFile } from "../../../formats/design-files.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../../render/image-cache.ts";
import { testWorkspace } from "../test-workspace.ts";
import { difference } from "./compare.ts";
import { kinds, pairAssets, pairLayers, situations } from "./kinds.ts";

/** Of 255 in a cell of some pixels */
const tolerance = 40;

/** Formats of other programs, with what they can't hold: they say so. `every`: takes one pair of so many */
const formats: Readonly<Record<string, { readonly every: number; readonly lacks?: readonly string[] }>> = {
  svg: { every: 4 },
  pdf: { every: 16 },
  psd: { every: 4 },
  ora: { every: 4, lacks: ["with Blend-if"] },
};

function designOf(layers: readonly Layer[]): Design {
  const { doc } = testWorkspace(layers).editor.history;
  const [page, other] = doc.artboards;
  const heart = createLayer("shape", { x: 10, y: 20, w: 40, h: 60, shape: "heart", background: "#b3261e" });
  const shown: Artboard = { ...other!, id: "shown", x: 1000, background: "#f3ead8", layers: [heart] };
  // On white, blending wouldn't show.
  const ground: Artboard = { ...page!, background: "#8fd0a0" };
  return { ...doc, assets: pairAssets(), artboards: [ground, shown] };
}

const look = (design: Design) =>
  renderArtboard(design, design.artboards[0]!, new ImageCache(), { size: { width: 200, height: 100 } });

test.each(Object.entries(formats))(
  "a copy as %s looks the same when it is opened",
  async (id, { every, lacks }) => {
    const format = copyFormats.find((one) => one.id === id)!;
    const failed: string[] = [];
    for (const [place, kind] of Object.keys(kinds).entries())
      for (const [row, situation] of Object.keys(situations).entries()) {
        const layers = pairLayers(kind, situation);
        if (!layers || lacks?.includes(situation) || (3 * place + row) % every) continue;
        const design = designOf(layers);
        const [artboard] = design.artboards;
        const images = new ImageCache();
        const before = await renderArtboard(design, artboard!, images);
        const { blob } = await format.write({ design, artboard: artboard!, title: "Copy", images });
        const away = difference(before, await look((await importAnyFile(`copy.${id}`, blob)).doc));
        if (away > tolerance) failed.push(`${kind} ${situation}: looks different by ${Math.round(away)}`);
      }
    expect(failed, failed.join("\n")).toEqual([]);
  },
);
