/*
 * Draws the sky behind the home screen, with 34 stars worked out once.
 */
import { NightSky } from "../../kit/index.ts";

const stars = Array.from({ length: 34 }, (_, i) => ({
  size: i % 5 === 0 ? 3 : i % 3 === 0 ? 2 : 1.2,
  delay: (i % 7) * 0.7,
}));

export const HomeSky = () => <NightSky stars={stars} />;
