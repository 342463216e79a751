import { radians } from "../base/maths.ts";
import type { Contour, PathNode, Point, VectorPath } from "./records/index.ts";

interface Building {
  closed: boolean;
  readonly nodes: PathNode[];
}

const tokens = /[a-z]|[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?/gi;
const foreign = /[^\s,.+\-\da-z]/i;
const isLetter = (word: string): boolean => word.charCodeAt(0) > 64;

/** Numbers that follow each command letter */
const lengths: Readonly<Record<string, number>> = {
  M: 2,
  L: 2,
  H: 1,
  V: 1,
  C: 6,
  S: 4,
  Q: 4,
  T: 2,
  A: 7,
  Z: 0,
};

const at = (x: number, y: number): Point => ({ x, y });
const between = (from: Point, to: Point, t: number): Point =>
  at(from.x + (to.x - from.x) * t, from.y + (to.y - from.y) * t);

/** A path from its written form ("M0 0L10 5Z"), in the numbers that stand there. It ends where the text can't be read. */
export function readPathData(data: string): VectorPath {
  const contours: Building[] = [];
  const end = data.search(foreign);
  const words: string[] = (end < 0 ? data : data.slice(0, end)).match(tokens) ?? [];
  let place = 0;
  let command = "";
  let here = at(0, 0);
  let start = here;
  /** The last control point, for curves that go on smoothly, and the kind that it belongs to */
  let control = here;
  let curve = "";
  /** Of the running command; one list for all, since maps have millions of numbers */
  const numbers = [0, 0, 0, 0, 0, 0, 0];

  const contour = (): Building => {
    const last = contours.at(-1);
    if (last && !last.closed) return last;
    const next: Building = { closed: false, nodes: [here] };
    contours.push(next);
    return next;
  };
  const line = (to: Point) => {
    contour().nodes.push(to);
    here = to;
  };
  const bend = (first: Point, second: Point, to: Point) => {
    const { nodes } = contour();
    nodes[nodes.length - 1] = { ...nodes[nodes.length - 1], out: first };
    nodes.push({ ...to, in: second });
    here = to;
  };

  while (place < words.length) {
    const letter = isLetter(words[place]);
    if (letter) {
      command = words[place];
      place += 1;
    }
    const kind = command.toUpperCase();
    const count = lengths[kind];
    if (count === undefined || (!letter && count === 0)) break;
    // Both flags of an arc are one digit each, and may stand without a gap before what follows.
    if (kind === "A") for (const flag of [place + 3, place + 4]) splitFlag(words, flag);
    let isWhole = true;
    for (let index = 0; index < count; index++, place++) {
      numbers[index] = Number(words[place]);
      if (Number.isNaN(numbers[index])) isWhole = false;
    }
    if (!isWhole || (kind === "A" && Math.max(numbers[3], numbers[4]) > 1)) break;

    const from = command === kind ? at(0, 0) : here;
    const point = (index: number) => at(from.x + numbers[index], from.y + numbers[index + 1]);
    const mirrored = (kinds: string) =>
      kinds.includes(curve) && curve ? at(2 * here.x - control.x, 2 * here.y - control.y) : here;

    if (kind === "M") {
      here = start = point(0);
      contours.push({ closed: false, nodes: [here] });
      // Further pairs are lines.
      command = command === "M" ? "L" : "l";
    } else if (kind === "L") line(point(0));
    else if (kind === "H") line(at(from.x + numbers[0], here.y));
    else if (kind === "V") line(at(here.x, from.y + numbers[0]));
    else if (kind === "C" || kind === "S") {
      const first = kind === "C" ? point(0) : mirrored("CS");
      control = point(count - 4);
      bend(first, control, point(count - 2));
    } else if (kind === "Q" || kind === "T") {
      control = kind === "Q" ? point(0) : mirrored("QT");
      const to = point(count - 2);
      bend(between(here, control, 2 / 3), between(to, control, 2 / 3), to);
    } else if (kind === "A") {
      const [rx, ry, turn, large, sweep] = numbers as [number, number, number, number, number];
      for (const piece of arcCurves(here, point(5), rx, ry, turn, large !== 0, sweep !== 0)) bend(...piece);
    } else {
      const last = contours.at(-1);
      if (last) last.closed = true;
      here = start;
    }
    curve = kind;
  }
  return { contours: contours.filter(({ nodes }) => nodes.length > 1).map(withoutDoubleEnd) };
}

function splitFlag(words: string[], place: number): void {
  const text = words[place] ?? "";
  if (/^[01]./.test(text)) words.splice(place, 1, text[0], text.slice(1));
}

/** A closed contour whose last point lies on its first needs only one of them; two nodes alone have no way back. */
function withoutDoubleEnd({ closed, nodes }: Building): Contour {
  const [first] = nodes;
  const last = nodes.at(-1)!;
  if (!closed || nodes.length < 4 || Math.hypot(first!.x - last.x, first!.y - last.y) > 1e-6) {
    return { closed, nodes };
  }
  const joined = last.in ? { ...first!, in: last.in } : first!;
  return { closed, nodes: [joined, ...nodes.slice(1, -1)] };
}

/** The elliptical arc as curves of at most a quarter turn each; `turn` in degrees. */
function arcCurves(
  from: Point,
  to: Point,
  rx: number,
  ry: number,
  turn: number,
  large: boolean,
  sweep: boolean,
): [Point, Point, Point][] {
  if (!rx || !ry || (from.x === to.x && from.y === to.y)) return [[from, to, to]];
  const angle = radians(turn);
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  // In the space where the ellipse is upright and its middle lies between both ends
  const half = at((from.x - to.x) / 2, (from.y - to.y) / 2);
  const p = at(cos * half.x + sin * half.y, cos * half.y - sin * half.x);
  const reach = Math.hypot(p.x / rx, p.y / ry);
  // An ellipse too small for its ends grows until it meets them.
  const grow = Math.max(1, reach);
  const [a, b] = [Math.abs(rx) * grow, Math.abs(ry) * grow];
  const lift = Math.sqrt(Math.max(0, (grow / reach) ** 2 - 1)) * (large === sweep ? -1 : 1);
  const c = at((lift * a * p.y) / b, (-lift * b * p.x) / a);
  const first = Math.atan2((p.y - c.y) / b, (p.x - c.x) / a);
  const last = Math.atan2((-p.y - c.y) / b, (-p.x - c.x) / a);
  const full = 2 * Math.PI;
  const way = sweep ? (last - first + full) % full : -((first - last + full) % full);
  const steps = Math.max(1, Math.ceil(Math.abs(way) / (Math.PI / 2) - 1e-9));
  const handle = (4 / 3) * Math.tan(way / steps / 4);
  const middle = at((from.x + to.x) / 2 + cos * c.x - sin * c.y, (from.y + to.y) / 2 + sin * c.x + cos * c.y);
  const place = (x: number, y: number) =>
    at(middle.x + cos * a * x - sin * b * y, middle.y + sin * a * x + cos * b * y);
  return Array.from({ length: steps }, (_, step) => {
    const [t, u] = [first + (way * step) / steps, first + (way * (step + 1)) / steps];
    return [
      place(Math.cos(t) - handle * Math.sin(t), Math.sin(t) + handle * Math.cos(t)),
      place(Math.cos(u) + handle * Math.sin(u), Math.sin(u) - handle * Math.cos(u)),
      step === steps - 1 ? to : place(Math.cos(u), Math.sin(u)),
    ];
  });
}
