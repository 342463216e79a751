import type { Row } from "../../../../../pickers/rows/row.ts";
import {
  atmosphereOptions,
  backdropOptions,
  type EffectKind,
  effectKindOptions,
  frameFormatOptions,
  frameRatioTexts,
  gradeOptions,
  groundOptions,
  lensOptions,
  lightingOptions,
  lightKindOptions,
  pathStyleOptions,
  skyOptions,
  weatherOptions,
} from "../../../../model/records/index.ts";
import { above0, choice, colour, flag, metres, only, palette, share } from "./table.ts";

/* Magic, lights, cameras, movement and the scene itself */

const ofEffects = (...kinds: readonly EffectKind[]) => only("kind", ...kinds);

/** Each kind of magic has what shows in it. */
export const effectRows: readonly Row[] = [
  choice("Kind", "kind", effectKindOptions),
  colour("Colour", "colorHex"),
  { ...colour("Core", "secondaryHex"), ...ofEffects("orb", "beam", "trail", "ring", "flame", "portal") },
  metres("Size", "size", 0.02, 10, 0.01),
  share("Glow", "glow", undefined, {
    when: (read) => !["trail", "mist", "smoke"].includes(String(read("kind"))),
  }),
  share("Opacity", "opacity"),
  share("Pulse", "pulse", undefined, ofEffects("orb", "beam", "ring", "rune", "sparks", "lightning")),
  share("Swirl", "swirl", undefined, ofEffects("trail", "ring", "rune", "portal")),
  share("Orbit", "orbit", undefined, ofEffects("orb", "ring")),
  { label: "Speed", field: "speed", min: 0, max: 5 },
];

const warmth = "linear-gradient(90deg, #ff8a1c, #ffd2a1, #fff, #c9dcff, #9bbcff)";
const lightColours = palette(
  ...["FFE2B0", "FFC77A", "FF9A4A", "FFF6E8", "DDEBFF", "9E8CFF", "7CF3FF", "FF5AD8"],
);

/** "warm" says whether the light has a colour temperature. */
export const lightRows: readonly Row[] = [
  choice("Kind", "kind", lightKindOptions, { inSight: true }),
  share("Brightness", "brightness", undefined, { wide: true }),
  flag("Use colour temperature", "warm"),
  {
    label: "Temperature",
    field: "temperature",
    min: 1200,
    max: 12_000,
    step: 50,
    unit: " K",
    gradient: warmth,
    wide: true,
    ...only("warm", true),
  },
  { ...colour("Colour", "colorHex", lightColours), ...only("warm", false) },
  metres("Reach", "reach", 0.5, 60, 0.1, { wide: true, ...only("kind", "lamp", "spotlight") }),
  { label: "Beam", field: "coneAngle", min: 5, max: 120, step: 1, unit: "°", ...only("kind", "spotlight") },
  share("Soft edge", "softness", undefined, only("kind", "spotlight")),
  flag("Casts shadows", "castsShadows"),
];

export const cameraRows: readonly Row[] = [
  choice("Lens", "lens", lensOptions),
  choice(
    "Frame",
    "frameFormat",
    frameFormatOptions.map(({ value, label }) => ({ value, label: `${label} ${frameRatioTexts[value]}` })),
  ),
];

export const moverRows: readonly Row[] = [
  choice("How", "style", pathStyleOptions, { inSight: true }),
  colour("Arrow", "colorHex"),
];

export const timingRows = (duration: number): readonly Row[] => [
  flag("Move in the animation", "animates"),
  { label: "Starts at", field: "startTime", min: 0, max: Math.max(10, duration), step: 0.1, unit: " s" },
  { label: "Takes", field: "travelDuration", min: 0.2, max: 60, step: 0.1, unit: " s" },
  flag("Face the way they walk", "faceAlong"),
];

/** The colours of the sky over a day */
export const dayGradient =
  "linear-gradient(90deg, #0b1430, #3a3f86 20%, #ff9a5a 26%, #9cc8f5 38%, #cfe3f5 50%, #9cc8f5 62%, #ff8a5c 74%, #3a3f86 80%, #0b1430)";

export const skyRows: readonly Row[] = [
  choice("Sky", "sky", skyOptions),
  { ...colour("Top", "skyTopHex"), ...only("sky", "custom") },
  { ...colour("Horizon", "skyHorizonHex"), ...only("sky", "custom") },
  choice("Lighting", "lighting", lightingOptions),
  { label: "Exposure", field: "exposure", min: -2, max: 2, step: 0.05, reset: 0, unit: " EV" },
  share("Sky light", "skyLight", 0.5),
];

const inFog = above0("fog");

/** "ownFog" says whether the fog has a colour of its own. */
export const airRows: readonly Row[] = [
  choice("Mood", "atmosphere", atmosphereOptions),
  share("Fog", "fog", 0, { wide: true }),
  metres("Fog starts", "fogStart", 0, 100, 0.5, { wide: true, ...inFog }),
  metres("Fog thickest", "fogEnd", 2, 300, 1, { wide: true, ...inFog }),
  flag("Custom fog colour", "ownFog", inFog),
  {
    ...colour("Fog colour", "fogHex"),
    when: (read) => Number(read("fog")) > 0 && read("ownFog") === true,
  },
  choice("Weather", "weather", weatherOptions),
  share("Amount", "weatherAmount", undefined, {
    wide: true,
    when: (read) => read("weather") !== "clear",
  }),
];

const hasBackdrop: Pick<Row, "when"> = { when: (read) => read("backdrop") !== "none" };

export const groundRows: readonly Row[] = [
  flag("Show the ground", "showGround"),
  choice("Ground", "ground", groundOptions),
  colour("Ground colour", "groundHex"),
  flag("Grass all around", "grass.enabled"),
  metres("Grass spread", "grass.radius", 1, 30, 0.5, { wide: true, ...only("grass.enabled", true) }),
  share("Density", "grass.density", undefined, { wide: true, ...only("grass.enabled", true) }),
  { ...colour("Grass", "grass.colorHex"), ...only("grass.enabled", true) },
  choice(
    "Backdrop",
    "backdrop",
    backdropOptions.filter(({ value }) => value !== "photo"),
  ),
  { ...colour("Backdrop colour", "backdropHex"), ...hasBackdrop },
  metres("Distance", "backdropDistance", 10, 200, 1, { wide: true, ...hasBackdrop }),
];

export const filmRows: readonly Row[] = [
  choice("Colour grade", "grade", gradeOptions),
  share("Vignette", "vignette", 0.2, { wide: true }),
  flag("Contact shadows", "occlusion"),
  share("Strength", "occlusionStrength", undefined, { wide: true, ...only("occlusion", true) }),
  flag("Depth of field", "depthOfField"),
  metres("Focus at", "focusDistance", 0.2, 100, 0.1, only("depthOfField", true)),
  share("Blur", "focusBlur", undefined, only("depthOfField", true)),
];

export const animationRows: readonly Row[] = [
  { label: "Length", field: "duration", min: 1, max: 600, step: 1, unit: " s", wide: true },
  flag("Loop playback", "loop"),
];
