import type { Sample } from "../../../tests/sheet/sample.ts";
import type { Layer } from "../../design/records/index.ts";
import { drawTextLayer } from "./draw.ts";
import { fontFamilyNames } from "./fonts/catalogue.ts";
import { waitForFonts } from "./fonts/faces.ts";
import { measureTextLayer } from "./layout.ts";

const base: Layer = {
  id: "sample",
  kind: "text",
  x: 0,
  y: 0,
  w: 100,
  h: 100,
  rotation: 0,
  opacity: 1,
  locked: false,
  z: 0,
  color: "#1d1a22",
  textSizing: "fixed",
};

const story =
  "It was the best of times, it was the worst of times, it was the age of wisdom, it was the age of foolishness, it was the epoch of belief.";

function sample(name: string, layer: Partial<Layer>, width = 480, height?: number): Sample {
  return {
    name,
    width: width + 40,
    height: (height ?? 260) + 40,
    async draw(canvas) {
      const text = { ...base, ...layer };
      await waitForFonts([text, ...(text.runs ?? []).map((run) => ({ ...text, ...run }))]);
      const size = measureTextLayer(text, width);
      if (height === undefined) canvas.height = Math.ceil(size.height) + 40;
      const context = canvas.getContext("2d")!;
      context.fillStyle = "#fffdf8";
      context.fillRect(0, 0, canvas.width, canvas.height);
      context.translate(20, 20);
      context.strokeStyle = "#d8c9ff";
      context.strokeRect(0, 0, width, height ?? size.height);
      drawTextLayer(context, text, { width, height: height ?? size.height });
    },
  };
}

const families: Sample = {
  name: "families",
  width: 1180,
  height: 14 * 62 + 20,
  async draw(canvas) {
    await waitForFonts(fontFamilyNames.map((fontFamily) => ({ fontFamily, text: "Łódź" })));
    const context = canvas.getContext("2d")!;
    fontFamilyNames.forEach((fontFamily, index) => {
      context.setTransform(1, 0, 0, 1, 10 + 390 * Math.floor(index / 14), 10 + 62 * (index % 14));
      drawTextLayer(
        context,
        { ...base, fontFamily, fontSize: 34, text: `${fontFamily} Łódź` },
        { width: 600, height: 60 },
      );
    });
  },
};

export default [
  families,
  sample("plain", { text: story, fontFamily: "Lora", fontSize: 24 }),
  sample("centred", {
    text: "The Quiet\nLighthouse",
    fontFamily: "Playfair Display",
    fontWeight: 700,
    fontSize: 64,
    textAlign: "center",
  }),
] satisfies Sample[];
