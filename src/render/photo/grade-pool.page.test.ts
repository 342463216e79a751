/*
 * Grades one made-up picture twice, once whole on the page with applyRecipe and once in bands
 * through the worker pool, and demands the same bytes. The recipes are chosen for steps that look
 * at neighbouring rows, since a margin that is too small would show up at the seams between bands.
 * One test makes the reading of a picture fail and then grades again with the same pool.
 */
import { expect, test } from "vitest";
import type { Adjustments, Filter } from "../../design/records/index.ts";
import { encodeStoredLut, filmLookLut } from "./colour-table.ts";
import { createFilter, filterCatalogue } from "./filter-catalogue.ts";
import { gradeInBands, sourceOf } from "./grade-pool.ts";
import { applyRecipe, type GradeRecipe } from "./grade-recipe.ts";

const [width, height] = [600, 1300];

/** Clouds over noise with a hole. */
function testPixels(): Uint8ClampedArray {
  const data = new Uint8ClampedArray(width * height * 4);
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [i % width, Math.floor(i / width)];
    // The product stays below 2 ** 53, so it is exact. The shift keeps the top byte of its low 32
    // bits, and dividing by 8 gives noise from 0 to just under 32, the same on every run.
    const noise = ((i * 2654435761) >>> 24) / 8;
    const wave = 60 * Math.sin(x / 37) * Math.cos(y / 53);
    // The hole comes back every 400 rows, and its alpha runs through many values: x = 301 gives
    // 1204 & 255 = 180, x = 320 gives 0.
    const hole = x > 300 && x < 360 && y % 400 < 80;
    data.set([110 + wave + noise, 140 + wave, 190 - wave / 2 + noise, hole ? (x * 4) & 255 : 255], i * 4);
  }
  return data;
}
const source = testPixels();

async function expectEqualBytes(recipe: GradeRecipe): Promise<void> {
  // applyRecipe changes pixels in place, so it gets a copy; the bands are read from the untouched
  // source.
  const here = source.slice();
  applyRecipe({ data: here, width, height }, recipe);
  const there = new Uint8ClampedArray(source.length);
  await gradeInBands(sourceOf({ data: source, width, height }), recipe, (band, top) =>
    there.set(band.data, top * width * 4),
  );
  // The row of the first difference tells which seam to look at: byte 1,200,000 / 4 / 600 is row
  // 500.
  const wrong = here.findIndex((value, i) => value !== there[i]);
  expect(
    wrong < 0 ? null : { row: Math.floor(wrong / 4 / width), here: here[wrong], there: there[wrong] },
  ).toBeNull();
}

const locals: Adjustments["locals"] = [
  {
    id: "1",
    kind: "linear",
    from: { x: 0, y: 0 },
    to: { x: 1, y: 0.6 },
    adj: { exposure: -30, clarity: 40 },
  },
  { id: "2", kind: "sky", adj: { saturation: 40, temperature: -30 } },
];

// Reaches add up over the steps: adjustments that come before a filter must also be right in the
// rows that the filter looks at beyond its band.
test.each<[string, GradeRecipe]>([
  [
    "a look with every detail step",
    {
      adjustments: { look: "noir", clarity: 40, texture: 30, sharpen: 50, denoise: 40, blur: 2 },
      scale: 1.5,
    },
  ],
  ["locals, the sky among them", { adjustments: { exposure: 10, locals }, scale: 1 }],
  [
    "a blur, locals and a filter, each looking around in what the one before left",
    { adjustments: { clarity: 40, blur: 3, locals }, filters: [createFilter("inkEdges")], scale: 0.7 },
  ],
  [
    "a film look and a stored table",
    {
      filters: [
        { ...createFilter("lut"), mode: "gold", amount: 60 },
        { ...createFilter("lut"), cube: encodeStoredLut(filmLookLut("noir")!) },
      ],
      scale: 1,
    },
  ],
])("workers and page give equal bytes: %s", async (_name, recipe) => {
  await expectEqualBytes(recipe);
});

test("workers and page give equal bytes under every filter", async () => {
  for (const { kind } of filterCatalogue) {
    const filter: Filter = createFilter(kind);
    await expectEqualBytes({ filters: [filter], scale: 0.7 }).catch((error) => {
      throw new Error(`${kind}: ${error}`);
    });
  }
});

test("a picture that can't be read fails its own grade alone", async () => {
  // This throws while handOut builds the job, before the worker is marked busy, so only this grade
  // is rejected and the pool stays on.
  const read = () => {
    throw new Error("no memory");
  };
  const recipe = { adjustments: { exposure: 10 }, scale: 1 };
  await expect(gradeInBands({ width, height, read }, recipe, () => undefined)).rejects.toThrow("no memory");
  await expectEqualBytes(recipe);
});
