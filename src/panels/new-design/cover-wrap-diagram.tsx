import type { PrintSpec } from "../../design/records/index.ts";
import { coverWrapLayout } from "../../design/sizes/print-geometry.ts";
import "./cover-wrap-diagram.css";

const drawnWidth = 300;

/** Back, spine and front of a cover on their sheet. */
export function CoverWrapDiagram({ spec }: { readonly spec: PrintSpec }) {
  const { width, height, back, spine, front, trim, barcode } = coverWrapLayout(spec);
  const k = drawnWidth / width;
  const panel = ({ x, w }: { readonly x: number; readonly w: number }) => ({
    x: x * k,
    y: trim.y * k,
    width: Math.max(1, w * k),
    height: trim.h * k,
  });
  const label = { y: (height * k) / 2, textAnchor: "middle", dominantBaseline: "central" } as const;
  return (
    <svg
      className="vm3-cover-wrap"
      viewBox={`0 0 ${drawnWidth} ${height * k}`}
      role="img"
      aria-label="Cover wrap layout"
    >
      <rect className="sheet" width={drawnWidth} height={height * k} />
      <rect className="back" {...panel(back)} />
      <rect className="front" {...panel(front)} />
      <rect className="spine" {...panel(spine)} />
      <rect
        className="barcode"
        x={barcode.x * k}
        y={barcode.y * k}
        width={barcode.w * k}
        height={barcode.h * k}
      />
      <text x={(back.x + back.w / 2) * k} {...label}>
        Back
      </text>
      <text x={(front.x + front.w / 2) * k} {...label}>
        Front
      </text>
    </svg>
  );
}
