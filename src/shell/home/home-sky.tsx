import { NightSky } from "../../kit/index.ts";

/** Spread evenly by two steps that never meet again */
const stars = Array.from({ length: 34 }, (_, i) => ({
  x: (i * 75.49) % 100,
  y: (i * 56.98) % 100,
  size: i % 5 === 0 ? 3 : i % 3 === 0 ? 2 : 1.2,
  delay: (i % 7) * 0.7,
}));

export const HomeSky = () => <NightSky stars={stars} />;
