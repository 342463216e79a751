/*
 * Paints the same strokes with each brush preset and hands the results over as a list of samples.
 * A sample's drawing starts from an empty design with one paint layer and runs the strokes through
 * it in turn, each beginning on the design that the one before returned. What the layer then holds
 * is drawn over the page colour. All samples share one image cache.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import { brushPresets } from "../../design/brushes/brush-presets.ts";
import { createPaintLayer } from "../../design/layer-factory.ts";
import type { Design } from "../../design/records/index.ts";
import { pictures } from "../../store/pictures.ts";
import { sampleDesign } from "../artboard/sample-design.ts";
import type { StrokePoint } from "../brush/stamper.ts";
import { ImageCache } from "../image-cache.ts";
import { PaintStroke } from "./paint-stroke.ts";

const images = new ImageCache();
/**
 * Both the sample's canvas and its artboard take their size from here, so the layer's picture fits
 * when drawn at 0, 0.
 */
const page = { width: 500, height: 220, background: "#faf6ee" };

/** The size at which each brush is usually held; 28 for the others */
const sizes: Readonly<Record<string, number>> = {
  "b-ink": 12,
  "b-fineliner": 5,
  "b-brushpen": 22,
  "b-calligraphy": 20,
  "b-pencil": 7,
  "b-watercolour": 54,
  "b-airbrush": 60,
  "b-gouache": 40,
  "b-drybrush": 44,
};

/**
 * Both ends are included: 20 steps give 21 points, with t from 0 to 1.
 */
const along = (steps: number, place: (t: number) => StrokePoint): StrokePoint[] =>
  Array.from({ length: steps + 1 }, (_, step) => place(step / steps));
/**
 * Pressure rises from 0.12 at the ends to 0.92 at t = 0.5. Outside 0 to 1 the sine can turn
 * negative, and its power would be NaN.
 */
const swell = (t: number) => 0.12 + 0.8 * Math.sin(Math.PI * t) ** 0.8;

/** What a hand tries first: a written loop, a patch of hatching, two strokes that cross. */
const strokes: readonly (readonly StrokePoint[])[] = [
  along(90, (t) => ({
    x: 40 + 150 * t + 42 * Math.sin(6 * Math.PI * t),
    y: 70 - 38 * Math.cos(6 * Math.PI * t),
    pressure: swell(t),
  })),
  along(40, (t) => ({ x: 30 + 190 * t, y: 175 + 14 * Math.sin(2 * Math.PI * t), pressure: swell(t) })),
  ...[0, 1, 2, 3, 4].map((line) =>
    along(20, (t) => ({ x: 262 + 20 * line + 44 * t, y: 118 - 90 * t, pressure: 0.75 - 0.6 * t })),
  ),
  along(30, (t) => ({ x: 270 + 200 * t, y: 150 + 44 * t, pressure: 0.5 })),
  along(30, (t) => ({ x: 280 + 190 * t, y: 200 - 56 * t, pressure: swell(t) })),
];

/** Every brush that comes with the studio, as a pen paints with it on a pixel layer. */
const samples: readonly Sample[] = brushPresets.map((preset, place) => ({
  name: `${preset.name}, ${sizes[preset.id] ?? 28} px`,
  ...page,
  draw: (canvas) => {
    const empty = sampleDesign([], page);
    const { layer, assets } = createPaintLayer(empty, "Paint");
    let design: Design = { ...empty, assets, artboards: [{ ...empty.artboards[0], layers: [layer] }] };
    for (const points of strokes) {
      const [board] = design.artboards;
      const stroke = PaintStroke.begin(board!, board!.layers[0], design, images, {
        preset,
        colour: ["#25506a", "#a8433a", "#3c3226"][place % 3],
        size: sizes[preset.id] ?? 28,
        opacity: preset.opacity / 100,
        erase: false,
        selection: null,
      })!;
      for (const point of points) stroke.add(point);
      // The next stroke must look up board and layer in this new design, or it would begin without
      // the strokes so far.
      design = stroke.end(design);
    }
    const context = canvas.getContext("2d")!;
    context.fillStyle = page.background;
    context.fillRect(0, 0, page.width, page.height);
    const { assetID } = design.artboards[0].layers[0];
    context.drawImage(pictures.peek(design.assets[assetID!].src)!, 0, 0);
  },
}));

export default samples;
