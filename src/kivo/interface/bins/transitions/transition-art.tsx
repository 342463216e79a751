/*
 * Paints each transition's tile with nothing but a CSS background. Small helpers build gradient
 * strings out of two colours, one for each of the two pictures, and a table keyed by transition id
 * combines them. TransitionArt sets the string found there as an inline style.
 */
import "./transition-art.css";

const [from, to] = ["#7b6cff", "#ff9ec7"];
const [white, black] = ["#fff", "#000"];

/**
 * Stops are joined by commas, so each argument is one whole stop, with its positions if it has
 * any.
 */
const blend = (angle: number, ...colours: string[]) => `linear-gradient(${angle}deg, ${colours.join()})`;
/**
 * The one percent between the two stops softens the rim of the disc.
 */
const disc = (size: number, at = "50% 50%") =>
  `radial-gradient(circle at ${at}, ${to} ${size}%, ${from} ${size + 1}%)`;
/**
 * Neighbouring colours share a position, which makes hard edges: by default the middle colour
 * fills 30% to 70%.
 */
const band = (angle: number, start = 30, end = 70) =>
  blend(angle, `${from} ${start}%`, `${to} ${start}% ${end}%`, `${from} ${end}%`);
const half = (angle: number) => blend(angle, `${from} 50%`, `${to} 50%`);
/** Hard stripes, each so many percent wide */
const stripes = (angle: number, wide: number) =>
  `repeating-linear-gradient(${angle}deg, ${from} 0 ${wide}%, ${to} ${wide}% ${2 * wide}%)`;
/**
 * Quarter turns in alternating colours make a two by two board, so checks(12) shows squares of 6
 * px. The part after the gradient is position and size, which is valid in the `background`
 * shorthand but not in `background-image`.
 */
const checks = (size: number) =>
  `repeating-conic-gradient(${from} 0 25%, ${to} 0 50%) 0 / ${size}px ${size}px`;

/**
 * Where an entry lists several gradients, the first lies on top and needs transparent parts to let
 * the next one through.
 */
const sketches: Readonly<Record<string, string>> = {
  cross: blend(90, from, to),
  additive: blend(90, from, white, to),
  dipwhite: blend(90, from, `${white} 40% 60%`, to),
  dipblack: blend(90, from, `${black} 40% 60%`, to),
  luma: blend(0, from, `${to} 60%`),
  ink: `radial-gradient(circle at 30% 60%, ${to} 18%, transparent 30%), radial-gradient(circle at 66% 35%, ${to} 24%, ${from} 40%)`,
  blurdissolve: `radial-gradient(${to}, ${from})`,
  wipe: half(90),
  push: blend(90, `${from} 48%`, `${white} 48% 52%`, `${to} 52%`),
  cover: blend(90, `${from} 40%`, `${black}`, `${to} 55%`),
  split: band(90, 35, 65),
  whip: stripes(0, 7),
  filmroll: stripes(0, 18),
  zoomin: `repeating-radial-gradient(${to} 0 8%, ${from} 16%)`,
  zoomout: `repeating-radial-gradient(${from} 0 14%, ${to} 22%)`,
  spin: `repeating-conic-gradient(${from}, ${to} 90deg)`,
  swirl: `repeating-conic-gradient(${from} 0 30deg, ${to} 60deg)`,
  flash: `radial-gradient(${white} 20%, transparent 70%), ${half(90)}`,
  burn: blend(100, `${from} 30%`, "#ffb35c 48%", "#ff6a3d 54%", `${to} 70%`),
  leak: `radial-gradient(circle at 85% 20%, #ffd98a, transparent 60%), ${blend(90, from, to)}`,
  glitch: `${blend(0, "transparent 30%", `${to} 30% 42%`, "transparent 42% 64%", `${white} 64% 68%`, "transparent 68%")}, ${half(90)}`,
  chromawarp: blend(90, from, "#f66", "#6f8", "#6af", to),
  pixelate: checks(12),
  iris: disc(35),
  clock: `conic-gradient(${to} 120deg, ${from} 120deg)`,
  heart: disc(35, "50% 60%"),
  diamond: band(135),
  barndoor: band(90),
  radial: `conic-gradient(${to} 200deg, ${from} 200deg)`,
  tiles: checks(24),
  cube: blend(90, black, `${from} 45%`, `${to} 45%`, black),
  doorway: blend(90, `${from} 25%`, `${black} 25%`, `${to} 50%`, `${black} 75%`, `${from} 75%`),
  flip: blend(90, `${black} 30%`, `${from} 30%`, `${to} 70%`, `${black} 70%`),
};

/** How two pictures meet in a transition, in two colours */
export function TransitionArt({ id }: { readonly id: string }) {
  // An id without a sketch gets a plain diagonal blend.
  return <i className="kv-transition-art" style={{ background: sketches[id] ?? blend(135, from, to) }} />;
}
