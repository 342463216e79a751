import type { Art } from "../art.ts";
import { Watercolour, type Wetness } from "../pens/watercolour.ts";

/** One wet shape: its colour, its outline as path data, and how much pigment it carries from one point to another */
export interface WetShape extends Wetness {
  readonly colour: string;
  readonly outline: string;
  /** Greys along the way: white carries most */
  readonly flow?: readonly string[];
  readonly from?: readonly [x: number, y: number];
  readonly to?: readonly [x: number, y: number];
}

/** Loose colour without a drawing: moons, splashes, brush strokes */
export const washed = (
  words: string,
  shapes: readonly WetShape[],
  [width, height]: readonly [number, number] = [400, 400],
): Art => ({
  width,
  height,
  words: words.split(", "),
  paint(scale) {
    const paint = new Watercolour(width * scale, height * scale, scale);
    shapes.forEach(({ colour, outline, flow = ["#dddddd", "#333333", "#999999"], ...shape }, place) => {
      const [fromX, fromY] = shape.from ?? [0, 0];
      const [toX, toY] = shape.to ?? [width * 0.8, height];
      paint.wash(
        colour,
        (context) => {
          const light = context.createLinearGradient(fromX, fromY, toX, toY);
          for (const [stop, grey] of flow.entries()) light.addColorStop(stop / (flow.length - 1), grey);
          context.fillStyle = light;
          context.save();
          context.scale(scale, scale);
          context.fill(new Path2D(outline));
          context.restore();
        },
        { seed: place * 3 + 1, rough: 7, edge: 0.7, bloom: 1, load: 1.1, grain: 0.5, ...shape },
      );
    });
    return paint.canvas();
  },
});

export const round = (x: number, y: number, radius: number): string =>
  `M${x - radius} ${y}a${radius} ${radius} 0 0 1 ${2 * radius} 0a${radius} ${radius} 0 0 1 ${-2 * radius} 0Z`;
