/*
 * Builds ready-made projects out of lists of parts. A starter holds a function that yields its
 * parts, and nothing is made until `build` is called: it runs that function, creates a new
 * project, adds video tracks until each layer has one, and turns the parts into clips on those
 * tracks. Starts, lengths and keys are counted in frames at the starter's own rate, and positions
 * in pixels of its own frame, so a change of either asks for new numbers throughout its parts.
 */
import { makeKeyframe } from "../evaluation/keyframes.ts";
import { addTrack, tracksOf } from "../operations/changes.ts";
import { createTitle3D, defaultShape, defaultSolid } from "../records/contents.ts";
import { defaultParticles } from "../records/particles.ts";
import { createProject, type KivoProject } from "../records/project.ts";
import {
  atPosition,
  clipOfPart,
  layersOf,
  makeTemplatePart as part,
  type TemplatePart,
  makeTextPart as text,
  textPart,
} from "./parts.ts";

export interface StarterProject {
  readonly id: string;
  /**
   * Serves as the name of the built project too, unless `starter` is given a separate one, as the
   * captions reel is.
   */
  readonly name: string;
  /**
   * Some notes state a length or shape and must follow the parts: “Ten-second” rests on 300 frames
   * at 30 a second, “9:16” on the 1080 × 1920 frame.
   */
  readonly note: string;
  readonly size: readonly [width: number, height: number];
  /** Colour of its tile */
  readonly accent: string;
  /**
   * Runs the parts function again on each call, so two projects from one starter don't share the
   * part objects written out in its list.
   */
  build(): KivoProject;
}

/** A new project with these clips, the lowest layer on the lowest video track. */
export function projectFromTemplate(
  name: string,
  width: number,
  height: number,
  fps: number,
  parts: readonly TemplatePart[],
): KivoProject {
  let project = createProject(name, width, height, fps);
  // The loop ends by counting the tracks of `project`, so the result of `addTrack` has to be kept.
  // Layers count from 0: parts on layers 0 to 4 need five tracks. Tracks that `createProject`
  // already made count too.
  while (tracksOf(project, "video").length < layersOf(parts)) project = addTrack(project, "video");
  const tracks = tracksOf(project, "video");
  // The list runs from the top track down, so layers are counted from its end: layer 0 takes
  // at(-1), the lowest track, and layer 3 takes at(-4). The loop has made a track for the highest
  // layer, so the lookup finds one for each whole layer from 0 up. `clipOfPart` gets no third
  // argument, so starts are frames of the project itself.
  return { ...project, clips: parts.map((each) => clipOfPart(each, tracks.at(-1 - each.layer)!.id)) };
}

/**
 * Ties the description of a starter to the recipe for its project. `parts` is a function and not a
 * list, so that the parts are made only when the starter is built.
 */
function starter(
  id: string,
  name: string,
  note: string,
  size: readonly [number, number],
  accent: string,
  fps: number,
  parts: () => readonly TemplatePart[],
  projectName = name,
): StarterProject {
  return {
    id,
    name,
    note,
    size,
    accent,
    build: () => projectFromTemplate(projectName, ...size, fps, parts()),
  };
}

/**
 * `as const` keeps this a pair; a plain array would be number[], which doesn't fit the two-number
 * `size`. Positions are measured from the middle, so this frame reaches from -960 to 960 across
 * and from -540 to 540 down.
 */
const wide = [1920, 1080] as const;
/**
 * Upright, the frame reaches 960 up and down but only 540 to each side. A caption at y 520 thus
 * has its place 440 above the bottom edge, and the hook at y -560 has its place 400 below the top.
 */
const tall = [1080, 1920] as const;
const faded = { animIn: "fade", animOut: "fade" };

/**
 * Parts on one layer end up on one track, so they must not overlap in time; the tests check this
 * for each starter. They may touch: in the reel, layer 2 holds one caption from 90 to 210 and the
 * next from 210 to 300. What lies on top is decided by the layer number, not by the order in the
 * list. A backdrop has to last until the latest end among the other parts to stay behind them.
 */
export const PROJECT_TEMPLATES: readonly StarterProject[] = [
  starter("opener", "Cinematic opener", "Dark, slow, a title that breathes", wide, "#c8b2ff", 24, () => [
    part("solid", 0, 0, 192, {
      solid: { ...defaultSolid("#07060a"), color2: "#1d1430", gradient: "radial", angle: 90 },
      name: "Backdrop",
    }),
    part("particles", 1, 0, 192, {
      particles: { ...defaultParticles("dust"), color: "#e9dcff", color2: "#ffd98a", count: 140 },
      name: "Dust",
      transform: { opacity: 0.7 },
    }),
    part("text", 2, 24, 144, {
      ...textPart({
        text: "OUT AT SEA",
        size: 128,
        weight: 300,
        tracking: 600,
        ...faded,
        animInLen: 48,
        animOutLen: 24,
      }),
      keys: { scale: [makeKeyframe(0, 1), makeKeyframe(144, 1.06)] },
    }),
    text(3, 60, 96, {
      text: "a novel by mara ellingsen",
      size: 34,
      weight: 500,
      color: "#bdb4cc",
      tracking: 200,
      ...faded,
      animInLen: 30,
      y: 110,
    }),
  ]),
  starter("youtube", "YouTube intro", "Bright, punchy, five seconds", wide, "#ff9ec7", 30, () => [
    part("solid", 0, 0, 150, {
      solid: { color: "#ff9ec7", color2: "#b9a2ff", gradient: "linear", angle: 120 },
      name: "Gradient",
    }),
    part("shape", 1, 0, 150, {
      shape: { ...defaultShape("ring"), w: 700, h: 700, stroke: "#ffffff", strokeWidth: 18, drawIn: 20 },
      name: "Ring",
      transform: { opacity: 0.35 },
    }),
    text(2, 8, 142, {
      text: "SHELF LIFE",
      size: 150,
      weight: 900,
      color: "#ffffff",
      strokeColor: "#1b1424",
      strokeWidth: 0,
      animIn: "punch",
      animOut: "fade",
      animInLen: 18,
      shadowColor: "rgba(27,20,36,.35)",
      shadowBlur: 30,
      shadowY: 12,
    }),
    text(3, 22, 128, {
      text: "new books every friday",
      size: 44,
      weight: 600,
      color: "#1b1424",
      animIn: "slideUp",
      animOut: "fade",
      y: 120,
    }),
    part("particles", 4, 0, 150, {
      particles: { ...defaultParticles("confetti"), color: "#ffffff", color2: "#ffd98a", count: 70 },
      name: "Confetti",
    }),
  ]),
  starter(
    "reel",
    "Reel with captions",
    "9:16 hook, captions and a call to action",
    tall,
    "#8ef0d2",
    30,
    () => [
      part("solid", 0, 0, 300, {
        solid: { color: "#1a1426", color2: "#3b2a5c", gradient: "linear", angle: 180 },
        name: "Drop your clip on V1 (replace me)",
      }),
      text(1, 0, 90, {
        text: "Three books\nI can’t forget",
        size: 92,
        weight: 900,
        strokeColor: "#000",
        strokeWidth: 0,
        bgColor: "#ffffff",
        color: "#111111",
        bgPad: 26,
        bgRadius: 20,
        animIn: "wordPop",
        animOut: "fade",
        y: -560,
      }),
      text(2, 90, 120, {
        text: "number two broke me",
        size: 70,
        weight: 800,
        strokeColor: "#000000",
        strokeWidth: 7,
        animIn: "letterRise",
        animOut: "fade",
        y: 520,
      }),
      text(2, 210, 90, {
        text: "follow for more 📖",
        size: 74,
        weight: 800,
        strokeColor: "#000000",
        strokeWidth: 7,
        animIn: "bounce",
        animOut: "fade",
        y: 520,
      }),
    ],
    "Reel",
  ),
  starter("trailer", "Book trailer", "Moody serif, typewriter, embers", wide, "#ffd98a", 24, () => [
    part("solid", 0, 0, 336, {
      solid: { ...defaultSolid("#0a0807"), color2: "#2a1608", gradient: "radial", angle: 90 },
      name: "Backdrop",
    }),
    part("particles", 1, 0, 336, {
      particles: { ...defaultParticles("embers"), color: "#ffb35c", color2: "#ff6a3d", count: 70 },
      name: "Embers",
    }),
    text(2, 12, 96, {
      text: "She wrote the ending first.\nThen it came true.",
      font: "Playfair Display",
      weight: 700,
      italic: true,
      size: 88,
      ...faded,
      animInLen: 24,
      animOutLen: 18,
    }),
    text(2, 120, 96, {
      text: "Nobody has read page 212.",
      font: "Courier Prime",
      weight: 400,
      size: 64,
      animIn: "typewriter",
      animInLen: 40,
      animOut: "fade",
    }),
    text(2, 228, 96, {
      text: "THE LAST READER",
      font: "Cinzel",
      weight: 700,
      size: 110,
      tracking: 120,
      color: "#ffd98a",
      animIn: "blurIn",
      animOut: "fade",
      animInLen: 30,
    }),
    text(3, 264, 60, {
      text: "IN BOOKSHOPS THIS AUTUMN",
      size: 34,
      weight: 600,
      tracking: 400,
      color: "#e8dccb",
      ...faded,
      y: 140,
    }),
    part("adjustment", 4, 0, 336, {
      name: "Film look",
      effects: [
        { id: "g1", type: "grain", enabled: true, params: { amount: 0.2, size: 1.4, colour: 0.1 } },
        {
          id: "v1",
          type: "vignette",
          enabled: true,
          params: { amount: 0.55, size: 0.8, soft: 0.55, round: 0.7 },
        },
      ],
    }),
  ]),
  starter("countdown", "Countdown", "Ten-second ring countdown", wide, "#b9a2ff", 30, () => {
    // Counts 0 to 9 and serves twice, for digits and for rings, so that both start together. The
    // 10 here, the 10 in `10 - second` and the backdrop's 300 frames belong together: a longer
    // count needs all three changed.
    const seconds = Array.from({ length: 10 }, (_, second) => second);
    // Second 0 shows “10” from frame 0 to 30 and second 9 shows “1” from 270 to 300, each clip
    // ending where the next begins. A ring's drawIn of 30 equals its length, so it closes as its
    // second runs out.
    return [
      part("solid", 0, 0, 300, { solid: defaultSolid("#0d0b12"), name: "Backdrop" }),
      ...seconds.map((second) =>
        text(2, 30 * second, 30, {
          text: String(10 - second),
          size: 300,
          weight: 900,
          animIn: "punch",
          animInLen: 8,
          animOut: "fade",
          animOutLen: 6,
        }),
      ),
      ...seconds.map((second) =>
        part("shape", 1, 30 * second, 30, {
          shape: {
            ...defaultShape("ring"),
            w: 520,
            h: 520,
            stroke: second % 2 ? "#ff9ec7" : "#b9a2ff",
            strokeWidth: 14,
            drawIn: 30,
          },
          name: "Ring",
        }),
      ),
    ];
  }),
  starter("quote", "Quote reel", "9:16 kinetic quote", tall, "#ff9ec7", 30, () => [
    part("solid", 0, 0, 240, {
      solid: { color: "#fff7ee", color2: "#ffe2ec", gradient: "linear", angle: 180 },
      name: "Paper",
    }),
    text(1, 6, 220, {
      text: "“There is\nno Frigate\nlike a\nBook”",
      font: "Playfair Display",
      weight: 900,
      size: 130,
      color: "#2a1d24",
      animIn: "letterRise",
      animInLen: 40,
      animOut: "fade",
    }),
    text(2, 50, 176, {
      text: "EMILY DICKINSON",
      size: 40,
      weight: 700,
      tracking: 300,
      color: "#c4577b",
      ...faded,
      y: 560,
    }),
    part("shape", 3, 30, 196, {
      shape: {
        ...defaultShape("underline"),
        w: 520,
        h: 60,
        stroke: "#ff9ec7",
        strokeWidth: 10,
        drawIn: 20,
      },
      name: "Swoosh",
      ...atPosition(0, 470),
    }),
  ]),
  starter("reveal", "Logo reveal", "Burst, glow and a 3D title", wide, "#ffd98a", 30, () => [
    part("solid", 0, 0, 180, {
      solid: { color: "#05040a", color2: "#1a1030", gradient: "radial", angle: 90 },
      name: "Backdrop",
    }),
    part("shape", 1, 10, 50, {
      shape: {
        ...defaultShape("burst"),
        w: 900,
        h: 900,
        stroke: "#ffd98a",
        strokeWidth: 8,
        sides: 8,
        drawIn: 14,
        drawOut: 20,
      },
      name: "Burst",
    }),
    part("title3d", 2, 16, 164, {
      title3d: { ...createTitle3D("YOUR LOGO"), spin: 0, tilt: 6 },
      anim: { in: "zoomOut", out: "fade", inLen: 24, outLen: 12 },
      name: "3D title",
    }),
    part("particles", 3, 16, 164, {
      particles: { ...defaultParticles("sparkles"), color: "#ffe7a3", color2: "#ffffff", count: 50 },
      name: "Sparkles",
    }),
  ]),
  starter("endscreen", "End screen", "Subscribe + two video slots", wide, "#8ef0d2", 30, () => [
    part("solid", 0, 0, 600, {
      solid: { color: "#121017", color2: "#231a35", gradient: "linear", angle: 135 },
      name: "Backdrop",
    }),
    ...[-400, 400].map((x, index) =>
      part("shape", 1 + index, 0, 600, {
        shape: {
          ...defaultShape("rect"),
          w: 620,
          h: 350,
          fill: "",
          stroke: "#ffffff",
          strokeWidth: 4,
          radius: 18,
          dash: 14,
          drawIn: 18,
        },
        name: "Video slot",
        ...atPosition(x, -40),
      }),
    ),
    text(3, 12, 588, {
      text: "WATCH NEXT",
      size: 56,
      weight: 900,
      tracking: 160,
      animIn: "slideUp",
      animOut: "fade",
      y: -330,
    }),
    part("shape", 4, 20, 580, {
      shape: { ...defaultShape("rect"), w: 360, h: 92, fill: "#ff3b4e", radius: 999 },
      anim: { in: "pop", out: "fade", inLen: 12, outLen: 8 },
      name: "Subscribe",
      ...atPosition(0, 300),
    }),
    text(5, 24, 576, { text: "SUBSCRIBE", size: 40, weight: 900, tracking: 80, ...faded, x: 0, y: 300 }),
  ]),
];
