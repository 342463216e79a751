import { chance, upTo } from "../../../design/templates/forms.ts";
import { type Mark, paintMark, pathOf } from "./marks.ts";
import { brightness, type Context, sheet } from "./sheet.ts";

/** What is too faint to be drawn by a pen that knows only its one ink */
export const isFaint = (mark: Mark): boolean => mark.opacity < 0.3;

/** How a pen of one colour shows a field: left free, hatched, hatched closely, or filled */
export type Tone = "free" | "hatched" | "close" | "full";

/**
 * The tone of every mark. A line gets the tone of the field that it crosses, so that a pen can set it off: what
 * is drawn light on a dark leaf must stay visible when the leaf is hatched.
 */
export function tonesOf(marks: readonly Mark[], toneOf: (mark: Mark) => Tone): readonly Tone[] {
  const codes: readonly Tone[] = ["free", "hatched", "close", "full"];
  const [, map] = sheet(100);
  const scale = 0.25;
  let seen: Uint8ClampedArray | null = null;
  return marks.map((mark) => {
    if (!mark.width) {
      const tone = toneOf(mark);
      const grey = 60 + codes.indexOf(tone) * 60;
      if (!isFaint(mark)) paintMark(map, mark, scale, `rgb(${grey} ${grey} ${grey})`);
      seen = null;
      return tone;
    }
    seen ??= map.getImageData(0, 0, 100, 100).data;
    const found = mark.spots.map(([x, y]) => {
      const place = (Math.round(y * scale) * 100 + Math.round(x * scale)) * 4;
      return seen![place + 3]! > 128 ? Math.round((seen![place]! - 60) / 60) : 0;
    });
    const middle = found.sort((a, b) => a - b)[found.length >> 1] ?? 0;
    return codes[Math.min(3, Math.max(0, middle))]!;
  });
}

/** Lines side by side within a field; lengths in units, `lean` as the tangent from the upright */
export function hatch(
  context: Context,
  mark: Mark,
  scale: number,
  { gap, width, lean = 0.55, seed = 1 }: { gap: number; width: number; lean?: number; seed?: number },
): void {
  const [x, y, across, down] = mark.box.map((value) => value * scale) as [number, number, number, number];
  const random = chance(seed);
  context.save();
  context.clip(pathOf(mark, scale));
  context.lineWidth = width * scale;
  context.lineCap = "butt";
  context.beginPath();
  const reach = Math.abs(lean) * down;
  const count = Math.ceil((across + 2 * reach) / (gap * scale));
  for (const place of upTo(count)) {
    const from = x - reach + (place + random() * 0.3) * gap * scale;
    context.moveTo(from + (lean > 0 ? reach : 0), y - 2);
    context.lineTo(from + (lean > 0 ? 0 : reach), y + down + 2);
  }
  context.stroke();
  context.restore();
}

/** Units of the finest line that a field can carry: small ones would drown in a strong outline. */
export function outlineFor({ box: [, , width, height] }: Mark, usual: number): number {
  return Math.max(usual * 0.42, Math.min(usual, Math.min(width, height) * 0.09));
}

/** Too small to be hatched */
export const isTiny = ({ box: [, , width, height] }: Mark): boolean => Math.min(width, height) < 13;

/** Takes away what lies under a mark. */
export function clearUnder(context: Context, mark: Mark, scale: number, wider = 0): void {
  context.globalCompositeOperation = "destination-out";
  paintMark(context, mark, scale, "#000", wider);
  context.globalCompositeOperation = "source-over";
}

/** Darker than a share of the drawing's fields, measured by their area */
export function darkestBut(marks: readonly Mark[], share: number): number {
  const fields = marks
    .filter((mark) => !mark.width && !isFaint(mark))
    .map((mark) => ({ light: brightness(mark.colour), area: mark.box[2] * mark.box[3] }))
    .sort((a, b) => a.light - b.light);
  const whole = fields.reduce((sum, { area }) => sum + area, 0);
  let filled = 0;
  for (const { light, area } of fields) {
    filled += area;
    if (filled > whole * share) return light;
  }
  return 1;
}
