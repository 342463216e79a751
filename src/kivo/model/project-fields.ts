/*
 * Describes, as one tree of fields, what each part of a stored project may hold, down to single
 * keyframes and mask points. Most records start from a default record: like reads the kind of each
 * value off it, and the entries beside it narrow ranges, list choices or add names that the
 * default lacks. Small fields come first, since clip and projectField use them as constants while
 * the module loads. audioFx and grade are each used in more than one place, so a change to either
 * reaches clips as well as tracks, master or gallery.
 */
import {
  colour,
  type Field,
  flag,
  list,
  needing,
  number,
  oneOf,
  orNull,
  record,
  recordOf,
  text,
  tuple,
  whole,
} from "../../base/field.ts";
import { createAudioFx } from "./records/audio-effects.ts";
import { clipBlendModes, clipLabels, fitModes, newClip } from "./records/clip.ts";
import {
  createTitle3D,
  defaultShape,
  defaultSolid,
  defaultText,
  title3DFonts,
  title3DMaterials,
} from "./records/contents.ts";
import {
  createGradeCurves,
  createGradeNode,
  createGradeQualifier,
  createGradeWindow,
} from "./records/grade.ts";
import { clipAnimations, createKey, createMask } from "./records/look.ts";
import { createEmitter, defaultParticles } from "./records/particles.ts";
import { createMaster, createProject, createTrack } from "./records/project.ts";
import { createTransform } from "./records/transform.ts";

type Fields = Readonly<Record<string, Field>>;

/** Pixels, percent, degrees, frames and the like: whatever has no limit of its own */
const amount = number(-1e6, 1e6);
/** Of effects and transitions: their colours are numbers, too, up to 0xFFFFFF. */
const setting = number(-1e6, 0xffffff);
/**
 * Positions in frames may be negative, lengths may not. At 240 frames a second, the highest rate
 * projectField takes, 1e7 frames are about 41,667 seconds, more than 11 hours.
 */
const time = number(-1e7, 1e7);
/**
 * Zero is allowed, since a fade may be 0 frames long; a clip's own length has a stricter field.
 */
const length = number(0, 1e7);

/**
 * Tested only on names whose default is a string. stroke has to end the name, while the other
 * words may stand anywhere in it: fill2 matches, strokeStyle doesn't.
 */
const isColour = /colou?r|fill|stroke$|background/i;

/**
 * A field for each of the usual record's, of the same kind. `own` says more of those of which any value of that kind
 * would not do.
 */
function like(usual: object, own: Fields = {}): Field {
  // Goes by the type of the default alone; its value isn't handed on. A default of null or
  // undefined would end in Object.entries and throw as the module loads, so such a name needs an
  // entry in own.
  const fieldOf = (name: string, value: unknown): Field => {
    if (typeof value === "number") return amount;
    if (typeof value === "boolean") return flag();
    if (typeof value === "string") return isColour.test(name) ? colour() : text();
    // A default of [0, 0] gives a tuple of two amounts, an empty one a tuple of none. Lists that
    // can grow, such as effects and masks, therefore come through own.
    if (Array.isArray(value)) return tuple(...value.map(() => amount));
    return like(value as object);
  };
  // An entry in own wins over the kind read off the default, and replaces a nested group as a
  // whole.
  const fields = Object.entries(usual).map(
    ([name, value]) => [name, own[name] ?? fieldOf(name, value)] as const,
  );
  // own is spread as well, for names that the default lacks. A name in both has the same field
  // either way.
  return record({ ...own, ...Object.fromEntries(fields) });
}

const idsOf = (options: readonly { readonly id: string }[]) => oneOf(options.map(({ id }) => id));
const point = tuple(amount, amount);

/**
 * delay, reverb and mod are written out, so a setting added to one of them in createAudioFx needs
 * a field here, too. The other groups follow their defaults.
 */
const audioFx = like(createAudioFx(), {
  delay: record({ on: flag(), time: number(0, 10), feedback: number(0, 1), mix: amount }),
  reverb: record({
    ...{ on: flag(), mix: amount, size: amount, tone: amount },
    ...{ decay: number(0.01, 60), preDelay: number(0, 10) },
  }),
  mod: record({
    type: oneOf(["chorus", "flanger", "phaser", "tremolo", "autopan"]),
    ...{ on: flag(), rate: number(0, 1000), depth: amount, mix: amount },
  }),
});

const curve = list(point, 1000);
/**
 * Each curve gets the list field by name, because its default is an array and would otherwise
 * become a tuple with one place for each of its points.
 */
const node = like(createGradeNode(), {
  kind: oneOf(["corrector", "parallel", "layer"]),
  inputs: list(text()),
  curves: like({}, Object.fromEntries(Object.keys(createGradeCurves()).map((name) => [name, curve]))),
  qualifier: like(createGradeQualifier(), { blur: number(0, 1000) }),
  window: like(createGradeWindow(), { type: oneOf(["none", "circle", "rect", "linear", "gradient"]) }),
  blur: number(0, 1000),
  lut: needing(["path"], record({ name: text(), path: text(), size: whole(2, 256), strength: amount })),
  csc: needing(["from"], record({ from: text(), strength: amount })),
});
const grade = record({ nodes: list(node), output: text(), bypass: flag() });

/**
 * Spread into clip under the same names. Nothing here ties them to the clip's kind.
 */
const contents: Fields = {
  text: like(defaultText(), {
    ...{
      size: number(0, 5000),
      lineHeight: number(0, 20),
      boxWidth: number(0, 20_000),
      shadowBlur: number(0, 1000),
    },
    ...{ strokeWidth: number(0, 2000), bgPad: number(0, 5000) },
    align: oneOf(["left", "center", "right"]),
    color2: colour(),
  }),
  shape: like(defaultShape(), {
    ...{ w: number(0, 20_000), h: number(0, 20_000), sides: whole(2, 500), strokeWidth: number(0, 5000) },
    shape: oneOf([
      ...["rect", "ellipse", "line", "arrow", "star", "polygon", "ring", "burst", "scribble", "underline"],
    ]),
    cap: oneOf(["round", "butt"]),
    fill2: colour(),
  }),
  solid: like(defaultSolid(), { gradient: oneOf(["none", "linear", "radial"]) }),
  particles: like(defaultParticles(), {
    ...{ count: whole(0, 10_000), size: number(0, 1000) },
    emitter: like(createEmitter(), {
      ...{ life: number(0.01, 600), bursts: whole(1, 1000) },
      shape: oneOf(["soft", "dot", "square", "star", "heart", "streak", "ring", "spark"]),
    }),
  }),
  title3d: like(createTitle3D(), {
    font: idsOf(title3DFonts),
    material: idsOf(title3DMaterials),
    ...{ depth: number(0, 20), bevel: number(0, 2) },
  }),
};

/**
 * v has the range of effect settings, since keys can drive those: a colour of 0xFFFFFF is
 * 16,777,215, far above the 1,000,000 that amount allows.
 */
const keyframe = needing(
  ["f", "v"],
  record({
    ...{ f: time, v: setting },
    ease: oneOf(
      ["linear", "hold", "in", "out", "inout", "smooth", "back", "bounce", "elastic", "bezier"],
      "linear",
    ),
    bz: tuple(amount, amount, amount, amount),
  }),
);
/**
 * type is any text, not a choice from the catalogue, and params may have any names; only their
 * values are limited.
 */
const effect = needing(
  ["id", "type"],
  record({ id: text(), type: text(), enabled: flag(true), params: recordOf(setting, {}) }),
);
const mask = needing(
  ["id"],
  like(createMask("rect"), {
    type: oneOf(["rect", "ellipse", "bezier"], "rect"),
    mode: oneOf(["add", "subtract", "intersect"], "add"),
    points: list(point, 10_000, []),
    feather: number(0, 5000),
  }),
);

/**
 * newClip is called just for the names and types of its fields. speed stays above 0 because
 * slipping a clip divides the project's rate by it; its range is wider than the one setClipSpeed
 * clamps to.
 */
const clip = like(newClip("null", "", 0, 1), {
  kind: oneOf(
    [
      ...["video", "audio", "image", "text", "shape", "solid", "particles", "title3d"],
      ...["adjustment", "camera", "null"],
    ],
    "null",
  ),
  ...{ start: time, length: number(0.01, 1e7), in: number(0, 1e7), speed: number(0.001, 1000) },
  ...{ fadeIn: length, fadeOut: length, fit: idsOf(fitModes), blend: idsOf(clipBlendModes) },
  transform: like(createTransform()),
  keys: recordOf(list(keyframe)),
  effects: list(effect),
  masks: list(mask),
  ...{
    media: text(),
    link: text(),
    reverse: flag(),
    freeze: flag(),
    parent: text(),
    label: oneOf(clipLabels),
  },
  transIn: needing(
    ["type", "length"],
    record({ type: text(), length: number(2, 1e7), params: recordOf(setting) }),
  ),
  anim: needing(
    ["in", "out", "inLen", "outLen"],
    record({ in: idsOf(clipAnimations), out: idsOf(clipAnimations), inLen: length, outLen: length }),
  ),
  ...contents,
  grade,
  key: like(createKey(), { mode: oneOf(["chroma", "luma"]) }),
  audioFx,
});

const media = needing(
  ["id", "path", "name", "kind"],
  record({
    ...{ id: text(), path: text(), name: text(), kind: oneOf(["video", "audio", "image"]) },
    ...{ size: number(0, 1e15, 0), modified: number(0, 1e15, 0), duration: number(0, 1e7, 0) },
    ...{ width: number(0, 1e5, 0), height: number(0, 1e5, 0), fps: number(0.01, 1000) },
    ...{ hasAudio: flag(false), missing: flag(), generated: flag() },
  }),
);

/** What a project's fields may hold; a wrong one counts as missing, numbers far out as the nearest that can be shown. */
export const projectField: Field = like(createProject(), {
  ...{
    width: whole(2, 16_384),
    height: whole(2, 16_384),
    fps: number(1, 240),
    sampleRate: whole(8000, 192_000),
  },
  tracks: list(
    like(createTrack("video", 1), { kind: oneOf(["video", "audio"]), height: number(10, 2000), fx: audioFx }),
  ),
  clips: list(clip),
  media: list(media),
  markers: list(
    needing(["id", "frame"], record({ id: text(), frame: time, name: text(""), color: colour("#ffd98a") })),
  ),
  master: like(createMaster(), { fx: audioFx }),
  ...{ inPoint: orNull(time), outPoint: orNull(time) },
  gallery: list(needing(["grade"], record({ id: text(), name: text(""), thumb: text(""), grade }))),
});
