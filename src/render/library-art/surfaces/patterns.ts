/*
 * Builds a page-sized tile by placing rotated pieces on a staggered grid over a plain ground. The
 * random source starts afresh from the seed in each paint, so the layout is worked out in units
 * and scaled only when drawn. Pieces that cross an edge return on the opposite side.
 */
import { radians } from "../../../base/maths.ts";
import { chance, upTo } from "../../../design/templates/forms.ts";
import { type Art, paintedAt } from "../art.ts";
import { grained, sheet } from "../pens/sheet.ts";
import { page } from "./surface.ts";

/** Pieces strewn evenly over a ground; left meets right and top meets bottom, so that it can be laid on. */
export function scattered(
  words: string,
  ground: string,
  items: readonly Art[],
  { columns = 4, size = 84, seed = 6, turn = 60, drop = 0.5 } = {},
): Art {
  const [width, height] = page;
  return {
    width,
    height,
    words: words.split(", "),
    fills: true,
    paint(scale) {
      const [canvas, context] = sheet(width * scale, height * scale);
      context.fillStyle = ground;
      context.fillRect(0, 0, canvas.width, canvas.height);
      const random = chance(seed);
      const step = width / columns;
      // The row count is kept even so that the stagger also alternates across the top and bottom
      // seam: 4 columns give steps of 100 and 6 rows.
      const rows = Math.round(height / step / 2) * 2;
      const down = height / rows;
      for (const row of upTo(rows))
        for (const column of upTo(columns)) {
          // Odd rows start two items later; otherwise 4 items in 4 columns would repeat straight
          // down.
          const place = row * columns + column + (row % 2) * 2;
          const art = items[place % items.length]!;
          const long = size * (0.86 + random() * 0.24);
          const x = (column + (row % 2) * drop + 0.25 + (random() - 0.5) * 0.16) * step;
          const y = (row + 0.5 + (random() - 0.5) * 0.16) * down;
          const angle = radians((random() - 0.5) * 2 * turn);
          const share = (long * scale) / Math.max(art.width, art.height);
          const part = paintedAt(art, share);
          // Brings the part to the wanted height whatever its pixel size: 84 wanted from 168 gives
          // 0.5.
          const shrink = (art.height * share) / part.height;
          for (const aside of [-width, 0, width])
            for (const below of [-height, 0, height]) {
              context.save();
              context.translate((x + aside) * scale, (y + below) * scale);
              context.rotate(angle);
              context.scale(shrink, shrink);
              context.drawImage(part, -part.width / 2, -part.height / 2);
              context.restore();
            }
        }
      return grained(canvas, scale, 7);
    },
  };
}
