import { star, upTo } from "../../../design/templates/forms.ts";
import { type Art, engraved, laid, shape } from "../art.ts";
import type { SubjectName } from "../subjects/index.ts";
import type { SubjectPen } from "../subjects/subject.ts";

/** An outline around 0 0, `inset` units within its outermost line */
export type Outline = (inset: number) => string;

export const oval =
  (width: number, height: number): Outline =>
  (inset) => {
    const [a, b] = [width / 2 - inset, height / 2 - inset];
    return `M${-a} 0A${a} ${b} 0 0 1 ${a} 0A${a} ${b} 0 0 1 ${-a} 0Z`;
  };

/** Corners bitten out by a disc */
export const ticket =
  (width: number, height: number, bite = 34): Outline =>
  (inset) => {
    const [x, y, r] = [width / 2 - inset, height / 2 - inset, bite];
    const arc = (toX: number, toY: number): string => `A${r} ${r} 0 0 0 ${toX} ${toY}`;
    return `M${r - x} ${-y}H${x - r}${arc(x, r - y)}V${y - r}${arc(x - r, y)}H${r - x}${arc(-x, y - r)}V${r - y}${arc(r - x, -y)}Z`;
  };

/** Corners in steps */
export const plaque =
  (width: number, height: number, step = 18): Outline =>
  (inset) => {
    const [x, y, s] = [width / 2 - inset, height / 2 - inset, step];
    const corner = (a: number, b: number, first: boolean): string => {
      const spots = [
        [a * (x - 2 * s), b * y],
        [a * (x - 2 * s), b * (y - s)],
        [a * (x - s), b * (y - s)],
        [a * (x - s), b * (y - 2 * s)],
        [a * x, b * (y - 2 * s)],
      ];
      return (first ? spots : spots.reverse()).map((spot) => spot.join(" ")).join("L");
    };
    return `M${corner(1, -1, true)}L${corner(1, 1, false)}L${corner(-1, 1, true)}L${corner(-1, -1, false)}Z`;
  };

export const octagon =
  (width: number, height: number, cut = 44): Outline =>
  (inset) => {
    const [x, y, c] = [width / 2 - inset, height / 2 - inset, cut - inset * 0.41];
    return `M${c - x} ${-y}H${x - c}L${x} ${c - y}V${y - c}L${x - c} ${y}H${c - x}L${-x} ${y - c}V${c - y}Z`;
  };

export const arched =
  (width: number, height: number): Outline =>
  (inset) => {
    const [x, y] = [width / 2 - inset, height / 2 - inset];
    return `M${-x} ${y}V${x - y}A${x} ${x} 0 0 1 ${x} ${x - y}V${y}Z`;
  };

/** Curved like the label on a chemist's bottle: drawn in at the corners, swelling at the top and the foot */
export const bottle =
  (width: number, height: number): Outline =>
  (inset) => {
    const [x, y] = [width / 2 - inset, height / 2 - inset];
    const half = (side: 1 | -1): string =>
      `C${side * x * 0.3} ${-side * (y + 20)} ${side * x * 0.42} ${-side * (y - 22)} ${side * x * 0.72} ${-side * (y - 18)}Q${side * x} ${-side * (y - 14)} ${side * x} ${-side * (y - 52)}V${side * (y - 52)}Q${side * x} ${side * (y - 14)} ${side * x * 0.72} ${side * (y - 18)}C${side * x * 0.42} ${side * (y - 22)} ${side * x * 0.3} ${side * (y + 20)} 0 ${side * y}`;
    return `M0 ${-y}${half(1)}${half(-1)}Z`;
  };

export const scalloped =
  (width: number, height: number, count = 26): Outline =>
  (inset) => {
    const [a, b] = [width / 2 - inset - 9, height / 2 - inset - 9];
    const spots = upTo(count * 10).map((step) => {
      const angle = (step / (count * 10)) * 2 * Math.PI;
      const out = 9 * Math.abs(Math.sin((angle * count) / 2)) * (inset > 12 ? 0 : 1);
      return `${(Math.cos(angle) * (a + out)).toFixed(1)} ${(Math.sin(angle) * (b + out)).toFixed(1)}`;
    });
    return `M${spots.join("L")}Z`;
  };

/** A luggage tag with its hole at the left */
export const tag =
  (width: number, height: number): Outline =>
  (inset) => {
    const [x, y, c] = [width / 2 - inset, height / 2 - inset, 58 - inset * 0.41];
    return `M${c - x} ${-y}H${x}V${y}H${c - x}L${-x} ${y - c}V${c - y}Z`;
  };

interface Print {
  readonly paper: string;
  readonly ink: string;
  readonly accent: string;
}

interface Ornament {
  /** A small engraving at the head of the label, and how far down it sits */
  readonly motif?: SubjectName;
  readonly size?: number;
  readonly y?: number;
  /** Length of the fine rules beside the engraving */
  readonly rules?: number;
  /** An empty band across the label for a second line of type */
  readonly band?: number;
  readonly extra?: (pen: SubjectPen, print: Print) => void;
}

/** A label as printers made them: a strong rim, two fine lines, a small engraving, and a middle that is free for type */
export function label(words: string, outline: Outline, print: Print, ornament: Ornament = {}): Art {
  const { paper, ink, accent } = print;
  const { motif, size = 120, y = -78, rules = 46, band, extra } = ornament;
  const ground = shape(
    words,
    (pen) => {
      pen.fill(outline(0), ink);
      pen.fill(outline(5), paper);
      pen.line(outline(11), accent, 4);
      pen.line(outline(18), ink, 1.6);
      if (band !== undefined) {
        // A ribbon whose ends are folded behind it
        for (const side of [-1, 1]) {
          const x = (value: number): number => side * value;
          pen.fill(
            `M${x(128)} ${band - 9}H${x(190)}L${x(174)} ${band + 16}L${x(190)} ${band + 41}H${x(128)}Z`,
            ink,
          );
          pen.fill(
            `M${x(128)} ${band - 5}H${x(182)}L${x(169)} ${band + 16}L${x(182)} ${band + 37}H${x(128)}Z`,
            accent,
          );
          pen.fill(`M${x(128)} ${band + 26}H${x(156)}L${x(128)} ${band + 41}Z`, ink);
        }
        pen.fill(`M-156 ${band - 26}H156V${band + 27}H-156Z`, ink);
        pen.fill(`M-152 ${band - 22}H152V${band + 23}H-152Z`, accent);
        pen.line(`M-146 ${band - 16}H146M-146 ${band + 17}H146`, paper, 1.2);
      }
      // Fine rules lead up to the engraving on both sides.
      if (motif && rules) {
        const from = size * 0.46 + 8;
        const way = `M${from} ${y + 4}h${rules}M${from + 8} ${y + 12}h${rules - 16}M${from + 8} ${y - 4}h${rules - 16}`;
        pen.both((half) => void half.line(way, accent, 1.8));
      }
      extra?.(pen, print);
    },
    18,
  );
  return laid(
    [400, 400],
    [[ground, 200, 200, 400], ...(motif ? [[engraved(motif, ink, paper), 200, 200 + y, size] as const] : [])],
    { shadow: 0, words: [...words.split(", "), "label", "vintage"] },
  );
}

/** Three small diamonds in a row, or a rule with one in its middle */
export const diamonds =
  (y: number, rule = 0) =>
  (pen: SubjectPen, { ink, accent }: Print): void => {
    pen.fill(star(0, y, 11, 5, 4) + star(-24, y, 7, 3.4, 4) + star(24, y, 7, 3.4, 4), accent);
    if (rule) pen.line(`M-${rule} ${y}H-38M38 ${y}H${rule}`, ink, 1.6);
  };
