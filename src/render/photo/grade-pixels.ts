/*
 * Applies a grading plan row by row through the kernel. `passRows` supplies the rows and working
 * memory; `gradeSteps` turns the plan once into a list of closures that hold addresses in that
 * memory, and each row then runs through the list between `openRow` and `closeRow`. The order in
 * which steps are added is the order of the grading, so moving one changes the picture. Positions
 * for grain and vignette include `frame.top`, so that bands join without a seam.
 */
import type { PixelPicture } from "../../design/records/index.ts";
import { aroundLight, type ColourMatrix, matrixAfter, perChannel, sepiaMatrix } from "./colour-matrix.ts";
import type { Frame, GradePlan } from "./grade-plan.ts";
import { kernel, passRows } from "./pixel-kernel.ts";
import { toneOffset } from "./plain-grade.ts";

type Step = (row: { readonly y: number; readonly blurred: readonly number[] }) => void;

/** Steps of the table of tones, as in the kernel, and one more to reach the end */
const toneSteps = 512;
/**
 * `gradeSteps` stores four at most: before the lift, tone, hue and vignette steps. Further steps
 * between mixes raise that number, and a ninth matrix would be written past its block.
 */
const mostMatrices = 8;

/**
 * The develop steps of a plan over a whole picture or a band of it. Steps that only mix and shift channels are
 * joined into one matrix up to the next that does more. With a mask, a weight a pixel, the result is mixed in by it.
 */
export function gradePixels(
  picture: PixelPicture,
  plan: GradePlan,
  frame: Frame = { top: 0, height: picture.height },
  mask?: Float32Array,
): void {
  const { width } = picture;
  const { detail, wheels } = plan;
  // Details with no amount are dropped here, which also saves their blur. `reaches` keeps this
  // order, and `blurred[i]` in `gradeSteps` relies on it.
  const names = (["denoise", "texture", "clarity", "sharpen"] as const).filter((name) => detail[name].amount);
  const reaches = names.map((name) => Math.max(1, Math.round(detail[name].radius)));
  const toned = wheels.shadows || wheels.mids || wheels.highlights;
  /** Bytes of one float a pixel */
  const size = Math.ceil(width / 4) * 16;
  // Sizes in bytes, zero for what the plan does not use. A matrix is 12 floats, a curve 256 and a
  // tone four. The pass hands back the same names holding addresses.
  const blocks = {
    planes: 3 * size,
    matrices: mostMatrices * 48,
    curves: plan.curves ? 3 * 1024 : 0,
    tones: toned ? (toneSteps + 2) * 16 : 0,
    bands: plan.bands.length * 16,
    noise: plan.grain ? size : 0,
    cells: plan.grain ? size : 0,
    weights: mask ? size : 0,
  };

  passRows(picture, picture.data, { reaches, wanted: frame.wanted }, blocks, ({ view, blocks: at }) => {
    const floats = (start: number, length: number) => new Float32Array(view.buffer, start, length);
    const steps = gradeSteps(at, floats);
    const noise = plan.grain ? noiseRows(new Int32Array(view.buffer, at.cells, width), at) : () => 0;
    return (row) => {
      kernel.openRow(row.source, at.planes, size);
      for (const step of steps) step(row);
      kernel.closeRow(at.planes, size, noise(frame.top + row.y), row.source, row.target);
      if (!mask) return;
      // The mask has one weight for each pixel of the band, so its rows count from the band's top,
      // without `frame.top`. Mixing comes after `closeRow`, because it needs the finished row
      // beside the original.
      floats(at.weights, width).set(mask.subarray(row.y * width, (row.y + 1) * width));
      kernel.mixRow(row.source, row.target, at.weights, width);
    };
  });

  function gradeSteps(
    at: typeof blocks,
    floats: (start: number, length: number) => Float32Array,
  ): readonly Step[] {
    const steps: Step[] = [];
    let joined: ColourMatrix | null = null;
    let matrices = at.matrices;
    const mix = (matrix: ColourMatrix) => {
      // The newer matrix goes after those already joined. The order matters, as a shift followed
      // by a scale is not the same as the reverse.
      joined = joined ? matrixAfter(matrix, joined) : matrix;
    };
    const settle = () => {
      if (!joined) return;
      // Kept in a constant of its own, since the closure runs later, when `matrices` has moved on
      // to the next free place.
      const address = matrices;
      matrices += 48;
      floats(address, 12).set(joined);
      joined = null;
      steps.push(() => kernel.matrixRow(at.planes, size, address));
    };
    const step = (work: Step) => {
      // Mixes that are still waiting belong before this step and have to be stored first.
      settle();
      steps.push(work);
    };

    for (const [i, name] of names.entries()) {
      const { amount } = detail[name];
      const act = name === "denoise" ? kernel.denoiseRow : kernel.detailRow;
      step(({ blurred }) => act(at.planes, size, blurred[i], amount));
    }
    if (plan.gain !== 1) mix(perChannel(plan.gain));
    // Spreads the range from `black` over 0..255: with black 20 and span 200, 20 becomes 0 and 220
    // becomes 255.
    if (plan.span) mix(perChannel(255 / plan.span, (-plan.black * 255) / plan.span));
    if (plan.shadows || plan.highlights) {
      const [dark, light] = [plan.shadows * 0.45 * 255, plan.highlights * 0.45 * 255];
      step(() => kernel.liftRow(at.planes, size, dark, light));
    }
    // Turns around the middle: 127.5 stays put whatever the contrast.
    if (plan.contrast !== 1) mix(perChannel(plan.contrast, 127.5 - 127.5 * plan.contrast));
    if (plan.warmth || plan.tint) mix(perChannel(1, [plan.warmth, -plan.tint, -plan.warmth]));
    if (plan.dehaze > 0) {
      // At dehaze 0.5 the stretch is 1.11 and the shift -25.6, so a tone of 23 drops to 0. The
      // colours are then strengthened by 1.15 to go with it.
      const stretch = 1 / (1 - plan.dehaze * 0.2);
      mix(perChannel(stretch, -plan.dehaze * 46 * stretch));
      mix(aroundLight(1 + plan.dehaze * 0.3));
    } else if (plan.dehaze < 0) mix(towards([215, 218, 224], -plan.dehaze * 0.45));

    if (wheels.global) mix(perChannel(1, wheels.global));
    if (toned) {
      const table = floats(at.tones, (toneSteps + 2) * 4);
      // Entries 512 and 513 both hold the offset for full light, so a lookup at the very end still
      // finds a following entry.
      for (let i = 0; i <= toneSteps + 1; i++) table.set(toneOffset(plan, Math.min(1, i / toneSteps)), i * 4);
      step(() => kernel.toneRow(at.planes, size, at.tones, plan.balance));
    }
    // Vibrance takes saturation along in its own step; only without it can saturation be joined
    // into a matrix. Adding both would saturate twice.
    if (plan.vibrance) step(() => kernel.vibranceRow(at.planes, size, plan.saturation, plan.vibrance));
    else if (plan.saturation !== 1) mix(aroundLight(plan.saturation));
    if (plan.hue || plan.bands.length) {
      for (const [i, { centre, h, s, l }] of plan.bands.entries())
        floats(at.bands + i * 16, 4).set([centre, h * 0.6, s / 100, (l / 100) * 0.35]);
      step(() => kernel.hueRow(at.planes, size, plan.hue, at.bands, plan.bands.length));
    }
    if (plan.curves) {
      for (const [i, table] of plan.curves.entries()) floats(at.curves + i * 1024, 256).set(table);
      step(() => kernel.curveRow(at.planes, size, at.curves));
    }

    if (plan.wash) mix(towards(plan.wash, plan.wash[3]));
    if (plan.grayscale) mix(aroundLight(1 - plan.grayscale));
    if (plan.sepia) mix(sepiaMatrix(plan.sepia));
    // Lifts black and lowers white: a fade of 0.1 turns 0 into 14 and 255 into 243.5.
    if (plan.fade) mix(perChannel(1 - plan.fade, 255 * plan.fade * 0.55));
    if (plan.vignette) {
      // The middle of the whole photo, not of the band. `corner` is the distance from there to a
      // corner, and 1 stands in for an empty picture.
      const [x, y] = [width / 2, frame.height / 2];
      const corner = Math.hypot(x, y) || 1;
      step((row) => kernel.vignetteRow(at.planes, size, plan.vignette, x, frame.top + row.y - y, corner));
    }
    // Without this, mixes added after the last step would never reach the picture.
    settle();
    return steps;
  }

  /** Gives the address of a row's noise; rows of the same cells share it. */
  function noiseRows(cells: Int32Array, at: typeof blocks): (y: number) => number {
    for (let x = 0; x < width; x++) cells[x] = Math.floor(x / plan.grainCell);
    // Equals no row number, not even itself, so the first row always fills the noise.
    let filled = Number.NaN;
    return (y) => {
      const row = Math.floor(y / plan.grainCell);
      if (row !== filled) kernel.fillGrain(at.noise, at.cells, width, (filled = row), plan.grain);
      return at.noise;
    };
  }
}

/**
 * Mixes every channel with a fixed colour: strength 0.05 towards 250 keeps 95% of the value and
 * adds 12.5.
 */
const towards = ([r, g, b]: readonly number[], strength: number): ColourMatrix =>
  perChannel(1 - strength, [r! * strength, g! * strength, b! * strength]);
