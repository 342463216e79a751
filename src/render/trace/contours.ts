/** Corners of pixels along the edge of an area, x and y by turns; every step is one pixel long. */
export type LatticeRing = Int32Array;

/** Steps of one ring at most. */
const longestRing = 4_000_000;

/**
 * The edges of the areas of a mask (1 is inside): clockwise on screen round an area, the other way round a hole.
 * Pixels that touch only at a corner belong to areas of their own. Rings of less area are left out.
 */
export function traceMaskContours(
  mask: Uint8Array,
  width: number,
  height: number,
  smallestArea = 0,
): LatticeRing[] {
  const padded = withMargin(mask, width, height);
  const stride = width + 2;
  /** Pixels whose upper edge some ring has passed: every ring has such an edge */
  const passed = new Uint8Array(padded.length);
  const rings: LatticeRing[] = [];
  let points = new Int32Array(4096);
  for (let start = stride; start < padded.length - stride; start++) {
    if (!padded[start] || padded[start - stride] || passed[start]) continue;
    const startX = (start % stride) - 1;
    const startY = Math.floor(start / stride) - 1;
    let [x, y, direction, length, doubleArea] = [startX, startY, right, 0, 0];
    do {
      if (length + 2 > points.length) points = grown(points);
      points[length++] = x;
      points[length++] = y;
      // The padded place of the pixel whose upper left corner this is
      const place = (y + 1) * stride + x + 1;
      if (direction === right) {
        passed[place] = 1;
        doubleArea -= y;
        x++;
      } else if (direction === down) {
        doubleArea += x;
        y++;
      } else if (direction === left) {
        doubleArea += y;
        x--;
      } else {
        doubleArea -= x;
        y--;
      }
      direction = turn(padded, (y + 1) * stride + x + 1, stride, direction);
    } while ((x !== startX || y !== startY || direction !== right) && length < 2 * longestRing);
    if (length > 6 && Math.abs(doubleArea) / 2 >= smallestArea) rings.push(points.slice(0, length));
  }
  return rings;
}

const [right, down, left, up] = [0, 1, 2, 3];

/** Inside lies to the right of the way, so the way turns right as soon as it can. `place`: the pixel below right. */
function turn(padded: Uint8Array, place: number, stride: number, direction: number): number {
  const [belowRight, belowLeft, aboveLeft, aboveRight] = [
    padded[place],
    padded[place - 1],
    padded[place - stride - 1],
    padded[place - stride],
  ];
  switch (direction) {
    case right:
      return belowRight ? (aboveRight ? up : right) : down;
    case down:
      return belowLeft ? (belowRight ? right : down) : left;
    case left:
      return aboveLeft ? (belowLeft ? down : left) : up;
    default:
      return aboveRight ? (aboveLeft ? left : up) : right;
  }
}

/** With an empty pixel all round, so that no neighbour needs a check. */
function withMargin(mask: Uint8Array, width: number, height: number): Uint8Array {
  const padded = new Uint8Array((width + 2) * (height + 2));
  for (let row = 0; row < height; row++) {
    padded.set(mask.subarray(row * width, (row + 1) * width), (row + 1) * (width + 2) + 1);
  }
  return padded;
}

function grown(points: Int32Array<ArrayBuffer>): Int32Array<ArrayBuffer> {
  const larger = new Int32Array(points.length * 2);
  larger.set(points);
  return larger;
}
