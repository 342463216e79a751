/*
 * Draws contact sheets that show the same sample photographs under one recipe after another.
 * `strip` turns a name and a recipe into a sample whose `draw` loads, crops and grades the
 * photographs side by side. The exported list runs it over the filters, looks, film tables, both
 * ends of each slider in `ends` and a sky mask, after an ungraded strip to compare with.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import type { Adjustments } from "../../design/records/index.ts";
import { context2D } from "../canvas.ts";
import { filmLooks } from "./film-looks.ts";
import { createFilter, filterCatalogue } from "./filter-catalogue.ts";
import { applyRecipe } from "./grade-recipe.ts";
import { photoLooks } from "./looks.ts";

/** Skin, sky, foliage, night */
const photographs = ["portrait.png", "storm.jpg", "garden.jpg", "night-launch.jpg"];
const files = import.meta.glob<string>("../../../../shared/samples/photos/*", {
  query: "?url",
  import: "default",
  eager: true,
});
const tile = { width: 390, height: 260 };
/** As if each photograph were this wide on its page */
const boardWidth = 900;

/**
 * The scale is left out because `strip` sets it from the tile size.
 */
type Recipe = Omit<Parameters<typeof applyRecipe>[1], "scale">;

const strip = (name: string, recipe: Recipe): Sample => ({
  name,
  width: tile.width * photographs.length,
  height: tile.height,
  draw: async (canvas) => {
    const context = context2D(canvas);
    for (const [i, photograph] of photographs.entries()) {
      const address = Object.entries(files).find(([path]) => path.endsWith(photograph))?.[1];
      // A photograph that is not found leaves its tile blank, and the others keep their places.
      if (!address) continue;
      const picture = await createImageBitmap(await (await fetch(address)).blob());
      // The larger factor makes the picture cover the tile: 600 by 900 gives 0.65, so 390 by 585.
      const factor = Math.max(tile.width / picture.width, tile.height / picture.height);
      const [w, h] = [picture.width * factor, picture.height * factor];
      const x = i * tile.width;
      context.save();
      context.beginPath();
      context.rect(x, 0, tile.width, tile.height);
      // Keeps the overhang of a wide picture out of the neighbouring tiles. Without the restore
      // below, the clips would intersect and the next tile would stay empty.
      context.clip();
      context.imageSmoothingQuality = "high";
      // Centred across, but only a quarter of the spare height is cut from the top: of 325 pixels
      // too many, 81.25 go above and the rest below.
      context.drawImage(picture, x + (tile.width - w) / 2, (tile.height - h) / 4, w, h);
      context.restore();
      // Each tile is graded as a picture of its own, so effects that depend on position or
      // neighbouring pixels stop at its edges.
      const pixels = context.getImageData(x, 0, tile.width, tile.height);
      applyRecipe(pixels, { ...recipe, scale: tile.width / boardWidth });
      context.putImageData(pixels, x, 0);
    }
  },
});

/**
 * Lowest and highest value to show for each slider. The keys become member names of the
 * adjustments, and this type accepts any string, so spelling matters.
 */
const ends: Readonly<Record<string, readonly [number, number]>> = {
  exposure: [-100, 100],
  brightness: [40, 160],
  contrast: [0, 200],
  highlights: [-100, 100],
  shadows: [-100, 100],
  whites: [-100, 100],
  blackPoint: [50, 100],
  temperature: [-100, 100],
  tint: [-100, 100],
  vibrance: [-100, 100],
  saturation: [0, 200],
  hue: [-60, 180],
  clarity: [-100, 100],
  texture: [-100, 100],
  dehaze: [-100, 100],
  denoise: [50, 100],
  sharpen: [50, 100],
  blur: [2, 20],
  grain: [20, 100],
  vignette: [-100, 100],
  fade: [50, 100],
  grayscale: [50, 100],
  sepia: [50, 100],
};

const sky: Adjustments = {
  locals: [{ id: "sky", kind: "sky", adj: { exposure: -60, saturation: 40, temperature: -30 } }],
};

export default [
  strip("Plain", {}),
  ...filterCatalogue
    .filter(({ kind }) => kind !== "lut")
    .map(({ kind, name }) => strip(`Filter ${name}`, { filters: [createFilter(kind)] })),
  ...photoLooks.map(({ id, name }) => strip(`Look ${name}`, { adjustments: { look: id } })),
  ...filmLooks.map(({ id, name }) =>
    strip(`Film ${name}`, { filters: [{ ...createFilter("lut"), mode: id }] }),
  ),
  ...Object.entries(ends).flatMap(([member, [low, high]]) => [
    strip(`Slider ${member} ${low}`, { adjustments: { [member]: low } }),
    strip(`Slider ${member} ${high}`, { adjustments: { [member]: high } }),
  ]),
  strip("Mask sky", { adjustments: sky }),
] satisfies Sample[];
