import type { Sample } from "../../../../tests/sheet/sample.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import type { Artboard, Design, LayerPatch } from "../../../design/records/index.ts";
import { drawVectorLayer } from "../../artboard/draw-shape.ts";
import { drawTextLayer } from "../draw.ts";
import { waitForFonts } from "../fonts/faces.ts";
import { fontUsesOf } from "../fonts/font-uses.ts";
import { outlineText } from "./outline-text.ts";

/** Letters in red with their outlines in cyan over them: where both lie it is black. */
function overlay(name: string, fields: LayerPatch): Sample {
  const [width, height] = [480, 160];
  return {
    name,
    width: width * 2,
    height: height * 2,
    async draw(canvas) {
      const board = { id: "b", x: 0, y: 0, width, height } as Artboard;
      const place = { x: 2, y: 6, w: 96, h: 88, textSizing: "fixed", fontSize: 52 } as const;
      const layer = createLayer("text", { ...place, color: "#ff0000", ...fields });
      await waitForFonts(fontUsesOf(layer));
      const { layers } = await outlineText(layer, board, { artboards: [board] } as unknown as Design);
      const outlined = layers[0];
      const context = canvas.getContext("2d")!;
      context.scale(2, 2);
      context.fillStyle = "#ffffff";
      context.fillRect(0, 0, width, height);
      context.globalCompositeOperation = "multiply";
      context.save();
      context.translate(0.02 * width, 0.06 * height);
      drawTextLayer(context, layer, { width: 0.96 * width, height: 0.88 * height });
      context.restore();
      context.translate((outlined.x / 100) * width, (outlined.y / 100) * height);
      const size = [(outlined.w / 100) * width, (outlined.h / 100) * height] as const;
      drawVectorLayer(context, { ...outlined, fill: "#00ffff" }, ...size);
    },
  };
}

export default [
  overlay("plain", { text: "Waffle AVATAR\noffice Łódź", fontFamily: "Lora" }),
  overlay("all small capitals", {
    text: "Small Caps 12, a.b",
    fontFamily: "Lora",
    typography: { caps: "all-small-caps" },
  }),
  overlay("small capitals", {
    text: "Small Caps 12, a.b",
    fontFamily: "Lora",
    typography: { caps: "small-caps" },
  }),
  overlay("Hebrew", { text: "שלום (עולם) 12", fontFamily: "Arial" }),
  overlay("a made-up slant and weight", {
    text: "Righteous\nLobster",
    fontFamily: "Lobster",
    fontStyle: "italic",
    fontWeight: 700,
  }),
] satisfies Sample[];
