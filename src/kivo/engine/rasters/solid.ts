import { clamp, hypotenuse, radians } from "../../../base/maths.ts";
import type { SolidContent } from "../../model/records/contents.ts";
import type { Rasterizer } from "../pictures.ts";

/** A colour over the whole frame, or two: along an angle (0 points right, 90 down), or from the middle outwards */
export const solidRasterizer: Rasterizer<SolidContent> = {
  moment: () => "still",
  draw({ content, frameWidth, frameHeight, scale, canvas }) {
    const width = clamp(Math.ceil(frameWidth * scale), 2, 8192);
    const height = clamp(Math.ceil(frameHeight * scale), 2, 8192);
    const target = canvas(width, height);
    const context = target.getContext("2d") as OffscreenCanvasRenderingContext2D;
    context.fillStyle = fillOf(context, content, width, height);
    context.fillRect(0, 0, width, height);
    return { canvas: target, w: frameWidth, h: frameHeight };
  },
};

function fillOf(
  context: OffscreenCanvasRenderingContext2D,
  { color, color2, gradient, angle }: SolidContent,
  width: number,
  height: number,
): string | CanvasGradient {
  if (gradient !== "linear" && gradient !== "radial") return color;
  const [x, y] = [width / 2, height / 2];
  const [across, down] = [Math.cos(radians(angle)), Math.sin(radians(angle))];
  // Both colours are reached in the corners, whatever the angle.
  const reach = Math.abs(across * x) + Math.abs(down * y);
  const fill =
    gradient === "linear"
      ? context.createLinearGradient(
          x - across * reach,
          y - down * reach,
          x + across * reach,
          y + down * reach,
        )
      : context.createRadialGradient(x, y, 0, x, y, hypotenuse(x, y));
  fill.addColorStop(0, color);
  fill.addColorStop(1, color2);
  return fill;
}
