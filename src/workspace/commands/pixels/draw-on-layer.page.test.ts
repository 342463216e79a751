import { expect, test } from "vitest";
import { createPaintLayer } from "../../../design/layer-factory.ts";
import type { Design } from "../../../design/records/index.ts";
import { sampleDesign } from "../../../render/artboard/sample-design.ts";
import { context2D, createCanvas } from "../../../render/canvas.ts";
import { ImageCache } from "../../../render/image-cache.ts";
import { pictures } from "../../../store/pictures.ts";
import { type Drawing, drawOnLayer, prepareDrawing } from "./draw-on-layer.ts";

const size = { width: 2600, height: 1800 };
const images = new ImageCache();

async function photoPage(): Promise<Design> {
  const canvas = new OffscreenCanvas(size.width, size.height);
  const context = canvas.getContext("2d")!;
  for (let place = 0; place < 900; place++) {
    context.fillStyle = `hsl(${place * 37} 50% 50%)`;
    context.fillRect((place * 977) % size.width, (place * 331) % size.height, 400, 300);
  }
  const src = await pictures.add(await canvas.convertToBlob({ type: "image/jpeg" }));
  const whole = { kind: "image", paint: true, fit: "fill", x: 0, y: 0, w: 100, h: 100 } as const;
  return {
    ...sampleDesign([{ ...whole, assetID: "paint:photo" }], size),
    assets: { "paint:photo": { src } },
  };
}

function blankPage(): Design {
  const empty = sampleDesign([], size);
  const { layer, assets } = createPaintLayer(empty, "Layer 1");
  return { ...empty, assets, artboards: [{ ...empty.artboards[0]!, layers: [layer] }] };
}

const sourceOf = (design: Design) => design.assets[design.artboards[0].layers[0].assetID!].src;

async function pixelsOf(design: Design): Promise<Uint8ClampedArray> {
  const context = context2D(createCanvas(size.width, size.height));
  context.drawImage(await pictures.decode(sourceOf(design)), 0, 0);
  return context.getImageData(0, 0, size.width, size.height).data;
}

test("what is drawn over most of a large layer is the same whether it was made ahead or at once", async () => {
  const photo = await photoPage();
  await images.load(sourceOf(photo));
  const { id: boardID, layers } = photo.artboards[0];
  const glaze = (colour: string, area?: Drawing["area"]): Drawing => ({
    ...{ boardID, layerID: layers[0].id, area },
    draw: (context, { x, y, w, h }) => {
      const ramp = context.createLinearGradient(0, 0, size.width, size.height);
      ramp.addColorStop(0, "#ffffff40");
      ramp.addColorStop(1, colour);
      context.fillStyle = ramp;
      context.fillRect(x, y, w, h);
    },
  });
  const spotted = drawOnLayer(photo, images, glaze("#00ff00", { x: 500, y: 500, w: 300, h: 200 }));
  const blank = blankPage();
  const onBlank = { boardID: blank.artboards[0].id, layerID: blank.artboards[0].layers[0].id };
  for (const [name, start, drawing] of [
    ["photo", photo, glaze("#ff0000")],
    ["painted photo", spotted, glaze("#0000ffa0", { x: 100, y: 50, w: 2450, h: 1700 })],
    ["blank layer", blank, { ...glaze("#ff00ff"), ...onBlank }],
  ] as const) {
    const before = await pixelsOf(start);
    const ready = await prepareDrawing(start, images, drawing);
    const [ahead, atOnce] = [ready(start), drawOnLayer(start, images, drawing)];
    const [pixels, expected] = [await pixelsOf(ahead), await pixelsOf(atOnce)];
    // Browsers round gradients a little differently on each canvas.
    const differing = (other: Uint8ClampedArray) =>
      pixels.findIndex((value, at) => Math.abs(value - other[at]!) > 1);
    expect([differing(expected), differing(before) >= 0], name).toEqual([-1, true]);
  }
});
