import type { ByteReader } from "./byte-reader.ts";

type Joining = "add" | "subtract" | "intersect" | "exclude";

export interface VectorMask {
  readonly disabled: boolean;
  readonly invert: boolean;
  /** Whether all shows before the first shape */
  readonly filled: boolean;
  /** As path data in pixels of the document */
  readonly shapes: readonly { readonly joining: Joining; readonly path: string }[];
}

const recordBytes = 26;
const joinings: readonly Joining[] = ["exclude", "add", "subtract", "intersect"];

interface Knot {
  readonly before: string;
  readonly point: string;
  readonly after: string;
}

export function readVectorMask(
  reader: ByteReader | null,
  { width, height }: { readonly width: number; readonly height: number },
): VectorMask | null {
  if (!reader) return null;
  reader.skip(4);
  const flags = reader.u32();
  const shapes: { joining: Joining; path: string }[] = [];
  let filled = false;
  let knots: Knot[] = [];
  const share = () => reader.i32() / 2 ** 24;
  const point = () => {
    const y = share() * height;
    return `${(share() * width).toFixed(3)} ${y.toFixed(3)}`;
  };
  const finish = (): void => {
    const [first] = knots;
    if (!first) return;
    const curves = knots.map((knot, place) => {
      const next = knots[place + 1] ?? first;
      return `C${knot.after} ${next.before} ${next.point}`;
    });
    const shape = shapes.at(-1)!;
    shape.path += `M${first.point}${curves.join("")}Z`;
    knots = [];
  };
  while (reader.at + recordBytes <= reader.bytes.length) {
    const end = reader.at + recordBytes;
    const kind = reader.u16();
    if (kind === 0 || kind === 3) {
      finish();
      reader.skip(2);
      const joining = joinings[reader.i16()];
      // A path without a joining of its own belongs to the shape before it.
      if (joining || !shapes.length) shapes.push({ joining: joining ?? "add", path: "" });
    } else if (kind === 8) filled = reader.u16() === 1;
    else if ([1, 2, 4, 5].includes(kind) && shapes.length)
      knots.push({ before: point(), point: point(), after: point() });
    reader.at = end;
  }
  finish();
  return { disabled: (flags & 4) !== 0, invert: (flags & 1) !== 0, filled, shapes };
}
