import { WebGLRenderTarget } from "three";
import { untilDrawn } from "../../../base/graphics-card.ts";
import type { FilmPicture } from "../../../media/film/write-film.ts";
import { atOnce, oneByOne, type Steps } from "../picture/steps.ts";
import type { Stage } from "../stage.ts";

interface PictureRow {
  readonly width: number;
  readonly height: number;
  /** Pictures */
  readonly count: number;
  /** Has the stage keep the view of a picture, and gives its time in seconds. */
  keep(index: number): Steps<number>;
}

/**
 * Pictures that a processor draws one after another, as pixels. It lists the triangles of a picture on one core and
 * paints them on all of them: so the next picture is begun before the pixels of the last one are waited for.
 */
export function createPictureRow(stage: Stage, { width, height, count, keep }: PictureRow) {
  const { renderer } = stage;
  const sheets = [0, 1].map(() => new WebGLRenderTarget(width, height, { depthBuffer: false }));
  const data = new Uint8Array(4 * width * height);
  const sheetOf = (index: number) => sheets[index % 2]!;
  const drawn = () => untilDrawn(renderer.getContext() as WebGL2RenderingContext);
  let begun = -1;
  return {
    /**
     * They have to be asked for in order. The pixels hold until the next one is asked for. `aside`: each step waits for
     * the one before, which takes longer but lets the page's frames pass.
     */
    async picture(index: number, aside = false): Promise<FilmPicture> {
      if (begun < index) {
        const run = <Result>(steps: Steps<Result>) => (aside ? oneByOne(steps, drawn) : atOnce(steps));
        const time = await run(keep(index));
        await run(stage.drawMovingInSteps(time, sheetOf(index), true));
        begun = index;
      } else if (aside) await drawn();
      const next = !aside && index + 1 < count ? index + 1 : null;
      const time = next === null ? 0 : atOnce(keep(next));
      renderer.readRenderTargetPixels(sheetOf(index), 0, 0, width, height, data);
      if (next !== null) {
        stage.drawMoving(time, sheetOf(next), true);
        begun = next;
      }
      return { data, width, height };
    },
    dispose() {
      for (const sheet of sheets) sheet.dispose();
    },
  };
}
