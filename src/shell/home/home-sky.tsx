import type { CSSProperties } from "react";

/** Spread evenly by two steps that never meet again; sizes are widths in pixels. */
const stars = Array.from({ length: 34 }, (_, i) => ({
  "--x": `${(i * 75.49) % 100}%`,
  "--y": `${(i * 56.98) % 100}%`,
  "--r": i % 5 === 0 ? 3 : i % 3 === 0 ? 2 : 1.2,
  animationDelay: `${(i % 7) * 0.7}s`,
}));

export const HomeSky = () => (
  <div className="vd-sky" aria-hidden="true">
    {stars.map((star) => (
      <i key={star["--x"]} style={star as CSSProperties} />
    ))}
  </div>
);
