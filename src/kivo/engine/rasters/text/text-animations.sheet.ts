import type { Sample } from "../../../../../tests/sheet/sample.ts";
import { defaultText, type TextContent } from "../../../model/records/contents.ts";
import { textRasterizer } from "./text.ts";
import { textAnimationsIn, textAnimationsOut } from "./text-animations.ts";

// Each way in and out at eight moments: one line, three, signs and accents, and a script from right to left.

const [length, fps, moments] = [90, 30, 8];
const cell = { w: 190, h: 120 };

const texts: readonly Partial<TextContent>[] = [
  { text: "The last page" },
  { text: "Every word\nof it\nwas true", size: 64 },
  { text: "Łódź, ¡qué día! 👩‍🚀", font: "Playfair Display", size: 84 },
  { text: "שלום", font: "Fredoka", weight: 600 },
];

function strips(name: string, ways: Partial<TextContent>, frames: readonly number[]): Sample {
  return {
    name,
    width: cell.w * moments,
    height: cell.h * texts.length,
    async draw(target) {
      const context = target.getContext("2d")!;
      context.fillStyle = "#20242e";
      context.fillRect(0, 0, target.width, target.height);
      for (const [row, text] of texts.entries()) {
        const content = { ...defaultText(), size: 110, ...text, ...ways };
        await textRasterizer.prepare?.(content);
        for (const [column, frame] of frames.entries()) {
          const scale = 0.2;
          const canvas = (w: number, h: number) => new OffscreenCanvas(w, h);
          const job = {
            content,
            frame,
            length,
            fps,
            scale,
            frameWidth: 950,
            frameHeight: 600,
            room: 0,
            canvas,
          };
          const drawn = textRasterizer.draw(job);
          context.save();
          context.beginPath();
          context.rect(column * cell.w, row * cell.h, cell.w - 1, cell.h - 1);
          context.clip();
          context.translate((column + 0.5) * cell.w, (row + 0.5) * cell.h);
          const [w, h] = [drawn.w * scale, drawn.h * scale];
          context.drawImage(drawn.canvas, -w / 2, -h / 2, w, h);
          context.restore();
        }
      }
    },
  };
}

const spread = (from: number, to: number) =>
  Array.from({ length: moments }, (_, index) => Math.round(from + ((to - from) * index) / (moments - 1)));

const samples: Sample[] = [
  ...textAnimationsIn.slice(1).map(({ id, name }) => strips(`In: ${name}`, { animIn: id }, spread(1, 20))),
  ...textAnimationsOut
    .slice(1)
    .map(({ id, name }) =>
      strips(`Out: ${name}`, { animOut: id, animOutLen: 18 }, spread(length - 19, length - 1)),
    ),
];

export default samples;
