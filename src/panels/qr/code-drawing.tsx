/*
 * Draws small pictures of code styles as SVG: a whole sample code, and path strings for single
 * marks of dots, eye frames and eye balls. The shapes come as contours from the design's own
 * geometry, and one helper turns all of them into path data.
 */
import { dotContours, eyeContours, qrGeometry } from "../../design/qr/contours.ts";
import { qrMatrix } from "../../design/qr/matrix.ts";
import type { BallStyle, DotStyle, FrameStyle, QrSpec } from "../../design/qr/spec.ts";
import type { Contour } from "../../design/records/index.ts";

/**
 * Each node is reached by a cubic curve from the one before it. A missing handle falls back to its
 * node, so a side without handles is straight. A contour needs at least one node.
 */
const pathOf = (contours: readonly Contour[]): string =>
  contours
    .map(({ nodes }) => {
      const steps = nodes.map((node, place) => {
        // For the first node this is index -1, the last node, where the path also starts; that
        // closes the outline.
        const before = nodes.at(place - 1)!;
        const [a, b] = [before.out ?? before, node.in ?? node];
        return `C${a.x} ${a.y} ${b.x} ${b.y} ${node.x} ${node.y}`;
      });
      const start = nodes.at(-1)!;
      return `M${start.x} ${start.y}${steps.join("")}Z`;
    })
    .join("");

/** As little as a code can hold */
const sample = qrMatrix("SALT", "L");

type Style = Pick<
  QrSpec,
  "dots" | "eyeFrame" | "eyeBall" | "colour" | "eyeColour" | "background" | "gradient"
>;

/** A small code in that style */
export function StyleSample({ style }: { readonly style: Style }) {
  const { dots, eyes } = qrGeometry({ ...style, margin: 2 }, sample);
  const id = `code-${style.dots}`;
  return (
    <svg viewBox="0 0 100 100" aria-hidden="true">
      {style.gradient && (
        <linearGradient id={id} x2="1" y2="1">
          {style.gradient.stops.map(({ offset, color }) => (
            <stop key={offset} offset={offset} stopColor={color} />
          ))}
        </linearGradient>
      )}
      <rect width="100" height="100" fill={style.background} />
      <path d={pathOf(dots)} fill={style.gradient ? `url(#${id})` : style.colour} />
      <path d={pathOf(eyes)} fill={style.eyeColour} fillRule="evenodd" />
    </svg>
  );
}

/**
 * A 4 × 4 piece of a code with joined and lone squares. Places beyond its edge read as empty, so
 * neighbours can be asked for there.
 */
const squares = ["1101", "1011", "0110", "1101"];

/**
 * Squares stand 7 units apart, so the four of a row begin at 0, 7, 14 and 21.
 */
export const dotsMark = (style: DotStyle): string =>
  pathOf(
    dotContours(
      style,
      4,
      7,
      (place) => 7 * place,
      (row, column) => squares[row]?.[column] === "1",
    ),
  );

/**
 * The ball has to be given but isn't used; only the frame's contours are drawn.
 */
export const frameMark = (style: FrameStyle): string =>
  pathOf(eyeContours({ eyeFrame: style, eyeBall: "square" }, { x: 0, y: 0 }, 4).frame);

export const ballMark = (style: BallStyle): string =>
  pathOf([eyeContours({ eyeFrame: "square", eyeBall: style }, { x: 0, y: 0 }, 4).ball]);
