import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { designFromArtboards } from "../document.ts";
import { createDesignHistory } from "../history.ts";
import { createLayer } from "../layer-factory.ts";
import { updateLayers } from "../operations/layers.ts";
import type { Layer } from "../records/index.ts";
import { makeBlend, withBlend } from "./blends.ts";
import { createSymbol, placeSymbol } from "./symbols.ts";

/** 200 layers, ten symbols with three copies each, and a blend of 300 steps */
function busyDesign() {
  const layer = (place: number, fields: Partial<Layer> = {}) =>
    createLayer("shape", {
      ...{ id: `layer-${place}`, x: (place * 7) % 90, y: (place * 13) % 90, w: 6, h: 6, z: place },
      background: "#c94a70",
      ...fields,
    });
  const layers = Array.from({ length: 200 }, (_, place) => layer(place));
  const page = { name: "Page", width: 1000, height: 1000, background: "#ffffff" };
  let doc = designFromArtboards([{ ...page, layers }, page]);
  const [{ id: boardID }, second] = doc.artboards;
  for (let place = 0; place < 30; place += 3) {
    const ids = [0, 1, 2].map((more) => `layer-${place + more}`);
    doc = createSymbol(doc, boardID!, ids, `Badge ${place}`).doc;
    for (const id of [boardID!, second!.id]) doc = placeSymbol(doc, id, doc.symbols!.at(-1)!.id).doc;
  }
  const blend = makeBlend(doc, boardID!, ["layer-100", "layer-101"]);
  const spec = { a: "layer-100", b: "layer-101", steps: 300 };
  return { history: createDesignHistory(withBlend(blend.doc, boardID!, blend.id!, spec)), boardID: boardID! };
}

const editing = (id: string) => () => {
  const { history, boardID } = busyDesign();
  let run = 0;
  return medianTime(() => {
    const background = `#${(0x112233 + 5 * run++).toString(16)}`;
    history.commit(updateLayers(history.doc, boardID, [id], { background }));
  }, 15);
};

export default [
  { name: "Live objects: an edit beside them", limit: 30, measure: editing("layer-150") },
  { name: "Live objects: an edit of a symbol", limit: 30, measure: editing("layer-4") },
  { name: "Live objects: an end of 300 steps recoloured", limit: 100, measure: editing("layer-100") },
] satisfies Figure[];
