import { drawsOnGraphicsCard } from "../../../base/graphics-card.ts";
import type { MovingHand } from "../../../base/moving-hand.ts";
import { answerRequests } from "../../../base/worker-pool.ts";
import { writeThrough } from "../../../media/film/export-file.ts";
import { timeBase, writeFilm } from "../../../media/film/write-film.ts";
import type { QualityName } from "../../model/quality.ts";
import type { SceneDocument } from "../../model/records/index.ts";
import type { OrbitState } from "../orbit.ts";
import { atOnce, type Steps } from "../picture/steps.ts";
import type { Stage } from "../stage.ts";
import { createPictureRow } from "./picture-row.ts";
import { aim, createWorkerStage, setUp } from "./studio.ts";

export interface SceneFilm {
  readonly scene: SceneDocument;
  /** The id of a camera, which may move in the scene, or a view that stays */
  readonly eye: string | OrbitState;
  /** The view's: films are one tier finer. */
  readonly tier: QualityName;
  /** Even numbers of pixels */
  readonly width: number;
  readonly height: number;
  readonly fps: number;
  readonly mbps: number;
  /** Pictures */
  readonly count: number;
}

export interface SceneFilmTask extends SceneFilm {
  /** To the file */
  readonly writes: MessagePort;
  /** Gets the progress */
  readonly reports: MessagePort;
  readonly hand: MovingHand;
}

export interface FilmProgress {
  readonly frame: number;
  readonly total: number;
  /** Pictures a second; 0 while that isn't known */
  readonly fps: number;
}

/** Milliseconds between two reports */
const reportPause = 200;
/** Each adds two frames to the mean: for a picture among many, and for one that stays */
const refinements = { moving: 4, still: 12 };

answerRequests<SceneFilmTask, null>(async (task) => {
  const { scene, eye, width, height, fps, count } = task;
  const canvas = new OffscreenCanvas(width, height);
  const stage = createWorkerStage(canvas, task.tier, true);
  const hasCard = drawsOnGraphicsCard(stage.renderer.getContext());
  const { timescale, frameDuration } = timeBase(fps);

  /** Nothing is animated: one refined picture does for all, with fire and water moving over it. */
  const isStill = !scene.animation.tracks.length && !scene.paths.length;

  function* keep(index: number): Steps<number> {
    const seconds = (index * frameDuration) / timescale;
    const shown = stage.evaluate(scene, seconds);
    stage.show(shown);
    look(stage, shown, eye, width / height);
    yield* stage.keepViewInSteps();
    const more = isStill ? (index ? 0 : refinements.still) : hasCard ? refinements.moving : 0;
    for (let done = 0; done < more; done++) {
      yield;
      yield* stage.refineInSteps();
    }
    return seconds;
  }

  /** Finds out how bright quick pictures have to be, from small ones: large ones take a minute on a busy computer. */
  async function balance(): Promise<void> {
    stage.resize(Math.ceil(width / 4), Math.ceil(height / 4));
    look(stage, stage.evaluate(scene, 0), eye, width / height);
    await stage.balance(0);
    stage.resize(width, height);
  }

  const row = hasCard ? null : createPictureRow(stage, { width, height, count, hand: task.hand, keep });
  const began = performance.now();
  let reported = began;
  try {
    await setUp(stage, scene, { ...task, time: 0 });
    if (!isStill && !hasCard) await balance();
    await writeFilm(
      {
        ...task,
        codec: "h264",
        async picture(index) {
          const now = performance.now();
          if (now - reported > reportPause) {
            reported = now;
            const speed = index / ((now - began) / 1000);
            task.reports.postMessage({ frame: index, total: count, fps: speed } satisfies FilmProgress);
          }
          // Without a graphics card, taking the pixels is quicker than handing on the canvas.
          if (row) return row.picture(index);
          stage.drawMoving(atOnce(keep(index)));
          return canvas;
        },
      },
      writeThrough(task.writes),
    );
  } finally {
    await row?.dispose();
    stage.dispose();
  }
  return null;
});

function look(stage: Stage, shown: SceneDocument, eye: string | OrbitState, aspect: number): void {
  const camera = shown.cameras.find(({ id }) => id === eye);
  if (typeof eye !== "string") aim(stage, { orbit: eye }, aspect);
  else if (camera) aim(stage, { camera }, aspect);
}
