import { radians } from "../../../../base/maths.ts";
import type { ClipGrade, GradeNode, GradeWindowType } from "../../../model/records/grade.ts";
import type { RenderTarget, Textures, Uniforms } from "../../gpu/gl-context.ts";
import type { LookStep, LookWork } from "../look-work.ts";
import { buildCurveTable, buildHueCurveTable, curveSteps, hasHueCurves, hasRgbCurves } from "./curves.ts";
import {
  correctionProgram,
  detailProgram,
  finishProgram,
  gradeProgram,
  inputKinds,
  layerProgram,
  parallelProgram,
} from "./grade-shaders.ts";

/** What a node gives, and what the alpha in it means */
interface NodeResult {
  readonly picture: RenderTarget;
  readonly kind: (typeof inputKinds)[keyof typeof inputKinds];
}

/** Mixers leave further inputs out. */
const mostInputs = 4;

export const gradeStep: LookStep = {
  grades: true,
  needed: ({ grade }) => !!grade && !grade.bypass,
  state: ({ grade }, _frame, sources) =>
    (grade?.nodes ?? []).flatMap(({ lut }) => (lut?.path ? [sources.lut(lut.path)] : [])),
  run: (work, picture) =>
    work.subject.clip.grade ? runGrade(work, work.subject.clip.grade, picture) : picture,
};

/** The picture after all nodes that lead to the output; the same one when they change nothing */
function runGrade(work: LookWork, grade: ClipGrade, film: RenderTarget): RenderTarget {
  const nodes = new Map(grade.nodes.map((node) => [node.id, node]));
  const untouched: NodeResult = { picture: film, kind: inputKinds.film };
  /** A node that is still being worked out ends its loop with the film. */
  const results = new Map<string, NodeResult>();

  const resultOf = (id: string, final = false): NodeResult => {
    const known = results.get(id);
    const node = nodes.get(id);
    if (known || !node) return known ?? untouched;
    results.set(id, untouched);
    const inputs = node.inputs.map((input) => resultOf(input));
    const result = runNode(node, inputs, final);
    results.set(id, result);
    return result;
  };

  const runNode = (node: GradeNode, inputs: readonly NodeResult[], final: boolean): NodeResult => {
    const first = inputs[0] ?? untouched;
    if (!node.enabled) return first;
    if (node.kind === "parallel" || node.kind === "layer") {
      if (inputs.length < 2) return whole(first);
      const before = nodes.get(node.inputs[0])?.inputs[0];
      return mix(node.kind, inputs, before === undefined ? untouched : resultOf(before));
    }
    return changesNothing(node) ? whole(first) : correct(work, node, first, film, final);
  };

  const mix = (kind: "parallel" | "layer", inputs: readonly NodeResult[], base: NodeResult): NodeResult => {
    const mixed = Array.from({ length: mostInputs }, (_, i) => inputs[i] ?? inputs[0]);
    const [{ picture }, { picture: in1 }, { picture: in2 }, { picture: in3 }] = mixed;
    const uniforms = {
      kinds: mixed.map((input) => input.kind),
      count: Math.min(inputs.length, mostInputs),
      baseKind: base.kind,
    };
    const textures = { in1: in1.tex, in2: in2.tex, in3: in3.tex, base: base.picture.tex };
    const program = kind === "parallel" ? parallelProgram : layerProgram;
    return {
      picture: work.pass(program, picture, uniforms, textures, { float: true }),
      kind: inputKinds.keyed,
    };
  };

  const { picture, kind } = resultOf(grade.output, true);
  if (kind === inputKinds.film) return picture;
  return work.pass(finishProgram, picture, {}, { film: film.tex }, { float: film.float });
}

const whole = ({ picture, kind }: NodeResult): NodeResult => ({
  picture,
  kind: kind === inputKinds.film ? kind : inputKinds.whole,
});

const allZero = (...values: readonly (number | readonly number[])[]): boolean =>
  values.flat().every((value) => value === 0);

/** Whether what becomes of a colour depends on nothing but that colour, wherever it is */
export const changesColoursAlone = ({ nodes }: ClipGrade): boolean =>
  nodes.every(
    ({ window, blur, sharpen, midDetail }) =>
      window.type === "none" && allZero(Math.max(0, blur), sharpen, midDetail),
  );

/** The same for grades that do the same: each copy, and each clip of a film that was opened again, has nodes of its own. */
export function textOfGrade({ nodes, output, bypass }: ClipGrade): string {
  const places = new Map(nodes.map(({ id }, place) => [id, place]));
  const settings = nodes.map(({ id: _, label: _label, x: _x, y: _y, inputs, ...others }) => [
    others,
    inputs.map((input) => places.get(input)),
  ]);
  return JSON.stringify([settings, places.get(output), bypass]);
}

/** Such a node costs nothing. One that changes no colour but has a window counts: a mixer may go by its key. */
function changesNothing(node: GradeNode): boolean {
  const { contrast, saturation, vibrance, lut, csc, keyGain, qualifier, window } = node;
  return (
    allZero(node.lift, node.gamma, node.gain, node.offset, node.hue, node.temperature, node.tint) &&
    allZero(node.exposure, node.highlights, node.shadows, node.blur, node.sharpen, node.midDetail) &&
    contrast === 1 &&
    saturation === 1 &&
    vibrance === 0 &&
    !lut?.path &&
    !Number(csc?.from ?? 0) &&
    keyGain === 1 &&
    !qualifier.enabled &&
    window.type === "none" &&
    !hasRgbCurves(node) &&
    !hasHueCurves(node)
  );
}

/** A corrector; the `final` one gives the film's own kind of picture. */
function correct(
  work: LookWork,
  node: GradeNode,
  input: NodeResult,
  film: RenderTarget,
  final: boolean,
): NodeResult {
  const { blur, sharpen, midDetail } = node;
  const { pixels, dot } = work.subject;
  const kind = final ? inputKinds.film : inputKinds.keyed;
  const target = { float: final ? film.float : true };
  const own = { kind: input.kind, final };
  const key = { ...own, ...keyUniforms(work, node) };
  const colours = colourTextures(work, node, film);
  const textures = { film: film.tex, ...colours.textures };
  const uniforms = { ...colourUniforms(node), ...colours.uniforms };
  const { picture } = input;
  if (blur <= 0 && !sharpen && !midDetail)
    return { picture: work.pass(gradeProgram, picture, { ...key, ...uniforms }, textures, target), kind };

  // The whole picture is corrected and blurred before the key cuts it, so that blur doesn't end at a window's edge.
  const full = work.pass(correctionProgram, picture, { ...own, ...uniforms }, textures, { float: true });
  const corrected = work.blur(full, (blur * pixels.w) / 1000);
  const fine = sharpen ? work.blur(corrected, 1.6 * dot) : corrected;
  const coarse = midDetail ? work.blur(corrected, pixels.w / 90) : corrected;
  const details = { film: film.tex, corrected: corrected.tex, fine: fine.tex, coarse: coarse.tex };
  return {
    picture: work.pass(detailProgram, picture, { ...key, sharpen, midDetail }, details, target),
    kind,
  };
}

const windowTypes: readonly GradeWindowType[] = ["none", "circle", "rect", "linear", "gradient"];

function keyUniforms(
  { subject: { project } }: LookWork,
  { qualifier, window, keyGain }: GradeNode,
): Uniforms {
  return {
    keyGain,
    qualified: qualifier.enabled,
    show: qualifier.enabled && qualifier.show,
    hueRange: [qualifier.hue, qualifier.hueWidth, qualifier.hueSoft],
    satRange: [qualifier.satLo, qualifier.satHi],
    lumRange: [qualifier.lumLo, qualifier.lumHi],
    rangeSoft: qualifier.soft,
    qualifierInvert: qualifier.invert,
    windowType: windowTypes.indexOf(window.type),
    windowMiddle: [window.cx, window.cy],
    windowSize: [window.w, window.h],
    windowTurn: radians(window.rot),
    windowSoft: window.soft,
    windowInvert: window.invert,
    frameAspect: project.width / project.height,
  };
}

const colourUniforms = (node: GradeNode): Uniforms => ({
  lift: node.lift,
  gamma: node.gamma,
  gain: node.gain,
  offset: node.offset,
  contrast: node.contrast,
  pivot: node.pivot,
  saturation: node.saturation,
  vibrance: node.vibrance,
  hue: radians(node.hue),
  temperature: node.temperature,
  tint: node.tint,
  exposure: node.exposure,
  highlights: node.highlights,
  shadows: node.shadows,
  space: Number(node.csc?.from ?? 0),
  spaceStrength: node.csc?.strength ?? 1,
});

/** Curves and LUT as the GPU reads them. Nodes with the same ones share them. */
function colourTextures(
  { context, kept, subject }: LookWork,
  node: GradeNode,
  film: RenderTarget,
): { readonly textures: Textures; readonly uniforms: Uniforms } {
  const { y, r, g, b, hueSat, hueHue, hueLum, lumSat } = node.curves;
  const hasCurves = hasRgbCurves(node);
  const hasHue = hasHueCurves(node);
  const table = (name: string, curves: unknown, build: (node: GradeNode) => Float32Array) =>
    kept.get(`${name}:${JSON.stringify(curves)}`, null, () =>
      context.dataTexture(build(node), curveSteps, 1),
    );
  const lut = node.lut?.path ? subject.sources.lut(node.lut.path) : null;
  return {
    uniforms: {
      hasCurves,
      hasHueCurves: hasHue,
      lutSize: lut?.size ?? 0,
      lutStrength: node.lut?.strength ?? 1,
    },
    textures: {
      // Every sampler gets a picture of its own kind, needed or not: the GPU refuses to draw with one left from before.
      curves: hasCurves ? table("curves", [y, r, g, b], buildCurveTable) : film.tex,
      hueCurves: hasHue ? table("hues", [hueSat, hueHue, hueLum, lumSat], buildHueCurveTable) : film.tex,
      lut3d: lut
        ? kept.get(`lut:${node.lut?.path}`, lut, () => context.lut3d(lut.data, lut.size))
        : kept.get("lut", null, () => context.lut3d(new Float32Array(32), 2)),
    },
  };
}
