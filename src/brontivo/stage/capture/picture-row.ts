import { WebGLRenderTarget } from "three";
import type { FilmPicture } from "../../../media/film/write-film.ts";
import type { Stage } from "../stage.ts";

interface PictureRow {
  readonly width: number;
  readonly height: number;
  /** Pictures */
  readonly count: number;
  /** Has the stage keep the view of a picture, and gives its time in seconds. */
  keep(index: number): number;
}

/**
 * Pictures that a processor draws one after another, as pixels. It lists the triangles of a picture on one core and
 * paints them on all of them: so the next picture is begun before the pixels of the last one are waited for.
 */
export function createPictureRow(stage: Stage, { width, height, count, keep }: PictureRow) {
  const { renderer } = stage;
  const sheets = [0, 1].map(() => new WebGLRenderTarget(width, height, { depthBuffer: false }));
  const data = new Uint8Array(4 * width * height);
  let time = 0;
  const sheetOf = (index: number) => sheets[index % 2]!;
  return {
    /** They have to be asked for in order. The pixels hold until the next one is asked for. */
    picture(index: number): FilmPicture {
      if (index === 0) {
        time = keep(0);
        stage.drawMoving(time, sheetOf(0), true);
      }
      const goesOn = index + 1 < count;
      if (goesOn) time = keep(index + 1);
      renderer.readRenderTargetPixels(sheetOf(index), 0, 0, width, height, data);
      if (goesOn) stage.drawMoving(time, sheetOf(index + 1), true);
      return { data, width, height };
    },
    dispose() {
      for (const sheet of sheets) sheet.dispose();
    },
  };
}
