import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { LayerEffects } from "../../design/records/index.ts";
import { type Look, lookSize } from "../../pickers/parts/look-grid.tsx";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../render/image-cache.ts";

/** Artboard pixels for each of the picture's, so that usual sizes of effects can be seen */
const shrunk = 1.8;
const images = new ImageCache();

/** Looks of effects, each shown on the same two letters. Every picture is drawn once. */
export function effectLooks(
  presets: readonly { readonly name: string; readonly title?: string; readonly effects: LayerEffects }[],
): readonly Look[] {
  return presets.map(({ name, title, effects }) => {
    let picture: Promise<HTMLCanvasElement> | undefined;
    return {
      id: name,
      name,
      ...(title && { title }),
      draw: () => {
        picture ??= drawSample(effects);
        return picture;
      },
    };
  });
}

function drawSample(effects: LayerEffects): Promise<HTMLCanvasElement> {
  const size = { width: lookSize.width * shrunk, height: lookSize.height * shrunk };
  const letters = createLayer("text", {
    id: "letters",
    text: "Aa",
    x: 0,
    y: 7,
    w: 100,
    h: 100,
    fontFamily: "Playfair Display",
    fontWeight: 800,
    fontSize: 138,
    lineHeight: 1.1,
    textAlign: "center",
    color: "#dd9a72",
    effects,
  });
  const design = designFromArtboards([{ name: "", ...size, background: "#77706a", layers: [letters] }]);
  return renderArtboard(design, design.artboards[0], images, { scale: 1 / shrunk });
}
