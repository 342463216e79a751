import type { Sample } from "../../../../../tests/sheet/sample.ts";
import { defaultText, type TextContent } from "../../../model/records/contents.ts";
import { strip } from "../sample-strip.ts";
import { textRasterizer } from "./text.ts";
import { textAnimationsIn, textAnimationsOut } from "./text-animations.ts";

// Each way in and out at eight moments: one line, three, signs and accents, and a script from right to left.

const moments = 8;

const texts: readonly Partial<TextContent>[] = [
  { text: "The last page" },
  { text: "Every word\nof it\nwas true", size: 64 },
  { text: "Łódź, ¡qué día! 👩‍🚀", font: "Playfair Display", size: 84 },
  { text: "שלום", font: "Fredoka", weight: 600 },
];

function strips(name: string, ways: Partial<TextContent>, frames: readonly number[]): Sample {
  const rows = texts.map((text) => ({
    behind: "#20242e",
    content: { ...defaultText(), size: 110, ...text, ...ways },
  }));
  return strip(name, textRasterizer, rows, frames, { width: 190, height: 120, scale: 0.2 });
}

const spread = (from: number, to: number) =>
  Array.from({ length: moments }, (_, index) => Math.round(from + ((to - from) * index) / (moments - 1)));

const samples: Sample[] = [
  ...textAnimationsIn.slice(1).map(({ id, name }) => strips(`In: ${name}`, { animIn: id }, spread(1, 20))),
  ...textAnimationsOut
    .slice(1)
    .map(({ id, name }) => strips(`Out: ${name}`, { animOut: id, animOutLen: 18 }, spread(71, 89))),
];

export default samples;
