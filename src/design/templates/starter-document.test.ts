/*
 * Checks whole starter designs built from the real catalogue and presets: page names and places,
 * the stack of a first page, a magazine's pages and text styles, and two sweeps over the catalogue
 * for overhang and missing pictures. Most tests look up a template and a preset by id and pass
 * both to the starter builder; one calls the magazine builder directly so that it can fix the
 * date. The picture sweep reads the disk by a relative path, so the tests have to run from the
 * folder that holds public.
 */
import { existsSync } from "node:fs";
import { describe, expect, it } from "vitest";
import { artboardGap } from "../artboard-layout.ts";
import { layersBounds } from "../operations/transform.ts";
import { canvasPresetById } from "../sizes/canvas-presets.ts";
import { buildMagazineDocument } from "./magazine/magazine-document.ts";
import { createStarterDocument, presetOfTemplate } from "./starter-document.ts";
import { blankTemplate, templateCatalog } from "./template-catalog.ts";

/**
 * The assertion only quiets the compiler: an id that is not in the catalogue gives undefined and
 * fails where it is first used.
 */
const template = (id: string) => templateCatalog.find((entry) => entry.id === id)!;
const start = (id: string, preset: string) => createStarterDocument(template(id), canvasPresetById(preset));

describe("a blank design", () => {
  // The blank template is passed directly because it is kept apart from the catalogue's rows,
  // where the lookup by id searches.
  const blank = (preset: string) => createStarterDocument(blankTemplate, canvasPresetById(preset));

  it("is one empty page named after its size", () => {
    // An empty rest proves that there is exactly one artboard.
    const [page, ...others] = blank("instagram-portrait").artboards;
    expect(others).toEqual([]);
    expect(page).toMatchObject({ name: "Instagram portrait", background: "#fffdf8", layers: [] });
  });

  it("fills the posts of a profile grid from the bottom right", () => {
    const { artboards, carousel } = blank("instagram-feed-grid");
    const places = artboards.map(({ name, x, y }) => [name, x, y]);
    // Post 2 lies one column of 1015 to the left of post 1 in the same row, and the ninth post
    // ends at the origin.
    expect([places[0], places[1], places[8]]).toEqual([
      ["Post 1 · post first", 2030, 2700],
      ["Post 2", 1015, 2700],
      ["Post 9 · post last", 0, 0],
    ]);
    expect(carousel).toMatchObject({ enabled: false, continuity: true });
  });
});

it("puts a template on the first slide only", () => {
  const { artboards } = start("free-review", "instagram-carousel-portrait");
  // The last name proves the count as well as the place: 4800 is four steps of 1200 from the first
  // slide.
  expect(artboards.map(({ name, x }) => [name, x]).at(-1)).toEqual(["Slide 5", 4800]);
  expect(artboards.map(({ layers }) => layers.length > 0)).toEqual([true, false, false, false, false]);
  // What is drawn behind them lies below 10.
  expect(artboards[0].layers.flatMap(({ name, z }) => (z < 10 ? [] : [[name, z]]))).toEqual([
    ["Eyebrow", 10],
    ["Cover photo", 20],
    ["Title", 30],
    ["Author", 40],
    ["Stars", 50],
    ["Review", 60],
  ]);
});

it("makes pins, stories and newsletters at their own size", () => {
  const size = (id: string) => {
    const { width, height } = presetOfTemplate(template(id));
    return [width, height];
  };
  // The first three name a preset of their own; free-review names none, so its 1080 × 1350 shows
  // the default.
  expect(["free-pin", "free-story", "author-newsletter", "free-review"].map(size)).toEqual([
    [1000, 1500],
    [1080, 1920],
    [1600, 600],
    [1080, 1350],
  ]);
});

describe("a magazine", () => {
  it("has nine pages two to a row, in the size of the chosen paper", () => {
    // The chosen size is a post and not a magazine page, so the pages fall back to letter paper.
    // Columns are 2970 apart and rows 3720, which leaves 420 between pages both ways.
    const { artboards } = start("mag-fantasy", "instagram-portrait");
    expect(artboards.map(({ name, x, y, width, height }) => [name, x, y, width, height])).toEqual([
      ["Cover", 0, 0, 2550, 3300],
      ["Contents", 2970, 0, 2550, 3300],
      ["Editor's letter", 0, 3720, 2550, 3300],
      ["Feature · opening", 2970, 3720, 2550, 3300],
      ["Feature · continued", 0, 7440, 2550, 3300],
      ["Interview", 2970, 7440, 2550, 3300],
      ["Photo essay", 0, 11160, 2550, 3300],
      ["Reviews", 2970, 11160, 2550, 3300],
      ["Back cover", 0, 14880, 2550, 3300],
    ]);
    // A magazine preset is taken as it is; index 8 is the ninth page, the back cover.
    expect(start("mag-fantasy", "magazine-a4").artboards[8]).toMatchObject({ width: 2480, height: 3508 });
  });

  it("brings a text style for each look that several of its texts share", () => {
    for (const id of ["mag-literary", "mag-zine"]) {
      const { artboards, textStyles = [] } = start(id, "magazine-a4");
      const texts = artboards.flatMap(({ layers }) => layers);
      const names = textStyles.map(({ name }) => name);
      // A set drops repeats, so equal counts mean that no two styles share a name.
      expect(new Set(names).size).toBe(names.length);
      expect(names).toEqual(expect.arrayContaining(["Body 10", "Body 10 italic", "Heading 20", "Label 7.5"]));
      // The check above has already proved that this style exists, so the assertion on it below
      // holds. The style is then followed by its id to the texts that use it.
      const body = textStyles.find(({ name }) => name === "Body 10");
      expect(texts.filter(({ styleID }) => styleID === body!.id).map(({ name }) => name)).toContain(
        "Body copy",
      );
    }
  });

  it("names the month it is made in, and sets headings in capitals where its theme does", () => {
    const texts = (id: string) => {
      // Months count from 0, so 2 is March. The fixed date keeps the expected label true on
      // whatever day the test runs.
      const issue = buildMagazineDocument({ id }, { width: 2550, height: 3300 }, new Date(2027, 2, 9));
      return issue.artboards.flatMap(({ layers }) => layers.map(({ name, text }) => [name, text]));
    };
    const label = "Issue 3 · March 2027 · A quarterly of books, ideas and slow reading";
    expect(texts("mag-unknown")).toContainEqual(["Issue", label]);
    // One theme gives both results: the feature headline is set in capitals, while the plain
    // headline keeps its mixed case.
    expect(texts("mag-fantasy")).toContainEqual(["Feature headline", "HERE BE\nNO DRAGONS"]);
    expect(texts("mag-fantasy")).toContainEqual(["Headline", "A Word at the Gate"]);
  });
});

it("draws nothing that would lie on the artboards beside it", () => {
  const hanging = templateCatalog.flatMap((entry) => {
    const [page] = createStarterDocument(entry, presetOfTemplate(entry)).artboards;
    const reach = layersBounds(
      page,
      page.layers.map(({ id }) => id),
    )!;
    // How far the layers reach past the left, top, right and bottom edges, negative where they
    // stay inside. On a page 1000 wide, layers from -20 to 1010 give 20 on the left and 10 on the
    // right.
    const over = [-reach.x, -reach.y, reach.x + reach.w - page.width, reach.y + reach.h - page.height];
    // Some overhang is allowed, as long as it is smaller than the gap between artboards. An empty
    // array vanishes in flatMap, so only the ids of offenders remain.
    return Math.max(...over) < artboardGap ? [] : entry.id;
  });
  expect(hanging).toEqual([]);
});

it("finds every picture that a template shows among the built-in art", () => {
  // An image without a src counts as missing too. Each miss becomes a line with the template,
  // layer and address, so a failed check says what to look for.
  const missing = templateCatalog.flatMap((entry) =>
    createStarterDocument(entry, presetOfTemplate(entry))
      .artboards.flatMap(({ layers }) => layers)
      .filter(({ kind, src }) => kind === "image" && !(src && existsSync(`public${src}`)))
      .map(({ name, src }) => `${entry.id}: ${name} ${src}`),
  );
  expect(missing).toEqual([]);
});
