/** A place on a wheel: 1 is the rim, x goes right and y down. */
export type Puck = readonly [x: number, y: number];

/** Red, green and blue of a colour difference without light, by Rec. 709: blue lies right, red at the top */
const difference = ([x, y]: Puck): readonly [number, number, number] => {
  const [blueness, redness] = [x / 2, -y / 2];
  return [1.5748 * redness, -0.1873 * blueness - 0.4681 * redness, 1.8556 * blueness];
};

/** What a wheel adds with its puck there; beyond the rim it stays on it. */
export function colourAt([x, y]: Puck, scale: number): readonly [number, number, number] {
  const far = Math.max(1, Math.hypot(x, y));
  const [red, green, blue] = difference([x / far, y / far]);
  const strength = scale / 2;
  // Without a zero that has a sign
  return [red * strength + 0, green * strength + 0, blue * strength + 0];
}

export const puckOf = (red: number, blue: number, scale: number): Puck => [
  (blue * 4) / scale / 1.8556,
  (-red * 4) / scale / 1.5748,
];

const stops = 24;

/** The colours around a wheel, clockwise from the top */
export const ringColours = Array.from({ length: stops + 1 }, (_, stop) => {
  const angle = (stop / stops) * 2 * Math.PI;
  const colour = difference([Math.sin(angle), -Math.cos(angle)]);
  return `rgb(${colour.map((value) => Math.round(255 * (0.52 + 0.42 * value)))})`;
}).join();
