/*
 * Measures how long blurs and a grade node take on the GPU. workOn builds a context, a clip and a
 * filled picture, timesOf runs the work on them and disposes of the context, and each figure pairs
 * the result with a limit. The blurs are held against a plain shader timed in the same turns, so
 * their limit moves with the speed of the machine.
 */
import type { Figure } from "../../../../tests/bench/figure.ts";
import { newClip } from "../../model/records/clip.ts";
import { createGrade, type GradeNode } from "../../model/records/grade.ts";
import { createProject } from "../../model/records/project.ts";
import { GlContext, type RenderTarget } from "../gpu/gl-context.ts";
import { KeptTextures } from "../gpu/kept-textures.ts";
import { shaderPrelude } from "../gpu/shaders.ts";
import { gradeStep } from "./grade/grade.ts";
import { LookWork } from "./look-work.ts";

function workOn(w: number, h: number, node: Partial<GradeNode> = {}) {
  // The canvas can be tiny, since the passes draw into targets of their own size.
  const context = new GlContext(new OffscreenCanvas(16, 16));
  const grade = createGrade();
  const clip = newClip("solid", "", 0, 100, {
    grade: { ...grade, nodes: grade.nodes.map((each) => ({ ...each, ...node })) },
  });
  const project = createProject("Speed", w, h, 30);
  // No frames, rasters or LUTs: only the passes are timed.
  const sources = { frame: () => null, raster: () => null, lut: () => null };
  const subject = {
    project,
    clip,
    frame: 0,
    sources,
    pixels: { w, h },
    pixelScale: 1,
    dot: 1,
    width: w,
    height: h,
  };
  const work = new LookWork(context, new KeptTextures(context), subject);
  // Taken from the context and not through `work.own`, so keepOnly(null) leaves it for the next
  // run.
  const picture = context.target(w, h);
  context.bind(picture);
  context.clear(0.3, 0.5, 0.7, 1);
  return { context, work, picture };
}

type Run = (work: LookWork, picture: RenderTarget) => void;

/**
 * Milliseconds for one run of each. They take turns, and the quickest of many counts: other work on the machine comes
 * and goes, and only adds.
 */
async function timesOf(
  { context, work, picture }: ReturnType<typeof workOn>,
  ...runs: readonly Run[]
): Promise<number[]> {
  // Infinity lets the first reading win, whatever it is.
  const best = runs.map(() => Number.POSITIVE_INFINITY);
  // Each reading covers three runs and is divided by three, which makes short runs less subject to
  // the clock's coarseness.
  const together = 3;
  for (let turn = 0; turn < 25; turn++)
    for (const [i, run] of runs.entries()) {
      const start = performance.now();
      for (let k = 0; k < together; k++) {
        run(work, picture);
        // Gives the targets back after each run, or they would pile up over 25 turns of three.
        work.keepOnly(null);
      }
      // Draw calls return before the GPU has carried them out, so the clock is read after this
      // wait.
      await context.finished();
      best[i] = Math.min(best[i], (performance.now() - start) / together);
    }
  // The context ends here: each call of timesOf needs a fresh workOn().
  context.dispose();
  return best;
}

/** A blur as it is defined, pixel by pixel */
const formula = {
  name: "formula",
  fragment: `${shaderPrelude}
uniform vec2 dir;
uniform float radius;
void main() {
  float sigma = max(radius / 2.6, 0.5);
  float stride = max(1.0, radius / 24.0);
  vec4 sum = texture(src, uv);
  float weight = 1.0;
  for (int i = 1; i <= 24; i++) {
    float x = float(i) * stride;
    if (x > 1.2 * radius) break;
    float w = exp(-x * x / (2.0 * sigma * sigma));
    sum += w * (texture(src, uv + dir * x / res) + texture(src, uv - dir * x / res));
    weight += 2.0 * w;
  }
  colour = sum / weight;
}`,
};

function blurFigure(radius: number): Figure {
  let byFormula = 0;
  return {
    name: `looks: blur of ${radius} pixels at 1080p, beside a fifth of its formula`,
    // A function, because the formula's time is known only after `measure`: 10 ms by formula allow
    // 2 ms.
    limit: () => byFormula / 5,
    async measure() {
      const [quick, slow] = await timesOf(
        workOn(1920, 1080),
        (work, picture) => work.blur(picture, radius),
        (work, picture) => {
          // Across first, then down over that result, as LookWork.blur does, but at full size
          // throughout.
          const across = work.pass(formula, picture, { dir: [1, 0], radius });
          work.pass(formula, across, { dir: [0, 1], radius });
        },
      );
      byFormula = slow;
      return quick;
    },
  };
}

const node = { temperature: 0.3, contrast: 1.1, saturation: 1.1 };

const figures: Figure[] = [
  blurFigure(10),
  blurFigure(28),
  {
    name: "looks: a grade node at 960 by 540",
    limit: 10,
    measure: async () => (await timesOf(workOn(960, 540, node), gradeStep.run))[0],
  },
];

export default figures;
