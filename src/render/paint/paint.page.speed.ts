/*
 * Measures how long painting takes from a pen sample to the finished screen, on a page of 24
 * million pixels. A room holds a design, its image cache and a draw function; a stroke begun in it
 * works on that design and cache, and drawing the same design again shows the stroke while it
 * runs. The figures built on dab time single samples within one running stroke. The last figure
 * times whole strokes, each begun on the design that the stroke before it returned.
 */
import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { brushPresetById } from "../../design/brushes/brush-presets.ts";
import type { Design, PixelSelection } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { createArtboardPainter } from "../artboard/artboard-painter.ts";
import { sampleDesign } from "../artboard/sample-design.ts";
import { context2D, createCanvas } from "../canvas.ts";
import { ImageCache } from "../image-cache.ts";
import { PaintStroke } from "./paint-stroke.ts";

/** 24 megapixels, shown as large as the board shows it */
const page = { width: 6000, height: 4000 };
/**
 * The root of 8 / 24 is about 0.577, which makes the shown canvas about 3464 by 2309, or 8 million
 * pixels.
 */
const scale = Math.sqrt(8e6 / (page.width * page.height));

interface Studio {
  design: Design;
  readonly images: ImageCache;
  draw(design: Design): void;
}

/** A photo-like pixel layer between others, and what shows it. */
function studio(): Studio {
  const canvas = createCanvas(page.width, page.height);
  const context = context2D(canvas);
  const light = context.createLinearGradient(0, 0, page.width, page.height);
  light.addColorStop(0, "#d8b2a0");
  light.addColorStop(1, "#20304a");
  context.fillStyle = light;
  context.fillRect(0, 0, page.width, page.height);
  const whole = { x: 0, y: 0, w: 100, h: 100 };
  const below = { ...whole, background: "#fff8ee" };
  const layer = { ...whole, kind: "image", paint: true, assetID: "paint:0", fit: "fill" } as const;
  const above = { x: 60, y: 60, w: 20, h: 20, background: "#c94a70", blendMode: "multiply" } as const;
  const design = sampleDesign([below, layer, above], page);
  const shown = createCanvas(page.width * scale, page.height * scale);
  const painter = createArtboardPainter(shown);
  const images = new ImageCache();
  const draw = (doc: Design) => {
    painter.paint(
      doc.artboards[0],
      { doc, images, asyncGrade: true, moving: true },
      { scale, left: 0, top: 0 },
    );
    // Reading a pixel back makes the canvas finish its queued drawing, so the time covers the
    // painting and not just the giving of commands.
    context2D(shown).getImageData(0, 0, 1, 1);
  };
  // The pixel layer names its picture "paint:0", so the canvas has to be stored under that id.
  return { design: { ...design, assets: { "paint:0": { src: pictures.addCanvas(canvas) } } }, images, draw };
}

/** All around the page, with a trembling hand */
const lasso: PixelSelection = {
  boardID: "",
  shapes: [
    {
      kind: "poly",
      op: "add",
      points: Array.from({ length: 2000 }, (_, step) => (step * Math.PI) / 1000).map((angle, step) => ({
        x: 3000 + (2900 - 9 * (step % 7)) * Math.cos(angle),
        y: 2000 + (1900 - 9 * (step % 5)) * Math.sin(angle),
      })),
    },
  ],
};

function begin(
  { design, images }: Studio,
  brush = "b-ink",
  size = 40,
  selection?: PixelSelection,
): PaintStroke {
  // Index 1 is the pixel layer, as studio puts it between the plain background and the multiplied
  // rectangle.
  const [board] = design.artboards;
  const preset = brushPresetById(brush)!;
  return PaintStroke.begin(board!, board!.layers[1], design, images, {
    ...{ preset, size, colour: "#25506a", opacity: 1, erase: false, selection: selection ?? null },
  })!;
}

/** The median time from a pen's sample to the pixels on the screen. */
async function dab(brush: string, size: number, selection?: PixelSelection): Promise<number> {
  const room = studio();
  // Drawing once before and once after the stroke begins keeps the first full painting out of the
  // measured time.
  room.draw(room.design);
  const stroke = begin(room, brush, size, selection);
  room.draw(room.design);
  // Counts the samples to move the pen: 25 px a step for a brush of 40, 100 px for one of 1,000,
  // with x starting over before it reaches 5500.
  let step = 0;
  const time = await medianTime(() => {
    step += 1;
    // Each time another dab, also of the widest brush
    const x = 500 + ((step * Math.max(25, size / 10)) % 5000);
    stroke.add({ x, y: 1500 + 600 * Math.sin(step / 15), pressure: 0.6 });
    stroke.show();
    room.draw(room.design);
  }, 120);
  stroke.cancel();
  return time;
}

export default [
  { name: "ink on 24 megapixels, pen to screen", limit: 10, measure: () => dab("b-ink", 40) },
  { name: "chalk on 24 megapixels, pen to screen", limit: 10, measure: () => dab("b-chalk", 120) },
  {
    name: "ink in a lasso of 2,000 points, pen to screen",
    limit: 10,
    // The outline wavers by up to 54 px across and 36 px down, so its edges don't form a smooth
    // ellipse.
    measure: () => dab("b-ink", 40, lasso),
  },
  { name: "watercolour of 300 px on 24 megapixels", limit: 16, measure: () => dab("b-watercolour", 300) },
  { name: "watercolour of 1,000 px on 24 megapixels", limit: 33, measure: () => dab("b-watercolour", 1000) },
  {
    name: "begin, dab and end a stroke on 24 megapixels",
    limit: 50,
    measure: async () => {
      const room = studio();
      room.draw(room.design);
      return medianTime(() => {
        const stroke = begin(room);
        stroke.add({ x: 900, y: 900 });
        stroke.show();
        room.draw(room.design);
        // The next run begins on the painted design, so versions of the picture follow one another
        // as they do when someone goes on painting.
        room.design = stroke.end(room.design);
        room.draw(room.design);
      }, 12);
    },
  },
] satisfies Figure[];
