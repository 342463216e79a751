/*
 * Draws the pictures of the Quick start tiles onto canvases. `template`, `example` and `page` only
 * return functions, so a design is made when its sample is drawn and not when the list is loaded.
 * `pages` sets whole artboards side by side, while `ground` cuts a strip out of one artboard
 * without its text. The sample names are those that starts.ts gives as `picture` and StartTiles
 * turns into file names, so both must agree.
 */
import { designFromArtboards } from "../../design/document.ts";
import { createLayer } from "../../design/layer-factory.ts";
import type { Design } from "../../design/records/index.ts";
import { createStarterDocument, presetOfTemplate } from "../../design/templates/starter-document.ts";
import { templateCatalog } from "../../design/templates/template-catalog.ts";
import { readDesignFile } from "../../formats/design-files.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import type { PageSample } from "../../render/artboard/sample-sheet.ts";
import { ImageCache } from "../../render/image-cache.ts";

/** Pixels: twice the height that a tile has for them */
const height = 220;

const images = new ImageCache();

const template = (id: string) => async (): Promise<Design> => {
  // An id that isn't in the catalogue would hand on undefined, which the `!` hides from the
  // compiler, and that only once the sample is drawn.
  const entry = templateCatalog.find((one) => one.id === id)!;
  return createStarterDocument(entry, presetOfTemplate(entry));
};

/**
 * The title has to be the file's name under /examples to the letter, spaces included, without the
 * ending.
 */
const example = (title: string) => async (): Promise<Design> => {
  const file = `${title}.vemble`;
  return (await readDesignFile(file, await (await fetch(`/examples/${file}`)).blob())).doc;
};

/** Pictures on paper, each with its box in percent */
const page =
  (
    w: number,
    h: number,
    pictures: readonly (readonly [src: string, x: number, y: number, w: number, h: number])[],
  ) =>
  async (): Promise<Design> =>
    designFromArtboards([
      {
        name: "Picture",
        width: w,
        height: h,
        background: "#fffdf8",
        layers: pictures.map(([src, x, y, w, h], place) =>
          createLayer("image", { id: `p${place}`, src, x, y, w, h, z: 10 * (place + 1), fit: "cover" }),
        ),
      },
    ]);

/** What stands in the tiles of Quick start: a few artboards of a design side by side */
const pages = (name: string, make: () => Promise<Design>, boards: readonly number[] = [0]): PageSample => ({
  name,
  async draw(canvas) {
    const design = await make();
    // Promise.all keeps the order of `boards`, so the artboards stand as listed, whichever is
    // finished first.
    const drawn = await Promise.all(
      boards.map((place) => {
        const board = design.artboards[place];
        // Each artboard is scaled by its own height, so that boards of different sizes come out
        // equally high: one of 1100 pixels gets 220 / 1100 = 0.2.
        return renderArtboard(design, board, images, { scale: height / board.height });
      }),
    );
    // Setting a canvas's size clears it, so this has to come before the fill and the pictures.
    canvas.width = drawn.reduce((sum, { width }) => sum + width, 0);
    canvas.height = height;
    const context = canvas.getContext("2d")!;
    context.fillStyle = "#fff";
    // White shows wherever an artboard is transparent.
    context.fillRect(0, 0, canvas.width, height);
    let x = 0;
    for (const picture of drawn) {
      context.drawImage(picture, x, 0);
      x += picture.width;
    }
  },
});

/** The ground of an artboard, without its words: as wide as the ratio asks, `top` of the rest cut off above */
const ground = (
  name: string,
  make: () => Promise<Design>,
  { board, ratio, top }: { readonly board: number; readonly ratio: number; readonly top: number },
): PageSample => ({
  name,
  async draw(canvas) {
    const design = await make();
    const whole = design.artboards[board];
    const layers = whole.layers.filter(({ kind }) => kind !== "text");
    canvas.width = Math.round(height * ratio);
    canvas.height = height;
    // The width decides the scale here, so the picture fills the strip from side to side and may
    // come out higher than the canvas. A ratio of 3 / 2 makes the canvas 330 wide.
    const scale = canvas.width / whole.width;
    const picture = await renderArtboard(design, { ...whole, layers }, images, { scale });
    // The difference is negative for a picture higher than the canvas. At a height of 420 and a
    // `top` of 0.9, y is (220 - 420) * 0.9 = -180: 180 pixels are lost above and 20 below.
    canvas.getContext("2d")!.drawImage(picture, 0, (height - picture.height) * top);
  },
});

/** `npm run art -- starts` writes them into files. */
export default [
  pages("post", template("free-promo")),
  pages("story", template("free-story")),
  pages("carousel", example("Saltmoth carousel"), [0, 1, 2]),
  pages("logo", example("Plover and Tide logo")),
  pages("cover", example("Saltmoth cover")),
  ground("photo", example("Saltmoth quote card"), { board: 0, ratio: 3 / 2, top: 0.9 }),
  pages(
    "paint",
    page(3000, 2000, [
      ["/art/vemble-art/washes-evening-sky.webp", -9, -10, 118, 84],
      ["/art/vemble-art/washes-sea-and-foam.webp", -9, 52, 118, 66],
      ["/art/vemble-art/washes-harvest-moon.webp", 62, 14, 20, 30],
    ]),
  ),
  pages("pages", template("mag-lifestyle"), [3, 4]),
  pages("magazine", template("mag-fantasy")),
  ground("video", example("Saltmoth carousel"), { board: 2, ratio: 16 / 9, top: 0.45 }),
];
