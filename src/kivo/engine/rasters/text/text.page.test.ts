/*
 * Draws sample titles through the rasterizer and lays out others without drawing, to pin down what
 * a viewer would notice. Pixel tests check that ink stays inside a picture of constant size and
 * that a frame doesn't depend on the one drawn before. Layout tests check how text is cut into
 * letters, spaced, ordered and broken into lines. The last one follows the typed count through a
 * short clip.
 */
import { beforeAll, expect, test } from "vitest";
import { waitForFonts } from "../../../../render/text/fonts/faces.ts";
import { defaultText, type TextContent } from "../../../model/records/contents.ts";
import { drawSample } from "../draw-sample.ts";
import { textRasterizer } from "./text.ts";
import { momentKey, textAnimationsIn, textAnimationsOut, textMoment, typedCount } from "./text-animations.ts";
import { layoutTitle } from "./title-layout.ts";

// Layout measures with the fonts that are there, so both faces have to arrive before the first
// test.
beforeAll(async () => {
  await waitForFonts([
    { fontFamily: "Inter", fontWeight: 800 },
    { fontFamily: "Playfair Display", fontWeight: 700, fontStyle: "italic" },
  ]);
});

const [length, fps] = [60, 30];

function drawn(content: TextContent, frame: number) {
  const result = drawSample(textRasterizer, content, frame, { length, scale: 0.25 });
  const { width, height } = result.canvas;
  const { data } = result.canvas.getContext("2d")!.getImageData(0, 0, width, height);
  return { w: result.w, h: result.h, width, height, data };
}

/** The strongest alpha on the four edges */
function alphaAtEdges({ width, height, data }: ReturnType<typeof drawn>): number {
  let most = 0;
  // For the first and last row the remainder is 0 and each pixel is read. Other rows step by
  // `width - 1`, which reads just their two ends.
  for (let y = 0; y < height; y += 1)
    for (let x = 0; x < width; x += y % (height - 1) ? width - 1 : 1)
      most = Math.max(most, data[4 * (y * width + x) + 3]);
  return most;
}

test("no letter on its way is cut off, and no title changes its size", () => {
  const ways = [
    ...textAnimationsIn.map(({ id }) => ({ animIn: id })),
    ...textAnimationsOut.map(({ id }) => ({ animOut: id })),
    { animIn: "drop", animOut: "letterFall" },
  ];
  const looks: Partial<TextContent>[] = [
    { text: "Every word of it", strokeWidth: 6, shadowBlur: 14, shadowX: 20 },
    { text: "Bold\nand long\ntrue", bgColor: "#204060" },
  ];
  for (const way of ways) {
    for (const look of looks) {
      const content = { ...defaultText(), size: 60, ...look, ...way };
      const sizes = new Set<string>();
      // The frames crowd at both ends of the 60, where letters are on their way.
      for (const frame of [0, 1, 3, 7, 12, 30, 50, 54, 59]) {
        const picture = drawn(content, frame);
        sizes.add(`${picture.w} ${picture.h}`);
        expect(alphaAtEdges(picture), `${JSON.stringify(way)} at ${frame}`).toBeLessThan(6);
      }
      expect(sizes.size).toBe(1);
    }
  }
});

test("a frame looks the same whichever was drawn before, and a text at rest says so", () => {
  const content = { ...defaultText("Again?"), size: 60, animIn: "glitch", animOut: "scramble" };
  const frames = [3, 8, 30, 52, 58];
  // Both passes draw the same five frames. The second list is turned round again so that equal
  // frames are compared.
  const forwards = frames.map((frame) => drawn(content, frame).data);
  const backwards = frames.toReversed().map((frame) => drawn(content, frame).data);
  expect(backwards.toReversed()).toEqual(forwards);
  const key = (frame: number) => momentKey(textMoment(content, frame, length, fps));
  expect([key(18), key(48)]).toEqual(["still", "still"]);
  expect(new Set([17, 49, 50].map(key)).size).toBe(3);
});

const lettersOf = (text: string, fields: Partial<TextContent> = {}) =>
  layoutTitle({ ...defaultText(text), ...fields }).lines.map((line) => line.letters);

test("letters are what readers take for one, set in the direction of their script", () => {
  const [line] = lettersOf("e\u0301 👩‍🚀🇳🇴");
  expect(line.map((letter) => letter.text)).toEqual(["\u00e9", " ", "👩‍🚀", "🇳🇴"]);
  const [hebrew] = lettersOf("אב cd");
  // Letters come in reading order, so only sorting by `x` shows how the line looks.
  const fromLeft = hebrew.toSorted((a, b) => a.x - b.x).map((letter) => letter.text);
  expect(fromLeft.join("")).toBe("cd בא");
  expect(lettersOf("سلام عليكم")[0].map((letter) => letter.text)).toEqual(["سلام", " ", "عليكم"]);
});

test("a letter that stands close to the one before leaves the next one its room", () => {
  const [[, o, u], [first, second]] = [lettersOf("You")[0], lettersOf("ou")[0]];
  // The step from "o" to "u" must be the same with and without a "Y" that pulls the "o" closer.
  expect(u.x - o.x).toBeCloseTo(second.x - first.x);
  // This font has one sign for both.
  const [T, h] = lettersOf("The", { font: "Playfair Display", weight: 700, italic: true })[0];
  expect(h.x - T.x).toBeGreaterThan(0.9 * T.width);
});

test("lines break between words, and a word wider than the box stays whole", () => {
  const wrapped = (boxWidth: number) =>
    lettersOf("Of all unbelievable things ", { size: 40, boxWidth }).map((line) =>
      line.map((letter) => letter.text).join(""),
    );
  expect(wrapped(0)).toEqual(["Of all unbelievable things "]);
  expect(lettersOf("Of all\vthings\u2028")).toHaveLength(3);
  // The space at a break belongs to neither line, while the one at the paragraph's end stays.
  expect(wrapped(130)).toEqual(["Of all", "unbelievable", "things "]);
  const [tight] = layoutTitle({ ...defaultText("AB"), tracking: -100 }).lines;
  const [loose] = layoutTitle(defaultText("AB")).lines;
  // Two letters have one gap. Tracking counts thousandths of the size, so -100 takes 12 pixels
  // from a size of 120.
  expect(loose.width - tight.width).toBeCloseTo(12);
});

test("a typewriter types, rests and takes back, letter by letter", () => {
  const content = {
    ...defaultText(),
    animIn: "typewriter",
    animOut: "typeBack",
    animInLen: 10,
    animOutLen: 10,
  };
  const typed = (frame: number) => typedCount(textMoment(content, frame, 30, fps), 20);
  // Twenty letters in ten frames make two a frame: ten at frame 5. Taking back counts from frame
  // 20, so 21 leaves 18 and 29 leaves 2.
  expect([0, 5, 10, 20, 21, 29].map(typed)).toEqual([0, 10, 20, 20, 18, 2]);
});
