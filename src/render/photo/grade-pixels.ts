import type { PixelPicture } from "../../design/records/index.ts";
import type { Frame, GradePlan } from "./grade-plan.ts";
import { type KernelRow, kernel, passRows, setKernelVariables } from "./pixel-kernel.ts";
import { toneOffset } from "./plain-grade.ts";

const toneSteps = 512;

/**
 * The develop steps of a plan over a whole picture or a band of it, four pixels at a time. With a mask, a weight
 * a pixel, the result is mixed in by it.
 */
export function gradePixels(
  picture: PixelPicture,
  plan: GradePlan,
  frame: Frame = { top: 0, height: picture.height },
  mask?: Float32Array,
): void {
  const { width } = picture;
  const names = (["denoise", "texture", "clarity", "sharpen"] as const).filter(
    (name) => plan.detail[name].amount,
  );
  const reaches = names.map((name) => Math.max(1, Math.round(plan.detail[name].radius)));
  const toned = plan.wheels.shadows || plan.wheels.mids || plan.wheels.highlights;
  const rowFloats = (width + 4) * 4;
  const blocks = [
    plan.curves ? 3 * 256 * 4 : 0,
    toned ? (toneSteps + 2) * 16 : 0,
    plan.bands.length * 16,
    plan.grain ? rowFloats : 0,
    mask ? rowFloats : 0,
  ];
  let grainRow = Number.NaN;

  passRows(picture, picture.data, reaches, blocks, (row) => {
    if (row.y === 0) prepare(row);
    const y = frame.top + row.y;
    const [, , , grain, weights] = row.blocks as [number, number, number, number, number];
    const cellRow = Math.floor(y / plan.grainCell);
    if (plan.grain && cellRow !== grainRow)
      kernel.fillGrain(grain, width, (grainRow = cellRow), plan.grainCell, plan.grain);
    kernel.gradeRow(row.source, row.target, width, y);
    if (!mask) return;
    new Float32Array(row.view.buffer, weights, width).set(mask.subarray(row.y * width, (row.y + 1) * width));
    kernel.mixRow(row.source, row.target, weights, width);
  });

  function prepare({ view, blurred, blocks: addresses }: KernelRow): void {
    const [curves, tones, bands, grain] = addresses as [number, number, number, number];
    const floats = (at: number, length: number) => new Float32Array(view.buffer, at, length);
    for (const [k, table] of plan.curves?.entries() ?? []) floats(curves + k * 1024, 256).set(table);
    for (const [k, { centre, h, s, l }] of plan.bands.entries())
      floats(bands + k * 16, 4).set([centre, h * 0.6, s / 100, (l / 100) * 0.35]);
    if (toned)
      for (let step = 0; step <= toneSteps + 1; step++)
        floats(tones + step * 16, 3).set(toneOffset(plan, Math.min(1, step / toneSteps)));
    const copyOf = (name: (typeof names)[number]) => blurred[names.indexOf(name)] ?? 0;
    const { wheels, wash, detail } = plan;
    setKernelVariables({
      gain: plan.gain,
      contrast: plan.contrast,
      highlights: plan.highlights,
      shadows: plan.shadows,
      black: plan.black,
      span: plan.span,
      warmth: plan.warmth,
      tint: plan.tint,
      dehaze: plan.dehaze,
      globalRed: wheels.global?.[0] ?? 0,
      globalGreen: wheels.global?.[1] ?? 0,
      globalBlue: wheels.global?.[2] ?? 0,
      balance: plan.balance,
      saturation: plan.saturation,
      vibrance: plan.vibrance,
      hue: plan.hue,
      washRed: wash?.[0] ?? 0,
      washGreen: wash?.[1] ?? 0,
      washBlue: wash?.[2] ?? 0,
      wash: wash?.[3] ?? 0,
      grayscale: plan.grayscale,
      sepia: plan.sepia,
      fade: plan.fade,
      vignette: plan.vignette,
      centreX: width / 2,
      centreY: frame.height / 2,
      corner: Math.hypot(width / 2, frame.height / 2) || 1,
      denoise: detail.denoise.amount,
      texture: detail.texture.amount,
      clarity: detail.clarity.amount,
      sharpen: detail.sharpen.amount,
      denoised: copyOf("denoise"),
      textured: copyOf("texture"),
      cleared: copyOf("clarity"),
      sharpened: copyOf("sharpen"),
      tones: toned ? tones : 0,
      bands,
      bandCount: plan.bands.length,
      curves: plan.curves ? curves : 0,
      grain: plan.grain ? grain : 0,
    });
  }
}
