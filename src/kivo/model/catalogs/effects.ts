/*
 * Holds the catalogue of effects as plain data and turns an entry into an instance with its own
 * settings. The table is built once when the module loads, from parameter descriptions that carry
 * range, default and control, and is then indexed by id. A definition, looked up by id or taken
 * from the table, goes to `createEffect`, which copies out its id and default values. The instance
 * keeps no reference to the definition, so the id and the parameter keys are all that ties the two
 * together.
 */
import { newKivoId } from "../records/ids.ts";
import type { EffectInstance } from "../records/look.ts";
import { choiceParam, colourParam, defaultsOf, type EffectParam, numberParam } from "./parameters.ts";

/**
 * A closed set, so a misspelt group in the table fails to compile. The order of this union has no
 * effect on the bin: "Basics" stands first here, yet "Blur & sharpen" comes first there, because
 * the blur entry opens the table.
 */
export type EffectGroup = "Basics" | "Blur & sharpen" | "Distort" | "Light" | "Motion" | "Retro" | "Stylise";

/** What an effect is called and takes. What it does to the picture stands with the engine, by the same id. */
export interface EffectDef {
  /**
   * Copied into each instance as its `type`, and compared as a plain string elsewhere:
   * `animated-transform.ts` searches a clip's effects for "shake", so renaming that id would stop
   * the camera from shaking. It must be unique among the effects. Transitions have a map of their
   * own, which is why "leak", "glitch" and "pixelate" can occur in both catalogues.
   */
  readonly id: string;
  /**
   * Only a label: instances don't store it, so it can be reworded without touching them. It may
   * differ from the id, as with "dirblur", which is called "Motion blur".
   */
  readonly name: string;
  /**
   * Entries of one group needn't stand together in the table: "Invert" belongs to "Basics" but
   * follows "Pixelate" from "Stylise". Moving the first entry of a group can therefore move the
   * whole group in the bin.
   */
  readonly group: EffectGroup;
  /**
   * The property is left out altogether where an effect has no note.
   */
  readonly note?: string;
  /**
   * Each `k` must be unique within one effect, because the defaults are gathered into an object by
   * that key and a repeated one would overwrite the earlier value. Different effects may share a
   * key with quite different ranges: "amount" runs from 0 to 1 for the vignette but from 0 to 120
   * for the camera shake. Code that reads a value must therefore know which effect it belongs to.
   */
  readonly params: readonly EffectParam[];
}

/**
 * Keeps the table to one call per effect, with the optional note last so that most entries can
 * omit it. The id and the name are both plain strings, so swapping them would still compile; the
 * id comes first.
 */
function effect(
  id: string,
  name: string,
  group: EffectGroup,
  params: readonly EffectParam[],
  note?: string,
): EffectDef {
  // Spreading an undefined note adds nothing, so the result has no `note` key at all instead of
  // one that holds undefined.
  return { id, name, group, ...(note && { note }), params };
}

/** A number from 0 to 1 in most cases: an amount */
const amount = (def: number, max = 1): EffectParam => numberParam("amount", "Amount", 0, max, def);

/**
 * A point as fractions from 0 to 1, with 0.5 and 0.5 in the middle. No step is given, so
 * `stepOfParam` falls back to 0.01, as the range of 1 isn't above 20. Zoom blur, bulge and
 * shockwave spread these same two objects into their lists, so a change to a default here reaches
 * all three. Light rays declares its own "cx" and "cy", because its labels differ and its source
 * starts higher up or lower down, at 0.25. This must stand above the table, which reads it while
 * the module loads.
 */
const centre = [numberParam("cx", "Centre X", 0, 1, 0.5), numberParam("cy", "Centre Y", 0, 1, 0.5)] as const;

/** In the order of the effects bin, which shows the groups as they first appear here. */
export const EFFECTS: readonly EffectDef[] = [
  effect("blur", "Gaussian blur", "Blur & sharpen", [numberParam("radius", "Radius", 0, 120, 10)]),
  effect("sharpen", "Sharpen", "Blur & sharpen", [
    amount(0.6, 3),
    numberParam("radius", "Radius", 0.5, 8, 1.5, 0.1),
  ]),
  effect("dirblur", "Motion blur", "Blur & sharpen", [
    numberParam("length", "Length", 0, 120, 24),
    numberParam("angle", "Angle", -180, 180, 0),
  ]),
  effect("zoomblur", "Zoom blur", "Blur & sharpen", [amount(0.25), ...centre]),
  effect("tilt", "Tilt-shift", "Blur & sharpen", [
    numberParam("focus", "Focus line", 0, 1, 0.55),
    numberParam("band", "Sharp band", 0.02, 0.8, 0.18),
    numberParam("radius", "Blur", 0, 60, 18),
  ]),
  effect("vignette", "Vignette", "Basics", [
    amount(0.45),
    numberParam("size", "Size", 0.1, 1.6, 0.8),
    numberParam("soft", "Softness", 0.02, 1, 0.5),
    numberParam("round", "Roundness", 0, 1, 0.7),
  ]),
  effect("bw", "Black & white", "Basics", [
    numberParam("red", "Reds", -1, 2, 0.3),
    numberParam("green", "Greens", -1, 2, 0.59),
    numberParam("blue", "Blues", -1, 2, 0.11),
    amount(1),
  ]),
  effect("letterbox", "Letterbox", "Basics", [
    numberParam("ratio", "Aspect", 1, 3, 2.39),
    colourParam("color", "Colour", 0x000000),
  ]),
  effect("mirror", "Mirror", "Basics", [
    choiceParam("mode", "Mirror", [
      "Left onto right",
      "Right onto left",
      "Top onto bottom",
      "Bottom onto top",
    ]),
  ]),
  effect("pixelate", "Pixelate", "Stylise", [numberParam("size", "Block size", 1, 160, 18)]),
  effect("invert", "Invert", "Basics", [amount(1)]),
  effect("posterize", "Posterize", "Stylise", [numberParam("levels", "Levels", 2, 24, 5)]),
  effect(
    "shadow",
    "Drop shadow",
    "Basics",
    [
      numberParam("distance", "Distance", 0, 120, 18),
      numberParam("angle", "Angle", -180, 180, 120),
      numberParam("blur", "Softness", 0, 80, 22),
      numberParam("opacity", "Opacity", 0, 1, 0.55),
      colourParam("color", "Colour", 0x000000),
    ],
    "For titles, graphics and keyed footage.",
  ),
  effect("stroke", "Outline", "Stylise", [
    numberParam("width", "Width", 0, 30, 6),
    colourParam("color", "Colour", 0xffffff),
  ]),
  effect("overlay", "Colour overlay", "Basics", [
    colourParam("color", "Colour", 0xff9ec7),
    amount(0.35),
    choiceParam("mode", "Blend", ["Normal", "Multiply", "Screen"], 1),
  ]),
  effect("glow", "Glow", "Light", [
    numberParam("threshold", "Threshold", 0, 1, 0.62),
    numberParam("intensity", "Intensity", 0, 4, 1.2),
    numberParam("radius", "Radius", 2, 120, 28),
    colourParam("color", "Tint", 0xffffff),
  ]),
  effect(
    "halation",
    "Halation",
    "Light",
    [
      numberParam("threshold", "Threshold", 0, 1, 0.7),
      numberParam("radius", "Spread", 2, 80, 14),
      numberParam("strength", "Strength", 0, 2, 0.7),
      colourParam("color", "Colour", 0xff4a1c),
    ],
    "The red glow film puts around highlights.",
  ),
  effect("streaks", "Anamorphic streaks", "Light", [
    numberParam("threshold", "Threshold", 0, 1, 0.78),
    numberParam("length", "Length", 10, 400, 160),
    numberParam("intensity", "Intensity", 0, 3, 1),
    colourParam("color", "Colour", 0x6aa8ff),
  ]),
  effect("leak", "Light leak", "Light", [
    numberParam("intensity", "Intensity", 0, 1.5, 0.7),
    numberParam("speed", "Drift", 0, 3, 0.6),
    numberParam("hue", "Warmth", 0, 1, 0.08),
  ]),
  effect("chroma", "Chromatic aberration", "Stylise", [
    numberParam("amount", "Amount", 0, 30, 5),
    numberParam("radial", "Radial", 0, 1, 1, 1),
  ]),
  effect("glitch", "RGB glitch", "Retro", [
    amount(0.45),
    numberParam("speed", "Speed", 0, 4, 1.4),
    numberParam("blocks", "Blocks", 2, 60, 18),
  ]),
  effect("vhs", "VHS", "Retro", [
    amount(0.7),
    numberParam("noise", "Noise", 0, 1, 0.35),
    numberParam("wobble", "Tracking wobble", 0, 1, 0.4),
  ]),
  effect("grain", "Film grain", "Retro", [
    amount(0.22),
    numberParam("size", "Size", 0.5, 4, 1.4),
    numberParam("colour", "Colour grain", 0, 1, 0.15),
  ]),
  effect("oldfilm", "Old film", "Retro", [
    numberParam("scratches", "Scratches", 0, 1, 0.5),
    numberParam("dust", "Dust", 0, 1, 0.4),
    numberParam("flicker", "Flicker", 0, 1, 0.35),
    numberParam("sepia", "Sepia", 0, 1, 0.6),
  ]),
  effect("lens", "Lens distortion", "Distort", [
    numberParam("amount", "Barrel / pincushion", -1, 1, 0.25),
    numberParam("zoom", "Zoom", 0.5, 2, 1),
  ]),
  effect("halftone", "Halftone", "Stylise", [
    numberParam("size", "Dot size", 3, 60, 10),
    numberParam("angle", "Angle", 0, 90, 45),
    colourParam("ink", "Ink", 0x1b1424),
    colourParam("paper", "Paper", 0xfdf3d7),
    numberParam("colour", "Keep colour", 0, 1, 0),
  ]),
  effect("duotone", "Duotone", "Stylise", [
    colourParam("dark", "Shadows", 0x2a1748),
    colourParam("light", "Highlights", 0xffb7da),
    amount(1),
  ]),
  effect("kaleido", "Kaleidoscope", "Distort", [
    numberParam("segments", "Segments", 2, 16, 6, 1),
    numberParam("spin", "Spin", -2, 2, 0.2),
    numberParam("zoom", "Zoom", 0.3, 3, 1),
  ]),
  effect("wave", "Wave warp", "Distort", [
    numberParam("amp", "Amplitude", 0, 60, 12),
    numberParam("freq", "Frequency", 0.5, 30, 6, 0.1),
    numberParam("speed", "Speed", -5, 5, 1.5),
    choiceParam("dir", "Direction", ["Horizontal", "Vertical"]),
  ]),
  effect("ripple", "Ripple", "Distort", [
    numberParam("amp", "Amplitude", 0, 40, 8),
    numberParam("wavelength", "Wavelength", 4, 200, 40),
    numberParam("speed", "Speed", -6, 6, 2),
  ]),
  effect("twirl", "Twirl", "Distort", [
    numberParam("angle", "Angle", -720, 720, 180),
    numberParam("radius", "Radius", 0.05, 1, 0.45),
  ]),
  effect("bulge", "Bulge", "Distort", [
    numberParam("amount", "Amount", -1, 1, 0.5),
    numberParam("radius", "Radius", 0.05, 1, 0.35),
    ...centre,
  ]),
  effect("lineart", "Line art", "Stylise", [
    numberParam("threshold", "Detail", 0.01, 1, 0.18),
    numberParam("width", "Line width", 0.5, 4, 1.2, 0.1),
    colourParam("ink", "Ink", 0x1b1424),
    colourParam("paper", "Paper", 0xfffaf1),
    numberParam("colour", "Keep colour", 0, 1, 0),
  ]),
  effect("neon", "Neon edges", "Light", [
    numberParam("intensity", "Intensity", 0, 4, 1.6),
    numberParam("cycle", "Colour cycle", 0, 2, 0.3),
    numberParam("keep", "Keep picture", 0, 1, 0.25),
  ]),
  effect("crt", "CRT screen", "Retro", [
    numberParam("lines", "Scanlines", 0, 1, 0.45),
    numberParam("curve", "Curvature", 0, 1, 0.35),
    numberParam("mask", "RGB mask", 0, 1, 0.35),
  ]),
  effect("blocks", "Datamosh blocks", "Retro", [
    amount(0.35),
    numberParam("size", "Block size", 8, 120, 36),
    numberParam("speed", "Speed", 0, 4, 1.5),
  ]),
  effect("emboss", "Emboss", "Stylise", [
    numberParam("strength", "Strength", 0, 4, 1.5),
    numberParam("keep", "Keep colour", 0, 1, 0.5),
  ]),
  effect("dither", "Dither", "Retro", [
    numberParam("levels", "Levels", 2, 8, 3, 1),
    numberParam("scale", "Pixel size", 1, 8, 2, 1),
  ]),
  effect(
    "lightrays",
    "Light rays",
    "Light",
    [
      numberParam("threshold", "Threshold", 0, 1, 0.55),
      numberParam("length", "Length", 0, 1, 0.5),
      numberParam("intensity", "Intensity", 0, 3, 1),
      numberParam("cx", "Source X", 0, 1, 0.5),
      numberParam("cy", "Source Y", 0, 1, 0.25),
    ],
    "God rays streaming from the bright parts of the picture.",
  ),
  effect(
    "flare",
    "Lens flare",
    "Light",
    [
      numberParam("x", "Sun X", 0, 1, 0.72, 0.005),
      numberParam("y", "Sun Y", 0, 1, 0.22, 0.005),
      numberParam("intensity", "Intensity", 0, 3, 1),
      colourParam("color", "Colour", 0xffd9a0),
    ],
    "Animate the sun position for a flare that drifts with the camera.",
  ),
  effect("prism", "Prism", "Light", [numberParam("spread", "Spread", 0, 3, 1), amount(0.8)]),
  effect("rainbow", "Rainbow wash", "Light", [
    amount(0.45),
    numberParam("scale", "Bands", 0.1, 4, 1),
    numberParam("speed", "Drift", -2, 2, 0.25),
  ]),
  effect(
    "bokeh",
    "Bokeh blur",
    "Blur & sharpen",
    [numberParam("radius", "Radius", 0, 60, 16), numberParam("bloom", "Highlight bloom", 0, 1, 0.6)],
    "A lens-like blur where highlights become soft discs.",
  ),
  effect("liquid", "Liquid", "Distort", [
    amount(0.35),
    numberParam("scale", "Scale", 0.5, 12, 3, 0.1),
    numberParam("speed", "Flow", 0, 3, 0.4),
  ]),
  effect(
    "shockwave",
    "Shockwave",
    "Distort",
    [
      numberParam("progress", "Progress", 0, 1, 0.4, 0.005),
      numberParam("strength", "Strength", 0, 2, 0.8),
      numberParam("width", "Ring width", 0.01, 0.4, 0.1, 0.005),
      ...centre,
    ],
    "Keyframe Progress from 0 to 1 for a blast that ripples out.",
  ),
  effect("heathaze", "Heat haze", "Distort", [amount(0.4), numberParam("speed", "Rise", 0, 4, 1.5)]),
  effect("rgbwave", "RGB wave", "Distort", [
    numberParam("amount", "Amount", 0, 40, 10),
    numberParam("freq", "Frequency", 0.5, 30, 8, 0.1),
    numberParam("speed", "Speed", 0, 6, 2),
  ]),
  effect("hexagon", "Hex mosaic", "Stylise", [numberParam("size", "Cell size", 4, 120, 24)]),
  effect("static", "TV static", "Retro", [amount(0.25), numberParam("size", "Grain size", 1, 6, 2, 0.1)]),
  effect("hologram", "Hologram", "Stylise", [
    colourParam("color", "Colour", 0x6cf0ff),
    numberParam("opacity", "Opacity", 0, 1, 0.85),
    numberParam("lines", "Scanlines", 0, 1, 0.5),
  ]),
  effect("thermal", "Heat vision", "Stylise", [amount(1)]),
  effect("infrared", "Infrared", "Stylise", [amount(1)]),
  effect("comic", "Comic ink", "Stylise", [
    numberParam("levels", "Colours", 2, 10, 4, 1),
    numberParam("ink", "Ink lines", 0, 1, 0.7),
  ]),
  effect("sketch", "Pencil sketch", "Stylise", [
    numberParam("strength", "Lines", 0, 2, 1),
    numberParam("shading", "Shading", 0, 1, 0.5),
  ]),
  effect("watercolor", "Watercolour", "Stylise", [
    numberParam("bleed", "Bleed", 0, 12, 5, 0.1),
    numberParam("paper", "Paper", 0, 1, 0.6),
  ]),
  effect("shake", "Camera shake", "Motion", [
    numberParam("amount", "Amount", 0, 120, 18),
    numberParam("speed", "Speed", 0.1, 8, 2.4),
    numberParam("rotation", "Rotation", 0, 10, 1.2),
  ]),
  effect(
    "stutter",
    "Posterize time",
    "Motion",
    [numberParam("fps", "Frame rate", 1, 30, 8)],
    "Holds frames for a stop-motion or choppy feel.",
  ),
];

/**
 * Built once, after the table it reads, so a lookup needn't scan the list. If two entries had the
 * same id, the later one would win here while both stayed in `EFFECTS`, leaving the earlier one
 * out of reach by id.
 */
const byId = new Map(EFFECTS.map((definition) => [definition.id, definition]));

/** Nothing for an effect that this version doesn't know: whoever draws leaves it out. */
export const effectById = (id: string): EffectDef | undefined => byId.get(id);

/**
 * Takes a definition, not an id, so the caller has to deal with an unknown id before coming here.
 * Each call asks for a new id and builds a new `params` object, so two instances of the same
 * effect can be set independently. Nothing is attached to a clip here; that is left to the caller.
 */
export function createEffect(definition: EffectDef): EffectInstance {
  // `params` holds bare numbers by key, without labels or ranges. For "overlay" it becomes color
  // 0xff9ec7, amount 0.35 and mode 1, where 1 is the index of "Multiply" among the options. These
  // are copies, so a default changed later in the table applies only to instances created from
  // then on. Starting enabled matters to the shake, which is skipped for a clip unless the effect
  // is switched on.
  return { id: newKivoId("e"), type: definition.id, enabled: true, params: defaultsOf(definition.params) };
}
