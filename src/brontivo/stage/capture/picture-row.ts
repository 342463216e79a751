import { WebGLRenderTarget } from "three";
import { untilDrawn } from "../../../base/graphics-card.ts";
import { isMoving, type MovingHand, untilHandRests } from "../../../base/moving-hand.ts";
import type { FilmPicture } from "../../../media/film/write-film.ts";
import { atOnce, oneByOne, type Steps } from "../picture/steps.ts";
import type { Stage } from "../stage.ts";

interface PictureRow {
  readonly width: number;
  readonly height: number;
  /** Pictures */
  readonly count: number;
  /** Goes first */
  readonly hand: MovingHand;
  /** Has the stage keep the view of a picture, and gives its time in seconds. */
  keep(index: number): Steps<number>;
}

/** Pixels of a picture whose passes hold up the page's frames so long that a hand feels it: more than 1080p has */
const large = 2.5e6;

/**
 * Pictures that a processor draws one after another, as pixels. It lists the triangles of a picture on one core and
 * paints them on all of them: so the next picture is begun before the pixels of the last one are waited for.
 */
export function createPictureRow(stage: Stage, { width, height, count, hand, keep }: PictureRow) {
  const { renderer } = stage;
  const sheets = [0, 1].map(() => new WebGLRenderTarget(width, height, { depthBuffer: false }));
  const data = new Uint8Array(4 * width * height);
  const sheetOf = (index: number) => sheets[index % 2]!;
  const drawn = () => untilDrawn(renderer.getContext() as WebGL2RenderingContext);
  const isLarge = width * height > large;
  let begun = -1;
  /** What is left of the picture begun last */
  let rest: void | Promise<void>;
  /** Milliseconds that it still waits for the hand; undefined before it has waited */
  let patience: number | undefined;
  const stepDone = async () => {
    await drawn();
    patience = await untilHandRests(hand, patience);
  };
  return {
    /**
     * They have to be asked for in order. The pixels hold until the next one is asked for. Beside a moving hand no
     * further picture is begun, and each step waits for the one before, which lets the page's frames pass. In large
     * pictures it always does, since the hand may begin to move at any time.
     */
    async picture(index: number): Promise<FilmPicture> {
      await rest;
      if (begun < index) patience = await untilHandRests(hand);
      const aside = isMoving(hand);
      const isPatient = aside || isLarge;
      const run = <Result>(steps: Steps<Result>) => (isPatient ? oneByOne(steps, stepDone) : atOnce(steps));
      if (begun < index) {
        const time = await run(keep(index));
        await run(stage.drawMovingInSteps(time, sheetOf(index), true));
        begun = index;
      }
      const isDrawn = isPatient ? drawn() : undefined;
      const next = !aside && index + 1 < count ? index + 1 : null;
      patience = undefined;
      const time = next === null ? 0 : await run(keep(next));
      await isDrawn;
      renderer.readRenderTargetPixels(sheetOf(index), 0, 0, width, height, data);
      if (next !== null) {
        rest = run(stage.drawMovingInSteps(time, sheetOf(next), true));
        // Whoever asks for that picture hears of it.
        rest?.catch(() => undefined);
        begun = next;
      }
      return { data, width, height };
    },
    async dispose() {
      await Promise.resolve(rest).catch(() => undefined);
      for (const sheet of sheets) sheet.dispose();
    },
  };
}
