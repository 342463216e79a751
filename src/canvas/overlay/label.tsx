import { context2D, createCanvas } from "../../render/canvas.ts";

/** Screen pixels */
const height = 16;
const padding = 5;

/** Text in a filled box, centred on a point of the screen. */
export function Label({
  x,
  y,
  text,
  className = "",
}: {
  readonly x: number;
  readonly y: number;
  readonly text: string;
  readonly className?: string;
}) {
  const width = widthOf(text) + 2 * padding;
  const left = Math.round(x - width / 2);
  const top = Math.round(y - height / 2);
  // Without a transform: when one changes, the browser puts the whole page together anew.
  return (
    <g className={`vm3-label ${className}`}>
      <rect x={left} y={top} width={width} height={height} rx={2} />
      <text x={left + width / 2} y={top + 12}>
        {text}
      </text>
    </g>
  );
}

const widths = new Map<string, number>();
let ruler: CanvasRenderingContext2D | null = null;

function widthOf(text: string): number {
  let width = widths.get(text);
  if (width !== undefined) return width;
  ruler ??= createRuler();
  width = Math.ceil(ruler.measureText(text).width);
  if (widths.size > 500) widths.clear();
  widths.set(text, width);
  return width;
}

function createRuler(): CanvasRenderingContext2D {
  const context = context2D(createCanvas(1, 1));
  const style = getComputedStyle(document.documentElement);
  const [weight, size, font] = ["--weight-strong", "--type-small", "--font"].map((token) =>
    style.getPropertyValue(token),
  );
  context.font = `${weight} ${size} ${font}`;
  return context;
}
