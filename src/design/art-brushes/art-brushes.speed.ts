import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { designFromArtboards } from "../document.ts";
import { createLayer } from "../layer-factory.ts";
import { brushPaths, brushSources } from "./brush-layers.ts";

/** A path of about 3,000 pixels around the page */
const frame = createLayer("shape", { id: "frame", shape: "ellipse", x: 2, y: 2, w: 95.5, h: 95.5 });
const [board] = designFromArtboards([
  { name: "Page", width: 1000, height: 1000, background: "#ffffff", layers: [frame] },
]).artboards;
const sources = brushSources(board, ["frame"]);
const settings = { spacing: 0, flip: false, jitter: 40, colour: "#25706a", useSelectedArt: false };

export default [
  {
    name: "Art brushes: 200 links of a chain along 3,000 pixels",
    limit: 100,
    measure: () => medianTime(() => brushPaths(sources, { ...settings, art: "chain", width: 10 })),
  },
] satisfies readonly Figure[];
