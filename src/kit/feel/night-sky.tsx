import type { CSSProperties } from "react";
import "./night-sky.css";

export interface Star {
  /** Percent of the sky */
  readonly x: number;
  readonly y: number;
  /** Pixels across */
  readonly size: number;
  /** Seconds */
  readonly delay: number;
}

/** Twinkles behind what has room around it. */
export const NightSky = ({ stars }: { readonly stars: readonly Star[] }) => (
  <div className="vm3-sky" aria-hidden="true">
    {stars.map(({ x, y, size, delay }) => (
      <i
        key={x}
        style={{ "--x": `${x}%`, "--y": `${y}%`, "--r": size, animationDelay: `${delay}s` } as CSSProperties}
      />
    ))}
  </div>
);
