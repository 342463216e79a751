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
  const width = Math.round(text.length * 6.4 + 12);
  return (
    <g
      className={`vm3-label ${className}`}
      transform={`translate(${Math.round(x - width / 2)} ${Math.round(y - 9)})`}
    >
      <rect width={width} height={18} rx={2} />
      <text x={width / 2} y={13}>
        {text}
      </text>
    </g>
  );
}
