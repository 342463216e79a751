import type { Title3DSpec } from "../../model/records/contents.ts";
import type { Rasterizer } from "../pictures.ts";
import { loadOutlines, outlinesOf } from "./title-outlines.ts";
import { stagePixels, TitleStage } from "./title-stage.ts";

let stage: TitleStage | null = null;

function openStage(): TitleStage {
  if (stage?.lost) {
    stage.dispose();
    stage = null;
  }
  return (stage ??= new TitleStage());
}

/** Titles of bodies with depth. They sway a little, so that each frame is another one. */
export const title3DRasterizer: Rasterizer<Title3DSpec> = {
  moment: ({ frame }) => frame,

  /** The first light takes a second without a graphics card, and so does the first title of a finish. */
  async prepare(content) {
    await loadOutlines(content);
    openStage().draw(content, outlinesOf(content) ?? [], 0, 16, 16);
  },

  draw({ content, frame, fps, scale, frameWidth, frameHeight, canvas }) {
    const outlines = outlinesOf(content);
    if (!outlines) return null;
    const [width, height] = [stagePixels(frameWidth, scale), stagePixels(frameHeight, scale)];
    const target = canvas(width, height, true);
    const open = openStage();
    const size = open.draw(content, outlines, frame / fps, width, height);
    const result = { canvas: target, w: frameWidth, h: frameHeight };
    if (!size) return result;
    target.getContext("2d")!.drawImage(open.canvas, 0, 0);
    return { ...result, held: { x: 0, y: 0, w: size.w * frameHeight, h: size.h * frameHeight } };
  },

  rest() {
    stage?.dispose();
    stage = null;
  },
};
