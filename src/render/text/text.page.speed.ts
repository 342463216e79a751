import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { LayerPatch } from "../../design/records/index.ts";
import { caretAt } from "./caret.ts";
import { drawTextLayer } from "./draw.ts";
import { waitForFonts } from "./fonts/faces.ts";
import { announceFonts } from "./fonts/font-changes.ts";
import { layoutTextLayer, measureTextLayer } from "./layout.ts";

const words =
  "the keeper had not spoken to a living soul since the first snow and the lamp which asked for nothing but oil and patience had become his only company".split(
    " ",
  );
const prose = (length: number) =>
  Array.from({ length }, (_, place) => words[(place * 7) % words.length])
    .join(" ")
    .slice(0, length);

/** A key press: a text never seen before, its layout, picture and caret */
const typing = (start: string, fields: LayerPatch) => async () => {
  await waitForFonts([{ fontFamily: "Lora" }]);
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = 1200;
  const context = canvas.getContext("2d")!;
  let presses = 0;
  return medianTime(() => {
    presses += 1;
    const text = `${start} ${presses}`;
    const layer = createLayer("text", { fontFamily: "Lora", textSizing: "fixed", ...fields, text });
    context.clearRect(0, 0, 1200, 1200);
    drawTextLayer(context, layer, { width: 1100, height: 1100 });
    caretAt(layer, layoutTextLayer(layer, 1100, 1100), text.length);
    context.getImageData(0, 0, 1, 1);
  }, 15);
};

export default [
  {
    name: "Text: a key press in a title",
    limit: 16,
    measure: typing("The Quiet Lighthouse", { fontSize: 140 }),
  },
  {
    name: "Text: a key press in 2,000 fitted letters",
    limit: 30,
    measure: typing(prose(2000), { fontSize: 30, textFit: "fill" }),
  },
  {
    name: "Text: fonts arrive, and 100 texts are measured anew",
    limit: 50,
    measure: async () => {
      await waitForFonts([{ fontFamily: "Lora" }]);
      const layers = Array.from({ length: 100 }, (_, place) =>
        createLayer("text", {
          fontFamily: "Lora",
          fontSize: 20 + place,
          text: prose(40 + place * 3),
          textSizing: "fixed",
        }),
      );
      return medianTime(() => {
        announceFonts(new Set());
        for (const layer of layers) measureTextLayer(layer, 500);
      });
    },
  },
] satisfies readonly Figure[];
