/*
 * Draws a clip's enabled effects in list order, giving each the picture that the one before it
 * left. An effect look either has its own `run`, or a formula that becomes a shader and is drawn
 * in one pass. Parameters are read at the subject's frame, so keyed values take effect here.
 */
import { effectById } from "../../model/catalogs/effects.ts";
import { effectParamAt } from "../../model/evaluation/clip-values.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import { effectPath } from "../../model/records/keyframe.ts";
import type { EffectInstance } from "../../model/records/look.ts";
import type { RenderTarget } from "../gpu/gl-context.ts";
import { effectShaderSource } from "../gpu/shaders.ts";
import { effectLooks } from "./effect-looks.ts";
import type { LookStep, LookWork, PassProgram } from "./look-work.ts";

/** The effects that change pixels, in their order. "shake" moves the clip and "stutter" holds its frames instead. */
const effectsToRun = (clip: KivoClip): EffectInstance[] =>
  clip.effects.filter(({ enabled, type }) => enabled && type in effectLooks);

/**
 * Kept by type, not by instance: parameter values arrive as uniforms, so two blurs with different
 * settings can share one entry.
 */
const programs = new Map<string, PassProgram>();

function programOf(type: string, formula: string): PassProgram {
  const kept = programs.get(type);
  if (kept) return kept;
  const fragment = effectShaderSource(formula, effectById(type)?.params ?? []);
  const program = { name: `fx:${type}`, fragment };
  programs.set(type, program);
  return program;
}

/** Whether its picture changes with the time alone */
function moves(clip: KivoClip, { id, type }: EffectInstance): boolean {
  // The pattern has no word boundary at its end, so `timeStep(` counts as well as `time`. A look
  // with `run` moves only through keys.
  const look = effectLooks[type];
  return (
    ("formula" in look && /\btime/.test(look.formula)) ||
    Object.keys(clip.keys).some((path) => path.startsWith(effectPath(id, "")))
  );
}

export const effectsStep: LookStep = {
  needed: (clip) => effectsToRun(clip).length > 0,
  state: (clip, frame) => (effectsToRun(clip).some((effect) => moves(clip, effect)) ? [frame] : []),
  run(work, picture) {
    let changed = picture;
    for (const effect of effectsToRun(work.subject.clip)) {
      changed = runEffect(work, effect, changed);
      work.keepOnly(changed);
    }
    return changed;
  },
};

function runEffect(work: LookWork, effect: EffectInstance, picture: RenderTarget): RenderTarget {
  const { clip, frame, pixels, pixelScale, dot } = work.subject;
  const look = effectLooks[effect.type];
  const value = (parameter: string) => effectParamAt(clip, effect, parameter, frame);
  if ("run" in look) return look.run(work, picture, value);
  const P = new Float32Array(8);
  effectById(effect.type)
    ?.params.slice(0, 8)
    .forEach(({ k }, i) => {
      // `res` is divided by `dot` too, so it cancels out in offsets: 10 at scale 2 and dot 4 gives
      // 5, and 5/960 equals 20/3840.
      P[i] = value(k) * (look.inPixels?.includes(k) ? pixelScale / dot : 1);
    });
  return work.pass(programOf(effect.type, look.formula), picture, {
    P,
    res: [pixels.w / dot, pixels.h / dot],
  });
}
