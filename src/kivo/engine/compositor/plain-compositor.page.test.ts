/*
 * Paints small made-up projects with and without a graphics card and compares the bytes. `film`
 * puts partial clips on the tracks of a project, `sources` hands out pictures worked out here
 * instead of decoded ones, and two painters, one of each kind, paint the same frame. Another test
 * keeps one painter through several frames and counts how often a table of graded colours is made.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { createEffect, effectById } from "../../model/catalogs/effects.ts";
import { makeKeyframe } from "../../model/evaluation/keyframes.ts";
import { type KivoClip, newClip } from "../../model/records/clip.ts";
import { createGrade } from "../../model/records/grade.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import { createTransform } from "../../model/records/transform.ts";
import { FilmPainter } from "../export/film-painter.ts";
import { cloneGrade } from "../looks/grade/looks-catalog.ts";
import type { ContentProvider, PixelBytes } from "../pictures.ts";

const size = { width: 160, height: 90 };

/** Soft colours with hard edges, see-through in places */
function picture(width: number, height: number, see = 255): PixelBytes {
  const data = new Uint8Array(width * height * 4);
  for (let y = 0, at = 0; y < height; y++)
    for (let x = 0; x < width; x++, at += 4) {
      // Diagonal bands, 20 pixels wide, take turns between solid and `see`: x + y = 19 is solid,
      // 20 is not.
      const alpha = (x + y) % 40 < 20 ? 255 : see;
      const colour = [(x * 255) / width, (y * 255) / height, (x >> 4) % 2 ? 230 : 20];
      // Colours are stored multiplied by alpha, as the kernel expects: 230 at alpha 90 becomes 81.
      data.set([...colour.map((value) => Math.round((value * alpha) / 255)), alpha], at);
    }
  // The compositor uses colour tables for opaque films alone, so a graded `tall` has to go another
  // way than a graded `film`.
  return { data, width, height, opaque: see === 255 };
}

const pictures: { readonly [id: string]: PixelBytes } = {
  film: picture(160, 90),
  wide: picture(304, 176),
  tall: picture(60, 130, 90),
};
/**
 * The id is also the key in `pictures`, by which `frame` finds the bytes again.
 */
const media = Object.entries(pictures).map(
  ([id, { width, height }]) => ({ id, kind: "video", name: id, path: id, width, height }) as MediaItem,
);

const title = new OffscreenCanvas(70, 24);
const letters = title.getContext("2d", { willReadFrequently: true })!;
letters.fillStyle = "#fc8";
letters.font = "bold 20px sans-serif";
letters.fillText("Dusk", 4, 18);

const sources = (still: boolean): ContentProvider<KivoClip, MediaItem> => ({
  frame: (_clip, { id }) => {
    const image = pictures[id];
    // The version stays the same from frame to frame, so the compositor may keep what it made of a
    // picture.
    return { image, w: image.width, h: image.height, version: id, ...(still && { still: true }) };
  },
  raster: () => ({ image: title, w: 70, h: 24, version: "title" }),
  lut: () => null,
});

/**
 * Clips go round the first three video tracks. The fourth lands on the track of the first, which
 * is how a clip with `transIn` comes to follow the one that ends at frame 3.
 */
const film = (...clips: Partial<KivoClip>[]): KivoProject => {
  const project = { ...createProject("Test", size.width, size.height, 30), background: "#304050" };
  const tracks = project.tracks.filter(({ kind }) => kind === "video");
  return {
    ...project,
    media,
    clips: clips.map((clip, i) => newClip(clip.kind ?? "video", tracks[i % 3].id, 0, 100, clip)),
  };
};
const at = (change: Partial<KivoClip["transform"]>) => ({ transform: { ...createTransform(), ...change } });

const [node] = createGrade().nodes;
const warm = { nodes: [{ ...node, temperature: 0.4, contrast: 1.2, saturation: 1.3 }], output: node.id };

/** Over others, on the first track */
const into = (type: string, length: number): Partial<KivoClip>[] => [
  { media: "tall", length: 3 },
  { kind: "text" },
  { media: "film" },
  { media: "wide", start: 3, transIn: { type, length }, ...at({ scale: 0.8, opacity: 0.9 }) },
];

/**
 * The fourth and fifth clips follow the first and second on two tracks, so two transitions run at
 * once and need separate memory for their halves.
 */
const twice: Partial<KivoClip>[] = [
  { media: "tall", length: 3 },
  { kind: "text", length: 3 },
  { media: "film" },
  { media: "wide", start: 3, transIn: { type: "cross", length: 8 }, ...at({ scale: 0.5 }) },
  { media: "tall", start: 3, transIn: { type: "dipwhite", length: 12 }, ...at({ x: 50 }) },
];

/** Values that may be two steps apart. Where a mixture is see-through, it is rounded once more before it is laid. */
const mixed = { apart: 200 };

const cases: [
  string,
  Partial<KivoClip>[],
  { still?: boolean; width?: number; height?: number; apart?: number }?,
][] = [
  ["a title over a film", [{ kind: "text" }, { media: "film" }]],
  ["half see-through", [{ media: "tall", ...at({ opacity: 0.4 }) }, { media: "film" }]],
  ["between pixels", [{ kind: "text", ...at({ x: 12.3, y: -7.6, scale: 1.37 }) }, { media: "film" }]],
  ["cropped and mirrored", [{ media: "wide", ...at({ flipH: true, flipV: true, cropL: 0.2, cropB: 0.13 }) }]],
  ["larger, smaller, beyond the frame", [{ media: "tall", ...at({ x: 70, scaleX: 2.2, scaleY: 0.7 }) }]],
  ["a large still", [{ media: "wide", ...at({ scale: 0.83 }) }], { still: true }],
  ["a small still", [{ media: "wide", ...at({ scale: 0.3, y: 11 }) }], { still: true }],
  ["a film in its grade", [{ media: "film", grade: warm }]],
  ["a smaller film in its grade", [{ media: "wide", grade: warm, ...at({ scale: 0.6 }) }]],
  ["a see-through film in its grade", [{ media: "tall", grade: warm }, { media: "film" }]],
  ["a title that glows", [{ kind: "text", effects: [createEffect(effectById("glow")!)] }, { media: "film" }]],
  ["a dissolve", into("cross", 8), mixed],
  ["an additive dissolve", into("additive", 20), mixed],
  ["a dip to black", into("dipblack", 8), mixed],
  ["a dip to white", into("dipwhite", 12), mixed],
  ["dissolves on two tracks", twice, mixed],
  ["bars", [{ kind: "text" }, { media: "film" }], { width: 160, height: 200 }],
];

test("frames drawn without a graphics card look like those drawn with one", async () => {
  for (const [name, clips, options = {}] of cases) {
    const { still = false, width = size.width, height = size.height, apart = 3 } = options;
    const project = film(...clips);
    const pictures: Uint8Array[] = [];
    for (const plain of [true, false]) {
      const painter = new FilmPainter(project, sources(still), width, height, !plain);
      onTestFinished(() => painter.dispose());
      // The card may be asked for the first one.
      await painter.paint(4);
      // Cleared between the two frames, so that a size found afterwards can come from frame 5
      // alone. Frame 4 has to come first: for a glowing title `seen` just notes the look and
      // returns null, and asks for the worked picture when the next frame has the same look.
      painter.compositor.lastSize = { w: 0, h: 0 };
      pictures.push(((await painter.paint(5)) as PixelBytes).data as Uint8Array);
      // Without this a frame that fell back to the card would be compared with the card's own, and
      // the case would pass without testing anything.
      if (plain) expect(painter.compositor.lastSize.w, `${name}: without the card`).toBe(0);
    }
    const differences = pictures[0].map((value, i) => Math.abs(value - pictures[1][i]));
    // Counts the bytes that differ by more than 1, then by more than 2: differences of 0, 1, 2, 2
    // and 3 give 3 and 1.
    const off = [1, 2].map((by) => differences.filter((difference) => difference > by).length);
    // By default at most two bytes of the whole frame may be two steps apart; none may be further.
    expect(off[0], name).toBeLessThan(apart);
    expect(off[1], name).toBe(0);
  }
});

const graded = (temperature: number) => cloneGrade({ nodes: [{ ...node, temperature }], output: node.id });
const beside = [0.1, 0.2, 0.3].map((warmth, i) => ({
  ...{ media: "film", grade: graded(warmth), ...at({ scale: 0.4, x: 20 * i }) },
}));
/**
 * Each piece is shorter than the 60 frames that make a table worthwhile, but lengths of clips with
 * the same grade are added up: 3 × 25 = 75. The grades are separate objects, so they have to be
 * matched by what they do.
 */
const pieces = [0, 25, 50].map((start) => ({ media: "film", grade: graded(0.1), start, length: 25 }));
const moving = { kind: "text", keys: { x: [makeKeyframe(0, 0), makeKeyframe(70, 70)] } } as const;

test.each([
  ["as many as there is room for, where more are seen at once", beside, 2],
  ["one for all pieces of a shot", pieces, 1],
])("grades have their colours worked out once: %s", async (_, clips, tables) => {
  const painter = new FilmPainter(film(moving, ...clips), sources(false), 160, 90, false);
  onTestFinished(() => painter.dispose());
  // The spy still calls the real method. It is set before the first frame, where tables may
  // already be made.
  const makeTable = vi.spyOn(painter.compositor, "gradedColours");
  for (const frame of [0, 20, 40, 60]) {
    await painter.turn();
    await painter.paint(frame);
  }
  // Once two tables belong to grades of the current frame, `tableOf` answers null for a third
  // instead of dropping one. Otherwise they would push each other out and be made anew in later
  // frames, and the count would rise above 2.
  expect(makeTable).toHaveBeenCalledTimes(tables);
});
