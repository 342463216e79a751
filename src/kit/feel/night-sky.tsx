import type { CSSProperties } from "react";
import "./night-sky.css";

export interface Star {
  /** Pixels across */
  readonly size: number;
  /** Seconds */
  readonly delay: number;
}

/** Twinkles behind what has room around it. Two steps that never meet again spread the stars evenly. */
export const NightSky = ({ stars }: { readonly stars: readonly Star[] }) => (
  <div className="vm3-sky" aria-hidden="true">
    {stars.map(({ size, delay }, index) => {
      const [x, y] = [(index * 75.49) % 100, (index * 56.98) % 100];
      const place = { "--x": `${x}%`, "--y": `${y}%`, "--r": size } as CSSProperties;
      return <i key={x} style={{ ...place, animationDelay: `${delay}s` }} />;
    })}
  </div>
);
