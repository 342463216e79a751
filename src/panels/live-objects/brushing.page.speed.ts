import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { brushSources, withBrushedPaths } from "../../design/art-brushes/brush-layers.ts";
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { createBrushing } from "./brushing.ts";

/** A path of about 3,000 pixels around the page */
const frame = createLayer("shape", { id: "frame", shape: "ellipse", x: 2, y: 2, w: 95.5, h: 95.5 });
const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers: [frame] };
const chain = { art: "chain", spacing: 0, flip: false, jitter: 40, colour: "#25706a", useSelectedArt: false };

export default [
  {
    name: "Art brushes: 200 links of a chain drawn, after the pause",
    limit: 100,
    measure() {
      const doc = designFromArtboards([page]);
      const [board] = doc.artboards;
      const brushing = createBrushing(brushSources(board, [frame.id]));
      const images = new ImageCache();
      let width = 10;
      return medianTime(async () => {
        width += 0.001;
        const made = withBrushedPaths(doc, board.id, await brushing.brush({ ...chain, width }));
        await renderArtboard(made.doc, made.doc.artboards[0], images);
      }, 15);
    },
  },
] satisfies Figure[];
