import "./doodle-icon.css";

interface Drawing {
  /** Its leftmost line */
  readonly left: number;
  readonly lines: string;
  /** Filled in the colour of the lines */
  readonly solid?: string;
  readonly bold?: string;
  readonly dashed?: string;
}

/** Where all drawings begin, so that their outer edges stand in line with the names below */
const edge = 10;

/** In a box of 64 × 64 */
const drawings = {
  blank: {
    left: 14,
    lines: "M42 12H14V56H50V24",
    solid: "M50 5C51 12 53 14 60 15C53 16 51 18 50 25C49 18 47 16 40 15C47 14 49 12 50 5Z",
  },
  post: {
    left: 14,
    lines: "M14 8H50V56H14ZM38 17a5 5 0 1 0 0 10a5 5 0 1 0 0-10M14 47L26 33L36 43L42 37L50 45",
  },
  story: {
    left: 18,
    lines:
      "M23 5H41a5 5 0 0 1 5 5V54a5 5 0 0 1-5 5H23a5 5 0 0 1-5-5V10a5 5 0 0 1 5-5ZM28 11H36M33 23C41 23 42 30 39 36S31 45 27 40S24 23 33 23Z",
  },
  cover: {
    left: 14,
    lines:
      "M16 7H48a2 2 0 0 1 2 2V55a2 2 0 0 1-2 2H16a2 2 0 0 1-2-2V9a2 2 0 0 1 2-2ZM21 7V57M27 16H44M27 22H38M36 31L38.4 36.7L44.5 37.2L39.8 41.2L41.3 47.2L36 44L30.7 47.2L32.2 41.2L27.5 37.2L33.6 36.7Z",
  },
  photo: {
    left: 8,
    lines: "M8 20H20L24 13H40L44 20H56V52H8ZM32 26a9.5 9.5 0 1 0 0 19a9.5 9.5 0 1 0 0-19",
    solid: "M32 33a2.5 2.5 0 1 0 .1 0",
  },
  paint: {
    left: 10,
    lines:
      "M54 8C42 13 33 21 29 29L35 35C43 31 51 22 54 8ZM28 31C22 30 18 34 18 39C18 43 15 46 12 47C21 50 34 48 33 36M10 56C20 50 26 60 36 55S50 52 56 55",
  },
  video: {
    left: 6,
    lines: "M9 18H39a3 3 0 0 1 3 3V43a3 3 0 0 1-3 3H9a3 3 0 0 1-3-3V21a3 3 0 0 1 3-3ZM42 28L58 20V44L42 36",
    solid: "M20 25L31 32L20 39Z",
  },
  magazine: {
    left: 12,
    lines: "M43 7H12V57H50V22M18 30H44V43H18ZM18 49H44M18 53H34",
    bold: "M18 16H38M18 22H34",
    solid: "M51 4C51.8 9 53 10.2 58 11C53 11.8 51.8 13 51 18C50.2 13 49 11.8 44 11C49 10.2 50.2 9 51 4Z",
  },
  layout: {
    left: 7,
    lines:
      "M32 14C26 10 16 10 7 11V53C16 52 26 52 32 56C38 52 48 52 57 53V11C48 10 38 10 32 14ZM32 14V56M13 20C18 19.5 22 20 26 21.5M13 27C18 26.5 22 27 26 28.5M13 34C18 33.5 22 34 26 35.5M38 21.5C42 20 46 19.5 51 20M38 28.5C42 27 46 26.5 51 27M38 35.5C42 34 46 33.5 51 34",
  },
  carousel: {
    left: 6,
    lines: "M21 9H43V55H21ZM16 16H6V48H16M48 16H58V48H48",
    solid: "M27 47a2 2 0 1 0 .1 0M32 47a2 2 0 1 0 .1 0M37 47a2 2 0 1 0 .1 0",
  },
  logo: {
    left: 8,
    lines: "M25 14a13 13 0 1 0 0 26a13 13 0 1 0 0-26M33 17H49V40H33",
    dashed: "M8 52H56",
  },
  wordmark: {
    left: 5,
    lines: "M5 22L12 42L19 22M37 22H26V42H37M26 32H35M43 42V22L51 34L59 22V42",
  },
  icon: {
    left: 12,
    lines:
      "M24 12H40a12 12 0 0 1 12 12V40a12 12 0 0 1-12 12H24a12 12 0 0 1-12-12V24a12 12 0 0 1 12-12ZM32 22L42 40H22Z",
  },
  badge: {
    left: 8,
    lines: `${seal(10, 25, 19.5)}M32 23a9 9 0 1 0 0 18a9 9 0 1 0 0-18`,
  },
  print: {
    left: 9,
    lines: "M18 24V9H46V24M18 46H9V24H55V46H46M18 37H46V57H18ZM24 44H40M24 50H34",
    solid: "M47 30a1.8 1.8 0 1 0 .1 0",
  },
  psd: {
    left: 13,
    lines:
      "M13 7H39L51 19V57H13ZM39 7V19H51M20 47V31H25a4.5 4.5 0 0 1 0 9H20M43 33C40 30 34 31 34 35S43 39 43 43S36 48 33 44",
  },
} satisfies Record<string, Drawing>;

export type DoodleKind = keyof typeof drawings;

export const doodleKinds = Object.keys(drawings) as DoodleKind[];

export function DoodleIcon({ kind, size = 56 }: { readonly kind: DoodleKind; readonly size?: number }) {
  const { left, lines, solid, bold, dashed }: Drawing = drawings[kind];
  return (
    <svg
      className="vd-doodle"
      width={size}
      height={size}
      viewBox={`${left - edge} 0 64 64`}
      aria-hidden="true"
    >
      <path d={lines} />
      {bold && <path d={bold} strokeWidth="3" />}
      {dashed && <path d={dashed} strokeDasharray="2 4" />}
      {solid && <path d={solid} fill="currentColor" stroke="none" />}
    </svg>
  );
}

/** What stands on a page that is drawn in its own proportions, about the middle of a box of 24 × 24 */
const motifs = {
  shapes: "M-3 -7a6 6 0 1 0 0 12a6 6 0 1 0 0-12M1 -4H9V7H-1",
  letters: "M-13 -5L-9.5 5L-6 -5M3 -5H-2V5H3M-2 0H2M7 5V-5L10.5 1L14 -5V5",
  lockup: "M-13 -4a4 4 0 1 0 0 8a4 4 0 1 0 0-8M-4 -2H14M-4 3H8",
  triangle: "M0 -7L8 7H-8Z",
  seal: `${seal(10, 15, 11.5, 0)}M0 -5a5 5 0 1 0 0 10a5 5 0 1 0 0-10`,
  text: "M-10 -13H4M-10 -6H10M-10 -1H10M-10 4H10M-10 9H10M-10 14H2",
  columns: "M-11 -12H11M-11 -5H-2M-11 0H-2M-11 5H-2M-11 10H-2M2.5 -5H11M2.5 0H11M2.5 5H11M2.5 10H7",
  tassel: "M0 -18a2 2 0 1 0 0 4a2 2 0 1 0 0-4M-4 6H4M-4 11H4M-4 16H1",
  stamp: "M10 -10H17V-2H10ZM-17 -3H-3M-17 3H-3M-17 9H-8M0 -11V11M5 5H17M5 10H13",
  headphones: "M-11 6V0a11 11 0 0 1 22 0V6M-11 2H-7V11H-11ZM7 2H11V11H7Z",
} satisfies Record<string, string>;

export interface PageDrawing {
  /** Width by height */
  readonly ratio: number;
  readonly motif: keyof typeof motifs;
  /** Of the corners */
  readonly round?: number;
  /** The longer side in the box of 64 × 64 */
  readonly size?: number;
}

/** A format in its own proportions */
export function PageDoodle({ ratio, motif, round = 2, size = 52 }: PageDrawing) {
  const [width, height] = ratio > 1 ? [size, size / ratio] : [size * ratio, size];
  const [x, y] = [edge, 58 - height];
  const scale = Math.min(1, size / 52);
  const place = `translate(${x + width / 2} ${y + height / 2}) scale(${scale})`;
  return (
    <svg className="vd-doodle" width={56} height={56} viewBox="0 0 64 64" aria-hidden="true">
      <rect x={x} y={y} width={width} height={height} rx={round} />
      <path d={motifs[motif]} transform={place} />
    </svg>
  );
}

/** A star of many short points about the middle */
function seal(points: number, outer: number, inner: number, middle = 32): string {
  const corners = Array.from({ length: 2 * points }, (_, corner) => {
    const angle = (corner / points) * Math.PI;
    const radius = corner % 2 ? inner : outer;
    return `${(middle + radius * Math.sin(angle)).toFixed(1)} ${(middle - radius * Math.cos(angle)).toFixed(1)}`;
  });
  return `M${corners.join("L")}Z`;
}
