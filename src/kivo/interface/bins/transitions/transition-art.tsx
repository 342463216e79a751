import { Icon } from "../../../../kit/index.ts";

const [from, to] = ["#7b6cff", "#ff9ec7"];
const disc = (size: number, at: string) =>
  `radial-gradient(circle at ${at}, ${to} ${size}%, ${from} ${size + 1}%)`;
const through = (middle: string) => `linear-gradient(90deg, ${from}, ${middle}, ${to})`;
const band = (angle: number) => `linear-gradient(${angle}deg, ${from} 30%, ${to} 30% 70%, ${from} 70%)`;

const sketches: Readonly<Record<string, string>> = {
  cross: `linear-gradient(90deg, ${from}, ${to})`,
  additive: through("#fff"),
  dipwhite: through("#fff"),
  dipblack: through("#000"),
  wipe: `linear-gradient(90deg, ${from} 50%, ${to} 50%)`,
  iris: disc(35, "50% 50%"),
  clock: `conic-gradient(${to} 120deg, ${from} 120deg)`,
  heart: disc(35, "50% 60%"),
  diamond: band(135),
  barndoor: band(90),
};

/** How two pictures meet in a transition */
export function TransitionArt({ id }: { readonly id: string }) {
  return (
    <span
      className="kv-transition-art"
      style={{ background: sketches[id] ?? `linear-gradient(135deg, ${from}, ${to})` }}
    >
      <Icon name="transition" size={16} />
    </span>
  );
}
