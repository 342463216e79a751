/*
 * Makes one sample strip per subject, with a 200-pixel cell for each pen, so that the pens can be
 * compared side by side. The twelve pens give a strip 2,400 pixels wide.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import { castInChrome } from "./pens/chrome.ts";
import { paintWithGold, stampInFoil } from "./pens/foil.ts";
import { drawInInk, drawInPencil } from "./pens/ink.ts";
import { type Mark, marksOf } from "./pens/marks.ts";
import { cutFromPaper, makeSticker, paintFlat, paintOutlined } from "./pens/paper.ts";
import { printInTwoInks } from "./pens/print.ts";
import { paintInWater } from "./pens/watercolour.ts";
import { subjects } from "./subjects/index.ts";

const pens: Readonly<Record<string, (marks: readonly Mark[], scale: number) => OffscreenCanvas>> = {
  water: paintInWater,
  gilt: paintWithGold,
  ink: drawInInk,
  // The ink pen again with its wash option set; the wrapper brings it to the two arguments that
  // the others are called with.
  wash: (marks, scale) => drawInInk(marks, scale, 400, { wash: 0.85 }),
  pencil: drawInPencil,
  cut: cutFromPaper,
  foil: stampInFoil,
  print: printInTwoInks,
  chrome: castInChrome,
  flat: paintFlat,
  outlined: paintOutlined,
  sticker: makeSticker,
};
const grounds = ["#ffffff", "#f3e6cf", "#12100e", "#8c3b3b"];

/** Every subject by every pen, on four covers in turn: `npm run sheet -- library-pens --only moth` */
export default Object.entries(subjects).map(
  ([name, subject], row): Sample => ({
    name,
    width: Object.keys(pens).length * 200,
    height: 200,
    draw(canvas) {
      const context = canvas.getContext("2d")!;
      const marks = marksOf(subject);
      Object.values(pens).forEach((paint, place) => {
        // The row shifts the start, so a pen meets the next ground with each subject: pen 0 has
        // the first on row 0 and the second on row 1.
        context.fillStyle = grounds[(place + row) % 4]!;
        context.fillRect(place * 200, 0, 200, 200);
        context.imageSmoothingQuality = "high";
        context.drawImage(paint(marks, 1), place * 200 + 5, 5, 190, 190);
      });
    },
  }),
);
